#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

// Reads on from the end of the opening tag to the closing tag.
std::optional<Bloc> finirBloc(const QString &strTexte, const QString &strBalise, qsizetype lDebut,
                              int lId, int lId2) {
    const QString strFin = u"</"_qs + strBalise + u'>';
    const qsizetype lFin = strTexte.indexOf(strFin, lDebut);
    if (lFin < 0)
        return {};
    return Bloc{strTexte.mid(lDebut, lFin - lDebut), lId, lId2, lFin + strFin.size()};
}

// Nothing reads as 0, and a number too great for an identifier as none.
std::optional<int> lireNombre(QStringView strNombre) {
    if (strNombre.isEmpty())
        return 0;
    bool bNombre = false;
    const int lNombre = strNombre.toInt(&bNombre);
    return bNombre ? std::optional(lNombre) : std::nullopt;
}

} // namespace

std::optional<Bloc> FIC_LectureBloc(const QString &strTexte, const QString &strBalise) {
    const QString strDebut = u'<' + strBalise + u'>';
    if (const qsizetype lDebut = strTexte.indexOf(strDebut); lDebut >= 0)
        return finirBloc(strTexte, strBalise, lDebut + strDebut.size(), -1, -1);
    const QRegularExpression ouverture(
        u"<%1 ID= *([-+]?[0-9]*)[^>]*>"_qs.arg(QRegularExpression::escape(strBalise)));
    const auto trouvee = ouverture.match(strTexte);
    const auto lId = lireNombre(trouvee.capturedView(1));
    if (!trouvee.hasMatch() || !lId)
        return {};
    return finirBloc(strTexte, strBalise, trouvee.capturedEnd(), *lId, -1);
}

std::optional<QString> FIC_RechercherBloc(const QString &strTexte, const QString &strBalise,
                                          int lIdBloc) {
    const QString strDebut = u"<%1 ID=%2>"_qs.arg(strBalise).arg(lIdBloc);
    const qsizetype lDebut = strTexte.indexOf(strDebut);
    if (lDebut < 0)
        return {};
    const auto bloc = finirBloc(strTexte, strBalise, lDebut + strDebut.size(), lIdBloc, -1);
    return bloc ? std::optional(bloc->strContenu) : std::nullopt;
}

std::optional<Bloc> FIC_LectureBloc2Ids(const QString &strTexte, const QString &strBalise,
                                        const QString &strAttribut1, const QString &strAttribut2) {
    const QRegularExpression ouverture(
        u"<%1 %2= *([-+]?[0-9]*)[^>]* %3= *([-+]?[0-9]*)[^>]*>"_qs.arg(
            QRegularExpression::escape(strBalise), QRegularExpression::escape(strAttribut1),
            QRegularExpression::escape(strAttribut2)));
    const auto trouvee = ouverture.match(strTexte);
    const auto lId1 = lireNombre(trouvee.capturedView(1));
    const auto lId2 = lireNombre(trouvee.capturedView(2));
    if (!trouvee.hasMatch() || !lId1 || !lId2)
        return {};
    return finirBloc(strTexte, strBalise, trouvee.capturedEnd(), *lId1, *lId2);
}
