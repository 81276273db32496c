#include "templates/listemodeles.h"

#include "reports/imbrication.h"

#include <ranges>

Tableau tableauModeles(const RecueilModeles &recueil) {
    Tableau tableau = nouveauTableau({u"Modèle"_qs, u"Item"_qs, u"Item instancié"_qs});
    tableau.parts = {1, 2, 2};
    const auto items = std::views::iota(1, Vocabulaire::nNbChaines + 1);
    chaque({tableau}, recueil.modeles, [&](Emplacement bloc, const FicheModele &fiche) {
        return groupe(bloc, {fiche.strLibelle}, items, [&](Emplacement ligne, int item) {
            return cellules(ligne, {recueil.generique[item], fiche.traductions[item]});
        });
    });
    return tableau;
}
