#pragma once

#include "plans/drawing/dessin.h"
#include "plans/view/barres.h"

#include <QTimer>
#include <QWidget>

#include <functional>

class QFrame;
class QScrollBar;
class QToolButton;

// A picture of a plan, painted anew from the study each time. Whoever makes the gestures of a plan
// watches the events of its picture with an event filter.
class ImagePlan : public QWidget {
    Q_OBJECT
public:
    using CalculRepere = std::function<Repere()>;
    using Dessin = std::function<void(Surface &)>;
    ImagePlan(const QString &strNom, CalculRepere repere, Dessin dessin, QWidget *parent);

    // The mapping that the picture is painted with.
    Repere repere() const { return m_repere(); }
    // What a gesture shows over everything else, in place of what it showed before.
    void montrerRetour(const Retour &retour);

Q_SIGNALS:
    void redimensionnee();

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void resizeEvent(QResizeEvent *evenement) override;

private:
    CalculRepere m_repere;
    Dessin m_dessin;
    Retour m_retour;
};

// The page of one plan: its picture with a strip of headings beside or above it, the scroll bars,
// and the button that switches to the overview. The page looks at a study and options that it
// doesn't own; actualiser() tells it that they have changed.
class PagePlan : public QWidget {
    Q_OBJECT
public:
    const EtatVue &vue() const { return m_vue; }
    ImagePlan *image() const { return m_image; }
    ImagePlan *titres() const { return m_titres; }
    // The part of the plan that the zoomed view shows.
    virtual RectLogique cadreVue() const = 0;
    // What the status line says while its frame is dragged in the overview.
    virtual QString indicationCadre() const = 0;

    void actualiser();
    // Scrolls the zoomed view, or moves its frame in the overview.
    void placerTete(int lX, int lY);
    // Scrolls as little as it takes to show a part of the plan.
    void amenerEnVue(const RectLogique &partie);
    // Brings it as near the middle of the picture as the bars allow, and the pointer onto it. Where
    // the pointer can't be moved a frame shows it for a while. The overview stays as it is.
    void designer(const RectLogique &partie);
    // Changes the scale and returns to the plan's origin. Ignored in overview.
    void zoomer(int nIndice);
    void basculerVue();

    // Between these two calls a gesture goes on: while the pointer is outside the picture, its last
    // move comes again and again, so that the gesture can scroll on.
    void DebuterDeplacementCadre();
    void CloturerDeplacementCadre();
    // Whether the plan follows the thumb of a scroll bar at once, or waits until it is let go.
    void suivreCurseurs(bool bSuivre);
    // Scrolls a step towards a pointer that is outside the picture, not in overview.
    void suivrePointeur(QPointF pixel);

Q_SIGNALS:
    void defilee();
    void echelleChangee();
    void vueBasculee();

protected:
    // The parts are named after the plan: "Etapes" gives cadEtapes, picEtapes, hscEtapes and so on.
    PagePlan(const QString &strPlan, const ModeleEtude &modele, const OptionsDessin &options,
             QWidget *parent);
    void placerImages(ImagePlan *image, ImagePlan *titres, Qt::Edge cote);

    virtual Barres barres() const = 0;
    OptionsDessin options() const;

    void wheelEvent(QWheelEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

    const ModeleEtude &m_modele;

private:
    void mesurer();
    void reglerBarres();
    void lireBarres();
    void redessiner();
    void repeterMouvement();

    const OptionsDessin &m_options;
    EtatVue m_vue;
    ImagePlan *m_image = nullptr;
    ImagePlan *m_titres = nullptr;
    QScrollBar *m_hsc;
    QScrollBar *m_vsc;
    QToolButton *m_btnVue;
    QTimer m_timDeplacement;
    QFrame *m_designation = nullptr; // over what designer() shows
    QTimer m_timDesignation;
    QPointF m_reste; // of wheel movements too small to scroll by
};

// The steps plan, with its actors beside it.
class PageEtapes : public PagePlan {
    Q_OBJECT
public:
    PageEtapes(const ModeleEtude &modele, const OptionsDessin &options, QWidget *parent = nullptr);
    RectLogique cadreVue() const override;
    QString indicationCadre() const override;

protected:
    Barres barres() const override;
};

// The hypotheses plan, with its concepts above it.
class PageHypotheses : public PagePlan {
    Q_OBJECT
public:
    PageHypotheses(const ModeleEtude &modele, const EtendueArbre &etendue,
                   const OptionsDessin &options, QWidget *parent = nullptr);
    RectLogique cadreVue() const override;
    QString indicationCadre() const override;
    // Scrolls to this height, even beyond the tree's end. The bars reach as far as long as the tree
    // keeps its shape.
    void retenirTete(int lY);

protected:
    Barres barres() const override;

private:
    struct Retenue {
        EtendueArbre arbre;
        int lY = 0;
    };

    const EtendueArbre &m_etendue;
    Retenue m_retenue;
};
