#include "study/libelle.h"

void mesurerLibelle(tLibelleFlux &flux, const MesureTexte &mesure) {
    QStringList lignes;
    if (!flux.strLibelle.isEmpty())
        lignes.append(flux.strLibelle);
    if (!flux.strCondition.isEmpty())
        lignes.append(u"()"_qs + flux.strCondition);
    const QSize taille = lignes.isEmpty() ? QSize(0, 0) : mesure.mesurer(lignes.join(u"\r\n"_qs));
    flux.nLargeurLibelle = taille.width();
    flux.nHauteurLibelle = taille.height();
}
