#pragma once

#include "study/affaire.h"

#include <QAbstractTableModel>

// One list of a case, always in the order of precedeObjet(). Every window of the case looks at the
// same one, and is told of each change by the signals that all item models have.
class ListeAffaire : public QAbstractTableModel {
    Q_OBJECT
public:
    enum Colonne { Fichiers, Libelle, nNbColonnes };

    // The list as it was read, in order.
    void remplacer(const QList<tObjetAffaire> &objets);
    // Adds those that it doesn't hold, and brings the others up to date.
    void inscrire(QList<tObjetAffaire> objets);
    void retirer(int lId);

    const QList<tObjetAffaire> &objets() const { return m_objets; }
    // -1 when the list doesn't hold it.
    int rangee(int lId) const;

    int rowCount(const QModelIndex &parent = {}) const override;
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;

Q_SIGNALS:
    // It was added or changed just now; of several, the last one. bAjout: the list has grown.
    void inscrit(int lId, bool bAjout);

private:
    QList<tObjetAffaire> m_objets;
};
