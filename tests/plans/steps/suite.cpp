#include "plans/hypotheses/commandesarbre.h"
#include "plans/hypotheses/presence.h"
#include "plans/hypotheses/textes.h"
#include "plans/routing/routage.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandesflux.h"
#include "plans/steps/commandesgrille.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/liens.h"
#include "plans/steps/limites.h"
#include "plans/steps/maintien.h"
#include "plans/steps/modifications.h"
#include "study/arbre.h"
#include "study/chargement.h"
#include "study/enregistrement.h"
#include "support/bac.h"
#include "support/lignes.h"
#include "support/mesurefixe.h"
#include "support/pannes.h"

#include <QTest>

#include <random>

namespace {

// Commands as a user who clicks at random gives them.
class Hasard {
public:
    explicit Hasard(unsigned nGraine) : m_hasard(nGraine) {}

    int tirer(int n) { return int(m_hasard() % unsigned(n)); }

    template <typename T> int choisir(const Liste<T> &liste) {
        int place = 0;
        for (int n = liste.estVide() ? 0 : 1 + tirer(liste.nombre()); n; --n)
            place = liste.suivante(place);
        return place;
    }

    Case tirerCase(const ModeleEtude &modele) {
        return {1 + tirer(modele.geometrie.nNbColonnes), 1 + tirer(modele.geometrie.nNbLignes)};
    }

    // On a step, on a link near one of its points, on a label, on a vertical flow, or anywhere.
    etapes::ObjetClic cliquer(const ModeleEtude &modele) {
        const int e = choisir(modele.tabEtapes), l = choisir(modele.tabFluxI);
        const int f = choisir(modele.tabFluxH), v = choisir(modele.tabFluxV);
        switch (tirer(8)) {
        case 0:
            return {};
        case 1:
            return {.nIndFluxH = f, .fluxI = {f ? modele.tabFluxH[f].nIndPremierFluxI : 0}};
        case 2:
            return {.nIndFluxV = v};
        case 3:
        case 4:
        case 5:
            if (l) {
                const tFluxI &lien = modele.tabFluxI[l];
                const int nSegment = 1 + tirer(lien.nNbPoints - 1);
                return {.point = lien.tabPoints[nSegment + tirer(2)],
                        .nIndFluxH = lien.nIndFluxH,
                        .fluxI = {l, nSegment}};
            }
            [[fallthrough]];
        default:
            return {.nIndEtape = e};
        }
    }

    Edition commande(const ModeleEtude &modele) {
        const int e = choisir(modele.tabEtapes);
        const QString strTexte = u"Texte %1"_qs.arg(tirer(1000));
        const int nCommande = tirer(45);
        if (!e || nCommande < 3)
            return ajouterEtape(modele, tirerCase(modele), strTexte, strTexte);
        if (nCommande >= 30)
            return changerArbre(modele, e, {strTexte, strTexte});
        switch (nCommande) {
        case 3:
        case 4:
            return DeplacerEtape(modele, e, tirerCase(modele));
        case 5:
            return DupliquerEtape(modele, e, tirerCase(modele));
        case 6:
            return DetruireEtape(modele, e);
        case 7:
            return couper(modele);
        case 8:
            return detruire(modele);
        case 9:
            return modifierSujet(sujetEtape(modele, e), {strTexte, {}});
        case 10:
            return EtablirPresenceEtape(modele, e);
        case 11:
            return changerGrille(modele);
        default:
            return nCommande % 2 ? relier(modele, strTexte) : tracer(modele);
        }
    }

private:
    Edition couper(const ModeleEtude &modele) {
        const etapes::ObjetClic clic = cliquer(modele);
        return clic.nIndFluxH ? CouperFlux(modele, clic) : Edition();
    }

    Edition detruire(const ModeleEtude &modele) {
        const etapes::ObjetClic clic = cliquer(modele);
        return clic.nIndFluxH || clic.nIndFluxV ? DetruireFlux(modele, clic) : Edition();
    }

