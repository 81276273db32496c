// How quickly the export dialog answers; how long the slowest three of all reports take to build
// over all the items of the large case, and to export; and how that grows with rows and sheets.

#include "grandeaffaire.h"

#include "export/classeur.h"
#include "export/dlgexporter.h"
#include "support/dialogues.h"

#include <QComboBox>

namespace {

struct MesureEtat {
    QString strNom, strTaille;
    Duree construction, exportation;
};

MesureEtat chronometrerEtat(GrandeAffaire &affaire, const ModeleEtude &modele,
                            const ChoixEtat &choix) {
    QList<Etat> etats;
    const Duree construction =
        chronometrer(1, [&] { etats = elaborerEtats(choix, modele, *affaire.base); });
    int nNbLignes = 0;
    for (const Etat &etat : etats)
        nNbLignes += etat.tableau.nNbLignes();
    const Duree exportation = chronometrer(1, [&] {
        ExporterEtat(etats, {}, affaire.bac.chemin(u"e.xlsx"_qs), [] { return false; });
    });
    return {u"report %1, %2 items"_qs.arg(choix.etat.strTitre.left(2)).arg(choix.articles.size()),
            etats.size() == 1 ? u"%1 rows"_qs.arg(nNbLignes)
                              : u"%1 rows on %2 sheets"_qs.arg(nNbLignes).arg(etats.size()),
            construction, exportation};
}

void afficherEtat(const MesureEtat &mesure) {
    afficher(u"building "_qs + mesure.strNom, mesure.construction);
    afficher(u"exporting its "_qs + mesure.strTaille, mesure.exportation);
}

void mesurerDialogue(wndEtude &fenetre) {
    std::optional<dlgExporter> dialogue;
    mesurer(u"opening the dialog"_qs, 5, [&] {
        dialogue.emplace(fenetre).show();
        GrandeAffaire::peindre();
    });
    auto *cboEtats = controle<QComboBox>(&*dialogue, u"cboEtats"_qs);
    mesurer(u"listing 8,000 items and ticking them all"_qs, 5, [&](int n) {
        cboEtats->setCurrentIndex(
            cboEtats->findText(n % 2 ? u"21"_qs : u"22"_qs, Qt::MatchStartsWith));
        presser(&*dialogue, u"tobSelection_Tous"_qs);
        GrandeAffaire::peindre();
    });
}

} // namespace

int main() {
    GrandeAffaire affaire;
    const auto fenetre = affaire.ouvrir();
    mesurerDialogue(*fenetre);

    const ModeleEtude &modele = fenetre->modele();
    const AffaireOuverte &ouverte = fenetre->etude().affaire();
    const ListesAffaire listes{ouverte.temoins.objets(), ouverte.pieces.objets(),
                               ouverte.acteurs.objets()};
    QHash<int, ChoixEtat> choix;
    QList<MesureEtat> mesures;
    for (const EntreeCatalogue &etat : catalogueEtats(modele, {})) {
        const int nNumero = std::get<EtatPredefini>(etat.definition).nNumero;
        choix[nNumero] = {etat, listerArticles(etat.liste, modele, listes)};
        mesures.append(chronometrerEtat(affaire, modele, choix[nNumero]));
    }
    std::ranges::sort(mesures, std::greater(), [](const MesureEtat &mesure) {
        return mesure.construction.fProcesseur + mesure.exportation.fProcesseur;
    });
    std::ranges::for_each(mesures.first(3), afficherEtat);

    // A quarter of the items, all of them, and one sheet for each.
    for (const int nNumero : {8, 22, 30}) {
        ChoixEtat quart = choix[nNumero], parFeuille = choix[nNumero];
        quart.articles.resize(quart.articles.size() / 4);
        parFeuille.bSelectionDansTitre = true;
        for (const ChoixEtat &variante : {quart, choix[nNumero], parFeuille})
            afficherEtat(chronometrerEtat(affaire, modele, variante));
    }
    mesurerMemoire(u"memory"_qs);
}
