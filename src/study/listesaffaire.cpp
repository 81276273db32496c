#include "study/listesaffaire.h"

#include "frame/icones.h"

#include <QHash>

#include <algorithm>

void ListeAffaire::remplacer(QList<Ligne> lignes) {
    if (lignes == m_lignes)
        return;
    beginResetModel();
    m_lignes = std::move(lignes);
    endResetModel();
}

void ListeAffaire::ajouter(const Ligne &ligne) {
    const int nRangee = int(m_lignes.size());
    beginInsertRows({}, nRangee, nRangee);
    m_lignes.append(ligne);
    endInsertRows();
}

bool ListeAffaire::modifier(const Ligne &ligne) {
    const int nRangee = rangee(ligne.lId);
    if (nRangee < 0)
        return false;
    m_lignes[nRangee] = ligne;
    Q_EMIT dataChanged(index(nRangee, 0), index(nRangee, nNbColonnes - 1));
    return true;
}

bool ListeAffaire::detruire(int lId) {
    const int nRangee = rangee(lId);
    if (nRangee < 0)
        return false;
    beginRemoveRows({}, nRangee, nRangee);
    m_lignes.removeAt(nRangee);
    endRemoveRows();
    return true;
}

int ListeAffaire::rowCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : int(m_lignes.size());
}

int ListeAffaire::columnCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : nNbColonnes;
}

QVariant ListeAffaire::data(const QModelIndex &index, int role) const {
    const Ligne &ligne = m_lignes.at(index.row());
    if (role == RoleId)
        return ligne.lId;
    if (index.column() == Libelle && role == Qt::DisplayRole)
        return ligne.strLibelle;
    if (index.column() == Fichiers && ligne.bFichiers) {
        static const QIcon imgDocument = icone(u"imgDocument"_qs);
        if (role == Qt::DecorationRole)
            return imgDocument;
        if (role == Qt::ToolTipRole || role == Qt::AccessibleTextRole)
            return u"Fichiers attachés"_qs;
    }
    return {};
}

int ListeAffaire::rangee(int lId) const {
    const auto it = std::find_if(m_lignes.begin(), m_lignes.end(),
                                 [lId](const Ligne &ligne) { return ligne.lId == lId; });
    return it == m_lignes.end() ? -1 : int(it - m_lignes.begin());
}

std::shared_ptr<AffaireOuverte> AffaireOuverte::partager(const QString &strChemin,
                                                         const ListesAffaire &listes) {
    static QHash<QString, std::weak_ptr<AffaireOuverte>> ouvertes;
    auto affaire = ouvertes.value(strChemin).lock();
    if (!affaire) {
        affaire = std::make_shared<AffaireOuverte>();
        ouvertes.insert(strChemin, affaire);
    }
    const auto lignes = [](const auto &elements) {
        QList<ListeAffaire::Ligne> resultat;
        for (const auto &e : elements) {
            bool bFichiers = false;
            if constexpr (requires { e.bFichiers; })
                bFichiers = e.bFichiers;
            resultat.append({e.lId, e.strLibelle, bFichiers});
        }
        return resultat;
    };
    affaire->temoins.remplacer(lignes(listes.temoins));
    affaire->pieces.remplacer(lignes(listes.pieces));
    affaire->acteurs.remplacer(lignes(listes.acteurs));
    return affaire;
}
