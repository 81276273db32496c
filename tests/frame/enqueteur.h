#pragma once

#include "foundation/demarrage.h"
#include "foundation/reglages.h"
#include "frame/wndmdi.h"
#include "plans/drawing/boite.h"
#include "support/bac.h"
#include "support/croquis.h"
#include "window/wndetude.h"

#include <QtTest>
#include <QtWidgets>

class Enqueteur;

// One thing that a user does, or looks at. It throws Erreur when there is no doing it.
using Geste = std::function<void(Enqueteur &)>;
using Scenario = QList<Geste>;

// Somebody at the main window, with a mouse and a keyboard. He makes each gesture once the program
// waits for him, in whatever window or menu is then on top: so a story runs straight on through
// the dialogs that it opens. He reads every message, and answers questions with yes.
class Enqueteur : public QObject {
public:
    // Starts the program.
    explicit Enqueteur(Reglages reglages) : m_reglages(std::move(reglages)), m_cadre(m_reglages) {
        m_cadre.resize(1200, 700);
        m_cadre.show();
        m_tour.setSingleShot(true);
        connect(&m_tour, &QTimer::timeout, this, &Enqueteur::jouer);
    }

    // Alice's, with the shipped databases.
    static Reglages reglages(const Bac &bac) {
        Reglages reglages = INI_LireRegistration();
        reglages.strNomUtilisateur = "Alice";
        reglages.strBaseSource = bac.creerAffaire("Source.mdb");
        reglages.strBaseModeles = bac.copier("Modèles pour l'application VAREK.mdb", "Modèles.mdb");
        return reglages;
    }

    // Returns when all is done and closed again. Once the test has failed he does nothing more.
    void faire(const Scenario &gestes) {
        m_gestes = gestes;
        const auto attente =
            connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock,
                    &m_tour, [this] { m_tour.start(0); });
        m_boucle.exec();
        disconnect(attente);
    }
    // For a gesture: these come before the rest.
    void enchainer(const Scenario &gestes) { m_gestes = gestes + m_gestes; }

    // What he was told since this was last asked, but for questions.
    QStringList prendreMessages() { return std::exchange(m_messages, {}); }

    wndMDI &cadre() { return m_cadre; }
    QList<wndEtude *> etudes() const {
        QList<wndEtude *> ouvertes;
        for (const QMdiSubWindow *fenetre : zone()->subWindowList())
            ouvertes += qobject_cast<wndEtude *>(fenetre->widget());
        return ouvertes;
    }
    wndEtude &etude() const {
        if (!zone()->currentSubWindow())
            throw impossible("no study is open");
        return *qobject_cast<wndEtude *>(zone()->currentSubWindow()->widget());
    }

    // The menu or the window that takes what he does.
    QWidget *dessus() {
        if (QWidget *popup = QApplication::activePopupWidget())
            return popup;
        return QApplication::activeModalWidget() ? QApplication::activeModalWidget() : &m_cadre;
    }
    // Its controls; those of the current study come before those of the others.
    template <typename T> QList<T *> controles(const QString &strNom = {}) {
        QList<T *> trouves = dessus()->findChildren<T *>(strNom);
        if (const QMdiSubWindow *courante = zone()->currentSubWindow())
            std::ranges::stable_partition(trouves, [&](T *t) { return courante->isAncestorOf(t); });
        return trouves;
    }
    // The one of this name, once its tab is shown.
    template <typename T = QWidget> T &controle(const QString &strNom) {
        T *trouve = controles<T>(strNom).value(0);
        if (!trouve)
            throw impossible("no control " + strNom);
        for (QWidget *page = trouve; !page->isWindow(); page = page->parentWidget()) {
            auto *onglets = qobject_cast<QTabWidget *>(page->parent()->parent());
            if (onglets && onglets->indexOf(page) >= 0 && onglets->currentWidget() != page)
                cliquerOnglet(*onglets->tabBar(), onglets->indexOf(page));
        }
        return *trouve;
    }

    // By way of the window, as a real one: what lies over the control gets it instead.
    void cliquer(QWidget &cible, QPoint point, Qt::MouseButton bouton = Qt::LeftButton,
                 Qt::KeyboardModifiers touches = {}) {
        if (!cible.isEnabled() || !cible.visibleRegion().contains(point))
            throw impossible(cible.objectName() + " is grey or out of sight");
        QTest::mouseClick(cible.window()->windowHandle(), bouton, touches,
                          cible.mapTo(cible.window(), point));
    }
    void cliquerOnglet(QTabBar &onglets, int nIndex) {
        cliquer(onglets, onglets.tabRect(nIndex).center());
    }
    void frapper(int nTouche, Qt::KeyboardModifiers touches = {}, const QString &strTexte = {}) {
        const QPointer fenetre = dessus()->windowHandle();
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            if (fenetre)
                qt_handleKeyEvent(fenetre, type, nTouche, touches, strTexte);
        }
    }

    static Erreur impossible(const QString &strRaison) { return {strRaison, {}}; }

