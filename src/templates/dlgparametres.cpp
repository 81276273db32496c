#include "templates/dlgparametres.h"

#include "foundation/reglages.h"
#include "plans/steps/recherches.h"
#include "templates/apercuelement.h"
#include "templates/choixcouleur.h"
#include "templates/proprietes.h"
#include "workbench/atelier.h"

#include <QCheckBox>
#include <QFileInfo>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QSlider>
#include <QSpinBox>
#include <QTabWidget>

namespace {

// A value that the file holds beyond the range stays within reach.
QSlider *creerCurseur(const QString &strNom, Qt::Orientation sens, int nMin, int nMax,
                      int nValeur) {
    auto *curseur = creerControle<QSlider>(strNom, sens);
    curseur->setRange(std::min(nMin, nValeur), std::max(nMax, nValeur));
    curseur->setValue(nValeur);
    return curseur;
}

QFormLayout *ajouterLignes(QVBoxLayout *page) {
    auto *lignes = new QFormLayout;
    page->addLayout(lignes);
    page->addStretch();
    return lignes;
}

} // namespace

dlgParametres::dlgParametres(EtudeOuverte &etude, QWidget *parent)
    : DialogueAppliquer(u"dlgParametres"_qs, u"tabParametres"_qs, etude, parent) {
    setWindowTitle(u"Paramètres..."_qs);
    m_onglets->setUsesScrollButtons(false);
    m_onglets->setElideMode(Qt::ElideRight); // the first one is as long as the template makes it
    ajouterElement();
    ajouterFlux();
    ajouterGrille();
    ajouterGeneral();
    const QString infoBulles[] = {u"Apparence des éléments"_qs,
                                  u"Apparence des flux horizontaux et verticaux"_qs,
                                  u"Dimensionnement de la grille"_qs, u"Paramètres généraux"_qs};
    for (int i = 0; i < m_onglets->count(); ++i)
        m_onglets->setTabToolTip(i, infoBulles[i]);
    m_onglets->currentWidget()->setFocus();
}

void dlgParametres::ajouterElement() {
    const ModeleEtude &modele = m_etude.modele();
    QPushButton *btnTous =
        creerAppliquerTous(u"btnAppliquerTousElement"_qs, &dlgParametres::reporterElements,
                           [this](Connexion &connexion, const ModeleEtude &etude) {
                               generaliserElements(connexion, etude, m_etude.cadre().mesure());
                           });
    QLayout *tailles = creerTailles(btnTous);
    m_cbcArgument = creerCouleur(u"cbcArgument"_qs, modele.couleurs.lCouleurArgument, btnTous);
    m_cbcContreArgument =
        creerCouleur(u"cbcContreArgument"_qs, modele.couleurs.lCouleurContre, btnTous);

    QVBoxLayout *page = ajouterPage(
        m_onglets,
        composerMenu(u"[Étape], [hypothèse], [argument] et [contre-argument]", modele.Chaines),
        u"cadElement"_qs, m_sldLargeurElement);
    page->addLayout(tailles);
    QFormLayout *lignes = ajouterLignes(page);
    lignes->addRow(
        creerEtiquette(u"staArgument"_qs, composer(u"Couleur [de l'argument] :", modele.Chaines)),
        m_cbcArgument);
    lignes->addRow(creerEtiquette(u"staContre"_qs,
                                  composer(u"Couleur [du contre-argument] :", modele.Chaines)),
                   m_cbcContreArgument);
    page->addWidget(btnTous, 0, Qt::AlignRight);
}

// The two sliders lie along the box that they size.
QLayout *dlgParametres::creerTailles(QPushButton *btnTous) {
    const GeometrieEtude &g = m_etude.modele().geometrie;
    m_sldLargeurElement =
        creerCurseur(u"sldLargeurElement"_qs, Qt::Horizontal, 50, 250, g.nLargeurElement);
    m_sldLargeurElement->setPageStep(5);
    m_sldLignesElement =
        creerCurseur(u"sldLignesElement"_qs, Qt::Vertical, 1, 5, g.nNbLignesElement);
    m_sldLignesElement->setPageStep(1);
    m_sldLignesElement->setTickPosition(QSlider::TicksRight);
    m_sldLignesElement->setInvertedAppearance(true);
    m_sldLignesElement->setInvertedControls(true);
    auto *picElement = creerControle<ApercuElement>(u"picElement"_qs);
    picElement->setFixedSize(258, 82);
    picElement->montrer(g);
    for (QSlider *curseur : {m_sldLargeurElement, m_sldLignesElement})
        connect(curseur, &QSlider::valueChanged, this, [=, this] {
            picElement->montrer(avecTailles(m_etude.modele().geometrie));
            changer(btnTous);
        });

    auto *tailles = new QGridLayout;
    tailles->addWidget(new QLabel(u"Largeur :"_qs), 0, 2);
    tailles->addWidget(m_sldLargeurElement, 1, 2);
    tailles->addWidget(new QLabel(u"Nombre de lignes :"_qs), 2, 0);
    tailles->addWidget(m_sldLignesElement, 2, 1);
    tailles->addWidget(picElement, 2, 2);
    tailles->setColumnStretch(3, 1);
    return tailles;
}

