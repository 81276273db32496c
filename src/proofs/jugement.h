#pragma once

#include "casefile/preuves.h"
#include "proofs/quadrillage.h"
#include "study/edition.h"
#include "study/sujet.h"

#include <QHash>

namespace preuves {

struct Jugement {
    int nJugement = 0;
    QString strJustification;
};

// Why a step outside the tree can't be judged.
Edition refuserJugement(const Vocabulaire &Chaines);
Edition juger(Sujet sujet, const Jugement &jugement);

// What a judgement rests on: the hypotheses of a step, or the arguments of a hypothesis, each with
// its counter-arguments beside it. An element has three columns: its label, and a mark each for
// witnesses and exhibits among its proofs.
class Descendance {
public:
    Descendance(const ModeleEtude &modele, int nIndJuge);

    // The slot of the element that a cell belongs to; 0 for none.
    int element(Cellule cellule) const;
    QList<int> identifiants() const;

    // `preuves` by identifier; couleursJugement by judgement.
    Quadrillage disposer(const QHash<int, Preuves> &preuves,
                         const std::array<int, 5> &couleursJugement) const;

private:
    const ModeleEtude m_modele;
    const bool m_bEtape;
    // A child on the first of its rows, and a counter-argument of it.
    QList<std::array<int, 2>> m_rangees;
};

} // namespace preuves
