#include "commands/libelles.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

struct Libelle {
    QStringView strNom;
    QStringView strTexte; // [3] stands for the study's text 3, [^3] for the same with a capital
};

constexpr Libelle libelles[] = {
    {u"tabAffichage_Etapes", u"Espace 1"},
    {u"tabAffichage_Hypotheses", u"Espace 2"},
    {u"tabAffichage_Temoins", u"[^122]"},
    {u"tabAffichage_Pieces", u"[^182]"},
    {u"tabAffichage_Acteurs", u"[^252]"},
    {u"mnuAffichage_1", u"Espace 1"},
    {u"mnuAffichage_2", u"Espace 2"},
    {u"mnuAffichage_3", u"[^122]"},
    {u"mnuAffichage_4", u"[^182]"},
    {u"mnuEtape_1", u"&Modifier [3]..."},
    {u"mnuEtape_2", u"Modifier le &libellé [4]"},
    {u"mnuEtape_4", u"&Présence [4] dans l'Espace 2"},
    {u"mnuEtape_5", u"&Mettre [3] et son arborescence dans l'Espace 2"},
    {u"mnuEtape_6", u"&Accès à l'Espace 2"},
    {u"mnuEtape_8", u"&Détruire [3]"},
    {u"mnuEtape_12", u"Co&pier [3]"},
    {u"mnuEtape_14", u"&Établir les preuves [4]..."},
    {u"mnuEtape_16", u"P&orter un jugement sur [3]..."},
    {u"mnuCadreEtapes_1", u"&Créer [5]..."},
    {u"mnuCadreEtapes_7", u"C&oller [3]"},
    {u"mnuCadreEtapes_8", u"C&oller [3] avec consolidation des commentaires"},
    {u"mnuCadreEtapes_9", u"C&oller les [2] externe"},
    {u"mnuEtapeHypotheses_1", u"&Créer [35]..."},
    {u"mnuEtapeHypotheses_3", u"&Modifier [3]..."},
    {u"mnuEtapeHypotheses_4", u"Modifier le &libellé [4]"},
    {u"mnuEtapeHypotheses_6", u"&Enlever [3] de l'Espace 2"},
    {u"mnuEtapeHypotheses_7", u"&Accès à l'Espace 1"},
    {u"mnuEtapeHypotheses_9", u"Co&pier [3]"},
    {u"mnuEtapeHypotheses_10", u"C&oller [33]"},
    {u"mnuEtapeHypotheses_12", u"&Établir les preuves [4]..."},
    {u"mnuEtapeHypotheses_14", u"P&orter un jugement sur [3]..."},
    {u"mnuHypothese_1", u"&Créer [65]..."},
    {u"mnuHypothese_2", u"C&réer [36]..."},
    {u"mnuHypothese_4", u"&Modifier [33]..."},
    {u"mnuHypothese_5", u"Modifier le &libellé [34]"},
    {u"mnuHypothese_7", u"&Détruire [33]"},
    {u"mnuHypothese_9", u"&Attacher [33] à [6]"},
    {u"mnuHypothese_11", u"Co&pier [33]"},
    {u"mnuHypothese_12", u"C&oller [63]"},
    {u"mnuHypothese_14", u"&Établir les preuves [34]..."},
    {u"mnuHypothese_16", u"P&orter un jugement sur [33]..."},
    {u"mnuArgument_1", u"&Créer [95]..."},
    {u"mnuArgument_2", u"C&réer [66]..."},
    {u"mnuArgument_4", u"&Modifier [63]..."},
    {u"mnuArgument_5", u"Modifier le &libellé [64]"},
    {u"mnuArgument_7", u"&Détruire [63]"},
    {u"mnuArgument_9", u"&Attacher [63] à [37]"},
    {u"mnuArgument_11", u"Co&pier [63]"},
    {u"mnuArgument_12", u"C&oller [93]"},
    {u"mnuContre_1", u"C&réer [96]..."},
    {u"mnuContre_3", u"&Modifier [93]..."},
    {u"mnuContre_4", u"Modifier le &libellé [94]"},
    {u"mnuContre_6", u"&Détruire [93]"},
    {u"mnuContre_8", u"&Attacher [93] à [67]"},
    {u"mnuContre_10", u"Co&pier [93]"},
    {u"mnuActeur_1", u"C&réer [253]..."},
    {u"mnuActeur_3", u"&Modifier [253]..."},
    {u"mnuActeur_4", u"Modifier le &libellé de [253]"},
    {u"mnuActeur_6", u"&Détruire [253]"},
    {u"tobOutils_Preuves", u"[^232]"},
};

// Every element of the plans offers these in its popup menu.
constexpr QStringView menusElements[] = {u"mnuEtape", u"mnuEtapeHypotheses", u"mnuHypothese",
                                         u"mnuArgument", u"mnuContre"};
constexpr Libelle libellesElements[] = {
    {u"_18", u"Copier l'intégralité des [122]"},
    {u"_19", u"Associer l'intégralité des [122]"},
    {u"_20", u"Copier l'intégralité des [182]"},
    {u"_21", u"Associer l'intégralité des [182]"},
};

QString composer(QStringView strModele, const Vocabulaire &Chaines) {
    static const QRegularExpression renvoi(u"\\[(\\^?)(\\d+)\\]"_qs);
    QString strResultat;
    qsizetype fin = 0;
    for (const QRegularExpressionMatch &m : renvoi.globalMatch(strModele.toString())) {
        const int nItem = m.capturedView(2).toInt();
        const QString strChaine =
            m.capturedLength(1) > 0 ? Chaines.majuscule(nItem) : Chaines[nItem];
        strResultat += strModele.mid(fin, m.capturedStart() - fin);
        strResultat += STR_DoublerEsperluettes(strChaine);
        fin = m.capturedEnd();
    }
    strResultat += strModele.mid(fin);
    return strResultat;
}

} // namespace

QHash<QString, QString> libellesEtude(const Vocabulaire &Chaines) {
    QHash<QString, QString> resultat;
    for (const Libelle &l : libelles)
        resultat.insert(l.strNom.toString(), composer(l.strTexte, Chaines));
    for (QStringView strMenu : menusElements) {
        for (const Libelle &l : libellesElements)
            resultat.insert(strMenu.toString() + l.strNom.toString(),
                            composer(l.strTexte, Chaines));
    }
    return resultat;
}
