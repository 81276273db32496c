#include "print/apercupage.h"

#include "plans/drawing/surface_qt.h"
#include "plans/view/curseur.h"

#include <QMouseEvent>

ApercuPage::ApercuPage(PlanEntier plan, const OptionsDessin &options, QWidget *parent)
    : QFrame(parent), m_plan(std::move(plan)), m_options(options) {
    m_options.bVue = true;
    setFrameStyle(StyledPanel | Sunken);
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
}

void ApercuPage::montrer(PlanEntier plan) {
    m_plan = std::move(plan);
    m_image = {};
    dimensionnerPage(m_page.size());
}

void ApercuPage::dimensionnerPage(QSizeF taille) {
    m_page = {{}, taille};
    m_saisie.reset();
    update();
}

// A few pixels stay free, so that a page in the corner shows its edges.
Repere ApercuPage::repere() const {
    const QRect zone = contentsRect().adjusted(2, 2, -2, -2);
    return {{m_plan.taille().width(), std::max(1, zone.width()), 0, zone.left()},
            {m_plan.taille().height(), std::max(1, zone.height()), 0, zone.top()}};
}

QPointF ApercuPage::logique(const QMouseEvent &evenement) const {
    const Repere r = repere();
    return {r.x.enLogique(evenement.position().x()), r.y.enLogique(evenement.position().y())};
}

// From two pixels away: on a long tree the page is thinner than one.
bool ApercuPage::estSurPage(QPointF souris) const {
    const double dx = 2 / repere().x.echelle(), dy = 2 / repere().y.echelle();
    return m_page.adjusted(-dx, -dy, dx, dy).contains(souris);
}

void ApercuPage::reduirePlan() {
    m_image = QPixmap(size() * devicePixelRatioF());
    m_image.setDevicePixelRatio(devicePixelRatioF());
    m_image.fill(Qt::white);
    QPainter painter(&m_image);
    SurfaceQt surface(painter, repere(), rect());
    m_plan.dessiner(m_options, surface);
}

void ApercuPage::paintEvent(QPaintEvent *) {
    if (m_image.size() != size() * devicePixelRatioF())
        reduirePlan();
    QPainter painter(this);
    drawFrame(&painter);
    painter.setClipRect(contentsRect());
    painter.drawPixmap(0, 0, m_image);
    const RectLogique page{arrondir(m_page.left()), arrondir(m_page.top()),
                           arrondir(m_page.right()), arrondir(m_page.bottom())};
    // Tinted, as its edges may all lie outside the picture.
    painter.fillRect(
        QRect(repere().pixel({page.gauche, page.haut}), repere().pixel({page.droite, page.bas})),
        QColor(0, 0, 255, 16));
    SurfaceQt surface(painter, repere(), rect());
    AFE_DessinerVue(page, surface);
}

// An arrow moves the page by a tenth of its size, as far as its corner stays on the plan.
void ApercuPage::keyPressEvent(QKeyEvent *evenement) {
    const int nTouche = evenement->key();
    const QPoint sens((nTouche == Qt::Key_Right) - (nTouche == Qt::Key_Left),
                      (nTouche == Qt::Key_Down) - (nTouche == Qt::Key_Up));
    if (sens.isNull())
        return QFrame::keyPressEvent(evenement);
    m_page.moveTo(
        qBound<double>(0, m_page.x() + sens.x() * m_page.width() / 10, m_plan.taille().width()),
        qBound<double>(0, m_page.y() + sens.y() * m_page.height() / 10, m_plan.taille().height()));
    Q_EMIT pageSaisie();
    update();
}

void ApercuPage::mousePressEvent(QMouseEvent *evenement) {
    const QPointF souris = logique(*evenement);
    if (estSurPage(souris)) {
        m_saisie = souris - m_page.topLeft();
        Q_EMIT pageSaisie();
    }
    choisirPointeur(souris);
}

void ApercuPage::mouseMoveEvent(QMouseEvent *evenement) {
    const QPointF souris = logique(*evenement);
    if (m_saisie) {
        m_page.moveTopLeft(souris - *m_saisie);
        update();
    }
    choisirPointeur(souris);
}

void ApercuPage::mouseReleaseEvent(QMouseEvent *evenement) {
    m_saisie.reset();
    choisirPointeur(logique(*evenement));
}

void ApercuPage::choisirPointeur(QPointF souris) {
    const Pointeur forme = m_saisie             ? Pointeur::DeplacementCadre
                           : estSurPage(souris) ? Pointeur::CadreSaisissable
                                                : Pointeur::Defaut;
    if (std::exchange(m_pointeur, forme) != forme)
        setCursor(pointeur(forme));
}
