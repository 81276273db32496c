#include "export/classeur.h"

#include "export/archive.h"
#include "export/remplacement.h"
#include "export/textesclasseur.h"
#include "study/grille.h"

#include <QDate>

#include <array>
#include <clocale>

#include <xlsxwriter.h>

namespace {

// Where a table's first title stands: B5.
constexpr int nColonneTableau = 1, nLigneTitres = 4;
// 10,000 twips, at 15 to a pixel.
constexpr double fLargeurTableau = 10000.0 / 15 / MesureCellule::nPixelsParUnite;

// The library writes widths with the locale's decimal mark, and no spreadsheet reads "24,57".
class LocaleC {
public:
    LocaleC() : m_locale(newlocale(LC_ALL_MASK, "C", nullptr)), m_ancienne(uselocale(m_locale)) {}
    ~LocaleC() {
        uselocale(m_ancienne);
        freelocale(m_locale);
    }
    Q_DISABLE_COPY(LocaleC)

private:
    locale_t m_locale;
    locale_t m_ancienne;
};

lxw_format *avecPolice(lxw_format *format) {
    format_set_font_name(format, MesureCellule::strPolice);
    format_set_font_size(format, MesureCellule::nPoints);
    return format;
}

// A workbook in memory, until it is closed.
class Classeur {
public:
    Classeur(const Remplacement &fichier, const QString &strOrigine,
             const std::function<bool()> &estAnnule);

    // Answers false when it was cancelled.
    bool ajouterFeuille(const Etat &etat);
    void fermer();

private:
    lxw_format *formatTableau();
    void creerFormats();
    void ecrire(int nColonne, int nLigne, const QString &strTexte, lxw_format *format);
    void ecrireLigne(int nLigne, const QStringList &textes, MesureCellule &mesure,
                     const std::function<lxw_format *(int)> &format);

    const Remplacement &m_fichier;
    const QString m_strDate = QDate::currentDate().toString(u"dd/MM/yy");
    const QString m_strOrigine;
    const std::function<bool()> &m_estAnnule;
    std::unique_ptr<lxw_workbook, decltype(&lxw_workbook_free)> m_classeur{nullptr,
                                                                           lxw_workbook_free};
    lxw_format *m_gras = nullptr;
    lxw_format *m_titre = nullptr;
    std::array<lxw_format *, 16> m_bordes{}; // by Bordures::cotes()
    MesureCellule m_mesure{false};
    MesureCellule m_mesureGras{true};
    NomsFeuilles m_noms;

