#include "templates/dlgmodeles.h"

#include "dialogs/champtexte.h"
#include "foundation/icones.h"
#include "foundation/litteraux.h"
#include "foundation/message.h"
#include "foundation/sablier.h"
#include "print/impressiontableau.h"
#include "print/imprimante.h"
#include "study/basemodeles.h"
#include "study/cadre.h"
#include "templates/grilleitems.h"
#include "templates/listemodeles.h"

#include <QApplication>
#include <QBoxLayout>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QToolBar>

dlgModeles::dlgModeles(Connexion &modeles, QWidget *parent)
    : Dialogue(u"dlgModeles"_qs, parent)
    , m_modeles(modeles)
    , m_lu(lireRecueil(modeles))
    , m_brouillon(m_lu)
    , m_cboModeles(creerControle<QComboBox>(u"cboModeles"_qs))
    , m_tabModeles(creerOnglets(u"tabModeles"_qs))
    , m_griItems(creerControle<GrilleItems>(u"griItems"_qs, m_lu.generique))
    , m_ediDescription(new ChampTexte(u"ediDescription"_qs)) {
    setWindowTitle(u"Gestion des modèles..."_qs);
    preparerListe();
    preparerOnglets();
    enregistrerPar([this] { return enregistrer(); });
    auto *tete = new QHBoxLayout;
    tete->addWidget(m_cboModeles, 1);
    tete->addWidget(creerOutils());
    m_contenu->addLayout(tete);
    m_contenu->addWidget(m_tabModeles, 1);
    resize(640, 560);

    montrer(m_brouillon.modeles.isEmpty() ? -1 : 0);
    m_btnOk->setEnabled(false);
    m_griItems->setFocus();
}

// What is typed in the list renames the template that is shown. It never adds or chooses one.
void dlgModeles::preparerListe() {
    permettreFrappe(*m_cboModeles);
    QLineEdit *boite = m_cboModeles->lineEdit();
    limiterLigne(*boite);
    disconnect(boite, &QLineEdit::editingFinished, m_cboModeles, nullptr);

    connect(m_cboModeles, &QComboBox::currentIndexChanged, this, &dlgModeles::choisir);
    connect(m_cboModeles, &QComboBox::activated, this, &dlgModeles::prendreLibelle); // the same one
    connect(boite, &QLineEdit::textEdited, this, [this](const QString &strTexte) {
        m_strLibelleTape = strTexte;
        changer();
    });
    connect(boite, &QLineEdit::returnPressed, this, [this] {
        if (prendreLibelle())
            m_tabModeles->currentWidget()->setFocus();
    });
    // Not for the buttons: "OK" takes the label itself, and "Annuler" asks for none.
    connect(qApp, &QApplication::focusChanged, m_cboModeles, [this](QWidget *, QWidget *nouveau) {
        if (m_strLibelleTape && m_tabModeles->isAncestorOf(nouveau))
            QMetaObject::invokeMethod(this, &dlgModeles::prendreLibelle, Qt::QueuedConnection);
    });
}

QToolBar *dlgModeles::creerOutils() {
    auto *tobOutils = creerControle<QToolBar>(u"tobOutils"_qs);
    const auto ajouter = [&](const QString &strCle, const QString &strImage,
                             const QString &strInfoBulle, void (dlgModeles::*operation)()) {
        QAction *action = ajouterBouton(tobOutils, strCle, strImage, strInfoBulle);
        connect(action, &QAction::triggered, this, [this, operation] {
            if (prendreSaisies())
                (this->*operation)();
        });
        return action;
    };
    ajouter(u"Creer"_qs, u"Nouveau"_qs, u"Créer un modèle"_qs, &dlgModeles::Creer);
    m_outilsDuModele = {ajouter(u"Detruire"_qs, u"Detruire"_qs,
                                u"Détruire le modèle sélectionné"_qs, &dlgModeles::Detruire),
                        ajouter(u"Dupliquer"_qs, u"Copier"_qs,
                                u"Dupliquer le modèle sélectionné"_qs, &dlgModeles::Dupliquer)};
    ajouter(u"Imprimer"_qs, u"Imprimer"_qs, u"Imprimer tous les modèles"_qs, &dlgModeles::Imprimer);
    return tobOutils;
}

void dlgModeles::preparerOnglets() {
    ajouterPage(m_tabModeles, u"Items"_qs, u"cadItems"_qs, m_griItems)->addWidget(m_griItems);
    ajouterPage(m_tabModeles, u"Description"_qs, u"cadDescription"_qs, m_ediDescription)
        ->addWidget(m_ediDescription);
    connect(m_griItems, &GrilleItems::saisieCommencee, this, &dlgModeles::changer);
    connect(m_griItems, &GrilleItems::traduit, this, [this](int item, const QString &strTexte) {
        courant().traductions.definir(item, strTexte);
        changer();
    });
    connect(m_ediDescription, &ChampTexte::textChanged, this, [this] {
        courant().strDescription = m_ediDescription->texte();
        changer();
    });
}

