#include "search/dlgrechercher.h"

#include "foundation/chaines.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QGroupBox>
#include <QLineEdit>
#include <QListView>
#include <QPushButton>
#include <QRadioButton>
#include <QStringListModel>
#include <QStyledItemDelegate>

namespace {

constexpr std::pair<Categorie, QStringView> options[] = {
    {Categorie::Etapes, u"optEtapes"},         {Categorie::FluxH, u"optFluxH"},
    {Categorie::FluxV, u"optFluxV"},           {Categorie::EtapesArbre, u"optEtapes"},
    {Categorie::Hypotheses, u"optHypotheses"}, {Categorie::Arguments, u"optArguments"},
    {Categorie::Contres, u"optContres"}};

// The list holds the labels as they are stored, which is what a search compares.
class LibelleSurUneLigne : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QString displayText(const QVariant &libelle, const QLocale &) const override {
        return STR_SurUneLigne(libelle.toString());
    }
};

} // namespace

dlgRechercher::dlgRechercher(const ModeleEtude &modele, const Critere &precedent, QWidget *parent)
    : Dialogue(estDansArbre(precedent.categorie) ? u"dlgRechercherHypotheses"_qs
                                                 : u"dlgRechercherEtapes"_qs,
               parent)
    , m_modele(modele)
    , m_categories(new QButtonGroup(this))
    , m_optSelection(creerControle<QRadioButton>(u"optSelection"_qs, u"&Sélection :"_qs))
    , m_libelles(new QStringListModel(this))
    , m_lisSelection(creerControle<QListView>(u"lisSelection"_qs))
    , m_optTexte(creerControle<QRadioButton>(u"optTexte"_qs, u"&Texte :"_qs))
    , m_ediTexte(creerControle<QLineEdit>(u"ediTexte"_qs)) {
    setWindowTitle(u"Rechercher..."_qs);
    m_contenu->addWidget(creerCategories(precedent.categorie));
    m_contenu->addWidget(creerCriteres(), 1);
    m_optTexte->setChecked(true);
    m_ediTexte->setText(precedent.bSelection ? QString() : precedent.strTexte);
    m_ediTexte->selectAll();
    m_ediTexte->setFocus();
    lister();

    // Choosing a label, or typing, says which of the two is meant.
    connect(m_categories, &QButtonGroup::idClicked, this, &dlgRechercher::lister);
    connect(m_optTexte, &QRadioButton::toggled, this, &dlgRechercher::changer);
    menerA(*m_optSelection, *m_lisSelection);
    menerA(*m_optTexte, *m_ediTexte);
    connect(m_lisSelection->selectionModel(), &QItemSelectionModel::selectionChanged, this, [this] {
        m_optSelection->setChecked(true);
        changer();
    });
    connect(m_lisSelection, &QListView::pressed, m_optSelection, &QRadioButton::click);
    connect(m_lisSelection, &QListView::doubleClicked, m_btnOk, &QPushButton::click);
    connect(m_ediTexte, &QLineEdit::textChanged, this, [this] {
        m_optTexte->setChecked(true);
        changer();
    });
}

QWidget *dlgRechercher::creerCategories(Categorie choisie) {
    auto *cadre = creerControle<QGroupBox>(u"cadCategories"_qs);
    auto *disposition = new QHBoxLayout(cadre);
    for (const auto &[categorie, strNom] : options) {
        if (estDansArbre(categorie) != estDansArbre(choisie))
            continue;
        auto *option = creerControle<QRadioButton>(
            strNom.toString(),
            STR_DoublerEsperluettes(nommerCategorie(m_modele.Chaines, categorie)));
        option->setChecked(categorie == choisie);
        option->setFocusPolicy(Qt::TabFocus); // a click leaves the keys with what is searched for
        m_categories->addButton(option, int(categorie));
        disposition->addWidget(option);
    }
    return cadre;
}

QWidget *dlgRechercher::creerCriteres() {
    m_lisSelection->setModel(m_libelles);
    m_lisSelection->setItemDelegate(new LibelleSurUneLigne(m_lisSelection));
    m_lisSelection->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_lisSelection->setUniformItemSizes(true);
    m_lisSelection->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_lisSelection->setMinimumWidth(50 * fontMetrics().averageCharWidth());

    auto *cadre = creerControle<QGroupBox>(u"cadCriteres"_qs);
    auto *grille = new QGridLayout(cadre);
    grille->addWidget(m_optSelection, 0, 0, Qt::AlignTop);
    grille->addWidget(m_lisSelection, 0, 1);
    grille->addWidget(m_optTexte, 1, 0);
    grille->addWidget(m_ediTexte, 1, 1);
    return cadre;
}

void dlgRechercher::lister() {
    m_libelles->setStringList(listerLibelles(m_modele, Categorie(m_categories->checkedId())));
    changer();
}

void dlgRechercher::changer() {
    m_btnOk->setEnabled(!critere().strTexte.isEmpty());
}

Critere dlgRechercher::critere() const {
    const auto categorie = Categorie(m_categories->checkedId());
    if (m_optTexte->isChecked())
        return {categorie, m_ediTexte->text().trimmed()};
    const QModelIndex choisi = m_lisSelection->selectionModel()->selectedIndexes().value(0);
    return {.categorie = categorie, .strTexte = choisi.data().toString(), .bSelection = true};
}
