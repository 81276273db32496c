#include "plans/steps/collagetableur.h"

#include "support/plan.h"

#include <QTest>

class TestCollageTableur : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Pasted at B2 of a grid of 4 columns and 4 rows with a step in C4.
    void selection_data() {
        QTest::addColumn<QString>("texte");
        QTest::addColumn<QString>("etapes");
        const auto cas = [](const char *nom, const QString &texte, const char *etapes) {
            QTest::newRow(nom) << texte << QString::fromLatin1(etapes);
        };
        cas("block", u"a\tb\r\nc\td\r\n"_qs, "a@2,2 b@3,2 c@2,3 d@3,3");
        cas("block of a system with LF", u"a\tb\nc\td\n"_qs, "a@2,2 b@3,2 c@2,3 d@3,3");
        cas("one cell", u" a \r\n"_qs, "a@2,2");
        cas("empty cells keep their place", u"a\t\tb\r\n\r\n\t\tc\r\n"_qs, "a@2,2 b@4,2 c@4,4");
        cas("empty cells may lie anywhere", u"a\t\t\t\t\r\n\r\n\t\r\n"_qs, "a@2,2");
        cas("line without end", u"a\tb\t"_qs, "a@2,2 b@3,2");
        cas("words", u" un "_qs, "un@2,2");
        const QString strLong(255, u'x');
        cas("label of 255", strLong + u"\r\n"_qs, qPrintable(strLong + u"@2,2"_qs));

        cas("empty", {}, "");
        cas("blanks", u"  "_qs, "");
        cas("label of 256", strLong + u"x\r\n"_qs, "");
        cas("last row without end", u"a\r\nb"_qs, "");
        cas("one cell with a break", u"a\nb"_qs, "");
        cas("break in a cell", u"\"a\nb\"\tc\r\n"_qs, "");
        cas("break in a cell, LF", u"\"a\nb\"\tc\n"_qs, "");
        cas("line with an empty cell", u"a\t\tb"_qs, "");
        cas("beyond the last column", u"a\tb\tc\td\r\n"_qs, "");
        cas("on a step", u"\r\n\r\n\ta\r\n"_qs, "");
    }
    void selection() {
        QFETCH(QString, texte);
        const Plan plan(u"C4"_qs, 4, 4);
        QStringList etapes;
        for (const EtapeCollee &e : lireSelectionTableur(plan.modele, texte, {2, 2}))
            etapes += u"%1@%2,%3"_qs.arg(e.strLibelle).arg(e.place.nColonne).arg(e.place.nLigne);
        QTEST(etapes.join(u' '), "etapes");
        QVERIFY(questionCollageTableur(plan.modele.Chaines, int(etapes.size())).endsWith(u" ?"));
    }
};

QTEST_GUILESS_MAIN(TestCollageTableur)
#include "collagetableur.moc"
