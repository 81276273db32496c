#include "clipboard/collage.h"
#include "clipboard/pressepapiers.h"
#include "foundation/sablier.h"
#include "plans/steps/collagetableur.h"
#include "plans/steps/commandesetapes.h"
#include "workbench/atelier.h"

#include <QClipboard>
#include <QMimeData>

namespace {

using Collage = std::function<Edition(const FormatInterne &, const RepriseCitations &)>;

bool peutColler(const Atelier &atelier, FormatCopie format) {
    const QMimeData *formes = QGuiApplication::clipboard()->mimeData();
    return atelier.etude().bAdministration() && formes && formes->hasFormat(typeMime(format));
}

FormatInterne lirePressePapiers(FormatCopie format) {
    const Sablier sablier;
    const QMimeData *formes = QGuiApplication::clipboard()->mimeData();
    return lireFormatInterne(formes ? formes->data(typeMime(format)) : QByteArray(), format);
}

// The clipboard may have lost the format since the popup opened: then nothing happens.
void coller(Atelier &atelier, FormatCopie format, const Collage &collage,
            bool bConsolidation = false) {
    if (!peutColler(atelier, format))
        return;
    const FormatInterne copie = lirePressePapiers(format);
    RepriseCitations reprise;
    Edition edition = collage(copie, reprise);
    // In the same transaction: a paste that fails leaves nothing in the case.
    if (const Ecriture ecrirePreuves = edition.ecrire)
        edition.ecrire = [&, ecrirePreuves](Connexion &base, ModeleEtude &modele) {
            reprise = {
                reprendreFiches(base, TypeFiche::Temoin, copie.fiches.temoins, bConsolidation),
                reprendreFiches(base, TypeFiche::Piece, copie.fiches.pieces, bConsolidation)};
            ecrirePreuves(base, modele);
        };
    if (!atelier.etude().executer(edition))
        return;
    AffaireOuverte &affaire = atelier.etude().affaire();
    affaire.annoncer(TypeFiche::Temoin, reprise.temoins.creees);
    affaire.annoncer(TypeFiche::Piece, reprise.pieces.creees);
}

Commandes::Traitement collageEtape(Atelier &atelier, bool bConsolidation) {
    const auto faire = [&atelier, bConsolidation](const Cible &cible) {
        coller(atelier, FormatCopie::Etape,
               std::bind_front(CollerEtape, std::cref(atelier.modele()), cible.place),
               bConsolidation);
    };
    return {faire, [&atelier](const Cible &) { return peutColler(atelier, FormatCopie::Etape); }};
}

Commandes::Traitement collageFils(Atelier &atelier) {
    const auto typeFils = [&atelier](const Cible &cible) {
        return typeSujet(atelier.modele(), cible.sujet) + 1;
    };
    const auto faire = [&atelier, typeFils](const Cible &cible) {
        coller(atelier, formatElement(typeFils(cible)),
               std::bind_front(CollerElement, cible.sujet.nIndElement));
    };
    const auto estPossible = [&atelier, typeFils](const Cible &cible) {
        return cible.sujet.nIndElement && typeFils(cible) <= TypeElement::Contre &&
               peutColler(atelier, formatElement(typeFils(cible)));
    };
    return {faire, estPossible};
}

Commandes::Traitement association(Atelier &atelier, FormatCopie format) {
    const auto faire = [&atelier, format](const Cible &cible) {
        coller(atelier, format, std::bind_front(associerFiches, cible.sujet));
    };
    return {faire, [&atelier, format](const Cible &) { return peutColler(atelier, format); }};
}

QList<EtapeCollee> lireCellules(const Atelier &atelier, Case place) {
    if (!atelier.etude().bAdministration() || !estDansGrille(atelier.modele().geometrie, place))
        return {};
    return lireSelectionTableur(atelier.modele(), QGuiApplication::clipboard()->text(), place);
}

// Each step is an edit of its own and shows at once; those before a failure stay.
void CollerEtapeExcel(Atelier &atelier, Case place) {
    const ModeleEtude &modele = atelier.modele();
    const QList<EtapeCollee> etapes = lireCellules(atelier, place);
    if (etapes.isEmpty() || MSG_Afficher(questionCollageTableur(modele.Chaines, int(etapes.size())),
                                         Boutons::OuiNon, u"CollerEtapeExcel"_qs) != Reponse::Oui)
        return;
    const Sablier sablier;
    for (const EtapeCollee &etape : etapes) {
        if (!atelier.etude().executer(CreerEtape(modele, etape.place, etape.strLibelle)))
            return;
        atelier.planEtapes()->image()->repaint();
    }
}

Commandes::Traitement collageTableur(Atelier &atelier) {
    const auto libelle = [&atelier](const Cible &cible) {
        if (!estDansGrille(atelier.modele().geometrie, cible.place))
            return QString();
        return libelleCollageTableur(atelier.modele().Chaines,
                                     int(lireCellules(atelier, cible.place).size()));
    };
    return {[&](const Cible &cible) { CollerEtapeExcel(atelier, cible.place); },
            [&](const Cible &cible) { return !lireCellules(atelier, cible.place).isEmpty(); },
            libelle};
}

} // namespace

void brancherColler(Atelier &atelier) {
    Commandes &c = atelier.commandes();
    c.brancher(Commande::CollerEtape, collageEtape(atelier, false));
    c.brancher(Commande::CollerEtapeConsolidee, collageEtape(atelier, true));
    c.brancher(Commande::CollerTableur, collageTableur(atelier));
    c.brancher(Commande::CollerFils, collageFils(atelier));
    c.brancher(Commande::AssocierTemoins, association(atelier, FormatCopie::TemoinsElement));
    c.brancher(Commande::AssocierPieces, association(atelier, FormatCopie::PiecesElement));
}
