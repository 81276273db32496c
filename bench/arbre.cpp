// How long the commands of the tree and a search take on the large case, to the painted plan.

#include "grandeaffaire.h"

#include "plans/hypotheses/commandesarbre.h"
#include "plans/hypotheses/deploiement.h"
#include "plans/hypotheses/recherches.h"
#include "plans/hypotheses/textes.h"
#include "search/dlgrechercher.h"
#include "search/rechercheetude.h"
#include "study/arbre.h"

int main() {
    GrandeAffaire affaire;
    const std::unique_ptr<wndEtude> fenetre = affaire.ouvrir();
    fenetre->afficher(Onglet::Hypotheses);
    fenetre->etude().changerAEcran(DeployerTout);
    GrandeAffaire::peindre();
    const ModeleEtude &modele = fenetre->modele();
    const auto executer = [&](const Edition &edition) {
        if (!fenetre->etude().executer(edition))
            qFatal("the edit was refused");
        GrandeAffaire::peindre();
    };
    const QList<int> etapes = listerFils(modele, ModeleEtude::nRacine);
    const auto hypothese = [&](int n) { return modele.tabElements[etapes[n]].nIndPremierFils; };

    mesurer(u"finding what is under the pointer"_qs, 21,
            [&] { GEH_RechercherBoutonClic(modele, {}); });
    mesurer(u"creating a child"_qs, 21, [&](int n) {
        executer(CreerElementFils(modele, etapes[n], {u"Fils"_qs, {}}));
    });
    mesurer(u"creating a sibling"_qs, 21, [&](int n) {
        executer(CreerElementFrere(modele, hypothese(n), {u"Frère"_qs, {}}));
    });
    mesurer(u"renaming"_qs, 21, [&](int n) {
        executer(renommerSujet(modele, sujetElement(modele, hypothese(n)), u"Autre"_qs));
    });
    mesurer(u"attaching"_qs, 21,
            [&](int n) { executer(AttacherElement(modele, hypothese(n), etapes[n + 100])); });
    mesurer(u"folding a step's branch"_qs, 21,
            [&](int n) { executer(ReplierElement(etapes[n], true)); });
    mesurer(u"a move that renumbers everything"_qs, 11,
            [&](int n) { executer(DeplacerElement(modele, etapes[etapes.size() - 1 - n], 0)); });

    RechercheEtude recherche(*fenetre);
    fenetre->etude().changerAEcran(ReplierTout);
    mesurer(u"searching a text, folded away"_qs, 21, [&](int n) {
        const int nIndArgument = modele.tabElements[hypothese(n + 200)].nIndPremierFils;
        recherche.rechercher({Categorie::Arguments, modele.tabElements[nIndArgument].strLibelle});
        GrandeAffaire::peindre();
    });
    mesurer(u"opening the search dialog"_qs, 5, [&] {
        dlgRechercher dialogue(modele, {Categorie::Arguments}, fenetre.get());
        dialogue.show();
        GrandeAffaire::peindre();
    });
}
