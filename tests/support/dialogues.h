#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QPointer>
#include <QTimer>

#include <functional>

// The control of this name, which has to be there.
template <typename T = QWidget> T *controle(const QObject *parent, const QString &strNom) {
    T *trouve = parent->findChild<T *>(strNom);
    if (!trouve)
        qFatal("no %s", qUtf8Printable(strNom));
    return trouve;
}

inline void presser(const QObject *parent, const QString &strBouton) {
    controle<QAbstractButton>(parent, strBouton)->click();
}

// Does what a user would in the next dialog of this name, once it is shown. A dialog that the
// gestures leave open is cancelled, so that a test that fails doesn't wait for ever.
inline void dansDialogue(const QString &strNom, std::function<void(QDialog *)> gestes) {
    auto *attente = new QTimer(qApp);
    QObject::connect(attente, &QTimer::timeout, attente, [=] {
        const QPointer dialogue = qobject_cast<QDialog *>(QApplication::activeModalWidget());
        if (!dialogue || dialogue->objectName() != strNom)
            return;
        attente->stop();
        gestes(dialogue);
        if (dialogue && dialogue->isVisible())
            dialogue->reject();
        attente->deleteLater();
    });
    attente->start(1);
}
