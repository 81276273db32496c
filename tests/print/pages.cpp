#include "print/pages.h"

#include "foundation/erreur.h"

#include <QtTest>

class EssaiPages : public QObject {
    Q_OBJECT

    const GeometrieEtude g; // boxes of 120 by 44

private Q_SLOTS:
    void mosaique_data() {
        using Coins = QList<QPointF>;
        QTest::addColumn<QSize>("plan");
        QTest::addColumn<Coins>("coins");
        QTest::newRow("fits") << QSize(300, 161) << Coins{{-150, -350}};
        QTest::newRow("just fits") << QSize(600, 861) << Coins{{0, 0}};
        QTest::newRow("one row") << QSize(1200, 839) << Coins{{0, 0}, {578, 0}, {1156, 0}};
        QTest::newRow("one column") << QSize(578, 862) << Coins{{0, 0}, {0, 839}};
        QTest::newRow("just taller than a step")
            << QSize(601, 840) << Coins{{0, 0}, {0, 839}, {578, 0}, {578, 839}};
    }
    void mosaique() {
        QFETCH(QSize, plan);
        QFETCH(QList<QPointF>, coins);
        QList<QRectF> attendues;
        for (const QPointF &coin : coins)
            attendues.append({coin, QSizeF(600, 861)});
        QCOMPARE(pagesMosaique(g, plan, taillePage(g, {200, 287}, 40)), attendues);
    }

    void unePageTropPetiteEstRefusee() {
        QVERIFY_THROWS_EXCEPTION(Erreur, pagesMosaique(g, {300, 100}, {22, 500}));
        QVERIFY_THROWS_EXCEPTION(Erreur, pagesMosaique(g, {300, 100}, {500, 0}));
    }

    void vueEnsemble() {
        // Wide: halfway down what the band leaves. Tall: at the left, below the band.
        QCOMPARE(pageEnsemble({2000, 200}, {1000, 1000}, 100), QRectF(0, -1000, 2000, 2000));
        QCOMPARE(pageEnsemble({200, 1800}, {1000, 1000}, 100), QRectF(0, -200, 2000, 2000));
        QCOMPARE(pageEnsemble({200, 500}, {1000, 1000}, 0), QRectF(0, 0, 500, 500));
    }
};

QTEST_APPLESS_MAIN(EssaiPages)
#include "pages.moc"
