#include "export/classeur.h"
#include "plans/drawing/planentier.h"
#include "support/croquis.h"
#include "support/dialogues.h"
#include "support/disqueplein.h"
#include "support/essaifenetre.h"
#include "support/reponses.h"

#include <QtTest>

#include <clocale>

namespace {

// What another program reads in a workbook: a list of sheets.
QJsonArray relire(const QString &strChemin) {
    const QString strScript = uR"(
import json, sys, openpyxl
def style(c):
    traits = (getattr(c.border, k).style or ' ' for k in ('left', 'right', 'top', 'bottom'))
    return ''.join(t[0] for t in traits) + '|' + c.data_type + ('B' if c.font.b else '')
classeur = openpyxl.load_workbook(sys.argv[1])
print(json.dumps([{
    'nom': f.title,
    'active': f is classeur.active,
    'textes': {c.coordinate: c.value for l in f.rows for c in l if c.value is not None},
    'styles': {c.coordinate: style(c) for l in f.rows for c in l},
    'largeurs': {k: int(d.width) for k, d in f.column_dimensions.items()},
    'hauteurs': [d.height for d in f.row_dimensions.values() if d.height],
} for f in classeur])))"_qs;
    QProcess python;
    python.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    python.start(u"/usr/bin/python3"_qs, {u"-c"_qs, strScript, strChemin});
    python.waitForFinished(-1);
    return QJsonDocument::fromJson(python.readAllStandardOutput()).array();
}

QStringList noms(const QJsonArray &feuilles) {
    QStringList resultat;
    for (const QJsonValue &feuille : feuilles)
        resultat.append(feuille[u"nom"].toString());
    return resultat;
}

Etat etatDe(const QString &strTitre, const QList<QStringList> &lignes) {
    Etat etat{strTitre, {}, nouveauTableau({u"Qui"_qs, u"Quoi"_qs})};
    etat.tableau.parts = {1, 2};
    etat.tableau.lignes = lignes;
    return etat;
}

bool jamais() {
    return false;
}

void taper(QDialog *dialogue, const QString &strPage, const QString &strNom) {
    controle<QTabWidget>(dialogue, u"tabExporter"_qs)
        ->setCurrentWidget(controle(dialogue, u"cad"_qs + strPage));
    controle<QLineEdit>(dialogue, u"ediNomFichier"_qs + strPage)->setText(strNom);
}

void choisirEtat(QDialog *dialogue, const QString &strDebut) {
    auto *cboEtats = controle<QComboBox>(dialogue, u"cboEtats"_qs);
    cboEtats->setCurrentIndex(cboEtats->findText(strDebut, Qt::MatchStartsWith));
}

// "+" before what is ticked.
QString articles(QDialog *dialogue) {
    const auto *liste = controle<QListWidget>(dialogue, u"lisElements"_qs);
    QStringList textes;
    for (int i = 0; i < liste->count(); ++i)
        textes.append(QString(liste->item(i)->checkState() == Qt::Checked, u'+') +
                      liste->item(i)->text());
    return textes.join(u' ');
}

} // namespace

class TestClasseur : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void feuilleEnFrancais();
    void nomsDesFeuilles();
    void ancienFichierIntact();

    void ongletsAuClavier();
    void choixDesArticles();
    void nomsRefuses_data();
    void nomsRefuses();
    void exporterUnEtat();
    void exporterEnConsultation();
    void exporterUnPlan();
    void ecraser_data();
    void ecraser();

private:
    void dansExporter(std::function<void(QDialog *)> gestes) {
        dansDialogue(u"dlgExporter"_qs, std::move(gestes));
        QVERIFY(ouvrir()->commandes().lancer(Commande::Exporter));
    }
    void poserAncien() const;
    bool ancienSeul() const;

    QString m_strChemin;
};

void TestClasseur::init() {
    preparer({"Update ETUDE Set ID_MODELE=1",
              "Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN) Values "
              "(2,'Ana','sûre'),(3,'Bob',NULL),(4,'Cid','loin')",
              "Create View \"0 Noms\" As Select LIB_TEMOIN From TEMOIN Where Liste_Temoins",
              "Create View Fausse As Select RIEN From TEMOIN Where Liste_Temoins"});
    SYS_EcrireLongRegistration(reglage::SelectionTitre, 0);
    SYS_EcrireLongRegistration(reglage::TableauInverse, 0);
    QDir().mkdir(m_bac->chemin(u"sortie"_qs));
    m_strChemin = m_bac->chemin(u"sortie/état.xlsx"_qs);
}

