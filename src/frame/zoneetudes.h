#pragma once

#include "foundation/appuisignores.h"
#include "study/commandes.h"

#include <QMdiArea>

#include <optional>

class QActionGroup;
class QMenu;
class wndEtude;

// The part of the main window in which the studies lie, each in its own window.
class ZoneEtudes : public QMdiArea {
    Q_OBJECT
public:
    explicit ZoneEtudes(QWidget *parent);
    ~ZoneEtudes() override;

    // Gives the study a window and makes it the current one.
    void ajouter(wndEtude *etude);
    // Answers false when the window stays: what is being typed there may not be stored yet.
    bool fermer(wndEtude *etude);
    // Closes the window of one study, and puts that of the other where it was.
    void remplacer(wndEtude *ancienne, wndEtude *nouvelle);

    // The study whose window was active last, also while the program is in the background.
    wndEtude *EtudeCourante() const;
    // Null when the study is not open. Without an identifier: any study of that case.
    wndEtude *trouver(const QString &strBase, std::optional<int> lIdEtude = {}) const;

    // The commands of the Window menu.
    void brancher(Commandes &commandes);
    // Lists the windows at the end of the menu, anew each time it opens.
    void listerFenetres(QMenu &menu);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    // All that are not minimised.
    QList<QMdiSubWindow *> visibles(WindowOrder ordre) const;
    void activerVisible();
    void tourner(int nPas);
    // Once what is being typed is stored.
    void passerA(QMdiSubWindow *autre);
    void rendreTouches();
    QList<QRect> placesCascade(int nNombre, QSize taille) const;
    void arranger(Commande commande);
    void disposer(Commande commande, const QList<QMdiSubWindow *> &fenetres, QSize taille);
    void reorganiserIcones(const QList<QMdiSubWindow *> &icones);

    QActionGroup *m_liste = nullptr;
    SuiviAppuis m_cadres; // the presses on the frames of the studies
};
