#include "study/arbre.h"

#include "study/sujet.h"

#include <QHash>

namespace {

// A row that can stand in the tree.
struct Noeud {
    tElement element;
    int lIdSuivant = 0;
    int nIndEtape = 0;    // for a step
    bool bPresent = true; // a step outside the tree may still be a link in the chain
};

class Arbre {
public:
    Arbre(ModeleEtude &modele, const LignesEtude &lignes, const QSet<int> &elementsAvecPreuves)
        : m_modele(modele), m_preuves(elementsAvecPreuves) {
        for (const LigneElement &ligne : lignes.elements)
            m_lignes.insert(ligne.lId, &ligne);
    }

    Noeud *ajouter(int lId, int nType) {
        const LigneElement *ligne = m_lignes.value(lId);
        if (!ligne)
            return nullptr;
        Noeud &noeud = m_noeuds[lId];
        noeud.lIdSuivant = ligne->lIdSuivant.lId;
        noeud.element.lId = lId;
        noeud.element.nType = nType;
        noeud.element.strLibelle = ligne->strLibelle;
        noeud.element.strCommentaire = ligne->strCommentaire;
        noeud.element.strCoordonnees = ligne->strCoordonnees;
        noeud.element.bDeploiement = ligne->nDeploiement != 0;
        noeud.element.bPresencePreuves = m_preuves.contains(lId);
        // Of several rows with one number, the first counts.
        const std::pair cle{nType, ligne->strCoordonnees};
        if (!m_premiers.contains(cle))
            m_premiers.insert(cle, lId);
        return &noeud;
    }

    void attacherEnfants(int nPere, const QString &strPremier) {
        const int nType = m_modele.tabElements[nPere].nType + 1;
        int nPrecedent = 0;
        int lId = m_premiers.value({nType, strPremier});
        while (m_noeuds.value(lId).element.nType == nType) {
            // Taken out, so that a chain that comes back to it ends there.
            const Noeud noeud = m_noeuds.take(lId);
            lId = noeud.lIdSuivant;
            if (noeud.bPresent) {
                nPrecedent = attacher(noeud, nPere, nPrecedent);
                attacherEnfants(nPrecedent, noeud.element.strCoordonnees + u".1"_qs);
            }
        }
    }

private:
    int attacher(const Noeud &noeud, int nPere, int nPrecedent) {
        const int nPlace = m_modele.tabElements.ajouter(noeud.element);
        tElement &element = m_modele.tabElements.modifier(nPlace);
        element.nIndPere = nPere;
        element.nIndFrerePrecedent = nPrecedent;
        if (nPrecedent)
            m_modele.tabElements.modifier(nPrecedent).nIndFrereSuivant = nPlace;
        else
            m_modele.tabElements.modifier(nPere).nIndPremierFils = nPlace;
        if (noeud.nIndEtape)
            m_modele.tabEtapes.modifier(noeud.nIndEtape).nIndElement = nPlace;
        return nPlace;
    }

    ModeleEtude &m_modele;
    const QSet<int> &m_preuves;
    QHash<int, const LigneElement *> m_lignes;
    QHash<int, Noeud> m_noeuds;
    QHash<std::pair<int, QString>, int> m_premiers; // by kind and outline number
};

} // namespace

void lireJugement(tContenu &contenu, int nJugement, const QString &strJustification) {
    contenu.nJugement = nJugement >= 0 && nJugement <= 4 ? nJugement : 0;
    contenu.strJustification = strJustification;
}

void construireArbre(ModeleEtude &modele, const LignesEtude &lignes,
                     const QSet<int> &elementsAvecPreuves) {
    Arbre arbre(modele, lignes, elementsAvecPreuves);
    QHash<int, int> etapes;
    for (auto [place, etape] : modele.tabEtapes)
        etapes.insert(etape.lId, place);
    for (const LigneEtape &ligne : lignes.etapes) {
        if (Noeud *noeud = arbre.ajouter(ligne.lId, TypeElement::Etape)) {
            lireJugement(noeud->element, ligne.nJugement, ligne.strJustification);
            noeud->nIndEtape = etapes.value(ligne.lId);
            noeud->bPresent = ligne.nPresence != 0 && noeud->nIndEtape;
        }
    }
    for (const LigneHypothese &ligne : lignes.hypotheses) {
        if (Noeud *noeud = arbre.ajouter(ligne.lId, TypeElement::Hypothese))
            lireJugement(noeud->element, ligne.nJugement, ligne.strJustification);
    }
    for (const LigneArgument &ligne : lignes.arguments)
        arbre.ajouter(ligne.lId, TypeElement::Argument);
    for (const LigneContre &ligne : lignes.contres)
        arbre.ajouter(ligne.lId, TypeElement::Contre);
    arbre.attacherEnfants(ModeleEtude::nRacine, u"1"_qs);
}

void GEH_CalculerCoordonnees(ModeleEtude &modele, int nIndPere) {
    const QString strPrefixe = nIndPere == ModeleEtude::nRacine
                                   ? QString()
                                   : modele.tabElements[nIndPere].strCoordonnees + u'.';
    int nRang = 0;
    for (int f = modele.tabElements[nIndPere].nIndPremierFils; f;
         f = modele.tabElements[f].nIndFrereSuivant) {
        const QString strCoordonnees = strPrefixe + QString::number(++nRang);
        if (modele.tabElements[f].strCoordonnees != strCoordonnees)
            modele.tabElements.modifier(f).strCoordonnees = strCoordonnees;
        GEH_CalculerCoordonnees(modele, f);
    }
}

static void retirerBranche(Liste<tElement> &elements, int nIndElement) {
    for (int f = elements[nIndElement].nIndPremierFils; f;) {
        const int nIndSuivant = elements[f].nIndFrereSuivant;
        retirerBranche(elements, f);
        f = nIndSuivant;
    }
    elements.retirer(nIndElement);
}

void detruireBranche(ModeleEtude &modele, int nIndElement) {
    Liste<tElement> &elements = modele.tabElements;
    const tElement element = elements[nIndElement];
    if (element.nIndFrerePrecedent)
        elements.modifier(element.nIndFrerePrecedent).nIndFrereSuivant = element.nIndFrereSuivant;
    else
        elements.modifier(element.nIndPere).nIndPremierFils = element.nIndFrereSuivant;
    if (element.nIndFrereSuivant)
        elements.modifier(element.nIndFrereSuivant).nIndFrerePrecedent = element.nIndFrerePrecedent;
    if (const int nIndEtape = sujetElement(modele, nIndElement).nIndEtape)
        modele.tabEtapes.modifier(nIndEtape).nIndElement = 0;
    retirerBranche(elements, nIndElement);
    GEH_CalculerCoordonnees(modele, element.nIndPere);
}
