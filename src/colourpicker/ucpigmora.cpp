#include "colourpicker/ucpigmora.h"

#include "colourpicker/dlgcouleurs.h"
#include "colourpicker/trame.h"

#include <QColorDialog>
#include <QMouseEvent>
#include <QPointer>

namespace pigmora {

namespace {

constexpr QSize tailleNormale(93, 24);
constexpr int nLargeurMin = 40;
const QString strPropriete = u"Couleur"_qs;

} // namespace

ucPigmora::ucPigmora(QWidget *parent, Hote *hote) : QWidget(parent), m_hote(hote) {
    ++s_nNombre;
    setFixedHeight(tailleNormale.height());
    setMinimumWidth(nLargeurMin);
    resize(tailleNormale);
    setFocusPolicy(Qt::StrongFocus);
    setContextMenuPolicy(Qt::PreventContextMenu); // every button opens the palette
}

ucPigmora::~ucPigmora() {
    --s_nNombre;
}

QSize ucPigmora::sizeHint() const {
    return tailleNormale;
}

uint ucPigmora::couleur() const {
    const bool bSysteme = m_lCouleur & lSysteme;
    return bSysteme && (!m_hote || m_hote->estEnModeUtilisateur())
               ? valeurCouleur(couleurVisible(m_lCouleur, palette()))
               : m_lCouleur;
}

void ucPigmora::definirCouleur(uint lCouleur) {
    Hote *hote = m_hote; // the control may not survive its signal
    choisir(lCouleur);
    if (hote)
        hote->proprieteChangee(strPropriete);
}

void ucPigmora::choisir(uint lCouleur) {
    m_lCouleur = lCouleur;
    update();
    Q_EMIT Change();
}

void ucPigmora::lireProprietes(const SacProprietes &sac) {
    const QVariant valeur = sac.lire(strPropriete);
    m_lCouleur = valeur.isValid() ? valeur.toUInt() : lBlanc;
    update();
}

void ucPigmora::ecrireProprietes(SacProprietes &sac) const {
    sac.ecrire(strPropriete, m_lCouleur == lBlanc ? QVariant() : QVariant(m_lCouleur));
}

void ucPigmora::AccepterControle() {
    const QPointer dialogue = new dlgCouleurs(m_lCouleur, this);
    const int nIssue = dialogue->exec();
    if (!dialogue) // it has gone with the control
        return;
    const uint lChoisie = dialogue->couleur();
    delete dialogue;
    // The host hears of it once the click that opened the palette has been dealt with.
    if (nIssue == dlgCouleurs::Choisie)
        QMetaObject::invokeMethod(
            this, [this, lChoisie] { choisir(lChoisie); }, Qt::QueuedConnection);
    else if (nIssue == dlgCouleurs::Autre)
        QMetaObject::invokeMethod(this, &ucPigmora::choisirAutre, Qt::QueuedConnection);
}

void ucPigmora::choisirAutre() {
    auto *cmdDialog = new QColorDialog(couleurVisible(m_lCouleur, palette()), this);
    cmdDialog->setObjectName(u"cmdDialog"_qs);
    cmdDialog->setAttribute(Qt::WA_DeleteOnClose);
    connect(cmdDialog, &QColorDialog::colorSelected, this,
            [this](const QColor &choisie) { choisir(valeurCouleur(choisie)); });
    cmdDialog->open();
}

void ucPigmora::enfoncer(bool bEnfonce) {
    if (std::exchange(m_bEnfonce, bEnfonce) != bEnfonce)
        update();
}

void ucPigmora::mousePressEvent(QMouseEvent *) {
    m_bBoutonAppuye = true;
    EnfoncerControle();
}

void ucPigmora::mouseMoveEvent(QMouseEvent *evenement) {
    if (m_bBoutonAppuye)
        enfoncer(QRectF(rect()).contains(evenement->position()));
}

void ucPigmora::mouseReleaseEvent(QMouseEvent *) {
    if (!std::exchange(m_bBoutonAppuye, false) || !m_bEnfonce)
        return;
    RelacherControle();
    AccepterControle();
}

void ucPigmora::keyPressEvent(QKeyEvent *evenement) {
    if (evenement->key() == Qt::Key_Space)
        AccepterControle();
    else
        QWidget::keyPressEvent(evenement);
}

// The palette, or the dialog for other colours, goes with the control. A window that is minimised
// keeps them.
void ucPigmora::hideEvent(QHideEvent *evenement) {
    if (evenement->spontaneous())
        return;
    for (QDialog *dialogue : findChildren<QDialog *>())
        dialogue->reject();
}

void ucPigmora::paintEvent(QPaintEvent *) {
    Trame trame(this);
    const QPalette &p = palette();
    peindreRelief(trame);
    const int nMarge = m_bEnfonce ? 5 : 4;
    const QRect recCouleur(nMarge, nMarge, width() - 28, 16);
    if (hasFocus())
        trame.remplir(trame.pixels(recCouleur.adjusted(-2, -2, 2, 2)), p.highlight().color());
    trame.remplir(trame.border(trame.pixels(recCouleur), p.windowText().color()),
                  isEnabled() ? couleurVisible(m_lCouleur, p) : p.button().color());

    QRect ligSeparateur = trame.pixels({recCouleur.right() + 4, nMarge, 1, 16});
    ligSeparateur.setWidth(trame.trait());
    trame.remplir(ligSeparateur, p.dark().color());
    trame.remplir(ligSeparateur.translated(trame.trait(), 0), p.light().color());
    peindreFleche(trame, {recCouleur.right() + 6, nMarge, 16, 16});
}

// Raised or pressed. The inner edge lies on the dark side only.
void ucPigmora::peindreRelief(Trame &trame) const {
    const QColor face = palette().button().color(), ombre = palette().dark().color(),
                 lumiere = palette().light().color();
    QRect r = trame.pixels(rect());
    if (m_bEnfonce)
        r = trame.border(trame.border(r, Qt::black, lumiere), ombre, face);
    else
        r = trame.border(trame.border(r, lumiere, Qt::black), face, ombre);
    trame.remplir(r, face);
}

// Row by row: a polygon would be blurred or lopsided.
void ucPigmora::peindreFleche(Trame &trame, const QRect &place) const {
    const QRect axe = trame.pixels({place.left() + 8, place.top() + 6, 1, 4});
    for (int y = axe.top(); y <= axe.bottom(); ++y) {
        const int nAile = axe.bottom() - y;
        trame.remplir({axe.left() - nAile, y, 2 * nAile + trame.trait(), 1},
                      palette().buttonText().color());
    }
}

} // namespace pigmora
