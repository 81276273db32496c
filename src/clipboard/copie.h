#pragma once

#include "clipboard/formatinterne.h"
#include "study/sujet.h"

class Connexion;

// A step or an element, with what is deployed under it and the proofs of them all.
FormatInterne copierSujet(Connexion &connexion, const ModeleEtude &modele, Sujet sujet);

// The witnesses that one element cites, be it only for an exhibit; or all its exhibits.
FormatInterne copierFiches(Connexion &connexion, TypeFiche type, int lIdElement);
