#pragma once

#include "casefile/fiche.h"
#include "document/listesaffaire.h"
#include "foundation/odbc.h"
#include "study/edition.h"

#include <functional>

// An open case file, shared by its open studies: they listen to it for what belongs to all of them.
class AffaireOuverte : public QObject {
    Q_OBJECT
public:
    // The case of this connection, brought up to the lists that have just been read.
    static std::shared_ptr<AffaireOuverte> partager(const std::shared_ptr<Connexion> &connexion,
                                                    const ListesAffaire &listes);
    explicit AffaireOuverte(std::shared_ptr<Connexion> connexion);

    Connexion &connexion() const { return *m_connexion; }
    // The folder of the case file, from which the relative paths of attached files start.
    QString strPathBase() const;
    ListeAffaire &liste(TypeFiche type);

    // Answers whether the file could be read; if not, the user has been told.
    bool consulter(const std::function<void()> &lecture);
    // Changes what belongs to the whole case, for which no study's lock is needed, in one
    // transaction; `ecrire` must not open a window. Answers whether it was done: the caller then
    // announces it. If not, nothing has changed and the user has been told.
    bool executer(const std::function<void(Connexion &)> &ecrire);
    // After the commit: these were added or changed. All windows show them, and select the last.
    void annoncer(TypeFiche type, const QList<tObjetAffaire> &objets);
    // After the commit: it leaves the lists, the lanes and the marks of proofs of all windows.
    void annoncerDestruction(TypeFiche type, int lId);
    // Shows what others have written meanwhile in the lists, and which elements have proofs.
    void relire();
    // Tells the user that a row of the case is gone, and reads all that anew.
    void signaler(const ErreurLigneAbsente &erreur);

    ListeAffaire temoins;
    ListeAffaire pieces;
    ListeAffaire acteurs;

Q_SIGNALS:
    // Elements of any study may have got their first proof or lost their last one.
    void preuvesChangees();
    // The file holds this change for all its studies.
    void etudesChangees(const Planification &changer);

private:
    void remplacer(const ListesAffaire &listes);

    std::shared_ptr<Connexion> m_connexion;
};
