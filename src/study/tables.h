#pragma once

#include "foundation/odbc.h"
#include "study/lignes.h"

#include <bitset>
#include <map>

// Reads and writes rows through the one description of their table.

namespace tables {

inline void lire(const TableResultat &table, int l, int c, int &valeur) {
    valeur = table.entier(l, c);
}
inline void lire(const TableResultat &table, int l, int c, QString &valeur) {
    valeur = table.texte(l, c);
}
inline void lire(const TableResultat &table, int l, int c, Renvoi &valeur) {
    valeur.lId = table.entier(l, c);
}
inline void lire(const TableResultat &table, int l, int c, std::optional<int> &valeur) {
    if (!table.estNul(l, c))
        valeur = table.entier(l, c);
}
inline void lire(const TableResultat &table, int l, int c, Position &valeur) {
    if (!table.estNul(l, c))
        valeur = table.reel(l, c);
}

inline QVariant valeurLiee(const Renvoi &valeur) {
    return valeur.lId > 0 ? QVariant(valeur.lId) : QVariant();
}
template <typename T> QVariant valeurLiee(const std::optional<T> &valeur) {
    return valeur ? QVariant(*valeur) : QVariant();
}
template <typename T> QVariant valeurLiee(const T &valeur) {
    return valeur;
}

// The condition that a column holds one of many identifiers, and the value for its one "?".
inline QString parmi(const QString &strColonne) {
    return strColonne + u" In (Select value From json_each(?))"_qs;
}
inline QVariant ensemble(const QList<int> &identifiants) {
    QStringList nombres;
    for (const int lId : identifiants)
        nombres.append(QString::number(lId));
    return QString(u'[' + nombres.join(u',') + u']');
}

template <typename Ligne> QStringList colonnes() {
    QStringList noms;
    Ligne::decrire([&](const char *strNom, auto) { noms.append(QLatin1String(strNom)); });
    return noms;
}

template <typename Ligne> QString nom() {
    return QLatin1String(Ligne::table);
}

} // namespace tables

// The rows that fulfil the condition, by key.
template <typename Ligne>
std::vector<Ligne> lireLignes(Connexion &connexion, const QString &strCondition,
                              const QVariantList &valeurs) {
    const QStringList noms = tables::colonnes<Ligne>();
    const TableResultat table = connexion.selectionner(
        u"Select %1 From %2 Where %3 Order By %4"_qs.arg(noms.join(u','), tables::nom<Ligne>(),
                                                         strCondition, noms.first()),
        valeurs);
    std::vector<Ligne> lignes(size_t(table.nombre()));
    for (int l = 0; l < table.nombre(); ++l) {
        int c = 0;
        Ligne::decrire([&](const char *, auto membre) {
            tables::lire(table, l, c++, lignes[size_t(l)].*membre);
        });
    }
    return lignes;
}

// Gathers the changes to one table, and writes those of one kind together.
template <typename Ligne> class Ecritures {
public:
    void inserer(const Ligne &ligne) {
        Ligne::decrire([&](const char *, auto membre) {
            m_nouvelles.append(tables::valeurLiee(ligne.*membre));
        });
    }

    // Only the columns in which the two states of the row differ are written.
    void modifier(const Ligne &avant, const Ligne &apres) {
        Colonnes changees;
        size_t c = 0;
        Ligne::decrire(
            [&](const char *, auto membre) { changees[c++] = !(avant.*membre == apres.*membre); });
        if (changees.none())
            return;
        QVariantList &valeurs = m_modifiees[changees.to_ulong()] << apres.lId;
        c = 0;
        Ligne::decrire([&](const char *, auto membre) {
            if (changees[c++])
                valeurs.append(tables::valeurLiee(apres.*membre));
        });
    }

    void supprimer(int lId) { m_supprimees.append(lId); }

    // Throws ErreurLigneAbsente when a row to change or to delete is no longer there.
    void ecrire(Connexion &connexion) const {
        const QString strTable = tables::nom<Ligne>();
        const QStringList noms = tables::colonnes<Ligne>();
        connexion.executerLignes(u"Insert Into %1 (%2) Values ?"_qs.arg(strTable, noms.join(u',')),
                                 int(noms.size()), m_nouvelles);
        for (const auto &[changees, valeurs] : m_modifiees) {
            QStringList affectations;
            for (int c = 0; c < noms.size(); ++c) {
                if (Colonnes(changees)[size_t(c)])
                    affectations.append(
                        u"%1=column%2"_qs.arg(noms.at(c)).arg(affectations.size() + 2));
            }
            connexion.executerLignes(u"Update %1 Set %2 From (Values ?) Where %3=column1"_qs.arg(
                                         strTable, affectations.join(u','), noms.first()),
                                     int(affectations.size()) + 1, valeurs);
        }
        connexion.executerLignes(
            u"Delete From %1 Where %2 In (Values ?)"_qs.arg(strTable, noms.first()), 1,
            m_supprimees);
    }

private:
    using Colonnes = std::bitset<32>;

    QVariantList m_nouvelles;
    std::map<unsigned long, QVariantList> m_modifiees; // by their columns: the key, then these
    QVariantList m_supprimees;
};
