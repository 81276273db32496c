#include "study/vocabulaire.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

// The item of each form (rows) of each concept (columns); 0: there is none.
// clang-format off
constexpr int items[][int(Concept::Acteur) + 1] = {
    { 1, 31, 61,  91, 121, 151, 181, 211, 251}, // Nom
    { 2, 32, 62,  92, 122, 152, 182, 212, 252}, // Pluriel
    { 3, 33, 63,  93, 125, 154, 185, 214, 253}, // Le
    { 4, 34, 64,  94, 124, 156, 184, 216, 254}, // Du
    { 5, 35, 65,  95, 123, 155, 183, 215, 255}, // Un
    { 0, 36, 66,  96,   0,   0,   0,   0,   0}, // UnNouveau
    { 6, 37, 67,  97, 126, 153, 186, 213,   0}, // UnAutre
    { 7, 38, 68,  98, 127,   0, 187,   0,   0}, // Ce
    { 8, 39, 69,  99,   0,   0,   0,   0,   0}, // Nouveau
    {10, 40,  0,   0,   0,   0,   0,   0,   0}, // Valide
    {11, 41,  0,   0,   0,   0,   0,   0,   0}, // Partiel
    {12, 42,  0,   0,   0,   0,   0,   0,   0}, // NonValide
    {13, 43, 70, 100,   0,   0,   0,   0,   0}, // Trouve
    {14, 44, 71, 101,   0,   0,   0,   0,   0}, // Trouves
    {15, 45, 72, 102,   0,   0,   0,   0,   0}, // AucunTrouve
    {16, 46, 73, 103, 128,   0, 188,   0, 256}, // Selectionnes
    { 0,  0,  0,   0, 129,   0, 189,   0,   0}, // Au
    { 0,  0,  0,   0, 130,   0, 190,   0,   0}, // Des
    { 0,  0,  0,   0, 131,   0, 191,   0,   0}, // Lies
};
// clang-format on
static_assert(std::size(items) == size_t(Tournure::Lies) + 1);

QString remplir(const QString &strMotif, const Vocabulaire &Chaines, const QStringList &valeurs,
                QString (*proteger)(QString)) {
    static const QRegularExpression renvoi(uR"(\[\^?(\d+)\]|%\^?(\d))"_qs);
    QString strResultat;
    qsizetype fin = 0;
    for (const QRegularExpressionMatch &m : renvoi.globalMatch(strMotif)) {
        const QString &strMot = m.capturedLength(1) ? Chaines[m.capturedView(1).toInt()]
                                                    : valeurs.at(m.capturedView(2).toInt() - 1);
        strResultat += QStringView(strMotif).mid(fin, m.capturedStart() - fin);
        strResultat += proteger(m.capturedView().contains(u'^') ? STR_Majuscule(strMot) : strMot);
        fin = m.capturedEnd();
    }
    return strResultat + strMotif.mid(fin);
}

} // namespace

const QString &Vocabulaire::mot(Concept notion, Tournure tournure) const {
    return m_chaines.at(items[int(tournure)][int(notion)]);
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
