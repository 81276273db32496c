#include "frame/recentes.h"

#include <QSettings>
#include <QTemporaryDir>
#include <QtTest>

class TestRecentes : public QObject {
    Q_OBJECT
    QTemporaryDir m_dossier;

    static void ecrire(const QStringList &valeurs) {
        QSettings reglages(u"Drevian"_qs, u"Varek"_qs);
        reglages.clear();
        for (int i = 0; i < valeurs.size(); ++i)
            reglages.setValue(u"Etudes récentes/%1"_qs.arg(i + 1), valeurs.at(i));
    }
    static tEtudeRecente etude(int lId, const QString &strModele = u"Générique"_qs) {
        return {lId, u"Étude %1"_qs.arg(lId), u"/cas/Affaire 3.mdb"_qs, strModele};
    }

private Q_SLOTS:
    void initTestCase() {
        QSettings::setPath(QSettings::NativeFormat, QSettings::UserScope, m_dossier.path());
    }
    void init() { ecrire({}); }

    void decodage_data() {
        QTest::addColumn<QString>("strValeur");
        QTest::addColumn<tEtudeRecente>("attendue"); // 0 when the entry is passed over
        const auto ligne = [](const char *nom, const QString &strValeur, tEtudeRecente attendue) {
            QTest::newRow(nom) << strValeur << attendue;
        };
        ligne("plain", u"12|Générique|/cas/A 3.mdb|Faits"_qs,
              {12, u"Faits"_qs, u"/cas/A 3.mdb"_qs, u"Générique"_qs});
        ligne("bars in the labels", u"12|Vol | recel|/cas/A.MDB|a|b"_qs,
              {12, u"a|b"_qs, u"/cas/A.MDB"_qs, u"Vol | recel"_qs});
        ligne("no template", u" 12 ||/cas/A.mdb| Faits "_qs,
              {12, u"Faits"_qs, u"/cas/A.mdb"_qs, {}});
        ligne("path of another system", u"7|Enquête|C:\\cas\\A.mdb|Faits"_qs,
              {7, u"Faits"_qs, u"C:\\cas\\A.mdb"_qs, u"Enquête"_qs});
        ligne("no study", u"12|Générique|/cas/A.mdb|  "_qs, {});
        ligne("two bars", u"12|Générique|/cas/A.mdb"_qs, {});
        ligne("no number", u"x|Générique|/cas/A.mdb|Faits"_qs, {});
        ligne("empty", {}, {});
    }
    void decodage() {
        QFETCH(QString, strValeur);
        QFETCH(tEtudeRecente, attendue);
        // What can't be read hides nothing of what follows.
        ecrire({strValeur, u"1|M|/b.mdb|Suivante"_qs});
        QList<tEtudeRecente> lues = LireEtudesRecentes();
        QCOMPARE(lues.takeLast().strLibelleEtude, u"Suivante"_qs);
        QCOMPARE(lues, attendue.lIdEtude ? QList{attendue} : QList<tEtudeRecente>{});
    }

    void laDerniereOuverteEstPremiere() {
        for (int i = 1; i <= 31; ++i)
            StockerRegistration(etude(i));
        QCOMPARE(LireEtudesRecentes().size(), 30);
        QCOMPARE(LireEtudesRecentes().last(), etude(2));

        StockerRegistration(etude(5));
        QCOMPARE(LireEtudesRecentes().size(), 30);
        QCOMPARE(LireEtudesRecentes().first(), etude(5));
        QCOMPARE(LireEtudesRecentes().at(1), etude(31));

        StockerRegistration(etude(5, u"Vol"_qs)); // it has changed its template
        QCOMPARE(LireEtudesRecentes().first(), etude(5, u"Vol"_qs));
        QCOMPARE(LireEtudesRecentes().at(1), etude(31));
    }

    void retirer() {
        const tEtudeRecente barre = etude(1, u"Vol | recel"_qs);
        StockerRegistration(barre);
        StockerRegistration(etude(2));
        EnleverRegistration(barre);
        QCOMPARE(LireEtudesRecentes(), QList{etude(2)});
        EnleverRegistration(etude(2));
        QVERIFY(LireEtudesRecentes().isEmpty());
    }

    // A file may hold any length.
    void modeleTropLong() {
        const tEtudeRecente longue = etude(1, QString(1'000'000, u'x'));
        StockerRegistration(longue);
        QCOMPARE(LireEtudesRecentes().constFirst().strLibelleModele.size(), 255);
        EnleverRegistration(longue);
        QVERIFY(LireEtudesRecentes().isEmpty());
    }
};

QTEST_GUILESS_MAIN(TestRecentes)
#include "recentes.moc"
