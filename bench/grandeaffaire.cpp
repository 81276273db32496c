// Writes the large case that grandeaffaire.h describes. Always the same one.
//
//     ecrire_grande_affaire FILE.mdb

#include "casefile/tablespreuves.h"
#include "study/arbre.h"
#include "study/enregistrement.h"
#include "study/etudes.h"
#include "study/grille.h"
#include "support/bac.h"

#include <cstdio>
#include <random>

namespace {

constexpr int nNbEtudes = 10, nNbEtapes = 1000, nNbLiens = 1500, nNbObjets = 5000;

class Auteur {
public:
    explicit Auteur(Connexion &base) : m_base(base) {}

    void ecrire() {
        m_temoins = ajouterObjets(u"TEMOIN"_qs, Famille::Temoin, u"Témoin %1"_qs, nNbObjets);
        m_pieces = ajouterObjets(u"PIECE"_qs, Famille::Piece, u"Pièce %1"_qs, nNbObjets);
        m_acteurs = ajouterObjets(u"ACTEUR"_qs, Famille::Acteur, u"Parking %1"_qs,
                                  GeometrieEtude::nNbLignesMax);
        attacherFichiers(u"TEMOIN"_qs, m_temoins);
        attacherFichiers(u"PIECE"_qs, m_pieces);
        for (int n = 1; n <= nNbEtudes; ++n)
            ajouterEtude(u"Étude %1"_qs.arg(n));
    }

private:
    int tirer(int nNombre) { return int(m_hasard() % unsigned(nNombre)); }

    QList<int> ajouterObjets(const QString &strTable, Famille famille, const QString &strLibelle,
                             int nNombre) {
        QList<int> objets;
        for (int n = 1; n <= nNombre; ++n) {
            objets.append(BAS_ObtenirIdentifiant(m_base, famille));
            m_base.executer(u"Insert Into %1 (ID_%1,LIB_%1) Values (?,?)"_qs.arg(strTable),
                            {objets.last(), strLibelle.arg(n)});
        }
        return objets;
    }

    void attacherFichiers(const QString &strTable, const QList<int> &objets) {
        for (int n = 0; n < objets.size(); n += 2) {
            const int lId = BAS_ObtenirIdentifiant(m_base, Famille::Fichier);
            m_base.executer(u"Insert Into FICHIER Values (?,?,'/srv/dossier',0)"_qs,
                            {lId, u"Document %1.pdf"_qs.arg(lId)});
            m_base.executer(u"Insert Into R_%1_FICHIER Values (?,?)"_qs.arg(strTable),
                            {objets.at(n), lId});
        }
    }

    void ajouterEtude(const QString &strLibelle) {
        ModeleEtude vide;
        vide.strLibelleEtude = strLibelle;
        vide.lIdModele = 1;
        vide.lIdEtude = creerEtude(m_base, strLibelle, vide.lIdModele, {});
        const ModeleEtude modele = modifierEtude(m_base, vide, [this](ModeleEtude &m) {
            m.geometrie.nNbColonnes = GeometrieEtude::nNbColonnesMax;
            m.geometrie.nNbLignes = GeometrieEtude::nNbLignesMax;
            for (int n = 0; n < m_acteurs.size(); ++n)
                m.tabActeurs[n + 1].lId = m_acteurs.at(n);
            ajouterEtapes(m);
            ajouterLiens(m);
        });
        for (auto [place, element] : modele.tabElements) {
            if (place % 3 == 0)
                ajouterPreuves(m_base, element.lId, inventerPreuves());
        }
    }

    void ajouterEtapes(ModeleEtude &modele) {
        for (int i = 0; i < nNbEtapes; ++i) {
            const int nCellule = i * 12 / 5, nNbLignes = modele.geometrie.nNbLignes;
            tEtape etape;
            etape.strLibelle = u"Le témoin %1 quitte le parking"_qs.arg(i + 1);
            if (i % 10 == 0)
                etape.strCommentaire = u"D'après le relevé du portillon."_qs;
            etape.nJugement = i % 5;
            placerEtape(modele.geometrie, etape, nCellule / nNbLignes + 1,
                        nCellule % nNbLignes + 1);
            const int nIndEtape = modele.tabEtapes.ajouter(etape);
            ajouterHypotheses(modele, ajouterNoeudEtape(modele, nIndEtape), i + 1);
        }
    }

    // 3 hypotheses, 8 arguments and 8 counter-arguments.
    void ajouterHypotheses(ModeleEtude &modele, int nIndNoeud, int nEtape) {
        for (int h = 1; h <= 3; ++h) {
            const int nIndHypothese =
                ajouterFils(modele, nIndNoeud, u"Départ prévu %1-%2"_qs.arg(nEtape).arg(h));
            modele.tabElements.modifier(nIndHypothese).nJugement = tirer(5);
            for (int a = 1; a <= (h < 3 ? 3 : 2); ++a) {
                const QString strNumero = u"%1-%2-%3"_qs.arg(nEtape).arg(h).arg(a);
                ajouterFils(modele,
                            ajouterFils(modele, nIndHypothese, u"Billet acheté "_qs + strNumero),
                            u"Billet remboursé "_qs + strNumero);
            }
        }
    }

    void ajouterLiens(ModeleEtude &modele) {
        for (int i = 0; i < nNbLiens; ++i) {
            tFluxH flux;
            flux.strLibelle = u"appel %1"_qs.arg(i + 1);
            tFluxI lien;
            lien.nIndFluxH = modele.tabFluxH.ajouter(flux);
            lien.nIndEtapeAmont = 1 + tirer(nNbEtapes);
            lien.nIndEtapeAval = 1 + (lien.nIndEtapeAmont + tirer(nNbEtapes - 1)) % nNbEtapes;
            const int nIndLien = modele.tabFluxI.ajouter(lien);
            modele.tabFluxH.modifier(lien.nIndFluxH).nIndPremierFluxI = nIndLien;
        }
    }

    // A witness with a testimony, and an exhibit with a characteristic: his own, or a free one.
    Preuves inventerPreuves() {
        TemoinCite temoin;
        temoin.lId = m_temoins.at(tirer(nNbObjets));
        temoin.complements = {{0, u"A vu la voiture sortir"_qs}};
        Citation piece{m_pieces.at(tirer(nNbObjets))};
        piece.complements = {{0, u"Horodatée à 22 h 14"_qs}};
        Preuves preuves;
        (tirer(2) ? temoin.pieces : preuves.pieces).append(piece);
        preuves.temoins.append(temoin);
        return preuves;
    }

    Connexion &m_base;
    std::mt19937 m_hasard{1};
    QList<int> m_temoins, m_pieces, m_acteurs;
};

} // namespace

int main(int argc, char **argv) {
    const QCoreApplication programme(argc, argv);
    if (argc != 2) {
        std::fputs("Usage: ecrire_grande_affaire FILE.mdb\n", stderr);
        return 2;
    }
    const Bac bac;
    const QString strBase = bac.creerAffaire();
    try {
        const auto base = ODBC_Connecter(u"Grande affaire"_qs, strBase);
        Transaction transaction(*base);
        Auteur(*base).ecrire();
        transaction.valider();
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
    return QFile::copy(strBase, programme.arguments().at(1)) ? 0 : 1;
}
