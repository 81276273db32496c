#include "proofs/dlgpreuves.h"

#include "casefile/tablesfiches.h"
#include "casefile/tablespreuves.h"
#include "foundation/appuisignores.h"
#include "foundation/controles.h"
#include "foundation/icones.h"
#include "lists/fichiersattaches.h"
#include "lists/saisiesfiches.h"
#include "proofs/dlgcomplement.h"
#include "proofs/retouches.h"
#include "proofs/vuequadrillage.h"
#include "study/enregistrement.h"
#include "workbench/popups.h"

#include <QKeyEvent>
#include <QPushButton>
#include <QToolBar>
#include <QVBoxLayout>

using namespace preuves;

namespace {

struct Bouton {
    Operation operation;
    QStringView strCle, strTexte, strImage;
};
constexpr Bouton boutons[] = {
    {Operation::Creer, u"Creer", u"Créer", u"Creation"},
    {Operation::Modifier, u"Modifier", u"Modifier", u"Modification"},
    {Operation::Detruire, u"Detruire", u"Détacher ou enlever", u"Destruction"},
    {Operation::Consulter, u"Consulter", u"Consulter", u"Consultation"},
    {Operation::Monter, u"Monter", u"Monter", u"Haut"},
    {Operation::Descendre, u"Descendre", u"Descendre", u"Bas"},
};

constexpr int nIndexFichiers = 11; // in the popups of witnesses and exhibits

tObjetAffaire objet(const Citation &citation) {
    return {citation.lId, citation.strLibelle, citation.bFichiers};
}

} // namespace

dlgPreuves::dlgPreuves(Atelier &atelier, Sujet sujet, const QString &strLegende, QWidget *parent)
    : Dialogue(u"dlgPreuves"_qs, parent)
    , m_atelier(atelier)
    , m_sujet(sujet)
    , m_preuves(lirePreuves(*atelier.etude().connexion(), contenu(atelier.modele(), sujet).lId))
    , m_griPreuves(creerControle<VueQuadrillage>(u"griPreuves"_qs)) {
    setWindowTitle(composer(u"[Preuves]...", atelier.modele().Chaines));
    ajouterLegende(u"staElement"_qs, strLegende);
    m_contenu->addWidget(construireOutils());
    m_contenu->addWidget(m_griPreuves, 1);

    connect(m_griPreuves, &VueQuadrillage::activeChangee, this, [this] {
        for (auto [operation, outil] : m_outils.asKeyValueRange())
            outil->setEnabled(estOfferte(operation));
    });
    connect(m_griPreuves, &VueQuadrillage::doubleClic, this, [this] {
        faire(estOfferte(Operation::Modifier) ? Operation::Modifier : Operation::Creer);
    });
    connect(m_griPreuves, &VueQuadrillage::menuDemande, this, &dlgPreuves::ouvrirMenu);
    connect(&atelier.etude(), &EtudeOuverte::abandonnee, this, &dlgPreuves::reject);
    enregistrerPar([this] { return enregistrer(); });

    resize(sizeHint() * 1.2); // four columns of text
    m_btnOk->setEnabled(false);
    montrer({Temoins, 0});

    // Somebody else may have cited the first since, or destroyed the last.
    if (contenu(atelier.modele(), sujet).bPresencePreuves == m_preuves.estVide())
        atelier.etude().affaire().relire();
}

QWidget *dlgPreuves::construireOutils() {
    auto *barre = creerControle<QToolBar>(u"tobOutils"_qs);
    barre->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    for (const Bouton &bouton : boutons) {
        QAction *outil = ajouterBouton(barre, bouton.strCle.toString(), bouton.strImage.toString(),
                                       bouton.strTexte.toString());
        connect(outil, &QAction::triggered, this, [this, &bouton] { faire(bouton.operation); });
        m_outils.insert(bouton.operation, outil);
    }
    ignorerClicsSuivants(barre->widgetForAction(m_outils.value(Operation::Detruire)));
    return barre;
}

void dlgPreuves::montrer(Cellule active) {
    m_griPreuves->montrer(disposer(m_preuves, m_atelier.modele().Chaines), active);
    m_griPreuves->setFocus();
}

bool dlgPreuves::estOfferte(Operation operation) const {
    const Cellule active = m_griPreuves->active();
    return active.nRangee >= 0 && preuves::estOfferte(m_preuves, active, operation);
}

void dlgPreuves::ouvrirMenu(QPoint point) {
    const Cellule cellule = m_griPreuves->active();
    if (cellule.nColonne == FichiersTemoins || cellule.nColonne == FichiersPieces)
        return Consulter(point);

    Menu popup = menuCellule(m_preuves, cellule);
    if (estOfferte(Operation::Consulter))
        ajouterMenuFichiers(popup, nIndexFichiers, lireFichiers(),
                            m_atelier.etude().affaire().strPathBase());
    if (const auto demande = ouvrirPopup(m_atelier, popup, point)) {
        m_griPreuves->activer(demande->cellule);
        faire(demande->operation);
    }
}

void dlgPreuves::Consulter(QPoint point) {
    if (!estOfferte(Operation::Consulter))
        return;
    const auto popup = menuFichiers<Menu>(u"mnuFichiers"_qs, lireFichiers(),
                                          m_atelier.etude().affaire().strPathBase());
    if (!popup.entrees.isEmpty())
        ouvrirPopup(m_atelier, popup, point);
}

