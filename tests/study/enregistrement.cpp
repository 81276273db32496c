#include "study/enregistrement.h"

#include "plans/steps/commandesetapes.h"
#include "study/arbre.h"
#include "study/chargement.h"
#include "support/bac.h"
#include "support/lignes.h"
#include "support/mesurefixe.h"

#include <QtTest>

#include <random>

namespace {

const Utilisateur alice{u"Alice"_qs, u"A-1"_qs};

int ajouterEtape(ModeleEtude &modele, int nColonne, int nLigne, const QString &strLibelle) {
    tEtape etape;
    etape.strLibelle = strLibelle;
    etape.nColonne = nColonne;
    etape.nLigne = nLigne;
    return modele.tabEtapes.ajouter(etape);
}

int ajouterFluxH(ModeleEtude &modele, const QString &strLibelle, const QList<int> &tabAval,
                 int nAmont) {
    tFluxH flux;
    flux.strLibelle = strLibelle;
    const int nFlux = modele.tabFluxH.ajouter(flux);
    for (int nAval : tabAval) {
        tFluxI lien;
        lien.nIndFluxH = nFlux;
        lien.nIndEtapeAmont = nAmont;
        lien.nIndEtapeAval = nAval;
        const int nLien = modele.tabFluxI.ajouter(lien);
        if (!modele.tabFluxH[nFlux].nIndPremierFluxI)
            modele.tabFluxH.modifier(nFlux).nIndPremierFluxI = nLien;
    }
    return nFlux;
}

// As the last child of a node. For a step, give its slot.
int ajouterElement(ModeleEtude &modele, int nPere, const QString &strLibelle, int nIndEtape = 0) {
    const int nPlace = ajouterFils(modele, nPere, strLibelle);
    if (nIndEtape)
        modele.tabEtapes.modifier(nIndEtape).nIndElement = nPlace;
    return nPlace;
}

void tracer(tFluxI &lien, std::initializer_list<PointGrille> points) {
    lien.bTraceAuto = false;
    for (PointGrille p : points)
        lien.tabPointsGrille[++lien.nNbPoints] = p;
}

// A study with a case of everything that is stored.
void remplir(ModeleEtude &modele) {
    modele.geometrie.nNbColonnes = 12;
    modele.couleurs.lCouleurFluxV = 0x123456;
    const int a = ajouterEtape(modele, 1, 1, u"Départ d'incendie"_qs);
    const int b = ajouterEtape(modele, 2, 1, u"Alerte"_qs);
    const int c = ajouterEtape(modele, 2, 3, u"Évacuation"_qs);
    modele.tabEtapes.modifier(b).strCommentaire = u"À vérifier\nauprès des témoins"_qs;

    const int f = ajouterFluxH(modele, u"puis"_qs, {b, c}, a);
    tFluxH &flux = modele.tabFluxH.modifier(f);
    flux.bAvecCondition = true;
    flux.strCondition = u"si vent d'est"_qs;
    flux.strCommentaire = u"Selon la météo"_qs;
    flux.bPosAutoLibelle = flux.bPosAutoAncrage = false;
    flux.nIndFluxILibelle = flux.nIndFluxIAncrage = flux.nIndPremierFluxI + 1;
    flux.nSegmentAncrage = 3;
    flux.fXLibelle = 0.1f, flux.fYLibelle = -0.25f;
    flux.fXAncrage = 1.333333f, flux.fYAncrage = 2;
    tracer(modele.tabFluxI.modifier(flux.nIndPremierFluxI), {{0.7f, 0}, {1, 0}});
    tracer(modele.tabFluxI.modifier(flux.nIndPremierFluxI + 1),
           {{0.7f, 0}, {0.8f, 0}, {0.8f, 2}, {1, 2}});
    const int g = ajouterFluxH(modele, {}, {0}, c);
    tracer(modele.tabFluxI.modifier(modele.tabFluxH[g].nIndPremierFluxI),
           {{1.7f, 2}, {1.8f, 2}, {1.8f, 3.5f}, {0, 3.5f}, {0, 4}, {-0.5f, 4}});

    tFluxV vertical;
    vertical.strLibelle = u"en même temps"_qs;
    vertical.nIndEtapeAmont = b;
    vertical.nIndEtapeAval = c;
    vertical.bPosAutoAncrage = false;
    vertical.fXAncrage = 1.25f, vertical.fYAncrage = 0.5f;
    modele.tabFluxV.ajouter(vertical);

    const int noeudB = ajouterElement(modele, ModeleEtude::nRacine, {}, b);
    ajouterElement(modele, ModeleEtude::nRacine, {}, a);
    const int h = ajouterElement(modele, noeudB, u"Court-circuit"_qs);
    ajouterElement(modele, noeudB, u"Malveillance"_qs);
    ajouterElement(modele, ajouterElement(modele, h, u"Tableau noirci"_qs), u"Suie ancienne"_qs);
    modele.tabElements.modifier(h).nJugement = 2;
    modele.tabElements.modifier(h).strJustification = u"Rapport de l'expert"_qs;
    modele.tabEtapes.modifier(b).nJugement = 1;
    modele.tabElements.modifier(noeudB).bDeploiement = false;
}

} // namespace

