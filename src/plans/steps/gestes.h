#pragma once

#include "plans/steps/commandesflux.h"
#include "plans/steps/glissement.h"
#include "plans/steps/menusetapes.h"

#include <QPointF>

#include <variant>

// The study window as a gesture finds it.
struct ContexteGestes {
    const ModeleEtude &modele;
    EtatVue vue;
    Outil outil = Outil::Modification;
    bool bAdministration = true;    // the study may be changed
    bool bMenuPopupAffiche = false; // a click is still meant for a popup menu

    PointLogique logique(QPointF pixel) const {
        return AFE_EtablirContexte(modele.geometrie, vue).logique(pixel);
    }
};

// The mouse over the plan's picture, in its pixels.
struct EtatSouris {
    QPointF pixel{};
    Qt::MouseButtons boutons{}; // held once the event is over
    Qt::KeyboardModifiers touches{};

    bool bCtrl() const { return touches & Qt::ControlModifier; }
};

// What is left to do after an event. Apart from an edition these need a dialog, an edit in place or
// a menu; bCtrl asks for the short way.
struct DemandeEtape {
    int nIndEtape = 0; // 0: a new one in the cell
    Case place{};
    bool bCtrl = false;
};
struct DemandeFlux {
    ObjetClic clic;
    bool bCtrl = false;
};
struct DemandeNouveauFlux {
    SourceFlux source;
    ObjetClic cible;
    bool bCtrl = false;
};
struct DemandeMenu {
    ObjetClic clic;
};
using Suite = std::variant<std::monostate, Edition, DemandeEtape, DemandeFlux, DemandeNouveauFlux,
                           DemandeMenu>;

// What the plan and the status line show of a gesture.
struct Affichage {
    Retour retour{};
    Pointeur pointeur = Pointeur::Defaut;
    QString strIndication{};
    Genre genre = Genre::Aucun;
};

// The gestures of the steps plan. Events go in; what they show, and at last what is to be done,
// comes out. One gesture at most is under way, and the study knows nothing of it before its end.
class GestesEtapes {
public:
    Suite appuyer(const ContexteGestes &c, const EtatSouris &souris, Qt::MouseButton bouton);
    void bouger(const ContexteGestes &c, const EtatSouris &souris);
    Suite relacher(const ContexteGestes &c, const EtatSouris &souris);
    // Answer whether the key meant something. One that repeats itself is pressed only once.
    bool enfoncer(const ContexteGestes &c, int nTouche);
    bool lacher(int nTouche);

    // What a click, or an entry of a popup menu, does with what was hit.
    Suite agir(const ContexteGestes &c, Action action, const ObjetClic &clic, bool bCtrl = false);

    // Gives up what is under way; false when there is nothing. Buttons that are still held mean
    // nothing more.
    bool annuler();
    bool SortirModeGestionShift(); // false when the mode was off

    Affichage affichage(const ContexteGestes &c) const;
    bool bModeGestionShift() const { return m_bModeGestionShift; }
    bool bCreationFlux() const { return m_creation.has_value(); }
    // The pointer draws something along with it.
    bool bEnCours() const { return m_creation || m_glissement; }
    // The view goes after a pointer that leaves the picture: not while a limit holds what is
    // dragged.
    bool bDefilement() const { return m_creation || (m_glissement && m_bSuit); }

private:
    struct Appui {
        QPointF pixel;
        Qt::MouseButton bouton;
        bool bGlisse = false;
    };
    struct CreationFlux {
        SourceFlux source;
        PointLogique debut;
        QString strMessage;
    };

    Suite conclure(const ContexteGestes &c, const EtatSouris &souris);
    Suite creerFlux(const ModeleEtude &modele, const ObjetClic &clic, bool bCtrl);
    Retour retour(const ContexteGestes &c) const;
    Pointeur pointeur(const ContexteGestes &c) const;
    QString indication(const ContexteGestes &c) const;

    QPointF m_pixel; // where the pointer was last
    std::optional<Appui> m_appui;
    std::unique_ptr<Glissement> m_glissement;
    bool m_bSuit = false; // it has moved with the pointer
    std::optional<CreationFlux> m_creation;

    bool m_bModeGestionShift = false;
    bool m_bShiftRevient = false; // the grid mode comes back with the end of the click
};
