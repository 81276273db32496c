// Routes a plan with the editor's own code, prints what came out, and says how long it took.
//
//     routage FILE                 a plan written as text; - is the standard input
//     routage BOXES LINKS [SEED]   a plan of its own: links between any two boxes
//
// --vers-graphviz also times Debian's neato on the same boxes and links.
//
// A plan has one thing a line:
//     grid COLUMNS ROWS [WIDTH LINES TEXT]   width of a box, its lines of text, height of a line
//     box ID COLUMN ROW
//     link ID FROM TO [FLOW]                 FROM or TO 0: outside the plan
//     label FLOW WIDTH HEIGHT                a link without FLOW has a flow named like itself
//     vertical ID FROM TO [WIDTH HEIGHT]

#include "plans/routing/routage.h"
#include "plans/drawing/disposition.h"
#include "study/grille.h"
#include "study/regroupement.h"
#include "support/controle.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>

#include <cstdio>
#include <fstream>
#include <iostream>
#include <map>
#include <numeric>
#include <random>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {

using Noms = std::vector<std::string>; // by slot

struct Plan {
    ModeleEtude modele;
    Noms etapes{""}, fluxH{""}, fluxI{""}, fluxV{""};
};

class Lecteur {
public:
    Plan lire(std::istream &entree) {
        std::string strLigne;
        for (int n = 1; std::getline(entree, strLigne); ++n) {
            std::istringstream ligne(strLigne);
            std::string strGenre;
            if (!(ligne >> strGenre) || strGenre[0] == '#')
                continue;
            try {
                lireLigne(strGenre, ligne);
            } catch (const std::exception &erreur) {
                throw std::runtime_error("line " + std::to_string(n) + ": " + erreur.what());
            }
        }
        for (const auto &[strFlux, nLargeur, nHauteur] : m_libelles) {
            const auto flux = m_flux.contains({true, strFlux}) ? m_flux.find({true, strFlux})
                                                               : m_flux.find({false, strFlux});
            if (flux == m_flux.end())
                throw std::runtime_error("label of the unknown flow " + strFlux);
            mesurer(plan.modele.tabFluxH.modifier(flux->second), nLargeur, nHauteur);
        }
        CAL_RegrouperFluxI(plan.modele);
        return plan;
    }

private:
    template <typename T> static T valeur(std::istringstream &ligne) {
        T v;
        if (!(ligne >> v))
            throw std::runtime_error("a value is missing or wrong");
        return v;
    }
    template <typename T> static T valeur(std::istringstream &ligne, T absente) {
        return (ligne >> std::ws).eof() ? absente : valeur<T>(ligne);
    }
    static void mesurer(tLibelleFlux &flux, int nLargeur, int nHauteur) {
        flux.nLargeurLibelle = nLargeur;
        flux.nHauteurLibelle = nHauteur;
    }

    void lireLigne(const std::string &strGenre, std::istringstream &ligne) {
        if (strGenre == "grid") {
            lireGrille(ligne);
        } else if (strGenre == "box") {
            lireEtape(ligne);
        } else if (strGenre == "link") {
            lireLien(ligne);
        } else if (strGenre == "label") {
            const auto strFlux = valeur<std::string>(ligne);
            const int nLargeur = valeur<int>(ligne);
            m_libelles.emplace_back(strFlux, nLargeur, valeur<int>(ligne));
        } else if (strGenre == "vertical") {
            lireFluxV(ligne);
        } else {
            throw std::runtime_error("neither grid, box, link, label nor vertical");
        }
    }

    void lireGrille(std::istringstream &ligne) {
        GeometrieEtude &g = plan.modele.geometrie;
        g.nNbColonnes = valeur<int>(ligne);
        g.nNbLignes = valeur<int>(ligne);
        g.nLargeurElement = valeur(ligne, 120);
        g.nNbLignesElement = valeur(ligne, 3);
        g.calculer(valeur(ligne, 14));
        if (std::min({g.nNbColonnes, g.nNbLignes, g.nNbLignesElement, g.nHauteurLibelle}) < 1 ||
            g.nLargeurElement < 4)
            throw std::runtime_error("a size is too small");
    }

    void lireEtape(std::istringstream &ligne) {
        const GeometrieEtude &g = plan.modele.geometrie;
        const auto strNom = valeur<std::string>(ligne);
        const int nColonne = valeur<int>(ligne), nLigne = valeur<int>(ligne);
        if (nColonne < 1 || nColonne > g.nNbColonnes || nLigne < 1 || nLigne > g.nNbLignes)
            throw std::runtime_error("the box lies outside the grid");
        if (!m_cellules.emplace(nColonne, nLigne).second)
            throw std::runtime_error("another box stands there");
        tEtape etape;
        placerEtape(g, etape, nColonne, nLigne);
        if (strNom == "0" || !m_etapes.emplace(strNom, plan.modele.tabEtapes.ajouter(etape)).second)
            throw std::runtime_error("the name of the box is taken");
        plan.etapes.push_back(strNom);
    }

