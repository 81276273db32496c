#include "study/verrou.h"

#include "foundation/litteraux.h"

#include <QRandomGenerator>

QString Utilisateur::marque() const {
    static const QString strExecution =
        u'/' + QString::number(QRandomGenerator::system()->generate());
    return strNumero.isEmpty() ? QString() : strNumero + strExecution;
}

QString Detenteur::texte() const {
    return strNom + u" ["_qs + strMarque.left(strMarque.lastIndexOf(u'/')) + u']';
}

Detenteur lireDetenteur(Connexion &connexion, int lIdEtude, const QString &strLibelle) {
    const TableResultat table = connexion.selectionner(
        u"Select NOM_CONNECTE_ETUDE,ID_CONNECTE_ETUDE From ETUDE Where ID_ETUDE=?"_qs, {lIdEtude});
    if (table.nombre() == 0)
        throw ErreurEtudeAbsente(strLibelle, u"Ouvrir"_qs);
    return {table.texte(0, 0), table.texte(0, 1)};
}

bool ecrireDetenteur(Connexion &connexion, int lIdEtude, const Utilisateur &utilisateur,
                     const Detenteur &lu) {
    if (!lu.laisse(utilisateur))
        return false;
    const QVariantList valeurs{utilisateur.strNom, utilisateur.marque(), lIdEtude, lu.strMarque};
    return connexion.executer(u"Update ETUDE Set NOM_CONNECTE_ETUDE=?,ID_CONNECTE_ETUDE=? "
                              "Where ID_ETUDE=? And (ID_CONNECTE_ETUDE Is Null Or "
                              "ID_CONNECTE_ETUDE=?)"_qs,
                              valeurs) == 1;
}

Verrou::Verrou(std::shared_ptr<Connexion> connexion, int lIdEtude, const Utilisateur &utilisateur)
    : m_connexion(std::move(connexion)), m_lIdEtude(lIdEtude), m_strMarque(utilisateur.marque()) {}

Verrou::~Verrou() {
    try {
        rendre();
    } catch (const Erreur &) {
        // The study stays marked as this user's, who gets it back when he opens it again.
    }
}

void Verrou::verifier(const QString &strLibelle) const {
    const auto perdu = [](const QString &strRaison) {
        return ErreurVerrouPerdu(strRaison, u"executer"_qs);
    };
    Detenteur detenteur;
    try {
        detenteur = lireDetenteur(*m_connexion, m_lIdEtude, strLibelle);
    } catch (const ErreurEtudeAbsente &erreur) {
        throw perdu(erreur.texte());
    }
    if (detenteur.strMarque.isEmpty())
        throw perdu(
            u"L'étude <%1> ne vous est plus réservée : veuillez la réouvrir."_qs.arg(strLibelle));
    if (detenteur.strMarque != texteStocke(m_strMarque))
        throw perdu(u"L'étude <%1> est maintenant ouverte par l'utilisateur %2."_qs.arg(
            strLibelle, detenteur.texte()));
}

void Verrou::rendre() {
    if (const auto connexion = std::exchange(m_connexion, nullptr))
        connexion->executer(u"Update ETUDE Set NOM_CONNECTE_ETUDE=NULL,ID_CONNECTE_ETUDE=NULL "
                            "Where ID_ETUDE=? And ID_CONNECTE_ETUDE=?"_qs,
                            {m_lIdEtude, m_strMarque});
}
