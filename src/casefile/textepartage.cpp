#include "casefile/textepartage.h"

#include "foundation/erreur.h"

void verifierTexteLu(QString &strLu, const QString &strStocke, const QString &strNouveau) {
    if (strStocke == strLu || strStocke == strNouveau)
        return;
    strLu = strStocke;
    throw Erreur(
        (strStocke.isEmpty()
             ? u"Un autre utilisateur a effacé ce texte entre-temps."_qs
             : u"Un autre utilisateur a écrit ici entre-temps :\n\n%1"_qs.arg(strStocke)) +
            u"\n\nVotre texte n'est pas encore enregistré. Validez de nouveau pour qu'il remplace "
            "le sien."_qs,
        u"verifierTexteLu"_qs);
}
