#include "plans/drawing/disposition.h"
#include "plans/routing/routage.h"
#include "plans/steps/liens.h"
#include "plans/steps/limites.h"
#include "study/grille.h"
#include "study/regroupement.h"
#include "support/controle.h"

#include <QTest>

#include <random>

namespace {

// A plan of any density, with flows and groups between any of its steps and the outside.
class PlanHasard {
public:
    explicit PlanHasard(unsigned nGraine) : m_hasard(nGraine) {
        GeometrieEtude &g = modele.geometrie;
        g.nNbColonnes = entre(1, 12);
        g.nNbLignes = entre(1, 12);
        g.nLargeurElement = entre(40, 200);
        g.nNbLignesElement = entre(1, 5);
        g.calculer(entre(10, 20));
        const int nDensite = entre(5, 100);
        for (int c = 1; c <= g.nNbColonnes; ++c) {
            for (int l = 1; l <= g.nNbLignes; ++l) {
                if (entre(1, 100) <= nDensite)
                    ajouterEtape(c, l);
            }
        }
        if (modele.tabEtapes.estVide())
            ajouterEtape(1, 1);
        ajouterFlux(entre(1, 2 * modele.tabEtapes.nombre() + 2));
    }

    void ajouterFlux(int nNbFlux) {
        for (int i = 0; i < nNbFlux; ++i)
            ajouterFlux();
        CAL_RegrouperFluxI(modele);
    }

    // Keeps the trace of some links as if drawn by hand.
    void figer() {
        for (int l = 1; l <= modele.tabFluxI.dernierePlace(); ++l)
            modele.tabFluxI.modifier(l).bTraceAuto = entre(1, 4) != 1;
    }

    ModeleEtude modele;

private:
    int entre(int nMin, int nMax) { return nMin + int(m_hasard() % unsigned(nMax - nMin + 1)); }

    int etapeOuExterieur() {
        return entre(1, 12) == 1 ? 0 : entre(0, modele.tabEtapes.dernierePlace());
    }

    void ajouterEtape(int nColonne, int nLigne) {
        tEtape etape;
        placerEtape(modele.geometrie, etape, nColonne, nLigne);
        etape.bPresencePreuves = entre(1, 3) == 1;
        modele.tabEtapes.ajouter(etape);
    }

    void ajouterFlux() {
        tFluxH flux;
        flux.nLargeurLibelle = entre(0, 3) * entre(10, 100);
        flux.nHauteurLibelle = entre(1, 3) * modele.geometrie.nHauteurLibelle;
        tFluxI lien;
        lien.nIndFluxH = modele.tabFluxH.ajouter(flux);
        lien.nIndEtapeAmont = etapeOuExterieur();
        lien.nIndEtapeAval = etapeOuExterieur();
        ajouterLien(lien);
        const int nGroupe = entre(1, 8);
        for (int i = entre(1, 4); nGroupe <= 2 && i > 0; --i) {
            (nGroupe == 1 ? lien.nIndEtapeAmont : lien.nIndEtapeAval) = etapeOuExterieur();
            ajouterLien(lien);
        }
    }

    // One end at least is a step.
    void ajouterLien(tFluxI lien) {
        if (lien.nIndEtapeAmont == 0 && lien.nIndEtapeAval == 0)
            lien.nIndEtapeAval = entre(1, modele.tabEtapes.dernierePlace());
        modele.tabFluxI.ajouter(lien);
    }

    std::mt19937 m_hasard;
};

// All its links lead from a step to one further right.
bool vaDroite(const ModeleEtude &m, int nIndFluxH) {
    return std::ranges::all_of(liensFluxH(m, nIndFluxH), [&](int l) {
        const tFluxI &lien = m.tabFluxI[l];
        return lien.nIndEtapeAmont && lien.nIndEtapeAval &&
               m.tabEtapes[lien.nIndEtapeAmont].lX < m.tabEtapes[lien.nIndEtapeAval].lX;
    });
}

} // namespace

class TestHasard : public QObject {
    Q_OBJECT
private Q_SLOTS:
    // Twice, since the second run begins with the traces of the first, and once more among links
    // drawn by hand.
    void router() {
        for (int n = 0; n < 400; ++n) {
            PlanHasard plan(n);
            for (int nTour = 0; nTour < 3; ++nTour) {
                if (nTour == 2) {
                    plan.figer();
                    plan.ajouterFlux(3);
                }
                CAL_CalculerTraces(plan.modele);
                const Defauts d = Controle(plan.modele).defauts();
                QVERIFY2(d.nTraversees + d.nObliques + d.nLibellesMalPlaces == 0,
                         qPrintable(QStringLiteral("plan %1, run %2: %3")
                                        .arg(n)
                                        .arg(nTour)
                                        .arg(QString::fromStdString(d.strDetails))));
            }
        }
    }

    // Where the routing puts a corner, it may be dragged from: it doesn't jump when it is taken.
    void saisir() {
        constexpr int nMarge = 3; // the routing comes nearer to a box than a drag does
        for (int n = 0; n < 400; ++n) {
            PlanHasard plan(n);
            CAL_CalculerTraces(plan.modele);
            for (auto [l, lien] : plan.modele.tabFluxI) {
                if (!vaDroite(plan.modele, lien.nIndFluxH))
                    continue;
                for (int k = 1; k <= lien.nNbPoints; ++k) {
                    const PointLogique p = lien.tabPoints[k];
                    const PointLogique q =
                        GEE_CalculerDeplacementPointFluxI(plan.modele, l, k).borner(p);
                    QVERIFY2(std::abs(q.x - p.x) <= nMarge && std::abs(q.y - p.y) <= nMarge,
                             qPrintable(u"plan %1, link %2, point %3"_qs.arg(n).arg(l).arg(k)));
                }
            }
        }
    }
};

QTEST_GUILESS_MAIN(TestHasard)
#include "hasard.moc"
