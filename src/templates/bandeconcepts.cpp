#include "templates/bandeconcepts.h"

#include "foundation/litteraux.h"
#include "foundation/sablier.h"
#include "plans/drawing/surface_qt.h"
#include "study/basemodeles.h"
#include "templates/concepts.h"

BandeConcepts::BandeConcepts(Atelier &atelier)
    : Interaction(atelier, *atelier.planHypotheses(), *atelier.planHypotheses()->titres(),
                  m_gestes) {}

void BandeConcepts::cliquer(const Clic &clic) {
    if (!clic.bCtrl || !m_page.vue().estNaturelle())
        return;
    for (Concept notion : conceptsArbre) {
        if (titreConcept(m_atelier.modele(), notion).cadre.contient({clic.point.x, 0}))
            return ModifierConcept(notion);
    }
}

void BandeConcepts::ModifierConcept(Concept notion) {
    const ModeleEtude &modele = m_atelier.modele();
    // A colleague may have changed the template that the study takes its words from.
    if (!m_atelier.etude().EtablirModele(modele.lIdModele, true))
        return;
    const auto [cadre, lCouleur] = titreConcept(modele, notion);
    m_atelier.ouvrirBoite(
        {.strNom = u"ediModificationConcept"_qs,
         .image = &m_image,
         .coin = {cadre.gauche - 1, cadre.haut - 1},
         .taille = {cadre.largeur() + 2, cadre.hauteur() + 2},
         .strTexte = modele.Chaines.mot(notion, Tournure::Nom),
         .fond = couleurQt(lCouleur),
         .nTaille =
             std::max(nTaillePlans, int(tailleConcepts(modele, m_atelier.cadre().mesure())))},
        [this, notion, autres = Concurrence()](const QString &strTitre) mutable {
            // Lines may have been pasted.
            return ModifierLibelleConcept(
                notion, texteStocke(QString(strTitre).replace(u"\r\n"_qs, u" "_qs)), autres);
        });
}

bool BandeConcepts::ModifierLibelleConcept(Concept notion, const QString &strTitre,
                                           Concurrence &autres) {
    if (strTitre == m_atelier.modele().Chaines.mot(notion, Tournure::Nom))
        return true;
    if (strTitre.isEmpty()) {
        m_atelier.cadre().signaler(u"Libellé nul impossible."_qs, Genre::Exclamation);
        return true;
    }
    bool bFermer = false;
    tenter([&] {
        bFermer = renommer(notion, strTitre, autres) || !m_atelier.etude().bAdministration();
    });
    return bFermer;
}

// Two files can't share a transaction: the template is written first, and one that was made for a
// study that then can't take it goes again.
bool BandeConcepts::renommer(Concept notion, const QString &strTitre, Concurrence &autres) {
    const Sablier sablier;
    Connexion &modeles = m_atelier.cadre().exigerModeles();
    const int lIdAncien = m_atelier.modele().lIdModele;
    // The generic words that a new template begins with are nobody's change.
    const bool bNouveau = !lireLibelleModele(modeles, lIdAncien);
    const int lIdModele = reformulerModele(modeles, lIdAncien, [&](const Vocabulaire &Chaines) {
        const bool bRemplace =
            bNouveau ||
            autres.remplace(u"le titre"_qs, m_atelier.modele().Chaines.mot(notion, Tournure::Nom),
                            strTitre, Chaines.mot(notion, Tournure::Nom));
        autres.verifier();
        return bRemplace ? renommerConcept(Chaines, notion, strTitre) : Chaines;
    });
    if (lIdModele != lIdAncien && !m_atelier.etude().EtablirModele(lIdModele, true)) {
        try {
            detruireModele(modeles, lIdModele);
        } catch (const Erreur &) {
            // The user knows of the failure already, and the template does no harm.
        }
        return false;
    }
    Q_EMIT m_atelier.cadre().annonces.modelesChanges();
    return true;
}
