#include "plans/steps/commandesflux.h"

#include "plans/steps/liens.h"
#include "plans/steps/liensexterieurs.h"
#include "plans/steps/replacement.h"

// A click this near to the free end of a link means that end, further away the link itself.
static constexpr int nPortee = 9;

static Edition refusMixte() {
    return Edition::refus(u"Impossible de créer un flux convergent et divergent."_qs);
}

static Edition refusRetour() {
    return Edition::refus(u"Impossible de créer un flux convergent ou divergent 'feedback'."_qs);
}

static Edition refusVertical() {
    return Edition::refus(
        u"Impossible de pointer sur un flux vertical lors de la création d'un flux."_qs);
}

static Edition refusSegment() {
    return Edition::refus(u"Sélectionner un segment du flux."_qs, Genre::Exclamation);
}

static Edition refusExterieur() {
    return Edition::refus(u"Inutile de connecter vers l'extérieur un flux vers l'extérieur."_qs,
                          Genre::Exclamation);
}

static Edition refusColonne(const ModeleEtude &modele, const QString &strFlux) {
    return Edition::refus(
        composer(u"Impossible de connecter %1 car les [étapes] sont sur la même colonne.",
                 modele.Chaines, {strFlux}));
}

// How many columns further right the second step stands. The outside is always on the way.
static int ecart(const ModeleEtude &modele, int nIndAmont, int nIndAval) {
    if (!nIndAmont || !nIndAval)
        return 1;
    return modele.tabEtapes[nIndAval].nColonne - modele.tabEtapes[nIndAmont].nColonne;
}

// The link of a flow chosen by its label: its only one, with this end free. Else 0.
static int lienLibre(const ModeleEtude &modele, int nIndFluxH, int tFluxI::*nIndBout) {
    const QList<int> liens = liensFluxH(modele, nIndFluxH);
    return liens.size() == 1 && !(modele.tabFluxI[liens[0]].*nIndBout) ? liens[0] : 0;
}

DebutFlux commencerFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic) {
    if (clic.nIndEtape)
        return {{}, {clic.nIndEtape}};
    if (clic.nIndFluxV)
        return {refusVertical()};
    if (!clic.nIndFluxH)
        return {};
    if (clic.surLibelleFluxH()) {
        const int l = lienLibre(modele, clic.nIndFluxH, &tFluxI::nIndEtapeAval);
        return l ? DebutFlux{{}, {0, l}} : DebutFlux{refusSegment()};
    }

    const int l = clic.fluxI.nIndFluxI;
    const tFluxI &lien = modele.tabFluxI[l];
    if (!lien.nIndEtapeAval && std::abs(clic.point.x - lien.tabPoints[lien.nNbPoints].x) <= nPortee)
        return {{}, {0, l}};
    return commencerBranche(modele, l);
}

DebutFlux commencerBranche(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    if (modele.tabFluxH[lien.nIndFluxH].bConvergent)
        return {refusMixte()};
    if (ecart(modele, lien.nIndEtapeAmont, lien.nIndEtapeAval) < 0)
        return {refusRetour()};
    return {{}, {lien.nIndEtapeAmont, nIndFluxI, true}};
}

namespace {

// A link with the steps that it is to join; slot 0 for a new one.
struct Liaison {
    int nIndFluxI;
    int nIndEtapeAmont;
    int nIndEtapeAval;
};

// Links that get other ends. All of them belong to one flow afterwards.
struct Raccord {
    int nIndFluxH;
    QList<Liaison> liaisons;
    bool bConvergent;         // with others of the flow they share their end, not their start
    int nIndFluxIAbsorbe = 0; // goes, since another link takes its place
    int nIndFluxHTextes = 0;  // goes, and leaves its texts
};

} // namespace

// The link brought to a step by one of its ends, with those that share this end.
static QList<Liaison> relier(const ModeleEtude &modele, int nIndFluxI, int tFluxI::*nIndBout,
                             int nIndEtape) {
    const int nIndFluxH = modele.tabFluxI[nIndFluxI].nIndFluxH;
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const bool bPartage = nIndBout == &tFluxI::nIndEtapeAval ? flux.bConvergent : flux.bDivergent;
    QList<Liaison> liaisons;
    for (int l : bPartage ? liensFluxH(modele, nIndFluxH) : QList{nIndFluxI}) {
        tFluxI lien = modele.tabFluxI[l];
        lien.*nIndBout = nIndEtape;
        liaisons.append({l, lien.nIndEtapeAmont, lien.nIndEtapeAval});
    }
    return liaisons;
}

