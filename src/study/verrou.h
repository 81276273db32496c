#pragma once

#include "foundation/odbc.h"

#include <memory>

// Who works with the program.
struct Utilisateur {
    QString strNom;
    QString strNumero;

    // What he leaves in the row of a study that he edits: his number, and a mark of this run, as he
    // may work on two computers. Nothing without a number.
    QString marque() const;
};

// Who edits a study, as its row says: nobody when the mark is empty.
struct Detenteur {
    QString strNom;
    QString strMarque;

    // Whether the user may have the study: it is free, or it is his already, perhaps since a run
    // that ended badly or on another computer. A user without a number never gets one.
    bool laisse(const Utilisateur &utilisateur) const {
        return !utilisateur.strNumero.isEmpty() &&
               (strMarque.isEmpty() || strMarque.startsWith(utilisateur.strNumero));
    }
    // For the user: "Alice [0000000042]".
    QString texte() const;
};

// The study that was asked for is no longer in the file.
class ErreurEtudeAbsente : public Erreur {
public:
    ErreurEtudeAbsente(const QString &strLibelle, const QString &strProcedure)
        : Erreur(u"L'étude <"_qs + strLibelle + u"> n'existe plus."_qs, strProcedure) {}
};

// Throws ErreurEtudeAbsente, with the label that the user knows.
Detenteur lireDetenteur(Connexion &connexion, int lIdEtude, const QString &strLibelle);

// Writes the user into the study's row; false when somebody else has it since `lu` was read.
bool ecrireDetenteur(Connexion &connexion, int lIdEtude, const Utilisateur &utilisateur,
                     const Detenteur &lu);

// The study is no longer this user's.
class ErreurVerrouPerdu : public Erreur {
public:
    using Erreur::Erreur;
};

// The right to edit a study, which one user at a time has. It ends with the object.
class Verrou {
public:
    // For the user whom ecrireDetenteur() has written into the row.
    Verrou(std::shared_ptr<Connexion> connexion, int lIdEtude, const Utilisateur &utilisateur);
    ~Verrou();
    Verrou(const Verrou &) = delete;
    Verrou &operator=(const Verrou &) = delete;

    // To be asked in the transaction of each edit, and before the study is given out. Throws
    // ErreurVerrouPerdu, which says who has the study now.
    void verifier(const QString &strLibelle) const;
    // Ends it now, and unlike the destructor throws when the file can't be told.
    void rendre();

private:
    std::shared_ptr<Connexion> m_connexion; // null once it has ended
    int m_lIdEtude;
    QString m_strMarque;
};
