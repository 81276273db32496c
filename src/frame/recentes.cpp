#include "frame/recentes.h"

#include <QSettings>

#include <optional>

namespace {

constexpr int nMaximum = 30;

// The values "1", "2"... of the user's own settings, up to the first that is missing.
class Registre {
public:
    Registre() : m_reglages(u"Drevian"_qs, u"Varek"_qs) {
        m_reglages.setFallbacksEnabled(false);
        m_reglages.beginGroup(u"Etudes récentes"_qs);
    }

    QStringList lire() const {
        QStringList valeurs;
        for (int i = 1; m_reglages.contains(QString::number(i)); ++i)
            valeurs.append(m_reglages.value(QString::number(i)).toString());
        return valeurs;
    }

    void ecrire(const QStringList &valeurs) {
        m_reglages.remove(QString());
        for (int i = 0; i < valeurs.size() && i < nMaximum; ++i)
            m_reglages.setValue(QString::number(i + 1), valeurs.at(i));
    }

private:
    QSettings m_reglages;
};

QString coder(const tEtudeRecente &etude) {
    return QStringList{QString::number(etude.lIdEtude), etude.strLibelleModele.trimmed(),
                       etude.strBase.trimmed(), etude.strLibelleEtude.trimmed()}
        .join(u'|');
}

// The separators around the path. A label may hold a bar itself, so the path is known by its look;
// one from another system, without "/", stands between the second and the third bar.
std::pair<qsizetype, qsizetype> bornesChemin(const QString &strValeur, qsizetype nApresId) {
    const QString strExtension = u".mdb|"_qs;
    const qsizetype nDebut = strValeur.indexOf(u"|/"_qs, nApresId);
    const qsizetype nFin =
        nDebut < 0 ? -1 : strValeur.indexOf(strExtension, nDebut, Qt::CaseInsensitive);
    if (nFin >= 0)
        return {nDebut, nFin + strExtension.size() - 1};
    const qsizetype nDeuxieme = strValeur.indexOf(u'|', nApresId + 1);
    return {nDeuxieme, nDeuxieme < 0 ? -1 : strValeur.indexOf(u'|', nDeuxieme + 1)};
}

std::optional<tEtudeRecente> decoder(const QString &strValeur) {
    const qsizetype nId = strValeur.indexOf(u'|');
    bool bNombre = false;
    const int lIdEtude = strValeur.left(qMax<qsizetype>(nId, 0)).trimmed().toInt(&bNombre);
    if (!bNombre)
        return {};
    const auto [nDebut, nFin] = bornesChemin(strValeur, nId);
    if (nFin < 0)
        return {};
    const tEtudeRecente etude{lIdEtude, strValeur.mid(nFin + 1).trimmed(),
                              strValeur.mid(nDebut + 1, nFin - nDebut - 1).trimmed(),
                              strValeur.mid(nId + 1, nDebut - nId - 1).trimmed()};
    if (etude.strLibelleEtude.isEmpty())
        return {};
    return etude;
}

} // namespace

QList<tEtudeRecente> LireEtudesRecentes() {
    QList<tEtudeRecente> etudes;
    for (const QString &strValeur : Registre().lire()) {
        if (const auto etude = decoder(strValeur))
            etudes.append(*etude);
    }
    return etudes;
}

void StockerRegistration(const tEtudeRecente &etude) {
    Registre registre;
    QStringList valeurs = registre.lire();
    valeurs.removeAll(coder(etude));
    valeurs.prepend(coder(etude));
    registre.ecrire(valeurs);
}

void EnleverRegistration(const tEtudeRecente &etude) {
    Registre registre;
    QStringList valeurs = registre.lire();
    if (valeurs.removeAll(coder(etude)))
        registre.ecrire(valeurs);
}