// Checks every link that changes, not only the one that was clicked.
static Edition verifier(const ModeleEtude &modele, const Raccord &raccord) {
    QList<int> autres = liensFluxH(modele, raccord.nIndFluxH);
    autres.removeOne(raccord.nIndFluxIAbsorbe);
    for (const Liaison &liaison : raccord.liaisons)
        autres.removeOne(liaison.nIndFluxI);
    const bool bGroupe = autres.size() + raccord.liaisons.size() > 1;
    const auto boutPropre = [&](const auto &lien) {
        return raccord.bConvergent ? lien.nIndEtapeAmont : lien.nIndEtapeAval;
    };
    for (int l : autres) {
        if (ecart(modele, modele.tabFluxI[l].nIndEtapeAmont, modele.tabFluxI[l].nIndEtapeAval) < 0)
            return refusRetour();
    }
    for (const Liaison &liaison : raccord.liaisons) {
        const int nEcart = ecart(modele, liaison.nIndEtapeAmont, liaison.nIndEtapeAval);
        if (nEcart == 0)
            return refusColonne(modele, u"ce flux"_qs);
        if (bGroupe && nEcart < 0)
            return refusRetour();
        for (int l : autres) {
            if (boutPropre(liaison) && boutPropre(liaison) == boutPropre(modele.tabFluxI[l]))
                return Edition::refus(u"Ce flux existe déjà."_qs);
        }
    }
    return {};
}

// Whether both are there and say different things.
static bool differents(const QString &a, const QString &b) {
    return !a.isEmpty() && !b.isEmpty() && a != b;
}

// What the flow doesn't say yet is taken from the other, whose comment goes under its own.
static void reprendreTextes(tFluxH &flux, const tFluxH &autre) {
    const auto reprendre = [](QString &texte, const QString &strAutre) {
        if (texte.isEmpty())
            texte = strAutre;
    };
    reprendre(flux.strLibelle, autre.strLibelle);
    reprendre(flux.strCondition, autre.strCondition);
    if (differents(flux.strCommentaire, autre.strCommentaire))
        flux.strCommentaire += u"\r\n"_qs + autre.strCommentaire;
    reprendre(flux.strCommentaire, autre.strCommentaire);
}

static Edition raccorder(const ModeleEtude &modele, const Raccord &raccord) {
    Edition edition = verifier(modele, raccord);
    if (!edition.strRefus.isEmpty())
        return edition;
    edition.planifier = [raccord](ModeleEtude &m) {
        for (const Liaison &liaison : raccord.liaisons) {
            GEE_InitialiserFluxI(m, liaison.nIndFluxI);
            tFluxI &lien = m.tabFluxI.modifier(liaison.nIndFluxI);
            lien.nIndFluxH = raccord.nIndFluxH;
            lien.nIndEtapeAmont = liaison.nIndEtapeAmont;
            lien.nIndEtapeAval = liaison.nIndEtapeAval;
        }
        if (raccord.nIndFluxHTextes) {
            const tFluxH autre = m.tabFluxH[raccord.nIndFluxHTextes];
            reprendreTextes(m.tabFluxH.modifier(raccord.nIndFluxH), autre);
        }
        m.tabFluxI.retirer(raccord.nIndFluxIAbsorbe);
        accorderFluxH(m);
    };
    return edition;
}