private:
    QMdiArea *zone() const { return m_cadre.findChild<QMdiArea *>(); }

    void jouer() {
        if (auto *boite = qobject_cast<QMessageBox *>(dessus()))
            return repondre(*boite);
        if (QTest::currentTestFailed() || m_gestes.isEmpty())
            return finir();
        // What a desktop does.
        if (!QApplication::activePopupWidget() && !dessus()->isActiveWindow())
            return dessus()->activateWindow();
        try {
            m_gestes.takeFirst()(*this);
        } catch (const Erreur &erreur) {
            echouer(erreur.texte());
        }
    }

    void repondre(const QMessageBox &boite) {
        QAbstractButton *oui = boite.button(QMessageBox::Yes);
        if (!oui)
            m_messages += boite.text();
        (oui ? oui : boite.button(QMessageBox::Ok))->click();
    }

    void finir() {
        if (dessus() == &m_cadre)
            return m_boucle.quit();
        echouer("it has stayed open");
        dessus()->close();
    }

    void echouer(const QString &strRaison) {
        if (!QTest::currentTestFailed())
            QFAIL(qUtf8Printable(dessus()->objectName() + ": " +
                                 (QStringList(strRaison) + m_messages).join('\n')));
    }

    Reglages m_reglages;
    wndMDI m_cadre;
    Scenario m_gestes;
    QStringList m_messages;
    QEventLoop m_boucle;
    QTimer m_tour;
};

// Menus, buttons and tabs go by the texts that the user reads, other controls by their names.
namespace gestes {

inline Geste suite(const Scenario &gestes) {
    return [=](Enqueteur &e) { e.enchainer(gestes); };
}

inline QString sansRaccourci(QString strTexte) {
    return strTexte.remove('&');
}

// An entry of the open menu, or else of the menu bar, by the beginning of its text.
inline Geste entree(const QString &strDebut) {
    return [=](Enqueteur &e) {
        auto *popup = qobject_cast<QMenu *>(e.dessus());
        QMenuBar *barre = e.cadre().menuBar();
        for (QAction *action : popup ? popup->actions() : barre->actions()) {
            if (!action->isEnabled() || !sansRaccourci(action->text()).startsWith(strDebut))
                continue;
            if (!popup)
                return e.cliquer(*barre, barre->actionGeometry(action).center());
            if (action->menu()) // the pointer would have to rest on it
                return popup->setActiveAction(action);
            return e.cliquer(*popup, popup->actionGeometry(action).center());
        }
        throw e.impossible("no entry " + strDebut + " to be chosen");
    };
}

// "Edition > Copier > avec les couleurs"
inline Geste menu(const QString &strChemin) {
    Scenario entrees;
    for (const QString &strEntree : strChemin.split(" > "))
        entrees += entree(strEntree);
    return suite(entrees);
}

// A button or a tool, by its text or else its name.
inline Geste presser(const QString &strBouton) {
    return [=](Enqueteur &e) {
        const auto boutons = e.controles<QAbstractButton>();
        const auto lu = std::ranges::find_if(boutons, [&](const QAbstractButton *bouton) {
            return bouton->isVisibleTo(e.dessus()) && sansRaccourci(bouton->text()) == strBouton;
        });
        QWidget &bouton = lu != boutons.end() ? **lu : e.controle(strBouton);
        e.cliquer(bouton, {8, bouton.height() / 2});
    };
}
inline const Geste ok = presser("OK");

inline Geste onglet(const QString &strDebut) {
    return [=](Enqueteur &e) {
        for (QTabBar *onglets : e.controles<QTabBar>()) {
            for (int i = 0; i < onglets->count(); ++i) {
                if (onglets->isVisible() && sansRaccourci(onglets->tabText(i)).startsWith(strDebut))
                    return e.cliquerOnglet(*onglets, i);
            }
        }
        throw e.impossible("no tab " + strDebut);
    };
}

inline Geste touche(int nTouche, Qt::KeyboardModifiers touches = {}) {
    return [=](Enqueteur &e) { e.frapper(nTouche, touches); };
}

// Where the focus is.
inline Geste taper(const QString &strTexte) {
    return [=](Enqueteur &e) {
        for (const QChar c : strTexte)
            e.frapper(c.toUpper().unicode(), {}, c);
    };
}

inline Geste allerDans(const QString &strControle) {
    return [=](Enqueteur &e) { e.controle(strControle).setFocus(); };
}

// Over what the control holds.
inline Geste ecrire(const QString &strControle, const QString &strTexte) {
    return suite({allerDans(strControle), touche(Qt::Key_A, Qt::ControlModifier), taper(strTexte)});
}

// In a drop-down list, with the arrow keys.
inline Geste choisir(const QString &strListe, const QString &strDebut) {
    return [=](Enqueteur &e) {
        auto &liste = e.controle<QComboBox>(strListe);
        const int nIndex = liste.findText(strDebut, Qt::MatchStartsWith);
        if (nIndex < 0)
            throw e.impossible("no entry " + strDebut + " in " + strListe);
        const int nEcart = nIndex - liste.currentIndex();
        liste.setFocus();
        e.enchainer(Scenario(std::abs(nEcart), touche(nEcart > 0 ? Qt::Key_Down : Qt::Key_Up)));
    };
}

inline Geste cliquerCellule(const QString &strGrille, int nRangee, int nColonne) {
    return [=](Enqueteur &e) {
        auto &grille = e.controle<QTableView>(strGrille);
        const QModelIndex index = grille.model()->index(nRangee, nColonne);
        grille.scrollTo(index);
        e.cliquer(*grille.viewport(), grille.visualRect(index).center());
    };
}

// What another program has copied.
inline Geste copierAilleurs(const QString &strTexte) {
    return [=](Enqueteur &) { QGuiApplication::clipboard()->setText(strTexte); };
}

// A part of the plan that is shown, or of the strip of headings beside it.
struct Lieu {
    std::function<RectLogique(const wndEtude &)> cadre;
    bool bTitres = false;

