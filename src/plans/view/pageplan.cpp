#include "plans/view/pageplan.h"

#include "foundation/controles.h"
#include "plans/drawing/surface_qt.h"

#include <QApplication>
#include <QFrame>
#include <QGridLayout>
#include <QPaintEvent>
#include <QScrollBar>
#include <QToolButton>
#include <QWheelEvent>

#include <algorithm>

namespace {

constexpr int nHauteurConcepts = 45;

void regler(QScrollBar *barre, const Barre &b) {
    barre->setSingleStep(b.nPas);
    barre->setPageStep(b.nPage);
    barre->setRange(b.nMin, b.nMax);
}

void colorer(ImagePlan *image, int lCouleur) {
    if (image->palette().color(QPalette::Window) != couleurQt(lCouleur))
        image->setPalette(QPalette(couleurQt(lCouleur)));
}

} // namespace

ImagePlan::ImagePlan(const QString &strNom, CalculRepere repere, Dessin dessin, QWidget *parent)
    : QWidget(parent), m_repere(std::move(repere)), m_dessin(std::move(dessin)) {
    setObjectName(strNom);
    setAutoFillBackground(true);
    setMouseTracking(true);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

void ImagePlan::paintEvent(QPaintEvent *evenement) {
    QPainter peintre(this);
    SurfaceQt surface(peintre, m_repere(), evenement->rect());
    m_dessin(surface);
    dessinerRetour(m_retour, surface);
}

void ImagePlan::montrerRetour(const Retour &retour) {
    if (retour == m_retour)
        return;
    m_retour = retour;
    update();
}

void ImagePlan::resizeEvent(QResizeEvent *) {
    Q_EMIT redimensionnee();
}

PagePlan::PagePlan(const QString &strPlan, const ModeleEtude &modele, const OptionsDessin &options,
                   QWidget *parent)
    : QWidget(parent)
    , m_modele(modele)
    , m_options(options)
    , m_hsc(creerControle<QScrollBar>(u"hsc"_qs + strPlan, Qt::Horizontal, this))
    , m_vsc(creerControle<QScrollBar>(u"vsc"_qs + strPlan, Qt::Vertical, this))
    , m_btnVue(creerControle<QToolButton>(u"btnVue"_qs + strPlan, this)) {
    setObjectName(u"cad"_qs + strPlan);
    m_btnVue->setText(u"Vue"_qs);
    m_btnVue->setToolTip(u"Vue d'ensemble"_qs);
    m_btnVue->setCheckable(true);
    m_btnVue->setFocusPolicy(Qt::NoFocus);

    auto *grille = new QGridLayout(this);
    grille->setContentsMargins(0, 0, 0, 0);
    grille->setSpacing(0);
    grille->setRowStretch(2, 1);
    grille->setColumnStretch(3, 1);
    grille->addWidget(m_vsc, 2, 4);
    grille->addWidget(m_btnVue, 3, 2);
    grille->addWidget(m_hsc, 3, 3);

    m_timDeplacement.setInterval(10);
    connect(&m_timDeplacement, &QTimer::timeout, this, &PagePlan::repeterMouvement);
    m_timDesignation.setInterval(2000);
    m_timDesignation.setSingleShot(true);
    connect(m_btnVue, &QToolButton::clicked, this, &PagePlan::basculerVue);
    for (QScrollBar *barre : {m_hsc, m_vsc}) {
        barre->installEventFilter(this);
        barre->setFocusPolicy(Qt::ClickFocus);
        connect(barre, &QScrollBar::valueChanged, this, [this] {
            lireBarres();
            Q_EMIT defilee();
        });
    }
}

void PagePlan::placerImages(ImagePlan *image, ImagePlan *titres, Qt::Edge cote) {
    m_image = image;
    m_titres = titres;
    auto *grille = static_cast<QGridLayout *>(layout());
    grille->addWidget(image, 2, 2, 1, 2);
    auto *trait = new QWidget(this);
    trait->setBackgroundRole(QPalette::Mid);
    trait->setAutoFillBackground(true);
    if (cote == Qt::LeftEdge) {
        trait->setFixedWidth(1);
        grille->addWidget(titres, 2, 0);
        grille->addWidget(trait, 2, 1);
    } else {
        trait->setFixedHeight(1);
        grille->addWidget(titres, 0, 2, 1, 2);
        grille->addWidget(trait, 1, 2, 1, 2);
    }
    image->setFocusPolicy(Qt::StrongFocus);
    titres->setFocusPolicy(Qt::ClickFocus);
    for (QWidget *piece : std::initializer_list<QWidget *>{this, titres, m_hsc, m_vsc})
        piece->setFocusProxy(image);
    m_designation = creerControle<QFrame>(u"cadDesignation"_qs, image);
    m_designation->setStyleSheet(u"border: 2px solid blue"_qs); // under every theme
    m_designation->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_designation->hide();
    connect(&m_timDesignation, &QTimer::timeout, m_designation, &QWidget::hide);
    connect(image, &ImagePlan::redimensionnee, this, &PagePlan::mesurer);
}

OptionsDessin PagePlan::options() const {
    OptionsDessin o = m_options;
    o.bVue = m_vue.bVue;
    return o;
}

void PagePlan::actualiser() {
    colorer(m_image, m_options.lCouleurFond);
    colorer(m_titres, m_options.lCouleurBoutons);
    reglerBarres();
    redessiner();
}

void PagePlan::redessiner() {
    m_designation->hide();
    m_image->update();
    m_titres->update();
}

void PagePlan::mesurer() {
    m_vue.image = m_image->size();
    m_vue.fenetre = m_vue.image - QSize(m_vue.bVue ? m_vsc->sizeHint().width() : 0, 0);
    reglerBarres();
}

void PagePlan::reglerBarres() {
    if (m_vue.bVue)
        return;
    const Barres b = barres();
    regler(m_hsc, b.horizontale);
    regler(m_vsc, b.verticale);
}

void PagePlan::lireBarres() {
    m_vue.lTeteX = m_hsc->value();
    m_vue.lTeteY = m_vsc->value();
    redessiner();
}

void PagePlan::placerTete(int lX, int lY) {
    if (m_vue.bVue) {
        const Barres b = barres();
        m_vue.lTeteX = std::clamp(lX, b.horizontale.nMin, b.horizontale.nMax);
        m_vue.lTeteY = std::clamp(lY, b.verticale.nMin, b.verticale.nMax);
        redessiner();
        return;
    }
    m_hsc->setValue(lX);
    m_vsc->setValue(lY);
}

void PagePlan::amenerEnVue(const RectLogique &partie) {
    constexpr int nMarge = 4;
    const auto ecart = [](int debut, int fin, int debutVue, int finVue) {
        return debut >= debutVue && fin <= finVue
                   ? 0
                   : std::min(debut - nMarge - debutVue, std::max(0, fin + nMarge - finVue));
    };
    const RectLogique vue = cadreVue();
    placerTete(m_vue.lTeteX + ecart(partie.gauche, partie.droite, vue.gauche, vue.droite),
               m_vue.lTeteY + ecart(partie.haut, partie.bas, vue.haut, vue.bas));
}

void PagePlan::designer(const RectLogique &partie) {
    const PointLogique point{partie.gauche + partie.largeur() / 2,
                             partie.haut + partie.hauteur() / 2};
    if (!m_vue.bVue) {
        const PointLogique milieu = m_image->repere().logique(QRectF(m_image->rect()).center());
        placerTete(m_vue.lTeteX + point.x - milieu.x, m_vue.lTeteY + point.y - milieu.y);
    }
    const Repere repere = m_image->repere();
    QCursor::setPos(screen(), m_image->mapToGlobal(repere.pixel(point)));
    // Under Wayland no program may move the pointer, not even one that shows its windows through X.
    if (!qEnvironmentVariableIsSet("WAYLAND_DISPLAY"))
        return;
    constexpr int nMarge = 4;
    m_designation->setGeometry(
        QRect(repere.pixel({partie.gauche, partie.haut}), repere.pixel({partie.droite, partie.bas}))
            .marginsAdded({nMarge, nMarge, nMarge, nMarge}));
    m_designation->show();
    m_timDesignation.start();
}

void PagePlan::zoomer(int nIndice) {
    if (m_vue.bVue)
        return;
    m_vue.nIndiceZoom = nIndice;
    reglerBarres();
    placerTete(0, 0);
    redessiner();
    Q_EMIT echelleChangee();
}

void PagePlan::basculerVue() {
    const int lX = m_vue.lTeteX, lY = m_vue.lTeteY;
    m_vue.bVue = !m_vue.bVue;
    m_btnVue->setChecked(m_vue.bVue);
    m_hsc->setVisible(!m_vue.bVue);
    m_vsc->setVisible(!m_vue.bVue);
    layout()->activate();
    mesurer();
    placerTete(lX, lY);
    // The frame may have been left beyond what the bars reach.
    if (!m_vue.bVue)
        lireBarres();
    m_image->setFocus();
    Q_EMIT vueBasculee();
}

void PagePlan::DebuterDeplacementCadre() {
    if (!m_vue.bVue)
        m_timDeplacement.start();
}

void PagePlan::CloturerDeplacementCadre() {
    m_timDeplacement.stop();
}

void PagePlan::suivreCurseurs(bool bSuivre) {
    m_hsc->setTracking(bSuivre);
    m_vsc->setTracking(bSuivre);
}

void PagePlan::suivrePointeur(QPointF pixel) {
    const auto pas = [](double position, int nTaille) {
        constexpr int nPas = 10;
        return position < 0 ? -nPas : position > nTaille - 1 ? nPas : 0;
    };
    if (!m_vue.bVue)
        placerTete(m_vue.lTeteX + pas(pixel.x(), m_image->width()),
                   m_vue.lTeteY + pas(pixel.y(), m_image->height()));
}

void PagePlan::repeterMouvement() {
    const QPoint ecran = QCursor::pos();
    const QPoint pixel = m_image->mapFromGlobal(ecran);
    // In the background the pointer is meant for another program.
    if (m_image->rect().contains(pixel) || !isActiveWindow())
        return;
    QMouseEvent mouvement(QEvent::MouseMove, pixel, ecran, Qt::NoButton,
                          QApplication::mouseButtons(), QApplication::keyboardModifiers());
    QCoreApplication::sendEvent(m_image, &mouvement);
}

// A notch scrolls as many lines as the desktop says. Touch pads send small parts of one: they add
// up to whole units of the plan.
void PagePlan::wheelEvent(QWheelEvent *evenement) {
    constexpr double pixelsParLigne = 20;
    evenement->accept();
    if (m_vue.bVue)
        return;
    QPointF crans = QPointF(evenement->angleDelta()) / 120;
    if (evenement->modifiers().testFlag(Qt::ShiftModifier))
        crans = {crans.x() + crans.y(), 0};
    m_reste += crans * QApplication::wheelScrollLines() * pixelsParLigne / m_vue.rapport();
    const QPoint pas(int(m_reste.x()), int(m_reste.y()));
    m_reste -= pas;
    placerTete(m_vue.lTeteX - pas.x(), m_vue.lTeteY - pas.y());
}

void PagePlan::keyPressEvent(QKeyEvent *evenement) {
    struct Touche {
        int nCode;
        QScrollBar *barre;
        QAbstractSlider::SliderAction action;
    };
    const Touche touches[] = {{Qt::Key_Left, m_hsc, QAbstractSlider::SliderSingleStepSub},
                              {Qt::Key_Right, m_hsc, QAbstractSlider::SliderSingleStepAdd},
                              {Qt::Key_Up, m_vsc, QAbstractSlider::SliderSingleStepSub},
                              {Qt::Key_Down, m_vsc, QAbstractSlider::SliderSingleStepAdd},
                              {Qt::Key_PageUp, m_vsc, QAbstractSlider::SliderPageStepSub},
                              {Qt::Key_PageDown, m_vsc, QAbstractSlider::SliderPageStepAdd}};
    const auto *touche = std::find_if(std::begin(touches), std::end(touches),
                                      [&](const Touche &t) { return t.nCode == evenement->key(); });
    if (touche == std::end(touches) || m_vue.bVue)
        QWidget::keyPressEvent(evenement);
    else
        touche->barre->triggerAction(touche->action);
}

// Over a scroll bar the wheel does what it does over the plan.
bool PagePlan::eventFilter(QObject *objet, QEvent *evenement) {
    if (evenement->type() != QEvent::Wheel)
        return QWidget::eventFilter(objet, evenement);
    wheelEvent(static_cast<QWheelEvent *>(evenement));
    return true;
}

PageEtapes::PageEtapes(const ModeleEtude &modele, const OptionsDessin &options, QWidget *parent)
    : PagePlan(u"Etapes"_qs, modele, options, parent) {
    auto *image = new ImagePlan(
        u"picEtapes"_qs, [this] { return AFE_EtablirContexte(m_modele.geometrie, vue()); },
        [this](Surface &surface) {
            const OptionsDessin o = this->options();
            AFE_DessinerGrille(m_modele, o, surface);
            AFE_DessinerPlan(m_modele, o, surface);
            if (vue().bVue)
                AFE_DessinerVue(cadreVue(), surface);
        },
        this);
    auto *acteurs = new ImagePlan(
        u"picActeurs"_qs, [this] { return AFE_EtablirContexteActeurs(m_modele.geometrie, vue()); },
        [this](Surface &surface) {
            AFE_DessinerLignesActeurs(m_modele, nLargeurActeurs, this->options(), surface);
            AFE_DessinerActeurs(m_modele, nLargeurActeurs, this->options(), surface);
        },
        this);
    acteurs->setFixedWidth(nLargeurActeurs);
    placerImages(image, acteurs, Qt::LeftEdge);
}

RectLogique PageEtapes::cadreVue() const {
    return AFE_CalculerVue(m_modele.geometrie, vue());
}

QString PageEtapes::indicationCadre() const {
    return u"<Appuyez sur 'Echap' pour annuler le déplacement>"_qs;
}

Barres PageEtapes::barres() const {
    return barresEtapes(m_modele.geometrie, vue());
}

PageHypotheses::PageHypotheses(const ModeleEtude &modele, const EtendueArbre &etendue,
                               const OptionsDessin &options, QWidget *parent)
    : PagePlan(u"Hypotheses"_qs, modele, options, parent), m_etendue(etendue) {
    auto *image = new ImagePlan(
        u"picHypotheses"_qs,
        [this] { return AFH_EtablirContexte(m_modele.geometrie, vue(), m_etendue); },
        [this](Surface &surface) {
            AFH_DessinerPlan(m_modele, ModeleEtude::nRacine, this->options(), surface);
            if (vue().bVue)
                AFE_DessinerVue(cadreVue(), surface);
        },
        this);
    auto *concepts = new ImagePlan(
        u"picConcepts"_qs,
        [this] { return AFH_EtablirContexteConcepts(m_modele.geometrie, vue(), m_etendue); },
        [this](Surface &surface) { AFH_DessinerConcepts(m_modele, this->options(), surface); },
        this);
    concepts->setFixedHeight(nHauteurConcepts);
    placerImages(image, concepts, Qt::TopEdge);
}

RectLogique PageHypotheses::cadreVue() const {
    return AFH_CalculerVue(m_modele.geometrie, vue());
}

QString PageHypotheses::indicationCadre() const {
    return u"<Appuyez sur la touche 'Echap' pour annuler le déplacement>"_qs;
}

void PageHypotheses::retenirTete(int lY) {
    m_retenue = {m_etendue, lY};
    actualiser();
    placerTete(vue().lTeteX, lY);
}

Barres PageHypotheses::barres() const {
    Barres b = barresHypotheses(m_modele.geometrie, vue(), m_etendue);
    if (m_retenue.arbre == m_etendue) {
        b.verticale.nMin = std::min(b.verticale.nMin, m_retenue.lY);
        b.verticale.nMax = std::max(b.verticale.nMax, m_retenue.lY);
    }
    return b;
}
