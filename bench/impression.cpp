// How long printing takes, through a real print server: long tables, and the plans of the large
// case.

#include "grandeaffaire.h"

#include "print/impressionplan.h"
#include "print/impressiontableau.h"
#include "print/imprimante.h"
#include "print/pages.h"
#include "support/imprimantes.h"

namespace {

// Four columns of one to three lines.
Tableau tableau(int nNbLignes) {
    Tableau t = nouveauTableau({u"Étape"_qs, u"Hypothèse"_qs, u"Témoin"_qs, u"Témoignage"_qs});
    for (int l = 0; l < nNbLignes; ++l) {
        TAB_Ecrire(t, 0, l, u"%1 - Départ du chantier"_qs.arg(l / 10));
        TAB_Ecrire(t, 1, l, u"%1 - Étincelle dans l'isolant"_qs.arg(l / 2));
        TAB_Ecrire(t, 2, l, u"Témoin %1"_qs.arg(l));
        TAB_Ecrire(t, 3, l, u"A vu de la fumée sur le quai. "_qs.repeated(1 + l % 3));
    }
    TAB_Formater(t, 0, 0, nNbLignes - 1);
    return t;
}

} // namespace

int main() {
    GrandeAffaire affaire;
    ServeurImpression serveur;
    serveur.demarrer({u"Bureau"_qs});
    Imprimante imprimante(QPageLayout::Portrait);
    const EnTete enTete{.bDate = true, .lignes = {u"Mesure"_qs}};

    for (const int nNbLignes : {5'000, 50'000}) {
        const Tableau t = tableau(nNbLignes);
        mesurer(u"table of %1 rows"_qs.arg(nNbLignes), 3,
                [&] { imprimerTableau(imprimante, u"Mesure"_qs, enTete, t); });
    }

    const auto fenetre = affaire.ouvrir();
    for (const GenrePlan genre : {GenrePlan::Etapes, GenrePlan::Hypotheses}) {
        const QString strPlan = genre == GenrePlan::Etapes ? u"steps"_qs : u"tree"_qs;
        const PlanEntier plan(fenetre->modele(), {genre}, Cadrage::Mosaique);
        const GeometrieEtude &g = plan.modele().geometrie;
        const auto pages = pagesMosaique(g, plan.taille(), taillePage(g, imprimante.zoneMm(), 40));
        mesurer(strPlan + u", overview"_qs, 3,
                [&] { ImpressionVue(imprimante, plan, {}, enTete); });
        mesurer(u"%1, mosaic of %2 pages"_qs.arg(strPlan).arg(pages.size()), 3,
                [&] { ImpressionMosaique(imprimante, plan, {}, pages, [] { return false; }); });
    }
}
