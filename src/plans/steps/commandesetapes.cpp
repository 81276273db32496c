#include "plans/steps/commandesetapes.h"

#include "plans/steps/liens.h"
#include "plans/steps/replacement.h"
#include "study/arbre.h"

// Why no step can go into a cell.
static QString refusCase(const ModeleEtude &modele, Case place) {
    if (!estDansGrille(modele.geometrie, place))
        return u"En dehors de la grille."_qs;
    if (GEE_RechercherEtapeCase(modele, place))
        return composer(u"[Une étape] existe déjà à cet endroit.", modele.Chaines);
    return {};
}

// Between two steps, the links of a group run to the right only.
static bool inverseGroupe(const ModeleEtude &modele, int nIndEtape, int nColonne) {
    for (auto [l, lien] : modele.tabFluxI) {
        const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
        if (!lien.nIndEtapeAmont || !lien.nIndEtapeAval || !flux.estGroupe())
            continue;
        if (lien.nIndEtapeAmont == nIndEtape
                ? nColonne > modele.tabEtapes[lien.nIndEtapeAval].nColonne
                : lien.nIndEtapeAval == nIndEtape &&
                      nColonne < modele.tabEtapes[lien.nIndEtapeAmont].nColonne)
            return true;
    }
    return false;
}

Edition DeplacerEtape(const ModeleEtude &modele, int nIndEtape, Case cible) {
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    const Case origine{etape.nColonne, etape.nLigne};
    if (cible == origine)
        return {};
    if (const QString strRefus = refusCase(modele, cible); !strRefus.isEmpty())
        return Edition::refus(strRefus);
    if (cible.nColonne != origine.nColonne && GEE_RechercherPresenceFluxVEtape(modele, nIndEtape))
        return Edition::refus(u"Conflit avec les flux verticaux."_qs);
    if (GEE_RechercherConflitFluxIEtape(modele, nIndEtape, cible.nColonne))
        return Edition::refus(u"Conflit avec les flux horizontaux."_qs);
    if (inverseGroupe(modele, nIndEtape, cible.nColonne))
        return Edition::refus(u"Conflit avec les flux divergents/convergents."_qs);

    return Edition::de([=](ModeleEtude &m) {
        placerEtape(m.geometrie, m.tabEtapes.modifier(nIndEtape), cible.nColonne, cible.nLigne);
        GEE_ReplacerFluxIEtape(m, nIndEtape, origine);
    });
}

Edition ajouterEtape(const ModeleEtude &modele, Case place, const QString &strLibelle,
                     const QString &strCommentaire) {
    if (const QString strRefus = refusCase(modele, place); !strRefus.isEmpty())
        return Edition::refus(strRefus);
    return Edition::de([=](ModeleEtude &m) {
        tEtape etape;
        etape.strLibelle = strLibelle;
        etape.strCommentaire = strCommentaire;
        placerEtape(m.geometrie, etape, place.nColonne, place.nLigne);
        m.tabEtapes.ajouter(etape);
    });
}

Edition DupliquerEtape(const ModeleEtude &modele, int nIndEtape, Case cible) {
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    if (Case{etape.nColonne, etape.nLigne} == cible)
        return {};
    return ajouterEtape(modele, cible, etape.strLibelle, etape.strCommentaire);
}

QString questionDestructionHypotheses(const Vocabulaire &Chaines) {
    return composer(u"[Cette étape] comporte au moins [une hypothèse] dans le plan '[Hypothèses]'. "
                    u"Etes-vous sûr(e) de vouloir détruire "
                    u"[l'étape] de ce plan (destruction des [hypothèses], des [arguments] et des "
                    u"[contre-arguments]) ?",
                    Chaines);
}

static QString questionDestruction(const ModeleEtude &modele, const tEtape &etape) {
    if (etape.nIndElement && modele.tabElements[etape.nIndElement].nIndPremierFils)
        return questionDestructionHypotheses(modele.Chaines);
    return composer(u"Etes-vous sûr(e) de vouloir détruire [l'étape] [%1] ?", modele.Chaines,
                    {etape.strLibelle});
}

Edition DetruireEtape(const ModeleEtude &modele, int nIndEtape) {
    const auto touche = [nIndEtape](const auto &lien) {
        return lien.nIndEtapeAmont == nIndEtape || lien.nIndEtapeAval == nIndEtape;
    };
    const auto detruire = [=](ModeleEtude &m) {
        if (const int nIndElement = m.tabEtapes[nIndEtape].nIndElement)
            detruireBranche(m, nIndElement);
        for (int l = 0; (l = m.tabFluxI.suivante(l));) {
            if (touche(m.tabFluxI[l]))
                m.tabFluxI.retirer(l);
        }
        for (int f = 0; (f = m.tabFluxV.suivante(f));) {
            if (touche(m.tabFluxV[f]))
                m.tabFluxV.retirer(f);
        }
        m.tabEtapes.retirer(nIndEtape);
        accorderFluxH(m);
    };
    return Edition::de(detruire).avecQuestion(
        questionDestruction(modele, modele.tabEtapes[nIndEtape]));
}
