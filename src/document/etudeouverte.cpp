#include "document/etudeouverte.h"

#include "casefile/tablesfiches.h"
#include "foundation/message.h"
#include "foundation/reglages.h"
#include "foundation/sablier.h"
#include "plans/drawing/disposition.h"
#include "plans/routing/routage.h"
#include "plans/steps/maintien.h"
#include "study/coherence.h"
#include "study/enregistrement.h"

namespace {

// A row that an edit needs is gone, but it is none of the study's own.
struct ErreurAffaire : ErreurLigneAbsente {
    explicit ErreurAffaire(const ErreurLigneAbsente &erreur) : ErreurLigneAbsente(erreur) {}
};

// Another user has destroyed the actor of a lane that an edit changes.
struct ErreurRangee : ErreurFicheAbsente {
    using ErreurFicheAbsente::ErreurFicheAbsente;
};

void verifierRangees(Connexion &connexion, const ModeleEtude &avant, const ModeleEtude &apres) {
    for (int nRangee = 1; nRangee <= ModeleEtude::nNbRangees; ++nRangee) {
        const tActeurRangee &acteur = avant.tabActeurs.at(nRangee);
        if (acteur.lId && acteur.lId != apres.tabActeurs.at(nRangee).lId &&
            lireFiches(connexion, TypeFiche::Acteur, {acteur.lId}).isEmpty())
            throw ErreurRangee(acteur.strLibelle);
    }
}

template <typename T> void marquerPreuves(Liste<T> &liste, const QSet<int> &avecPreuves) {
    for (int place = 0; (place = liste.suivante(place));) {
        const bool bPreuves = avecPreuves.contains(liste[place].lId);
        if (liste[place].bPresencePreuves != bPreuves)
            liste.modifier(place).bPresencePreuves = bPreuves;
    }
}

} // namespace

EtudeOuverte::EtudeOuverte(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre)
    : m_cadre(cadre)
    , m_connexion(std::move(connexion))
    , m_verrou(std::move(etude.verrou))
    , m_affaire(AffaireOuverte::partager(m_connexion, etude.listes))
    , m_modele(std::move(etude.modele)) {
    // A manual anchor that had left its link moves: only who may edit the study stores it.
    ModeleEtude trace = m_modele;
    accorderEtude(m_modele, trace);
    CAL_CalculerTraces(trace, cadre.reglages().bPlacementAutoLibelles);
    if (m_verrou)
        trace = modifierEtude(*m_connexion, m_modele, [&](ModeleEtude &m) { m = trace; });
    adopter(std::move(trace));

    const ListeAffaire *acteurs = &m_affaire->acteurs;
    connect(acteurs, &ListeAffaire::rowsRemoved, this, &EtudeOuverte::reprendreActeurs);
    connect(acteurs, &ListeAffaire::modelReset, this, &EtudeOuverte::reprendreActeurs);
    connect(m_affaire.get(), &AffaireOuverte::preuvesChangees, this,
            &EtudeOuverte::reprendrePreuves);
    connect(m_affaire.get(), &AffaireOuverte::etudesChangees, this, &EtudeOuverte::changerAEcran);
    connect(&cadre.annonces, &Annonces::modelesChanges, this,
            [this] { EtablirModele(m_modele.lIdModele, true); });
}

bool EtudeOuverte::executer(const Edition &edition) {
    if (!m_verrou)
        return false;
    if (!edition.strRefus.isEmpty())
        m_cadre.signaler(edition.strRefus, edition.genreRefus);
    if (!edition.aUnEffet())
        return false;
    for (const QString &strQuestion : edition.questions) {
        if (MSG_Afficher(strQuestion, Boutons::Question, u"executer"_qs) != Reponse::Oui)
            return false;
    }
    return accomplir(edition);
}

bool EtudeOuverte::accomplir(const Edition &edition) {
    try {
        const Sablier sablier;
        adopter(enregistrer(edition));
        return true;
    } catch (const ErreurRangee &erreur) {
        // With the lists read anew he leaves the lanes, and the edit can do without him.
        const QList<tActeurRangee> rangees = m_modele.tabActeurs;
        m_affaire->signaler(erreur);
        return m_verrou && m_modele.tabActeurs != rangees && accomplir(edition);
    } catch (const ErreurAffaire &erreur) {
        m_affaire->signaler(erreur);
    } catch (const ErreurLigneAbsente &) {
        abandonner(u"Erreur inattendue. Veuillez réouvrir l'étude."_qs);
    } catch (const ErreurVerrouPerdu &erreur) {
        abandonner(erreur.texte() + u" Votre modification n'a pas été enregistrée."_qs);
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur);
    }
    return false;
}

