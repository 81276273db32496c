#pragma once

#include "study/affaire.h"

#include <QAbstractTableModel>

#include <memory>

// One list of a case, as tables show it. Every window of the case looks at the same one, and is
// told of each change by the signals that all item models have.
class ListeAffaire : public QAbstractTableModel {
    Q_OBJECT
public:
    enum Colonne { Fichiers, Libelle, nNbColonnes };
    static constexpr int RoleId = Qt::UserRole;

    struct Ligne {
        int lId = 0;
        QString strLibelle;
        bool bFichiers = false; // files are attached
        bool operator==(const Ligne &) const = default;
    };

    void remplacer(QList<Ligne> lignes);
    void ajouter(const Ligne &ligne);
    // These two answer false when the list doesn't hold the identifier.
    bool modifier(const Ligne &ligne);
    bool detruire(int lId);

    const QList<Ligne> &lignes() const { return m_lignes; }

    int rowCount(const QModelIndex &parent = {}) const override;
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;

private:
    int rangee(int lId) const;

    QList<Ligne> m_lignes;
};

// The lists of one open case file, shared by the windows of its studies.
class AffaireOuverte {
public:
    // The lists of the case at this path, brought up to what has just been read.
    static std::shared_ptr<AffaireOuverte> partager(const QString &strChemin,
                                                    const ListesAffaire &listes);

    ListeAffaire temoins;
    ListeAffaire pieces;
    ListeAffaire acteurs;
};
