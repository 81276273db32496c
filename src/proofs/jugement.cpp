#include "proofs/jugement.h"

#include "study/arbre.h"

namespace preuves {

namespace {

constexpr int nColonnesElement = 3;

QList<Quadrillage::Entete> entetes(const Vocabulaire &Chaines, Concept notion) {
    const auto marque = [&](QStringView strMotif) {
        return Quadrillage::Entete{.strTitre = composer(strMotif, Chaines).left(1),
                                   .bEtroite = true};
    };
    return {{composer(u"%^1", Chaines, {Chaines.mot(notion, Tournure::Pluriel)})},
            marque(u"[Témoin]"),
            marque(u"[Pièce]")};
}

QList<Quadrillage::Contenu> cellules(const QString &strLibelle, const Preuves &preuves,
                                     std::optional<int> lFond) {
    const auto marque = [](bool bPresence) { return bPresence ? u"X"_qs : QString(); };
    return {{strLibelle, lFond},
            {marque(!preuves.temoins.isEmpty()), lFond},
            {marque(preuves.citeUnePiece()), lFond}};
}

// Each of an element's columns has its frame.
void encadrer(Quadrillage &quadrillage, int nPremiereColonne, int nRangee, int nNbRangees) {
    for (int c = nPremiereColonne; c < nPremiereColonne + nColonnesElement; ++c)
        quadrillage.encadrer(c, c, nRangee, nNbRangees);
}

} // namespace

Edition refuserJugement(const Vocabulaire &Chaines) {
    const bool bFeminin =
        Chaines.mot(Concept::Etape, Tournure::Ce).contains(u"cette", Qt::CaseInsensitive);
    return Edition::refus(
        composer(u"[Cette étape] doit être dans le plan '[Hypothèses]' pour être %1.", Chaines,
                 {bFeminin ? u"jugée"_qs : u"jugé"_qs}));
}

Edition juger(Sujet sujet, const Jugement &jugement) {
    return Edition::de([=](ModeleEtude &modele) {
        definirContenu(modele, sujet, [&](tContenu &contenu) {
            contenu.nJugement = jugement.nJugement;
            contenu.strJustification = jugement.strJustification;
        });
    });
}

Descendance::Descendance(const ModeleEtude &modele, int nIndJuge)
    : m_modele(modele), m_bEtape(modele.tabElements[nIndJuge].nType == TypeElement::Etape) {
    for (const int nFils : listerFils(modele, nIndJuge)) {
        const QList<int> contres = m_bEtape ? QList<int>() : listerFils(modele, nFils);
        m_rangees.append({nFils, contres.value(0)});
        for (const int nContre : contres.mid(1))
            m_rangees.append({0, nContre});
    }
}

int Descendance::element(Cellule cellule) const {
    return m_rangees.value(cellule.nRangee).at(cellule.nColonne >= nColonnesElement);
}

QList<int> Descendance::identifiants() const {
    QList<int> resultat;
    for (const auto &rangee : m_rangees) {
        for (int nIndElement : rangee) {
            if (nIndElement)
                resultat.append(m_modele.tabElements[nIndElement].lId);
        }
    }
    return resultat;
}

Quadrillage Descendance::disposer(const QHash<int, Preuves> &preuves,
                                  const std::array<int, 5> &couleursJugement) const {
    const auto montrer = [&](int nIndElement, std::optional<int> lFond) {
        const tElement element = nIndElement ? m_modele.tabElements[nIndElement] : tElement();
        if (m_bEtape && element.nJugement)
            lFond = couleursJugement.at(size_t(element.nJugement));
        return cellules(element.strLibelle, preuves.value(element.lId), lFond);
    };
    const Vocabulaire &Chaines = m_modele.Chaines;
    const CouleursEtude &couleurs = m_modele.couleurs;
    Quadrillage quadrillage{m_bEtape ? entetes(Chaines, Concept::Hypothese)
                                     : entetes(Chaines, Concept::Argument) +
                                           entetes(Chaines, Concept::Contre)};
    int nDebut = 0; // of the child's rows
    for (int r = 0; r < m_rangees.size(); ++r) {
        const auto [nFils, nContre] = m_rangees.at(r);
        if (m_bEtape)
            quadrillage.rangees.append(montrer(nFils, {}));
        else
            quadrillage.rangees.append(
                montrer(nFils, couleurs.lCouleurArgument) +
                montrer(nContre, nContre ? std::optional(couleurs.lCouleurContre) : std::nullopt));
        if (nContre)
            encadrer(quadrillage, nColonnesElement, r, 1);
        if (r + 1 == m_rangees.size() || element({0, r + 1})) {
            encadrer(quadrillage, 0, nDebut, r + 1 - nDebut);
            nDebut = r + 1;
        }
    }
    return quadrillage;
}

} // namespace preuves
