#pragma once

#include "casefile/fiche.h"
#include "dialogs/dialoguesaisie.h"

#include <QSet>

#include <functional>

class AffaireOuverte;
class ChoixFiche;
class GrilleFichiers;
class QLineEdit;

struct DemandeFiche {
    // Association: an entry of the case is chosen, or a new one named.
    enum Mode { Creation, Modification, Association };

    TypeFiche type;
    Mode mode = Creation;
    tObjetAffaire objet{}; // to modify
    QSet<int> exclus{};    // that can't be chosen
};

// The editor of a witness, an exhibit or an actor. It shows what the file says now.
class dlgFiche : public DialogueSaisie {
    Q_OBJECT
public:
    // Stores what was confirmed, over the record that was read; a new one has no identifier, and
    // `lue` is empty. Answers false, once the user has been told why, to keep the dialog open.
    using Enregistrer = std::function<bool(const Fiche &lue, const Fiche &fiche)>;

    // Throws Erreur when the file can't be read, or the record is gone.
    dlgFiche(AffaireOuverte &affaire, const Vocabulaire &Chaines, DemandeFiche demande,
             const Enregistrer &enregistrer, QWidget *parent);

    void accept() override;

protected:
    bool estComplet() const override;
    QString questionDoublon() const override;

private:
    void ajouterLibelle();
    void ajouterCoordonnees();
    void ajouterLocalisation();
    void ajouterFichiers();
    void lier(QString Fiche::*membre, QLineEdit *ligne);

    QList<tObjetAffaire> lireOffertes() const;
    void montrer(const Fiche &fiche);
    Fiche saisie() const;
    void suivreChoix();

    QString libelle() const;
    bool chercherDoublon() const;
    QString refusDoublon() const;
    bool retrouver();
    QString mot(Tournure tournure) const;

    AffaireOuverte &m_affaire;
    const Vocabulaire m_Chaines;
    const DemandeFiche m_demande;

    Fiche m_lue;               // the stored record that is shown; empty while a new one is typed
    Fiche m_aPart;             // what was typed for a new one, while a stored one is shown
    bool m_bIllisible = false; // the entry that the label names could not be read

    ChoixFiche *m_cboLibelle = nullptr; // in association
    QList<std::pair<QString Fiche::*, QLineEdit *>> m_lignes;
    QList<std::pair<QString Fiche::*, ChampTexte *>> m_textes;
    GrilleFichiers *m_fichiers = nullptr; // not for an actor
};