ModeleEtude EtudeOuverte::enregistrer(const Edition &edition) const {
    const auto ecrire = [&](Connexion &connexion, ModeleEtude &modele) {
        verifierRangees(connexion, m_modele, modele);
        try {
            if (edition.ecrire)
                edition.ecrire(connexion, modele);
        } catch (const ErreurLigneAbsente &erreur) {
            throw ErreurAffaire(erreur);
        }
    };
    Transaction transaction(*m_connexion);
    m_verrou->verifier(m_modele.strLibelleEtude);
    ModeleEtude apres = modifierEtude(
        *m_connexion, m_modele, edition.planifier,
        [this](ModeleEtude &modele) { suivreTraces(modele); }, ecrire);
    transaction.valider();
    return apres;
}

void EtudeOuverte::changerAEcran(const Planification &changer) {
    ModeleEtude apres = m_modele;
    changer(apres);
    accorderEtude(m_modele, apres);
    suivreTraces(apres);
    adopter(std::move(apres));
}

void EtudeOuverte::suivreTraces(ModeleEtude &apres) const {
    accorderPlan(m_modele, apres, m_cadre.mesure(), m_cadre.reglages().bPlacementAutoLibelles);
}

void EtudeOuverte::adopter(ModeleEtude modele) {
    m_modele = std::move(modele);
    m_etendue = AFH_CalculerDisposition(m_modele);
    Q_EMIT changee();
}

// The file has changed underneath. Without its lock the study refuses every further command, also
// while the message stands there.
void EtudeOuverte::abandonner(const QString &strRaison) {
    m_verrou.reset();
    Q_EMIT changee();
    MSG_Afficher(strRaison, Boutons::Exclamation, u"executer"_qs);
    Q_EMIT abandonnee();
}

bool EtudeOuverte::estActuelle() {
    try {
        if (m_verrou)
            m_verrou->verifier(m_modele.strLibelleEtude);
    } catch (const ErreurVerrouPerdu &erreur) {
        abandonner(erreur.texte() + u" Cette fenêtre n'est plus à jour et va se fermer."_qs);
        return false;
    } catch (const ErreurODBC &) {
        // While the file can't be read, the window has the last that is known.
    }
    return true;
}

void EtudeOuverte::rendreVerrou() {
    try {
        if (const auto verrou = std::move(m_verrou))
            verrou->rendre();
    } catch (const Erreur &erreur) {
        MSG_Afficher(u"L'étude <%1> vous reste réservée : les autres ne peuvent que la consulter. "
                     "Pour la leur rendre, ouvrez-la et fermez-la de nouveau.\n\n%2"_qs.arg(
                         m_modele.strLibelleEtude, erreur.texte()),
                     Boutons::Exclamation, u"rendreVerrou"_qs);
    }
}

bool EtudeOuverte::EtablirModele(int lIdModele, bool bChangementForce) {
    ModeleEtude apres = m_modele;
    if (!tenter([&] { appliquerModele(apres, m_cadre.exigerModeles(), lIdModele); }))
        return false;
    if (!bChangementForce && apres.lIdModele == m_modele.lIdModele)
        return true;
    if (m_verrou && lIdModele != m_modele.lIdModele)
        return executer(Edition::de([&apres](ModeleEtude &modele) { modele = apres; }));
    // Its own template has changed or is gone: the case file has nothing to do with it.
    adopter(apres);
    return true;
}

// An actor who was renamed or destroyed is so on the lanes too.
void EtudeOuverte::reprendreActeurs() {
    QHash<int, QString> strLibelles;
    for (const tObjetAffaire &acteur : m_affaire->acteurs.objets())
        strLibelles.insert(acteur.lId, acteur.strLibelle);
    QList<tActeurRangee> rangees = m_modele.tabActeurs;
    for (tActeurRangee &rangee : rangees)
        rangee = strLibelles.contains(rangee.lId)
                     ? tActeurRangee{rangee.lId, strLibelles.value(rangee.lId)}
                     : tActeurRangee();
    if (rangees != m_modele.tabActeurs)
        changerAEcran([&](ModeleEtude &modele) { modele.tabActeurs = rangees; });
}

void EtudeOuverte::reprendrePreuves() {
    tenter([&] {
        const QSet<int> avecPreuves = lireElementsAvecPreuves(*m_connexion, m_modele.lIdEtude);
        changerAEcran([&](ModeleEtude &modele) {
            marquerPreuves(modele.tabEtapes, avecPreuves);
            marquerPreuves(modele.tabElements, avecPreuves);
        });
    });
}
