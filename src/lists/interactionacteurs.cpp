#include "lists/interactionacteurs.h"

#include "casefile/tablesfiches.h"
#include "plans/drawing/surface_qt.h"
#include "plans/steps/recherches.h"
#include "workbench/popups.h"

InteractionActeurs::InteractionActeurs(Atelier &atelier)
    : Interaction(atelier, *atelier.planEtapes(), *atelier.planEtapes()->titres(), m_gestes)
    , m_affaire(atelier.etude().affaire())
    , m_saisies(atelier.etude(), TypeFiche::Acteur, &atelier) {}

void InteractionActeurs::cliquer(const Clic &clic) {
    const ModeleEtude &modele = m_atelier.modele();
    const int nIndActeurClic = GES_RechercherActeurClic(modele, clic.point.y);
    switch (m_atelier.cadre().outil()) {
    case Outil::Creation:
        CreerActeur(rechercherRangeeClic(modele, clic.point.y));
        break;
    case Outil::Modification:
        if (nIndActeurClic)
            ModifierActeur(nIndActeurClic, clic.bCtrl);
        break;
    case Outil::Destruction:
        if (nIndActeurClic)
            DetruireActeur(nIndActeurClic);
        break;
    default:
        faire(Edition::refus(u"Cet outil ne s'applique pas aux acteurs."_qs, Genre::Exclamation));
    }
}

void InteractionActeurs::ouvrirMenu(const Clic &clic) {
    const ModeleEtude &modele = m_atelier.modele();
    const int nIndActeurClic = GES_RechercherActeurClic(modele, clic.point.y);
    const int nRangee = rechercherRangeeClic(modele, clic.point.y);
    const bool bActeur = nIndActeurClic != 0;
    if (!bActeur && (!nRangee || acteurDe(nRangee).lId))
        return;
    MenuPopup<> popup{
        u"mnuActeur"_qs,
        {{1, u"C&réer [l'acteur]..."_qs, [&] { CreerActeur(nRangee); }, !bActeur},
         {3, u"&Modifier [l'acteur]..."_qs, [&] { ModifierActeur(nIndActeurClic, clic.bCtrl); },
          bActeur},
         {4, u"Modifier le &libellé de [l'acteur]"_qs, [&] { editerLibelle(nIndActeurClic); },
          bActeur && m_page.vue().estNaturelle()}}};
    // Not in the list above: GCC 14 takes four such entries for uninitialized.
    popup.entrees.append(
        {6, u"&Détruire [l'acteur]"_qs, [&] { DetruireActeur(nIndActeurClic); }, bActeur});
    ouvrirPopup(m_atelier, popup);
}

void InteractionActeurs::CreerActeur(int nRangee) {
    if (!nRangee)
        return faire(Edition::refus(u"En dehors de la grille."_qs));
    if (acteurDe(nRangee).lId)
        return faire(Edition::refus(
            composer(u"[Un acteur] existe déjà à cet endroit.", m_atelier.modele().Chaines)));
    m_saisies.ouvrirEditeur(
        {TypeFiche::Acteur, DemandeFiche::Association}, [&](const Fiche &, const Fiche &acteur) {
            return placer(nRangee, acteur) || !m_atelier.etude().bAdministration();
        });
}

// A new actor and his lane are stored together.
bool InteractionActeurs::placer(int nRangee, Fiche acteur) {
    const Edition edition = Edition::ecriture([&](Connexion &connexion, ModeleEtude &modele) {
        acteur = acteur.lId ? lireFiche(connexion, TypeFiche::Acteur, acteur.objet())
                            : insererFiche(connexion, TypeFiche::Acteur, acteur);
        modele.tabActeurs[nRangee] = {acteur.lId, acteur.strLibelle};
    });
    if (!m_atelier.etude().executer(edition))
        return false;
    // The list doesn't know either what another user has added or renamed.
    if (!m_affaire.acteurs.objets().contains(acteur.objet()))
        m_affaire.annoncer(TypeFiche::Acteur, {acteur.objet()});
    return true;
}

void InteractionActeurs::ModifierActeur(int nRangee, bool bSurPlace) {
    if (bSurPlace && m_page.vue().estNaturelle())
        editerLibelle(nRangee);
    else
        m_saisies.modifier(acteurDe(nRangee));
}

void InteractionActeurs::editerLibelle(int nRangee) {
    // Another user may have renamed him.
    const auto fiche = m_saisies.lire(acteurDe(nRangee));
    if (!fiche)
        return;
    const tObjetAffaire acteur = fiche->objet();
    if (acteur != acteurDe(nRangee))
        m_affaire.annoncer(TypeFiche::Acteur, {acteur});
    const GeometrieEtude &g = m_atelier.modele().geometrie;
    const double hauteur = g.nHauteurElement + g.nEntreElementsY / 2.0;
    const int nHaut = arrondir((nRangee - 1) * g.nHauteurLigne - hauteur / 2) - 1;
    m_atelier.ouvrirBoite({u"ediModificationActeur"_qs,
                           &m_image,
                           {0, nHaut},
                           {m_image.width(), arrondir(hauteur) + 2},
                           acteur.strLibelle,
                           couleurQt(lCouleurActeur)},
                          [this, acteur, autres = Concurrence()](const QString &strTexte) mutable {
                              return ModifierLibelleActeur(acteur, strTexte, autres);
                          });
}

// Answers whether the box closes: not while a text that could still be stored isn't.
bool InteractionActeurs::ModifierLibelleActeur(const tObjetAffaire &acteur,
                                               const QString &strLibelle, Concurrence &autres) {
    if (strLibelle == acteur.strLibelle)
        return true;
    if (strLibelle.isEmpty()) {
        faire(Edition::refus(u"Libellé nul impossible."_qs, Genre::Exclamation));
        return true;
    }
    if (!m_affaire.executer([&](Connexion &connexion) {
            retoucherFiche(connexion, TypeFiche::Acteur, {acteur.lId, acteur.strLibelle},
                           {acteur.lId, strLibelle}, autres);
        }))
        return m_affaire.acteurs.rangee(acteur.lId) < 0;
    m_affaire.annoncer(TypeFiche::Acteur, {{acteur.lId, strLibelle}});
    return true;
}

void InteractionActeurs::DetruireActeur(int nRangee) {
    const tObjetAffaire acteur = acteurDe(nRangee);
    const QString strQuestion = composer(u"Etes-vous sûr(e) de vouloir enlever [L'acteur] [%1]?",
                                         m_atelier.modele().Chaines, {acteur.strLibelle});
    const auto enlever = [nRangee](ModeleEtude &modele) { modele.tabActeurs[nRangee] = {}; };
    faire(Edition::de(enlever).avecQuestion(strQuestion));
}

tObjetAffaire InteractionActeurs::acteurDe(int nRangee) const {
    const tActeurRangee &rangee = m_atelier.modele().tabActeurs.at(nRangee);
    return {rangee.lId, rangee.strLibelle};
}
