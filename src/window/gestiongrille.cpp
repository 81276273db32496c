#include "window/gestiongrille.h"

#include <QHelpEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

#include <algorithm>
#include <utility>

static bool estAjout(const BoutonGrille &bouton) {
    return bouton.type == BoutonGrille::AjoutColonne || bouton.type == BoutonGrille::AjoutLigne;
}

static bool estColonne(const BoutonGrille &bouton) {
    return bouton.type == BoutonGrille::AjoutColonne ||
           bouton.type == BoutonGrille::DestructionColonne;
}

// Lines run upright, level or halfway between, and stop before their last point.
static void tracer(QPainter &peintre, const QColor &couleur, const QList<QPolygon> &lignes) {
    const auto sens = [](int ecart) { return (ecart > 0) - (ecart < 0); };
    for (const QPolygon &ligne : lignes) {
        for (int i = 1; i < ligne.size(); ++i) {
            const QPoint ecart = ligne[i] - ligne[i - 1];
            const QPoint pas(sens(ecart.x()), sens(ecart.y()));
            for (QPoint p = ligne[i - 1]; p != ligne[i]; p += pas)
                peintre.fillRect(QRect(p, QSize(1, 1)), couleur);
        }
    }
}

// A raised frame, or a pressed one; the light comes from the top left.
static void dessinerCadre(QPainter &peintre, const QColor &ombre, bool bEnfonce) {
    const QPolygon dehors[] = {{{10, 0}, {0, 0}, {0, 10}}, {{0, 11}, {11, 11}, {11, 0}}};
    tracer(peintre, bEnfonce ? Qt::black : Qt::white, {dehors[0]});
    tracer(peintre, bEnfonce ? Qt::white : Qt::black, {dehors[1]});
    tracer(peintre, ombre,
           {bEnfonce ? QPolygon{{10, 1}, {1, 1}, {1, 10}} : QPolygon{{1, 10}, {10, 10}, {10, 1}}});
}

static void dessinerSigne(QPainter &peintre, const BoutonGrille &bouton) {
    if (estColonne(bouton))
        tracer(peintre, Qt::black, {{{2, 6}, {2, 9}}, {{4, 6}, {4, 9}}});
    else
        tracer(peintre, Qt::black, {{{2, 6}, {5, 6}}, {{2, 8}, {5, 8}}});
    if (estAjout(bouton))
        tracer(peintre, Qt::blue, {{{6, 2}, {6, 7}}, {{4, 4}, {9, 4}}});
    else
        tracer(peintre, Qt::red, {{{5, 2}, {9, 6}}, {{8, 2}, {4, 6}}});
}

GestionGrille::GestionGrille(QWidget *image) : QWidget(image) {
    setObjectName(u"gestionGrille"_qs);
    setCursor(Qt::ArrowCursor);
    hide();
}

void GestionGrille::montrer(const QList<BoutonGrille> &boutons) {
    m_boutons = boutons;
    m_presse = {};
    QRegion zone;
    for (const BoutonGrille &bouton : boutons)
        zone += bouton.place;
    resize(parentWidget()->size());
    setMask(zone);
    show();
    update();
}

std::optional<BoutonGrille> GestionGrille::boutonSous(QPoint pixel) const {
    // The last one painted lies on top.
    const auto bouton = std::find_if(m_boutons.rbegin(), m_boutons.rend(),
                                     [&](const auto &b) { return b.place.contains(pixel); });
    return bouton == m_boutons.rend() ? std::nullopt : std::optional(*bouton);
}

void GestionGrille::paintEvent(QPaintEvent *) {
    QPainter peintre(this);
    for (const BoutonGrille &bouton : std::as_const(m_boutons)) {
        const bool bEnfonce = m_bDessus && m_presse == bouton;
        peintre.resetTransform();
        peintre.translate(bouton.place.topLeft());
        peintre.fillRect(QRect({}, bouton.place.size()), palette().button());
        dessinerCadre(peintre, palette().color(QPalette::Dark), bEnfonce);
        peintre.translate(bEnfonce, bEnfonce);
        dessinerSigne(peintre, bouton);
    }
}

void GestionGrille::mousePressEvent(QMouseEvent *evenement) {
    m_presse = boutonSous(evenement->pos());
    mouseMoveEvent(evenement);
}

void GestionGrille::mouseMoveEvent(QMouseEvent *evenement) {
    m_bDessus = m_presse && m_presse->place.contains(evenement->pos());
    update();
}

void GestionGrille::mouseReleaseEvent(QMouseEvent *evenement) {
    const auto bouton = std::exchange(m_presse, {});
    update();
    if (bouton && bouton->place.contains(evenement->pos()))
        Q_EMIT choisi(*bouton);
}

bool GestionGrille::event(QEvent *evenement) {
    if (evenement->type() != QEvent::ToolTip)
        return QWidget::event(evenement);
    const auto *aide = static_cast<QHelpEvent *>(evenement);
    if (const auto bouton = boutonSous(aide->pos())) {
        const QString textes[] = {u"Insertion d'une colonne"_qs, u"Insertion d'une ligne"_qs,
                                  u"Destruction de la ligne"_qs, u"Destruction de la colonne"_qs};
        QToolTip::showText(aide->globalPos(), textes[bouton->type], this, bouton->place);
    }
    return true;
}