// Adds a link to the flow of another, with which it shares its end or its start.
static Edition ajouterLien(const ModeleEtude &modele, int nIndGuide, bool bConvergent,
                           int nIndEtapeAmont, int nIndEtapeAval) {
    const int nIndFluxH = modele.tabFluxI[nIndGuide].nIndFluxH;
    Edition edition =
        verifier(modele, {nIndFluxH, {{0, nIndEtapeAmont, nIndEtapeAval}}, bConvergent});
    if (!edition.strRefus.isEmpty())
        return edition;
    edition.planifier = [=](ModeleEtude &m) {
        tFluxI lien;
        lien.nIndFluxH = nIndFluxH;
        lien.nIndEtapeAmont = nIndEtapeAmont;
        lien.nIndEtapeAval = nIndEtapeAval;
        const int nIndFluxI = m.tabFluxI.ajouter(lien);
        if (!nIndEtapeAmont || !nIndEtapeAval)
            tracerLienExterieur(m, nIndFluxI, nIndGuide, bConvergent);
        accorderFluxH(m);
    };
    return edition;
}

// Two flows can become one when neither says what the other denies.
static QString refusTextes(const tFluxH &flux, const tFluxH &autre) {
    const QString strDebut = u"Impossible de connecter ces deux flux car "_qs;
    if (differents(flux.strLibelle, autre.strLibelle))
        return strDebut + u"leurs libellés sont différents."_qs;
    if (flux.bAvecCondition != autre.bAvecCondition)
        return strDebut + u"un des deux n'est pas conditionné."_qs;
    if (differents(flux.strCondition, autre.strCondition))
        return strDebut + u"leurs conditions sont différentes."_qs;
    return {};
}

// A link that is there (or that branches off it) goes on into one that comes from outside.
static Edition joindre(const ModeleEtude &modele, const SourceFlux &source, int nIndCible,
                       bool bAuDebut) {
    const int nIndLien = source.nIndFluxI;
    const tFluxI &lien = modele.tabFluxI[nIndLien];
    const tFluxI &cible = modele.tabFluxI[nIndCible];
    const tFluxH &fluxLien = modele.tabFluxH[lien.nIndFluxH];
    const tFluxH &fluxCible = modele.tabFluxH[cible.nIndFluxH];
    if (cible.nIndEtapeAmont || (fluxLien.estGroupe() && fluxCible.estGroupe()))
        return refusMixte();
    if (!lien.nIndEtapeAmont)
        return Edition::refus(u"Action interdite."_qs);
    // A link that goes over to another flow may leave none behind.
    if (bAuDebut ? source.bDivergent && fluxCible.estGroupe()
                 : source.bDivergent || fluxLien.estGroupe() || fluxCible.bDivergent)
        return refusMixte();
    if (const QString strRefus = refusTextes(fluxLien, fluxCible); !strRefus.isEmpty())
        return Edition::refus(strRefus);
    if (ecart(modele, lien.nIndEtapeAmont, cible.nIndEtapeAval) == 0)
        return refusColonne(modele, u"ces deux flux"_qs);

    const auto seule = [&](int l) {
        return QList{Liaison{l, lien.nIndEtapeAmont, cible.nIndEtapeAval}};
    };
    if (!bAuDebut)
        return raccorder(modele, {cible.nIndFluxH, seule(nIndLien), true, 0, lien.nIndFluxH});
    if (source.bDivergent)
        return raccorder(modele, {lien.nIndFluxH, seule(nIndCible), false, 0, cible.nIndFluxH});
    if (fluxCible.estGroupe())
        return raccorder(modele,
                         {cible.nIndFluxH,
                          relier(modele, nIndCible, &tFluxI::nIndEtapeAmont, lien.nIndEtapeAmont),
                          true, nIndLien, lien.nIndFluxH});
    return raccorder(modele, {lien.nIndFluxH,
                              relier(modele, nIndLien, &tFluxI::nIndEtapeAval, cible.nIndEtapeAval),
                              false, nIndCible, cible.nIndFluxH});
}

static Edition versLien(const ModeleEtude &modele, const SourceFlux &source, int nIndCible,
                        bool bAuDebut) {
    if (source.nIndFluxI)
        return joindre(modele, source, nIndCible, bAuDebut);
    const tFluxI &cible = modele.tabFluxI[nIndCible];
    if (!source.nIndEtape && !cible.nIndEtapeAmont)
        return Edition::refus(
            u"Inutile de connecter l'extérieur à un flux venant de l'extérieur."_qs,
            Genre::Exclamation);
    if (!cible.nIndEtapeAmont && bAuDebut)
        return raccorder(
            modele, {cible.nIndFluxH,
                     relier(modele, nIndCible, &tFluxI::nIndEtapeAmont, source.nIndEtape), true});
    if (modele.tabFluxH[cible.nIndFluxH].bDivergent)
        return refusMixte();
    if (!source.nIndEtape && !cible.nIndEtapeAval)
        return refusExterieur();
    return ajouterLien(modele, nIndCible, true, source.nIndEtape, cible.nIndEtapeAval);
}

