// How long each report takes to build over all the items of the large case, and to export; how that
// grows with the rows; and how quickly the export dialog answers.

#include "grandeaffaire.h"

#include "export/classeur.h"
#include "export/dlgexporter.h"
#include "support/dialogues.h"

#include <QComboBox>

namespace {

void mesurerEtat(GrandeAffaire &affaire, const ModeleEtude &modele, const ChoixEtat &choix) {
    const QString strNumero = choix.etat.strTitre.left(2);
    QList<Etat> etats;
    mesurer(u"%1 build, %2 items"_qs.arg(strNumero).arg(choix.articles.size()), 1,
            [&] { etats = elaborerEtats(choix, modele, *affaire.base); });
    int nNbLignes = 0;
    for (const Etat &etat : etats)
        nNbLignes += etat.tableau.nNbLignes();
    mesurer(
        u"%1 export, %2 rows on %3 sheets"_qs.arg(strNumero).arg(nNbLignes).arg(etats.size()), 1,
        [&] { ExporterEtat(etats, {}, affaire.bac.chemin(u"e.xlsx"_qs), [] { return false; }); });
}

void mesurerDialogue(wndEtude &fenetre) {
    std::optional<dlgExporter> dialogue;
    mesurer(u"open the dialog"_qs, 5, [&] {
        dialogue.emplace(fenetre).show();
        GrandeAffaire::peindre();
    });
    auto *cboEtats = controle<QComboBox>(&*dialogue, u"cboEtats"_qs);
    mesurer(u"list 8,000 items and tick them all"_qs, 5, [&](int n) {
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
    for (const EntreeCatalogue &etat : catalogueEtats(modele, {})) {
        const int nNumero = std::get<EtatPredefini>(etat.definition).nNumero;
        choix[nNumero] = {etat, listerArticles(etat.liste, modele, listes)};
        mesurerEtat(affaire, modele, choix[nNumero]);
    }

    std::puts("\nA quarter of the items:");
    for (const int nNumero : {8, 22}) {
        ChoixEtat quart = choix[nNumero];
        quart.articles.resize(quart.articles.size() / 4);
        mesurerEtat(affaire, modele, quart);
    }

    std::puts("\nOne sheet for each item:");
    for (const int nNumero : {8, 22, 30}) {
        choix[nNumero].bSelectionDansTitre = true;
        mesurerEtat(affaire, modele, choix[nNumero]);
    }
    mesurerMemoire(u"memory"_qs);
}
