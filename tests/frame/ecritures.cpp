#include "frame/ecart.h"
#include "frame/enqueteur.h"
#include "proofs/disposition.h"
#include "support/disqueplein.h"

using namespace gestes;

namespace {

// A command that writes, tried on the example case.
struct Cas {
    const char *strNom;
    Scenario avant;        // up to where it writes
    Scenario ecrire;       // all that the user has to do again after a failure
    QString strFait;       // a query that finds a row once it is done; or else
    QString strFichier;    // the file that it makes
    QStringList restent{}; // the tables that a failure may leave changed
    // Of a command that writes on once it is done: how many messages a failure then gives.
    std::optional<int> nNbMessagesEnsuite{};

    Cas avecSuite(int nNbMessages) const {
        Cas cas = *this;
        cas.nNbMessagesEnsuite = nNbMessages;
        return cas;
    }
};

Cas enBase(const char *strNom, const Scenario &avant, const Scenario &ecrire,
           const QString &strFait, const QStringList &restent = {}) {
    return {strNom, avant, ecrire, "Select Count(*) From " + strFait, {}, restent};
}

Cas enFichier(const char *strNom, const Scenario &avant, const Scenario &ecrire,
              const QString &strFichier) {
    return {strNom, avant, ecrire, {}, strFichier};
}

const Geste entrer = touche(Qt::Key_Return);

void fermerTout(Enqueteur &e) {
    if (e.dessus() != &e.cadre())
        e.enchainer({presser("Annuler"), fermerTout});
}

// In the dialog that names a new study.
Geste nommerEtude(const QString &strBase, const QString &strLibelle) {
    return [=](Enqueteur &e) {
        const QString strDossier = e.etude().etude().affaire().strPathBase();
        e.enchainer({ecrire("cboBases", strDossier + '/' + strBase), entrer, taper(strLibelle)});
    };
}

Geste creerEtude(const QString &strBase, const QString &strModele = "Enquête") {
    return suite({menu("Fichier > Nouveau..."), nommerEtude(strBase, "Suites"),
                  choisir("cboModeles", strModele), ok});
}

QList<Cas> casDesListes() {
    return {
        enBase("new witness",
               {onglet("Témoins"), presser("Ajouter..."), taper("Luc"), allerDans("griFichiers"),
                taper("audition.txt"), entrer},
               {ok}, "TEMOIN Natural Join R_TEMOIN_FICHIER Where LIB_TEMOIN='Luc'"),
        enBase("exhibit changed", {onglet("Pièces"), presser("btnModifierPieces"), taper("Cale")},
               {ok}, "PIECE Where LIB_PIECE='Cale'"),
        enBase("cited witness destroyed", {onglet("Témoins")}, {presser("Détruire")},
               "AFFAIRE Where (Select Count(*) From TEMOIN)=4"),
        enBase("exhibits pasted", {onglet("Pièces"), copierAilleurs("Gant\nClé")},
               {presser("Coller")}, "PIECE Where LIB_PIECE='Gant'"),
        enBase("placed actor destroyed", {onglet("Acteurs")}, {presser("Détruire")},
               "AFFAIRE Where (Select Count(*) From ACTEUR)=4"),
        enBase("new actor on a lane", {cliquer(couloir(6)), taper("Police")}, {ok},
               "ACTEUR Where LIB_ACTEUR='Police'"),
        enBase("actor renamed on his lane",
               {popup(couloir(1), "Modifier le libellé"), taper("Zingueurs")}, {entrer},
               "ACTEUR Where LIB_ACTEUR='Zingueurs'"),
        enBase("lane emptied", {}, {popup(couloir(1), "Détruire")},
               "AFFAIRE Where (Select Count(*) From R_ETUDE_ACTEUR)=4"),
    };
}

QList<Cas> casDesPreuves() {
    const Geste editer = popup(cellule("G3"), "Établir les preuves");
    const Geste temoigner = suite(
        {cliquerCellule("griPreuves", 0, preuves::Temoignages), presser("Créer"), taper("Fumée")});
    const Geste enlever = suite(
        {cliquerCellule("griPreuves", 0, preuves::Temoignages), presser("Détacher ou enlever")});
    return {
        enBase("testimony", {editer, temoigner}, {ok}, "TEMOIGNAGE Where LIB_TEMOIGNAGE='Fumée'"),
        enBase("proofs", {editer, temoigner, ok, enlever}, {ok},
               "AFFAIRE Where Not Exists (Select 1 From R_ELEMENT_TEMOIN Where ID_TEMOIGNAGE=169)"),
        enBase("judgement",
               {popup(cellule("G3"), "Porter un jugement"), presser("optJugement_3"),
                ecrire("ediJustification", "Non.")},
               {ok}, "ETAPE Where JUSTIFICATION_ETAPE='Non.' And JUGEMENT_ETAPE=3"),
    };
}

QList<Cas> casDesModeles() {
    const Geste gerer = menu("Fichier > Gestion des modèles...");
    const Geste titrer =
        suite({onglet("Espace 2"), cliquer(titre(Concept::Hypothese), Qt::ControlModifier),
               taper("idée")});
    const Geste elargir = suite(
        {menu("Affichage > Paramètres..."), allerDans("sldLargeurElement"), touche(Qt::Key_End)});
    return {
        enBase("new template",
               {gerer, presser("tobOutils_Dupliquer"), ecrire("cboModeles", "Audit")}, {ok},
               "MODELE Where LIB_MODELE='Audit'"),
        // They show it at once; the case file may learn it later.
        enBase("template of two open studies destroyed",
               {creerEtude("Affaire.mdb"), gerer, presser("tobOutils_Detruire")}, {ok},
               "AFFAIRE Where (Select Count(*) From MODELE)=0")
            .avecSuite(0),
        enBase("heading", {titrer}, {entrer}, "R_MODELE_ITEM Where LIB_INSTANCIE='idée'"),
        // The template that was made for it can't be taken back on a full disk.
        enBase("heading without a template", {creerEtude("Affaire.mdb", "Générique"), titrer},
               {entrer}, "ETUDE Natural Join R_MODELE_ITEM Where LIB_INSTANCIE='idée'",
               {"MODELE", "R_MODELE_ITEM"}),
        enBase("properties",
               {menu("Fichier > Propriétés..."), taper("Feu"), choisir("cboModeles", "Générique"),
                ecrire("ediAffaire", "Classée")},
               {ok}, "ETUDE,AFFAIRE Where LIB_ETUDE='Feu' And DESC_AFFAIRE='Classée'"),
        enBase("parameters", {elargir}, {ok}, "ETUDE Where LARG_ELEMENT_ETUDE=250"),
        enBase("parameters for all", {creerEtude("Affaire.mdb"), elargir},
               {presser("btnAppliquerTousElement")}, "ETUDE Where LARG_ELEMENT_ETUDE=250"),
    };
}

// Witnesses and exhibits that a paste has brought into a case stay there.
QList<Cas> casDesCollages() {
    const QStringList fiches{"TEMOIN", "PIECE", "FICHIER", "R_PIECE_FICHIER", "IDENTIFIANT"};
    const Geste copier = popup(cellule("F4"), "Copier l'étape > avec");
    const auto associer = [](const char *strNom, const QString &strFiches,
                             const QString &strTable) {
        return enBase(strNom, {popup(cellule("F4"), "Copier l'intégralité des " + strFiches)},
                      {popup(cellule("A1"), "Associer l'intégralité des " + strFiches)},
                      strTable + " Where ID_ELEMENT=11");
    };
    return {
        enBase("step into another case", {copier, creerEtude("Autre.mdb")},
               {popup(cellule("A1"), "Coller l'étape")}, "AUTRE.ETAPE", fiches),
        enBase("step with consolidation",
               {copier, onglet("Témoins"), presser("btnModifierTemoins"),
                ecrire("ediCommentaire", "Absente"), ok, onglet("Espace 1")},
               {popup(cellule("A6"), "Coller l'étape avec")}, "ETAPE Where POS_Y_ETAPE=6",
               {"TEMOIN"}),
        enBase(
            "hypothesis",
            {onglet("Espace 2"), popup(element("Équipe partie dès 15h52"), "Copier l'hyp > sans")},
            {popup(element("Départ du chantier à 16h45"), "Coller l'hypothèse")},
            "ELEMENT Where COORD_ELEMENT='1.2'"),
        // Those before a failure stay.
        enBase("cells", {copierAilleurs("Un\tDeux\tTrois\n")},
               {popup(cellule("A6"), "Coller les étapes")}, "ETAPE Where POS_Y_ETAPE=6")
            .avecSuite(1),
        associer("witnesses attached", "témoins", "R_ELEMENT_TEMOIN"),
        associer("exhibits attached", "pièces", "R_ELEMENT_PIECE"),
    };
}

QList<Cas> casDesEtudes() {
    const Geste nouveau = menu("Fichier > Nouveau..."), dupliquer = menu("Fichier > Dupliquer...");
    return {
        enBase("new study", {nouveau, taper("Suites")}, {ok}, "ETUDE Where LIB_ETUDE='Suites'"),
        enFichier("new case", {nouveau, nommerEtude("Neuve.mdb", "Suites")}, {ok}, "Neuve.mdb"),
        // Then the original has to be given back.
        enBase("duplicate", {dupliquer, nommerEtude("Autre.mdb", "Copie")}, {ok},
               "AUTRE.ETUDE Where LIB_ETUDE='Copie'")
            .avecSuite(1),
        enBase("study destroyed", {}, {menu("Fichier > Détruire..."), ok},
               "AFFAIRE Where (Select Count(*) From ETUDE)=0"),
    };
}

// The dialog closes after an export, whatever came of it.
QList<Cas> casDesExports() {
    const Geste exporter = menu("Fichier > Exporter...");
    return {
        enFichier("workbook", {},
                  {exporter, ecrire("ediNomFichierEtat", "ancien.xlsx"),
                   presser("tobSelection_Tous"), ok},
                  "ancien.xlsx"),
        enFichier("picture", {}, {exporter, taper("plan.png"), ok}, "plan.png"),
    };
}

using Dossier = QMap<QString, QByteArray>; // by name; a folder in it is empty

Dossier lireDossier(const QDir &dossier) {
    Dossier contenu;
    for (const QString &strNom :
         dossier.entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot)) {
        QFile fichier(dossier.filePath(strNom));
        contenu[strNom] = fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
    }
    return contenu;
}

