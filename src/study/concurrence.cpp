#include "study/concurrence.h"

#include "foundation/erreur.h"

bool Concurrence::remplace(const QString &strNom, const QString &strLu, const QString &strNouveau,
                           const QString &strStocke) {
    if (strNouveau == strLu || strNouveau == strStocke)
        return false;
    const Texte sien(strNom, strStocke);
    if (strStocke != strLu && !m_vus.contains(sien) && !m_siens.contains(sien))
        m_siens.append(sien);
    return true;
}

void Concurrence::verifier() {
    if (m_siens.isEmpty())
        return;
    QString strSiens;
    for (const auto &[strNom, strTexte] : std::as_const(m_siens))
        strSiens += u"- %1 : %2\n"_qs.arg(strNom, strTexte.isEmpty() ? u"(effacé)"_qs : strTexte);
    m_vus.append(std::exchange(m_siens, {}));
    throw Erreur(u"Un autre utilisateur a modifié entre-temps :\n\n"_qs + strSiens +
                     u"\nRien n'est encore enregistré. Validez de nouveau pour que vos textes "
                     "remplacent les siens."_qs,
                 u"verifier"_qs);
}
