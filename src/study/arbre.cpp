#include "study/arbre.h"

#include "study/sujet.h"

#include <QHash>

#include <unordered_map>

namespace {

// Puts an element that has no place into a chain of siblings; nIndPrecedent 0: at its head.
void lier(Liste<tElement> &elements, int nIndElement, int nIndPere, int nIndPrecedent) {
    int &nLien = nIndPrecedent ? elements.modifier(nIndPrecedent).nIndFrereSuivant
                               : elements.modifier(nIndPere).nIndPremierFils;
    const int nIndSuivant = std::exchange(nLien, nIndElement);
    if (nIndSuivant)
        elements.modifier(nIndSuivant).nIndFrerePrecedent = nIndElement;
    tElement &element = elements.modifier(nIndElement);
    element.nIndPere = nIndPere;
    element.nIndFrerePrecedent = nIndPrecedent;
    element.nIndFrereSuivant = nIndSuivant;
}

void lierEnDernier(Liste<tElement> &elements, int nIndElement, int nIndPere) {
    int nIndDernier = 0;
    for (int f = elements[nIndPere].nIndPremierFils; f; f = elements[f].nIndFrereSuivant)
        nIndDernier = f;
    lier(elements, nIndElement, nIndPere, nIndDernier);
    elements.modifier(nIndPere).deployer(true);
}

// Closes the chain of siblings behind an element, which still names its former neighbours.
void delier(Liste<tElement> &elements, int nIndElement) {
    const tElement element = elements[nIndElement];
    if (element.nIndFrerePrecedent)
        elements.modifier(element.nIndFrerePrecedent).nIndFrereSuivant = element.nIndFrereSuivant;
    else
        elements.modifier(element.nIndPere).nIndPremierFils = element.nIndFrereSuivant;
    if (element.nIndFrereSuivant)
        elements.modifier(element.nIndFrereSuivant).nIndFrerePrecedent = element.nIndFrerePrecedent;
}

int creerElement(Liste<tElement> &elements, int nIndPere, const QString &strLibelle,
                 const QString &strCommentaire) {
    tElement element;
    element.nType = elements[nIndPere].nType + 1;
    element.strLibelle = strLibelle;
    element.strCommentaire = strCommentaire;
    element.bDeploiement = false;
    return elements.ajouter(std::move(element));
}

void listerBranche(const Liste<tElement> &elements, int nIndElement, QList<int> &branche) {
    branche.append(nIndElement);
    for (int f = elements[nIndElement].nIndPremierFils; f; f = elements[f].nIndFrereSuivant)
        listerBranche(elements, f, branche);
}

// strNumero begins as the parent's number. The one text serves the whole branch, so that a number
// which stays costs next to nothing.
void numeroterFils(Liste<tElement> &elements, int nIndPere, QString &strNumero) {
    if (!strNumero.isEmpty())
        strNumero += u'.';
    const qsizetype lPrefixe = strNumero.size();
    int nRang = 0;
    for (int f = elements[nIndPere].nIndPremierFils; f; f = elements[f].nIndFrereSuivant) {
        strNumero.truncate(lPrefixe);
        strNumero += QLatin1String(std::to_string(++nRang).c_str());
        if (elements[f].strCoordonnees != strNumero)
            elements.modifier(f).strCoordonnees = QStringView(strNumero).toString();
        numeroterFils(elements, f, strNumero);
    }
}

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
        const auto nNombre = qsizetype(lignes.elements.size());
        m_lignes.reserve(nNombre);
        m_noeuds.reserve(size_t(nNombre));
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
        // A first child's number ends in 1. Of several rows with one number, the first counts.
        const std::pair cle{nType, ligne->strCoordonnees};
        if (ligne->strCoordonnees.endsWith(u'1') && !m_premiers.contains(cle))
            m_premiers.insert(cle, lId);
        return &noeud;
    }

    void attacherEnfants(int nPere, const QString &strPremier) {
        const int nType = m_modele.tabElements[nPere].nType + 1;
        int nPrecedent = 0;
        int lId = m_premiers.value({nType, strPremier});
        while (m_noeuds.contains(lId) && m_noeuds.at(lId).element.nType == nType) {
            // Taken out, so that a chain that comes back to it ends there.
            const Noeud noeud = std::move(m_noeuds.extract(lId).mapped());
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
        lier(m_modele.tabElements, nPlace, nPere, nPrecedent);
        if (noeud.nIndEtape)
            m_modele.tabEtapes.modifier(noeud.nIndEtape).nIndElement = nPlace;
        return nPlace;
    }

    ModeleEtude &m_modele;
    const QSet<int> &m_preuves;
    QHash<int, const LigneElement *> m_lignes;
    std::unordered_map<int, Noeud> m_noeuds;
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
    QString strNumero;
    if (nIndPere != ModeleEtude::nRacine)
        strNumero = modele.tabElements[nIndPere].strCoordonnees;
    numeroterFils(modele.tabElements, nIndPere, strNumero);
}