void dlgParametres::ajouterFlux() {
    const CouleursEtude &couleurs = m_etude.modele().couleurs;
    QPushButton *btnTous = creerAppliquerTous(u"btnAppliquerTousFlux"_qs,
                                              &dlgParametres::reporterFlux, generaliserFlux);
    m_cbcFluxH = creerCouleur(u"cbcFluxH"_qs, couleurs.lCouleurFluxH, btnTous);
    m_cbcFluxV = creerCouleur(u"cbcFluxV"_qs, couleurs.lCouleurFluxV, btnTous);
    QVBoxLayout *page = ajouterPage(m_onglets, u"Flux"_qs, u"cadFlux"_qs, m_cbcFluxH);
    QFormLayout *lignes = ajouterLignes(page);
    lignes->addRow(u"Couleur du flux horizontal :"_qs, m_cbcFluxH);
    lignes->addRow(u"Couleur du flux vertical :"_qs, m_cbcFluxV);
    page->addWidget(btnTous, 0, Qt::AlignRight);
}

void dlgParametres::ajouterGrille() {
    QVBoxLayout *page = ajouterPage(m_onglets, u"Espace 1"_qs, u"cadGrille"_qs);
    QFormLayout *lignes = ajouterLignes(page);
    m_colonnes = ajouterCompteur(lignes, u"Nombre de colonnes :"_qs, u"Colonnes"_qs);
    m_lignes = ajouterCompteur(lignes, u"Nombre de lignes :"_qs, u"Lignes"_qs);
    page->parentWidget()->setFocusProxy(m_colonnes.valeur);
    montrerGrille();
}

void dlgParametres::ajouterGeneral() {
    const auto creerCase = [this](const QString &strNom, const QString &strTexte,
                                  bool Reglages::*bValeur, const ReglageEntier &reglage) {
        return lierOption(creerControle<QCheckBox>(strNom, strTexte), bValeur, reglage);
    };
    const QString strCoordonnees = u"Affichage des coordonnées"_qs;
    QWidget *chkGrille = creerCase(u"chkGrille"_qs, u"Affichage de la grille"_qs,
                                   &Reglages::bPresenceGrille, reglage::PresenceGrille);
    QVBoxLayout *page = ajouterPage(m_onglets, u"Général"_qs, u"cadGeneral"_qs, chkGrille);
    page->addWidget(creerGroupe(u"cadPlanEtapes"_qs, u"Espace 1"_qs,
                                {chkGrille, creerCase(u"chkCoordonneesEtapes"_qs, strCoordonnees,
                                                      &Reglages::bPresenceCoordonneesEtapes,
                                                      reglage::PresenceCoordonneesEtapes)}));
    page->addWidget(creerGroupe(
        u"cadPlanHypotheses"_qs, u"Espace 2"_qs,
        {creerCase(u"chkCoordonneesElements"_qs, strCoordonnees,
                   &Reglages::bPresenceCoordonneesElements, reglage::PresenceCoordonneesElements),
         creerCase(u"chkMemorisation"_qs,
                   u"Mémorisation de l'architecture des arborescences\n"
                   "lors des phases de repliement et de déploiement"_qs,
                   &Reglages::bMemorisationArchitecture, reglage::MemorisationArchitecture)}));

    QAbstractButton *optSysteme =
        lierOption(creerControle<QRadioButton>(u"optFond_0"_qs, u"Système"_qs),
                   &Reglages::bCouleurFondSysteme, reglage::CouleurFondSysteme);
    auto *optBlanc = creerControle<QRadioButton>(u"optFond_1"_qs, u"Blanc"_qs);
    optBlanc->setChecked(!optSysteme->isChecked());
    page->addWidget(creerGroupe(u"cadFond"_qs, u"Couleur du fond de l'espace de travail"_qs,
                                {optSysteme, optBlanc}));
    page->addStretch();
}

QPushButton *dlgParametres::creerAppliquerTous(const QString &strNom, Reporter reporter,
                                               const Ecriture &generaliser) {
    auto *bouton = creerControle<QPushButton>(strNom, u"&Appliquer à tous..."_qs);
    bouton->setToolTip(u"Appliquer à l'ensemble des logigrammes de la base"_qs);
    connect(bouton, &QPushButton::clicked, this, [=, this] {
        m_onglets->currentWidget()->setFocus();
        bouton->setEnabled(!appliquerATous(std::bind_front(reporter, this), generaliser));
    });
    return bouton;
}

ChoixCouleur *dlgParametres::creerCouleur(const QString &strNom, int lCouleur,
                                          QPushButton *btnTous) {
    auto *choix = new ChoixCouleur(strNom, lCouleur);
    connect(choix, &ChoixCouleur::change, this, [this, btnTous] { changer(btnTous); });
    return choix;
}

