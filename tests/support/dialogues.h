#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QMenu>
#include <QPointer>
#include <QTest>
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
// A double click, and one more, on a control or a window.
inline void cliquerSansPause(auto *cible, QPoint lieu = {}, Qt::KeyboardModifiers touches = {}) {
    const int nIntervalle = QApplication::doubleClickInterval();
    QApplication::setDoubleClickInterval(600'000);
    for (int i = 0; i < 3; ++i)
        QTest::mouseClick(cible, Qt::LeftButton, touches, lieu);
    QApplication::setDoubleClickInterval(nIntervalle);
}

inline bool estActif(const QObject *parent, const QString &strControle) {
    return controle(parent, strControle)->isEnabled();
}

inline void confirmer(const QObject *dialogue) {
    presser(dialogue, u"btnOk"_qs);
}

inline bool okPossible(const QObject *dialogue) {
    return estActif(dialogue, u"btnOk"_qs);
}

// Does what a user would in the popup that is about to open, and closes it.
inline void dansPopup(std::function<void(QMenu *)> gestes) {
    QTimer::singleShot(0, qApp, [gestes] {
        auto *popup = qobject_cast<QMenu *>(QApplication::activePopupWidget());
        QVERIFY(popup);
        gestes(popup);
        popup->close();
    });
}

inline void choisirEntree(QMenu *popup, const QString &strEntree) {
    popup->setActiveAction(controle<QAction>(popup, strEntree));
    QTest::keyClick(popup, Qt::Key_Return);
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