    ImagePlan &image(const wndEtude &etude) const {
        return *(bTitres ? etude.planAffiche()->titres() : etude.planAffiche()->image());
    }
    // Its middle, once it is scrolled into sight.
    QPoint viser(const wndEtude &etude) const {
        const RectLogique r = cadre(etude);
        etude.planAffiche()->amenerEnVue(r);
        return image(etude).repere().pixel({r.gauche + r.largeur() / 2, r.haut + r.hauteur() / 2});
    }
};

// Of the grid of steps: "B3".
inline Lieu cellule(const QString &strReference) {
    return {[=](const wndEtude &etude) {
        tEtape place;
        placerEtape(etude.modele().geometrie, place, strReference[0].unicode() - 'A' + 1,
                    strReference.sliced(1).toInt());
        return cadreBoite(etude.modele().geometrie, place.lX, place.lY);
    }};
}

inline Lieu couloir(int nRangee) {
    return {cellule("A" + QString::number(nRangee)).cadre, true};
}

// Of the tree.
inline Lieu element(const QString &strLibelle) {
    return {[=](const wndEtude &etude) {
        const ModeleEtude &modele = etude.modele();
        const tElement &trouve = modele.tabElements[elementNomme(modele, strLibelle)];
        return cadreBoite(modele.geometrie, trouve.lX, trouve.lY);
    }};
}

inline Lieu titre(Concept notion) {
    return {[=](const wndEtude &etude) { return titreConcept(etude.modele(), notion).cadre; },
            true};
}

inline Geste cliquer(const Lieu &lieu, Qt::KeyboardModifiers touches = {},
                     Qt::MouseButton bouton = Qt::LeftButton) {
    return [=](Enqueteur &e) {
        e.cliquer(lieu.image(e.etude()), lieu.viser(e.etude()), bouton, touches);
    };
}

inline Geste popup(const Lieu &lieu, const QString &strChemin) {
    return suite({cliquer(lieu, {}, Qt::RightButton), menu(strChemin)});
}

inline Geste glisser(const Lieu &depart, const Lieu &arrivee) {
    return [=](Enqueteur &e) {
        const auto viser = [&](const Lieu &lieu) {
            return lieu.image(e.etude()).mapTo(&e.cadre(), lieu.viser(e.etude()));
        };
        QWindow *fenetre = e.cadre().windowHandle();
        QTest::mousePress(fenetre, Qt::LeftButton, {}, viser(depart));
        QTest::mouseMove(fenetre, viser(arrivee));
        QTest::mouseRelease(fenetre, Qt::LeftButton, {}, viser(arrivee));
    };
}

} // namespace gestes

// The main() of a test of the whole program, which shows what no command has caught.
template <typename Test> int lancerEssai(int argc, char **argv) {
    const Application application(argc, argv);
    Application::setQuitOnLastWindowClosed(false);
    Test test;
    return QTest::qExec(&test, argc, argv);
}
