#include "export/remplacement.h"

#include <QFileInfo>

#include <cstdio>
#include <unistd.h>

namespace {

// A link stays a link: the file that it names is replaced.
QString suivreLiens(const QString &strChemin) {
    const QFileInfo fichier(strChemin);
    return fichier.exists() ? fichier.canonicalFilePath() : fichier.absoluteFilePath();
}

} // namespace

Remplacement::Remplacement(const QString &strCible)
    : m_strCible(suivreLiens(strCible))
    , m_dossier(QFileInfo(m_strCible).dir().filePath(u".varek-XXXXXX"_qs)) {
    if (!m_dossier.isValid())
        throw erreur(m_dossier.errorString());
    const QFileInfo ancien(m_strCible);
    if (ancien.exists() && !ancien.isFile())
        throw erreur(u"Ce nom n'est pas celui d'un fichier."_qs);
    if (ancien.exists() && !ancien.isWritable())
        throw erreur(u"Le fichier est protégé en écriture."_qs);
}

QString Remplacement::chemin() const {
    return m_dossier.filePath(u"nouveau."_qs + QFileInfo(m_strCible).suffix());
}

void Remplacement::ecrire(const QByteArray &octets) {
    QFile fichier(chemin());
    if (!fichier.open(QIODevice::WriteOnly))
        throw erreur(fichier.errorString());
    // Of a write that was cut short Qt knows no reason.
    if (fichier.write(octets) != octets.size() || !fichier.flush())
        throw erreurEcourte();
}

void Remplacement::valider() {
    QFile fichier(chemin());
    if (!fichier.open(QIODevice::ReadWrite | QIODevice::ExistingOnly))
        throw erreur(fichier.errorString());
    // A network share may tell only now that it is full.
    if (fsync(fichier.handle()) != 0 && errno != EINVAL)
        throw erreur(qt_error_string(errno));
    if (QFileInfo::exists(m_strCible))
        fichier.setPermissions(QFile::permissions(m_strCible));
    fichier.close();
    if (std::rename(QFile::encodeName(chemin()).constData(),
                    QFile::encodeName(m_strCible).constData()) != 0)
        throw erreur(qt_error_string(errno));
}

Erreur Remplacement::erreur(const QString &strRaison) const {
    return {u"Le fichier \"%1\" n'a pas pu être écrit.\n%2"_qs.arg(m_strCible, strRaison),
            u"Remplacement"_qs};
}

Erreur Remplacement::erreurEcourte() const {
    return erreur(u"Le disque est peut-être plein, ou le réseau interrompu."_qs);
}
