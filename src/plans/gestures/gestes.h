#pragma once

#include "plans/gestures/appui.h"

// What the picture and the status line show of a gesture.
struct Affichage {
    Retour retour{};
    Pointeur pointeur = Pointeur::Defaut;
    QString strIndication{};
    Genre genre = Genre::Aucun;
};

// The gestures of a picture. Events go in; what they show, and at last what is to be done, comes
// out. One gesture at most is under way, and the study knows nothing of it before its end. As it
// is, it knows clicks; a plan adds what can be dragged, and what it joins by two clicks.
class Gestes {
public:
    virtual ~Gestes() = default;

    virtual Issue appuyer(const ContexteGestes &c, const EtatSouris &souris,
                          Qt::MouseButton bouton);
    void bouger(const ContexteGestes &c, const EtatSouris &souris);
    // The plan has moved under the pointer.
    void defiler(const ContexteGestes &c);
    virtual Issue relacher(const ContexteGestes &c, const EtatSouris &souris);
    // Answer whether the key meant something. One that repeats itself is pressed only once.
    virtual bool enfoncer(const ContexteGestes &c, int nTouche);
    virtual bool lacher(int nTouche);

    // Gives up what is under way; false when there is nothing. Buttons that are still held mean
    // nothing more.
    bool annuler();
    // The keyboard goes elsewhere, and the release of what is held may never come. Answers whether
    // that ends anything.
    bool interrompre();

    virtual Affichage affichage(const ContexteGestes &c) const;
    // A first click waits for its second one, which may slip. The right button gives it up.
    virtual bool bLiaison() const { return false; }
    // The pointer draws something along with it.
    bool bEnCours() const { return bLiaison() || glissement(); }
    // The view goes after a pointer that leaves the picture.
    bool bDefilement() const { return bLiaison() || (m_appui && m_appui->bSuit()); }

protected:
    // Takes hold of what lies at a place; nothing when there is nothing to drag.
    virtual std::unique_ptr<Glissement> saisir(const ModeleEtude &, PointLogique) { return {}; }
    virtual void rompreLiaison() {}
    // What lies at a place of the overview, which shows no texts.
    virtual QString nommer(const ModeleEtude &, PointLogique) const { return {}; }

    Glissement *glissement() const { return m_appui ? m_appui->glissement() : nullptr; }
    bool bAppui() const { return m_appui.has_value(); }
    bool bToucheCtrl() const { return m_bToucheCtrl; }
    // Where the pointer was last.
    PointLogique souris(const ContexteGestes &c) const { return c.repere.logique(m_pixel); }
    // The picture as a gesture shows it, with its hint. The name of what lies under the pointer in
    // the overview takes the place of that.
    Affichage afficher(const ContexteGestes &c, const Retour &retour, Pointeur pointeur,
                       const QString &strIndication) const;

private:
    void noter(const EtatSouris &souris);

    QPointF m_pixel;
    bool m_bToucheCtrl = false;
    std::optional<Appui> m_appui;
};
