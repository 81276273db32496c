#pragma once

#include "frame/commandes.h"
#include "frame/recentes.h"

#include <QHash>
#include <QObject>

class QAction;
class QActionGroup;
class QMainWindow;
class QMenu;

// The menu bar, the toolbar and the tools palette of the main window. They are built once; what can
// be used follows the current study.
class Menus : public QObject {
    Q_OBJECT
public:
    Menus(QMainWindow &fenetre, bool bModeDebug);

    // bCoordonnees: the shown plan shows its coordinates.
    void actualiser(const std::optional<EtatEtude> &etude, bool bCoordonnees);
    // The first four can be opened from the File menu.
    void montrerRecentes(const QList<tEtudeRecente> &etudes);
    // Takes over the words of a study's template, given by the names of the menu entries and tools.
    void nommer(const QHash<QString, QString> &libelles);

    Outil outil() const;
    // The Window menu, which lists the open windows below its own entries.
    QMenu *menuFenetre() const { return m_menuFenetre; }

Q_SIGNALS:
    // An entry by its menu ("mnuFichier") and number there, a button by its key.
    void entreeChoisie(const QString &strMenu, int nIndex);
    void boutonChoisi(const QString &strCle);
    void outilChoisi();

private:
    struct Entree;
    struct Bouton;
    QMenu *ajouterMenu(const QString &strNom, const QString &strTitre, const QList<Entree> &entrees,
                       QMenu *parent = nullptr);
    void ajouterBoutons();
    void ajouterOutils();
    void lier(QAction *action, const QString &strNom, bool EtatCommandes::*bPossible);
    QAction *action(const QString &strNom) const { return m_actions.value(strNom); }

    QMainWindow &m_fenetre;
    QHash<QString, QAction *> m_actions;
    QHash<QAction *, bool EtatCommandes::*> m_conditions;
    QActionGroup *m_outils;
    QList<QMenu *> m_menusEtude; // there while a study is current
    QMenu *m_menuFenetre;
};