    // The sheet that is being written.
    lxw_worksheet *m_feuille = nullptr;
    QList<double> m_largeurs;
};

Classeur::Classeur(const Remplacement &fichier, const QString &strOrigine,
                   const std::function<bool()> &estAnnule)
    : m_fichier(fichier), m_strOrigine(strOrigine), m_estAnnule(estAnnule) {
    QByteArray strDossier = QFile::encodeName(fichier.dossier());
    lxw_workbook_options options{};
    options.tmpdir = strDossier.data();
    m_classeur.reset(workbook_new_opt(QFile::encodeName(fichier.chemin()).constData(), &options));
    if (!m_classeur)
        throw std::bad_alloc();
    creerFormats();
}

lxw_format *Classeur::formatTableau() {
    lxw_format *format = avecPolice(workbook_add_format(m_classeur.get()));
    format_set_align(format, LXW_ALIGN_VERTICAL_TOP);
    format_set_text_wrap(format);
    return format;
}

void Classeur::creerFormats() {
    // Widths are counted in characters of the first format's font.
    avecPolice(STAILQ_FIRST(m_classeur->formats));

    m_gras = avecPolice(workbook_add_format(m_classeur.get()));
    format_set_bold(m_gras);

    m_titre = formatTableau();
    format_set_bold(m_titre);
    format_set_align(m_titre, LXW_ALIGN_CENTER);
    format_set_border(m_titre, LXW_BORDER_MEDIUM);
    format_set_bg_color(m_titre, 0xC0C0C0);

    for (size_t cotes = 0; cotes < m_bordes.size(); ++cotes) {
        const auto trait = [&](Bordures::Cote cote) {
            return cotes & cote ? LXW_BORDER_THIN : LXW_BORDER_NONE;
        };
        lxw_format *format = m_bordes[cotes] = formatTableau();
        format_set_left(format, trait(Bordures::Gauche));
        format_set_right(format, trait(Bordures::Droite));
        format_set_top(format, trait(Bordures::Haut));
        format_set_bottom(format, trait(Bordures::Bas));
    }
}

// Always as a text, so that "=1+1" and "1.10" stay what they are.
void Classeur::ecrire(int nColonne, int nLigne, const QString &strTexte, lxw_format *format) {
    const QByteArray texte = texteCellule(strTexte);
    const lxw_error nErreur =
        texte.isEmpty()
            ? worksheet_write_blank(m_feuille, nLigne, nColonne, format)
            : worksheet_write_string(m_feuille, nLigne, nColonne, texte.constData(), format);
    if (nErreur == LXW_NO_ERROR)
        return;
    const QString strRaison = nErreur == LXW_ERROR_MAX_STRING_LENGTH_EXCEEDED
                                  ? u"dépasserait 32 767 caractères"_qs
                                  : u"ne tient pas dans un classeur"_qs;
    throw m_fichier.erreur(u"La cellule %1 de la feuille [%2] %3."_qs.arg(
        AFE_CalculerCoordonneesEtape(nColonne + 1, nLigne + 1), QString::fromUtf8(m_feuille->name),
        strRaison));
}

void Classeur::ecrireLigne(int nLigne, const QStringList &textes, MesureCellule &mesure,
                           const std::function<lxw_format *(int)> &format) {
    double fHauteur = 0;
    for (int c = 0; c < textes.size(); ++c) {
        ecrire(nColonneTableau + c, nLigne, textes.at(c), format(c));
        fHauteur = std::max(fHauteur, mesure.hauteur(textes.at(c), m_largeurs.at(c)));
    }
    worksheet_set_row(m_feuille, nLigne, fHauteur, nullptr);
}

bool Classeur::ajouterFeuille(const Etat &etat) {
    const QString strTitre = etat.strArticle.value_or(etat.strTitre);
    m_feuille =
        workbook_add_worksheet(m_classeur.get(), m_noms.nommer(strTitre).toUtf8().constData());
    if (!m_feuille)
        throw m_fichier.erreur(u"La feuille [%1] ne peut pas être créée."_qs.arg(strTitre));
    ecrire(0, 0, m_strDate, m_gras);
    ecrire(1, 0, m_strOrigine, m_gras);
    ecrire(1, 2, strTitre, m_gras);

    const Tableau &tableau = etat.tableau;
    m_largeurs.clear();
    for (int c = 0; c < tableau.nNbColonnes(); ++c) {
        m_largeurs.append(tableau.largeur(c, fLargeurTableau));
        worksheet_set_column(m_feuille, nColonneTableau + c, nColonneTableau + c, m_largeurs.last(),
                             nullptr);
    }
    ecrireLigne(nLigneTitres, tableau.titres, m_mesureGras, [&](int) { return m_titre; });

    const Bordures bordures(tableau);
    for (int l = 0; l < tableau.nNbLignes(); ++l) {
        if (l % 1000 == 0 && m_estAnnule())
            return false;
        ecrireLigne(nLigneTitres + 1 + l, tableau.lignes.at(l), m_mesure,
                    [&](int c) { return m_bordes[size_t(bordures.cotes(c, l))]; });
    }
    return true;
}

// The library doesn't notice when its scratch files are cut short.
void Classeur::fermer() {
    const LocaleC locale;
    if (workbook_close(m_classeur.release()) != LXW_NO_ERROR ||
        !estArchiveEntiere(m_fichier.chemin()))
        throw m_fichier.erreurEcourte();
}

} // namespace

bool ExporterEtat(const QList<Etat> &etats, const QString &strOrigine, const QString &strChemin,
                  const std::function<bool()> &estAnnule) {
    Remplacement fichier(strChemin);
    Classeur classeur(fichier, strOrigine, estAnnule);
    for (const Etat &etat : etats) {
        if (!classeur.ajouterFeuille(etat))
            return false;
    }
    classeur.fermer();
    if (estAnnule())
        return false;
    fichier.valider();
    return true;
}
