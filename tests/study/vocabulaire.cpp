#include "study/vocabulaire.h"

#include <QtTest>

class TestVocabulaire : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase() {
        m_chaines.definir(4, u"de l'étape"_qs);
        m_chaines.definir(6, u"une autre étape"_qs);
        m_chaines.definir(33, u"l'hypothèse"_qs);
        m_chaines.definir(37, u"une autre hypothèse"_qs);
        m_chaines.definir(122, u"témoins & experts"_qs);
        m_chaines.definir(232, u"ôter %1 [4]"_qs);
    }

    void textes_data() {
        QTest::addColumn<QString>("motif");
        QTest::addColumn<QString>("texte");
        QTest::addColumn<QString>("menu");
        const auto cas = [](const char *strNom, const QString &strMotif, const QString &strTexte,
                            const QString &strMenu = {}) {
            QTest::newRow(strNom) << strMotif << strTexte
                                  << (strMenu.isEmpty() ? strTexte : strMenu);
        };
        cas("fixed", u"Espace 1"_qs, u"Espace 1"_qs);
        cas("two words", u"&Attacher [l'hypothèse] à [une autre étape]"_qs,
            u"&Attacher l'hypothèse à une autre étape"_qs);
        cas("a word marks no key", u"[Témoins]"_qs, u"Témoins & experts"_qs,
            u"Témoins && experts"_qs);
        cas("a word is no pattern", u"[Preuves]"_qs, u"Ôter %1 [4]"_qs);
        cas("nor is a value", u"[de l'étape] [%1] ?"_qs, u"de l'étape [été [6] %2] ?"_qs);
        cas("a value with a capital", u"%^1."_qs, u"Été [6] %2."_qs);
        cas("a word that is missing", u"[Pièces]"_qs, {});
    }
    void textes() {
        QFETCH(QString, motif);
        const QStringList valeurs{u"été [6] %2"_qs};
        QTEST(composer(motif, m_chaines, valeurs), "texte");
        QTEST(composerMenu(motif, m_chaines, valeurs), "menu");
    }

    void lesBlocsNeSontPasParalleles() {
        QCOMPARE(m_chaines.mot(conceptElement(Etape), Tournure::UnAutre), u"une autre étape"_qs);
        QCOMPARE(m_chaines.mot(conceptElement(Hypothese), Tournure::UnAutre),
                 u"une autre hypothèse"_qs);
        QCOMPARE(m_chaines.mot(Concept::Acteur, Tournure::UnAutre), QString());
    }

private:
    Vocabulaire m_chaines;
};

QTEST_GUILESS_MAIN(TestVocabulaire)
#include "vocabulaire.moc"
