#include "plans/hypotheses/gestes.h"

#include "foundation/reglages.h"
#include "plans/drawing/retourhypotheses.h"
#include "plans/hypotheses/commandesarbre.h"
#include "plans/hypotheses/recherches.h"
#include "study/arbre.h"

namespace hypotheses {

namespace {

constexpr QStringView strEchap = u"<Appuyez sur 'Echap' pour annuler>";

// Among those that are drawn.
int elementSous(const ModeleEtude &modele, PointLogique point) {
    const int nIndElement = GEH_RechercherElementClic(modele, point);
    return nIndElement == ModeleEtude::nRacine ? 0 : nIndElement;
}

class GlissementElement : public Glissement {
public:
    explicit GlissementElement(int nIndElement) : m_nIndElement(nIndElement) {}

    bool suivre(const ModeleEtude &modele, PointLogique souris) override {
        const Liste<tElement> &elements = modele.tabElements;
        Place place{0, elements[elements[m_nIndElement].nIndPere].nIndPremierFils};
        while (place.nIndSuivant && elements[place.nIndSuivant].lY < souris.y)
            place = {place.nIndSuivant, elements[place.nIndSuivant].nIndFrereSuivant};
        m_cible.reset();
        if (place.nIndPrecedent != m_nIndElement && place.nIndSuivant != m_nIndElement)
            m_cible = place;
        return true;
    }

    Retour retour(const ModeleEtude &modele) const override {
        Retour figures{AFH_DessinerElementSouris(modele, m_nIndElement)};
        if (m_cible)
            figures += AFH_DessinerDeplacementSouris(modele, m_nIndElement, m_cible->nIndPrecedent,
                                                     m_cible->nIndSuivant);
        return figures;
    }

    Pointeur pointeur() const override { return Pointeur::DeplacementElement; }
    QString indication() const override { return strEchap.toString(); }

    Edition poser(const ModeleEtude &modele) const override {
        return m_cible ? DeplacerElement(modele, m_nIndElement, m_cible->nIndPrecedent) : Edition();
    }

private:
    struct Place {
        int nIndPrecedent;
        int nIndSuivant;
    };

    int m_nIndElement;
    std::optional<Place> m_cible; // none where the element stands
};

// An only child has nowhere to go, and says so from the start.
class GlissementInutile : public Glissement {
public:
    bool suivre(const ModeleEtude &, PointLogique) override { return false; }
    Retour retour(const ModeleEtude &) const override { return {}; }
    Pointeur pointeur() const override { return Pointeur::Defaut; }
    QString indication() const override { return u"Déplacement inutile."_qs; }
    Edition poser(const ModeleEtude &) const override {
        return Edition::refus(indication(), Genre::Exclamation);
    }
};

} // namespace

// Ctrl changes the pointer over a box that deploys or folds.
bool GestesHypotheses::enfoncer(const ContexteGestes &c, int nTouche) {
    return Gestes::enfoncer(c, nTouche) || nTouche == Qt::Key_Control;
}

bool GestesHypotheses::lacher(int nTouche) {
    return Gestes::lacher(nTouche) || nTouche == Qt::Key_Control;
}

std::unique_ptr<Glissement> GestesHypotheses::saisir(const ModeleEtude &modele,
                                                     PointLogique point) {
    const int nIndElement = elementSous(modele, point);
    if (!nIndElement)
        return {};
    const tElement &element = modele.tabElements[nIndElement];
    if (!element.nIndFrerePrecedent && !element.nIndFrereSuivant)
        return std::make_unique<GlissementInutile>();
    return std::make_unique<GlissementElement>(nIndElement);
}

Suite GestesHypotheses::cliquer(const ContexteGestes &c, const Clic &clic) {
    const int nIndElement = elementSous(c.modele, clic.point);
    if (const auto attache = std::exchange(m_attache, {}))
        return nIndElement ? AttacherElement(c.modele, attache->nIndElement, nIndElement) : Suite();
    if (const int nIndBouton = GEH_RechercherBoutonClic(c.modele, clic.point))
        return basculer(c.modele, nIndBouton, clic.bCtrl);
    return nIndElement ? appliquerOutil(c, nIndElement, clic) : Suite();
}

Edition GestesHypotheses::basculer(const ModeleEtude &modele, int nIndElement, bool bCtrl) const {
    if (bCtrl || !modele.tabElements[nIndElement].bDeploiement)
        return DeployerElement(nIndElement, bCtrl);
    return ReplierElement(nIndElement, !m_reglages.bMemorisationArchitecture);
}

Suite GestesHypotheses::appliquerOutil(const ContexteGestes &c, int nIndElement, const Clic &clic) {
    switch (c.outil) {
    case Outil::Creation:
        return agir(c.modele, Action::CreerFils, nIndElement, clic);
    case Outil::Flux:
        return agir(c.modele, Action::Attacher, nIndElement, clic);
    case Outil::Modification:
        return agir(c.modele, Action::Modifier, nIndElement, clic);
    case Outil::Destruction:
        return agir(c.modele, Action::Detruire, nIndElement, clic);
    case Outil::Preuves:
        return Ordre{Commande::EtablirPreuves, {sujetElement(c.modele, nIndElement)}};
    case Outil::Jugement:
        return Ordre{Commande::EtablirJugement, {sujetElement(c.modele, nIndElement)}};
    }
    return {};
}

Suite GestesHypotheses::agir(const ModeleEtude &modele, Action action, int nIndElement,
                             const Clic &clic) {
    switch (action) {
    case Action::CreerFils:
    case Action::CreerFrere:
        return DemandeCreation{nIndElement, action == Action::CreerFrere, clic.bCtrl};
    case Action::Modifier:
    case Action::ModifierLibelle:
        return DemandeModification{nIndElement, clic.bCtrl || action == Action::ModifierLibelle};
    case Action::Detruire:
    case Action::DetruireBranche:
        return DetruireElement(modele, nIndElement,
                               clic.bCtrl || action == Action::DetruireBranche);
    case Action::AccederEtapes:
        return DemandeAcces{sujetElement(modele, nIndElement).nIndEtape};
    case Action::Attacher:
        if (const QString strRefus = refusAttache(modele, nIndElement); !strRefus.isEmpty())
            return Edition::refus(strRefus);
        m_attache = {nIndElement, clic.point};
    }
    return {};
}

QString GestesHypotheses::nommer(const ModeleEtude &modele, PointLogique point) const {
    const int nIndElement = elementSous(modele, point);
    if (!nIndElement)
        return {};
    const tElement &element = modele.tabElements[nIndElement];
    return m_reglages.bPresenceCoordonneesElements ? texteElement(element) : element.strLibelle;
}

Pointeur GestesHypotheses::pointeurSurvol(const ContexteGestes &c) const {
    const int nIndElement = GEH_RechercherBoutonClic(c.modele, souris(c));
    if (!nIndElement)
        return Pointeur::Defaut;
    if (bToucheCtrl())
        return Pointeur::DeploiementComplet;
    return c.modele.tabElements[nIndElement].bDeploiement ? Pointeur::Repliement
                                                          : Pointeur::Deploiement;
}

Affichage GestesHypotheses::affichage(const ContexteGestes &c) const {
    if (m_attache)
        return afficher(c,
                        {AFH_DessinerElementSouris(c.modele, m_attache->nIndElement),
                         ligne(m_attache->debut, souris(c))},
                        Pointeur::AttacherElement, strEchap.toString());
    Affichage affichage = Gestes::affichage(c);
    if (!glissement())
        affichage.pointeur = pointeurSurvol(c);
    return affichage;
}

} // namespace hypotheses
