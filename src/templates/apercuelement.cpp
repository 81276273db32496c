#include "templates/apercuelement.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/surface_qt.h"

void ApercuElement::montrer(const GeometrieEtude &geometrie) {
    m_geometrie = geometrie;
    update();
}

void ApercuElement::paintEvent(QPaintEvent *) {
    QPainter peintre(this);
    SurfaceQt surface(peintre, {}, rect());
    Boite boite;
    boite.lY = m_geometrie.nHauteurElement / 2;
    boite.style = {.fond = nBlanc};
    boite.strLibelle = u"ligne 1\nligne 2\nligne 3\nligne 4\nligne 5"_qs.section(
        u'\n', 0, m_geometrie.nNbLignesElement - 1);
    dessinerBoite(boite, m_geometrie, {}, surface);
}
