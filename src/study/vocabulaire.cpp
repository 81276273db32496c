#include "study/vocabulaire.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

using enum Tournure;

// A text of the templates. Patterns name it by the phrase that an enquiry has for it, and mot() by
// its form, if it is one.
struct Texte {
    int item;
    QStringView strPhrase;
    Concept notion{};
    std::optional<Tournure> tournure{};
};

constexpr Texte textes[] = {
    {1, u"étape", Concept::Etape, Nom},
    {2, u"étapes", Concept::Etape, Pluriel},
    {3, u"l'étape", Concept::Etape, Le},
    {4, u"de l'étape", Concept::Etape, Du},
    {5, u"une étape", Concept::Etape, Un},
    {6, u"une autre étape", Concept::Etape, UnAutre},
    {7, u"cette étape", Concept::Etape, Ce},
    {8, u"nouvelle étape", Concept::Etape, Nouveau},
    {9, u"ces deux étapes"},
    {10, u"étape validée", Concept::Etape, Valide},
    {11, u"étape partiellement validée", Concept::Etape, Partiel},
    {12, u"étape non validée", Concept::Etape, NonValide},
    {13, u"étape trouvée", Concept::Etape, Trouve},
    {14, u"étapes trouvées", Concept::Etape, Trouves},
    {15, u"aucune étape trouvée", Concept::Etape, AucunTrouve},
    {16, u"étapes sélectionnées", Concept::Etape, Selectionnes},
    {31, u"hypothèse", Concept::Hypothese, Nom},
    {32, u"hypothèses", Concept::Hypothese, Pluriel},
    {33, u"l'hypothèse", Concept::Hypothese, Le},
    {34, u"de l'hypothèse", Concept::Hypothese, Du},
    {35, u"une hypothèse", Concept::Hypothese, Un},
    {36, u"une nouvelle hypothèse", Concept::Hypothese, UnNouveau},
    {37, u"une autre hypothèse", Concept::Hypothese, UnAutre},
    {38, u"cette hypothèse", Concept::Hypothese, Ce},
    {39, u"nouvelle hypothèse", Concept::Hypothese, Nouveau},
    {40, u"hypothèse prouvée", Concept::Hypothese, Valide},
    {41, u"hypothèse partiellement prouvée", Concept::Hypothese, Partiel},
    {42, u"hypothèse non prouvée", Concept::Hypothese, NonValide},
    {43, u"hypothèse trouvée", Concept::Hypothese, Trouve},
    {44, u"hypothèses trouvées", Concept::Hypothese, Trouves},
    {45, u"aucune hypothèse trouvée", Concept::Hypothese, AucunTrouve},
    {46, u"hypothèses sélectionnées", Concept::Hypothese, Selectionnes},
    {61, u"argument", Concept::Argument, Nom},
    {62, u"arguments", Concept::Argument, Pluriel},
    {63, u"l'argument", Concept::Argument, Le},
    {64, u"de l'argument", Concept::Argument, Du},
    {65, u"un argument", Concept::Argument, Un},
    {66, u"un nouvel argument", Concept::Argument, UnNouveau},
    {67, u"un autre argument", Concept::Argument, UnAutre},
    {68, u"cet argument", Concept::Argument, Ce},
    {69, u"nouvel argument", Concept::Argument, Nouveau},
    {70, u"argument trouvé", Concept::Argument, Trouve},
    {71, u"arguments trouvés", Concept::Argument, Trouves},
    {72, u"aucun argument trouvé", Concept::Argument, AucunTrouve},
    {73, u"arguments sélectionnés", Concept::Argument, Selectionnes},
    {91, u"contre-argument", Concept::Contre, Nom},
    {92, u"contre-arguments", Concept::Contre, Pluriel},
    {93, u"le contre-argument", Concept::Contre, Le},
    {94, u"du contre-argument", Concept::Contre, Du},
    {95, u"un contre-argument", Concept::Contre, Un},
    {96, u"un nouveau contre-argument", Concept::Contre, UnNouveau},
    {97, u"un autre contre-argument", Concept::Contre, UnAutre},
    {98, u"ce contre-argument", Concept::Contre, Ce},
    {99, u"nouveau contre-argument", Concept::Contre, Nouveau},
    {100, u"contre-argument trouvé", Concept::Contre, Trouve},
    {101, u"contre-arguments trouvés", Concept::Contre, Trouves},
    {102, u"aucun contre-argument trouvé", Concept::Contre, AucunTrouve},
    {103, u"contre-arguments sélectionnés", Concept::Contre, Selectionnes},
    {104, u"contre-arguments propres"},
    {121, u"témoin", Concept::Temoin, Nom},
    {122, u"témoins", Concept::Temoin, Pluriel},
    {123, u"un témoin", Concept::Temoin, Un},
    {124, u"du témoin", Concept::Temoin, Du},
    {125, u"le témoin", Concept::Temoin, Le},
    {126, u"un autre témoin", Concept::Temoin, UnAutre},
    {127, u"ce témoin", Concept::Temoin, Ce},
    {128, u"témoins sélectionnés", Concept::Temoin, Selectionnes},
    {129, u"au témoin", Concept::Temoin, Au},
    {130, u"des témoins", Concept::Temoin, Des},
    {131, u"témoins liés", Concept::Temoin, Lies},
    {132, u"des preuves relatives"},
    {151, u"témoignage", Concept::Temoignage, Nom},
    {152, u"témoignages", Concept::Temoignage, Pluriel},
    {153, u"un autre témoignage", Concept::Temoignage, UnAutre},
    {154, u"le témoignage", Concept::Temoignage, Le},
    {155, u"un témoignage", Concept::Temoignage, Un},
    {156, u"du témoignage", Concept::Temoignage, Du},
    {181, u"pièce", Concept::Piece, Nom},
    {182, u"pièces", Concept::Piece, Pluriel},
    {183, u"une pièce", Concept::Piece, Un},
    {184, u"de la pièce", Concept::Piece, Du},
    {185, u"la pièce", Concept::Piece, Le},
    {186, u"une autre pièce", Concept::Piece, UnAutre},
    {187, u"cette pièce", Concept::Piece, Ce},
    {188, u"pièces sélectionnées", Concept::Piece, Selectionnes},
    {189, u"à la pièce", Concept::Piece, Au},
    {190, u"des pièces", Concept::Piece, Des},
    {191, u"pièces liées", Concept::Piece, Lies},
    {211, u"caractéristique", Concept::Caracteristique, Nom},
    {212, u"caractéristiques", Concept::Caracteristique, Pluriel},
    {213, u"une autre caractéristique", Concept::Caracteristique, UnAutre},
    {214, u"la caractéristique", Concept::Caracteristique, Le},
    {215, u"une caractéristique", Concept::Caracteristique, Un},
    {216, u"de la caractéristique", Concept::Caracteristique, Du},
    {231, u"un élément de preuve dans au moins une étude"},
    {232, u"preuves"},
    {251, u"acteur", Concept::Acteur, Nom},
    {252, u"acteurs", Concept::Acteur, Pluriel},
    {253, u"l'acteur", Concept::Acteur, Le},
    {254, u"de l'acteur", Concept::Acteur, Du},
    {255, u"un acteur", Concept::Acteur, Un},
    {256, u"acteurs sélectionnés", Concept::Acteur, Selectionnes},
};

