#include "study/libelle.h"

#include "foundation/chaines.h"

QString texteLibelle(const tLibelleFlux &flux) {
    QStringList lignes;
    if (!flux.strLibelle.isEmpty())
        lignes.append(flux.strLibelle);
    if (!flux.strCondition.isEmpty())
        lignes.append(u'(' + flux.strCondition + u')');
    return STR_Abreger(lignes.join(u"\r\n"_qs));
}

template <typename Flux>
static void mesurer(const Liste<Flux> &avant, Liste<Flux> &apres, const MesureTexte &mesure) {
    const auto textes = [](const Flux &f) { return std::tie(f.strLibelle, f.strCondition); };
    for (int f = 0; (f = apres.suivante(f));) {
        if (avant.contient(f) && textes(avant[f]) == textes(apres[f]))
            continue;
        const QString strTexte = texteLibelle(apres[f]);
        const QSize taille = strTexte.isEmpty() ? QSize(0, 0) : mesure.mesurer(strTexte);
        apres.modifier(f).nLargeurLibelle = taille.width();
        apres.modifier(f).nHauteurLibelle = taille.height();
    }
}

void mesurerLibelles(const ModeleEtude &avant, ModeleEtude &apres, const MesureTexte &mesure) {
    mesurer(avant.tabFluxH, apres.tabFluxH, mesure);
    mesurer(avant.tabFluxV, apres.tabFluxV, mesure);
}
