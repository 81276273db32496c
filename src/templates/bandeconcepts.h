#pragma once

#include "study/concurrence.h"
#include "workbench/interaction.h"

// The headings above the tree. Ctrl and a click rename a concept where it stands, in the study's
// template; a generic study gets a template of its own for it.
class BandeConcepts : public Interaction {
    Q_OBJECT
public:
    explicit BandeConcepts(Atelier &atelier);

protected:
    void cliquer(const Clic &clic) override;

private:
    void ModifierConcept(Concept notion);
    // Answers whether the box closes: not after a write that failed.
    bool ModifierLibelleConcept(Concept notion, const QString &strTitre, Concurrence &autres);
    bool renommer(Concept notion, const QString &strTitre, Concurrence &autres);

    Gestes m_gestes;
};
