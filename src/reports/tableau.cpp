#include "reports/tableau.h"

#include <algorithm>
#include <numeric>

double Tableau::largeur(int nColonne, double fLargeurTotale) const {
    return fLargeurTotale * parts.at(nColonne) / std::accumulate(parts.begin(), parts.end(), 0);
}

Tableau nouveauTableau(const QStringList &titres) {
    return {titres, QList<int>(titres.size(), 1), {}, {}};
}

void TAB_Ecrire(Tableau &tableau, int nColonne, int nLigne, QString strTexte) {
    while (tableau.nNbLignes() <= nLigne)
        tableau.lignes.emplaceBack(tableau.nNbColonnes());
    if (strTexte.contains(u'\r'))
        strTexte.replace(u"\r\n"_qs, u"\n"_qs).replace(u'\r', u'\n');
    tableau.lignes[nLigne][nColonne] = std::move(strTexte);
}

void TAB_Encadrer(Tableau &tableau, Encadrement bloc) {
    if (bloc.nPremiereColonne <= bloc.nDerniereColonne &&
        bloc.nPremiereLigne <= bloc.nDerniereLigne)
        tableau.tabCadres.append(bloc);
}

void TAB_Formater(Tableau &tableau, int nColonne, int nPremiereLigne, int nDerniereLigne) {
    if (nColonne == tableau.nNbColonnes())
        return;
    for (int debut = nPremiereLigne, fin; debut <= nDerniereLigne; debut = fin + 1) {
        const QString strTexte = tableau.lignes.at(debut).at(nColonne);
        fin = debut;
        while (fin < nDerniereLigne && tableau.lignes.at(fin + 1).at(nColonne) == strTexte)
            tableau.lignes[++fin][nColonne].clear();
        TAB_Encadrer(tableau, {nColonne, debut, nColonne, fin});
        TAB_Formater(tableau, nColonne + 1, debut, fin);
    }
}

void TAB_Inverser(Tableau &tableau) {
    const auto inverser = [](auto &liste) { std::reverse(liste.begin(), liste.end()); };
    inverser(tableau.titres);
    inverser(tableau.parts);
    for (QStringList &ligne : tableau.lignes)
        inverser(ligne);
    const int nDerniere = tableau.nNbColonnes() - 1;
    for (Encadrement &bloc : tableau.tabCadres)
        bloc = {nDerniere - bloc.nDerniereColonne, bloc.nPremiereLigne,
                nDerniere - bloc.nPremiereColonne, bloc.nDerniereLigne};
}

void retirerPremiereColonne(Tableau &tableau) {
    tableau.titres.removeFirst();
    tableau.parts.removeFirst();
    for (QStringList &ligne : tableau.lignes)
        ligne.removeFirst();
    for (const Encadrement &bloc : std::exchange(tableau.tabCadres, {}))
        TAB_Encadrer(tableau, {std::max(bloc.nPremiereColonne - 1, 0), bloc.nPremiereLigne,
                               bloc.nDerniereColonne - 1, bloc.nDerniereLigne});
}

Bordures::Bordures(const Tableau &tableau)
    : m_nNbColonnes(tableau.nNbColonnes())
    , m_nNbLignes(tableau.nNbLignes())
    , m_cotes(place(0, m_nNbLignes)) {
    for (const auto &[gauche, haut, droite, bas] : tableau.tabCadres) {
        for (int c = gauche; c <= droite; ++c) {
            tracer(c, haut - 1, Bas);
            tracer(c, haut, Haut);
            tracer(c, bas, Bas);
            tracer(c, bas + 1, Haut);
        }
        for (int l = haut; l <= bas; ++l) {
            tracer(gauche - 1, l, Droite);
            tracer(gauche, l, Gauche);
            tracer(droite, l, Droite);
            tracer(droite + 1, l, Gauche);
        }
    }
}

void Bordures::tracer(int nColonne, int nLigne, Cote cote) {
    if (nColonne >= 0 && nColonne < m_nNbColonnes && nLigne >= 0 && nLigne < m_nNbLignes)
        m_cotes[place(nColonne, nLigne)] |= cote;
}
