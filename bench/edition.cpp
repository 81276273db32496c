// How long a study of the large case takes to open, and an edit of it: from the command, by way of
// the case file, to the painted plan.

#include "grandeaffaire.h"

#include "plans/steps/commandesetapes.h"
#include "study/arbre.h"
#include "study/sujet.h"
#include "templates/proprietes.h"

namespace {

void executer(wndEtude &fenetre, const Edition &edition) {
    if (!fenetre.etude().executer(edition))
        qFatal("the edit was refused");
    GrandeAffaire::peindre();
}

void detruire(wndEtude &fenetre, int nIndElement) {
    executer(fenetre, Edition::de([=](ModeleEtude &m) { detruireBranche(m, nIndElement); }));
}

// The first one whose going renumbers nothing else.
int feuille(const ModeleEtude &modele, bool bAvecPreuves) {
    for (auto [place, element] : modele.tabElements) {
        if (element.nType == TypeElement::Contre && element.bPresencePreuves == bAvecPreuves)
            return place;
    }
    return 0;
}

} // namespace

int main() {
    GrandeAffaire affaire;
    std::unique_ptr<wndEtude> fenetre = affaire.ouvrir();
    mesurerMemoire(u"memory with one study open"_qs);
    fenetre.reset();
    mesurer(u"connecting to the file and checking it"_qs, 5,
            [&] { connecterAffaire(affaire.base->chemin(), u"Autre"_qs); });
    mesurer(u"reading a study"_qs, 5, [&] { affaire.charger(); });
    std::vector<std::unique_ptr<wndEtude>> autres;
    mesurer(u"opening, to the painted plan"_qs, 5,
            [&](int n) { autres.push_back(affaire.ouvrir(n + 1)); });
    autres.clear();

    fenetre = affaire.ouvrir();
    const ModeleEtude &modele = fenetre->modele();
    const tEtape depart = modele.tabEtapes[1];
    mesurer(u"moving a step"_qs, 20, [&](int n) {
        executer(*fenetre,
                 DeplacerEtape(modele, 1, {depart.nColonne, depart.nLigne + (n + 1) % 2}));
    });

    const auto generaliser = [&](Connexion &connexion, const ModeleEtude &etude) {
        generaliserElements(connexion, etude, affaire.cadre.mesure());
    };
    mesurer(u"giving all studies other boxes"_qs, 5, [&](int n) {
        const auto elargir = [n](ModeleEtude &m) {
            m.geometrie.nLargeurElement = 100 + n;
            m.geometrie.calculer(m.geometrie.nHauteurLibelle);
        };
        executer(*fenetre, Edition::de(elargir, generaliser));
    });

    fenetre->afficher(Onglet::Hypotheses);
    GrandeAffaire::peindre();
    mesurer(u"renaming an element"_qs, 21, [&](int n) {
        executer(*fenetre, Edition::de([n](ModeleEtude &m) {
            definirContenu(m, sujetElement(m, 10000),
                           [n](tContenu &c) { c.strLibelle = QString::number(n); });
        }));
    });
    mesurer(u"destroying a leaf without proofs"_qs, 21,
            [&] { detruire(*fenetre, feuille(modele, false)); });
    mesurer(u"destroying a leaf with proofs"_qs, 21,
            [&] { detruire(*fenetre, feuille(modele, true)); });
    mesurer(u"destroying the first step of the tree"_qs, 11,
            [&] { detruire(*fenetre, modele.tabElements[ModeleEtude::nRacine].nIndPremierFils); });
}