dlgParametres::Compteur dlgParametres::ajouterCompteur(QFormLayout *page, const QString &strTitre,
                                                       const QString &strNom) {
    const Compteur compteur{creerControle<QSpinBox>(u"ud"_qs + strNom),
                            creerEtiquette(u"staMinMax"_qs + strNom)};
    compteur.valeur->setAlignment(Qt::AlignCenter);
    compteur.valeur->setCorrectionMode(QSpinBox::CorrectToNearestValue);
    connect(compteur.valeur, &QSpinBox::valueChanged, this, [this] { changer(); });
    auto *ligne = new QHBoxLayout;
    ligne->addWidget(compteur.valeur);
    ligne->addWidget(compteur.limites, 1);
    page->addRow(strTitre, ligne);
    return compteur;
}

QAbstractButton *dlgParametres::lierOption(QAbstractButton *bouton, bool Reglages::*bValeur,
                                           const ReglageEntier &reglage) {
    m_options.append({bouton, bValeur, &reglage});
    bouton->setChecked(m_etude.cadre().reglages().*bValeur);
    connect(bouton, &QAbstractButton::toggled, this, [this] {
        m_bOptionsModifiees = true;
        changer();
    });
    return bouton;
}

// A label may reach beyond the grid already; that doesn't oblige the grid to grow.
void dlgParametres::montrerGrille() {
    const auto montrer = [](const Compteur &compteur, int nValeur, int nOccupees, int nMax) {
        const QSignalBlocker silence(compteur.valeur);
        compteur.valeur->setRange(std::min(nOccupees, nValeur), nMax);
        compteur.valeur->setValue(nValeur);
        compteur.limites->setText(
            u"(%1<= Nombre <= %2)"_qs.arg(compteur.valeur->minimum()).arg(nMax));
    };
    const GeometrieEtude &g = m_etude.modele().geometrie;
    const Case fin = GEE_RechercherMinLigneColonne(m_etude.modele());
    montrer(m_lignes, g.nNbLignes, fin.nLigne, GeometrieEtude::nNbLignesMax);
    montrer(m_colonnes, g.nNbColonnes, fin.nColonne, GeometrieEtude::nNbColonnesMax);
}

void dlgParametres::changer(QPushButton *btnTous) {
    proposer(true);
    if (btnTous)
        btnTous->setEnabled(true);
}

GeometrieEtude dlgParametres::avecTailles(GeometrieEtude geometrie) const {
    geometrie.nLargeurElement = m_sldLargeurElement->value();
    geometrie.nNbLignesElement = m_sldLignesElement->value();
    geometrie.calculer(geometrie.nHauteurLibelle);
    return geometrie;
}

void dlgParametres::reporterElements(ModeleEtude &modele) const {
    modele.geometrie = avecTailles(modele.geometrie);
    modele.couleurs.lCouleurArgument = m_cbcArgument->couleur();
    modele.couleurs.lCouleurContre = m_cbcContreArgument->couleur();
}

void dlgParametres::reporterFlux(ModeleEtude &modele) const {
    modele.couleurs.lCouleurFluxH = m_cbcFluxH->couleur();
    modele.couleurs.lCouleurFluxV = m_cbcFluxV->couleur();
}

bool dlgParametres::appliquer() {
    for (const Compteur &compteur : {m_lignes, m_colonnes})
        compteur.valeur->interpretText();
    const Edition edition = Edition::de([this](ModeleEtude &modele) {
        modele.geometrie.nNbLignes = m_lignes.valeur->value();
        modele.geometrie.nNbColonnes = m_colonnes.valeur->value();
        reporterElements(modele);
        reporterFlux(modele);
    });
    if (!m_etude.executer(edition))
        return false;
    montrerGrille();
    return !m_bOptionsModifiees || appliquerOptions();
}

// They hold for this run even when they can't be written.
bool dlgParametres::appliquerOptions() {
    Cadre &cadre = m_etude.cadre();
    for (const Option &option : std::as_const(m_options))
        cadre.reglages().*option.bValeur = option.bouton->isChecked();
    Q_EMIT cadre.annonces.reglagesChanges();
    const auto retenir = [this] {
        for (const Option &option : std::as_const(m_options))
            SYS_EcrireLongRegistration(*option.reglage, option.bouton->isChecked());
    };
    if (!tenter(retenir))
        return false;
    m_bOptionsModifiees = false;
    return true;
}

bool dlgParametres::appliquerATous(const Planification &reporter, const Ecriture &generaliser) {
    const QString strQuestion =
        u"Etes-vous sûr(e) de vouloir appliquer tous ces paramètres à l'ensemble "
        "des études de la base [%1] ?"_qs.arg(QFileInfo(m_etude.connexion()->chemin()).fileName());
    if (!m_etude.executer(Edition::de(reporter, generaliser).avecQuestion(strQuestion)))
        return false;
    Q_EMIT m_etude.affaire().etudesChangees(reporter);
    return true;
}

void brancherParametres(Atelier &atelier) {
    atelier.commandes().brancher(Commande::Parametres,
                                 [&atelier] { dlgParametres(atelier.etude(), &atelier).exec(); });
}