// Those of the active witness or exhibit; none, once the user knows, when they can't be read.
QList<CheminFichier> dlgPreuves::lireFichiers() {
    const Place place = situer(m_preuves, m_griPreuves->active());
    return fiches(place).lire(objet(*titulaire(m_preuves, place))).value_or(Fiche()).fichiers;
}

void dlgPreuves::faire(Operation operation) {
    if (!estOfferte(operation))
        return;
    if (const auto active = retoucher(operation, m_griPreuves->active())) {
        m_btnOk->setEnabled(true);
        montrer(*active);
    }
}

std::optional<Cellule> dlgPreuves::retoucher(Operation operation, Cellule cellule) {
    switch (operation) {
    case Operation::Creer:
    case Operation::Modifier:
        return situer(m_preuves, cellule).bComplement()
                   ? saisirComplement(cellule, operation == Operation::Creer)
                   : saisirFiche(cellule, operation == Operation::Creer);
    case Operation::Detruire:
        return enlever(m_preuves, cellule);
    case Operation::Detacher:
        return DetacherPieceTemoin(m_preuves, cellule);
    case Operation::Monter:
        return deplacerComplement(m_preuves, cellule, -1);
    case Operation::Descendre:
        return deplacerComplement(m_preuves, cellule, 1);
    case Operation::Consulter:
        Consulter(QCursor::pos());
    }
    return {};
}

std::optional<Cellule> dlgPreuves::saisirFiche(Cellule cellule, bool bCreation) {
    const Place place = situer(m_preuves, cellule);
    const std::optional<Fiche> fiche =
        bCreation ? fiches(place).associer(dejaCites(m_preuves, cellule))
                  : fiches(place).modifier(objet(*titulaire(m_preuves, place)));
    if (!fiche)
        return {};
    const Citation citation{fiche->lId, fiche->strLibelle, fiche->strCommentaire,
                            !fiche->fichiers.isEmpty()};
    return (bCreation ? citer : reprendreFiche)(m_preuves, cellule, citation);
}

std::optional<Cellule> dlgPreuves::saisirComplement(Cellule cellule, bool bCreation) {
    const Place place = situer(m_preuves, cellule);
    const Citation &citation = *titulaire(m_preuves, place);
    dlgComplement dialogue(m_atelier.modele().Chaines, place.bCoteTemoin(), citation,
                           bCreation ? nullptr : &citation.complements.at(place.nRang), this);
    const Famille famille = place.bCoteTemoin() ? Famille::Temoignage : Famille::Caracteristique;
    Complement complement;
    // "OK" stores its texts at once, and the proofs cite it later.
    const auto ecrire = [&](Connexion &connexion, ModeleEtude &) {
        complement = dialogue.complement();
        complement.lId = ecrireComplement(connexion, famille, complement);
    };
    if (!m_atelier.saisir(dialogue, [&] { return Edition::ecriture(ecrire); }))
        return {};
    return (bCreation ? ajouterComplement : modifierComplement)(m_preuves, cellule, complement);
}

SaisiesFiches dlgPreuves::fiches(const Place &place) {
    return {m_atelier.etude(), place.bCoteTemoin() ? TypeFiche::Temoin : TypeFiche::Piece, this};
}

// Escape closes what opens over the grid: one too many must not throw all edits away.
void dlgPreuves::keyPressEvent(QKeyEvent *evenement) {
    if (!m_btnOk->isEnabled() || !evenement->matches(QKeySequence::Cancel))
        Dialogue::keyPressEvent(evenement);
}

// After an edit that is given up there may be texts that nothing cites: they go.
void dlgPreuves::reject() {
    if (m_btnOk->isEnabled())
        m_atelier.etude().affaire().executer(DetruireTemoignagesCaracteristiquesNonUtilises);
    Dialogue::reject();
}

// What somebody else has destroyed meanwhile leaves the grid, and the user looks at the rest before
// it is stored.
bool dlgPreuves::enregistrer() {
    Preuves restantes = m_preuves;
    const Edition edition = Edition::ecriture([&](Connexion &connexion, ModeleEtude &modele) {
        try {
            remplacerPreuves(connexion, contenu(modele, m_sujet).lId, m_preuves);
        } catch (const ErreurFicheAbsente &) {
            const QStringList absentes = retirerAbsentes(restantes, [&](TypeFiche type, int lId) {
                return !lireFiches(connexion, type, {lId}).isEmpty();
            });
            throw ErreurLigneAbsente(ErreurFicheAbsente(absentes).texte() +
                                         u"\n\nLe reste des preuves est encore là : pour "
                                         "l'enregistrer, choisissez de nouveau OK."_qs,
                                     u"btnOk_Click"_qs);
        }
        DetruireTemoignagesCaracteristiquesNonUtilises(connexion);
        definirContenu(modele, m_sujet,
                       [this](tContenu &c) { c.bPresencePreuves = !m_preuves.estVide(); });
    });
    if (m_atelier.etude().executer(edition))
        return true;
    if (m_preuves != restantes) {
        m_preuves = restantes;
        montrer({Temoins, 0});
    }
    return false;
}
