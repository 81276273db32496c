#pragma once

#include "foundation/erreur.h"

#include <QStringList>
#include <QVariant>

#include <functional>
#include <memory>

// Databases are reached through ODBC data sources that the program writes itself.
// Every operation throws ErreurODBC when it fails.

// What the driver says of a failure.
class ErreurODBC : public Erreur {
public:
    // Codes of the driver that callers tell apart.
    enum Code {
        Autre = 0,
        Verrouillee = 5,
        LectureSeule = 8,
        EntreeSortie = 10,
        Endommagee = 11,
        Pleine = 13,
        Introuvable = 14,
        PasUneBase = 26,
        Interrompue = 776,
        Deplacee = 1032
    };

    ErreurODBC(QString strTexte, QString strProcedure, int nCode = Autre)
        : Erreur(std::move(strTexte), std::move(strProcedure)), m_nCode(nCode) {}
    int code() const { return m_nCode; }

private:
    int m_nCode;
};

// A row that should be there is not: the file changed underneath.
class ErreurLigneAbsente : public Erreur {
public:
    using Erreur::Erreur;
};

// The rows of a query, as texts; NULL reads as an empty text.
struct TableResultat {
    QStringList colonnes;
    QList<QStringList> lignes;

    int nombre() const { return int(lignes.size()); }
    const QString &texte(int ligne, int colonne) const { return lignes.at(ligne).at(colonne); }
    bool estNul(int ligne, int colonne) const { return texte(ligne, colonne).isEmpty(); }
    // NULL reads as 0.
    int entier(int ligne, int colonne) const;
    float reel(int ligne, int colonne) const;
};

// An open database, shared by all who ask for the same one (see ODBC_Connecter).
class Connexion {
public:
    ~Connexion();
    Connexion(const Connexion &) = delete;
    Connexion &operator=(const Connexion &) = delete;

    const QString &chemin() const;
    // Whether this path leads to its file too. A server that has another file isn't asked.
    bool aPourFichier(const QString &strChemin) const;

    // Runs a statement whose "?" take the values in order, and returns the rows that it touched.
    // A null QVariant is NULL; a text loses its outer blanks, and an empty one is stored as NULL;
    // a float is stored with 7 significant digits.
    int executer(const QString &strSQL, const QVariantList &valeurs = {});
    // The same for a statement that must touch exactly one row; else throws ErreurLigneAbsente.
    void executerUneLigne(const QString &strSQL, const QVariantList &valeurs = {});
    // The same for many rows, and much quicker than one by one. The statement has one "?", for the
    // rows of a "Values"; these take nNbColonnes of the values each, and must each touch one row.
    void executerLignes(const QString &strSQL, int nNbColonnes, const QVariantList &valeurs);

    TableResultat selectionner(const QString &strSQL, const QVariantList &valeurs = {});
    // The only value of the only row.
    QString selectionnerTexte(const QString &strSQL, const QVariantList &valeurs = {});
    int selectionnerEntier(const QString &strSQL, const QVariantList &valeurs = {});

private:
    friend std::shared_ptr<Connexion> ODBC_Connecter(const QString &, const QString &,
                                                     const std::function<void(Connexion &)> &);
    friend class Transaction;
    friend class Instantane;
    struct Prive;
    explicit Connexion(std::unique_ptr<Prive> prive);
    std::unique_ptr<Prive> m_prive;
};

// Call it at start-up, so that a system without ODBC is reported there.
void ODBC_Initialiser();

// Points the data source at the file and connects. Whoever asks for the same file through the same
// data source shares the connection; the last one to let go closes it. A new one must pass
// examinerFichier(), and then `examiner`, which refuses it by throwing.
std::shared_ptr<Connexion> ODBC_Connecter(const QString &strDSN, const QString &strChemin,
                                          const std::function<void(Connexion &)> &examiner = {});

// The one way to a case file, and to the templates. Either may come from anyone: a new connection
// is refused, before anything is written, when the file is damaged or lacks a table or a column.
std::shared_ptr<Connexion> connecterAffaire(const QString &strChemin,
                                            const QString &strDSN = u"Base Etudes VAREK"_qs);
std::shared_ptr<Connexion> connecterModeles(const QString &strChemin);
QString texteBaseInadaptee(const QString &strChemin);

// All that is written while it lives is undone when it ends, unless valider() was called. After a
// statement that failed nothing more can be written in it. One begun inside another joins it.
// The file is reserved for writing from the start, so what is read inside stays true.
class Transaction {
public:
    explicit Transaction(Connexion &connexion);
    ~Transaction();
    Transaction(const Transaction &) = delete;
    Transaction &operator=(const Transaction &) = delete;
    void valider();

private:
    Connexion &m_connexion;
    bool m_bOuverte = false;
};

// What is read while it lives comes from one state of the file, whatever others write meanwhile.
// Inside a transaction, or inside another one, that is so already.
class Instantane {
public:
    explicit Instantane(Connexion &connexion);
    ~Instantane();
    Instantane(const Instantane &) = delete;
    Instantane &operator=(const Instantane &) = delete;

private:
    Connexion &m_connexion;
    bool m_bPremier;
};

// The families of identifiers: which table an identifier was given to.
enum class Famille {
    Argument = 1,
    Caracteristique = 2,
    Contre = 3,
    Etape = 5,
    Etude = 6,
    Fichier = 7,
    FluxH = 8,
    FluxI = 9,
    FluxV = 10,
    Hypothese = 11,
    Piece = 12,
    Temoignage = 13,
    Temoin = 14,
    Acteur = 15
};

// A new identifier of a case file. Call it inside the transaction that uses it.
int BAS_ObtenirIdentifiant(Connexion &connexion, Famille famille);
// One for each of the families. Returns the first; the others follow it.
int BAS_ObtenirIdentifiants(Connexion &connexion, const QList<Famille> &familles);

// Tells whether the database is a case file: it has all tables with their columns.
bool BAS_VerifierBase(Connexion &connexion);
// Only a real table counts. Names are compared without regard to case.
bool BAS_TesterExistenceChamp(Connexion &connexion, const QString &strChamp,
                              const QString &strTable);
