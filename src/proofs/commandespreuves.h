#pragma once

class Atelier;

// The commands that edit the proofs of a step or an element, and its judgement.
void brancherPreuves(Atelier &atelier);
