#include "foundation/journal.h"

#include "support/bac.h"

#include <QtTest>

using namespace std::chrono_literals;

class TestJournal : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init() {
        MSG_DetruireJournal();
        MSG_ActiverModeDebug(true);
        QLocale::setDefault(QLocale(QLocale::French));
    }
    void durees_data();
    void durees();
    void plusieursLignes();
    void horsModeDebug();
    void pourSonAuteurSeul();

private:
    Bac m_bac;
    QString m_strChemin = m_bac.chemin(u"Varek.LOG"_qs);

    QString lire() const {
        QFile fichier(m_strChemin);
        return fichier.open(QFile::ReadOnly) ? QString::fromUtf8(fichier.readAll()) : QString();
    }
};

void TestJournal::durees_data() {
    QTest::addColumn<std::chrono::nanoseconds>("duree");
    QTest::addColumn<QString>("colonne");
    const auto cas = [](const char *nom, std::chrono::nanoseconds duree, const QString &colonne) {
        QTest::newRow(nom) << duree << colonne;
    };
    cas("nothing", 0s, u"->              0s"_qs);
    cas("seconds", 2500ms, u"->        02,5000s"_qs);
    cas("almost a minute", 59700ms, u"->        59,7000s"_qs);
    cas("minutes", 65250ms, u"->     01mn 05,25s"_qs);
    cas("just below two minutes", 119999ms, u"->     01mn 59,99s"_qs);
    cas("hours", 3h + 2min + 1s, u"-> 03h 02mn 01,00s"_qs);
}

void TestJournal::durees() {
    QFETCH(std::chrono::nanoseconds, duree);
    QFETCH(QString, colonne);
    QCOMPARE(colonne.size(), 18);
    MSG_EcrireJournal(u"x"_qs, duree);
    QCOMPARE(lire(), colonne + u" |\tx\r\n"_qs);
}

void TestJournal::plusieursLignes() {
    MSG_EcrireJournal(u"Requete        -> Select\r\nFrom\nWhere\r\n\n"_qs);
    MSG_EcrireJournal({});
    const QString strSuite = u"\r\n"_qs + QString(20, u' ') + u'\t' + QString(18, u' ');
    QCOMPARE(lire(), QString(18, u' ') + u" |\tRequete        -> Select"_qs + strSuite +
                         u"From"_qs + strSuite + u"Where\r\n\r\n"_qs);
}

void TestJournal::horsModeDebug() {
    MSG_ActiverModeDebug(false);
    MSG_EcrireJournal(u"x"_qs);
    QVERIFY(!QFile::exists(m_strChemin));
}

void TestJournal::pourSonAuteurSeul() {
    MSG_EcrireJournal(u"x"_qs);
    QCOMPARE(QFile::permissions(m_strChemin) &
                 (QFile::ReadGroup | QFile::ReadOther | QFile::WriteGroup | QFile::WriteOther),
             QFile::Permissions());

    // A link put there by somebody else leads the log nowhere.
    MSG_DetruireJournal();
    const QString strVictime = m_bac.chemin(u"victime"_qs);
    QVERIFY(QFile::link(strVictime, m_strChemin));
    MSG_EcrireJournal(u"x"_qs);
    QVERIFY(!QFile::exists(strVictime));
}

QTEST_GUILESS_MAIN(TestJournal)
#include "journal.moc"
