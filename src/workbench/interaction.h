#pragma once

#include "foundation/appuisignores.h"
#include "plans/gestures/gestes.h"
#include "workbench/atelier.h"

class DeplacementVue;
class QKeyEvent;
class QMouseEvent;

// Brings the mouse and the keyboard on a picture of a study window to its gestures, and shows what
// these show: pointer, figures and hint. On a plan itself it also scrolls at the edges and lets the
// overview's frame be dragged. What fails in a click is told here.
class Interaction : public QObject {
    Q_OBJECT
public:
    ~Interaction() override;

protected:
    // `image` is one of the two pictures of the page. `gestes` isn't used before the first event.
    Interaction(Atelier &atelier, PagePlan &page, ImagePlan &image, Gestes &gestes);

    // With the left button, and with the right one. Only in a study that may be changed.
    virtual void cliquer(const Clic &clic) = 0;
    virtual void ouvrirMenu(const Clic &) {}
    // Shows the gestures as they are now.
    virtual void montrer();

    ContexteGestes contexte() const;
    // Does what has come of a gesture, when what that showed is gone.
    void poursuivre(const std::function<void()> &travail);
    // What may come of the gestures of any picture.
    void faire(std::monostate) {}
    void faire(const Edition &edition) { m_atelier.etude().executer(edition); }
    void faire(const Ordre &ordre) { m_atelier.commandes().lancer(ordre.commande, ordre.cible); }

    bool eventFilter(QObject *objet, QEvent *evenement) override;

    Atelier &m_atelier;
    PagePlan &m_page;
    ImagePlan &m_image;

private:
    void filtrerSouris(const QMouseEvent &evenement);
    bool filtrerTouche(const QKeyEvent &evenement);
    void conclure(const Issue &issue);
    void indiquer(const Affichage &affichage);

    Gestes &m_gestes;
    SerieAppuis m_serie;
    std::unique_ptr<DeplacementVue> m_deplacementVue; // null on a strip of headings
    bool m_bEnCours = false;                          // a gesture is under way
    Pointeur m_pointeur = Pointeur::Defaut;
    std::optional<QString> m_strIndication = QString(); // the hint that the status line shows
};
