#pragma once

#include <QStyledItemDelegate>

// Types in the cells of a dialog's table. Tab ends the cell and then does what it does everywhere
// in the dialog; Qt would go round the cells for ever.
class SaisieCellule : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;
};
