#pragma once

#include "casefile/preuves.h"
#include "dialogs/dialoguetexte.h"

class EtudeOuverte;

// The editor of a testimony or a characteristic. "OK" stores its texts at once; citing it is left
// to the proofs editor.
class dlgComplement : public DialogueTexte {
    Q_OBJECT
public:
    // `titulaire` is its witness or its exhibit. modifie: null to create one.
    dlgComplement(EtudeOuverte &etude, bool bTemoignage, const Citation &titulaire,
                  const Complement *modifie, QWidget *parent);

    // After the dialog was accepted.
    Complement complement() const;

protected:
    QString questionLibelle(const QString &strLibelle, bool bModification) const override;

private:
    bool enregistrer();
    QString mot(Tournure tournure) const;

    EtudeOuverte &m_etude;
    const bool m_bTemoignage;
    const QList<Complement> m_voisins;
    int m_lId;
};
