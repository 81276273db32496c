#include "search/recherche.h"

#include "foundation/chaines.h"
#include "plans/drawing/boite.h"
#include "study/arbre.h"
#include "study/libelle.h"

namespace {

bool estFlux(Categorie categorie) {
    return categorie == Categorie::FluxH || categorie == Categorie::FluxV;
}

// Of any but the flows.
Concept conceptCategorie(Categorie categorie) {
    return estDansArbre(categorie) ? Concept(int(categorie) - int(Categorie::EtapesArbre))
                                   : Concept::Etape;
}

QString mot(const Vocabulaire &Chaines, Categorie categorie, Tournure tournure) {
    if (!estFlux(categorie))
        return Chaines.mot(conceptCategorie(categorie), tournure);
    const QString strFlux =
        categorie == Categorie::FluxH ? u"flux horizonta"_qs : u"flux vertica"_qs;
    switch (tournure) {
    case Tournure::Trouve:
        return strFlux + u"l trouvé"_qs;
    case Tournure::Trouves:
        return strFlux + u"ux trouvés"_qs;
    case Tournure::AucunTrouve:
        return u"aucun %1l trouvé"_qs.arg(strFlux);
    default:
        return strFlux + u"ux"_qs;
    }
}

// Calls visiter(slot, label, condition) for each object, in the order of the hits.
template <typename Visiter>
void parcourir(const ModeleEtude &modele, Categorie categorie, const Visiter &visiter) {
    const auto parcourirFlux = [&](const auto &liste) {
        for (auto [f, flux] : liste)
            visiter(f, flux.strLibelle, flux.strCondition);
    };
    if (categorie == Categorie::Etapes) {
        for (auto [e, etape] : modele.tabEtapes)
            visiter(e, etape.strLibelle, QString());
    } else if (categorie == Categorie::FluxH) {
        parcourirFlux(modele.tabFluxH);
    } else if (categorie == Categorie::FluxV) {
        parcourirFlux(modele.tabFluxV);
    } else {
        for (int e : GEH_EtablirListeElements(modele, ModeleEtude::nRacine).mid(1)) {
            const tElement &element = modele.tabElements[e];
            if (conceptElement(element.nType) == conceptCategorie(categorie))
                visiter(e, element.strLibelle, QString());
        }
    }
}

bool existe(const ModeleEtude &modele, Categorie categorie, int nInd) {
    switch (categorie) {
    case Categorie::Etapes:
        return modele.tabEtapes.contient(nInd);
    case Categorie::FluxH:
        return modele.tabFluxH.contient(nInd);
    case Categorie::FluxV:
        return modele.tabFluxV.contient(nInd);
    default:
        return modele.tabElements.contient(nInd);
    }
}

// As it is typed in a hurry: on one line, in lower case, without accents or ligatures.
QString simplifier(const QString &strTexte) {
    QString strSimple;
    strSimple.reserve(strTexte.size());
    for (QChar c : strTexte.toCaseFolded().normalized(QString::NormalizationForm_KD)) {
        if (c == u'œ' || c == u'æ')
            strSimple += c == u'œ' ? u"oe"_qs : u"ae"_qs;
        else if (c == u'’')
            strSimple += u'\'';
        else if (!c.isMark())
            strSimple += c;
    }
    return std::move(strSimple).simplified();
}

RectLogique situerFlux(const tLibelleFlux &flux) {
    const PointLogique ancrage = flux.ancrage();
    return texteLibelle(flux).isEmpty() ? entre(ancrage, ancrage) : flux.boiteLibelle();
}

} // namespace

QString nommerCategorie(const Vocabulaire &Chaines, Categorie categorie) {
    return STR_Majuscule(mot(Chaines, categorie, Tournure::Pluriel));
}

QStringList listerLibelles(const ModeleEtude &modele, Categorie categorie) {
    QStringList libelles;
    parcourir(modele, categorie, [&](int, const QString &strLibelle, const QString &) {
        if (!strLibelle.isEmpty())
            libelles.append(strLibelle);
    });
    std::ranges::stable_sort(libelles, STR_PrecedeLibelle);
    libelles.erase(std::unique(libelles.begin(), libelles.end(), STR_MemeLibelle), libelles.end());
    return libelles;
}

Recherche::Recherche(const ModeleEtude &modele, const Critere &critere) : m_critere(critere) {
    const QString strCherche = simplifier(critere.strTexte);
    const auto contient = [&](const QString &strTexte) {
        return !strCherche.isEmpty() && simplifier(strTexte).contains(strCherche);
    };
    parcourir(modele, critere.categorie,
              [&](int nInd, const QString &strLibelle, const QString &strCondition) {
                  if (critere.bSelection ? STR_MemeLibelle(strLibelle, critere.strTexte)
                                         : contient(strLibelle) || contient(strCondition))
                      m_tabIndRech.append(nInd);
              });
}

QString Recherche::bilan(const Vocabulaire &Chaines) const {
    const qsizetype nNombre = m_tabIndRech.size();
    if (!nNombre)
        return STR_Majuscule(mot(Chaines, m_critere.categorie, Tournure::AucunTrouve)) + u'.';
    return u"%1 %2."_qs.arg(
        QString::number(nNombre),
        mot(Chaines, m_critere.categorie, nNombre == 1 ? Tournure::Trouve : Tournure::Trouves));
}

int Recherche::suivant(const ModeleEtude &modele) {
    m_tabIndRech.removeIf([&](int nInd) { return !existe(modele, m_critere.categorie, nInd); });
    if (estVide())
        return 0;
    m_tabIndRech.append(m_tabIndRech.takeFirst());
    return m_tabIndRech.last();
}

RectLogique situer(const ModeleEtude &modele, Categorie categorie, int nInd) {
    const auto boite = [&](const auto &objet) {
        return cadreBoite(modele.geometrie, objet.lX, objet.lY);
    };
    switch (categorie) {
    case Categorie::Etapes:
        return boite(modele.tabEtapes[nInd]);
    case Categorie::FluxH:
        return situerFlux(modele.tabFluxH[nInd]);
    case Categorie::FluxV:
        return situerFlux(modele.tabFluxV[nInd]);
    default:
        return boite(modele.tabElements[nInd]);
    }
}
