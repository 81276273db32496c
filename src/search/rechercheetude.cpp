#include "search/rechercheetude.h"

#include "plans/hypotheses/deploiement.h"
#include "search/dlgrechercher.h"
#include "workbench/atelier.h"

RechercheEtude::RechercheEtude(Atelier &atelier) : m_atelier(atelier) {
    Commandes &c = atelier.commandes();
    c.brancher(Commande::Rechercher, [this] { demander(); });
    c.brancher(
        Commande::RechercherSuivant,
        {[this](const Cible &) { montrerSuivant(); },
         [this](const Cible &) { return m_atelier.planAffiche() && !courante().estVide(); }});
}

Recherche &RechercheEtude::courante() {
    return m_atelier.planAffiche() == m_atelier.planHypotheses() ? m_hypotheses : m_etapes;
}

void RechercheEtude::demander() {
    dlgRechercher dialogue(m_atelier.modele(), courante().critere(), &m_atelier);
    if (dialogue.exec() == QDialog::Accepted)
        rechercher(dialogue.critere());
}

void RechercheEtude::rechercher(const Critere &critere) {
    courante() = Recherche(m_atelier.modele(), critere);
    m_atelier.cadre().signaler(courante().bilan(m_atelier.modele().Chaines), Genre::Information);
    if (!courante().estVide())
        montrerSuivant();
    Q_EMIT m_atelier.etatChange();
}

void RechercheEtude::montrerSuivant() {
    const ModeleEtude &modele = m_atelier.modele();
    const Categorie categorie = courante().critere().categorie;
    const int nInd = courante().suivant(modele);
    if (!nInd) {
        m_atelier.cadre().signaler(u"Renouveler votre recherche."_qs, Genre::Exclamation);
        Q_EMIT m_atelier.etatChange();
        return;
    }
    if (estDansArbre(categorie) && estCache(modele, nInd))
        m_atelier.etude().changerAEcran([nInd](ModeleEtude &m) { deployerAncetres(m, nInd); });
    m_atelier.mettreDevant();
    m_atelier.planAffiche()->designer(situer(modele, categorie, nInd));
}
