#pragma once

#include "dialogs/dialogue.h"
#include "proofs/offres.h"

#include <QMap>

class Atelier;
class CheminFichier;
class SaisiesFiches;
namespace preuves {
class VueQuadrillage;
}

// The editor of the proofs of a step or an element. What is cited, and in which order, is stored
// by "OK"; witnesses, exhibits, testimonies and characteristics are stored by their own editors.
class dlgPreuves : public Dialogue {
    Q_OBJECT
public:
    // Throws Erreur when the proofs can't be read.
    dlgPreuves(Atelier &atelier, Sujet sujet, const QString &strLegende, QWidget *parent);

    // After the dialog was accepted.
    const Preuves &resultat() const { return m_preuves; }

    void reject() override;

protected:
    void keyPressEvent(QKeyEvent *evenement) override;

private:
    QWidget *construireOutils();
    void montrer(preuves::Cellule active);
    bool estOfferte(preuves::Operation operation) const;

    void ouvrirMenu(QPoint point);
    void Consulter(QPoint point);
    QList<CheminFichier> lireFichiers();

    // On the active cell. The others return the cell that is active after the edit, if any.
    void faire(preuves::Operation operation);
    std::optional<preuves::Cellule> retoucher(preuves::Operation operation,
                                              preuves::Cellule cellule);
    std::optional<preuves::Cellule> saisirFiche(preuves::Cellule cellule, bool bCreation);
    std::optional<preuves::Cellule> saisirComplement(preuves::Cellule cellule, bool bCreation);
    SaisiesFiches fiches(const preuves::Place &place);

    bool enregistrer();

    Atelier &m_atelier;
    const Sujet m_sujet;
    Preuves m_preuves;
    preuves::VueQuadrillage *m_griPreuves;
    QMap<preuves::Operation, QAction *> m_outils;
};
