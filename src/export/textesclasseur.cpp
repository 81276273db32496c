#include "export/textesclasseur.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

// XML has no way to write these.
bool estInterdit(QChar c) {
    return c.isNull() || c.unicode() >= 0xFFFE;
}

// Measured large and scaled down, since a font's size in pixels is a whole number.
constexpr int nTailleMesure = 100;

QFont policeMesure(bool bGras) {
    QFont police(QLatin1String(MesureCellule::strPolice));
    police.setStyleHint(QFont::SansSerif);
    police.setPixelSize(nTailleMesure);
    police.setBold(bGras);
    return police;
}

} // namespace

QByteArray texteCellule(QStringView strTexte) {
    while (strTexte.startsWith(u' '))
        strTexte = strTexte.sliced(1);
    while (strTexte.endsWith(u' '))
        strTexte.chop(1);
    QString strPropre = strTexte.toString();
    std::replace_if(strPropre.begin(), strPropre.end(), estInterdit,
                    QChar(QChar::ReplacementCharacter));
    // "_x0041_" would be read as "A".
    static const QRegularExpression code(u"_(?=x[0-9A-Fa-f]{4}_)"_qs);
    if (strPropre.contains(u"_x"))
        strPropre.replace(code, u"_x005F_"_qs);
    return strPropre.toUtf8();
}

QString NomsFeuilles::nommer(const QString &strTitre) {
    constexpr int nLongueurMax = 31;
    static const QRegularExpression refuses(uR"([\[\]:*?/\\\p{Cc}\x{FFFE}\x{FFFF}]|^'|'\z)"_qs);
    QString strBase = strTitre.trimmed();
    if (strBase.size() >= nLongueurMax)
        strBase = STR_Debut(strBase, nLongueurMax - 3) + u"..."_qs;
    strBase.replace(refuses, u"_"_qs);
    if (strBase.isEmpty())
        strBase = u"_"_qs;

    int &nReprises = m_reprises[strBase.toCaseFolded()];
    QString strNom = strBase;
    while (m_pris.contains(strNom.toCaseFolded())) {
        const QString strNumero = u" (%1)"_qs.arg(++nReprises + 1);
        strNom = STR_Debut(strBase, nLongueurMax - strNumero.size()) + strNumero;
    }
    m_pris.insert(strNom.toCaseFolded());
    return strNom;
}

MesureCellule::MesureCellule(bool bGras) : m_metriques(policeMesure(bGras)) {}

double MesureCellule::hauteur(QStringView strTexte, double fLargeur) {
    constexpr double fInterligne = 12.75, fMarge = 2.5, fHauteurMax = 409;
    int nNbLignes = 0;
    for (const QStringView strParagraphe : strTexte.tokenize(u'\n'))
        nNbLignes += compterLignes(strParagraphe, fLargeur * nPixelsParUnite);
    return std::min(nNbLignes * fInterligne + fMarge, fHauteurMax);
}

// Lines break after a space, or else within the word.
int MesureCellule::compterLignes(QStringView strParagraphe, double fPixels) {
    int nNbLignes = 1;
    double fLigne = 0, fMot = 0; // the word is the end of the line
    for (const QChar caractere : strParagraphe) {
        const double fCaractere = largeur(caractere);
        if (caractere != u' ' && fLigne > 0 && fLigne + fCaractere > fPixels) {
            ++nNbLignes;
            fLigne = fMot = fMot < fLigne ? fMot : 0;
        }
        fLigne += fCaractere;
        fMot = caractere == u' ' ? 0 : fMot + fCaractere;
    }
    return nNbLignes;
}

double MesureCellule::largeur(QChar caractere) {
    constexpr double fEchelle = nPoints * 96.0 / 72 / nTailleMesure;
    double &fLargeur = m_largeurs[caractere];
    if (fLargeur == 0)
        fLargeur = m_metriques.horizontalAdvance(caractere) * fEchelle;
    return fLargeur;
}
