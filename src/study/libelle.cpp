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

void mesurerLibelle(tLibelleFlux &flux, const MesureTexte &mesure) {
    const QString strTexte = texteLibelle(flux);
    const QSize taille = strTexte.isEmpty() ? QSize(0, 0) : mesure.mesurer(strTexte);
    flux.nLargeurLibelle = taille.width();
    flux.nHauteurLibelle = taille.height();
}
