#pragma once

#include "dialogs/dialoguesaisie.h"
#include "study/sujet.h"

#include <optional>

// The editor of what has only a label, of one line, and a comment.
class DialogueTexte : public DialogueSaisie {
    Q_OBJECT
public:
    TexteObjet texte() const;

protected:
    // modifie: nothing to create one.
    DialogueTexte(const QString &strNom, const QString &strTab,
                  const std::optional<TexteObjet> &modifie, QWidget *parent);

    bool estComplet() const override;
    QString questionDoublon() const override;

    // What to ask before a new label is taken; empty when it is free.
    virtual QString questionLibelle(const QString &strLibelle, bool bModification) const = 0;

private:
    const std::optional<TexteObjet> m_modifie;
};
