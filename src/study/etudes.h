#pragma once

#include "study/verrou.h"

#include <functional>

// The studies of a case file: how they come into being and how they go.

// Is told how much is done, in percent.
using Progression = std::function<void(int)>;

// Makes a new case file from the empty one, which is none itself; a file that is there already
// stays as it is.
void creerBaseAffaire(const QString &strBase, const QString &strBaseSource);

struct EtudeListee {
    int lId = 0;
    QString strLibelle;
    int lIdModele = 0; // 0: no template
};
QList<EtudeListee> lireEtudes(Connexion &connexion);

// Whether a study of the case bears the label, whatever its case.
bool existeEtude(Connexion &connexion, const QString &strLibelle);

constexpr QStringView strLibelleEtudePris = u"Une étude comporte déjà ce libellé.";

// Throws that text when a study has the label. Ask in the transaction that adds one: another user
// may have been quicker.
void verifierLibelleEtude(Connexion &connexion, const QString &strLibelle);

// Adds a study, held by its creator, and returns its identifier. lIdModele: 0 for no template.
// Throws Erreur when the label is taken.
int creerEtude(Connexion &connexion, const QString &strLibelle, int lIdModele,
               const Utilisateur &utilisateur);

QString lireCommentaireEtude(Connexion &connexion, int lIdEtude);
void ecrireCommentaireEtude(Connexion &connexion, int lIdEtude, const QString &strCommentaire);

// Throws, with the text for the user, when the study is gone, bears another label, or belongs to
// another user, or when the file can't be written.
void verifierDestruction(Connexion &connexion, int lIdEtude, const QString &strLibelle,
                         const Utilisateur &utilisateur);
// Deletes a study and all that only it needed. Refuses the same, in its transaction.
void detruireEtude(Connexion &connexion, int lIdEtude, const QString &strLibelle,
                   const Utilisateur &utilisateur, const Progression &progression);
