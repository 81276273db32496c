#include "export/dlgexporter.h"

#include "export/classeur.h"
#include "export/exportplan.h"
#include "foundation/reglages.h"
#include "foundation/sablier.h"
#include "reports/choixdepart.h"
#include "reports/pageetat.h"
#include "workbench/atelier.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QFileInfo>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QTabWidget>

namespace {

void ajouterParametres(QVBoxLayout *page, const QString &strNom,
                       std::initializer_list<QWidget *> options) {
    page->addWidget(creerGroupe(strNom, u"Paramètres"_qs, options));
    page->addStretch();
}

} // namespace

dlgExporter::dlgExporter(Atelier &atelier)
    : DialogueTache(u"dlgExporter"_qs, &atelier)
    , m_modele(atelier.modele())
    , m_options(atelier.options())
    , m_tabExporter(creerOnglets(u"tabExporter"_qs)) {
    const Sablier sablier;
    setWindowTitle(u"Exporter..."_qs);
    m_dossiers.strDernier = m_dossiers.strAffaire = atelier.etude().affaire().strPathBase();
    m_tabExporter->setUsesScrollButtons(false);
    m_tabExporter->setElideMode(Qt::ElideMiddle);
    m_contenu->addWidget(m_tabExporter);
    creerPageEtapes();
    creerPageHypotheses();
    creerPageEtat(atelier);

    connect(m_tabExporter, &QTabWidget::currentChanged, this, &dlgExporter::autoriser);
    autoriser();
    fichier().setFocus();
    resize(sizeHint().expandedTo({680, 520}).boundedTo({1000, 700}));
}

QVBoxLayout *dlgExporter::creerPage(const QString &strNom, const QString &strTitre, int nTexte,
                                    ChoixFichier::Contenu contenu) {
    auto *choix = new ChoixFichier(strNom, nTexte, contenu, m_dossiers);
    connect(choix, &ChoixFichier::change, this, &dlgExporter::autoriser);
    m_fichiers.append(choix);
    QVBoxLayout *page = ajouterPage(m_tabExporter, composerMenu(strTitre, m_modele.Chaines),
                                    u"cad"_qs + strNom, choix);
    page->addWidget(choix);
    return page;
}

void dlgExporter::creerPageEtapes() {
    QVBoxLayout *page = creerPage(u"GraphiqueEtapes"_qs, u"Graphique du plan '[Étapes]'"_qs, 0,
                                  ChoixFichier::Graphique);
    m_chkCouleurEtapes = creerOption(
        u"chkInterpretationCouleurEtapes"_qs,
        composerMenu(u"Avec la couleur des [étapes]", m_modele.Chaines), reglage::CouleurEtapes);
    m_chkCouleurFlux = creerOption(u"chkInterpretationCouleurFlux"_qs,
                                   u"Avec la couleur des flux"_qs, reglage::CouleurFlux);
    ajouterParametres(page, u"cadGraphiqueParametresEtapes"_qs,
                      {m_chkCouleurEtapes, m_chkCouleurFlux});
}

void dlgExporter::creerPageHypotheses() {
    QVBoxLayout *page = creerPage(u"GraphiqueHypotheses"_qs, u"Graphique du plan '[Hypothèses]'"_qs,
                                  2, ChoixFichier::Graphique);
    page->addWidget(creerControle<QLabel>(u"staTexte_3"_qs, u"à partir de :"_qs));
    page->addWidget(m_cboElements = new ChoixDepart(m_modele));
    m_chkCouleurElements =
        creerOption(u"chkInterpretationCouleurElements"_qs, u"Avec la couleur des éléments"_qs,
                    reglage::CouleurElements);
    ajouterParametres(page, u"cadGraphiqueParametresHypotheses"_qs, {m_chkCouleurElements});
}

void dlgExporter::creerPageEtat(const Atelier &atelier) {
    QVBoxLayout *page =
        creerPage(u"Etat"_qs, u"Etat (Microsoft Excel ©)"_qs, 1, ChoixFichier::Classeur);
    page->addWidget(creerControle<QLabel>(u"staTexte_4"_qs, u"Etat :"_qs));
    page->addWidget(m_etat = new PageEtat(atelier.etude()), 1);
    connect(m_etat, &PageEtat::cochesChangees, this, &dlgExporter::autoriser);
}

ChoixFichier &dlgExporter::fichier() const {
    return *m_fichiers.at(m_tabExporter->currentIndex());
}

void dlgExporter::autoriser() {
    m_btnOk->setEnabled(fichier().estRenseigne() &&
                        (m_tabExporter->currentIndex() != Rapport || m_etat->bElementsCoches()));
}

// What can't be remembered is exported all the same.
std::optional<Erreur> dlgExporter::enregistrerOptions() const {
    try {
        SYS_EcrireLongRegistration(reglage::CouleurEtapes, m_chkCouleurEtapes->isChecked());
        SYS_EcrireLongRegistration(reglage::CouleurFlux, m_chkCouleurFlux->isChecked());
        SYS_EcrireLongRegistration(reglage::CouleurElements, m_chkCouleurElements->isChecked());
        m_etat->enregistrerOptions();
        return {};
    } catch (const Erreur &erreur) {
        return erreur;
    }
}

void dlgExporter::refuser() {
    fichier().selectionner();
    m_btnOk->setEnabled(false);
}

void dlgExporter::accept() {
    const std::optional<Erreur> echecOptions = enregistrerOptions();
    QString strChemin;
    if (!tenter([&] { strChemin = fichier().chemin(); }))
        return refuser();
    const Reponse reponse =
        QFileInfo::exists(strChemin)
            ? MSG_Afficher(u"Le fichier [%1] existe. Souhaitez-vous l'écraser?"_qs.arg(strChemin),
                           Boutons::QuestionAnnuler, u"btnOk_Click"_qs)
            : Reponse::Oui;
    if (reponse == Reponse::Oui)
        lancer(strChemin, echecOptions);
    else if (reponse == Reponse::Non)
        reject();
    else
        refuser();
}

// A full disk stops the options and the export alike, and is told once.
void dlgExporter::lancer(const QString &strChemin, const std::optional<Erreur> &echecOptions) {
    if (!accomplir(*m_tabExporter, [&] { return exporter(strChemin); }))
        reject();
    else if (echecOptions)
        MSG_Afficher(*echecOptions);
}

bool dlgExporter::exporter(const QString &strChemin) {
    const auto annule = [this] { return estAnnule(); };
    if (estAnnule())
        return false;
    if (m_tabExporter->currentIndex() == Rapport) {
        const QList<Etat> etats = m_etat->elaborer();
        return ExporterEtat(etats, m_etat->strOrigine(), strChemin, annule);
    }

    OptionsDessin options = m_options;
    options.bCouleurEtapes = m_chkCouleurEtapes->isChecked();
    options.bCouleurFlux = m_chkCouleurFlux->isChecked();
    options.bCouleurElements = m_chkCouleurElements->isChecked();
    const ChoixPlan choix = m_tabExporter->currentIndex() == Etapes
                                ? ChoixPlan{GenrePlan::Etapes}
                                : ChoixPlan{GenrePlan::Hypotheses, m_cboElements->nIndElement()};
    return exporterPlan(m_modele, choix, options, strChemin, annule);
}

void brancherExportation(Atelier &atelier) {
    atelier.commandes().brancher(Commande::Exporter, [&atelier] {
        if (atelier.etude().estActuelle())
            dlgExporter(atelier).exec();
    });
}
