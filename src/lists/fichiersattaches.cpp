#include "lists/fichiersattaches.h"

#include "foundation/chaines.h"
#include "foundation/message.h"

#include <QDesktopServices>
#include <QMenu>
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

void remplirMenuFichiers(QMenu &menu, const QString &strNom, const QList<CheminFichier> &fichiers) {
    int nIndex = 0;
    for (const CheminFichier &chemin : fichiers) {
        QAction *entree = menu.addAction(STR_DoublerEsperluettes(chemin.texte()));
        entree->setObjectName(strNom + u'_' + QString::number(++nIndex));
        entree->setData(QVariant::fromValue(chemin));
    }
}

void ajouterMenuFichiers(QMenu &menu, const QString &strMenu, int nIndex,
                         const QList<CheminFichier> &fichiers) {
    if (fichiers.isEmpty())
        return;
    menu.addSeparator();
    QMenu *sousMenu = menu.addMenu(u"Fichiers"_qs);
    sousMenu->menuAction()->setObjectName(strMenu + u'_' + QString::number(nIndex));
    remplirMenuFichiers(*sousMenu, strMenu + u"Fichier"_qs, fichiers);
}

void ouvrirFichierChoisi(const QAction *entree, const QString &strPathBase) {
    if (entree && entree->data().canConvert<CheminFichier>())
        ouvrirFichier(entree->data().value<CheminFichier>(), strPathBase);
}
