#pragma once

#include "foundation/reglages.h"
#include "plans/routing/routage.h"
#include "support/lignes.h"
#include "workbench/atelier.h"

// What the plans show besides the study's own rows: words, actors and the marks of proofs.
inline QStringList entourage(const ModeleEtude &modele) {
    QStringList textes;
    const auto noterPreuves = [&](const auto &liste) {
        for (const auto [place, contenu] : liste) {
            if (contenu.bPresencePreuves)
                textes += u"proofs of %1"_qs.arg(contenu.lId);
        }
    };
    noterPreuves(modele.tabEtapes);
    noterPreuves(modele.tabElements);
    textes.sort();
    textes += {modele.strLibelleModele, modele.bCommentaire ? u"a comment"_qs : u"no comment"_qs};
    for (const tActeurRangee &acteur : modele.tabActeurs)
        textes += acteur.strLibelle;
    for (int item = 1; item <= Vocabulaire::nNbChaines; ++item)
        textes += modele.Chaines[item];
    return textes;
}

inline ListesAffaire listesMontrees(const Atelier &fenetre) {
    const AffaireOuverte &affaire = fenetre.etude().affaire();
    return {affaire.temoins.objets(), affaire.pieces.objets(), affaire.acteurs.objets()};
}

// Another user reads the study: it must be the one on the screen. Answers what differs first.
inline QString ecartAvecFichier(const Atelier &fenetre) {
    Cadre &cadre = fenetre.cadre();
    const ModeleEtude &vu = fenetre.modele();
    EtudeChargee lue = chargerEtude(fenetre.etude().connexion(), cadre.exigerModeles(),
                                    {vu.lIdEtude, {}, {}}, cadre.mesure(), [](int) {});
    CAL_CalculerTraces(lue.modele, cadre.reglages().bPlacementAutoLibelles);
    if (!(lignesRelues(lue.modele) == lignesRelues(vu)))
        return u"the file holds other rows than the screen"_qs;
    if (lue.listes != listesMontrees(fenetre))
        return u"the file holds other lists than the screen"_qs;
    const QStringList ecran = dessin(vu) + entourage(vu);
    const QStringList fichier = dessin(lue.modele) + entourage(lue.modele);
    for (int i = 0; i < std::max(ecran.size(), fichier.size()); ++i) {
        if (ecran.value(i) != fichier.value(i))
            return u"on the screen <%1>, from the file <%2>"_qs.arg(ecran.value(i),
                                                                    fichier.value(i));
    }
    return {};
}