using Ecran = QList<std::pair<ModeleEtude, ListesAffaire>>; // by window

Ecran regarder(const Enqueteur &e) {
    Ecran ecran;
    for (const wndEtude *etude : e.etudes())
        ecran.emplaceBack(etude->modele(), listesMontrees(*etude));
    return ecran;
}

} // namespace

Q_DECLARE_METATYPE(Cas)

// Every command that writes, through the main window, on a disk that is full at its first write,
// then at its second, and so on until it is done. Each time the user gets one message that says so,
// the files are whole and as before, the screen equals them, and he has nothing to type again.
class TestEcritures : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void cleanup();
    void disquePlein_data();
    void disquePlein();

private:
    void tenter(int n);
    void constater(int n);
    void verifierMessages(int nNombre);
    bool estFait() const;
    // The rows of the databases, by table, but for those that may change.
    QMap<QString, QList<QStringList>> lireTables() const;

    Bac m_bac;
    QDir m_dossier{m_bac.chemin("dossier")};
    const Reglages m_reglages = Enqueteur::reglages(m_bac);
    std::optional<Enqueteur> m_alice;
    std::shared_ptr<Connexion> m_collegue; // who sees the three databases

    Cas m_cas;
    Dossier m_fichiers;
    QMap<QString, QList<QStringList>> m_tables;
    Ecran m_ecran;
    bool m_bResteVu = false;
    std::optional<DisquePlein> m_disque;
    std::optional<PlaceLimitee> m_place;
};

