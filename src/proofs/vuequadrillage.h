#pragma once

#include "proofs/quadrillage.h"

#include <QTableView>

namespace preuves {

class ModeleQuadrillage;

// Shows a Quadrillage over its whole width, each row as high as its texts need. One cell is active.
class VueQuadrillage : public QTableView {
    Q_OBJECT
public:
    explicit VueQuadrillage(QWidget *parent = nullptr);

    void montrer(const Quadrillage &quadrillage, Cellule active);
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

    ModeleQuadrillage *m_modele;
};

} // namespace preuves
