#include "frame/dlgnouveau.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/icones.h"
#include "foundation/litteraux.h"
#include "foundation/message.h"
#include "frame/choixbase.h"
#include "frame/grilleetudes.h"
#include "study/etudes.h"

#include <QComboBox>
#include <QFileInfo>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

// The label and the template, which stand between the case file and its studies.
static QWidget *creerIdentification(QLineEdit *ediLibelle, QComboBox *cboModeles) {
    auto *identification = new QWidget;
    auto *disposition = new QVBoxLayout(identification);
    disposition->setContentsMargins(0, 0, 0, 0);
    const auto ajouter = [&](const QString &strNom, const QString &strTitre, QWidget *champ) {
        auto *titre = creerControle<QLabel>(strNom, strTitre);
        titre->setBuddy(champ);
        disposition->addWidget(titre);
        disposition->addWidget(champ);
    };
    ajouter(u"staTexte_2"_qs, u"Libellé :"_qs, ediLibelle);
    ajouter(u"staTexte_3"_qs, u"Modèle :"_qs, cboModeles);
    return identification;
}

dlgNouveau::dlgNouveau(Mode mode, const QList<tModele> &modeles,
                       const std::optional<tEtudeRecente> &courante, QWidget *parent)
    : Dialogue(u"dlgNouveau"_qs, parent)
    , m_modeles(modeles)
    , m_ediLibelle(creerControle<QLineEdit>(u"ediLibelle"_qs))
    , m_cboModeles(creerControle<QComboBox>(u"cboModeles"_qs))
    , m_choix(new ChoixBase(ChoixBase::ACreer, modeles, courante,
                            creerIdentification(m_ediLibelle, m_cboModeles))) {
    setWindowTitle(mode == Creation ? u"Nouveau..."_qs : u"Dupliquer..."_qs);
    if (mode == Duplication)
        setWindowIcon(icone(u"Enregistrer_sous"_qs));
    limiterLigne(*m_ediLibelle);
    for (const tModele &modele : modeles)
        m_cboModeles->addItem(modele.strLibelleModele);
    m_cboModeles->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);

    QTabWidget *tabNouveau = creerOnglets(u"tabNouveau"_qs);
    tabNouveau->addTab(m_choix, u"Identification"_qs);
    m_contenu->addWidget(tabNouveau);
    ajouterAuPied(m_choix->information());

    const auto saisirLibelle = [this] { m_ediLibelle->setFocus(); };
    connect(m_choix, &ChoixBase::verifie, this, &dlgNouveau::etablirOk);
    connect(m_choix, &ChoixBase::baseChoisie, this, saisirLibelle);
    connect(m_choix->grille(), &GrilleEtudes::cellDoubleClicked, this, saisirLibelle);
    connect(m_ediLibelle, &QLineEdit::textChanged, this, &dlgNouveau::etablirOk);
    if (courante)
        saisirLibelle();
    else
        m_choix->donnerFocusChemin();
    etablirOk();
}

EtudeNouvelle dlgNouveau::etude() const {
    return {m_choix->base(), m_ediLibelle->text().trimmed(),
            m_modeles.at(m_cboModeles->currentIndex())};
}

void dlgNouveau::etablirOk() {
    m_btnOk->setEnabled(m_choix->estValide() && !m_ediLibelle->text().trimmed().isEmpty());
}

void dlgNouveau::accept() {
    if (libelleLibre() && confirmerCreation())
        Dialogue::accept();
}

bool dlgNouveau::libelleLibre() {
    for (const tEtudeRecente &existante : m_choix->grille()->etudes()) {
        if (!STR_MemeLibelle(existante.strLibelleEtude, etude().strLibelleEtude))
            continue;
        MSG_Afficher(strLibelleEtudePris.toString(), Boutons::Exclamation,
                     u"btnOk_Click dlgNouveau"_qs);
        m_btnOk->setEnabled(false);
        m_ediLibelle->selectAll();
        m_ediLibelle->setFocus();
        return false;
    }
    return true;
}

bool dlgNouveau::confirmerCreation() {
    if (QFileInfo::exists(m_choix->base()))
        return true;
    const Reponse reponse = MSG_Afficher(
        u"La base de données [%1] n'existe pas. Souhaitez-vous la créer ?"_qs.arg(m_choix->base()),
        Boutons::QuestionAnnuler, u"btnOk_Click dlgNouveau"_qs);
    if (reponse == Reponse::Non)
        reject();
    else if (reponse == Reponse::Annuler)
        m_choix->donnerFocusChemin();
    return reponse == Reponse::Oui;
}
