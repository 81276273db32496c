#include "study/concurrence.h"

#include "foundation/erreur.h"

bool Concurrence::remplace(const QString &strNom, const QString &strLu, const QString &strNouveau,
                           const QString &strStocke) {
    if (strNouveau == strLu || strNouveau == strStocke)
        return false;
    const std::pair vu(strNom, strStocke);
    if (strStocke == strLu || m_vus.contains(vu))
        return true;
    m_vus.insert(vu);
    const QString strSien =
        strStocke.isEmpty()
            ? u"Un autre utilisateur a effacé entre-temps %1."_qs.arg(strNom)
            : u"Un autre utilisateur a modifié entre-temps %1 :\n\n%2"_qs.arg(strNom, strStocke);
    throw Erreur(strSien + u"\n\nVotre texte n'est pas encore enregistré. Validez de nouveau pour "
                           "qu'il remplace le sien."_qs,
                 u"remplace"_qs);
}
