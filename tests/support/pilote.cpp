#include <QGenericPlugin>
#include <QtWidgets>

#include <csignal>

// Qt loads this into the program as it was built, when the environment asks for it. It does there
// what a user would: opens the first of the recent studies, and quits; or the program is killed.
class Pilote : public QGenericPlugin {
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QGenericPluginFactoryInterface_iid FILE "pilote.json")

public:
    QObject *create(const QString &, const QString &strFin) override {
        auto *attente = new QTimer;
        connect(attente, &QTimer::timeout, attente, [attente, strFin] {
            for (const QWidget *fenetre : QApplication::topLevelWidgets()) {
                if (fenetre->objectName() != u"wndMDI" || !fenetre->isVisible())
                    continue;
                attente->stop();
                fenetre->findChild<QAction *>(u"mnuFichier_16"_qs)->trigger();
                qInfo().noquote() << fenetre->windowTitle();
                if (strFin == u"tuer")
                    std::raise(SIGKILL);
                fenetre->findChild<QAction *>(u"mnuFichier_30"_qs)->trigger();
                return;
            }
        });
        attente->start(50);
        return attente;
    }
};

#include "pilote.moc"
