#pragma once

#include <QProxyStyle>

// The desktop's style, but the buttons of Qt's own boxes have no pictures, like those of our
// dialogs, an empty check box shows on a dark ground, a menu that is too long scrolls, the wheel
// leaves closed lists alone, and Enter confirms the dialog.
class StyleVarek : public QProxyStyle {
public:
    using QProxyStyle::polish;
    void polish(QWidget *controle) override;
    int styleHint(StyleHint trait, const QStyleOption *option, const QWidget *controle,
                  QStyleHintReturn *retour) const override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *peintre,
                       const QWidget *controle) const override;
    bool eventFilter(QObject *controle, QEvent *evenement) override;
};
