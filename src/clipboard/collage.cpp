#include "clipboard/collage.h"

#include "casefile/tablespreuves.h"
#include "plans/steps/commandesetapes.h"
#include "study/arbre.h"

#include <algorithm>

namespace {

void remplir(tContenu &contenu, const ElementCopie &copie) {
    contenu = copie.contenu;
    contenu.lId = 0;
    contenu.bPresencePreuves = !copie.preuves.estVide();
}

// As the last children of the parent.
void ajouterBranches(ModeleEtude &modele, int nIndPere, const QList<ElementCopie> &copies) {
    int nIndElement = 0;
    for (const ElementCopie &copie : copies) {
        nIndElement =
            nIndElement ? ajouterFrere(modele, nIndElement, {}, {}) : ajouterFils(modele, nIndPere);
        remplir(modele.tabElements.modifier(nIndElement), copie);
        ajouterBranches(modele, nIndElement, copie.fils);
    }
}

// Those of the branches that ajouterBranches() has made, once these have their identifiers.
PreuvesElements preuvesBranches(const ModeleEtude &modele, int nIndPere,
                                const QList<ElementCopie> &copies,
                                const RepriseCitations &reprise) {
    PreuvesElements preuves;
    const QList<int> fils = listerFils(modele, nIndPere).last(copies.size());
    for (qsizetype i = 0; i < copies.size(); ++i) {
        preuves.append({modele.tabElements[fils[i]].lId, reprise.traduire(copies[i].preuves)});
        preuves += preuvesBranches(modele, fils[i], copies[i].fils, reprise);
    }
    return preuves;
}

template <typename T> void retirerCitees(QList<T> &citations, const QList<T> &citees) {
    citations.removeIf([&](const T &citation) {
        return std::ranges::find(citees, citation.lId, &T::lId) != citees.end();
    });
}

} // namespace

Edition CollerEtape(const ModeleEtude &modele, Case place, const FormatInterne &copie,
                    const Reprendre &reprendre) {
    Edition edition = ajouterEtape(modele, place);
    edition.planifier = [=, creer = edition.planifier](ModeleEtude &m) {
        creer(m);
        const int nIndEtape = GEE_RechercherEtapeCase(m, place);
        remplir(m.tabEtapes.modifier(nIndEtape), copie.tete);
        if (copie.bPresence)
            ajouterBranches(m, ajouterNoeudEtape(m, nIndEtape), copie.tete.fils);
    };
    edition.ecrire = [=](Connexion &connexion, ModeleEtude &m) {
        const RepriseCitations reprise = reprendre(connexion);
        const tEtape &etape = m.tabEtapes[GEE_RechercherEtapeCase(m, place)];
        ajouterPreuves(connexion, etape.lId, reprise.traduire(copie.tete.preuves));
        if (copie.bPresence)
            ajouterPreuves(connexion,
                           preuvesBranches(m, etape.nIndElement, copie.tete.fils, reprise));
    };
    return edition;
}

Edition CollerElement(int nIndPere, const FormatInterne &copie, const Reprendre &reprendre) {
    return Edition::de([=](ModeleEtude &m) { ajouterBranches(m, nIndPere, {copie.tete}); },
                       [=](Connexion &connexion, ModeleEtude &m) {
                           ajouterPreuves(connexion, preuvesBranches(m, nIndPere, {copie.tete},
                                                                     reprendre(connexion)));
                       });
}

Edition associerFiches(Sujet sujet, const FormatInterne &copie, const Reprendre &reprendre) {
    Preuves copiees;
    for (const Fiche &temoin : copie.fiches.temoins)
        copiees.temoins.append(TemoinCite{{temoin.lId, temoin.strLibelle}});
    for (const Fiche &piece : copie.fiches.pieces)
        copiees.pieces.append({piece.lId, piece.strLibelle});
    if (copiees.estVide())
        return {};

    return Edition::ecriture([=](Connexion &connexion, ModeleEtude &m) {
        const int lIdElement = contenu(m, sujet).lId;
        const Preuves citees = lirePreuves(connexion, lIdElement);
        Preuves nouvelles = reprendre(connexion).traduire(copiees);
        retirerCitees(nouvelles.temoins, citees.temoins);
        retirerCitees(nouvelles.pieces, citees.pieces);
        ajouterPreuves(connexion, lIdElement, nouvelles);
        definirContenu(m, sujet, [](tContenu &c) { c.bPresencePreuves = true; });
    });
}
