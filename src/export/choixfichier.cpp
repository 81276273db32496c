#include "export/choixfichier.h"

#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/erreur.h"

#include <QFileDialog>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include <span>

namespace {

struct FormatFichier {
    QStringView strNom;
    QStringView strExtension;

    QString filtre() const { return u"%1 (*.%2)"_qs.arg(strNom, strExtension); }
    bool nomme(const QString &strFichier) const {
        return QFileInfo(strFichier).suffix().toLower() == strExtension;
    }
};

constexpr FormatFichier graphiques[] = {
    {u"Bitmap Compuserve", u"gif"},         {u"Bitmap Windows", u"bmp"},
    {u"Métafichier Windows", u"wmf"},       {u"Métafichier Windows amélioré", u"emf"},
    {u"Portable Network Graphics", u"png"}, {u"Postcript interprété", u"eps"},
};
constexpr FormatFichier classeurs[] = {{u"Feuille Excel", u"xlsx"}};

std::span<const FormatFichier> formats(ChoixFichier::Contenu contenu) {
    if (contenu == ChoixFichier::Graphique)
        return graphiques;
    return classeurs;
}

} // namespace

ChoixFichier::ChoixFichier(const QString &strNom, int nTexte, Contenu contenu, Dossiers &dossiers)
    : m_contenu(contenu)
    , m_dossiers(dossiers)
    , m_ediNom(creerControle<QLineEdit>(u"ediNomFichier"_qs + strNom)) {
    auto *btnChoisir = creerControle<QPushButton>(u"btnChoisir"_qs + strNom, u"Choisir..."_qs);
    btnChoisir->setAutoDefault(false);
    auto *disposition = new QGridLayout(this);
    disposition->setContentsMargins({});
    disposition->addWidget(
        creerControle<QLabel>(u"staTexte_%1"_qs.arg(nTexte), u"Nom du fichier :"_qs), 0, 0);
    disposition->addWidget(m_ediNom, 1, 0);
    disposition->addWidget(btnChoisir, 1, 1);
    setFocusProxy(m_ediNom);

    connect(m_ediNom, &QLineEdit::textChanged, this, &ChoixFichier::change);
    connect(btnChoisir, &QPushButton::clicked, this, &ChoixFichier::choisir);
}

bool ChoixFichier::estRenseigne() const {
    return !m_ediNom->text().trimmed().isEmpty();
}

QString ChoixFichier::chemin() const {
    const QString strTexte = cheminSaisi(m_ediNom->text());
    QString strDossier = strTexte.left(strTexte.lastIndexOf(u'/') + 1);
    QString strNom = strTexte.sliced(strDossier.size());
    if (strDossier.isEmpty())
        strDossier = m_dossiers.strAffaire + u'/';
    if (!QFileInfo(strDossier).isDir())
        throw Erreur(u"Le répertoire [%1] est incorrect ou inexistant."_qs.arg(strDossier),
                     u"btnOk_Click"_qs);

    if (m_contenu == Classeur && !strNom.isEmpty() && !strNom.contains(u'.'))
        strNom += u".xlsx"_qs;
    const QString strChemin = strDossier + strNom;
    const auto convient = [&](const FormatFichier &format) { return format.nomme(strNom); };
    if (!FIC_VerifierNom(strNom) || std::ranges::none_of(formats(m_contenu), convient))
        throw Erreur(u"Le nom du fichier [%1] est invalide."_qs.arg(strChemin), u"btnOk_Click"_qs);
    return strChemin;
}

void ChoixFichier::selectionner() {
    m_ediNom->setFocus();
    m_ediNom->selectAll();
}

// A name without an extension gets that of the format on display.
void ChoixFichier::proposerFormats(QFileDialog &dialogue) const {
    const auto offerts = formats(m_contenu);
    QStringList filtres;
    const FormatFichier *actuel = &offerts.front();
    for (const FormatFichier &format : offerts) {
        filtres.append(format.filtre());
        if (format.nomme(cheminSaisi(m_ediNom->text())))
            actuel = &format;
    }
    dialogue.setNameFilters(filtres << u"Tous fichiers (*)"_qs);
    dialogue.selectNameFilter(actuel->filtre());
    dialogue.setDefaultSuffix(actuel->strExtension.toString());
    connect(&dialogue, &QFileDialog::filterSelected, [=, &dialogue](const QString &strFiltre) {
        const auto format = std::ranges::find(offerts, strFiltre, &FormatFichier::filtre);
        if (format != offerts.end())
            dialogue.setDefaultSuffix(format->strExtension.toString());
    });
}

void ChoixFichier::choisir() {
    QFileDialog dialogue(this, u"Choisir..."_qs, m_dossiers.strDernier);
    dialogue.setObjectName(u"cmdDialog"_qs);
    dialogue.setSupportedSchemes({u"file"_qs});
    dialogue.setAcceptMode(QFileDialog::AcceptSave);
    dialogue.setOption(QFileDialog::DontConfirmOverwrite);
    proposerFormats(dialogue);
    if (estRenseigne()) {
        const QString strTexte = cheminSaisi(m_ediNom->text());
        const QFileInfo depart(strTexte.contains(u'/') ? QDir() : m_dossiers.strAffaire, strTexte);
        if (depart.isDir())
            dialogue.setDirectory(depart.absoluteFilePath());
        else if (depart.dir().exists())
            dialogue.selectFile(depart.absoluteFilePath());
    }
    if (dialogue.exec() == QDialog::Accepted) {
        m_ediNom->setText(dialogue.selectedFiles().constFirst());
        m_dossiers.strDernier = QFileInfo(m_ediNom->text()).absolutePath();
    }
    selectionner();
}
