// How long the largest study takes to be written, read and routed, and one edit of it to be stored.

#include "plans/routing/routage.h"
#include "study/chargement.h"
#include "study/enregistrement.h"
#include "support/bac.h"
#include "support/mesurefixe.h"

#include <QElapsedTimer>

#include <cstdio>
#include <random>

namespace {

const Utilisateur utilisateur{u"Mesure"_qs, u"1"_qs};

// 1,000 steps on 40 rows and 60 columns, joined by 1,500 links.
void remplir(ModeleEtude &modele) {
    std::mt19937 hasard(1);
    modele.geometrie.nNbLignes = 40;
    modele.geometrie.nNbColonnes = 60;
    for (int i = 0; i < 1000; ++i) {
        tEtape etape;
        etape.strLibelle = u"Étape numéro %1"_qs.arg(i);
        etape.strCommentaire = QString(100, u'x');
        etape.nColonne = i % 60 + 1;
        etape.nLigne = i / 60 * 2 + 1;
        modele.tabEtapes.ajouter(etape);
    }
    for (int i = 0; i < 1500; ++i) {
        tFluxH flux;
        flux.strLibelle = u"flux %1"_qs.arg(i);
        tFluxI lien;
        lien.nIndFluxH = modele.tabFluxH.ajouter(flux);
        lien.nIndEtapeAmont = i % 1000 + 1;
        lien.nIndEtapeAval = int(hasard() % 1000) + 1;
        modele.tabFluxH.modifier(lien.nIndFluxH).nIndPremierFluxI = modele.tabFluxI.ajouter(lien);
    }
}

template <typename Operation> auto mesurer(const char *strNom, Operation operation) {
    QElapsedTimer duree;
    duree.start();
    auto resultat = operation();
    std::printf("%-28s %8.2f ms\n", strNom, double(duree.nsecsElapsed()) / 1e6);
    return resultat;
}

} // namespace

int main(int argc, char **argv) {
    QCoreApplication programme(argc, argv);
    const Bac bac;
    const auto base = ODBC_Connecter(u"Mesure"_qs, bac.creerAffaire());
    const int lIdEtude = creerEtude(*base, u"La plus grande"_qs, 0, utilisateur);
    const auto lire = [&] {
        return chargerEtude(base, nullptr, {lIdEtude, {}, utilisateur}, MesureFixe(), [](int) {})
            .modele;
    };

    const ModeleEtude vide = lire();
    mesurer("writing the whole study", [&] { return modifierEtude(*base, vide, remplir); });
    ModeleEtude modele = mesurer("reading it", lire);
    mesurer("routing it", [&] {
        CAL_CalculerTraces(modele);
        return 0;
    });
    const auto deplacer = [](ModeleEtude &m) { m.tabEtapes.modifier(500).nLigne = 2; };
    modele = mesurer("moving one step", [&] { return modifierEtude(*base, modele, deplacer); });
    mesurer("finding that nothing differs", [&] {
        enregistrerDifference(*base, modele, modele);
        return 0;
    });
}
