#pragma once

#include "study/commandes.h"

#include <memory>
#include <optional>
#include <variant>

// What an entry does by itself.
using Tache = std::function<void()>;

// A popup menu, before it is shown. Action: what an entry leaves to whoever opened the menu.
template <typename Action = std::nullptr_t> struct MenuPopup {
    struct Entree {
        int nIndex = 0;   // a gap in the numbers is a separator
        QString strMotif; // see composer()
        std::variant<std::monostate, Action, Commande, Tache> choix{};
        bool bPossible = true;        // a command needs its handler to agree
        std::optional<bool> bCoche{}; // of an entry that can be ticked
        std::shared_ptr<const MenuPopup> sousMenu{};
        QString strValeur{}; // the pattern's %1
    };

    // An entry is called after the menu and its number: "mnuFlux_4".
    QString strNom;
    QList<Entree> entrees;
    Cible cible{}; // of its commands, and of those of its submenus

    // What every step and element offers: to be copied, in the menu strMenu,
    static Entree copier(int nIndex, const QString &strMotif, const QString &strMenu) {
        const MenuPopup couleurs{strMenu + u"Copier"_qs,
                                 {{1, u"avec les couleurs"_qs, Commande::CopierSujetAvecCouleurs},
                                  {2, u"sans les couleurs"_qs, Commande::CopierSujetSansCouleurs}}};
        return {.nIndex = nIndex,
                .strMotif = strMotif,
                .sousMenu = std::make_shared<MenuPopup>(couleurs)};
    }
    // and, at the end, to pass on its witnesses and exhibits.
    void ajouterCitations() {
        entrees.append(QList<Entree>{
            {18, u"Copier l'intégralité des [témoins]"_qs, Commande::CopierTemoins},
            {19, u"Associer l'intégralité des [témoins]"_qs, Commande::AssocierTemoins},
            {20, u"Copier l'intégralité des [pièces]"_qs, Commande::CopierPieces},
            {21, u"Associer l'intégralité des [pièces]"_qs, Commande::AssocierPieces}});
    }
};
