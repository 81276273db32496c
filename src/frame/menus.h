#pragma once

#include "frame/recentes.h"
#include "study/commandes.h"

#include <QHash>
#include <QObject>

class Atelier;
class QAction;
class QActionGroup;
class QMainWindow;
class QMenu;

// The menu bar, the toolbar and the tools palette of the main window, made from the table of the
// commands. What can be used follows the current study.
class Menus : public QObject {
    Q_OBJECT
public:
    // `commandes`: those that the frame carries out itself.
    Menus(QMainWindow &fenetre, const Commandes &commandes, bool bModeDebug);

    // Null: no study is current.
    void actualiser(Atelier *courant);
    // The first four can be opened from the File menu.
    void montrerRecentes(const QList<tEtudeRecente> &etudes);

    Outil outil() const;
    // The Window menu, which lists the open windows below its own entries.
    QMenu *menuFenetre() const { return m_menus.value(u"mnuFenetre"_qs); }

Q_SIGNALS:
    void commandeChoisie(Commande commande);
    void outilChoisi();

private:
    QMenu *ajouterMenu(const QString &strNom, const QString &strTitre, QMenu *parent = nullptr);
    void ajouterEntrees();
    void ajouterBoutons();
    void ajouterOutils();
    void lier(QAction *action, Commande commande);

    QMainWindow &m_fenetre;
    const Commandes &m_commandes;
    QHash<QString, QMenu *> m_menus;
    std::map<Commande, QAction *> m_entrees;
    std::multimap<Commande, QAction *> m_boutons;
    QActionGroup *m_outils;
};
