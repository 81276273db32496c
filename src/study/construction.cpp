#include "study/construction.h"

#include "foundation/erreur.h"
#include "study/arbre.h"
#include "study/grille.h"
#include "study/libelle.h"
#include "study/regroupement.h"

#include <QHash>

#include <algorithm>
#include <cmath>

namespace {

using Places = QHash<int, int>; // slots by identifier

void etablirEtude(ModeleEtude &modele, const LigneEtude &ligne, const MesureTexte &mesure) {
    modele.lIdEtude = ligne.lId;
    modele.lIdModele = ligne.lIdModele.lId;
    modele.strLibelleEtude = ligne.strLibelle;
    modele.couleurs = {ligne.lCouleurFluxH, ligne.lCouleurFluxV, ligne.lCouleurArgument,
                       ligne.lCouleurContre};
    GeometrieEtude &geometrie = modele.geometrie;
    geometrie.nNbLignes = std::clamp(ligne.nNbLignes, 1, GeometrieEtude::nNbLignesMax);
    geometrie.nNbColonnes = std::clamp(ligne.nNbColonnes, 1, GeometrieEtude::nNbColonnesMax);
    geometrie.nNbLignesElement = std::clamp(ligne.nNbLignesElement, 1, 20);
    geometrie.nLargeurElement = std::clamp(ligne.nLargeurElement, 20, 1000);
    geometrie.calculer(mesure.mesurer(u"Essai de texte"_qs).height());
}

// A step beyond the stored size of the grid enlarges it, so that it can be seen and moved.
void agrandirGrille(GeometrieEtude &geometrie, const LigneEtape &ligne) {
    if (ligne.nColonne < 1 || ligne.nColonne > GeometrieEtude::nNbColonnesMax || ligne.nLigne < 1 ||
        ligne.nLigne > GeometrieEtude::nNbLignesMax)
        throw Erreur(
            u"L'étape d'identifiant [%1] n'a pas de place dans la grille."_qs.arg(ligne.lId),
            u"Ouvrir"_qs);
    geometrie.nNbColonnes = std::max(geometrie.nNbColonnes, ligne.nColonne);
    geometrie.nNbLignes = std::max(geometrie.nNbLignes, ligne.nLigne);
}

Places ajouterEtapes(ModeleEtude &modele, const LignesEtude &lignes, const LiensAffaire &liens) {
    QHash<int, const LigneElement *> elements;
    for (const LigneElement &ligne : lignes.elements)
        elements.insert(ligne.lId, &ligne);

    Places places;
    for (const LigneEtape &ligne : lignes.etapes) {
        const LigneElement *element = elements.value(ligne.lId);
        if (!element)
            continue;
        agrandirGrille(modele.geometrie, ligne);
        tEtape etape;
        etape.lId = ligne.lId;
        etape.strLibelle = element->strLibelle;
        etape.strCommentaire = element->strCommentaire;
        lireJugement(etape, ligne.nJugement, ligne.strJustification);
        placerEtape(modele.geometrie, etape, ligne.nColonne, ligne.nLigne);
        etape.bPresencePreuves = liens.elementsAvecPreuves.contains(ligne.lId);
        places.insert(ligne.lId, modele.tabEtapes.ajouter(std::move(etape)));
    }
    return places;
}

// What was placed by hand; nothing when a coordinate is missing or lies far out of any plan.
std::optional<PointGrille> position(const Position &fX, const Position &fY) {
    constexpr float fLimite = 1000;
    if (!fX || !fY || !(std::abs(*fX) < fLimite) || !(std::abs(*fY) < fLimite))
        return {};
    return PointGrille{*fX, *fY};
}

// The trace stays automatic unless all of its points are there.
void placerTrace(tFluxI &lien, const LigneFluxI &ligne, const GeometrieEtude &geometrie) {
    if (ligne.nTraceAuto)
        return;
    const std::array points{position(ligne.fX1, ligne.fY1), position(ligne.fX2, ligne.fY1),
                            position(ligne.fX2, ligne.fY3), position(ligne.fX4, ligne.fY3),
                            position(ligne.fX4, ligne.fY5), position(ligne.fX6, ligne.fY5)};
    const int nNbPoints = !ligne.fY3 ? 2 : !ligne.fY5 ? 4 : 6;
    if (!std::all_of(points.begin(), points.begin() + nNbPoints, [](auto &p) { return bool(p); }))
        return;
    lien.bTraceAuto = false;
    lien.nNbPoints = nNbPoints;
    for (int i = 1; i <= nNbPoints; ++i) {
        lien.tabPointsGrille[i] = *points[i - 1];
        lien.tabPoints[i] = geometrie.logique(*points[i - 1]);
    }
}

// Of a horizontal or a vertical flow.
template <typename Ligne> void lireTextes(tLibelleFlux &flux, const Ligne &ligne) {
    flux.strLibelle = ligne.strLibelle;
    flux.bAvecCondition = ligne.nAvecCondition != 0;
    flux.strCondition = flux.bAvecCondition ? ligne.strCondition : QString();
    flux.strCommentaire = ligne.strCommentaire;
}

Places ajouterFluxH(ModeleEtude &modele, const LignesEtude &lignes) {
    Places places;
    for (const LigneFluxH &ligne : lignes.fluxH) {
        tFluxH flux;
        flux.lId = ligne.lId;
        lireTextes(flux, ligne);
        places.insert(ligne.lId, modele.tabFluxH.ajouter(std::move(flux)));
    }
    return places;
}

// Tells what a flow names in vain.
class Renvois {
public:
    Renvois(QString strFlux, int lIdFlux, QStringList &avertissements)
        : m_strFlux(std::move(strFlux)), m_lIdFlux(lIdFlux), m_avertissements(avertissements) {}

