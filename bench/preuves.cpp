// How long the proofs editor and a judgement dialog take to open on the large case, and their "OK"
// to give back the painted plan.

#include "grandeaffaire.h"

#include "casefile/tablespreuves.h"
#include "proofs/dlgjugement.h"
#include "proofs/dlgpreuves.h"
#include "support/dialogues.h"

namespace {

template <typename T> using Ouverts = std::vector<std::unique_ptr<T>>;
constexpr int nFois = 11;

template <typename T> void montrer(Ouverts<T> &ouverts, T *dialogue) {
    ouverts.emplace_back(dialogue)->show();
    GrandeAffaire::peindre();
}

void mesurerPreuves(wndEtude &fenetre, int nIndElement, const QString &strQuoi) {
    Ouverts<dlgPreuves> ouverts;
    mesurer(u"opening "_qs + strQuoi, nFois, [&] {
        montrer(ouverts, new dlgPreuves(fenetre, {0, nIndElement}, {}, &fenetre));
    });
    mesurer(u"removing a witness there"_qs, nFois, [&](int n) {
        presser(ouverts[n].get(), u"tobOutils_Detruire"_qs);
        GrandeAffaire::peindre();
    });
    mesurer(u"OK, with the purge"_qs, nFois, [&](int n) {
        presser(ouverts[n].get(), u"btnOk"_qs);
        GrandeAffaire::peindre();
    });
}

// 50 witnesses, each with 4 testimonies and 2 exhibits.
Preuves dossierEpais(const AffaireOuverte &affaire) {
    const QList<Complement> dits(4,
                                 {0, u"A vu une camionnette grise quitter le quai vers 23 h"_qs});
    Preuves preuves;
    for (int n = 0; n < 50; ++n)
        preuves.temoins.append(
            {{.lId = affaire.temoins.objets().at(n).lId, .complements = dits},
             {{.lId = affaire.pieces.objets().at(2 * n).lId, .complements = dits.first(2)},
              {affaire.pieces.objets().at(2 * n + 1).lId}}});
    return preuves;
}

} // namespace

int main() {
    GrandeAffaire affaire;
    const std::unique_ptr<wndEtude> fenetre = affaire.ouvrir();
    fenetre->afficher(Onglet::Hypotheses);
    const Liste<tElement> &elements = fenetre->modele().tabElements;
    int nHypothese = ModeleEtude::nRacine;
    while (elements[nHypothese].nType != TypeElement::Hypothese ||
           !elements[nHypothese].bPresencePreuves)
        nHypothese = elements.suivante(nHypothese);

    mesurerPreuves(*fenetre, nHypothese, u"the proofs editor"_qs);
    AffaireOuverte &ouverte = fenetre->etude().affaire();
    ouverte.executer([&](Connexion &base) {
        remplacerPreuves(base, elements[nHypothese].lId, dossierEpais(ouverte));
    });
    mesurerPreuves(*fenetre, nHypothese, u"the same on 200 rows"_qs);

    Ouverts<dlgJugement> ouverts;
    mesurer(u"opening a judgement dialog"_qs, nFois,
            [&] { montrer(ouverts, new dlgJugement(*fenetre, nHypothese)); });
    mesurer(u"OK"_qs, nFois, [&](int n) {
        presser(ouverts[n].get(), u"optJugement_%1"_qs.arg(1 + n % 4));
        presser(ouverts[n].get(), u"btnOk"_qs);
        fenetre->etude().executer(preuves::juger({0, nHypothese}, ouverts[n]->jugement()));
        GrandeAffaire::peindre();
    });
}
