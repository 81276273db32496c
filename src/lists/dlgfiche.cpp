#include "lists/dlgfiche.h"

#include "casefile/tablesfiches.h"
#include "dialogs/champtexte.h"
#include "document/affaireouverte.h"
#include "foundation/litteraux.h"
#include "foundation/message.h"
#include "lists/choixfiche.h"
#include "lists/grillefichiers.h"

#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>

dlgFiche::dlgFiche(AffaireOuverte &affaire, const Vocabulaire &Chaines, DemandeFiche demande,
                   const Enregistrer &enregistrer, QWidget *parent)
    : DialogueSaisie(u"dlg"_qs + nomFiche(demande.type),
                     demande.type == TypeFiche::Acteur ? u"tabEtape"_qs
                                                       : u"tab"_qs + nomFiche(demande.type),
                     parent)
    , m_affaire(affaire)
    , m_Chaines(Chaines)
    , m_demande(std::move(demande)) {
    setWindowTitle(m_demande.mode == DemandeFiche::Association
                       ? composer(u"Association d'%1", Chaines, {mot(Tournure::Un)})
                       : titreSaisie(Chaines, conceptFiche(m_demande.type),
                                     m_demande.mode == DemandeFiche::Modification));
    if (m_demande.mode == DemandeFiche::Modification)
        m_lue = lireFiche(affaire.connexion(), m_demande.type, m_demande.objet);

    ajouterLibelle();
    ajouterCommentaire({});
    m_textes.emplaceBack(&Fiche::strCommentaire, m_ediCommentaire);
    if (m_demande.type != TypeFiche::Acteur)
        ajouterFichiers();
    if (m_demande.type == TypeFiche::Temoin)
        ajouterCoordonnees();
    if (m_demande.type == TypeFiche::Piece)
        ajouterLocalisation();
    montrer(m_lue);
    revenirAuLibelle();
    enregistrerPar([this, enregistrer] { return enregistrer(m_lue, saisie()); });
}

void dlgFiche::ajouterLibelle() {
    m_cadDescription->addWidget(new QLabel(u"Libellé :"_qs));
    QLineEdit *ligne = nullptr;
    if (m_demande.mode == DemandeFiche::Association) {
        m_cboLibelle = creerControle<ChoixFiche>(u"cboLibelle"_qs, lireOffertes());
        m_cadDescription->addWidget(m_cboLibelle);
        connect(m_cboLibelle, &ChoixFiche::choixChange, this, &dlgFiche::suivreChoix);
        ligne = m_cboLibelle->lineEdit();
    } else {
        ligne = creerControle<QLineEdit>(u"ediLibelle"_qs);
        definirLigne(*ligne, m_lue.strLibelle);
        m_cadDescription->addWidget(ligne);
    }
    m_ediLibelle = ligne;
    connect(ligne, &QLineEdit::textChanged, this, &dlgFiche::changer);
}

// The entries that can be chosen.
QList<tObjetAffaire> dlgFiche::lireOffertes() const {
    QList<tObjetAffaire> objets;
    for (const Fiche &fiche : lireFiches(m_affaire.connexion(), m_demande.type)) {
        if (!m_demande.exclus.contains(fiche.lId))
            objets.append(fiche.objet());
    }
    return objets;
}

void dlgFiche::ajouterFichiers() {
    m_fichiers = new GrilleFichiers(m_affaire.strPathBase());
    ajouterPage(m_onglets, u"Fichiers associés"_qs, u"cadFichiers"_qs, m_fichiers)
        ->addWidget(m_fichiers);
    connect(m_fichiers, &GrilleFichiers::changee, this, &dlgFiche::changer);
}

void dlgFiche::ajouterCoordonnees() {
    auto *champs = new QFormLayout;
    ajouterOnglet(u"Coordonnées"_qs, u"cadCoordonnees"_qs)->addLayout(champs);
    auto *ediAdresse = new ChampTexte(u"ediAdresse"_qs);
    champs->addRow(creerControle<QLabel>(u"staAdresse"_qs, u"Adresse :"_qs), ediAdresse);
    m_textes.emplaceBack(&Fiche::strAdresse, ediAdresse);
    connect(ediAdresse, &QPlainTextEdit::textChanged, this, &dlgFiche::changer);

    const auto ajouter = [&](const QString &strNom, const QString &strTitre,
                             QString Fiche::*membre) {
        auto *ligne = creerControle<QLineEdit>(u"edi"_qs + strNom);
        champs->addRow(creerControle<QLabel>(u"sta"_qs + strNom, strTitre), ligne);
        lier(membre, ligne);
    };
    ajouter(u"Telephone1"_qs, u"Téléphone (1) :"_qs, &Fiche::strTelephone1);
    ajouter(u"Telephone2"_qs, u"Téléphone (2) :"_qs, &Fiche::strTelephone2);
    ajouter(u"Fax"_qs, u"Fax :"_qs, &Fiche::strFax);
    ajouter(u"EMail"_qs, u"E. Mail :"_qs, &Fiche::strEMail);
}

