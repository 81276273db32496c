#pragma once

class Atelier;

// The commands that take a step, or the user, from the steps plan to the tree.
void brancherPassages(Atelier &atelier);

// The way back: shows the steps plan, with the step in its middle.
void AccederPlanEtapes(Atelier &atelier, int nIndEtape);
