#pragma once

#include "casefile/preuves.h"
#include "dialogs/dialoguetexte.h"

class Vocabulaire;

// The editor of a testimony or a characteristic.
class dlgComplement : public DialogueTexte {
    Q_OBJECT
public:
    // `titulaire` is its witness or its exhibit. modifie: null to create one.
    dlgComplement(const Vocabulaire &Chaines, bool bTemoignage, const Citation &titulaire,
                  const Complement *modifie, QWidget *parent);

    // As it is typed; a new one has no identifier yet.
    Complement complement() const;

protected:
    QString questionLibelle(const QString &strLibelle, bool bModification) const override;

private:
    QString mot(Tournure tournure) const;

    const Vocabulaire &m_Chaines;
    const bool m_bTemoignage;
    const QList<Complement> m_voisins;
    const int m_lId;
};
