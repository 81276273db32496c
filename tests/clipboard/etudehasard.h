#pragma once

#include "casefile/tablesfiches.h"
#include "casefile/tablespreuves.h"
#include "study/arbre.h"
#include "study/enregistrement.h"
#include "study/grille.h"

#include <random>

// Fills an empty study with some of everything that is stored, in awkward words, and its case with
// witnesses, exhibits and actors of whom many are namesakes.
class EtudeHasard {
public:
    EtudeHasard(Connexion &base, unsigned nGraine) : m_base(base), m_hasard(nGraine) {}

    void remplir(const ModeleEtude &vide, int nNbEtapes) {
        Transaction transaction(m_base);
        m_temoins = ajouterFiches(TypeFiche::Temoin);
        m_pieces = ajouterFiches(TypeFiche::Piece);
        const QList<int> acteurs = ajouterFiches(TypeFiche::Acteur);
        const ModeleEtude modele = modifierEtude(m_base, vide, [&](ModeleEtude &m) {
            m.geometrie.nNbColonnes = 12;
            m.geometrie.nLargeurElement = 100 + tirer(50);
            m.couleurs.lCouleurContre = tirer(0xFFFFFF);
            for (int nRangee : {1, 2, 5, 8})
                m.tabActeurs[nRangee].lId = acteurs.at(tirer(int(acteurs.size())));
            for (int n = 0; n < nNbEtapes; ++n)
                ajouterEtape(m, n);
        });
        for (const auto [place, etape] : modele.tabEtapes)
            ajouterPreuves(m_base, etape.lId, preuves());
        for (const auto [place, element] : modele.tabElements) {
            if (element.nType > TypeElement::Etape)
                ajouterPreuves(m_base, element.lId, preuves());
        }
        m_base.executer(u"Update ETUDE Set COM_ETUDE=?"_qs, {texte()});
        transaction.valider();
    }

private:
    int tirer(int nNombre) { return int(m_hasard() % unsigned(nNombre)); }
    float position() { return float(tirer(300)) / 97; }

    QString texte() {
        const QStringList mots{u"Été"_qs,    u"l'a \"dit\""_qs, u"</LIB>"_qs, u"<PIECE ID=1>"_qs,
                               u"<LT/>"_qs,  u"a\r\nb"_qs,      u"%1 ? &"_qs, u"雪 🙂"_qs,
                               u"a\tb <"_qs, u"</ELEMENTS>"_qs};
        return mots.at(tirer(10)) + (tirer(2) ? mots.at(tirer(10)) : QString());
    }

    QList<int> ajouterFiches(TypeFiche type) {
        QList<int> identifiants;
        for (const QString &strLibelle : {u"Éloi"_qs, u"ÉLOI"_qs, u"Éloi"_qs, texte(), texte()}) {
            Fiche fiche;
            for (const ChampFiche &champ : champsFiche(type))
                fiche.*champ.membre = texte();
            fiche.strLibelle = strLibelle;
            if (type != TypeFiche::Acteur && tirer(2))
                fiche.fichiers = {CheminFichier(u"/a/<b>.txt"_qs), CheminFichier(u"D\\c.pdf"_qs)};
            identifiants.append(insererFiche(m_base, type, fiche).lId);
        }
        return identifiants;
    }

    void inventer(tContenu &contenu, bool bJuge) {
        contenu.strLibelle = texte();
        contenu.strCommentaire = tirer(2) ? texte() : QString();
        if (bJuge)
            lireJugement(contenu, tirer(5), texte());
    }

    void ajouterEtape(ModeleEtude &m, int n) {
        tEtape etape;
        inventer(etape, true);
        placerEtape(m.geometrie, etape, 1 + n / 2, 1 + n % 2);
        const int nIndEtape = m.tabEtapes.ajouter(etape);
        if (n % 3 != 2)
            ajouterBranche(m, ajouterNoeudEtape(m, nIndEtape));
        ajouterFluxH(m, n < 2 ? 0 : nIndEtape - 2, nIndEtape);
        if (n % 2) {
            tFluxV flux;
            inventer(flux);
            flux.nIndEtapeAmont = nIndEtape;
            flux.nIndEtapeAval = nIndEtape - 1;
            m.tabFluxV.ajouter(flux);
        }
    }

    void ajouterBranche(ModeleEtude &m, int nIndPere) {
        const int nType = m.tabElements[nIndPere].nType + 1;
        for (int n = nType > TypeElement::Contre ? 0 : tirer(4); n; --n) {
            const int nIndFils = ajouterFils(m, nIndPere);
            inventer(m.tabElements.modifier(nIndFils), nType == TypeElement::Hypothese);
            ajouterBranche(m, nIndFils);
        }
        if (!tirer(5))
            m.tabElements.modifier(nIndPere).deployer(false);
    }

    void inventer(tLibelleFlux &flux) {
        flux.strLibelle = texte();
        flux.strCommentaire = texte();
        flux.bAvecCondition = tirer(2);
        flux.strCondition = flux.bAvecCondition ? texte() : QString();
        flux.bPosAutoLibelle = tirer(2);
        flux.bPosAutoAncrage = tirer(2);
        for (float *f : {&flux.fXLibelle, &flux.fYLibelle, &flux.fXAncrage, &flux.fYAncrage})
            *f = position();
    }

    // Some also leave the plan, by a second link.
    void ajouterFluxH(ModeleEtude &m, int nIndAmont, int nIndAval) {
        tFluxH flux;
        inventer(flux);
        flux.nSegmentAncrage = 1;
        tFluxI lien{.nIndFluxH = m.tabFluxH.ajouter(flux),
                    .nIndEtapeAmont = nIndAmont,
                    .nIndEtapeAval = nIndAval,
                    .nNbPoints = 2 * tirer(4)};
        lien.bTraceAuto = !lien.nNbPoints;
        for (PointGrille &point : lien.tabPointsGrille)
            point = {position(), position()};
        int nIndLien = m.tabFluxH.modifier(lien.nIndFluxH).nIndPremierFluxI =
            m.tabFluxI.ajouter(lien);
        if (nIndAmont && tirer(2))
            nIndLien = m.tabFluxI.ajouter({0, lien.nIndFluxH, nIndAmont});
        tFluxH &range = m.tabFluxH.modifier(lien.nIndFluxH);
        range.nIndFluxILibelle = range.nIndFluxIAncrage = nIndLien;
    }

    QList<Citation> citer(const QList<int> &identifiants) {
        QList<Citation> citations;
        for (const int lId : identifiants) {
            if (tirer(5))
                continue;
            Citation &citation = citations.emplaceBack(Citation{lId});
            for (int n = tirer(4); n; --n)
                citation.complements.append({0, texte(), texte()});
        }
        return citations;
    }

    Preuves preuves() {
        Preuves resultat{{}, citer(m_pieces)};
        for (const Citation &temoin : citer(m_temoins))
            resultat.temoins.append({temoin, citer(m_pieces)});
        return resultat;
    }

    Connexion &m_base;
    std::mt19937 m_hasard;
    QList<int> m_temoins, m_pieces;
};
