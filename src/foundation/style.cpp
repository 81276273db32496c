#include "foundation/style.h"

#include <QComboBox>
#include <QGroupBox>
#include <QKeyEvent>
#include <QPushButton>
#include <QStyleOptionButton>

// Behind what others put in front of it, as qt6ct does.
static bool estFusion(const QStyle *style) {
    while (const auto *devant = qobject_cast<const QProxyStyle *>(style))
        style = devant->baseStyle();
    return style->name() == u"fusion";
}

// What is typed next would choose something in the list that the pointer lies on.
void StyleVarek::polish(QWidget *controle) {
    QProxyStyle::polish(controle);
    if (controle->focusPolicy() == Qt::WheelFocus)
        controle->setFocusPolicy(Qt::StrongFocus);
    if (qobject_cast<QAbstractButton *>(controle) || qobject_cast<QComboBox *>(controle) ||
        qobject_cast<QGroupBox *>(controle))
        controle->installEventFilter(this);
}

// On GNOME these would be pressed by Enter, as by the space bar. "Annuler" is, everywhere.
bool StyleVarek::eventFilter(QObject *controle, QEvent *evenement) {
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const int nTouche = static_cast<QKeyEvent *>(evenement)->key();
    const auto *bouton = qobject_cast<QPushButton *>(controle);
    const auto *liste = qobject_cast<QComboBox *>(controle);
    if ((nTouche != Qt::Key_Return && nTouche != Qt::Key_Enter) ||
        (bouton && bouton->autoDefault()) || (liste && liste->isEditable()))
        return false;
    evenement->ignore(); // goes on to the dialog
    return true;
}

int StyleVarek::styleHint(StyleHint trait, const QStyleOption *option, const QWidget *controle,
                          QStyleHintReturn *retour) const {
    // A notch of the wheel over a closed list would choose something else.
    if (trait == SH_DialogButtonBox_ButtonsHaveIcons || trait == SH_ComboBox_AllowWheelScrolling)
        return false;
    if (trait == SH_Menu_Scrollable)
        return true;
    return QProxyStyle::styleHint(trait, option, controle, retour);
}

// Fusion outlines a box with the window's colour, darkened: on a dark desktop, black on black.
void StyleVarek::drawPrimitive(PrimitiveElement element, const QStyleOption *option,
                               QPainter *peintre, const QWidget *controle) const {
    const auto *bouton = qstyleoption_cast<const QStyleOptionButton *>(option);
    const bool bCase = element == PE_IndicatorCheckBox || element == PE_IndicatorRadioButton;
    if (!bCase || !bouton || bouton->palette.color(QPalette::Window).lightness() >= 128 ||
        !estFusion(this))
        return QProxyStyle::drawPrimitive(element, option, peintre, controle);
    QStyleOptionButton eclairci = *bouton;
    eclairci.palette.setColor(QPalette::Window, bouton->palette.color(QPalette::Text));
    QProxyStyle::drawPrimitive(element, &eclairci, peintre, controle);
}
