#pragma once

#include "document/affaireouverte.h"
#include "plans/drawing/repere.h"
#include "study/cadre.h"
#include "study/chargement.h"
#include "study/edition.h"

// An open study: what it holds, routed and laid out, and the one way to change it.
class EtudeOuverte : public QObject {
    Q_OBJECT
public:
    // Throws Erreur when what the routing has moved can't be stored.
    EtudeOuverte(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre);

    // Always the same object; what it holds is replaced at each change.
    const ModeleEtude &modele() const { return m_modele; }
    const EtendueArbre &etendueArbre() const { return m_etendue; }
    const std::shared_ptr<Connexion> &connexion() const { return m_connexion; }
    AffaireOuverte &affaire() const { return *m_affaire; }
    Cadre &cadre() const { return m_cadre; }
    bool bAdministration() const { return m_verrou != nullptr; } // the study may be changed

    // Carries out an editing command: says why it can't be done, or asks its questions, stores the
    // change and adopts it. Answers whether it was done; if not, nothing has changed. A row that
    // `ecrire` finds missing belongs to the case: the user is told, and the study stays open. So
    // does an actor who is gone from a lane; the edit is then done without him.
    bool executer(const Edition &edition);
    // Changes the study in memory only: how it is shown, or what the file says already.
    void changerAEcran(const Planification &changer);

    // Gives the study another template, 0 for none. The words are read again when it stays the same
    // only if bChangementForce. Answers whether it was done.
    bool EtablirModele(int lIdModele, bool bChangementForce);

    // To be asked before the study is given out as it is in memory. False when others may have
    // changed it since: the user has been told, and the window closes.
    bool estActuelle();

    // Gives up the right to edit it, and tells the user when the file still holds it as his.
    void rendreVerrou();

Q_SIGNALS:
    void changee();
    // The study can't be trusted any more, and the user knows: its window has to close.
    void abandonnee();

private:
    bool accomplir(const Edition &edition);
    ModeleEtude enregistrer(const Edition &edition) const;
    void suivreTraces(ModeleEtude &apres) const;
    void adopter(ModeleEtude modele);
    void abandonner(const QString &strRaison);
    void reprendreActeurs();
    void reprendrePreuves();

    Cadre &m_cadre;
    std::shared_ptr<Connexion> m_connexion;
    std::unique_ptr<Verrou> m_verrou; // null: the study may only be read
    std::shared_ptr<AffaireOuverte> m_affaire;
    ModeleEtude m_modele;
    EtendueArbre m_etendue;
};
