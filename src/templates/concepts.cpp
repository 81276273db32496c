#include "templates/concepts.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

// The items of a concept, its heading first, and its generic plural, which doesn't hold the
// heading.
struct Formes {
    int nTitre;
    int nDerniere;
    QStringView strPluriel;
};

// In the order of Concept.
constexpr Formes formes[] = {{1, 16, u"concepts A"},
                             {31, 46, u"concepts B"},
                             {61, 73, u"concepts C"},
                             {91, 104, u"concepts D"}};

// Where it is a word of its own, if anywhere: the heading "A" also begins "Aucun A trouvé".
QString remplacerTitre(QString strTexte, const QString &strAncien, const QString &strNouveau) {
    const QRegularExpression mot(
        uR"((?<!\w)%1(?=s?(?!\w)))"_qs.arg(QRegularExpression::escape(strAncien)),
        QRegularExpression::UseUnicodePropertiesOption);
    const qsizetype nDebut = strTexte.indexOf(mot);
    return nDebut < 0 ? STR_Remplacer(strTexte, strAncien, strNouveau, false)
                      : strTexte.replace(nDebut, strAncien.size(), strNouveau);
}

} // namespace

Vocabulaire renommerConcept(const Vocabulaire &Chaines, Concept notion, const QString &strTitre) {
    const Formes &f = formes[int(notion)];
    Vocabulaire nouvelles = Chaines;
    nouvelles.definir(f.nTitre, strTitre);
    for (int item = f.nTitre + 1; item <= f.nDerniere; ++item) {
        const QString &strTexte = Chaines[item];
        nouvelles.definir(
            item, strTexte.contains(f.strPluriel)
                      ? STR_Remplacer(strTexte, f.strPluriel.toString(), strTitre + u's', false)
                      : remplacerTitre(strTexte, Chaines[f.nTitre], strTitre));
    }
    return nouvelles;
}
