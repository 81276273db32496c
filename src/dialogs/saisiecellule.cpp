#include "dialogs/saisiecellule.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QWidget>

bool SaisieCellule::eventFilter(QObject *objet, QEvent *evenement) {
    const int nTouche =
        evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(evenement)->key() : 0;
    if (nTouche != Qt::Key_Tab && nTouche != Qt::Key_Backtab)
        return QStyledItemDelegate::eventFilter(objet, evenement);
    auto *boite = static_cast<QWidget *>(objet);
    QObject *table = boite->parent()->parent(); // the box lies in its viewport
    Q_EMIT commitData(boite);
    Q_EMIT closeEditor(boite);
    QCoreApplication::sendEvent(table, evenement);
    evenement->accept();
    return true;
}
