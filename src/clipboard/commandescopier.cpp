#include "casefile/tablespreuves.h"
#include "clipboard/contenucopie.h"
#include "clipboard/copie.h"
#include "clipboard/hypothesestexte.h"
#include "clipboard/pressepapiers.h"
#include "foundation/sablier.h"
#include "workbench/atelier.h"

#include <QClipboard>
#include <QScopeGuard>

namespace {

// Replaces all that the clipboard held. When one form fails, those before it are placed.
void placer(Atelier &atelier, const std::function<void(ContenuCopie &)> &remplir) {
    if (!atelier.etude().estActuelle())
        return;
    const Sablier sablier;
    auto *formes = new ContenuCopie;
    const auto fin = qScopeGuard([formes] { QGuiApplication::clipboard()->setMimeData(formes); });
    remplir(*formes);
}

void ajouterFormatInterne(ContenuCopie &formes, const Connexion &affaire,
                          const FormatInterne &copie) {
    formes.setData(typeMime(copie.format), ecrireFormatInterne(copie));
    formes.strAffaire = affaire.chemin();
}

OptionsDessin optionsImage(const Atelier &atelier, bool bCouleurs) {
    OptionsDessin options = atelier.options();
    options.sortie = Sortie::Exportation;
    options.bCouleurEtapes = options.bCouleurFlux = options.bCouleurElements = bCouleurs;
    return options;
}

// The forms of a branch that other programs read.
void ajouterBranche(ContenuCopie &formes, const Atelier &atelier, int nIndElement, bool bCouleurs) {
    const OptionsDessin options = optionsImage(atelier, bCouleurs);
    formes.ajouterImage({atelier.modele(), {GenrePlan::Hypotheses, nIndElement}, Cadrage::Image},
                        options, u"Application Plan Hypothèses"_qs);
    formes.setText(
        CopierHypothesesTexte(atelier.modele(), nIndElement, options.bPresenceCoordonneesElements));
}

void CopierPlanEtapes(Atelier &atelier, bool bCouleurs) {
    placer(atelier, [&](ContenuCopie &formes) {
        formes.ajouterImage({atelier.modele(), {GenrePlan::Etapes}, Cadrage::AvecActeurs},
                            optionsImage(atelier, bCouleurs), u"Application Plan Etapes"_qs);
    });
}

void CopierPlanHypotheses(Atelier &atelier, bool bCouleurs) {
    placer(atelier, [&](ContenuCopie &formes) {
        ajouterBranche(formes, atelier, ModeleEtude::nRacine, bCouleurs);
    });
}

void copierPlanAffiche(Atelier &atelier, bool bCouleurs) {
    if (atelier.planAffiche() == atelier.planEtapes())
        CopierPlanEtapes(atelier, bCouleurs);
    else if (atelier.planAffiche())
        CopierPlanHypotheses(atelier, bCouleurs);
}

// A step outside the tree has no picture and no outline.
void CopierElement(Atelier &atelier, Sujet sujet, bool bCouleurs) {
    placer(atelier, [&](ContenuCopie &formes) {
        if (sujet.nIndElement)
            ajouterBranche(formes, atelier, sujet.nIndElement, bCouleurs);
        Connexion &affaire = *atelier.etude().connexion();
        ajouterFormatInterne(formes, affaire, copierSujet(affaire, atelier.modele(), sujet));
    });
}

Commandes::Traitement copieFiches(Atelier &atelier, TypeFiche type) {
    const auto faire = [&atelier, type](const Cible &cible) {
        placer(atelier, [&](ContenuCopie &formes) {
            Connexion &affaire = *atelier.etude().connexion();
            const int lIdElement = contenu(atelier.modele(), cible.sujet).lId;
            ajouterFormatInterne(formes, affaire, copierFiches(affaire, type, lIdElement));
        });
    };
    const auto estPossible = [&atelier, type](const Cible &cible) {
        const Preuves preuves =
            lirePreuves(*atelier.etude().connexion(), contenu(atelier.modele(), cible.sujet).lId);
        return type == TypeFiche::Temoin ? !preuves.temoins.isEmpty() : preuves.citeUnePiece();
    };
    return {faire, estPossible};
}

} // namespace

void brancherCopier(Atelier &atelier) {
    Commandes &c = atelier.commandes();
    c.brancher(Commande::CopierAvecCouleurs, [&] { copierPlanAffiche(atelier, true); });
    c.brancher(Commande::CopierSansCouleurs, [&] { copierPlanAffiche(atelier, false); });
    c.brancher(Commande::CopierSujetAvecCouleurs,
               {[&](const Cible &cible) { CopierElement(atelier, cible.sujet, true); }});
    c.brancher(Commande::CopierSujetSansCouleurs,
               {[&](const Cible &cible) { CopierElement(atelier, cible.sujet, false); }});
    c.brancher(Commande::CopierTemoins, copieFiches(atelier, TypeFiche::Temoin));
    c.brancher(Commande::CopierPieces, copieFiches(atelier, TypeFiche::Piece));
}
