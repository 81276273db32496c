#include "export/exportplan.h"

#include "export/formatsimage.h"
#include "export/remplacement.h"
#include "plans/drawing/image.h"
#include "plans/drawing/metafichier.h"

#include <QFileInfo>

namespace {

QByteArray coder(const ModeleEtude &modele, ChoixPlan choix, OptionsDessin options,
                 const QString &strFormat) {
    if (strFormat == u"emf")
        return dessinerEMF({modele, choix, Cadrage::AvecActeurs}, options, u"Application Q7300"_qs);
    if (strFormat == u"wmf")
        return dessinerWMF({modele, choix, Cadrage::AvecActeurs}, options);

    static const QHash<QString, QByteArray (*)(const QImage &)> codeurs{
        {u"gif"_qs, coderGIF}, {u"bmp"_qs, coderBMP}, {u"eps"_qs, coderEPS}, {u"png"_qs, coderPNG}};
    const auto codeur = codeurs.value(strFormat);
    if (!codeur)
        throw Erreur(u"Le format \".%1\" est inconnu."_qs.arg(strFormat), u"exporterPlan"_qs);
    options.bExportationGIF = codeur == coderGIF;
    return codeur(dessinerImage({modele, choix, Cadrage::Image}, options));
}

} // namespace

bool exporterPlan(const ModeleEtude &modele, ChoixPlan choix, OptionsDessin options,
                  const QString &strChemin, const std::function<bool()> &estAnnule) {
    options.sortie = Sortie::Exportation;
    Remplacement fichier(strChemin);
    fichier.ecrire(coder(modele, choix, options, QFileInfo(strChemin).suffix().toLower()));
    if (estAnnule())
        return false;
    fichier.valider();
    return true;
}
