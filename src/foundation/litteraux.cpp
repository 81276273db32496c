#include "foundation/litteraux.h"

#include "foundation/chaines.h"

QString texteStocke(QString strTexte) {
    strTexte.remove(QChar::Null);
    qsizetype lDebut = 0, lFin = strTexte.size();
    while (lDebut < lFin && strTexte.at(lDebut) == u' ')
        ++lDebut;
    while (lFin > lDebut && strTexte.at(lFin - 1) == u' ')
        --lFin;
    return strTexte.mid(lDebut, lFin - lDebut);
}

QString ODBC_MettreCotes(const QString &strTexte) {
    const QString strStocke = texteStocke(strTexte);
    if (strStocke.isEmpty())
        return u"NULL"_qs;
    return u'\'' + STR_Remplacer(strStocke, u"'"_qs, u"''"_qs, true) + u'\'';
}

QString requeteLisible(const QString &strSQL, const QVariantList &valeurs) {
    QString strRequete;
    bool bCite = false;
    qsizetype n = 0;
    for (const QChar c : strSQL) {
        bCite ^= c == u'\'';
        if (c != u'?' || bCite || n >= valeurs.size()) {
            strRequete += c;
            continue;
        }
        const QVariant &valeur = valeurs.at(n++);
        strRequete += valeur.typeId() == QMetaType::QString || valeur.isNull()
                          ? ODBC_MettreCotes(valeur.toString())
                          : valeur.toString();
    }
    return strRequete;
}
