#pragma once

#include <QObject>

namespace pointeurs {
Q_NAMESPACE

// What the mouse pointer looks like over a plan. Gestures return one of these; the view shows it.
enum class Pointeur {
    Defaut,
    Croix, // grid management, over nothing that can be changed

    // The frame of the view in an overview.
    CadreSaisissable,
    DeplacementCadre,

    // The steps plan.
    DeplacementEtape,
    DuplicationEtape,
    DeplacementPointFluxI,
    InsertionPointFluxI,
    SuppressionPointFluxI,
    DeplacementSegmentFluxI,
    DeplacementAncrageFluxH,
    DeplacementLibelleFluxH,
    DeplacementAncrageFluxV,
    DeplacementLibelleFluxV,
    CreationFlux,

    // The hypotheses plan.
    DeplacementElement,
    AttacherElement,
    Deploiement,
    Repliement,
    DeploiementComplet, // or the complete folding: Ctrl is held over the box of an element
};
Q_ENUM_NS(Pointeur)

} // namespace pointeurs
using pointeurs::Pointeur;
