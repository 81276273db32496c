#include "casefile/cheminfichier.h"

#include "foundation/litteraux.h"

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>

CheminFichier::CheminFichier(const QString &strTexte) : m_strTexte(texteStocke(strTexte)) {
    if (estRelatif())
        m_strTexte.replace(u'/', u'\\');
}

CheminFichier CheminFichier::depuisLocal(const QString &strLocal, const QString &strPathBase) {
    const QFileInfo fichier(QDir::cleanPath(strLocal));
    // The user may have come to the folder of the case by a link of his own.
    const QString strSansLien = fichier.dir().canonicalPath() + u'/' + fichier.fileName();
    for (const QString &strComplet : {fichier.filePath(), strSansLien}) {
        const QString strRelatif = QDir(strPathBase).relativeFilePath(strComplet);
        const CheminFichier relatif(strRelatif);
        // A name with a backslash in it, for one, would not lead back to its file.
        if (QDir::cleanPath(relatif.local(strPathBase)) == strComplet &&
            !strRelatif.startsWith(u"../"))
            return relatif;
    }
    return CheminFichier(fichier.filePath());
}

QString CheminFichier::dossier() const {
    return m_strTexte.left(std::max(m_strTexte.lastIndexOf(u'/'), m_strTexte.lastIndexOf(u'\\')) +
                           1);
}

QString CheminFichier::nom() const {
    return m_strTexte.mid(dossier().size());
}

bool CheminFichier::estRelatif() const {
    static const QRegularExpression absolu(uR"(^(/|\\\\|[A-Za-z]:))"_qs);
    return !m_strTexte.contains(absolu);
}

QString CheminFichier::local(const QString &strPathBase) const {
    const QString strBarres = QString(m_strTexte).replace(u'\\', u'/');
    if (estRelatif())
        return QDir(strPathBase).absolutePath() + u'/' + strBarres;
    if (!m_strTexte.startsWith(u'/'))
        return {};
    // Here a backslash can be part of a name.
    QString strLocal = QFileInfo::exists(m_strTexte) ? m_strTexte : strBarres;
    // Two slashes would make a URL begin with the name of a machine.
    while (strLocal.startsWith(u"//"))
        strLocal.remove(0, 1);
    return strLocal;
}

bool CheminFichier::TesterExistenceFichier(const QString &strPathBase) const {
    return QFileInfo(local(strPathBase)).isFile();
}
