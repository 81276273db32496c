#pragma once

#include "study/concurrence.h"
#include "templates/dialogueappliquer.h"

#include <functional>

class Atelier;
class ChampTexte;
class QComboBox;
class QLineEdit;

// The label, the template and the comment of a study, which only its holder can change, and the
// description of the case, which anybody can.
class dlgProprietes : public DialogueAppliquer {
    Q_OBJECT
public:
    // Throws Erreur when the templates can't be read.
    dlgProprietes(EtudeOuverte &etude, bool bAccesCommentaire, QWidget *parent);

private:
    // In the order of the tabs.
    enum Page { Description, Commentaire, Affaire };

    // A text that is read when its tab is first shown, and written only once it was edited.
    struct TexteLong {
        ChampTexte *champ;
        QString strLu{};
        bool bCharge = false;
        bool bModifie = false;
    };

    void ajouterDescription();
    void ajouterAffaire();
    void suivre(TexteLong &texte);
    void montrerPage(int nPage);
    void charger(TexteLong &texte, bool bModifiable, const std::function<QString()> &lire);
    void changer();

    bool appliquer() override;
    bool enregistrerEtude();
    void ecrireAffaire();
    QString libelle() const;

    QLineEdit *m_ediLibelle;
    QComboBox *m_cboModeles;
    TexteLong m_commentaire;
    TexteLong m_affaire;
    Concurrence m_autres;
};

// "Propriétés...", also by Alt+Enter on a plan, and the comment button.
void brancherProprietes(Atelier &atelier);
