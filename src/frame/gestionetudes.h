#pragma once

#include "frame/choix.h"
#include "study/cadre.h"
#include "study/verrou.h"

#include <QObject>

#include <optional>

struct EtudeNouvelle;
class ZoneEtudes;
class wndEtude;

// How studies are created, opened, duplicated and destroyed by the user: the choice, what is told
// to him meanwhile, and the recent studies, which follow. What fails throws Erreur, with the text
// for him.
class GestionEtudes : public QObject {
    Q_OBJECT
public:
    GestionEtudes(Cadre &cadre, ZoneEtudes &zone);

    void Creer();
    // Lets the user choose.
    void Ouvrir();
    // Brings forward the window of a study that is open already. A study that another user edits is
    // opened for reading. bCreation: it has only just been made.
    void Ouvrir(const tEtudeRecente &choisie, bool bCreation = false);
    // The current study. Its copy then takes its place; after a failure it is still there.
    void Dupliquer();
    // Lets the user choose, and asks him once more. Its window closes once it is gone.
    void Detruire();

Q_SIGNALS:
    void recentesChangees();

private:
    std::optional<tEtudeRecente> courante() const;
    Utilisateur utilisateur() const;
    QList<tModele> modeles() const;
    std::shared_ptr<Connexion> connecter(const tEtudeRecente &etude);
    tEtudeRecente ecrireEtude(const EtudeNouvelle &nouvelle);
    tEtudeRecente ecrireCopie(const wndEtude &originale, const EtudeNouvelle &nouvelle);
    // `messages`: what the user is to be told once the window stands.
    wndEtude *charger(const tEtudeRecente &choisie, bool bCreation, QStringList &messages);
    void detruire(const tEtudeRecente &choisie);
    void suivreIdentite(const wndEtude &etude);
    void oublier(const tEtudeRecente &etude);

    Cadre &m_cadre;
    ZoneEtudes &m_zone;
};