void dlgModeles::Creer() {
    signalerNonTraduit();
    m_brouillon.creer();
    montrer(int(m_brouillon.modeles.size()) - 1);
    changer();
}

void dlgModeles::Dupliquer() {
    signalerNonTraduit();
    m_brouillon.dupliquer(m_nCourant);
    montrer(int(m_brouillon.modeles.size()) - 1);
    changer();
}

void dlgModeles::Detruire() {
    if (MSG_Afficher(
            u"Etes-vous sûr(e) de vouloir détruire le modèle [%1] ?"_qs.arg(courant().strLibelle),
            Boutons::QuestionNon, u"Detruire"_qs) != Reponse::Oui)
        return;
    m_brouillon.modeles.removeAt(m_nCourant);
    montrer(m_brouillon.modeles.isEmpty() ? -1 : 0);
    changer();
}

// The draft as it stands, on the system's default printer.
void dlgModeles::Imprimer() {
    tenter([&] {
        const Sablier sablier;
        const QString strTitre = u"Liste des modèles et des items"_qs;
        Imprimante imprimante(QPageLayout::Portrait);
        imprimerTableau(imprimante, strTitre, {.bDate = true, .lignes = {strTitre}},
                        tableauModeles(m_brouillon));
    });
}

void dlgModeles::choisir(int nModele) {
    if (!prendreSaisies())
        return;
    signalerNonTraduit();
    montrer(nModele);
}

bool dlgModeles::prendreLibelle() {
    if (!m_strLibelleTape)
        return true;
    const QString strLibelle = texteStocke(*std::exchange(m_strLibelleTape, std::nullopt));
    const QString strRefus = strLibelle == courant().strLibelle
                                 ? QString()
                                 : m_brouillon.refusLibelle(m_nCourant, strLibelle);
    if (strRefus.isEmpty()) {
        courant().strLibelle = strLibelle;
        m_cboModeles->setItemText(m_nCourant, strLibelle);
        return true;
    }
    MSG_Afficher(strRefus, Boutons::Exclamation, u"cboModeles_Validate"_qs);
    montrer(m_nCourant);
    m_cboModeles->setFocus();
    m_cboModeles->lineEdit()->selectAll();
    return false;
}

bool dlgModeles::prendreSaisies() {
    m_griItems->terminerSaisie();
    return prendreLibelle();
}

void dlgModeles::signalerNonTraduit() {
    if (m_nCourant >= 0 && !courant().estTraduit())
        MSG_Afficher(
            u"Au moins un item du modèle [%1] n'est pas traduit."_qs.arg(courant().strLibelle),
            Boutons::Information, u"cboModeles_Click"_qs);
}

void dlgModeles::montrer(int nModele) {
    m_nCourant = nModele;
    const QSignalBlocker silence(m_cboModeles);
    m_cboModeles->clear();
    m_cboModeles->addItems(m_brouillon.libelles());
    m_cboModeles->setCurrentIndex(nModele);
    const FicheModele fiche = m_brouillon.modeles.value(nModele);
    m_griItems->montrer(fiche.traductions);
    m_ediDescription->definirTexte(fiche.strDescription);

    m_cboModeles->setEnabled(nModele >= 0);
    m_tabModeles->setEnabled(nModele >= 0);
    for (QAction *outil : std::as_const(m_outilsDuModele))
        outil->setEnabled(nModele >= 0);
}

void dlgModeles::changer() {
    m_btnOk->setEnabled(true);
}

bool dlgModeles::enregistrer() {
    QStringList gardes;
    const auto ecrire = [&] {
        const Sablier sablier;
        gardes = enregistrerRecueil(m_modeles, m_lu, m_brouillon, m_autres);
    };
    if (!prendreSaisies() || !tenter(ecrire))
        return false;
    if (!gardes.isEmpty())
        MSG_Afficher(u"Varek n'a pas détruit [%1], où un autre utilisateur a fait entre-temps des "
                     "modifications."_qs.arg(gardes.join(u"], ["_qs)),
                     Boutons::Exclamation, u"btnOk_Click"_qs);
    signalerNonTraduit();
    return true;
}

// Enter and Escape end the typing of a text: one too many must not end an hour's work.
void dlgModeles::keyPressEvent(QKeyEvent *evenement) {
    if (!m_btnOk->isEnabled())
        Dialogue::keyPressEvent(evenement);
}

void GererModeles(Cadre &cadre, QWidget *parent) {
    if (dlgModeles(cadre.exigerModeles(), parent).exec() == QDialog::Accepted)
        Q_EMIT cadre.annonces.modelesChanges();
}
