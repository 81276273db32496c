#include "dialogs/saisiecellule.h"

#include <QCoreApplication>
#include <QKeyEvent>

bool SaisieCellule::eventFilter(QObject *objet, QEvent *evenement) {
    const int nTouche =
        evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(evenement)->key() : 0;
    const bool bEntree = nTouche == Qt::Key_Return || nTouche == Qt::Key_Enter;
    if (!bEntree && nTouche != Qt::Key_Tab && nTouche != Qt::Key_Backtab)
        return QStyledItemDelegate::eventFilter(objet, evenement);
    auto *boite = static_cast<QWidget *>(objet);
    auto *table = static_cast<TableSaisie *>(boite->parent()->parent()); // by way of its viewport
    Q_EMIT commitData(boite);
    Q_EMIT closeEditor(boite);
    if (bEntree)
        table->descendre();
    else
        QCoreApplication::sendEvent(table, evenement);
    evenement->accept();
    return true;
}

TableSaisie::TableSaisie(int nRangees, int nColonnes, QWidget *parent)
    : QTableWidget(nRangees, nColonnes, parent) {
    setSelectionMode(SingleSelection);
    setEditTriggers(DoubleClicked | SelectedClicked | EditKeyPressed | AnyKeyPressed);
    setTabKeyNavigation(false);
}

void TableSaisie::descendre() {
    setCurrentCell(std::min(currentRow() + 1, rowCount() - 1), currentColumn());
}

bool TableSaisie::edit(const QModelIndex &index, EditTrigger declencheur, QEvent *evenement) {
    // After a click Qt waits for a second one, and would drop what is typed in the meantime.
    if (declencheur == AnyKeyPressed)
        QTableWidget::edit(index, CurrentChanged, nullptr);
    if (!QTableWidget::edit(index, declencheur, evenement))
        return false;
    // Qt hands the first letter on to the new box, but not one that a dead key has made.
    if (evenement && evenement->type() == QEvent::InputMethod &&
        static_cast<QInputMethodEvent *>(evenement)->preeditString().isEmpty())
        QCoreApplication::sendEvent(indexWidget(index), evenement);
    return true;
}

QItemSelectionModel::SelectionFlags TableSaisie::selectionCommand(const QModelIndex &index,
                                                                  const QEvent *) const {
    return index.isValid() ? QItemSelectionModel::ClearAndSelect : QItemSelectionModel::NoUpdate;
}
