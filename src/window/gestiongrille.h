#pragma once

#include "plans/steps/gestures/boutonsgrille.h"

#include <QWidget>

#include <optional>

// The buttons of the grid mode, over the picture of the steps plan. Between them the mouse reaches
// the picture.
class GestionGrille : public QWidget {
    Q_OBJECT
public:
    explicit GestionGrille(QWidget *image);

    void montrer(const QList<BoutonGrille> &boutons);

Q_SIGNALS:
    // A button was pressed, and released over it.
    void choisi(BoutonGrille bouton);

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
    bool event(QEvent *evenement) override;

private:
    std::optional<BoutonGrille> boutonSous(QPoint pixel) const;

    QList<BoutonGrille> m_boutons;
    std::optional<BoutonGrille> m_presse; // the one being pressed
    bool m_bDessus = false;               // the pointer is still over it
};
