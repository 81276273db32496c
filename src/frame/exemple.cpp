#include "frame/exemple.h"

#include "foundation/reglages.h"
#include "frame/choix.h"

#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>

// Without example, where it can't be copied, the program is as good.
bool proposerExemple(Connexion &modeles) {
    if (SYS_LireLongRegistration(reglage::ExemplePropose))
        return false;
    const QDir source(QCoreApplication::applicationDirPath() + u"/exemple"_qs);
    const QDir copie(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) +
                     u"/Varek"_qs);
    copie.mkpath(u"."_qs);
    bool bPropose = false;
    for (const QString &strNom : source.entryList(QDir::Files)) {
        const QString strFichier = copie.filePath(strNom);
        if (QFile::copy(source.filePath(strNom), strFichier))
            QFile::setPermissions(strFichier, QFile::permissions(strFichier) | QFile::WriteOwner);
        if (!strNom.endsWith(u".mdb"))
            continue;
        for (const tEtudeRecente &etude :
             examinerBase(strFichier, false, lireModeles(modeles)).etudes) {
            StockerRegistration(etude);
            bPropose = true;
        }
    }
    SYS_EcrireLongRegistration(reglage::ExemplePropose, 1);
    return bPropose && !LireEtudesRecentes().isEmpty(); // unless it couldn't be stored
}
