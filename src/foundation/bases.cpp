#include "foundation/odbc.h"

int BAS_ObtenirIdentifiant(Connexion &connexion, Famille famille) {
    const int lId = connexion.selectionnerEntier(u"Select IfNull(Max(ID),0)+1 From IDENTIFIANT"_qs);
    connexion.executerUneLigne(u"Insert Into IDENTIFIANT (ID,ID_FAMILLE) Values (?,?)"_qs,
                               {lId, int(famille)});
    return lId;
}
