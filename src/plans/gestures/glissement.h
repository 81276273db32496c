#pragma once

#include "plans/drawing/pointeur.h"
#include "plans/drawing/retour.h"
#include "study/edition.h"

// Something of a plan that is being dragged, and where the pointer has brought it.
class Glissement {
public:
    virtual ~Glissement() = default;

    // Answers whether the plan may scroll on: not while a limit holds what is dragged.
    virtual bool suivre(const ModeleEtude &modele, PointLogique souris) = 0;
    // What would be done with it: a copy, if it can be copied.
    virtual void dupliquer(bool) {}

    virtual Retour retour(const ModeleEtude &modele) const = 0;
    virtual Pointeur pointeur() const = 0;
    virtual QString indication() const {
        return u"<Appuyez sur 'Echap' pour annuler le déplacement>"_qs;
    }
    // The change, once it is dropped where it is.
    virtual Edition poser(const ModeleEtude &modele) const = 0;
};
