#pragma once

#include "dialogs/dialogue.h"
#include "proofs/jugement.h"

class Atelier;
class ChampTexte;
class QButtonGroup;
namespace preuves {
class VueQuadrillage;
}

// The judgement of a step of the tree or of a hypothesis, below what it rests on. It writes no
// judgement itself; the proofs of a child, edited from here, are stored at once.
class dlgJugement : public Dialogue {
    Q_OBJECT
public:
    // Throws Erreur when the proofs of the children can't be read.
    dlgJugement(Atelier &atelier, int nIndElement);

    preuves::Jugement jugement() const;

private:
    QWidget *construireOnglets(const tElement &juge);
    void ajouterOptions(QVBoxLayout &disposition, const tElement &juge);
    void montrer(preuves::Cellule active);
    void etablirPreuves();

    Atelier &m_atelier;
    const preuves::Descendance m_descendance;
    QHash<int, Preuves> m_preuves; // of the children, by identifier
    preuves::VueQuadrillage *m_griHypotheses;
    QButtonGroup *m_optJugement;
    ChampTexte *m_ediJustification;
    QPushButton *m_btnPreuves;
};
