#include "colourpicker/ucpigmora.h"

#include <QFileInfo>

#include <dlfcn.h>

// All that the library exports.

using namespace pigmora;

namespace {

class FabriqueControles : public Fabrique {
public:
    QWidget *creer(QWidget *parent, Hote *hote) const override {
        return new ucPigmora(parent, hote);
    }
};

const FabriqueControles fabriqueControles;

Resultat enregistrer(Registre &registre) {
    registre.sync();
    return registre.status() == QSettings::NoError ? Resultat::Oui : Resultat::Echec;
}

} // namespace

extern "C" {

Q_DECL_EXPORT Resultat DllGetClassObject(const char *strNomClasse, const Fabrique **fabrique) {
    if (!fabrique)
        return Resultat::Echec;
    const bool bConnue = !qstricmp(strNomClasse, strClasse) || !qstricmp(strNomClasse, strIdClasse);
    *fabrique = bConnue ? &fabriqueControles : nullptr;
    return bConnue ? Resultat::Oui : Resultat::ClasseInconnue;
}

Q_DECL_EXPORT Resultat DllCanUnloadNow() {
    return ucPigmora::nombre() == 0 ? Resultat::Oui : Resultat::Non;
}

Q_DECL_EXPORT Resultat DllRegisterServer() {
    Dl_info bibliotheque;
    if (!dladdr(&fabriqueControles, &bibliotheque))
        return Resultat::Echec;
    Registre registre;
    registre.setValue(Registre::strCleChemin,
                      QFileInfo(QFile::decodeName(bibliotheque.dli_fname)).absoluteFilePath());
    registre.beginGroup(strClasse);
    registre.setValue("Identifiant", QString::fromLatin1(strIdClasse));
    registre.setValue("Description", u"Combobox pour choisir une couleur"_qs);
    return enregistrer(registre);
}

Q_DECL_EXPORT Resultat DllUnregisterServer() {
    Registre registre;
    registre.remove(strClasse);
    return enregistrer(registre);
}
}