    Edition relier(const ModeleEtude &modele, const QString &strTexte) {
        const auto [refus, source] = commencerFlux(modele, cliquer(modele));
        if (!refus.strRefus.isEmpty())
            return refus;
        SaisieFlux saisie;
        if (tirer(3) == 0)
            saisie.strLibelle = strTexte;
        return terminerFlux(modele, source, cliquer(modele), saisie).edition;
    }

    Edition changerGrille(const ModeleEtude &modele) {
        const Case place = tirerCase(modele);
        switch (tirer(4)) {
        case 0:
            return AjouterColonne(modele, place.nColonne - 1);
        case 1:
            return AjouterLigne(modele, place.nLigne);
        case 2:
            return DetruireColonne(modele, place.nColonne);
        default:
            return DetruireLigne(modele, place.nLigne);
        }
    }

    PointLogique pres(PointLogique p) { return {p.x + tirer(161) - 80, p.y + tirer(81) - 40}; }

    // A part of a flow is dropped near where it was.
    Edition tracer(const ModeleEtude &modele) {
        const int l = choisir(modele.tabFluxI), v = choisir(modele.tabFluxV);
        if (v && tirer(4) == 0) {
            const tFluxV &flux = modele.tabFluxV[v];
            const PointLogique souris = pres({flux.lXAncrage, flux.lYAncrage});
            return tirer(2) ? DeplacerLibelleFluxV(modele, v, souris)
                            : DeplacerAncrageFluxV(
                                  modele, v, GEE_RechercherPositionAncrageFluxV(modele, v, souris));
        }
        return l ? tracerLien(modele, l) : Edition();
    }

    Edition tracerLien(const ModeleEtude &modele, int l) {
        const tFluxI &lien = modele.tabFluxI[l];
        const int f = lien.nIndFluxH, i = 1 + tirer(lien.nNbPoints - 1);
        const PointLogique souris = pres(lien.tabPoints[i]);
        switch (tirer(7)) {
        case 0:
            return DeplacerPointFluxI(
                modele, {l, i}, GEE_CalculerDeplacementPointFluxI(modele, l, i).borner(souris));
        case 1:
            return DeplacerSegmentFluxI(
                modele, {l, i}, GEE_CalculerDeplacementSegmentFluxI(modele, l, i).borner(souris));
        case 2:
            return DetruirePointFluxI(modele, {l, i});
        case 3:
            return InsererPointFluxI(modele, {l, i}, lien.tabPoints[i]);
        case 4:
            return DeplacerAncrageFluxH(modele, f,
                                        GEE_RechercherPositionAncrageFluxH(modele, f, souris));
        case 5:
            return DeplacerLibelleFluxH(modele, f, souris);
        default:
            return estTraceVerrouille(modele, f) ? Edition() : rendreTraceAuto(l);
        }
    }

    Edition changerArbre(const ModeleEtude &modele, int nIndEtape, const TexteObjet &texte) {
        const int e = choisir(modele.tabElements);
        if (e == ModeleEtude::nRacine)
            return MettreEtapeArborescence(modele, nIndEtape);
        const int nIndPere = modele.tabElements[e].nIndPere;
        switch (tirer(12)) {
        case 0:
            return modifierSujet(sujetElement(modele, e), texte);
        case 1:
            return DetruireElement(modele, e, tirer(2));
        case 2:
            return (tirer(2) ? DeployerElement : ReplierElement)(e, tirer(2));
        case 3:
        case 4:
            return DeplacerElement(modele, e, tirer(3) ? voisin(modele, e) : 0);
        case 5:
        case 6:
            return nIndPere == ModeleEtude::nRacine
                       ? MettreEtapeArborescence(modele, nIndEtape)
                       : AttacherElement(modele, e, voisin(modele, nIndPere));
        case 7:
            return CreerElementFrere(modele, e, texte);
        default:
            return CreerElementFils(modele, e, texte);
        }
    }

