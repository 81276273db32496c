#include "colourpicker/couleurs.h"

namespace pigmora {

namespace {

// By the number of the system colour.
constexpr QPalette::ColorRole roles[] = {
    QPalette::Window,          // 0: scroll bar
    QPalette::Dark,            // desktop
    QPalette::Highlight,       // active title bar
    QPalette::Mid,             // inactive title bar
    QPalette::Window,          // menu
    QPalette::Base,            // 5: window
    QPalette::Shadow,          // window frame
    QPalette::WindowText,      // menu text
    QPalette::Text,            // window text
    QPalette::HighlightedText, // active title
    QPalette::Window,          // 10: active border
    QPalette::Window,          // inactive border
    QPalette::Dark,            // workspace
    QPalette::Highlight,       // selection
    QPalette::HighlightedText, // selected text
    QPalette::Button,          // 15: button face
    QPalette::Dark,            // button shadow
    QPalette::PlaceholderText, // grey text
    QPalette::ButtonText,      // button text
    QPalette::WindowText,      // inactive title
    QPalette::Light,           // 20: button highlight
    QPalette::Shadow,          // dark shadow
    QPalette::Midlight,        // light edge
    QPalette::ToolTipText,     // tool tip text
    QPalette::ToolTipBase,     // tool tip
};

} // namespace

QColor couleurVisible(uint lCouleur, const QPalette &palette) {
    if (!(lCouleur & lSysteme))
        return QColor(lCouleur & 0xFF, lCouleur >> 8 & 0xFF, lCouleur >> 16 & 0xFF);
    const uint nNumero = lCouleur - lSysteme;
    return nNumero < std::size(roles) ? palette.color(QPalette::Active, roles[nNumero]) : Qt::black;
}

uint valeurCouleur(const QColor &couleur) {
    return uint(couleur.blue() << 16 | couleur.green() << 8 | couleur.red());
}

} // namespace pigmora
