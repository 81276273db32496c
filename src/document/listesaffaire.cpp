#include "document/listesaffaire.h"

#include "foundation/icones.h"

#include <algorithm>

void ListeAffaire::remplacer(const QList<tObjetAffaire> &objets) {
    if (objets == m_objets)
        return;
    beginResetModel();
    m_objets = objets;
    endResetModel();
}

void ListeAffaire::ajouter(const tObjetAffaire &objet) {
    const int nRangee = int(m_objets.size());
    beginInsertRows({}, nRangee, nRangee);
    m_objets.append(objet);
    endInsertRows();
}

bool ListeAffaire::modifier(const tObjetAffaire &objet) {
    const int nRangee = rangee(objet.lId);
    if (nRangee < 0)
        return false;
    m_objets[nRangee] = objet;
    Q_EMIT dataChanged(index(nRangee, 0), index(nRangee, nNbColonnes - 1));
    return true;
}

bool ListeAffaire::detruire(int lId) {
    const int nRangee = rangee(lId);
    if (nRangee < 0)
        return false;
    beginRemoveRows({}, nRangee, nRangee);
    m_objets.removeAt(nRangee);
    endRemoveRows();
    return true;
}

int ListeAffaire::rowCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : int(m_objets.size());
}

int ListeAffaire::columnCount(const QModelIndex &parent) const {
    return parent.isValid() ? 0 : nNbColonnes;
}

QVariant ListeAffaire::data(const QModelIndex &index, int role) const {
    const tObjetAffaire &objet = m_objets.at(index.row());
    if (role == RoleId)
        return objet.lId;
    if (index.column() == Libelle && role == Qt::DisplayRole)
        return objet.strLibelle;
    if (index.column() == Fichiers && objet.bFichiers) {
        static const QIcon imgDocument = icone(u"imgDocument"_qs);
        if (role == Qt::DecorationRole)
            return imgDocument;
        if (role == Qt::ToolTipRole || role == Qt::AccessibleTextRole)
            return u"Fichiers attachés"_qs;
    }
    return {};
}

int ListeAffaire::rangee(int lId) const {
    const auto it = std::find_if(m_objets.begin(), m_objets.end(),
                                 [lId](const tObjetAffaire &objet) { return objet.lId == lId; });
    return it == m_objets.end() ? -1 : int(it - m_objets.begin());
}
