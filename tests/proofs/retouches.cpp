#include "proofs/retouches.h"

#include "casefile/tablespreuves.h"
#include "proofs/offres.h"
#include "study/enregistrement.h"
#include "support/bac.h"
#include "support/preuves.h"

#include <QtTest>

#include <random>

using namespace preuves;

namespace {

// "B1" is the witness column of the first row.
Cellule cellule(const QString &strNom) {
    return {strNom.at(0).unicode() - 'A', strNom.mid(1).toInt() - 1};
}
QString nom(Cellule c) {
    return QChar('A' + c.nColonne) + QString::number(c.nRangee + 1);
}

//   |  A      B      E      F
// 1 |  vu     Ana    Clé    rouge
// 2 |  lu                   tordue
// 3 |                Sac
// 4 |  su     Luc    Clé
// 5 |  cru
// 6 |  tu
// 7 |                Clé    neuve
// 8 |                       nue
// 9 |
const QString strExemple =
    u"Ana#1(vu,lu){Clé#5(rouge,tordue)}{Sac#6} Luc#2(su,cru,tu){Clé#5} {Clé#5(neuve,nue)}"_qs;

// What the editor does with what its dialogs return.
Cellule operer(Preuves &preuves, Cellule c, Operation operation, const Citation &saisie) {
    const bool bComplement = situer(preuves, c).bComplement();
    const Complement complement{saisie.lId, saisie.strLibelle};
    switch (operation) {
    case Operation::Creer:
        return bComplement ? ajouterComplement(preuves, c, complement) : citer(preuves, c, saisie);
    case Operation::Modifier:
        return bComplement ? modifierComplement(preuves, c, complement)
                           : reprendreFiche(preuves, c, saisie);
    case Operation::Detruire:
        return enlever(preuves, c);
    case Operation::Detacher:
        return DetacherPieceTemoin(preuves, c);
    default:
        return deplacerComplement(preuves, c, operation == Operation::Monter ? -1 : 1);
    }
}

// Whose each testimony and characteristic is.
QMap<int, int> titulaires(const Preuves &preuves) {
    QMap<int, int> resultat;
    const auto noter = [&](const Citation &citation) {
        for (const Complement &complement : citation.complements)
            resultat.insert(complement.lId, citation.lId);
    };
    for (const TemoinCite &temoin : preuves.temoins) {
        noter(temoin);
        std::ranges::for_each(temoin.pieces, noter);
    }
    std::ranges::for_each(preuves.pieces, noter);
    return resultat;
}

Preuves parIdentifiant(Preuves preuves) {
    std::ranges::sort(preuves.temoins, {}, &Citation::lId);
    std::ranges::sort(preuves.pieces, {}, &Citation::lId);
    for (TemoinCite &temoin : preuves.temoins)
        std::ranges::sort(temoin.pieces, {}, &Citation::lId);
    return preuves;
}

} // namespace

class TestRetouches : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void disposition();
    void offres_data();
    void offres();
    void retouches_data();
    void retouches();
    void exclusions();
    void absentes();
    void suitesAuHasard();
};

void TestRetouches::disposition() {
    const Quadrillage quadrillage = disposer(preuvesDe(strExemple), {});
    QStringList rangees, cadres;
    for (const auto &rangee : quadrillage.rangees) {
        QStringList textes;
        for (int c : {Temoignages, Temoins, Pieces, Caracteristiques})
            textes += rangee.at(c).strTexte;
        rangees += textes.join(u'|');
    }
    QCOMPARE(rangees.join(u' '), u"vu|Ana|Clé|rouge lu|||tordue ||Sac| su|Luc|Clé| cru||| tu||| "
                                 "||Clé|neuve |||nue |||"_qs);
    for (const QRect &c : quadrillage.cadres)
        cadres += nom({c.left(), c.top()}) + nom({c.right(), c.bottom()});
    cadres.sort();
    QCOMPARE(cadres.join(u' '),
             u"A1A1 A1A3 A2A2 A4A4 A4A6 A5A5 A6A6 A7C8 A9C9 B1C3 B4C6 D1E2 D1F3 D3E3 D4E4 D4F6 "
             "D7E8 D9F9 F1F1 F2F2 F3F3 F4F4 F7F7 F8F8"_qs);
}

