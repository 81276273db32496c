#include "document/listesaffaire.h"

#include "foundation/icones.h"

#include <QSet>

#include <algorithm>

void ListeAffaire::remplacer(const QList<tObjetAffaire> &objets) {
    if (objets == m_objets)
        return;
    beginResetModel();
    m_objets = objets;
    endResetModel();
}

void ListeAffaire::inscrire(QList<tObjetAffaire> objets) {
    if (objets.isEmpty())
        return;
    const int lIdDernier = objets.last().lId;
    QSet<int> identifiants;
    for (const tObjetAffaire &objet : std::as_const(objets))
        identifiants.insert(objet.lId);
    QList<tObjetAffaire> autres = m_objets;
    autres.removeIf([&](const tObjetAffaire &objet) { return identifiants.contains(objet.lId); });
    std::ranges::sort(objets, precedeObjet);
    QList<tObjetAffaire> tous;
    std::ranges::merge(autres, objets, std::back_inserter(tous), precedeObjet);
    const bool bAjout = tous.size() > m_objets.size();
    remplacer(tous);
    Q_EMIT inscrit(lIdDernier, bAjout);
}

void ListeAffaire::retirer(int lId) {
    const int nRangee = rangee(lId);
    if (nRangee < 0)
        return;
    beginRemoveRows({}, nRangee, nRangee);
    m_objets.removeAt(nRangee);
    endRemoveRows();
}

int ListeAffaire::rowCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : int(m_objets.size());
}

int ListeAffaire::columnCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : nNbColonnes;
}

QVariant ListeAffaire::data(const QModelIndex &index, int role) const {
    if (!index.isValid())
        return {};
    const tObjetAffaire &objet = m_objets.at(index.row());
    if (index.column() == Libelle && role == Qt::DisplayRole)
        return objet.strLibelle;
    if (index.column() == Fichiers && objet.bFichiers) {
        static const QIcon imgDocument = icone(u"imgDocument"_qs);
        if (role == Qt::DecorationRole)
            return imgDocument;
        if (role == Qt::ToolTipRole || role == Qt::AccessibleTextRole)
            return u"Fichiers associés"_qs;
    }
    return {};
}

int ListeAffaire::rangee(int lId) const {
    const auto it = std::find_if(m_objets.begin(), m_objets.end(),
                                 [lId](const tObjetAffaire &objet) { return objet.lId == lId; });
    return it == m_objets.end() ? -1 : int(it - m_objets.begin());
}
