#pragma once

#include "dialogs/saisiecellule.h"
#include "study/vocabulaire.h"

// The items of the vocabulary, one on each row: its generic text, and beside it the translation,
// which is typed there. Enter goes on to the next row.
class GrilleItems : public TableSaisie {
    Q_OBJECT
public:
    enum Colonne { Generique, Traduction };

    explicit GrilleItems(const Vocabulaire &generique, QWidget *parent = nullptr);

    void montrer(const Vocabulaire &traductions);
    // Takes the translation that is being typed.
    void terminerSaisie();

Q_SIGNALS:
    void saisieCommencee();
    void traduit(int item, const QString &strTexte);

protected:
    void keyPressEvent(QKeyEvent *evenement) override;
};
