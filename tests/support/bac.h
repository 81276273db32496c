#pragma once

#include <QCoreApplication>
#include <QFile>
#include <QStandardPaths>
#include <QTemporaryDir>

// A scratch folder for one test. Data sources, settings, documents and temporary files of the
// program go there too, so that a test never touches those of the user.
class Bac {
public:
    Bac() {
        qputenv("HOME", chemin({}).toUtf8());
        qputenv("ODBCINI", chemin(u"odbc.ini"_qs).toUtf8());
        qputenv("XDG_CONFIG_HOME", chemin(u"config"_qs).toUtf8());
        qputenv("XDG_DATA_HOME", chemin(u"donnees"_qs).toUtf8());
        qputenv("TEMP", chemin({}).toUtf8());
    }

    QString chemin(const QString &strNom) const { return m_dossier.filePath(strNom); }

    // A new, empty case file.
    QString creerAffaire(const QString &strNom = u"Affaire.mdb"_qs) const {
        return copier(u"Base source VAREK.mdb"_qs, strNom);
    }

    // A copy of one of the databases that the program ships.
    QString copier(const QString &strBase, const QString &strNom) const {
        const QString strChemin = chemin(strNom);
        const QString strSource = qEnvironmentVariable("VAREK_DONNEES") + u'/' + strBase;
        if (!QFile::copy(strSource, strChemin) ||
            !QFile::setPermissions(strChemin, QFile::ReadOwner | QFile::WriteOwner))
            qFatal("no database %s", qUtf8Printable(strSource));
        return strChemin;
    }

private:
    QTemporaryDir m_dossier;
};