    int etape(std::istringstream &ligne) const {
        const auto strNom = valeur<std::string>(ligne);
        if (strNom == "0")
            return 0;
        const auto etape = m_etapes.find(strNom);
        if (etape == m_etapes.end())
            throw std::runtime_error("unknown box " + strNom);
        return etape->second;
    }

    void lireLien(std::istringstream &ligne) {
        const auto strNom = valeur<std::string>(ligne);
        tFluxI lien;
        lien.nIndEtapeAmont = etape(ligne);
        lien.nIndEtapeAval = etape(ligne);
        const auto strFlux = valeur<std::string>(ligne, {});
        const auto [flux, bNouveau] =
            m_flux.try_emplace({!strFlux.empty(), strFlux.empty() ? strNom : strFlux});
        if (bNouveau) {
            flux->second = plan.modele.tabFluxH.ajouter({});
            plan.fluxH.push_back(flux->first.second);
        }
        lien.nIndFluxH = flux->second;
        plan.modele.tabFluxI.ajouter(lien);
        plan.fluxI.push_back(strNom);
    }

    void lireFluxV(std::istringstream &ligne) {
        plan.fluxV.push_back(valeur<std::string>(ligne));
        tFluxV flux;
        flux.nIndEtapeAmont = etape(ligne);
        flux.nIndEtapeAval = etape(ligne);
        if (flux.nIndEtapeAmont == 0 || flux.nIndEtapeAval == 0)
            throw std::runtime_error("a vertical flow joins two boxes");
        const int nLargeur = valeur(ligne, 0);
        mesurer(flux, nLargeur, valeur(ligne, 0));
        plan.modele.tabFluxV.ajouter(flux);
    }

    Plan plan;
    std::set<std::pair<int, int>> m_cellules;
    std::map<std::string, int> m_etapes;
    std::map<std::pair<bool, std::string>, int> m_flux; // named by the file, or like their link
    std::vector<std::tuple<std::string, int, int>> m_libelles;
};

// As dense as 1,000 boxes on 60 columns and 40 rows.
std::string inventer(int nNbEtapes, int nNbLiens, unsigned nGraine) {
    std::mt19937 hasard(nGraine);
    const int nNbLignes = std::max(1, int(std::ceil(std::sqrt(1.6 * nNbEtapes))));
    const int nNbColonnes = (3 * nNbLignes + 1) / 2;
    std::vector<int> cellules(nNbLignes * nNbColonnes);
    std::iota(cellules.begin(), cellules.end(), 0);
    std::ranges::shuffle(cellules, hasard);
    std::ostringstream plan;
    plan << "grid " << nNbColonnes << ' ' << nNbLignes << '\n';
    for (int i = 0; i < nNbEtapes; ++i)
        plan << "box " << i + 1 << ' ' << cellules[i] % nNbColonnes + 1 << ' '
             << cellules[i] / nNbColonnes + 1 << '\n';
    std::uniform_int_distribution<> etape(1, nNbEtapes), largeur(30, 110);
    for (int i = 1; i <= nNbLiens; ++i) {
        const int nAmont = etape(hasard), nAval = etape(hasard);
        plan << "link " << i << ' ' << nAmont << ' ' << nAval << "\nlabel " << i << ' '
             << largeur(hasard) << " 14\n";
    }
    return plan.str();
}

void ecrire(const Plan &plan) {
    const ModeleEtude &m = plan.modele;
    const GeometrieEtude &g = m.geometrie;
    for (const auto [s, e] : m.tabEtapes)
        std::printf("box %s %d %d %d %d %d %d\n", plan.etapes[s].c_str(), e.nColonne, e.nLigne,
                    e.lX, e.lY - g.nHauteurElement / 2, g.nLargeurElement, g.nHauteurElement);
    for (const auto [l, lien] : m.tabFluxI) {
        std::printf("route %s %d", plan.fluxI[l].c_str(), lien.nNbPoints);
        for (int k = 1; k <= lien.nNbPoints; ++k)
            std::printf(" %d %d", lien.tabPoints[k].x, lien.tabPoints[k].y);
        std::printf("\n");
    }
    for (const auto [f, flux] : m.tabFluxH)
        std::printf("anchor %s %d %d\n", plan.fluxH[f].c_str(), flux.lXAncrage, flux.lYAncrage);
    for (const auto [f, flux] : m.tabFluxH) {
        if (flux.nLargeurLibelle != 0)
            std::printf("label %s %d %d\n", plan.fluxH[f].c_str(), flux.lXLibelle, flux.lYLibelle);
    }
    for (const auto [f, v] : m.tabFluxV)
        std::printf("vertical %s %d %d %d %d anchor %d %d label %d %d\n", plan.fluxV[f].c_str(),
                    v.lX1, v.lY1, v.lX2, v.lY2, v.lXAncrage, v.lYAncrage, v.lXLibelle, v.lYLibelle);
}

