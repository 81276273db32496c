#pragma once

#include <QStringList>

enum TypeElement { Racine = 1, Etape = 2, Hypothese = 3, Argument = 4, Contre = 5 };

// What a template has words for.
enum class Concept {
    Etape,
    Hypothese,
    Argument,
    Contre,
    Temoin,
    Temoignage,
    Piece,
    Caracteristique,
    Acteur
};

// Those that head the columns of the tree, from the left.
inline constexpr Concept conceptsArbre[] = {Concept::Etape, Concept::Hypothese, Concept::Argument,
                                            Concept::Contre};

// Of any element but the root.
inline Concept conceptElement(int nType) {
    return Concept(nType - TypeElement::Etape);
}

// The forms of a word, told for a hypothesis. Not every concept has them all.
enum class Tournure {
    Nom,          // hypothèse
    Pluriel,      // hypothèses
    Le,           // l'hypothèse
    Du,           // de l'hypothèse
    Un,           // une hypothèse
    UnNouveau,    // une nouvelle hypothèse
    UnAutre,      // une autre hypothèse
    Ce,           // cette hypothèse
    Nouveau,      // nouvelle hypothèse
    Valide,       // hypothèse prouvée
    Partiel,      // hypothèse partiellement prouvée
    NonValide,    // hypothèse non prouvée
    Trouve,       // hypothèse trouvée
    Trouves,      // hypothèses trouvées
    AucunTrouve,  // Aucune hypothèse trouvée
    Selectionnes, // hypothèses sélectionnées
    Au,           // au témoin
    Des,          // des témoins
    Lies          // témoins liés
};

// The 260 texts with which the study's template names things, from 1 on.
class Vocabulaire {
public:
    static constexpr int nNbChaines = 260;

    Vocabulaire() : m_chaines(nNbChaines + 1) {}
    const QString &operator[](int item) const { return m_chaines.at(item); }
    // Where the concept is a variable; empty when it has no such form.
    const QString &mot(Concept notion, Tournure tournure) const;
    void definir(int item, const QString &texte) { m_chaines[item] = texte; }
    bool operator==(const Vocabulaire &) const = default;

private:
    QStringList m_chaines;
};

// Words a text. In the pattern [l'hypothèse] stands for what the study's template calls it, %1 for
// the first of `valeurs`, and [L'hypothèse] and %^1 for the same with a capital. What is put in is
// never read as a pattern.
QString composer(QStringView strMotif, const Vocabulaire &Chaines, const QStringList &valeurs = {});

// The same for a menu, a tab or a button: only an "&" of the pattern marks a key.
QString composerMenu(QStringView strMotif, const Vocabulaire &Chaines,
                     const QStringList &valeurs = {});

// The judgement of a step or a hypothesis, in words.
QString libelleJugement(const Vocabulaire &Chaines, Concept notion, int nJugement);

// The title of the dialog that creates or modifies one.
QString titreSaisie(const Vocabulaire &Chaines, Concept notion, bool bModification);
// "créer" or "modifier".
QString verbeSaisie(bool bModification);
// What that dialog asks before it takes a label that another one bears.
QString questionHomonyme(const Vocabulaire &Chaines, Concept notion, bool bModification);
// Names an object below the title of a dialog: "de l'hypothèse : Court-circuit".
QString legende(const Vocabulaire &Chaines, Concept notion, const QString &strLibelle);
