#include "support/plan.h"

#include <QTest>

class TestTraces : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void tracer_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("traces");
        const auto cas = [](const char *plan, const char *traces) {
            QTest::newRow(plan) << QString::fromLatin1(plan) << QString::fromLatin1(traces);
        };
        cas("A1>B1", "120,0 180,0");
        cas("A1>C1 B1", "120,0 165,0 165,-32 330,-32 330,0 360,0");
        cas("A1>B2", "120,0 150,0 150,65 180,65");
        cas("B1>A1", "300,0 330,0 330,32 -15,32 -15,0 0,0");
        cas("B2>A1", "300,65 345,65 345,32 -15,32 -15,0 0,0");
        cas("B1>A2", "300,0 330,0 330,32 -30,32 -30,65 0,65");
        cas(">A1 A1>", "-30,0 0,0; 120,0 150,0");
        cas("A1>B2 C1>B2", "120,0 140,0 140,72 180,72; 480,0 510,0 510,32 160,32 160,58 180,58");
        cas("A1>B1,B2,B3", "120,0 180,0; 120,0 150,0 150,65 180,65; 120,0 150,0 150,130 180,130");
        cas("A1,A2,A3>B1", "120,0 180,0; 120,65 165,65 165,0 180,0; 120,130 165,130 165,0 180,0");
        cas("B1>B3", "300,0 330,0 330,98 150,98 150,130 180,130");
        cas("B1>B1", "300,0 330,0 330,32 165,32 165,0 180,0");
        cas("B2>D1 B2>D2 B2>D3",
            "300,54 322,54 322,0 540,0; 300,65 540,65; 300,76 345,76 345,130 540,130");
    }
    void tracer() {
        QFETCH(QString, plan);
        QFETCH(QString, traces);
        Plan p(plan);
        CAL_CalculerTraces(p.modele);
        QCOMPARE(p.traces(), traces);
    }
};

QTEST_GUILESS_MAIN(TestTraces)
#include "traces.moc"