double millisecondes(const QElapsedTimer &duree) {
    return double(duree.nsecsElapsed()) / 1e6;
}

// The median of several runs, each on a fresh copy as after an edit.
double mesurer(Plan &plan) {
    const ModeleEtude depart = plan.modele;
    std::vector<double> durees;
    QElapsedTimer total;
    total.start();
    while (durees.size() < 5 || (durees.size() < 51 && total.elapsed() < 1000)) {
        QElapsedTimer duree;
        duree.start();
        ModeleEtude copie = depart;
        CAL_CalculerTraces(copie);
        durees.push_back(millisecondes(duree));
        plan.modele = copie;
    }
    std::ranges::nth_element(durees, durees.begin() + durees.size() / 2);
    return durees[durees.size() / 2];
}

double mesurerGraphviz(const ModeleEtude &m) {
    const GeometrieEtude &g = m.geometrie;
    const double fPouce = 72;
    QByteArray graphe = "digraph {\nnode [shape=box fixedsize=true label=\"\" width=" +
                        QByteArray::number(g.nLargeurElement / fPouce) +
                        " height=" + QByteArray::number(g.nHauteurElement / fPouce) + "]\n";
    for (const auto [s, e] : m.tabEtapes)
        graphe += QByteArray::number(s) + " [pos=\"" +
                  QByteArray::number(e.lX + g.nLargeurElement / 2.0) + ',' +
                  QByteArray::number(-e.lY) + "\"]\n";
    for (const auto [l, lien] : m.tabFluxI) {
        if (lien.nIndEtapeAmont != 0 && lien.nIndEtapeAval != 0)
            graphe += QByteArray::number(lien.nIndEtapeAmont) + "->" +
                      QByteArray::number(lien.nIndEtapeAval) + '\n';
    }
    QProcess neato;
    neato.setStandardErrorFile(QProcess::nullDevice());
    QElapsedTimer duree;
    duree.start();
    neato.start(QStringLiteral("neato"), {QStringLiteral("-n2"), QStringLiteral("-Gsplines=ortho"),
                                          QStringLiteral("-Tplain")});
    neato.write(graphe + "}\n");
    neato.closeWriteChannel();
    if (!neato.waitForFinished(-1) || neato.exitStatus() != QProcess::NormalExit ||
        neato.exitCode() != 0 || neato.readAllStandardOutput().isEmpty())
        throw std::runtime_error("neato failed (Debian's package graphviz has it)");
    return millisecondes(duree);
}

Plan lire(const QStringList &arguments) {
    if (arguments.size() == 2 || arguments.size() == 3) {
        bool bEtapes, bLiens, bGraine = true;
        const int nNbEtapes = arguments[0].toInt(&bEtapes), nNbLiens = arguments[1].toInt(&bLiens);
        const unsigned nGraine = arguments.size() == 3 ? arguments[2].toUInt(&bGraine) : 1;
        if (bEtapes && bLiens && bGraine && nNbEtapes > 0 && nNbLiens >= 0) {
            std::istringstream plan(inventer(nNbEtapes, nNbLiens, nGraine));
            return Lecteur().lire(plan);
        }
    }
    if (arguments.size() != 1)
        throw std::runtime_error("usage: routage [--vers-graphviz] FILE | BOXES LINKS [SEED]");
    if (arguments[0] == QStringLiteral("-"))
        return Lecteur().lire(std::cin);
    std::ifstream fichier(arguments[0].toStdString());
    if (!fichier)
        throw std::runtime_error("cannot read " + arguments[0].toStdString());
    return Lecteur().lire(fichier);
}

} // namespace

int main(int argc, char **argv) {
    const QCoreApplication programme(argc, argv);
    QStringList arguments = programme.arguments().mid(1);
    const bool bGraphviz = arguments.removeAll(QStringLiteral("--vers-graphviz")) != 0;
    try {
        Plan plan = lire(arguments);
        const double fDuree = mesurer(plan);
        ecrire(plan);
        std::fprintf(stderr, "%.1f ms\n", fDuree);
        const Defauts defauts = Controle(plan.modele).defauts();
        std::fprintf(
            stderr, "through a box: %d, slanted: %d, on one another: %d, labels behind a box: %d\n",
            defauts.nTraversees, defauts.nObliques, defauts.nSuperpositions,
            defauts.nLibellesCaches);
        if (bGraphviz) {
            const double fGraphviz = mesurerGraphviz(plan.modele);
            std::fprintf(stderr, "neato: %.1f ms, %.0f times as long\n", fGraphviz,
                         fGraphviz / fDuree);
        }
    } catch (const std::exception &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
    return 0;
}
