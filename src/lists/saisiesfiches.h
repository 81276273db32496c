#pragma once

#include "lists/dlgfiche.h"

#include <optional>

class EtudeOuverte;

// What the user can do to the witnesses, the exhibits or the actors of a case, from any of its
// studies, even one that is only read. Each command asks what it needs, stores the change and
// announces it to all windows. When it fails nothing has changed, and the user has been told.
class SaisiesFiches {
public:
    // The study gives the words; dialogs open over `parent`.
    SaisiesFiches(EtudeOuverte &etude, TypeFiche type, QWidget *parent);

    // These three return the record as it is stored now; nothing when the user gave up.
    std::optional<Fiche> creer() const;
    std::optional<Fiche> modifier(const tObjetAffaire &objet) const;
    // Lets the user choose one, other than these, or name a new one.
    std::optional<Fiche> associer(const QSet<int> &exclus = {}) const;

    void detruire(const tObjetAffaire &objet) const;
    // Adds one for each line of the text.
    void coller(const QString &strTexte) const;

    // As it is now; nothing when it can't be read.
    std::optional<Fiche> lire(const tObjetAffaire &objet) const;
    // The editor alone, for a caller that stores more than the record.
    void ouvrirEditeur(const DemandeFiche &demande, const dlgFiche::Enregistrer &enregistrer) const;

private:
    std::optional<Fiche> editer(const DemandeFiche &demande) const;
    QString questionDestruction(const tObjetAffaire &objet) const;
    QString mot(Tournure tournure) const;

    EtudeOuverte &m_etude;
    AffaireOuverte &m_affaire;
    TypeFiche m_type;
    QWidget *m_parent;
};