static FinFlux nouveauFlux(const ModeleEtude &modele, int nIndEtapeAmont, int nIndEtapeAval,
                           const SaisieFlux &saisie) {
    tLibelleFlux libelle;
    saisie.ecrire(libelle);

    FinFlux fin;
    fin.bNouveau = true;
    fin.bFluxVertical = ecart(modele, nIndEtapeAmont, nIndEtapeAval) == 0;
    if (fin.bFluxVertical) {
        fin.edition.planifier = [=](ModeleEtude &m) {
            tFluxV flux{libelle};
            flux.nIndEtapeAmont = nIndEtapeAmont;
            flux.nIndEtapeAval = nIndEtapeAval;
            m.tabFluxV.ajouter(flux);
        };
    } else {
        fin.edition.planifier = [=](ModeleEtude &m) {
            tFluxI lien;
            lien.nIndFluxH = m.tabFluxH.ajouter({libelle});
            lien.nIndEtapeAmont = nIndEtapeAmont;
            lien.nIndEtapeAval = nIndEtapeAval;
            m.tabFluxI.ajouter(lien);
            accorderFluxH(m);
        };
    }
    return fin;
}

static FinFlux versEtape(const ModeleEtude &modele, const SourceFlux &source, int nIndEtape,
                         const SaisieFlux &saisie) {
    if (source.nIndEtape == nIndEtape)
        return {Edition::refus(u"Action impossible."_qs)};
    if (source.bDivergent)
        return {ajouterLien(modele, source.nIndFluxI, false, source.nIndEtape, nIndEtape)};
    if (const int l = source.nIndFluxI) {
        if (ecart(modele, modele.tabFluxI[l].nIndEtapeAmont, nIndEtape) < 0)
            return {refusRetour()};
        return {raccorder(modele, {modele.tabFluxI[l].nIndFluxH,
                                   relier(modele, l, &tFluxI::nIndEtapeAval, nIndEtape), false})};
    }
    if (GEE_RechercherPresenceFluxVEntreEtapes(modele, source.nIndEtape, nIndEtape))
        return {Edition::refus(
            composer(u"Impossible de créer un second flux vertical entre [ces deux étapes].",
                     modele.Chaines))};
    return nouveauFlux(modele, source.nIndEtape, nIndEtape, saisie);
}

static FinFlux versExterieur(const ModeleEtude &modele, const SourceFlux &source,
                             const SaisieFlux &saisie) {
    if (!source.nIndEtape && !source.nIndFluxI)
        return {Edition::refus(u"Impossible de créer un flux de l'extérieur vers l'extérieur."_qs)};
    if (!source.nIndEtape)
        return {refusExterieur()};
    if (source.bDivergent)
        return {ajouterLien(modele, source.nIndFluxI, false, source.nIndEtape, 0)};
    return nouveauFlux(modele, source.nIndEtape, 0, saisie);
}

FinFlux terminerFlux(const ModeleEtude &modele, const SourceFlux &source,
                     const etapes::ObjetClic &clic, const SaisieFlux &saisie) {
    if (clic.nIndFluxV)
        return {refusVertical()};
    if (clic.nIndEtape)
        return versEtape(modele, source, clic.nIndEtape, saisie);
    if (!clic.nIndFluxH)
        return versExterieur(modele, source, saisie);
    if (clic.surLibelleFluxH()) {
        const int l = lienLibre(modele, clic.nIndFluxH, &tFluxI::nIndEtapeAmont);
        if (!l)
            return {refusSegment()};
        if (!source.nIndEtape && !source.nIndFluxI)
            return {Edition::refus(u"Action impossible."_qs, Genre::Exclamation)};
        return {versLien(modele, source, l, true)};
    }
    const int l = clic.fluxI.nIndFluxI;
    const int nDistance = std::abs(clic.point.x - modele.tabFluxI[l].tabPoints[1].x);
    return {versLien(modele, source, l, nDistance <= nPortee)};
}