void TestRetouches::offres_data() {
    QTest::addColumn<QString>("boutons"); // Créer, Modifier, Détruire, Fichiers, Haut, Bas
    QTest::addColumn<QString>("menu");    // the entries that can be chosen, and where they lead
    const auto cas = [](const char *strCellule, const char *strBoutons, const char *strMenu) {
        QTest::newRow(strCellule) << QString::fromUtf8(strBoutons) << QString::fromUtf8(strMenu);
    };
    cas("A1", "CMDB", "1 3 5 8");
    cas("A2", "CMDH", "1 3 5 7");
    cas("A3", "C", "1");
    cas("A4", "CMDB", "1 3 5 8");
    cas("A7", "", "");
    cas("B1", "MDF", "1>B9 4>E3 5>A3 7 9");
    cas("B2", "", "1>B9");
    cas("B4", "MD", "1>B9 4>E5 5>A6 7 9");
    cas("B8", "C", "1>B9 2");
    cas("B9", "C", "1");
    cas("C1", "F", "");
    cas("C2", "", "");
    cas("D1", "", "");
    cas("D3", "F", "");
    cas("E1", "CMD", "1 4>F2 6 8 9");
    cas("E2", "C", "1");
    cas("E3", "CMDF", "1 4>F3 6 8 9");
    cas("E5", "C", "1");
    cas("E7", "CMD", "1>E9 2>B7 4>F8 6 9");
    cas("E8", "C", "1>E9");
    cas("F2", "CMDH", "1 3 5 7");
    cas("F3", "C", "1");
    cas("F5", "", "");
    cas("F7", "CMDB", "1 3 5 8");
    cas("F9", "", "");
}

void TestRetouches::offres() {
    Preuves preuves = preuvesDe(strExemple);
    preuves.temoins[0].bFichiers = preuves.temoins[0].pieces[1].bFichiers = true;
    const Cellule c = cellule(QString::fromUtf8(QTest::currentDataTag()));
    QString strBoutons;
    for (int n = 0; n < 6; ++n) {
        if (estOfferte(preuves, c, Operation(n)))
            strBoutons += u"CMDFHB"[n];
    }
    QTEST(strBoutons, "boutons");
    if (c.nColonne == FichiersTemoins || c.nColonne == FichiersPieces)
        return;
    QStringList entrees;
    for (const Menu::Entree &entree : menuCellule(preuves, c).entrees) {
        QVERIFY(!composerMenu(entree.strMotif, {}).isEmpty());
        const Demande demande = std::get<Demande>(entree.choix);
        if (entree.bPossible)
            entrees += QString::number(entree.nIndex) +
                       (demande.cellule == c ? QString() : u'>' + nom(demande.cellule));
    }
    QTEST(entrees.join(u' '), "menu");
}

