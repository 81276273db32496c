#include "templates/dlgproprietes.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/litteraux.h"
#include "study/basemodeles.h"
#include "study/etudes.h"
#include "templates/proprietes.h"
#include "workbench/atelier.h"

#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QShortcut>
#include <QTabWidget>
#include <QVBoxLayout>

// A box that can't be typed in has the colour of the window. Its text still scrolls and can be
// copied.
static void permettreSaisie(auto *boite, bool bPermise) {
    boite->setReadOnly(!bPermise);
    QPalette couleurs;
    if (!bPermise)
        couleurs.setBrush(QPalette::Base, couleurs.window());
    boite->setPalette(couleurs);
}

dlgProprietes::dlgProprietes(EtudeOuverte &etude, bool bAccesCommentaire, QWidget *parent)
    : DialogueAppliquer(u"dlgProprietes"_qs, u"tabProprietes"_qs, etude, parent)
    , m_ediLibelle(creerControle<QLineEdit>(u"ediLibelle"_qs, this))
    , m_cboModeles(creerControle<QComboBox>(u"cboModeles"_qs, this))
    , m_commentaire{new ChampTexte(u"ediCommentaire"_qs, 0, this)}
    , m_affaire{new ChampTexte(u"ediAffaire"_qs, 0, this)} {
    setWindowTitle(u"Propriétés..."_qs);
    resize(520, 360);
    ajouterDescription();
    ajouterPage(m_onglets, u"Commentaire"_qs, u"cadCommentaire"_qs, m_commentaire.champ)
        ->addWidget(m_commentaire.champ);
    ajouterAffaire();
    suivre(m_commentaire);
    suivre(m_affaire);
    connect(m_onglets, &QTabWidget::currentChanged, this, &dlgProprietes::montrerPage);
    m_onglets->setCurrentIndex(bAccesCommentaire ? Commentaire : Description);
    m_onglets->currentWidget()->setFocus();
}

void dlgProprietes::ajouterDescription() {
    const ModeleEtude &modele = m_etude.modele();
    definirLigne(*m_ediLibelle, modele.strLibelleEtude);
    m_ediLibelle->selectAll();
    permettreSaisie(m_ediLibelle, m_etude.bAdministration());
    for (const tModele &connu : lireModeles(m_etude.cadre().exigerModeles()))
        m_cboModeles->addItem(connu.strLibelleModele, connu.lIdModele);
    // A colleague's, or destroyed: whoever changes something else leaves it.
    if (m_cboModeles->findData(modele.lIdModele) < 0)
        m_cboModeles->addItem(u"Modèle inconnu"_qs, modele.lIdModele);
    m_cboModeles->setCurrentIndex(m_cboModeles->findData(modele.lIdModele));
    m_cboModeles->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    m_cboModeles->setEnabled(m_etude.bAdministration());
    connect(m_ediLibelle, &QLineEdit::textChanged, this, &dlgProprietes::changer);
    connect(m_cboModeles, &QComboBox::currentIndexChanged, this, &dlgProprietes::changer);

    QVBoxLayout *page =
        ajouterPage(m_onglets, u"Description"_qs, u"cadDescription"_qs, m_ediLibelle);
    page->addWidget(new QLabel(u"Libellé :"_qs));
    page->addWidget(m_ediLibelle);
    page->addWidget(new QLabel(u"Modèle :"_qs));
    page->addWidget(m_cboModeles);
    page->addStretch();
}

void dlgProprietes::ajouterAffaire() {
    auto *staBase = creerControle<QLineEdit>(u"staBase"_qs, m_etude.connexion()->chemin());
    permettreSaisie(staBase, false);

    QVBoxLayout *page = ajouterPage(m_onglets, u"Etude"_qs, u"cadAffaire"_qs, m_affaire.champ);
    page->addWidget(new QLabel(u"Base :"_qs));
    page->addWidget(staBase);
    page->addWidget(new QLabel(u"Description:"_qs));
    page->addWidget(m_affaire.champ, 1);
}

void dlgProprietes::suivre(TexteLong &texte) {
    permettreSaisie(texte.champ, false);
    connect(texte.champ, &ChampTexte::textChanged, this, [this, &texte] {
        texte.bModifie = true;
        changer();
    });
}

