#include "print/impressiontableau.h"

#include "foundation/erreur.h"
#include "plans/drawing/surface_qt.h"
#include "print/imprimante.h"

#include <deque>

namespace {

// In hundredths of an inch.
constexpr double margeX = 4, margeY = 3; // within a cell
constexpr double epaisseur = 0.7;        // of the lines
constexpr double retrait = 2;            // keeps the outer lines off the edge of the printable area
constexpr double sousEnTete = 10;

constexpr QRgb fondTitres = 0xFFE8E8E8;

QFont police(int nTaille, QFont::Weight graisse) {
    QFont police = policePlans();
    police.setPixelSize(nTaille);
    police.setWeight(graisse);
    return police;
}

// The texts of one row, broken to the widths of their columns.
struct Rangee {
    std::deque<TexteCoupe> cellules;
    int nNbLignes = 1;
};

class Paginateur {
public:
    Paginateur(QSizeF zone, const EnTete &enTete, const Tableau &tableau,
               const std::function<bool()> &estArrete)
        : m_estArrete(estArrete)
        , m_zone(zone)
        , m_bDate(enTete.bDate)
        , m_enTete(enTete.lignes.join(u'\n'), police(14, QFont::Bold), zone.width(),
                   Qt::AlignHCenter)
        , m_tableau(tableau)
        , m_bordures(tableau) {
        m_bords.append(retrait);
        for (int c = 0; c < tableau.nNbColonnes(); ++c)
            m_bords.append(m_bords.last() + tableau.largeur(c, zone.width() - 2 * retrait));
        m_titres = couper(tableau.titres, police(12, QFont::Bold), Qt::AlignHCenter);
        m_nLignesParPage = lignesLibres(hautTitres() + hauteur(m_titres.nNbLignes));
        if (m_nLignesParPage < 1)
            throw Erreur(u"L'en-tête ne laisse pas de place sur la page."_qs, u"Paginateur"_qs);
    }

    void imprimer(Travail &travail) {
        ouvrirPage(travail);
        for (int nLigne = 0; nLigne < m_tableau.nNbLignes(); ++nLigne) {
            if (!imprimerRangee(travail, nLigne))
                break;
        }
        tracerTraits();
    }

private:
    double hauteur(int nNbLignes) const { return nNbLignes * m_interligne + 2 * margeY; }
    int lignesLibres(double y) const {
        return int(std::floor((m_zone.height() - retrait - y - 2 * margeY) / m_interligne));
    }
    double hautEnTete() const { return m_bDate ? m_interligne : 0; }
    double hautTitres() const {
        const double bas = hautEnTete() + m_enTete.hauteur();
        return bas > 0 ? bas + sousEnTete : retrait;
    }

    Rangee couper(const QStringList &textes, const QFont &police, Qt::Alignment alignement) const {
        Rangee rangee;
        for (int c = 0; c < textes.size(); ++c) {
            const TexteCoupe &texte = rangee.cellules.emplace_back(
                textes.at(c), police, m_bords.at(c + 1) - m_bords.at(c) - 2 * margeX, alignement);
            rangee.nNbLignes = std::max(rangee.nNbLignes, texte.nNbLignes());
        }
        return rangee;
    }

    void ouvrirPage(Travail &travail) {
        if (m_painter)
            tracerTraits();
        m_painter = &travail.nouvellePage();
        m_painter->setPen(QPen(Qt::black, epaisseur));
        if (m_bDate)
            dessinerDate(*m_painter, m_police, m_zone.width());
        m_enTete.dessiner(*m_painter, {0, hautEnTete()});
        m_y = hautTitres();
        m_painter->fillRect(
            QRectF(retrait, m_y, m_zone.width() - 2 * retrait, hauteur(m_titres.nNbLignes)),
            QColor(fondTitres));
        dessiner(m_titres, 0, m_titres.nNbLignes, [](int) {
            return Bordures::Gauche | Bordures::Droite | Bordures::Haut | Bordures::Bas;
        });
    }

    // Answers false when the printing has been stopped.
    bool imprimerRangee(Travail &travail, int nLigne) {
        const Rangee rangee = couper(m_tableau.lignes.at(nLigne), m_police, Qt::AlignLeft);
        const int nEnsemble = rangee.nNbLignes <= m_nLignesParPage ? rangee.nNbLignes : 1;
        for (int nDebut = 0, nFin = 0; nDebut < rangee.nNbLignes; nDebut = nFin) {
            if (lignesLibres(m_y) < nEnsemble) {
                if (m_estArrete())
                    return false;
                ouvrirPage(travail);
            }
            nFin = std::min(rangee.nNbLignes, nDebut + lignesLibres(m_y));
            // A cell that goes on overleaf stays open.
            const int nOuvert = nFin < rangee.nNbLignes ? Bordures::Bas : 0;
            dessiner(rangee, nDebut, nFin,
                     [&](int c) { return m_bordures.cotes(c, nLigne) & ~nOuvert; });
        }
        return true;
    }

    // cotes(column) names the sides of a cell that carry a line. What it shares with the cells
    // above and before it, those have drawn.
    void dessiner(const Rangee &rangee, int nDebut, int nFin, const auto &cotes) {
        const double bas = m_y + hauteur(nFin - nDebut);
        for (int c = 0; c < m_tableau.nNbColonnes(); ++c) {
            const QRectF r(QPointF(m_bords.at(c), m_y), QPointF(m_bords.at(c + 1), bas));
            rangee.cellules[c].dessiner(*m_painter, r.topLeft() + QPointF(margeX, margeY), nDebut,
                                        nFin);
            const int nCotes = cotes(c);
            if (nCotes & Bordures::Gauche && c == 0)
                m_traits.append({r.topLeft(), r.bottomLeft()});
            if (nCotes & Bordures::Haut && &rangee == &m_titres)
                m_traits.append({r.topLeft(), r.topRight()});
            if (nCotes & Bordures::Droite)
                m_traits.append({r.topRight(), r.bottomRight()});
            if (nCotes & Bordures::Bas)
                m_traits.append({r.bottomLeft(), r.bottomRight()});
        }
        m_y = bas;
    }

    void tracerTraits() { m_painter->drawLines(std::exchange(m_traits, {})); }

    const std::function<bool()> &m_estArrete;
    const QFont m_police = police(12, QFont::Normal);
    const double m_interligne = TexteCoupe::interligne(m_police);
    QSizeF m_zone;
    bool m_bDate;
    TexteCoupe m_enTete;
    const Tableau &m_tableau;
    Bordures m_bordures;
    QList<double> m_bords; // of the columns
    Rangee m_titres;
    int m_nLignesParPage = 0;

    // The page that is being filled.
    QPainter *m_painter = nullptr;
    double m_y = 0;
    QList<QLineF> m_traits;
};

} // namespace

void imprimerTableau(Imprimante &imprimante, const QString &strDocument, const EnTete &enTete,
                     const Tableau &tableau, const std::function<bool()> &estArrete) {
    Paginateur paginateur(imprimante.zone(), enTete, tableau, estArrete);
    Travail travail(imprimante, strDocument);
    paginateur.imprimer(travail);
    travail.terminer();
}