void TestEcritures::init() {
    QVERIFY(m_dossier.mkpath(m_dossier.path()));
    const QString strAffaire =
        m_bac.copier("exemple/Incendie du quai aux Grains.mdb", "dossier/Affaire.mdb");
    m_bac.copier("exemple/Journal de la centrale.txt", "dossier/ancien.xlsx");
    Reglages reglages = m_reglages;
    reglages.strBaseModeles =
        m_bac.copier("Modèles pour l'application VAREK.mdb", "dossier/Modèles.mdb");
    m_collegue = ODBC_Connecter("Collègue", strAffaire);
    m_collegue->executer("Attach ? As MODELES", {reglages.strBaseModeles});
    m_collegue->executer("Attach ? As AUTRE", {m_bac.creerAffaire("dossier/Autre.mdb")});

    StockerRegistration({1, "La nuit", strAffaire, {}});
    m_alice.emplace(reglages);
    m_alice->faire({menu("Fichier > 1 La nuit")});
}

void TestEcritures::cleanup() {
    m_disque.reset();
    m_place.reset();
    m_alice.reset();
    m_collegue.reset();
    m_dossier.removeRecursively();
}

void TestEcritures::disquePlein_data() {
    QTest::addColumn<Cas>("cas");
    for (const Cas &cas : casDesListes() + casDesPreuves() + casDesModeles() + casDesCollages() +
                              casDesEtudes() + casDesExports())
        QTest::newRow(cas.strNom) << cas;
}

