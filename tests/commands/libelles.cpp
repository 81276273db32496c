#include "commands/libelles.h"

#include <QtTest>

class TestLibelles : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void libelles_data();
    void libelles();
};

void TestLibelles::libelles_data() {
    QTest::addColumn<QString>("nom");
    QTest::addColumn<QString>("texte");
    const auto cas = [](const char *strNom, const char16_t *strTexte) {
        QTest::newRow(strNom) << QString::fromLatin1(strNom) << QString::fromUtf16(strTexte);
    };
    cas("tabAffichage_Etapes", u"Espace 1");
    cas("tabAffichage_Temoins", u"Témoins && experts");
    cas("mnuAffichage_3", u"Témoins && experts");
    cas("mnuAffichage_4", u"");
    cas("tobOutils_Preuves", u"Ôter && prouver");
    cas("mnuEtape_14", u"&Établir les preuves de l'étape...");
    cas("mnuHypothese_9", u"&Attacher l'hypothèse à une autre étape");
    cas("mnuContre_18", u"Copier l'intégralité des témoins && experts");
    cas("mnuEtape_3", u""); // a separator: nothing to word
}

void TestLibelles::libelles() {
    Vocabulaire Chaines;
    Chaines.definir(4, u"de l'étape"_qs);
    Chaines.definir(6, u"une autre étape"_qs);
    Chaines.definir(33, u"l'hypothèse"_qs);
    Chaines.definir(122, u"témoins & experts"_qs);
    Chaines.definir(232, u"ôter & prouver"_qs);
    QFETCH(QString, nom);
    QTEST(libellesEtude(Chaines).value(nom), "texte");
}

QTEST_GUILESS_MAIN(TestLibelles)
#include "libelles.moc"
