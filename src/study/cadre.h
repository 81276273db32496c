#pragma once

#include "foundation/erreur.h"
#include "study/etat.h"

#include <QObject>

class Connexion;
class MesureTexte;
class Reglages;

// What concerns all study windows. Whoever has changed it says so here, once it is stored.
class Annonces : public QObject {
    Q_OBJECT
Q_SIGNALS:
    void reglagesChanges();
    void modelesChanges();
};

// What the study windows ask of the main frame.
class Cadre {
public:
    virtual ~Cadre() = default;

    // The one writer of the status line. bRedemarrer: the message goes after 2 seconds, and hints
    // can't replace it until then. bArreter: it stays. Answers false when it was held back.
    virtual bool GES_AfficherMessageStatus(const QString &strMessage, Genre genre, bool bRedemarrer,
                                           bool bArreter) = 0;
    // Its three uses: what came of a command, a hint on a gesture, and what stays.
    void signaler(const QString &strMessage, Genre genre) {
        GES_AfficherMessageStatus(strMessage, genre, true, false);
    }
    bool indiquer(const QString &strMessage, Genre genre = Genre::Information) {
        return GES_AfficherMessageStatus(strMessage, genre, false, false);
    }
    void maintenir(const QString &strMessage) {
        GES_AfficherMessageStatus(
            strMessage, strMessage.isEmpty() ? Genre::Aucun : Genre::Information, false, true);
    }

    virtual Outil outil() const = 0;

    virtual Reglages &reglages() = 0;
    virtual const MesureTexte &mesure() const = 0;
    // The templates database. Throws Erreur when it could not be reached.
    Connexion &exigerModeles() const {
        if (Connexion *base = modeles())
            return *base;
        throw Erreur(u"La base des modèles n'est pas accessible. Dès qu'elle le sera, "
                     "relancez Varek."_qs,
                     u"exigerModeles"_qs);
    }

    Annonces annonces;

private:
    // Null when it could not be reached.
    virtual Connexion *modeles() const = 0;
};
