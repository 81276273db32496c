#pragma once

#include "plans/drawing/repere.h"
#include "plans/gestures/glissement.h"

#include <QPointF>

#include <memory>
#include <optional>
#include <variant>

// A picture of a study window as a gesture finds it.
struct ContexteGestes {
    const ModeleEtude &modele;
    EtatVue vue;
    Repere repere;
    Outil outil = Outil::Modification;
    bool bAdministration = true;    // the study may be changed
    bool bMenuPopupAffiche = false; // a click is still meant for a popup menu
};

// The mouse over the picture, in its pixels.
struct EtatSouris {
    QPointF pixel{};
    Qt::MouseButtons boutons{}; // held once the event is over
    Qt::KeyboardModifiers touches{};
    bool bSecondClic = false; // a press that may be the second half of a double click

    bool bCtrl() const { return touches & Qt::ControlModifier; }
};

// A press and its release at one place.
struct Clic {
    PointLogique point{};
    bool bCtrl = false;
    bool bMenu = false; // with the right button
};

// What comes of an event: nothing, a click, or the change that a drop asks for.
using Issue = std::variant<std::monostate, Clic, Edition>;

// A button that is held on a picture, from its press to its release. It is a click until the
// pointer has gone 3 pixels away, and a drag from then on. Once the plan has scrolled as far under
// a pointer that rests, its release means nothing. Nor does it after the second press of a double
// click, which can only drag.
class Appui {
public:
    // Takes hold of what lies at a place; nothing when there is nothing to drag.
    using Saisir = std::function<std::unique_ptr<Glissement>(PointLogique)>;

    Appui(const Repere &repere, const EtatSouris &souris, Qt::MouseButton bouton)
        : m_pixel(souris.pixel)
        , m_point(repere.x.enLogique(m_pixel.x()), repere.y.enLogique(m_pixel.y()))
        , m_bouton(bouton)
        , m_bSecondClic(souris.bSecondClic) {}

    void bouger(const ContexteGestes &c, const EtatSouris &souris, const Saisir &saisir);
    // The plan has moved under the pointer: that takes hold of nothing.
    void defiler(const ContexteGestes &c, PointLogique souris);
    Issue relacher(const ContexteGestes &c, const EtatSouris &souris) const;

    // Null while nothing is dragged.
    Glissement *glissement() const { return m_glissement.get(); }
    // What is dragged has moved with the pointer: no limit holds it.
    bool bSuit() const { return m_glissement && m_bSuit; }

private:
    // Where it began, on the picture.
    QPointF presse(const Repere &repere) const {
        return {repere.x.enPixels(m_point.x()), repere.y.enPixels(m_point.y())};
    }

    QPointF m_pixel;
    QPointF m_point; // on the plan, not rounded: what was pressed may scroll away
    Qt::MouseButton m_bouton;
    bool m_bSecondClic;
    bool m_bGlisse = false;
    std::unique_ptr<Glissement> m_glissement;
    bool m_bSuit = false;
    bool m_bDefile = false; // it has moved with the plan since the pointer's last move
};