// Each box offers what other exhibits have there.
void dlgFiche::ajouterLocalisation() {
    QVBoxLayout *cadre = ajouterOnglet(u"Localisation"_qs, u"cadLocalisation"_qs);
    const auto ajouter = [&](const QString &strNom, const QString &strTitre,
                             QString Fiche::*membre) {
        auto *liste = creerControle<QComboBox>(u"cbo"_qs + strNom);
        preparerListe(*liste, lireValeursFiches(m_affaire.connexion(), m_demande.type, membre));
        cadre->addWidget(creerControle<QLabel>(u"sta"_qs + strNom, strTitre));
        cadre->addWidget(liste);
        lier(membre, liste->lineEdit());
    };
    ajouter(u"Dossier"_qs, u"Dossier :"_qs, &Fiche::strDossier);
    ajouter(u"Localisation"_qs, u"Localisation physique :"_qs, &Fiche::strLocalisation);
    cadre->addStretch();
}

void dlgFiche::lier(QString Fiche::*membre, QLineEdit *ligne) {
    m_lignes.emplaceBack(membre, ligne);
    connect(ligne, &QLineEdit::textChanged, this, &dlgFiche::changer);
}

// All but the label.
void dlgFiche::montrer(const Fiche &fiche) {
    for (const auto &[membre, ligne] : std::as_const(m_lignes))
        definirLigne(*ligne, fiche.*membre);
    for (const auto &[membre, champ] : std::as_const(m_textes))
        champ->definirTexte(fiche.*membre);
    if (m_fichiers)
        m_fichiers->definirFichiers(fiche.fichiers);
}

QString dlgFiche::libelle() const {
    return texteStocke(static_cast<QLineEdit *>(m_ediLibelle)->text());
}

Fiche dlgFiche::saisie() const {
    Fiche fiche = m_lue; // with what this dialog doesn't show
    // An entry that was chosen keeps its own spelling.
    if (!m_cboLibelle || !m_lue.lId)
        fiche.strLibelle = libelle();
    for (const auto &[membre, ligne] : m_lignes)
        fiche.*membre = texteStocke(ligne->text());
    for (const auto &[membre, champ] : m_textes)
        fiche.*membre = champ->texte();
    if (m_fichiers)
        fiche.fichiers = m_fichiers->fichiers();
    return fiche;
}

// A new name may pass through an existing one while it is typed, and must take nothing from it.
void dlgFiche::suivreChoix() {
    if (!m_lue.lId)
        m_aPart = saisie();
    m_lue = {};
    m_bIllisible = false;
    try {
        if (const auto choix = m_cboLibelle->choix())
            m_lue = lireFiche(m_affaire.connexion(), m_demande.type, *choix);
    } catch (const Erreur &erreur) {
        m_bIllisible = true;
        // Once the box is done with its key.
        QMetaObject::invokeMethod(
            this, [erreur] { MSG_Afficher(erreur); }, Qt::QueuedConnection);
    }
    montrer(m_lue.lId ? m_lue : m_aPart);
    // Placing an actor on a lane doesn't change him.
    m_ediCommentaire->setReadOnly(m_lue.lId && m_demande.type == TypeFiche::Acteur);
    changer();
}

bool dlgFiche::estComplet() const {
    return !libelle().isEmpty() && !m_bIllisible;
}

// Whether another one bears the label. The lists then show him too, whoever has entered him.
bool dlgFiche::chercherDoublon() const {
    const QString strLibelle = saisie().strLibelle;
    if (STR_MemeLibelle(strLibelle, m_lue.strLibelle) ||
        !rechercherFicheLibelle(m_affaire.connexion(), m_demande.type, strLibelle, m_lue.lId))
        return false;
    m_affaire.relire();
    return true;
}

// Empty where the user may decide to have namesakes. In association the label names an entry that
// isn't offered.
QString dlgFiche::refusDoublon() const {
    if (m_demande.type == TypeFiche::Acteur)
        return composer(u"Le libellé existe déjà pour %1.", m_Chaines, {mot(Tournure::Un)});
    if (m_cboLibelle)
        return composer(u"Vous ne pouvez pas choisir %1.", m_Chaines, {mot(Tournure::Ce)});
    return {};
}

QString dlgFiche::questionDoublon() const {
    if (!refusDoublon().isEmpty() || !chercherDoublon())
        return {};
    return questionHomonyme(m_Chaines, conceptFiche(m_demande.type), m_lue.lId);
}

QString dlgFiche::mot(Tournure tournure) const {
    return m_Chaines.mot(conceptFiche(m_demande.type), tournure);
}

// In association: whether the entry that bears the label can be chosen after all, as somebody else
// has only just stored it. The dialog then shows it.
bool dlgFiche::retrouver() {
    if (m_cboLibelle)
        m_cboLibelle->proposer(lireOffertes());
    return m_cboLibelle && m_lue.lId;
}

void dlgFiche::accept() {
    if (m_fichiers && !m_fichiers->conclureSaisie())
        return;
    const QString strProcedure = u"btnOk_Click "_qs + objectName();
    const auto confirmer = [&] {
        if (refusDoublon().isEmpty() || !chercherDoublon())
            return DialogueSaisie::accept();
        if (retrouver()) {
            MSG_Afficher(
                composer(u"Le libellé existe déjà pour %1, qu'un autre utilisateur vient "
                         "d'enregistrer. Voici sa fiche : choisissez de nouveau OK pour la "
                         "prendre, ou changez le libellé pour revenir à votre saisie.",
                         m_Chaines, {mot(Tournure::Un)}),
                Boutons::Information, strProcedure);
        } else {
            MSG_Afficher(refusDoublon(), Boutons::Exclamation, strProcedure);
            revenirAuLibelle();
        }
    };
    tenter(confirmer, strProcedure);
}