void dlgProprietes::montrerPage(int nPage) {
    Connexion &connexion = *m_etude.connexion();
    if (nPage == Commentaire)
        charger(m_commentaire, m_etude.bAdministration(),
                [&] { return lireCommentaireEtude(connexion, m_etude.modele().lIdEtude); });
    else if (nPage == Affaire)
        charger(m_affaire, true, [&] { return lireDescriptionAffaire(connexion); });
}

// A text that couldn't be read can't be typed over. Its tab tries again when it is next shown.
void dlgProprietes::charger(TexteLong &texte, bool bModifiable,
                            const std::function<QString()> &lire) {
    if (texte.bCharge)
        return;
    tenter([&] {
        texte.strLu = lire();
        texte.champ->definirTexte(texte.strLu);
        permettreSaisie(texte.champ, bModifiable);
        texte.bCharge = true;
    });
}

QString dlgProprietes::libelle() const {
    return texteStocke(m_ediLibelle->text());
}

void dlgProprietes::changer() {
    proposer(!libelle().isEmpty());
}

bool dlgProprietes::appliquer() {
    const bool bEnregistre =
        m_etude.bAdministration()
            ? enregistrerEtude()
            : m_etude.affaire().executer([this](Connexion &) { ecrireAffaire(); });
    if (!bEnregistre)
        return false;
    if (m_affaire.bModifie)
        m_affaire.strLu = m_affaire.champ->texte();
    m_commentaire.bModifie = m_affaire.bModifie = false;
    return true;
}

bool dlgProprietes::enregistrerEtude() {
    bool bDoublon = false;
    const Edition edition = Edition::ecriture([&](Connexion &connexion, ModeleEtude &modele) {
        bDoublon = !STR_MemeLibelle(libelle(), modele.strLibelleEtude) &&
                   existeEtude(connexion, libelle());
        if (bDoublon)
            throw Erreur(strLibelleEtudePris.toString(), u"btnAppliquer_Click"_qs);
        modele.strLibelleEtude = libelle();
        appliquerModele(modele, m_etude.cadre().exigerModeles(),
                        m_cboModeles->currentData().toInt());
        if (m_commentaire.bModifie) {
            const QString strCommentaire = m_commentaire.champ->texte();
            ecrireCommentaireEtude(connexion, modele.lIdEtude, strCommentaire);
            modele.bCommentaire = !strCommentaire.isEmpty();
        }
        ecrireAffaire();
    });
    if (m_etude.executer(edition))
        return true;
    if (bDoublon) {
        m_onglets->setCurrentIndex(Description);
        m_ediLibelle->selectAll();
        m_ediLibelle->setFocus();
        proposer(false);
    }
    return false;
}

void dlgProprietes::ecrireAffaire() {
    if (!m_affaire.bModifie)
        return;
    Connexion &connexion = *m_etude.connexion();
    const QString strDescription = m_affaire.champ->texte();
    const bool bRemplace = m_autres.remplace(u"la description de l'affaire"_qs, m_affaire.strLu,
                                             strDescription, lireDescriptionAffaire(connexion));
    m_autres.verifier();
    if (bRemplace)
        ecrireDescriptionAffaire(connexion, strDescription);
}

void brancherProprietes(Atelier &atelier) {
    const auto EtablirProprietes = [&atelier](bool bAccesDirect) {
        dlgProprietes(atelier.etude(), bAccesDirect && atelier.modele().bCommentaire, &atelier)
            .exec();
    };
    atelier.commandes().brancher(Commande::Proprietes, [=] { EtablirProprietes(false); });
    atelier.commandes().brancher(Commande::Commentaire, [=] { EtablirProprietes(true); });

    for (PagePlan *plan :
         std::array<PagePlan *, 2>{atelier.planEtapes(), atelier.planHypotheses()}) {
        auto *raccourci = new QShortcut(plan->image());
        raccourci->setKeys({Qt::ALT | Qt::Key_Return, Qt::ALT | Qt::Key_Enter});
        raccourci->setContext(Qt::WidgetShortcut);
        QObject::connect(raccourci, &QShortcut::activated, &atelier, [=, &atelier] {
            // Not in the middle of a drag, whose release would be lost.
            if (!QApplication::mouseButtons() && atelier.terminerSaisie())
                EtablirProprietes(false);
        });
    }
}