    int trouver(const Places &places, int lId, const QString &strObjet) {
        const int nPlace = places.value(lId);
        if (!nPlace && m_bComplet) {
            m_bComplet = false;
            m_avertissements.append(
                u"%1 d'identifiant [%2] n'existe pas pour le flux %3 d'identifiant [%4]."_qs
                    .arg(strObjet)
                    .arg(lId)
                    .arg(m_strFlux)
                    .arg(m_lIdFlux));
        }
        return nPlace;
    }
    bool complet() const { return m_bComplet; }

private:
    QString m_strFlux;
    int m_lIdFlux;
    QStringList &m_avertissements;
    bool m_bComplet = true;
};

void ajouterFluxI(ModeleEtude &modele, const LigneFluxI &ligne, const Places &etapes,
                  const Places &fluxH, QStringList &avertissements) {
    Renvois renvois(u"horizontal"_qs, ligne.lId, avertissements);
    tFluxI lien;
    lien.lId = ligne.lId;
    lien.nIndFluxH = renvois.trouver(fluxH, ligne.lIdFluxH, u"Le flux horizontal parent"_qs);
    // A link without a step at one end comes from outside the plan or leaves it.
    if (ligne.lIdAmont.lId)
        lien.nIndEtapeAmont = renvois.trouver(etapes, ligne.lIdAmont.lId, u"L'étape amont"_qs);
    if (ligne.lIdAval.lId)
        lien.nIndEtapeAval = renvois.trouver(etapes, ligne.lIdAval.lId, u"L'étape aval"_qs);
    if (!renvois.complet())
        return;

    placerTrace(lien, ligne, modele.geometrie);
    const int nIndFluxH = lien.nIndFluxH;
    const int nPlace = modele.tabFluxI.ajouter(std::move(lien));
    // The first link that carries a whole position gives it.
    tFluxH &flux = modele.tabFluxH.modifier(nIndFluxH);
    const auto libelle = position(ligne.fXLibelle, ligne.fYLibelle);
    if (!ligne.nLibelleAuto && !flux.nIndFluxILibelle && libelle) {
        flux.nIndFluxILibelle = nPlace;
        flux.poserLibelle(modele.geometrie, *libelle);
    }
    const auto ancrage = position(ligne.fXAncrage, ligne.fYAncrage);
    if (!ligne.nAncrageAuto && !flux.nIndFluxIAncrage && ancrage &&
        ligne.nSegmentAncrage.value_or(0)) {
        flux.nIndFluxIAncrage = nPlace;
        flux.nSegmentAncrage = *ligne.nSegmentAncrage;
        flux.poserAncrage(modele.geometrie, *ancrage);
    }
}

void retirerFluxSansLien(ModeleEtude &modele) {
    QSet<int> avecLien;
    for (auto [place, lien] : modele.tabFluxI)
        avecLien.insert(lien.nIndFluxH);
    for (int place = 1; place <= modele.tabFluxH.dernierePlace(); ++place) {
        if (!avecLien.contains(place))
            modele.tabFluxH.retirer(place);
    }
}

void ajouterFluxV(ModeleEtude &modele, const LigneFluxV &ligne, const Places &etapes,
                  QStringList &avertissements) {
    Renvois renvois(u"vertical"_qs, ligne.lId, avertissements);
    tFluxV flux;
    flux.lId = ligne.lId;
    flux.nIndEtapeAmont = renvois.trouver(etapes, ligne.lIdAmont.lId, u"L'étape amont"_qs);
    flux.nIndEtapeAval = renvois.trouver(etapes, ligne.lIdAval.lId, u"L'étape aval"_qs);
    if (!renvois.complet())
        return;
    lireTextes(flux, ligne);
    if (const auto p = position(ligne.fXLibelle, ligne.fYLibelle); p && !ligne.nLibelleAuto)
        flux.poserLibelle(modele.geometrie, *p);
    if (const auto p = position(ligne.fXAncrage, ligne.fYAncrage); p && !ligne.nAncrageAuto)
        flux.poserAncrage(modele.geometrie, *p);
    modele.tabFluxV.ajouter(std::move(flux));
}

void placerActeurs(ModeleEtude &modele, const LignesEtude &lignes, const LiensAffaire &liens) {
    QHash<int, QString> libelles;
    for (const tObjetAffaire &acteur : liens.acteurs)
        libelles.insert(acteur.lId, acteur.strLibelle);
    for (const LigneRangee &ligne : lignes.rangees) {
        if (ligne.nRangee >= 1 && ligne.nRangee <= modele.geometrie.nNbLignes &&
            libelles.contains(ligne.lIdActeur))
            modele.tabActeurs[ligne.nRangee] = {ligne.lIdActeur, libelles[ligne.lIdActeur]};
    }
}

} // namespace

ModeleEtude construireModele(const LignesEtude &lignes, const LiensAffaire &liens,
                             const MesureTexte &mesure, QStringList &avertissements) {
    ModeleEtude modele;
    etablirEtude(modele, lignes.etude, mesure);
    const Places etapes = ajouterEtapes(modele, lignes, liens);
    const Places fluxH = ajouterFluxH(modele, lignes);
    for (const LigneFluxI &ligne : lignes.fluxI)
        ajouterFluxI(modele, ligne, etapes, fluxH, avertissements);
    retirerFluxSansLien(modele);
    CAL_RegrouperFluxI(modele);
    for (const LigneFluxV &ligne : lignes.fluxV)
        ajouterFluxV(modele, ligne, etapes, avertissements);
    mesurerLibelles({}, modele, mesure);
    construireArbre(modele, lignes, liens.elementsAvecPreuves);
    placerActeurs(modele, lignes, liens);
    return modele;
}