void TestClasseur::poserAncien() const {
    QFile fichier(m_strChemin);
    QVERIFY(fichier.open(QIODevice::WriteOnly) && fichier.write("ancien") > 0);
}

bool TestClasseur::ancienSeul() const {
    const QDir dossier = QFileInfo(m_strChemin).dir();
    QFile fichier(m_strChemin);
    return fichier.open(QIODevice::ReadOnly) && fichier.readAll() == "ancien" &&
           dossier.entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot).size() == 1;
}

void TestClasseur::feuilleEnFrancais() {
    QCOMPARE(QProcess::execute(u"localedef"_qs,
                               {u"-ifr_FR"_qs, u"-fISO-8859-1"_qs, m_bac->chemin(u"fr_FR"_qs)}),
             0);
    qputenv("LOCPATH", m_bac->chemin({}).toUtf8());
    QVERIFY(std::setlocale(LC_NUMERIC, "fr_FR"));
    qunsetenv("LOCPATH");
    const auto retablir = qScopeGuard([] { std::setlocale(LC_NUMERIC, "C"); });

    Etat etat = etatDe(u"Titre"_qs, {{u"=1+1"_qs, u" 1.10 "_qs},
                                     {{}, u"a\nb\nc\uFFFF<&>"_qs},
                                     {u"mot "_qs.repeated(12), u"_x0041_"_qs}});
    etat.tableau.tabCadres = {{0, 0, 0, 1}, {1, 0, 1, 0}};
    QVERIFY(ExporterEtat({etat}, u"Vol [A.mdb]"_qs, m_strChemin, jamais));
    QCOMPARE(*std::localeconv()->decimal_point, ',');

    const QJsonValue feuille = relire(m_strChemin).at(0);
    QJsonObject textes = feuille[u"textes"].toObject();
    QVERIFY(QDate::fromString(textes.take(u"A1").toString(), u"dd/MM/yy").isValid());
    QCOMPARE(textes, QJsonObject({{"B1", "Vol [A.mdb]"},
                                  {"B3", "Titre"},
                                  {"B5", "Qui"},
                                  {"C5", "Quoi"},
                                  {"B6", "=1+1"},
                                  {"C6", "1.10"},
                                  {"C7", "a\nb\nc\uFFFD<&>"},
                                  {"B8", u"mot "_qs.repeated(12).trimmed()},
                                  {"C8", "_x0041_"}}));
    // Left, right, top, bottom: thin or medium. Then string or nothing, and bold.
    const QJsonValue styles = feuille[u"styles"];
    QCOMPARE(styles[u"C5"].toString(), u"mmmm|sB"_qs);
    QCOMPARE(styles[u"B6"].toString(), u"ttt |s"_qs);
    QCOMPARE(styles[u"B7"].toString(), u"tt t|n"_qs);
    QCOMPARE(feuille[u"largeurs"].toObject(), QJsonObject({{"B", 32}, {"C", 64}}));
    QCOMPARE(feuille[u"hauteurs"].toArray(), QJsonArray({15.25, 15.25, 40.75, 28}));
}

void TestClasseur::nomsDesFeuilles() {
    const QString x(27, u'x');
    const std::pair<QString, QString> cas[] = {
        {u"Où ? [a]:*/\\\n."_qs, u"Où _ _a______."_qs},
        {u"'l'eau'"_qs, u"_l'eau_"_qs},
        {{}, u"_"_qs},
        {u"Été"_qs, u"Été"_qs},
        {u"été (2)"_qs, u"été (2)"_qs},
        {u"ÉTÉ"_qs, u"ÉTÉ (3)"_qs},
        {x + u"abc"_qs, x + u"abc"_qs},
        {x + u"abcd"_qs, x + u"a..."_qs},
        {x + u"abce"_qs, x + u" (2)"_qs},
        {x + u"𝄞cd"_qs, x + u"..."_qs},
    };
    QList<Etat> etats;
    QStringList attendus;
    for (const auto &[strTitre, strNom] : cas) {
        etats.append(etatDe(strTitre, {}));
        attendus.append(strNom);
    }
    QVERIFY(ExporterEtat(etats, {}, m_strChemin, jamais));
    const QJsonArray feuilles = relire(m_strChemin);
    QCOMPARE(noms(feuilles), attendus);
    QVERIFY(feuilles[0][u"active"].toBool());
    QCOMPARE(feuilles[8][u"textes"][u"B3"].toString(), cas[8].first);
}

