// How long it takes, in the large case, to duplicate a study and to copy and paste a large branch.

#include "grandeaffaire.h"

#include "casefile/tablespreuves.h"
#include "clipboard/duplication.h"
#include "study/arbre.h"

#include <QClipboard>
#include <QMimeData>

namespace {

// Gives the first step a branch of 1,000 elements, a third of them with proofs of the study.
void agrandirBranche(wndEtude &fenetre) {
    const int nIndNoeud = fenetre.modele().tabEtapes[1].nIndElement;
    const int nDernierePlace = fenetre.modele().tabElements.dernierePlace();
    Edition edition = Edition::de([=](ModeleEtude &m) {
        for (int h = 0; h < 140; ++h) {
            const int nIndHypothese = ajouterFils(m, nIndNoeud, u"Départ prévu"_qs);
            for (int a = 0; a < 3; ++a)
                ajouterFils(m, ajouterFils(m, nIndHypothese, u"Billet acheté"_qs),
                            u"Billet remboursé"_qs);
        }
    });
    edition.ecrire = [=](Connexion &base, ModeleEtude &m) {
        QList<Preuves> preuves = lirePreuvesEtude(base, m.lIdEtude).values();
        for (int e = nDernierePlace + 1; e <= m.tabElements.dernierePlace(); e += 3)
            ajouterPreuves(base, m.tabElements[e].lId, preuves.takeLast());
    };
    fenetre.etude().executer(edition);
}

void mesurerBranche(GrandeAffaire &affaire) {
    const auto fenetre = affaire.ouvrir();
    agrandirBranche(*fenetre);
    const Commandes &commandes = fenetre->commandes();
    const Cible etape{sujetEtape(fenetre->modele(), 1)};
    mesurer(u"copying a branch of 1,000 elements"_qs, 5,
            [&] { commandes.lancer(Commande::CopierSujetAvecCouleurs, etape); });
    mesurer(u"pasting it"_qs, 5, [&](int n) {
        commandes.lancer(Commande::CollerEtape, {.place = {1, 2 + 12 * (n % 4) + 2 * (n / 4)}});
        affaire.peindre();
    });
    // Partly folded, it is just small enough to be offered as a PNG.
    fenetre->etude().changerAEcran([&](ModeleEtude &m) {
        for (const int nIndHypothese : listerFils(m, etape.sujet.nIndElement).first(65))
            m.tabElements.modifier(nIndHypothese).deployerAEcran(false);
    });
    mesurer(u"the largest PNG"_qs, 3, [&] {
        commandes.lancer(Commande::CopierSujetAvecCouleurs, etape);
        QGuiApplication::clipboard()->mimeData()->data(u"image/png"_qs);
    });
    for (const Onglet onglet : {Onglet::Etapes, Onglet::Hypotheses}) {
        fenetre->afficher(onglet);
        mesurer(onglet == Onglet::Etapes ? u"the steps plan as a metafile"_qs
                                         : u"the whole tree as a metafile"_qs,
                3, [&] {
                    commandes.lancer(Commande::CopierAvecCouleurs);
                    QGuiApplication::clipboard()->mimeData()->data(u"image/x-emf"_qs);
                });
    }
}

void mesurerDuplication(GrandeAffaire &affaire) {
    const auto dupliquer = [&](Connexion &cible, int n) {
        const DemandeDuplication demande{{affaire.idEtude(1), {}, affaire.utilisateur},
                                         u"Copie %1"_qs.arg(n)};
        dupliquerEtude(*affaire.base, cible, demande, affaire.cadre.mesure(), [](int) {});
    };
    mesurer(u"duplicating a study in its case"_qs, 3, [&](int n) { dupliquer(*affaire.base, n); });
    mesurer(u"duplicating it into a new case"_qs, 3, [&](int n) {
        dupliquer(*ODBC_Connecter(u"Copie"_qs, affaire.bac.creerAffaire(u"%1.mdb"_qs.arg(n))), n);
    });
    mesurer(u"opening the copy"_qs, 3, [&] { affaire.ouvrir(10); });
}

} // namespace

int main() {
    GrandeAffaire affaire;
    mesurerBranche(affaire);
    mesurerDuplication(affaire);
}