void TestRetouches::retouches_data() {
    using enum Operation;
    QTest::addColumn<QString>("avant");
    QTest::addColumn<QString>("ou");
    QTest::addColumn<Operation>("operation");
    QTest::addColumn<QString>("saisie");
    QTest::addColumn<QString>("apres");
    QTest::addColumn<QString>("active");
    const auto cas = [](const char *strNom, const char *strAvant, const char *strOu,
                        Operation operation, const char *strSaisie, const char *strApres,
                        const char *strActive) {
        QTest::newRow(strNom) << QString::fromUtf8(strAvant) << QString::fromUtf8(strOu)
                              << operation << QString::fromUtf8(strSaisie)
                              << QString::fromUtf8(strApres) << QString::fromUtf8(strActive);
    };
    cas("witness, by character codes", "Zoé#1(a,b) ana#2 {P#5}", "B5", Creer, "Émile#3",
        "Zoé#1(a,b) ana#2 Émile#3 {P#5}", "B4");
    cas("witness, after his namesake", "A#2 B#3", "B3", Creer, "A#1", "A#2 A#1 B#3", "B2");
    cas("new witness for a free exhibit", "B#1 {P#5}{Q#6(x,y)}", "B4", Creer, "A#2",
        "A#2{Q#6(x,y)} B#1 {P#5}", "B1");
    cas("cited witness for a free exhibit", "A#1{R#7} {P#5(x)}", "B2", Creer, "A#1",
        "A#1{P#5(x)}{R#7}", "B1");
    cas("witness who holds it already", "A#1(t){P#5(x)} {P#5(y,z)}", "B2", Creer, "A#1",
        "A#1(t){P#5(x,y,z)}", "B1");
    cas("namesake of a witness who holds it", "A#1{P#5(x)} {P#5(y)}", "B2", Creer, "A#2",
        "A#1{P#5(x)} A#2{P#5(y)}", "B2");
    cas("exhibit under a witness", "A#1(a,b,c){P#5(x,y)} {P#5}", "E3", Creer, "O#6",
        "A#1(a,b,c){O#6}{P#5(x,y)} {P#5}", "E1");
    cas("free exhibit", "A#1(a,b){P#5} {O#6(x,y)}{Q#7}", "E6", Creer, "P#5",
        "A#1(a,b){P#5} {O#6(x,y)}{P#5}{Q#7}", "E5");
    cas("renamed witness", "A#1(a){P#5} B#2(b,c)", "B1", Modifier, "C#1", "B#2(b,c) C#1(a){P#5}",
        "B3");
    cas("renamed exhibit, everywhere", "A#1 B#2(t){O#6}{P#5(x)} {O#6}{P#5(y)}", "E5", Modifier,
        "N#5", "A#1 B#2(t){N#5(x)}{O#6} {N#5(y)}{O#6}", "E2");
    cas("testimony after the active one", "A#1(a,b,c)", "A1", Creer, "n#9", "A#1(a,n,b,c)", "A2");
    cas("testimony from an empty cell", "A#1(a){P#5(x,y,z)}", "A3", Creer, "n#9",
        "A#1(a,n){P#5(x,y,z)}", "A2");
    cas("first characteristic", "A#1(a,b,c){O#6}{P#5}", "F2", Creer, "n#9",
        "A#1(a,b,c){O#6}{P#5(n)}", "F2");
    cas("characteristic up", "A#1{O#6(w)}{P#5(x,y)}", "F3", Monter, "", "A#1{O#6(w)}{P#5(y,x)}",
        "F2");
    cas("only characteristic", "{P#5(x)}", "F1", Detruire, "", "{P#5}", "F1");
    cas("witness with his exhibits", "A#1(a,b){P#5} {O#6}", "B1", Detruire, "", "{O#6}", "B1");
    cas("last testimony", "A#1(a,b) B#2(c)", "A2", Detruire, "", "A#1(a) B#2(c)", "A1");
    cas("last characteristic", "{P#5(x,y)}{Q#6(z)}", "F2", Detruire, "", "{P#5(x)}{Q#6(z)}", "F1");
    cas("last exhibit of a witness", "A#1{P#5}{Q#6(x,y)} B#2{R#7}", "E2", Detruire, "",
        "A#1{P#5} B#2{R#7}", "E1");
    cas("exhibit set free", "A#1{P#5(x,y)} {O#6}{Q#7}", "E1", Detacher, "",
        "A#1 {O#6}{P#5(x,y)}{Q#7}", "E3");
    cas("exhibit that is free too", "A#1{P#5(x,y)} {P#5(z)}", "E1", Detacher, "",
        "A#1 {P#5(z,x,y)}", "E2");
}

void TestRetouches::retouches() {
    QFETCH(QString, avant);
    QFETCH(QString, ou);
    QFETCH(Operation, operation);
    QFETCH(QString, saisie);
    Preuves preuves = preuvesDe(avant);
    QVERIFY(estOfferte(preuves, cellule(ou), operation));
    const Cellule active =
        operer(preuves, cellule(ou), operation, preuvesDe(saisie).temoins.value(0));
    QTEST(ecrire(preuves), "apres");
    QTEST(nom(active), "active");
}

void TestRetouches::exclusions() {
    const Preuves preuves = preuvesDe(strExemple);
    QCOMPARE(dejaCites(preuves, cellule(u"B9"_qs)), QSet({1, 2}));
    QCOMPARE(dejaCites(preuves, cellule(u"B8"_qs)), QSet<int>());
    QCOMPARE(dejaCites(preuves, cellule(u"E2"_qs)), QSet({5, 6}));
    QCOMPARE(dejaCites(preuves, cellule(u"E9"_qs)), QSet({5}));
}

