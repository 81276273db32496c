#pragma once

#include <QSize>
#include <QString>

// Sizes of texts in the font of the plans, in logical units. Layout and routing are told them
// through this interface, so they need no font.
class MesureTexte {
public:
    virtual ~MesureTexte() = default;
    // The width of the widest line and the height of all lines; lines end with LF or CR LF.
    virtual QSize mesurer(const QString &texte) const = 0;
};