class TestEnregistrement : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void allerRetour();
    void modificationsAuHasard();
    void colonnesChangeesSeules();
    void rangees();
    void jugementHorsArbre();
    void noeudRenomme();
    void taillesChangees();
    void deploiementAEcran();
    void lignesHorsModele();
    void complementsPurges();
    void ligneDisparue();
    void lignesParCentaines();
    void echecAuMilieu();

private:
    ModeleEtude lire() {
        return chargerEtude(m_base, *m_modeles, {m_lIdEtude, {}, alice}, MesureFixe(), [](int) {})
            .modele;
    }
    void modifier(const std::function<void(ModeleEtude &)> &planifier) {
        m_modele = modifierEtude(*m_base, m_modele, planifier);
    }
    QString valeur(const QString &strSQL) { return m_base->selectionnerTexte(strSQL); }

    Bac m_bac;
    int m_nNumero = 0;
    const std::shared_ptr<Connexion> m_modeles =
        ODBC_Connecter(u"Modèles VAREK"_qs,
                       m_bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs));
    std::shared_ptr<Connexion> m_base;
    int m_lIdEtude = 0;
    ModeleEtude m_modele;
};

void TestEnregistrement::init() {
    m_base = ODBC_Connecter(u"Base Etudes VAREK"_qs,
                            m_bac.creerAffaire(u"Affaire %1.mdb"_qs.arg(++m_nNumero)));
    m_base->executer(u"PRAGMA synchronous=OFF"_qs);
    m_lIdEtude = creerEtude(*m_base, u"Incendie"_qs, 0, alice);
    m_modele = lire();
    modifier(remplir);
}

void TestEnregistrement::allerRetour() {
    const ModeleEtude lu = lire();
    QVERIFY(lignesRelues(lu) == lignesRelues(m_modele));
    QCOMPARE(lu.tabEtapes.nombre(), 3);
    QCOMPARE(lu.tabElements.nombre(), 7);
    QCOMPARE(lu.tabFluxI.nombre(), 3);
    QVERIFY(lu.tabFluxH[1].bDivergent);
    QCOMPARE(lu.tabFluxI[2].tabPoints[3], lu.geometrie.logique({0.8f, 2}));
    QCOMPARE(lu.tabFluxH[1].nLargeurLibelle, int(u"()si vent d'est"_qs.size()) * 6);
    QCOMPARE(lu.tabFluxH[1].nHauteurLibelle, 28);
}

// Whatever an edit does, the file then holds what is in memory.
void TestEnregistrement::modificationsAuHasard() {
    std::mt19937 hasard(20);
    const auto tirer = [&](int n) { return int(hasard() % unsigned(n)); };
    const auto choisir = [&](const auto &liste) {
        int place = 0;
        for (int n = liste.estVide() ? 0 : 1 + tirer(liste.nombre()); n; --n)
            place = liste.suivante(place);
        return place;
    };
    for (int n = 0; n < 150; ++n) {
        modifier([&](ModeleEtude &m) {
            const int e = choisir(m.tabEtapes), e2 = choisir(m.tabEtapes);
            const int noeud = choisir(m.tabElements), f = choisir(m.tabFluxH);
            const QString strTexte = u"Texte %1"_qs.arg(n);
            switch (tirer(9)) {
            case 0:
            case 1:
                ajouterFluxH(m, strTexte, {ajouterEtape(m, 1 + tirer(9), 1 + tirer(8), strTexte)},
                             e);
                break;
            case 2:
                if (e)
                    DetruireEtape(m, e).planifier(m);
                break;
            case 3:
                if (e && !m.tabEtapes[e].nIndElement)
                    ajouterElement(m, ModeleEtude::nRacine, {}, e);
                break;
            case 4:
            case 5:
                if (noeud != ModeleEtude::nRacine && m.tabElements[noeud].nType < Contre)
                    ajouterElement(m, noeud, strTexte);
                break;
            case 6:
                if (noeud != ModeleEtude::nRacine)
                    detruireBranche(m, noeud);
                break;
            case 7:
                if (f) {
                    tFluxH &flux = m.tabFluxH.modifier(f);
                    flux.bPosAutoLibelle = !flux.bPosAutoLibelle;
                    flux.nIndFluxILibelle = flux.bPosAutoLibelle ? 0 : flux.nIndPremierFluxI;
                    flux.fXLibelle = flux.bPosAutoLibelle ? 0 : float(tirer(100)) / 8;
                }
                break;
            case 8:
                if (e && e != e2) {
                    tFluxV vertical;
                    vertical.nIndEtapeAmont = e;
                    vertical.nIndEtapeAval = e2;
                    m.tabFluxV.ajouter(vertical);
                    m.tabEtapes.modifier(e).nColonne = 1 + tirer(10);
                }
            }
        });
        const ModeleEtude lu = lire();
        QVERIFY(lignesRelues(lu) == lignesRelues(m_modele));
    }
    QVERIFY(m_modele.tabEtapes.nombre() > 5);
    QVERIFY(m_modele.tabElements.nombre() > 5);
}

