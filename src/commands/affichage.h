#pragma once

class Atelier;

// The commands that choose what a study window shows, and how large.
void brancherAffichage(Atelier &atelier);
