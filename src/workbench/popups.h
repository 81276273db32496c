#pragma once

#include "foundation/menupopup.h"
#include "plans/gestures/popup.h"
#include "workbench/atelier.h"

#include <QApplication>
#include <QMenu>

// Puts the entries into a menu; `choix` learns what each one does.
template <typename Popup>
void remplirPopup(Atelier &atelier, QMenu &menu, const Popup &popup, const Cible &cible,
                  QHash<const QAction *, const typename Popup::Entree *> &choix) {
    menu.setObjectName(popup.strNom + u"Popup"_qs);
    int nPrecedent = 0;
    for (const auto &entree : popup.entrees) {
        if (std::exchange(nPrecedent, entree.nIndex) + 1 < entree.nIndex)
            menu.addSeparator();
        QString strTexte =
            composerMenu(entree.strMotif, atelier.modele().Chaines, {entree.strValeur});
        bool bPossible = entree.bPossible;
        if (const Commande *commande = std::get_if<Commande>(&entree.choix)) {
            bPossible = bPossible && atelier.commandes().estPossible(*commande, cible);
            if (const QString strAutre = atelier.commandes().libelle(*commande, cible);
                !strAutre.isEmpty())
                strTexte = strAutre;
        }
        QAction *action =
            !entree.sousMenu ? menu.addAction(strTexte) : menu.addMenu(strTexte)->menuAction();
        if (QMenu *sousMenu = action->menu()) {
            remplirPopup(atelier, *sousMenu, *entree.sousMenu, cible, choix);
            bPossible = bPossible && std::ranges::any_of(sousMenu->actions(), &QAction::isEnabled);
        }
        action->setObjectName(popup.strNom + u'_' + QString::number(entree.nIndex));
        action->setEnabled(bPossible);
        action->setCheckable(entree.bCoche.has_value());
        action->setChecked(entree.bCoche.value_or(false));
        choix.insert(action, &entree);
    }
}

// Shows a popup at a point of the screen. A command or a task that is chosen is carried out, once
// the menu is gone; an action is returned.
template <typename Action>
std::optional<Action> ouvrirPopup(Atelier &atelier, const MenuPopup<Action> &popup,
                                  QPoint point = QCursor::pos()) {
    // Under Wayland it is placed by the window that it belongs to: the one in front.
    QWidget *dialogue = QApplication::activeModalWidget();
    QMenu menu(dialogue ? dialogue : &atelier);
    QHash<const QAction *, const typename MenuPopup<Action>::Entree *> choix;
    remplirPopup(atelier, menu, popup, popup.cible, choix);
    const auto *entree = choix.value(GererMenuPopup(menu, point));
    if (!entree)
        return {};
    if (const Action *action = std::get_if<Action>(&entree->choix))
        return *action;
    if (const Tache *tache = std::get_if<Tache>(&entree->choix))
        (*tache)();
    else
        atelier.commandes().lancer(std::get<Commande>(entree->choix), popup.cible);
    return {};
}
