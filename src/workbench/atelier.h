#pragma once

#include "document/etudeouverte.h"
#include "foundation/message.h"
#include "plans/view/pageplan.h"
#include "study/commandes.h"

#include <QWidget>

class Dialogue;
class EditeurLibelle;
class QTabWidget;

// A label that is typed where it stands.
struct BoiteSaisie {
    QString strNom; // of the box, "ediModificationEtape"
    ImagePlan *image;
    PointLogique coin; // on the plan
    QSize taille;      // in pixels
    QString strTexte;
    // The colour of a box with the text in its middle. None: a text that grows from its left edge.
    std::optional<QColor> fond{};
    int nTaille = nTaillePlans; // of its text, in pixels
};

// The window of one open study, as the features find it: the study, its two plans on their tabs,
// its commands, and the one label that may be typed in place. It knows no feature; wndEtude brings
// them together.
class Atelier : public QWidget {
    Q_OBJECT
public:
    Atelier(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre,
            QWidget *parent = nullptr);
    ~Atelier() override;

    EtudeOuverte &etude() { return m_etude; }
    const EtudeOuverte &etude() const { return m_etude; }
    const ModeleEtude &modele() const { return m_etude.modele(); }
    Cadre &cadre() const { return m_etude.cadre(); }
    const OptionsDessin &options() const { return m_options; }
    Commandes &commandes() { return m_commandes; }

    // Gives the window a feature, made from the window and the arguments. It ends before the study
    // and the plans do.
    template <typename T, typename... Arguments> T &equiper(Arguments &&...arguments) {
        auto equipement = std::make_shared<T>(*this, std::forward<Arguments>(arguments)...);
        m_equipements.push_back(equipement);
        return *equipement;
    }

    PageEtapes *planEtapes() const { return m_etapes; }
    PageHypotheses *planHypotheses() const { return m_hypotheses; }
    // Null while a list is shown.
    PagePlan *planAffiche() const;
    // The next tab, in the order of Onglet. strMotif: its title, see composer().
    void ajouterOnglet(QWidget *page, const QString &strMotif);
    void afficher(Onglet onglet);
    // The window as the current one, also when it was minimised.
    void mettreDevant();

    // What the frame's menus and buttons depend on.
    EtatEtude etat() const;
    // It is the current study, also while the program is in the background.
    bool estCourant() const;

    // Shows the dialog and carries out the edit that comes of it at "OK". Answers whether it
    // was done.
    bool saisir(Dialogue &dialogue, const std::function<Edition()> &edition);

    // Opens the box, whose text then becomes an edit. To a question of that edit, asked with these
    // buttons, "no" gives it up and "cancel" goes back to the box, as does a write that fails.
    void editerSurPlace(const BoiteSaisie &boite, std::function<Edition(const QString &)> edition,
                        Boutons boutons = Boutons::OuiNonAnnuler);
    // The same for a text that is none of the study's own. `valider` answers whether the box
    // closes.
    void ouvrirBoite(const BoiteSaisie &boite, std::function<bool(const QString &)> valider);
    bool estEnSaisie() const;

    // Stores what is being typed in place, and ends the grid mode of the steps plan. Any command
    // begins with it; false when the typing has to go on, or when the study was lost with it: it
    // can't close under the dialog of a command.
    bool terminerSaisie();

    // What the status line says when there is nothing else to say.
    void indiquerVue();

Q_SIGNALS:
    // etat(), or what a command's handler says of it, may have changed.
    void etatChange();
    // Something else needs the plans: what lies over them has to go.
    void modesQuittes();

protected:
    void changeEvent(QEvent *evenement) override;
    void closeEvent(QCloseEvent *evenement) override;

private:
    QWidget &cadreFenetre();
    void tournerOnglets(int nPas);
    void suivrePlan(PagePlan *plan);
    // The open box lies on its label, wherever that stands in the picture.
    QRect placeBoite() const;
    void amenerBoite();
    void montrer();
    void appliquerReglages();

    EtudeOuverte m_etude;
    OptionsDessin m_options;
    Commandes m_commandes;
    QTabWidget *m_tabAffichage;
    QStringList m_motifsOnglets;
    PageEtapes *m_etapes;
    PageHypotheses *m_hypotheses;
    EditeurLibelle *m_editeur;
    BoiteSaisie m_boite{}; // what it was opened for
    std::vector<std::shared_ptr<void>> m_equipements;
};