QList<int> listerFils(const ModeleEtude &modele, int nIndPere) {
    const Liste<tElement> &elements = modele.tabElements;
    QList<int> fils;
    for (int f = elements[nIndPere].nIndPremierFils; f; f = elements[f].nIndFrereSuivant)
        fils.append(f);
    return fils;
}

QList<int> GEH_EtablirListeElements(const ModeleEtude &modele, int nIndElement) {
    QList<int> branche;
    listerBranche(modele.tabElements, nIndElement, branche);
    return branche;
}

QList<int> filsDeployes(const ModeleEtude &modele, int nIndElement) {
    const bool bDeploye =
        nIndElement == ModeleEtude::nRacine || modele.tabElements[nIndElement].bDeploiement;
    return bDeploye ? listerFils(modele, nIndElement) : QList<int>();
}

QList<int> elementsDeployes(const ModeleEtude &modele, int nIndPere) {
    QList<int> elements;
    for (const int nIndFils : filsDeployes(modele, nIndPere))
        elements << nIndFils << elementsDeployes(modele, nIndFils);
    return elements;
}

QString texteElement(const tElement &element) {
    return element.strCoordonnees + u" - "_qs + element.strLibelle;
}

int ajouterFils(ModeleEtude &modele, int nIndPere, const QString &strLibelle,
                const QString &strCommentaire) {
    const int nIndElement = creerElement(modele.tabElements, nIndPere, strLibelle, strCommentaire);
    lierEnDernier(modele.tabElements, nIndElement, nIndPere);
    return nIndElement;
}

int ajouterFrere(ModeleEtude &modele, int nIndFrere, const QString &strLibelle,
                 const QString &strCommentaire) {
    const int nIndPere = modele.tabElements[nIndFrere].nIndPere;
    const int nIndElement = creerElement(modele.tabElements, nIndPere, strLibelle, strCommentaire);
    lier(modele.tabElements, nIndElement, nIndPere, nIndFrere);
    return nIndElement;
}

int ajouterNoeudEtape(ModeleEtude &modele, int nIndEtape) {
    const int nIndElement = ajouterFils(modele, ModeleEtude::nRacine);
    static_cast<tContenu &>(modele.tabElements.modifier(nIndElement)) = modele.tabEtapes[nIndEtape];
    modele.tabEtapes.modifier(nIndEtape).nIndElement = nIndElement;
    return nIndElement;
}

void attacherBranche(ModeleEtude &modele, int nIndElement, int nIndPere) {
    delier(modele.tabElements, nIndElement);
    lierEnDernier(modele.tabElements, nIndElement, nIndPere);
}

void deplacerBranche(ModeleEtude &modele, int nIndElement, int nIndPrecedent) {
    delier(modele.tabElements, nIndElement);
    lier(modele.tabElements, nIndElement, modele.tabElements[nIndElement].nIndPere, nIndPrecedent);
}

void detruireBranche(ModeleEtude &modele, int nIndElement) {
    delier(modele.tabElements, nIndElement);
    if (const int nIndEtape = sujetElement(modele, nIndElement).nIndEtape)
        modele.tabEtapes.modifier(nIndEtape).nIndElement = 0;
    for (int e : GEH_EtablirListeElements(modele, nIndElement))
        modele.tabElements.retirer(e);
}