// Names the flow by its label, if it has one.
static QString question(const QString &strNomme, const QString &strSansNom,
                        const QString &strLibelle) {
    const QString strDebut = u"Etes-vous sûr(e) de vouloir "_qs;
    return strLibelle.isEmpty() ? strDebut + strSansNom + u'?'
                                : strDebut + strNomme + u" ["_qs + strLibelle + u"] ?"_qs;
}

Edition CouperFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic) {
    const int nIndFluxI = clic.fluxI.nIndFluxI;
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[clic.nIndFluxH];
    const bool bDuPlan = !clic.surLibelleFluxH() || !flux.estGroupe();
    if (bDuPlan && !lien.nIndEtapeAmont)
        return Edition::refus(u"Impossible de couper un flux venant de l'extérieur."_qs,
                              Genre::Exclamation);
    if (bDuPlan && !lien.nIndEtapeAval)
        return Edition::refus(u"Impossible de couper un flux vers l'extérieur."_qs,
                              Genre::Exclamation);
    if (flux.bConvergent)
        return Edition::refus(u"Impossible de couper un flux convergent."_qs);
    if (flux.bDivergent)
        return Edition::refus(u"Impossible de couper un flux divergent."_qs);

    const auto couper = [nIndFluxI](ModeleEtude &m) {
        GEE_InitialiserFluxI(m, nIndFluxI);
        const tFluxH ancien = m.tabFluxH[m.tabFluxI[nIndFluxI].nIndFluxH];
        tFluxH nouveau;
        nouveau.strLibelle = ancien.strLibelle;
        nouveau.bAvecCondition = ancien.bAvecCondition;
        nouveau.strCondition = ancien.strCondition;
        tFluxI retour;
        retour.nIndFluxH = m.tabFluxH.ajouter(nouveau);
        retour.nIndEtapeAval = std::exchange(m.tabFluxI.modifier(nIndFluxI).nIndEtapeAval, 0);
        m.tabFluxI.ajouter(retour);
        accorderFluxH(m);
    };
    return Edition::de(couper).avecQuestion(question(
        u"couper le flux horizontal"_qs, u"couper ce flux horizontal"_qs, flux.strLibelle));
}

// Asks about a flow, and takes these links out of it.
static Edition detruireLiens(const tFluxH &flux, const QString &strNomme, const QString &strSansNom,
                             const QList<int> &liens) {
    const auto retirer = [liens](ModeleEtude &m) {
        for (int l : liens)
            m.tabFluxI.retirer(l);
        accorderFluxH(m);
    };
    return Edition::de(retirer).avecQuestion(question(strNomme, strSansNom, flux.strLibelle));
}

Edition DetruireFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic) {
    if (const int f = clic.nIndFluxV) {
        const QString strQuestion =
            question(u"détruire le flux vertical"_qs, u"détruire ce flux vertical"_qs,
                     modele.tabFluxV[f].strLibelle);
        return Edition::de([f](ModeleEtude &m) { m.tabFluxV.retirer(f); })
            .avecQuestion(strQuestion);
    }
    const auto [l, nSegment] = clic.fluxI;
    const tFluxH &flux = modele.tabFluxH[clic.nIndFluxH];
    const QList<int> liens = liensFluxH(modele, clic.nIndFluxH);
    const bool bPropre = flux.bConvergent
                             ? nSegment == 1
                             : !flux.bDivergent || nSegment == modele.tabFluxI[l].nNbPoints - 1;
    if (bPropre || liens.size() == 1)
        return detruireLiens(flux, u"détruire le flux horizontal"_qs,
                             u"détruire ce flux horizontal"_qs, {l});
    const QString strGenre = flux.bConvergent ? u"convergent"_qs : u"divergent"_qs;
    return detruireLiens(flux, u"détruire la totalité du flux "_qs + strGenre,
                         u"détruire la totalité de ce flux "_qs + strGenre, liens);
}