void TestEcritures::disquePlein() {
    QFETCH(Cas, cas);
    m_cas = cas;
    m_bResteVu = false;
    const Geste commencer = [this](Enqueteur &) {
        verifierMessages(0);
        m_fichiers = lireDossier(m_dossier);
        m_tables = lireTables();
        m_ecran = regarder(*m_alice);
        tenter(1);
    };
    m_alice->faire({suite(cas.avant), commencer, fermerTout});
}

void TestEcritures::tenter(int n) {
    if (m_cas.strFichier.isEmpty())
        m_disque.emplace(n);
    else
        m_place.emplace(512 * n * (n - 1)); // at first not even the settings fit
    m_alice->enchainer({suite(m_cas.ecrire), [this, n](Enqueteur &) { constater(n); }});
}

void TestEcritures::constater(int n) {
    const bool bRefus = m_disque && m_disque->aRefuse();
    m_disque.reset();
    m_place.reset();
    const bool bFait = estFait();
    QVERIFY2(!bFait || !bRefus || m_cas.nNbMessagesEnsuite, "it is done, though a write failed");
    verifierMessages(!bFait ? 1 : bRefus ? *m_cas.nNbMessagesEnsuite : 0);
    QVERIFY2(!QApplication::overrideCursor(), "the hourglass has stayed");
    const Dossier avant = std::exchange(m_fichiers, lireDossier(m_dossier));
    const Ecran vu = std::exchange(m_ecran, regarder(*m_alice));
    if (!bFait && m_fichiers == avant && m_ecran == vu)
        return tenter(n + 1);

    for (const wndEtude *etude : m_alice->etudes())
        QCOMPARE(ecartAvecFichier(*etude), QString());
    if (bFait) {
        QVERIFY2(n > 1 || m_bResteVu, "it never failed");
        return;
    }
    QCOMPARE(m_ecran.size(), vu.size());
    QCOMPARE(m_fichiers.keys(), avant.keys());
    QCOMPARE(m_fichiers.value("ancien.xlsx"), avant.value("ancien.xlsx"));
    QVERIFY(lireTables() == m_tables);
    // What has stayed isn't written again: the count of the rest starts anew.
    const bool bReste = !m_cas.restent.isEmpty() && !std::exchange(m_bResteVu, true);
    tenter(bReste ? 1 : n + 1);
}

void TestEcritures::verifierMessages(int nNombre) {
    const QStringList messages = m_alice->prendreMessages();
    QVERIFY2(messages.size() == nNombre, qUtf8Printable(messages.join(" / ")));
    for (const QString &strMessage : messages)
        QVERIFY2(strMessage.contains(m_dossier.path()) && strMessage.contains("disque"),
                 qUtf8Printable(strMessage));
}

bool TestEcritures::estFait() const {
    if (m_cas.strFichier.isEmpty())
        return m_collegue->selectionnerEntier(m_cas.strFait) > 0;
    return lireDossier(m_dossier).value(m_cas.strFichier) != m_fichiers.value(m_cas.strFichier);
}

QMap<QString, QList<QStringList>> TestEcritures::lireTables() const {
    QMap<QString, QList<QStringList>> tables;
    const auto lire = [&](const QString &strSQL) {
        tables[strSQL] = m_collegue->selectionner(strSQL).lignes;
    };
    lire("PRAGMA integrity_check");
    for (const QStringList &table :
         m_collegue->selectionner("Select schema,name From pragma_table_list Where type='table'")
             .lignes) {
        if (!m_cas.restent.contains(table.last()))
            lire("Select * From " + table.join('.'));
    }
    return tables;
}

int main(int argc, char **argv) {
    return lancerEssai<TestEcritures>(argc, argv);
}

#include "ecritures.moc"
