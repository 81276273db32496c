#pragma once

#include "foundation/odbc.h"
#include "study/lignes.h"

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

template <typename Ligne> void insererLigne(Connexion &connexion, const Ligne &ligne) {
    const QStringList noms = tables::colonnes<Ligne>();
    QVariantList valeurs;
    Ligne::decrire(
        [&](const char *, auto membre) { valeurs.append(tables::valeurLiee(ligne.*membre)); });
    connexion.executerUneLigne(
        u"Insert Into %1 (%2) Values (%3)"_qs.arg(tables::nom<Ligne>(), noms.join(u','),
                                                  QStringList(noms.size(), u"?"_qs).join(u',')),
        valeurs);
}

// Writes the columns in which the two states of one row differ.
template <typename Ligne>
void modifierLigne(Connexion &connexion, const Ligne &avant, const Ligne &apres) {
    QStringList affectations;
    QVariantList valeurs;
    Ligne::decrire([&](const char *strNom, auto membre) {
        if (!(avant.*membre == apres.*membre)) {
            affectations.append(QLatin1String(strNom) + u"=?"_qs);
            valeurs.append(tables::valeurLiee(apres.*membre));
        }
    });
    if (affectations.isEmpty())
        return;
    valeurs.append(apres.lId);
    connexion.executerUneLigne(
        u"Update %1 Set %2 Where %3=?"_qs.arg(tables::nom<Ligne>(), affectations.join(u','),
                                              tables::colonnes<Ligne>().first()),
        valeurs);
}

template <typename Ligne> void supprimerLigne(Connexion &connexion, int lId) {
    connexion.executerUneLigne(u"Delete From %1 Where %2=?"_qs.arg(
                                   tables::nom<Ligne>(), tables::colonnes<Ligne>().first()),
                               {lId});
}
