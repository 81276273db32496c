#include "foundation/message.h"

#include "foundation/demarrage.h"
#include "foundation/journal.h"
#include "support/bac.h"
#include "support/reponses.h"

#include <QtTest>

class TestMessage : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void reponses_data();
    void reponses();
    void secondAppui_data();
    void secondAppui();
    void texteBrut();
    void erreurEnModeDebug();

private:
    Bac m_bac;
};

void TestMessage::reponses_data() {
    QTest::addColumn<Boutons>("boutons");
    QTest::addColumn<QList<QMessageBox::StandardButton>>("donnee");
    QTest::addColumn<Reponse>("attendue");
    using Choix = QList<QMessageBox::StandardButton>;
    QTest::newRow("notice") << Boutons::Information << Choix() << Reponse::Ok;
    QTest::newRow("question") << Boutons::Question << Choix() << Reponse::Oui;
    QTest::newRow("no first") << Boutons::QuestionNon << Choix() << Reponse::Non;
    QTest::newRow("no") << Boutons::OuiNon << Choix{QMessageBox::No} << Reponse::Non;
    QTest::newRow("cancel") << Boutons::QuestionAnnuler << Choix{QMessageBox::Cancel}
                            << Reponse::Annuler;
}

void TestMessage::reponses() {
    QFETCH(Boutons, boutons);
    QFETCH(QList<QMessageBox::StandardButton>, donnee);
    const Reponses utilisateur(donnee);
    QTEST(MSG_Afficher(u"Texte"_qs, boutons, u"btnOk_Click"_qs), "attendue");
    QCOMPARE(utilisateur.titres, QStringList(u"Varek"_qs));
}

void TestMessage::secondAppui_data() {
    QTest::addColumn<int>("nTouche");
    QTest::newRow("click") << 0;
    QTest::newRow("Enter") << int(Qt::Key_Return);
    QTest::newRow("typing on") << int(Qt::Key_Space);
}

void TestMessage::secondAppui() {
    QFETCH(int, nTouche);
    for (const int nIntervalle : {600'000, 0}) {
        QApplication::setDoubleClickInterval(nIntervalle);
        QTimer::singleShot(20, this, [nTouche] {
            auto *boite = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
            QTest::qWait(5);
            if (nTouche)
                QTest::keyClick(boite->button(QMessageBox::Yes), Qt::Key(nTouche));
            else
                QTest::mouseClick(boite->button(QMessageBox::Yes), Qt::LeftButton);
            if (boite->isVisible())
                boite->button(QMessageBox::No)->click();
        });
        QCOMPARE(MSG_Afficher(u"Détruire ?"_qs, Boutons::Question, u"x"_qs),
                 nIntervalle ? Reponse::Non : Reponse::Oui);
    }
}

// A message can hold texts of others.
void TestMessage::texteBrut() {
    QTimer::singleShot(0, this, [] {
        auto *boite = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
        boite->close(); // before a comparison that fails leaves it open
        QCOMPARE(boite->textFormat(), Qt::PlainText);
        // It has to fit on the screen, and its end tells what to do.
        QVERIFY(boite->text().count(u'\n') < 30 && boite->text().endsWith(u"Recommencez."));
    });
    MSG_Afficher(u"<img src=\"/etc/passwd\">"_qs + u"\n"_qs.repeated(100) + u"Recommencez."_qs,
                 Boutons::Exclamation, u"x"_qs);
}

void TestMessage::erreurEnModeDebug() {
    const Reponses utilisateur;
    MSG_ActiverModeDebug(true);
    MSG_Afficher(Erreur(u"Raté."_qs, u"ODBC_Executer"_qs));
    MSG_ActiverModeDebug(false);
    QCOMPARE(utilisateur.titres, QStringList(u"Varek [ODBC_Executer]"_qs));
    QCOMPARE(utilisateur.textes, QStringList(u"Raté."_qs));
    QFile journal(m_bac.chemin(u"Varek.LOG"_qs));
    QVERIFY(journal.open(QFile::ReadOnly));
    QCOMPARE(QString::fromUtf8(journal.readAll()).trimmed(),
             u"|\tErreur         -> Varek [ODBC_Executer] - Raté."_qs);
}

QTEST_MAIN(TestMessage)
#include "message.moc"
