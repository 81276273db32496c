#pragma once

#include "plans/drawing/pointeur.h"
#include "study/geometrie.h"

#include <QObject>

#include <optional>

class Cadre;
class PagePlan;
class QKeyEvent;
class QMouseEvent;

// Lets the user choose in the overview what the zoomed view will show: while the space bar is held
// the frame of the view can be dragged, and where it is dropped the plan opens.
// It must end before the page does.
class DeplacementVue : public QObject {
    Q_OBJECT
public:
    DeplacementVue(PagePlan &page, Cadre &cadre);

    // The space bar means nothing while another gesture is under way.
    void suspendre(bool bSuspendu);
    // The hand that it shows, or else the pointer given.
    Pointeur pointeurOu(Pointeur autre) const {
        return m_pointeur == Pointeur::Defaut ? autre : m_pointeur;
    }

Q_SIGNALS:
    // Escape has put the frame back.
    void annule();

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    struct Saisie {
        PointLogique souris;
        PointLogique tete; // where Escape puts the view back
    };

    bool filtrerSouris(const QMouseEvent &evenement);
    bool filtrerTouche(const QKeyEvent &evenement);
    bool estDansCadre() const;
    void annuler();
    void montrer();

    PagePlan &m_page;
    Cadre &m_cadre;
    PointLogique m_souris;
    bool m_bSuspendu = false;
    bool m_bToucheEspace = false;
    std::optional<Saisie> m_saisie;
    Pointeur m_pointeur = Pointeur::Defaut;
};
