#include "document/affaireouverte.h"

#include "foundation/message.h"
#include "foundation/sablier.h"
#include "study/chargement.h"

#include <QFileInfo>
#include <QHash>

std::shared_ptr<AffaireOuverte>
AffaireOuverte::partager(const std::shared_ptr<Connexion> &connexion, const ListesAffaire &listes) {
    static QHash<QString, std::weak_ptr<AffaireOuverte>> ouvertes;
    auto affaire = ouvertes.value(connexion->chemin()).lock();
    if (!affaire) {
        affaire = std::make_shared<AffaireOuverte>(connexion);
        ouvertes.insert(connexion->chemin(), affaire);
    }
    affaire->remplacer(listes);
    return affaire;
}

AffaireOuverte::AffaireOuverte(std::shared_ptr<Connexion> connexion)
    : m_connexion(std::move(connexion)) {}

QString AffaireOuverte::strPathBase() const {
    return QFileInfo(m_connexion->chemin()).absolutePath();
}

ListeAffaire &AffaireOuverte::liste(TypeFiche type) {
    return type == TypeFiche::Temoin ? temoins : type == TypeFiche::Piece ? pieces : acteurs;
}

bool AffaireOuverte::consulter(const std::function<void()> &lecture) {
    try {
        const Sablier sablier;
        lecture();
        return true;
    } catch (const ErreurLigneAbsente &erreur) {
        signaler(erreur);
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur);
    }
    return false;
}

bool AffaireOuverte::executer(const std::function<void(Connexion &)> &ecrire) {
    return consulter([&] {
        Transaction transaction(*m_connexion);
        ecrire(*m_connexion);
        transaction.valider();
    });
}

void AffaireOuverte::annoncer(TypeFiche type, const QList<tObjetAffaire> &objets) {
    liste(type).inscrire(objets);
}

void AffaireOuverte::annoncerDestruction(TypeFiche type, int lId) {
    liste(type).retirer(lId);
    if (type != TypeFiche::Acteur)
        Q_EMIT preuvesChangees();
}

void AffaireOuverte::relire() {
    remplacer(lireListesAffaire(*m_connexion));
    Q_EMIT preuvesChangees();
}

void AffaireOuverte::signaler(const ErreurLigneAbsente &erreur) {
    try {
        relire();
    } catch (const Erreur &) {
        // One message is enough: the lists stay as they are.
    }
    MSG_Afficher(erreur);
}

void AffaireOuverte::remplacer(const ListesAffaire &listes) {
    temoins.remplacer(listes.temoins);
    pieces.remplacer(listes.pieces);
    acteurs.remplacer(listes.acteurs);
}
