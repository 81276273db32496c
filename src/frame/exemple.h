#pragma once

class Connexion;

// On the first start only: copies the example case with its files into the folder "Varek" of the
// user's documents, where a file that is there stays as it is, and puts its studies among the
// recent ones. Answers whether it did.
bool proposerExemple(Connexion &modeles);
