#pragma once

#include "study/arbre.h"
#include "study/grille.h"

#include <QRegularExpression>

// A tree written as text: "E(H(A B) I) F[J]" has two steps. Children stand in parentheses, or in
// brackets when they are folded away.

// The steps are put on the steps plan too, one below the other. Text n of the vocabulary is "mn".
inline void planter(ModeleEtude &modele, const QString &strArbre) {
    for (int n = 1; n <= Vocabulaire::nNbChaines; ++n)
        modele.Chaines.definir(n, u"m%1"_qs.arg(n));
    int nIndPere = ModeleEtude::nRacine, nIndDernier = 0;
    static const QRegularExpression signe(uR"([^\s()\[\]]+|\S)"_qs);
    for (const QRegularExpressionMatch &m : signe.globalMatch(strArbre)) {
        const QString mot = m.captured();
        if (mot == u'(' || mot == u'[') {
            nIndPere = nIndDernier;
        } else if (mot == u')' || mot == u']') {
            modele.tabElements.modifier(nIndPere).deployer(mot == u')');
            nIndPere = modele.tabElements[nIndPere].nIndPere;
        } else if (nIndPere != ModeleEtude::nRacine) {
            nIndDernier = ajouterFils(modele, nIndPere, mot);
        } else {
            tEtape etape;
            etape.strLibelle = mot;
            placerEtape(modele.geometrie, etape, 1, modele.tabEtapes.nombre() + 1);
            nIndDernier = ajouterNoeudEtape(modele, modele.tabEtapes.ajouter(etape));
        }
    }
    GEH_CalculerCoordonnees(modele);
}

inline QString croquis(const ModeleEtude &modele, int nIndPere = ModeleEtude::nRacine) {
    QStringList mots;
    int nIndPrecedent = 0;
    for (int f : listerFils(modele, nIndPere)) {
        const tElement &fils = modele.tabElements[f];
        if (fils.nIndPere != nIndPere || fils.nIndFrerePrecedent != std::exchange(nIndPrecedent, f))
            return u"broken at "_qs + fils.strLibelle;
        mots += fils.strLibelle;
        if (fils.nIndPremierFils)
            mots.last() += (fils.bDeploiement ? u"(%1)"_qs : u"[%1]"_qs).arg(croquis(modele, f));
    }
    return mots.join(u' ');
}

// The first element with this label.
inline int elementNomme(const ModeleEtude &modele, const QString &strLibelle) {
    for (auto [e, element] : modele.tabElements) {
        if (element.strLibelle == strLibelle)
            return e;
    }
    qFatal("no %s", qUtf8Printable(strLibelle));
}
