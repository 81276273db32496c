#include "frame/exemple.h"

#include "foundation/reglages.h"
#include "frame/choix.h"
#include "study/etudes.h"

#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>

void proposerExemple(Connexion &modeles) {
    const QDir source(QCoreApplication::applicationDirPath() + u"/exemple"_qs);
    const QDir documents(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation));
    if (SYS_LireLongRegistration(reglage::ExemplePropose) || !source.exists())
        return;
    documents.mkpath(u"."_qs);
    for (const QString &strNom : source.entryList({u"*.mdb"_qs}, QDir::Files)) {
        const QString strBase = documents.filePath(strNom);
        creerBaseAffaire(strBase, source.filePath(strNom));
        for (const tEtudeRecente &etude : examinerBase(strBase, false, lireModeles(modeles)).etudes)
            StockerRegistration(etude);
    }
    SYS_EcrireLongRegistration(reglage::ExemplePropose, 1);
}