void TestRetouches::absentes() {
    const std::tuple<QSet<int>, QString, QString> cas[] = {
        {{1}, u"Ana"_qs, u"Luc#2(su,cru,tu){Clé#5} {Clé#5(neuve,nue,rouge,tordue)}{Sac#6}"_qs},
        {{2, 5}, u"Luc,Clé"_qs, u"Ana#1(vu,lu){Sac#6}"_qs},
        {{}, {}, strExemple}};
    for (const auto &[detruites, strLibelles, strRestantes] : cas) {
        Preuves preuves = preuvesDe(strExemple);
        const auto existe = [&](TypeFiche, int lId) { return !detruites.contains(lId); };
        QCOMPARE(retirerAbsentes(preuves, existe).join(u','), strLibelles);
        QCOMPARE(ecrire(preuves), strRestantes);
    }
}

// Whatever the popups offer is done at random, among witnesses and exhibits with namesakes.
void TestRetouches::suitesAuHasard() {
    const Bac bac;
    const auto base = ODBC_Connecter(u"Essai"_qs, bac.creerAffaire());
    Transaction transaction(*base);
    base->executer(u"Insert Into ETUDE (ID_ETUDE) Values (1)"_qs);
    base->executer(u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (2,1)"_qs);
    const QStringList libelles{u"Zoé"_qs, u"Émile"_qs, u"emile"_qs, u"Émile"_qs, u"Zoé"_qs};
    for (int n = 0; n < libelles.size(); ++n) {
        base->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN) Values (?,?)"_qs,
                       {10 + n, libelles.at(n)});
        base->executer(u"Insert Into PIECE (ID_PIECE,LIB_PIECE) Values (?,?)"_qs,
                       {20 + n, libelles.at(n)});
    }

    std::mt19937 generateur(12);
    const auto hasard = [&](qsizetype n) { return int(generateur() % unsigned(n)); };
    Preuves preuves;
    for (int nTour = 0; nTour < 6000; ++nTour) {
        const Cellule clic{std::array{Temoignages, Temoins, Pieces, Caracteristiques}[hasard(4)],
                           hasard(celluleDe(preuves, {}).nRangee + 1)};
        const Menu menu = menuCellule(preuves, clic);
        const Menu::Entree entree = menu.entrees.at(hasard(menu.entrees.size()));
        if (!entree.bPossible)
            continue;
        const Operation operation = std::get<Demande>(entree.choix).operation;
        const Cellule c = std::get<Demande>(entree.choix).cellule;
        QVERIFY(estOfferte(preuves, c, operation));

        const Place place = situer(preuves, c);
        const int nFiche = hasard(libelles.size());
        Citation saisie{(place.bCoteTemoin() ? 10 : 20) + nFiche, libelles.at(nFiche)};
        if (place.bComplement()) {
            saisie.lId = operation == Operation::Modifier
                             ? titulaire(preuves, place)->complements.at(place.nRang).lId
                             : 100 + nTour;
        } else if (operation == Operation::Modifier) {
            saisie = {titulaire(preuves, place)->lId, titulaire(preuves, place)->strLibelle};
        } else if (operation == Operation::Creer && dejaCites(preuves, c).contains(saisie.lId)) {
            continue;
        }
        const QMap<int, int> avant = titulaires(preuves);
        const Cellule active = operer(preuves, c, operation, saisie);

        const Quadrillage quadrillage = disposer(preuves, {});
        QVERIFY(active.nRangee >= 0 && active.nRangee < quadrillage.rangees.size());
        if (operation == Operation::Creer || operation == Operation::Modifier)
            QCOMPARE(quadrillage.rangees[active.nRangee][active.nColonne].strTexte,
                     saisie.strLibelle);
        const QMap<int, int> apres = titulaires(preuves);
        for (int lId : operation == Operation::Detruire ? apres.keys() : avant.keys())
            QCOMPARE(apres.value(lId), avant.value(lId));

        if (hasard(8) == 0) {
            remplacerPreuves(*base, 2, preuves);
            DetruireTemoignagesCaracteristiquesNonUtilises(*base);
            const Preuves lues = lirePreuves(*base, 2);
            QVERIFY2(parIdentifiant(lues) == parIdentifiant(preuves),
                     qUtf8Printable(ecrire(preuves) + u" became "_qs + ecrire(lues)));
            preuves = lues;
        }
    }
}

QTEST_GUILESS_MAIN(TestRetouches)
#include "retouches.moc"
