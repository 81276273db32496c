#include "foundation/blocs.h"

#include <QString>

#include <algorithm>

namespace {

bool passer(QStringView &strTexte, QStringView strDebut) {
    if (!strTexte.startsWith(strDebut))
        return false;
    strTexte = strTexte.sliced(strDebut.size());
    return true;
}

bool passerAttribut(QStringView &strTexte, QStringView strAttribut, int &lValeur) {
    if (strAttribut.isEmpty())
        return true;
    if (!passer(strTexte, u" ") || !passer(strTexte, strAttribut) || !passer(strTexte, u"="))
        return false;
    const auto fin = std::ranges::find_if(strTexte, [](QChar c) { return c < u'0' || c > u'9'; });
    const QStringView strNombre(strTexte.begin(), fin);
    bool bNombre = false;
    lValeur = strNombre.toInt(&bNombre);
    return bNombre && passer(strTexte, strNombre);
}

// Where the closing tag begins, or -1.
qsizetype chercherFin(QStringView strTexte, QStringView strBalise) {
    for (qsizetype i = strTexte.indexOf(u'<'); i >= 0; i = strTexte.indexOf(u'<', i + 1)) {
        QStringView strSuite = strTexte.sliced(i);
        if (passer(strSuite, u"</") && passer(strSuite, strBalise) && passer(strSuite, u">"))
            return i;
    }
    return -1;
}

} // namespace

std::optional<Bloc> FIC_LectureBloc(QStringView &strTexte, QStringView strBalise,
                                    QStringView strAttribut1, QStringView strAttribut2) {
    Bloc bloc;
    QStringView strSuite = strTexte;
    if (!passer(strSuite, u"<") || !passer(strSuite, strBalise) ||
        !passerAttribut(strSuite, strAttribut1, bloc.lId) ||
        !passerAttribut(strSuite, strAttribut2, bloc.lId2) || !passer(strSuite, u">"))
        return {};
    const qsizetype lFin = chercherFin(strSuite, strBalise);
    if (lFin < 0)
        return {};
    bloc.strContenu = strSuite.first(lFin);
    strTexte = strSuite.sliced(lFin + strBalise.size() + 3);
    return bloc;
}
