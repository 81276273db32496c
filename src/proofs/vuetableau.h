#pragma once

#include "proofs/tableau.h"

#include <QTableView>

namespace preuves {

class ModeleTableau;

// Shows a Tableau over its whole width, each row as high as its texts need. One cell is active.
class VueTableau : public QTableView {
    Q_OBJECT
public:
    explicit VueTableau(QWidget *parent = nullptr);

    void montrer(const Tableau &tableau, Cellule active);
    void activer(Cellule cellule);
    // Row -1 in a grid without rows.
    Cellule active() const;

    QSize sizeHint() const override;

Q_SIGNALS:
    void activeChangee();
    // Both are meant for the active cell. `point`: on the screen, at the pointer or under the cell.
    void doubleClic();
    void menuDemande(QPoint point);

protected:
    void currentChanged(const QModelIndex &courant, const QModelIndex &precedent) override;
    void contextMenuEvent(QContextMenuEvent *evenement) override;
    void mouseDoubleClickEvent(QMouseEvent *evenement) override;
    void paintEvent(QPaintEvent *evenement) override;
    void resizeEvent(QResizeEvent *evenement) override;

private:
    void ajuster();

    ModeleTableau *m_modele;
};

} // namespace preuves
