#include "foundation/chaines.h"

#include <QCollator>
#include <QDir>
#include <QHash>
#include <QRegularExpression>
#include <QSaveFile>
#include <QUrl>

#include <algorithm>

#include <fcntl.h>
#include <unistd.h>

QString STR_Remplacer(const QString &strTexte, const QString &strRecherche,
                      const QString &strRemplacement, bool bTout) {
    QString strResultat = strTexte;
    if (bTout)
        return strResultat.replace(strRecherche, strRemplacement);
    if (const qsizetype position = strTexte.indexOf(strRecherche); position >= 0)
        strResultat.replace(position, strRecherche.size(), strRemplacement);
    return strResultat;
}

QString STR_DoublerEsperluettes(QString strTexte) {
    return strTexte.replace(u'&', u"&&"_qs);
}

QString STR_Debut(const QString &strTexte, qsizetype lLongueur) {
    const bool bCoupe = lLongueur < strTexte.size() && strTexte.at(lLongueur).isLowSurrogate();
    return strTexte.left(lLongueur - bCoupe);
}

QString STR_Majuscule(const QString &strTexte) {
    return strTexte.left(1).toUpper() + strTexte.mid(1);
}

bool STR_MemeLibelle(const QString &strA, const QString &strB) {
    return strA.toCaseFolded() == strB.toCaseFolded();
}

QString STR_Abreger(const QString &strTexte, int nLongueurMax) {
    if (strTexte.size() <= nLongueurMax)
        return strTexte;
    QString strFin = strTexte.right((nLongueurMax - 1) / 2);
    if (!strFin.isEmpty() && strFin.front().isLowSurrogate())
        strFin.remove(0, 1);
    return STR_Debut(strTexte, nLongueurMax / 2) + u'…' + strFin;
}

QString STR_SurUneLigne(QString strTexte) {
    // Nearly all have one line already, and a list asks for thousands.
    if (std::ranges::none_of(std::as_const(strTexte), [](QChar c) { return c < u' '; }))
        return strTexte;
    static const QRegularExpression separateurs(u"[\t\r\n]+"_qs);
    return strTexte.replace(separateurs, u" "_qs);
}

int STR_ComparerLibelles(const QString &strA, const QString &strB) {
    static const QCollator collation = [] {
        QCollator c(QLocale(QLocale::French, QLocale::France));
        c.setCaseSensitivity(Qt::CaseInsensitive);
        return c;
    }();
    return collation.compare(strA, strB);
}

QString MSG_LireMessage(int nIdMessage, const QString &strArgument) {
    static const QHash<int, QString> textes{
        {102, u"Problème d'allocation de l'environnement ODBC."_qs},
        {104, u"Connexion impossible avec le DSN [%%]."_qs},
        {105, u"Allocation impossible pour le DSN [%%]."_qs},
        {106, u"Allocation impossible pour la requête du DSN [%%]."_qs},
        {109, u"Aucune réponse à notre requête."_qs},
        {110, u"Trop de réponses à notre requête."_qs},
        {111, u"Trop de champs spécifiés dans la requête."_qs},
        {113, u"Impossible de créer le DSN pour l'interface ODBC."_qs},
        {114, u"Impossible de modifier le DSN pour l'interface ODBC."_qs},
        {202, u"Vous ne pouvez pas lancer deux fois cette application."_qs},
        {206, u"Le fichier de paramètres [%%] ne peut pas être écrit."_qs},
    };
    const auto texte = textes.constFind(nIdMessage);
    if (texte == textes.constEnd())
        return u"Message inconnue"_qs;
    return STR_Remplacer(*texte, u"%%"_qs, strArgument, true);
}

QString cheminSaisi(const QString &strTexte) {
    QString strChemin = strTexte.trimmed();
    if (!strChemin.startsWith(u"file:/"_qs, Qt::CaseInsensitive))
        return strChemin;
    // In a name that wasn't encoded these would end the path.
    QUrl url(strChemin.replace(u'#', u"%23"_qs).replace(u'?', u"%3F"_qs));
    if (url.host() == u"localhost")
        url.setHost({});
    return url.toLocalFile();
}

QString FIC_LireRepertoireTemporaire() {
    for (const char *strVariable : {"TEMP", "TMP"}) {
        if (const QString strDossier = qEnvironmentVariable(strVariable); !strDossier.isEmpty())
            return QDir::cleanPath(strDossier);
    }
    return QDir::cleanPath(QDir::tempPath());
}

bool aLaPlace(const QString &strFichier, qint64 lOctets) {
    QSaveFile essai(strFichier); // which is never put in its place
    // A server may not say that its disk is full before the room has to be there.
    return !essai.open(QFile::WriteOnly) ||
           (::posix_fallocate(essai.handle(), 0, lOctets) == 0 && ::fsync(essai.handle()) == 0);
}

bool FIC_VerifierNom(const QString &strNom) {
    static const QRegularExpression interdits(uR"([\\:*?"<>|\x00-\x1f])"_qs);
    return !strNom.contains(interdits);
}
