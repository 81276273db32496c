#pragma once

#include "plans/drawing/planentier.h"
#include "plans/drawing/pointeur.h"
#include "plans/drawing/repere.h"

#include <QFrame>
#include <QPixmap>

#include <optional>

// A whole plan, reduced to the widget, on which the user moves the rectangle of one page.
class ApercuPage : public QFrame {
    Q_OBJECT
public:
    ApercuPage(PlanEntier plan, const OptionsDessin &options, QWidget *parent = nullptr);

    void montrer(PlanEntier plan);
    // In logical units, see pages.h.
    QRectF page() const { return m_page; }
    // Puts the page back into the plan's corner.
    void dimensionnerPage(QSizeF taille);

    QSize minimumSizeHint() const override { return {257, 121}; }

Q_SIGNALS:
    void pageSaisie();

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;

private:
    Repere repere() const;
    QPointF logique(const QMouseEvent &evenement) const;
    bool estSurPage(QPointF souris) const;
    void reduirePlan();
    void choisirPointeur(QPointF souris);

    PlanEntier m_plan;
    OptionsDessin m_options;
    QPixmap m_image; // of the plan, made when it is first seen
    QRectF m_page;
    std::optional<QPointF> m_saisie; // while the page is dragged: the pointer, from its corner
    Pointeur m_pointeur = Pointeur::Defaut;
};