// What another program or an unsaved view holds different is not written back.
void TestEnregistrement::colonnesChangeesSeules() {
    m_base->executer(u"Update ELEMENT Set COM_ELEMENT='ailleurs'"_qs);
    m_modele.tabElements.modifier(2).bDeploiement = true;
    modifier([](ModeleEtude &m) { m.tabEtapes.modifier(2).strLibelle = u"Alarme"_qs; });
    const QString strId = QString::number(m_modele.tabEtapes[2].lId);
    QCOMPARE(valeur(u"Select LIB_ELEMENT||COM_ELEMENT||DEPLOIEMENT_ELEMENT From ELEMENT "
                    "Where ID_ELEMENT="_qs +
                    strId),
             u"Alarmeailleurs0"_qs);
}

void TestEnregistrement::rangees() {
    m_base->executer(
        u"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (91,'Police'),(92,'SDIS')"_qs);
    modifier([](ModeleEtude &m) {
        m.tabActeurs[1] = {91, u"Police"_qs};
        m.tabActeurs[2] = {92, u"SDIS"_qs};
    });
    modifier(
        [](ModeleEtude &m) { m.tabActeurs.insert(2, tActeurRangee{}), m.tabActeurs.removeLast(); });
    QCOMPARE(lire().tabActeurs, m_modele.tabActeurs);
    m_base->executer(u"Delete From R_ETUDE_ACTEUR"_qs);
    QVERIFY_THROWS_EXCEPTION(ErreurLigneAbsente,
                             modifier([](ModeleEtude &m) { m.tabActeurs[1] = {}; }));
}

// A step that leaves the tree keeps its judgement for the day when it comes back, and an old chain
// that it is still part of doesn't lead the tree astray.
void TestEnregistrement::jugementHorsArbre() {
    const int lId = m_modele.tabEtapes[2].lId;
    modifier([](ModeleEtude &m) { detruireBranche(m, m.tabEtapes[2].nIndElement); });
    m_base->executerUneLigne(u"Update ELEMENT Set ID_SUIVANT_ELEMENT=? Where ID_ELEMENT=?"_qs,
                             {m_modele.tabEtapes[1].lId, lId});
    modifier([](ModeleEtude &m) { ajouterElement(m, ModeleEtude::nRacine, {}, 2); });
    const ModeleEtude lu = lire();
    const tElement &premier = lu.tabElements[lu.tabElements[1].nIndPremierFils];
    QCOMPARE(premier.lId, m_modele.tabEtapes[1].lId);
    QCOMPARE(lu.tabElements[premier.nIndFrereSuivant].lId, lId);
    QCOMPARE(lu.tabElements[premier.nIndFrereSuivant].nJugement, 1);
    QCOMPARE(m_modele.tabElements[m_modele.tabEtapes[2].nIndElement].nJugement, 1);
    QCOMPARE(lu.tabElements[premier.nIndFrereSuivant].nIndFrereSuivant, 0);
}

void TestEnregistrement::noeudRenomme() {
    modifier([](ModeleEtude &m) {
        m.tabElements.modifier(m.tabEtapes[2].nIndElement).strLibelle = u"Sirène"_qs;
    });
    QCOMPARE(m_modele.tabEtapes[2].strLibelle, u"Sirène"_qs);
    QCOMPARE(lire().tabEtapes[2].strLibelle, u"Sirène"_qs);
}

void TestEnregistrement::taillesChangees() {
    QVERIFY_THROWS_EXCEPTION(Erreur, modifier([](ModeleEtude &m) { m.geometrie.nNbLignes = 2; }));
    QCOMPARE(lire().geometrie.nNbLignes, 8);
    modifier([](ModeleEtude &m) {
        m.geometrie.nLargeurElement = 200;
        m.geometrie.calculer(14);
    });
    QCOMPARE(m_modele.tabEtapes[3].lX, lire().tabEtapes[3].lX);
}