// Its number, or 0 when there is none.
int item(auto estCherche) {
    const auto *texte = std::ranges::find_if(textes, estCherche);
    return texte == std::end(textes) ? 0 : texte->item;
}

QString mot(const Vocabulaire &Chaines, const QString &strPhrase) {
    const int n = item([&, strNom = strPhrase.toLower()](const Texte &texte) {
        return texte.strPhrase == strNom;
    });
    Q_ASSERT_X(n, "composer", qPrintable(strPhrase));
    return strPhrase.front().isUpper() ? STR_Majuscule(Chaines[n]) : Chaines[n];
}

QString remplir(const QString &strMotif, const Vocabulaire &Chaines, const QStringList &valeurs,
                QString (*proteger)(QString)) {
    static const QRegularExpression renvoi(uR"(\[([^]%]+)\]|%(\^?)(\d))"_qs);
    QString strResultat;
    qsizetype fin = 0;
    for (const QRegularExpressionMatch &m : renvoi.globalMatch(strMotif)) {
        const QString strMot = m.hasCaptured(1) ? mot(Chaines, m.captured(1))
                                                : valeurs.at(m.capturedView(3).toInt() - 1);
        strResultat += QStringView(strMotif).mid(fin, m.capturedStart() - fin);
        strResultat += proteger(m.capturedLength(2) ? STR_Majuscule(strMot) : strMot);
        fin = m.capturedEnd();
    }
    return strResultat + strMotif.mid(fin);
}

} // namespace

const QString &Vocabulaire::mot(Concept notion, Tournure tournure) const {
    return m_chaines.at(item(
        [=](const Texte &texte) { return texte.notion == notion && texte.tournure == tournure; }));
}

QString composer(QStringView strMotif, const Vocabulaire &Chaines, const QStringList &valeurs) {
    return remplir(strMotif.toString(), Chaines, valeurs, [](QString strMot) { return strMot; });
}

QString composerMenu(QStringView strMotif, const Vocabulaire &Chaines, const QStringList &valeurs) {
    return remplir(strMotif.toString(), Chaines, valeurs, STR_DoublerEsperluettes);
}

QString libelleJugement(const Vocabulaire &Chaines, Concept notion, int nJugement) {
    constexpr Tournure tournures[] = {Tournure::Valide, Tournure::Partiel, Tournure::NonValide};
    if (nJugement >= 1 && nJugement <= 3)
        return STR_Majuscule(Chaines.mot(notion, tournures[nJugement - 1]));
    return nJugement ? u"Autre"_qs : u"Aucun"_qs;
}

QString titreSaisie(const Vocabulaire &Chaines, Concept notion, bool bModification) {
    return composer(bModification ? u"Modification %1" : u"Création d'%2", Chaines,
                    {Chaines.mot(notion, Tournure::Du), Chaines.mot(notion, Tournure::Un)});
}

QString verbeSaisie(bool bModification) {
    return bModification ? u"modifier"_qs : u"créer"_qs;
}

QString questionHomonyme(const Vocabulaire &Chaines, Concept notion, bool bModification) {
    return composer(u"Le libellé existe déjà pour %1. Souhaitez-vous %2 tout de même %3 ?", Chaines,
                    {Chaines.mot(notion, Tournure::UnAutre), verbeSaisie(bModification),
                     Chaines.mot(notion, Tournure::Le)});
}

QString legende(const Vocabulaire &Chaines, Concept notion, const QString &strLibelle) {
    return Chaines.mot(notion, Tournure::Du) + u" : "_qs + strLibelle;
}
