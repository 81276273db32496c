#pragma once

#include "study/affaire.h"

#include <QAbstractTableModel>

// One list of a case, as tables show it. Every window of the case looks at the same one, and is
// told of each change by the signals that all item models have.
class ListeAffaire : public QAbstractTableModel {
    Q_OBJECT
public:
    enum Colonne { Fichiers, Libelle, nNbColonnes };
    static constexpr int RoleId = Qt::UserRole;

    void remplacer(const QList<tObjetAffaire> &objets);
    void ajouter(const tObjetAffaire &objet);
    // These two answer false when the list doesn't hold the identifier.
    bool modifier(const tObjetAffaire &objet);
    bool detruire(int lId);

    const QList<tObjetAffaire> &objets() const { return m_objets; }

    int rowCount(const QModelIndex &parent = {}) const override;
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;

private:
    int rangee(int lId) const;

    QList<tObjetAffaire> m_objets;
};
