#pragma once

#include "plans/steps/gestes.h"
#include "plans/steps/saisiesetapes.h"
#include "study/deplacementvue.h"

#include <QObject>

class Cadre;
class GestionGrille;
class PagePlan;
class QKeyEvent;
class QMouseEvent;
struct BoutonGrille;

// Brings the mouse and the keyboard on the steps plan of a study window to the gestures, shows what
// these show, and does in the window what comes of them.
class InteractionEtapes : public QObject {
    Q_OBJECT
public:
    InteractionEtapes(wndEtude &fenetre, Cadre &cadre);

    // Ends the grid mode and what is being edited in place; false when that has to go on.
    bool SortirModeGestionShift();

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    ContexteGestes contexte() const;
    bool filtrerSouris(const QMouseEvent &evenement);
    bool filtrerTouche(const QKeyEvent &evenement);
    void gererGrille(const BoutonGrille &bouton);

    // What comes of an event.
    void poursuivre(const Suite &suite);
    void faire(std::monostate) {}
    void faire(const Edition &edition);
    void faire(const DemandeEtape &demande);
    void faire(const DemandeFlux &demande);
    void faire(const DemandeNouveauFlux &demande);
    void faire(const DemandeMenu &demande);
    void montrer();
    void indiquer(const Affichage &affichage);

    wndEtude &m_fenetre;
    Cadre &m_cadre;
    PagePlan &m_page;
    SaisiesEtapes m_saisies;
    GestionGrille *m_grille;
    std::unique_ptr<DeplacementVue> m_deplacementVue;
    GestesEtapes m_gestes;
    bool m_bEnCours = false; // one of them is under way
    Pointeur m_pointeur = Pointeur::Defaut;
    std::optional<QString> m_strIndication = QString(); // the hint that the status line shows
};
