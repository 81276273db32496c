#include "plans/hypotheses/commandesarbre.h"

#include "study/arbre.h"

namespace {

const QString &mot(const ModeleEtude &modele, int nType, Tournure tournure) {
    return modele.Chaines.mot(conceptElement(nType), tournure);
}

QString questionDestruction(const ModeleEtude &modele, const tElement &element) {
    const bool bFils = element.nIndPremierFils;
    QStringView strMotif = bFils ? u"détruire %1 [%2] et sa descendance?" : u"détruire %1 [%2] ?";
    if (element.nType == TypeElement::Etape)
        strMotif = bFils ? u"enlever %1 [%2] de ce plan et détruire sa descendance?"
                         : u"enlever %1 [%2] de ce plan ?";
    return u"Etes-vous sûr(e) de vouloir "_qs +
           composer(strMotif, modele.Chaines,
                    {mot(modele, element.nType, Tournure::Le), element.strLibelle});
}

Edition deployer(int nIndElement, bool bBranche, bool bDeploye) {
    return Edition::de([=](ModeleEtude &m) {
        for (int e : bBranche ? GEH_EtablirListeElements(m, nIndElement) : QList<int>{nIndElement})
            m.tabElements.modifier(e).deployer(bDeploye);
    });
}

} // namespace

Edition CreerElementFils(const ModeleEtude &modele, int nIndPere, const TexteObjet &texte) {
    if (modele.tabElements[nIndPere].nType == TypeElement::Contre)
        return Edition::refus(u"Action interdite."_qs);
    return Edition::de(
        [=](ModeleEtude &m) { ajouterFils(m, nIndPere, texte.strLibelle, texte.strCommentaire); });
}

Edition CreerElementFrere(const ModeleEtude &modele, int nIndFrere, const TexteObjet &texte) {
    if (modele.tabElements[nIndFrere].nType == TypeElement::Etape)
        return Edition::refus(u"Action interdite."_qs);
    return Edition::de([=](ModeleEtude &m) {
        ajouterFrere(m, nIndFrere, texte.strLibelle, texte.strCommentaire);
    });
}

QString refusAttache(const ModeleEtude &modele, int nIndElement) {
    if (modele.tabElements[nIndElement].nType == TypeElement::Etape)
        return composer(u"Impossible d'attacher [une étape].", modele.Chaines);
    return {};
}

Edition AttacherElement(const ModeleEtude &modele, int nIndElement, int nIndPere) {
    const tElement &element = modele.tabElements[nIndElement];
    const int nTypePere = modele.tabElements[nIndPere].nType;
    if (element.nType != nTypePere + 1)
        return Edition::refus(
            composer(u"Impossible d'attacher %1 à %2.", modele.Chaines,
                     {mot(modele, element.nType, Tournure::Le),
                      mot(modele, std::min<int>(nTypePere, TypeElement::Argument), Tournure::Ce)}));
    if (element.nIndPere == nIndPere)
        return Edition::refus(u"Action inutile."_qs, Genre::Exclamation);
    return Edition::de([=](ModeleEtude &m) { attacherBranche(m, nIndElement, nIndPere); });
}

Edition DeplacerElement(const ModeleEtude &modele, int nIndElement, int nIndPrecedent) {
    if (nIndPrecedent == nIndElement ||
        nIndPrecedent == modele.tabElements[nIndElement].nIndFrerePrecedent)
        return {};
    return Edition::de([=](ModeleEtude &m) { deplacerBranche(m, nIndElement, nIndPrecedent); });
}

Edition DetruireElement(const ModeleEtude &modele, int nIndElement, bool bDescendance) {
    const tElement &element = modele.tabElements[nIndElement];
    if (element.nIndPremierFils && !bDescendance)
        return Edition::refus(composer(u"Destruction impossible : %1 comporte au moins %2.",
                                       modele.Chaines,
                                       {mot(modele, element.nType, Tournure::Ce),
                                        mot(modele, element.nType + 1, Tournure::Un)}));
    return Edition::de([=](ModeleEtude &m) { detruireBranche(m, nIndElement); })
        .avecQuestion(questionDestruction(modele, element));
}

Edition DeployerElement(int nIndElement, bool bBranche) {
    return deployer(nIndElement, bBranche, true);
}

Edition ReplierElement(int nIndElement, bool bBranche) {
    return deployer(nIndElement, bBranche, false);
}
