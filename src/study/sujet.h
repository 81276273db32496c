#pragma once

#include "study/modele.h"

#include <functional>

// What can have a comment, proofs and a judgement: a step, or an element of the tree. A step that
// stands in the tree has both slots.
struct Sujet {
    int nIndEtape = 0;
    int nIndElement = 0;
    bool operator==(const Sujet &) const = default;
};

// What an object of the study is called, and what is said of it.
struct TexteObjet {
    QString strLibelle;
    QString strCommentaire;
    bool operator==(const TexteObjet &) const = default;
};

Sujet sujetEtape(const ModeleEtude &modele, int nIndEtape);
Sujet sujetElement(const ModeleEtude &modele, int nIndElement);

TypeElement typeSujet(const ModeleEtude &modele, Sujet sujet);
const tContenu &contenu(const ModeleEtude &modele, Sujet sujet);
// Changes a step and its node alike.
void definirContenu(ModeleEtude &modele, Sujet sujet,
                    const std::function<void(tContenu &)> &changer);
