#pragma once

#include "frame/recentes.h"
#include "plans/drawing/surface_qt.h"
#include "study/cadre.h"
#include "study/commandes.h"

#include <QMainWindow>
#include <QPointer>

class BarreEtat;
class GestionEtudes;
class Menus;
class ZoneEtudes;
class wndEtude;

// The main window. The studies lie in it, each in a window of its own; its menus and buttons act on
// the current one.
class wndMDI : public QMainWindow, public Cadre {
    Q_OBJECT
public:
    explicit wndMDI(Reglages &reglages);
    ~wndMDI() override;

    bool GES_AfficherMessageStatus(const QString &strMessage, Genre genre, bool bRedemarrer,
                                   bool bArreter) override;
    Outil outil() const override;
    Reglages &reglages() override { return m_reglages; }
    const MesureTexte &mesure() const override { return m_mesure; }

    // Shows the recent studies as they are now in the File menu.
    void lireRecentes();

protected:
    void closeEvent(QCloseEvent *evenement) override;

private:
    Connexion *modeles() const override { return m_modeles.get(); }
    void ConnecterBaseModeles();
    void brancher();
    void lancer(Commande commande);
    void ouvrirAide(const QString &strSujet);
    void activerEtude();
    void actualiser();
    void indiquerVue();

    Reglages &m_reglages;
    MesureTexteQt m_mesure;
    std::shared_ptr<Connexion> m_modeles;
    Commandes m_commandes; // those that need no study window
    ZoneEtudes *m_zone;
    GestionEtudes *m_etudes;
    Menus *m_menus;
    BarreEtat *m_stbBarre;
    QList<tEtudeRecente> m_recentes;    // as the File menu shows them
    QList<tEtudeRecente> m_proposees;   // as it showed them when the last command was chosen
    QPointer<wndEtude> m_etudeCourante; // the one that the menus show
};