    // One of its siblings, or itself.
    int voisin(const ModeleEtude &modele, int nIndElement) {
        const QList<int> freres = listerFils(modele, modele.tabElements[nIndElement].nIndPere);
        return freres[tirer(int(freres.size()))];
    }

    std::mt19937 m_hasard;
};

// A flow that has fallen apart: not all of its links are in its chain, or one has left its step.
int fluxDefait(const ModeleEtude &modele) {
    const auto touche = [&](int nIndEtape, PointLogique bout) {
        return !nIndEtape || 2 * std::abs(bout.y - modele.tabEtapes[nIndEtape].lY) <=
                                 modele.geometrie.nHauteurElement;
    };
    for (const auto [f, flux] : modele.tabFluxH) {
        qsizetype nNbLiens = 0;
        for (int l = flux.nIndPremierFluxI; l; l = modele.tabFluxI[l].nIndFluxISuivant) {
            const tFluxI &lien = modele.tabFluxI[l];
            if (!touche(lien.nIndEtapeAmont, lien.tabPoints[1]) ||
                !touche(lien.nIndEtapeAval, lien.tabPoints[lien.nNbPoints]))
                return f;
            ++nNbLiens;
        }
        if (nNbLiens != liensFluxH(modele, f).size())
            return f;
    }
    return 0;
}

} // namespace

class TestSuite : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void fichierEgaleEcran_data();
    void fichierEgaleEcran();

private:
    // As another user, who may read only.
    ModeleEtude lire();

    Bac m_bac;
    const MesureFixe m_mesure;
    const std::shared_ptr<Connexion> m_modeles =
        ODBC_Connecter(u"Modèles VAREK"_qs,
                       m_bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs));
    std::shared_ptr<Connexion> m_base;
    int m_lIdEtude = 0;
};

ModeleEtude TestSuite::lire() {
    ModeleEtude modele =
        chargerEtude(m_base, *m_modeles, {m_lIdEtude, {}, {u"B"_qs, u"2"_qs}}, m_mesure, [](int) {
        }).modele;
    CAL_CalculerTraces(modele);
    return modele;
}

void TestSuite::fichierEgaleEcran_data() {
    QTest::addColumn<unsigned>("graine");
    for (unsigned nGraine = 1; nGraine <= 7; ++nGraine)
        QTest::addRow("%u", nGraine) << nGraine;
}

// Whatever commands are given, and whichever of their writes fail, a study read anew is the one on
// the screen.
void TestSuite::fichierEgaleEcran() {
    QFETCH(unsigned, graine);
    m_base = ODBC_Connecter(u"Base Etudes VAREK"_qs,
                            m_bac.creerAffaire(u"Affaire %1.mdb"_qs.arg(graine)));
    m_lIdEtude = creerEtude(*m_base, u"Incendie"_qs, 0, {u"A"_qs, u"1"_qs});
    m_base->executer(u"PRAGMA synchronous=OFF"_qs);
    preparerPannes(*m_base);
    ModeleEtude modele = lire();
    Hasard hasard(graine);
    int nNbFaites = 0, nNbEchecs = 0;
    for (int n = 0; n < 450; ++n) {
        const Edition edition = hasard.commande(modele);
        if (!edition.planifier)
            continue;
        const int nPanne = hasard.tirer(4) ? 0 : 1 + hasard.tirer(6);
        armerPanne(*m_base, nPanne);
        try {
            modele = modifierEtude(*m_base, modele, edition.planifier,
                                   [&](ModeleEtude &m) { accorderPlan(modele, m, m_mesure); });
            ++nNbFaites;
        } catch (const ErreurODBC &) {
            QVERIFY(nPanne);
            ++nNbEchecs;
        }
        QCOMPARE(fluxDefait(modele), 0);
        const ModeleEtude lu = lire();
        QVERIFY(lignesRelues(lu) == lignesRelues(modele));
        QCOMPARE(dessin(lu), dessin(modele));
    }
    QVERIFY(nNbFaites > 100 && nNbEchecs > 5);
}

QTEST_GUILESS_MAIN(TestSuite)
#include "suite.moc"