void TestClasseur::ancienFichierIntact() {
    poserAncien();
    const Etat grand = etatDe(u"T"_qs, QList<QStringList>(2500, {u"a"_qs, u"b"_qs}));
    // Asked three times on the way, and once at the end.
    for (int nFois : {1, 4})
        QVERIFY(!ExporterEtat({grand}, {}, m_strChemin, [&] { return --nFois == 0; }));

    try {
        ExporterEtat({etatDe(u"T"_qs, {{{}, QString(32768, u'é')}})}, {}, m_strChemin, jamais);
        QFAIL("it was written");
    } catch (const Erreur &erreur) {
        QVERIFY2(erreur.texte().contains(u"C6"), erreur.what());
    }

    // Room for nothing; then for the compressed file, but not for the scratch copy of its sheet.
    for (const rlim_t lPlace : {10, 100'000}) {
        const PlaceLimitee place(lPlace);
        QVERIFY_THROWS_EXCEPTION(Erreur, ExporterEtat({grand}, {}, m_strChemin, jamais));
    }
    QVERIFY(ancienSeul());
}

// Among the study windows, where Ctrl+Tab has a meaning of its own.
void TestClasseur::ongletsAuClavier() {
    QMainWindow cadre;
    auto *zone = new QMdiArea(&cadre);
    wndEtude *etude = ouvrir().release();
    zone->addSubWindow(etude);
    cadre.show();
    dansDialogue(u"dlgExporter"_qs, [](QDialog *d) {
        QTest::keyClick(d->focusWidget(), Qt::Key_Tab, Qt::ControlModifier);
        QCOMPARE(controle<QTabWidget>(d, u"tabExporter"_qs)->currentIndex(), 1);
    });
    etude->commandes().lancer(Commande::Exporter);
}

void TestClasseur::choixDesArticles() {
    dansExporter([](QDialog *d) {
        QCOMPARE(controle<QComboBox>(d, u"cboEtats"_qs)->currentText(), u"01 - Enquête"_qs);
        taper(d, u"Etat"_qs, u"a"_qs);
        choisirEtat(d, u"0 Noms"_qs);
        QVERIFY(!okPossible(d) && !estActif(d, u"chkSelectionTitre"_qs));
        QCOMPARE(controle<QLabel>(d, u"staApplique"_qs)->text(), u"Appliqué aux témoins :"_qs);

        controle<QListWidget>(d, u"lisElements"_qs)->item(1)->setCheckState(Qt::Checked);
        presser(d, u"chkElementsSelectionnes"_qs);
        QCOMPARE(articles(d), u"+Bob"_qs);
        presser(d, u"chkElementsSelectionnes"_qs);
        QCOMPARE(articles(d), u"+Bob Ana Cid"_qs);
        QVERIFY(okPossible(d));
        taper(d, u"GraphiqueEtapes"_qs, u"  "_qs);
        QVERIFY(!okPossible(d));
        taper(d, u"Etat"_qs, u"a"_qs);
        QVERIFY(okPossible(d));
        presser(d, u"tobSelection_Aucun"_qs);
        QVERIFY(!okPossible(d));

        presser(d, u"tobSelection_Tous"_qs);
        presser(d, u"chkElementsSelectionnes"_qs);
        choisirEtat(d, u"27"_qs);
        QCOMPARE(articles(d), u"Ana Bob Cid"_qs);
        QVERIFY(!okPossible(d) && estActif(d, u"chkSelectionTitre"_qs));
        QVERIFY(!controle<QCheckBox>(d, u"chkElementsSelectionnes"_qs)->isChecked());
    });
}

void TestClasseur::nomsRefuses_data() {
    QTest::addColumn<QString>("strPage");
    QTest::addColumn<QString>("strMessage");
    QTest::newRow("plan") << "GraphiqueEtapes"
                          << "/plan] est invalide.";
    QTest::newRow("plan.jpg") << "GraphiqueHypotheses"
                              << "/plan.jpg] est invalide.";
    QTest::newRow("C:plan.gif") << "GraphiqueEtapes"
                                << "/C:plan.gif] est invalide.";
    QTest::newRow("/absent/a.gif") << "GraphiqueEtapes"
                                   << "[/absent/] est incorrect ou inexistant.";
    QTest::newRow("rapport.final") << "Etat"
                                   << "/rapport.final] est invalide.";
    QTest::newRow("/tmp/") << "Etat"
                           << "[/tmp/] est invalide.";
}

void TestClasseur::nomsRefuses() {
    QFETCH(QString, strPage);
    QFETCH(QString, strMessage);
    Reponses reponses;
    dansExporter([&](QDialog *d) {
        choisirEtat(d, u"27"_qs);
        presser(d, u"tobSelection_Tous"_qs);
        presser(d, u"chkTableauInverse"_qs);
        taper(d, strPage, QString::fromUtf8(QTest::currentDataTag()));
        confirmer(d);
        QVERIFY(d->isVisible() && !okPossible(d));
    });
    QCOMPARE(reponses.textes.size(), 1);
    QVERIFY2(reponses.textes[0].endsWith(strMessage), qUtf8Printable(reponses.textes[0]));
    QCOMPARE(SYS_LireLongRegistration(reglage::TableauInverse), 1);
}

void TestClasseur::exporterUnEtat() {
    dansExporter([](QDialog *d) {
        choisirEtat(d, u"29"_qs);
        presser(d, u"tobSelection_Tous"_qs);
        controle<QListWidget>(d, u"lisElements"_qs)->item(1)->setCheckState(Qt::Unchecked);
        presser(d, u"chkSelectionTitre"_qs);
        presser(d, u"chkTableauInverse"_qs);
        taper(d, u"Etat"_qs, u" rapport "_qs);
        confirmer(d);
        QCOMPARE(d->result(), QDialog::Accepted);
    });
    const QJsonArray feuilles = relire(m_bac->chemin(u"rapport.xlsx"_qs));
    QCOMPARE(noms(feuilles), QStringList({u"Ana"_qs, u"Cid"_qs}));
    const QJsonValue textes = feuilles[1][u"textes"];
    QCOMPARE(textes[u"B1"].toString(), u"Vol [Affaire.mdb]"_qs);
    QCOMPARE(textes[u"G5"].toString(), u"Adresse"_qs);
    QCOMPARE(textes[u"C6"].toString(), u"loin"_qs);
}

// While another edits the study: its report shows one moment, that of the export, and all that the
// reader has unfolded.
void TestClasseur::exporterEnConsultation() {
    for (const char *strSQL : {
             "Update ETUDE Set ID_CONNECTE_ETUDE='2'",
             "Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,LIB_ELEMENT,COORD_ELEMENT,"
             "ID_SUIVANT_ELEMENT,DEPLOIEMENT_ELEMENT) Values (11,1,'Vol','1',12,0),"
             "(12,1,'Fuite','2',13,0),(13,NULL,'Recel','3',NULL,0),(21,1,'Voisin','1.1',NULL,0)",
             "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,PRESENCE_HYPOTHESES_ETAPE,POS_X_ETAPE,"
             "POS_Y_ETAPE) Values (11,1,1,1,1),(12,1,1,2,1),(13,1,1,3,1)",
             "Insert Into HYPOTHESE (ID_HYPOTHESE,ID_ETAPE) Values (21,11)",
         })
        m_connexion->executer(QString::fromUtf8(strSQL));
    const auto etude = ouvrir();
    etude->commandes().lancer(Commande::DeployerTout);
    m_connexion->executer(u"Update ELEMENT Set ID_ETUDE=1"_qs);

    const auto exporter = [&](const char *strChangement) {
        const Reponses reponses;
        dansDialogue(u"dlgExporter"_qs, [&](QDialog *d) {
            presser(d, u"tobSelection_Tous"_qs);
            taper(d, u"Etat"_qs, m_strChemin);
            m_connexion->executer(QString::fromUtf8(strChangement));
            confirmer(d);
        });
        etude->commandes().lancer(Commande::Exporter);
        return reponses.textes.join(u'|');
    };
    QCOMPARE(exporter("Update ELEMENT Set LIB_ELEMENT='Cousin' Where ID_ELEMENT=21"), QString());
    const QJsonValue textes = relire(m_strChemin).at(0)[u"textes"];
    QCOMPARE(textes[u"C6"].toString(), u"1.1 - Cousin"_qs);
    QCOMPARE(textes[u"B8"].toString(), u"3 - Recel"_qs);
    QFile::remove(m_strChemin);
    QCOMPARE(exporter("Delete From ELEMENT Where ID_ELEMENT=12"),
             u"<2 - Fuite> n'existe plus : un autre utilisateur a dû détruire cet élément."_qs);
    QCOMPARE(exporter("Delete From ETUDE"), u"L'étude <Vol> n'existe plus."_qs);
    QVERIFY(!QFile::exists(m_strChemin));
}

// The name comes from the file dialog, with the extension of the format chosen there.
void TestClasseur::exporterUnPlan() {
    dansExporter([](QDialog *d) {
        dansDialogue(u"cmdDialog"_qs, [](QDialog *choix) {
            auto *formats = controle<QComboBox>(choix, u"fileTypeCombo"_qs);
            QTest::keyClick(formats, Qt::Key_P);
            controle<QLineEdit>(choix, u"fileNameEdit"_qs)->setText(u"plan"_qs);
            choix->accept();
        });
        presser(d, u"btnChoisirGraphiqueEtapes"_qs);
        confirmer(d);
    });
    QCOMPARE(QImageReader::imageFormat(m_bac->chemin(u"plan.png"_qs)), "png");

    // The whole tree, then the branch of its first step.
    const auto etude = ouvrir();
    const ModeleEtude &modele = etude->modele();
    etude->etude().executer(Edition::de([](ModeleEtude &m) { planter(m, u"E(H) F"_qs); }));
    for (const int nIndElement : {ModeleEtude::nRacine, elementNomme(modele, u"E"_qs)}) {
        const QString strNom = u"arbre%1.png"_qs.arg(nIndElement);
        dansExporter([&](QDialog *d) {
            auto *cboElements = controle<QComboBox>(d, u"cboElements"_qs);
            cboElements->setCurrentIndex(cboElements->findData(nIndElement));
            taper(d, u"GraphiqueHypotheses"_qs, strNom);
            confirmer(d);
        });
        QCOMPARE(QImageReader(m_bac->chemin(strNom)).size(),
                 PlanEntier(modele, {GenrePlan::Hypotheses, nIndElement}, Cadrage::Image).taille());
    }
}

void TestClasseur::ecraser_data() {
    QTest::addColumn<QMessageBox::StandardButton>("reponse");
    QTest::addColumn<QString>("strEtat");
    QTest::addColumn<int>("nNbMessages");
    QTest::newRow("yes") << QMessageBox::Yes << "27" << 1;
    QTest::newRow("no") << QMessageBox::No << "27" << 1;
    QTest::newRow("cancel") << QMessageBox::Cancel << "27" << 1;
    QTest::newRow("failure") << QMessageBox::Yes << "Fausse" << 2;
    QTest::newRow("closed meanwhile") << QMessageBox::Yes << "27" << 1;
}

void TestClasseur::ecraser() {
    QFETCH(QMessageBox::StandardButton, reponse);
    QFETCH(QString, strEtat);
    QFETCH(int, nNbMessages);
    const QByteArray cas = QTest::currentDataTag();
    poserAncien();
    Reponses reponses({reponse});
    dansExporter([&](QDialog *d) {
        choisirEtat(d, strEtat);
        presser(d, u"tobSelection_Tous"_qs);
        taper(d, u"Etat"_qs, m_strChemin);
        QTimer fermeture;
        connect(&fermeture, &QTimer::timeout, d, [d] {
            if (!controle(d, u"btnOk"_qs)->isEnabled())
                QVERIFY(!d->close());
        });
        if (cas == "closed meanwhile")
            fermeture.start(0);
        confirmer(d);
        QCOMPARE(d->isVisible(), cas == "cancel");
        QCOMPARE(d->result() == QDialog::Accepted, cas == "yes");
    });
    QCOMPARE(reponses.textes.size(), nNbMessages);
    QCOMPARE(ancienSeul(), cas != "yes");
}

QTEST_MAIN(TestClasseur)
#include "classeur.moc"
