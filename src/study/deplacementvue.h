#pragma once

#include "study/geometrie.h"

#include <QObject>

#include <optional>

class PagePlan;
class QKeyEvent;
class QMouseEvent;

// Lets the user choose in the overview what the zoomed view will show: while the space bar is held
// the frame of the view can be dragged, and where it is dropped the plan opens.
// It must end before the page does.
class DeplacementVue : public QObject {
    Q_OBJECT
public:
    explicit DeplacementVue(PagePlan &page);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    struct Saisie {
        PointLogique souris;
        PointLogique tete; // where Escape puts the view back
    };

    bool filtrerSouris(const QMouseEvent &evenement);
    bool filtrerTouche(const QKeyEvent &evenement);
    void montrerPointeur();

    PagePlan &m_page;
    PointLogique m_souris;
    bool m_bToucheEspace = false;
    std::optional<Saisie> m_saisie;
};
