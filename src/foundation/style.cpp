#include "foundation/style.h"

#include <QStyleOptionButton>
#include <QWidget>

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
}

int StyleVarek::styleHint(StyleHint trait, const QStyleOption *option, const QWidget *controle,
                          QStyleHintReturn *retour) const {
    // A notch of the wheel over a closed list would choose something else.
    if (trait == SH_DialogButtonBox_ButtonsHaveIcons || trait == SH_ComboBox_AllowWheelScrolling)
        return false;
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
