#pragma once

#include "foundation/odbc.h"

#include <vector>

#include <sqltypes.h>

// What to tell the user of a failure: his own words for it, when there are any, before the
// technical text.
QString expliquerEchec(int nCode, const QString &strChemin, const QString &strTechnique);

// One connection to the database driver, with the one statement that it runs at a time.
class Pilote {
public:
    // Throws when the system has no working ODBC.
    static void initialiser();

    Pilote(const QString &strDSN, const QString &strChemin);
    ~Pilote();
    Pilote(const Pilote &) = delete;
    Pilote &operator=(const Pilote &) = delete;

    const QString &chemin() const { return m_strChemin; }
    bool aPourFichier(const QString &strChemin) const;

    // Returns the rows touched.
    int executer(const QString &strSQL, const QVariantList &valeurs = {});
    TableResultat selectionner(const QString &strSQL, const QVariantList &valeurs = {});

private:
    class Environnement;
    struct ValeurLiee;

    void connecter(const QString &strDSN);
    void fermer();
    void lancer(const QString &strSQL, const QVariantList &valeurs);
    QStringList nomsColonnes();
    QString lireValeur(int nColonne);
    void verifier(SQLRETURN nRetour);

    std::shared_ptr<Environnement> m_environnement; // outlives every connection
    QString m_strChemin;
    std::pair<quint64, quint64> m_fichier; // what the path led to at first
    SQLHDBC m_hdbc = nullptr;
    SQLHSTMT m_hstmt = nullptr;
    QString m_strPreparee; // the statement that m_hstmt holds ready
    std::vector<ValeurLiee> m_liees;
    bool m_bLecture = false; // it writes nothing
};
