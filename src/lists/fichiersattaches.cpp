#include "lists/fichiersattaches.h"

#include "foundation/message.h"

#include <QDesktopServices>
#include <QUrl>

void ouvrirFichier(const CheminFichier &chemin, const QString &strPathBase) {
    const auto refuser = [&](const QString &strTexte) {
        MSG_Afficher(strTexte.arg(chemin.texte()), Boutons::Exclamation, u"ouvrirFichier"_qs);
    };
    if (!chemin.TesterExistenceFichier(strPathBase))
        refuser(u"Le fichier [%1] n'existe pas."_qs);
    else if (!QDesktopServices::openUrl(QUrl::fromLocalFile(chemin.local(strPathBase))))
        refuser(u"Aucun programme ne peut ouvrir le fichier [%1]."_qs);
}
