#include "study/recueil.h"

#include "foundation/chaines.h"

#include <algorithm>

namespace {

bool estPris(const QString &strLibelle, const QStringList &pris) {
    return std::ranges::any_of(
        pris, [&](const QString &strAutre) { return STR_MemeLibelle(strAutre, strLibelle); });
}

QString libelleLibre(const QString &strSouche, const QStringList &pris) {
    QString strLibelle = strSouche;
    for (int n = 2; estPris(strLibelle, pris); ++n)
        strLibelle = strSouche + u" (%1)"_qs.arg(n);
    return strLibelle;
}

} // namespace

bool FicheModele::estTraduit() const {
    for (int item = 1; item <= Vocabulaire::nNbChaines; ++item) {
        if (traductions[item].isEmpty())
            return false;
    }
    return true;
}

QStringList RecueilModeles::libelles() const {
    QStringList liste;
    for (const FicheModele &modele : modeles)
        liste.append(modele.strLibelle);
    return liste;
}

void RecueilModeles::creer() {
    modeles.append({.strLibelle = libelleNouveauModele(libelles())});
}

void RecueilModeles::dupliquer(int nModele) {
    const FicheModele &source = modeles.at(nModele);
    modeles.append({.strLibelle = libelleLibre(source.strLibelle, libelles()),
                    .traductions = source.traductions});
}

QString RecueilModeles::refusLibelle(int nModele, const QString &strLibelle) const {
    if (strLibelle.isEmpty())
        return u"Le libellé du modèle ne peut être vide."_qs;
    QStringList autres = libelles();
    autres.removeAt(nModele);
    return estPris(strLibelle, autres) ? u"Le libellé du modèle doit être unique."_qs : QString();
}

QString libelleNouveauModele(const QStringList &pris) {
    return libelleLibre(u"Nouveau modèle"_qs, pris);
}
