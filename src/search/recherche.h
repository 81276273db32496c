#pragma once

#include "study/modele.h"

// What can be searched for: three kinds of object on the steps plan, four in the tree.
enum class Categorie { Etapes, FluxH, FluxV, EtapesArbre, Hypotheses, Arguments, Contres };

inline bool estDansArbre(Categorie categorie) {
    return categorie >= Categorie::EtapesArbre;
}

// In the plural, with a capital.
QString nommerCategorie(const Vocabulaire &Chaines, Categorie categorie);

// The labels that its objects bear, each once, sorted.
QStringList listerLibelles(const ModeleEtude &modele, Categorie categorie);

struct Critere {
    Categorie categorie = Categorie::Etapes;
    // Found anywhere in a label or in the condition of a flow, whatever the case and the accents.
    QString strTexte{};
    bool bSelection = false; // the text is a whole label instead
};

// The objects that a search has found, one after the other: in the order of their list, or of the
// outline. The study may change meanwhile.
class Recherche {
public:
    explicit Recherche(Categorie categorie) : m_critere{categorie} {}
    Recherche(const ModeleEtude &modele, const Critere &critere);

    const Critere &critere() const { return m_critere; }
    bool estVide() const { return m_tabIndRech.isEmpty(); }
    // Says how many there are.
    QString bilan(const Vocabulaire &Chaines) const;
    // The slot of the next one that is still there, the first after the last; 0 when none is.
    int suivant(const ModeleEtude &modele);

private:
    Critere m_critere;
    QList<int> m_tabIndRech; // from the next one on
};

// Where an object that is shown stands on its plan. A flow stands at its label, or else its anchor.
RectLogique situer(const ModeleEtude &modele, Categorie categorie, int nInd);
