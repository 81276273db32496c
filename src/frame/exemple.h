#pragma once

class Connexion;

// On the first start only: copies the example case into the user's documents folder, where a file
// of that name stays as it is, and puts its studies among the recent ones.
void proposerExemple(Connexion &modeles);
