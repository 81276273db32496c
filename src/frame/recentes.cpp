#include "frame/recentes.h"

#include "foundation/chaines.h"
#include "foundation/erreur.h"
#include "foundation/litteraux.h"
#include "foundation/reglages.h"

#include <optional>

namespace {

constexpr int nMaximum = 30;

const QString cleRecentes = u"Etudes récentes"_qs;

// A list that can't be written is not worth stopping for: it is only short of the last study.
void ecrire(const QStringList &valeurs) {
    try {
        SYS_EcrireListeRegistration(cleRecentes, valeurs.mid(0, nMaximum));
    } catch (const Erreur &) {
    }
}

// The template is only shown. By its label a study is known again before it is destroyed.
QString coder(const tEtudeRecente &etude) {
    return QStringList{QString::number(etude.lIdEtude),
                       STR_Abreger(etude.strLibelleModele.trimmed(), nLongueurLibelle),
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

// The stored texts but those of this study, whose labels may have been others when it was opened.
QStringList lireSans(const tEtudeRecente &etude) {
    QStringList valeurs = SYS_LireListeRegistration(cleRecentes);
    valeurs.removeIf([&](const QString &strValeur) {
        const auto lue = decoder(strValeur);
        return lue && lue->lIdEtude == etude.lIdEtude && lue->strBase == etude.strBase;
    });
    return valeurs;
}

} // namespace

QList<tEtudeRecente> LireEtudesRecentes() {
    QList<tEtudeRecente> etudes;
    for (const QString &strValeur : SYS_LireListeRegistration(cleRecentes)) {
        if (const auto etude = decoder(strValeur))
            etudes.append(*etude);
    }
    return etudes;
}

void StockerRegistration(const tEtudeRecente &etude) {
    ecrire(QStringList(coder(etude)) + lireSans(etude));
}

void EnleverRegistration(const tEtudeRecente &etude) {
    ecrire(lireSans(etude));
}
