#pragma once

#include <QStyledItemDelegate>
#include <QTableWidget>

// Types in the cells of a TableSaisie. Enter goes on to the next row. Tab ends the cell and then
// does what it does everywhere in the dialog; Qt would go round the cells for ever.
class SaisieCellule : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;
};

// A dialog's table whose cells are typed in: a click on the current one opens it, and so does any
// letter.
class TableSaisie : public QTableWidget {
    Q_OBJECT
public:
    explicit TableSaisie(int nRangees, int nColonnes, QWidget *parent = nullptr);

    // Goes on to the next row; stays on the last one.
    void descendre();

protected:
    bool edit(const QModelIndex &index, EditTrigger declencheur, QEvent *evenement) override;
    // The current cell stays marked, also after a click below the rows or one with Ctrl.
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex &index,
                                                         const QEvent *evenement) const override;
};