// A node that was deployed on the screen only is stored as deployed once an edit says so.
void TestEnregistrement::deploiementAEcran() {
    const int nNoeud = m_modele.tabEtapes[2].nIndElement;
    const auto enregistre = [this] {
        const ModeleEtude lu = lire();
        return lu.tabElements[lu.tabEtapes[2].nIndElement].bDeploiement;
    };
    modifier([=](ModeleEtude &m) { m.tabElements.modifier(nNoeud).deployerAEcran(true); });
    QVERIFY(!enregistre());
    modifier([=](ModeleEtude &m) { m.tabElements.modifier(nNoeud).deployer(true); });
    QVERIFY(enregistre());
}

// They are written with the identifiers of what is new, may read the study, and fail with the edit.
void TestEnregistrement::lignesHorsModele() {
    m_base->executer(u"Insert Into TEMOIN (ID_TEMOIN) Values (90)"_qs);
    const auto citer = [this](int lIdTemoin) {
        m_modele = modifierEtude(
            *m_base, m_modele, [](ModeleEtude &m) { ajouterEtape(m, 4, 4, u"Fuite"_qs); }, {},
            [&](Connexion &base, ModeleEtude &m) {
                QCOMPARE(lire().tabEtapes.nombre(), 3);
                base.executer(u"Insert Into R_ELEMENT_TEMOIN Values (?,?,NULL)"_qs,
                              {m.tabEtapes[4].lId, lIdTemoin});
            });
    };
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, citer(91));
    citer(90);
    QVERIFY(lire().tabEtapes[4].bPresencePreuves);
}

void TestEnregistrement::complementsPurges() {
    m_base->executer(u"Insert Into TEMOIN (ID_TEMOIN) Values (90)"_qs);
    m_base->executer(u"Insert Into TEMOIGNAGE (ID_TEMOIGNAGE) Values (91),(92)"_qs);
    m_base->executer(
        u"Insert Into R_ELEMENT_TEMOIN Values (?,90,91),(?,90,91),(?,90,92)"_qs,
        {m_modele.tabEtapes[1].lId, m_modele.tabElements[4].lId, m_modele.tabElements[4].lId});
    modifier([](ModeleEtude &m) { detruireBranche(m, 4); });
    QCOMPARE(valeur(u"Select ID_TEMOIGNAGE From TEMOIGNAGE"_qs), u"91"_qs);
}

void TestEnregistrement::ligneDisparue() {
    m_base->executer(u"Delete From FLUXV"_qs);
    QVERIFY_THROWS_EXCEPTION(ErreurLigneAbsente, modifier([](ModeleEtude &m) {
                                 m.tabEtapes.modifier(1).nColonne = 7;
                                 m.tabFluxV.modifier(1).strLibelle = u"alors"_qs;
                             }));
    QCOMPARE(m_modele.tabEtapes[1].nColonne, 1);
    QCOMPARE(lire().tabEtapes[1].nColonne, 1);
}

// They are written by the hundred, and one that is gone is still missed.
void TestEnregistrement::lignesParCentaines() {
    const int nNoeud = m_modele.tabEtapes[2].nIndElement;
    const auto detruirePremier = [=](ModeleEtude &m) {
        detruireBranche(m, m.tabElements[nNoeud].nIndPremierFils);
    };
    modifier([=](ModeleEtude &m) {
        for (int n = 0; n < 250; ++n)
            ajouterFils(m, nNoeud, u"Piste %1 ?"_qs.arg(n));
    });
    modifier(detruirePremier);
    QVERIFY(lignesRelues(lire()) == lignesRelues(m_modele));
    m_base->executer(u"Delete From ELEMENT Where LIB_ELEMENT Like 'Piste 230 %'"_qs);
    QVERIFY_THROWS_EXCEPTION(ErreurLigneAbsente, modifier(detruirePremier));
}

void TestEnregistrement::echecAuMilieu() {
    const LignesEtude avant = lignesRelues(lire());
    const QString strIdentifiants = valeur(u"Select Count(*) From IDENTIFIANT"_qs);
    m_base->executer(u"Create Temp Trigger PANNE Before Insert On FLUXI Begin "
                     "Select Raise(Abort,'panne'); End"_qs);
    const auto ajouter = [](ModeleEtude &m) {
        ajouterFluxH(m, u"x"_qs, {ajouterEtape(m, 5, 5, u"y"_qs)}, 1);
    };
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, modifier(ajouter));
    QVERIFY(lignesRelues(lire()) == avant);
    QCOMPARE(valeur(u"Select Count(*) From IDENTIFIANT"_qs), strIdentifiants);
    m_base->executer(u"Drop Trigger PANNE"_qs);
    modifier(ajouter);
    QVERIFY(lignesRelues(lire()) == lignesRelues(m_modele));
}

QTEST_GUILESS_MAIN(TestEnregistrement)
#include "enregistrement.moc"
