#include "clipboard/collage.h"
#include "clipboard/contenucopie.h"
#include "clipboard/pressepapiers.h"
#include "foundation/sablier.h"
#include "plans/steps/collagetableur.h"
#include "plans/steps/commandesetapes.h"
#include "workbench/atelier.h"

#include <QClipboard>
#include <QMimeData>
#include <QTimer>

namespace {

using Collage = std::function<Edition(const FormatInterne &, const Reprendre &)>;

// What the clipboard offers. All the entries of a popup want to know at once, and it is asked only
// once: a program that has hung lets each question wait for seconds.
class Offre : public QObject {
public:
    static Offre &actuelle() {
        static auto *offre = new Offre(QGuiApplication::clipboard());
        return *offre;
    }

    const QStringList &formats() {
        if (!m_validite.isActive()) {
            const QMimeData *formes = m_pressePapiers->mimeData();
            m_formats = formes ? formes->formats() : QStringList();
            m_strTexte.reset();
            m_validite.start(0);
        }
        return m_formats;
    }
    const QString &texte() {
        const bool bVide = formats().isEmpty();
        if (!m_strTexte)
            m_strTexte = bVide ? QString() : m_pressePapiers->text();
        return *m_strTexte;
    }

private:
    explicit Offre(QClipboard *pressePapiers)
        : QObject(pressePapiers), m_pressePapiers(pressePapiers) {
        m_validite.setSingleShot(true);
        connect(pressePapiers, &QClipboard::dataChanged, &m_validite, &QTimer::stop);
    }

    QClipboard *m_pressePapiers;
    QTimer m_validite; // ends when the program next waits for the user
    QStringList m_formats;
    std::optional<QString> m_strTexte;
};

bool peutColler(const Atelier &atelier, FormatCopie format) {
    return atelier.etude().bAdministration() &&
           Offre::actuelle().formats().contains(typeMime(format));
}

FormatInterne lirePressePapiers(FormatCopie format) {
    const Sablier sablier;
    const QMimeData *formes = QGuiApplication::clipboard()->mimeData();
    return lireFormatInterne(formes ? formes->data(typeMime(format)) : QByteArray(), format);
}

// Seen only while this program holds the clipboard; elsewhere the copy is that of any case.
bool vientDe(const Connexion &affaire) {
    const auto *copie =
        qobject_cast<const ContenuCopie *>(QGuiApplication::clipboard()->mimeData());
    return copie && copie->strAffaire == affaire.chemin();
}

// The clipboard may have lost the format since the popup opened: then nothing happens.
void coller(Atelier &atelier, FormatCopie format, const Collage &collage,
            bool bConsolidation = false) {
    if (!peutColler(atelier, format))
        return;
    const FormatInterne copie = lirePressePapiers(format);
    const OptionsReprise options{.bMemeAffaire = vientDe(*atelier.etude().connexion()),
                                 .bConsolidation = bConsolidation};
    RepriseCitations reprise;
    const auto reprendre = [&](Connexion &base) {
        return reprise = {reprendreFiches(base, TypeFiche::Temoin, copie.fiches.temoins, options),
                          reprendreFiches(base, TypeFiche::Piece, copie.fiches.pieces, options)};
    };
    if (!atelier.etude().executer(collage(copie, reprendre)))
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
    return lireSelectionTableur(atelier.modele(), Offre::actuelle().texte(), place);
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
        if (!atelier.etude().executer(ajouterEtape(modele, etape.place, etape.strLibelle)))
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
