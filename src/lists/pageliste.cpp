#include "lists/pageliste.h"

#include "document/etudeouverte.h"
#include "foundation/controles.h"
#include "foundation/icones.h"
#include "lists/fichiersattaches.h"
#include "lists/interactionacteurs.h"
#include "workbench/popups.h"

#include <QActionGroup>
#include <QClipboard>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QPushButton>
#include <QSortFilterProxyModel>
#include <QTableView>
#include <QToolBar>

namespace {

// The list is in order already: a window only shows it from one end or from the other.
class SensListe : public QSortFilterProxyModel {
public:
    using QSortFilterProxyModel::QSortFilterProxyModel;

protected:
    bool lessThan(const QModelIndex &gauche, const QModelIndex &droite) const override {
        return gauche.row() < droite.row();
    }
};

} // namespace

void brancherListes(Atelier &atelier) {
    atelier.ajouterOnglet(new PageListe(atelier, TypeFiche::Temoin), u"[Témoins]"_qs);
    atelier.ajouterOnglet(new PageListe(atelier, TypeFiche::Piece), u"[Pièces]"_qs);
    atelier.ajouterOnglet(new PageListe(atelier, TypeFiche::Acteur), u"[Acteurs]"_qs);
    atelier.equiper<InteractionActeurs>();
}

PageListe::PageListe(Atelier &atelier, TypeFiche type, QWidget *parent)
    : QWidget(parent)
    , m_atelier(atelier)
    , m_type(type)
    , m_affaire(atelier.etude().affaire())
    , m_liste(m_affaire.liste(type))
    , m_saisies(atelier.etude(), type, this)
    , m_tri(new SensListe(this))
    , m_table(creerControle<QTableView>(nom(u"gri"_qs), this))
    , m_bBoutons(atelier.etude().bAdministration()) {
    setObjectName(nom(u"cad"_qs));
    m_tri->setSourceModel(&m_liste);
    construireTable();
    auto *disposition = new QHBoxLayout(this);
    disposition->addWidget(m_table, 1);
    disposition->addLayout(construireBoutons());
    setFocusProxy(m_table);
    suivreListe();
    selectionnerAvant(0);
}

QString PageListe::nom(const QString &strPrefixe) const {
    return strPrefixe + nomFiche(m_type) + u's';
}

void PageListe::construireTable() {
    m_table->setModel(m_tri);
    m_table->setSelectionBehavior(QAbstractItemView::SelectRows);
    m_table->setSelectionMode(QAbstractItemView::SingleSelection);
    m_table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_table->setTabKeyNavigation(false);
    m_table->setWordWrap(false);
    const int nHauteur = fontMetrics().height() + 8;
    m_table->verticalHeader()->hide();
    m_table->verticalHeader()->setDefaultSectionSize(nHauteur);
    QHeaderView *colonnes = m_table->horizontalHeader();
    colonnes->hide();
    colonnes->setDefaultSectionSize(nHauteur);
    colonnes->setStretchLastSection(true);
    connect(m_table, &QTableView::doubleClicked, this, &PageListe::modifier);
    if (m_type == TypeFiche::Acteur) {
        m_table->hideColumn(ListeAffaire::Fichiers);
    } else {
        m_table->setContextMenuPolicy(Qt::CustomContextMenu);
        connect(m_table, &QWidget::customContextMenuRequested, this, &PageListe::ouvrirMenu);
    }
}

QLayout *PageListe::construireBoutons() {
    auto *boutons = new QVBoxLayout;
    const auto ajouter = [&](const QString &strNom, const QString &strTexte, auto faire) {
        auto *bouton = creerControle<QPushButton>(nom(strNom), strTexte, this);
        connect(bouton, &QPushButton::clicked, this, faire);
        boutons->addWidget(bouton);
        return bouton;
    };
    ajouter(u"btnAjouter"_qs, u"Ajouter..."_qs, [this] { m_saisies.creer(); });
    m_btnModifier = ajouter(u"btnModifier"_qs, u"Modifier..."_qs, &PageListe::modifier);
    m_btnDetruire = ajouter(u"btnDetruire"_qs, u"Détruire"_qs, &PageListe::detruire);
    boutons->addSpacing(12);
    boutons->addWidget(construireTri(), 0, Qt::AlignHCenter);
    if (m_type != TypeFiche::Acteur) {
        boutons->addSpacing(12);
        ajouter(u"btnColler"_qs, u"Coller"_qs,
                [this] { m_saisies.coller(QGuiApplication::clipboard()->text()); });
    }
    boutons->addStretch();
    return boutons;
}

QWidget *PageListe::construireTri() {
    auto *barre = creerControle<QToolBar>(nom(u"tobTrie"_qs), this);
    auto *ordres = new QActionGroup(barre);
    const auto ordre = [&](const QString &strCle, const QString &strTexte, Qt::SortOrder sens) {
        QAction *action = ajouterBouton(barre, strCle, strCle, strTexte);
        action->setCheckable(true);
        ordres->addAction(action);
        connect(action, &QAction::toggled, this, [this, sens](bool bChoisi) {
            if (!bChoisi)
                return;
            m_tri->sort(ListeAffaire::Libelle, sens);
            m_table->scrollTo(m_table->currentIndex());
        });
        return action;
    };
    QAction *ascendant = ordre(u"Ascendant"_qs, u"Ordre croissant"_qs, Qt::AscendingOrder);
    ordre(u"Descendant"_qs, u"Ordre décroissant"_qs, Qt::DescendingOrder);
    ascendant->setChecked(true);
    return barre;
}

void PageListe::suivreListe() {
    connect(m_table->selectionModel(), &QItemSelectionModel::selectionChanged, this,
            &PageListe::reglerBoutons);
    connect(m_tri, &QAbstractItemModel::modelAboutToBeReset, this, [this] {
        m_lIdChoisi = selection().value_or(tObjetAffaire()).lId;
        m_nRangeeChoisie = m_table->currentIndex().row();
    });
    connect(m_tri, &QAbstractItemModel::modelReset, this, [this] {
        if (!selectionner(m_lIdChoisi))
            selectionnerAvant(m_nRangeeChoisie);
    });
    connect(m_tri, &QAbstractItemModel::rowsRemoved, this,
            [this](const QModelIndex &, int nRangee) { selectionnerAvant(nRangee); });
    connect(&m_liste, &ListeAffaire::inscrit, this, [this](int lId, bool bAjout) {
        m_bBoutons |= bAjout;
        selectionner(lId);
        reglerBoutons();
    });
}

std::optional<tObjetAffaire> PageListe::selection() const {
    const QModelIndexList rangees = m_table->selectionModel()->selectedRows(ListeAffaire::Libelle);
    if (rangees.isEmpty())
        return {};
    return m_liste.objets().at(m_tri->mapToSource(rangees.first()).row());
}

bool PageListe::selectionner(int lId) {
    const QModelIndex index =
        m_tri->mapFromSource(m_liste.index(m_liste.rangee(lId), ListeAffaire::Libelle));
    m_table->setCurrentIndex(index);
    return index.isValid();
}

// The row above one that is gone, or else the first.
void PageListe::selectionnerAvant(int nRangee) {
    nRangee = std::max(std::min(nRangee, m_tri->rowCount()) - 1, 0);
    m_table->setCurrentIndex(m_tri->index(nRangee, ListeAffaire::Libelle));
    reglerBoutons();
}

void PageListe::reglerBoutons() {
    const bool bPossible = m_bBoutons && m_table->selectionModel()->hasSelection();
    m_btnModifier->setEnabled(bPossible);
    m_btnDetruire->setEnabled(bPossible);
}

void PageListe::modifier() {
    if (const auto objet = selection())
        m_saisies.modifier(*objet);
}

void PageListe::detruire() {
    if (const auto objet = selection())
        m_saisies.detruire(*objet);
}

void PageListe::ouvrirMenu(const QPoint &point) {
    const QModelIndex index = m_table->indexAt(point);
    if (!index.isValid())
        return;
    const tObjetAffaire objet = m_liste.objets().at(m_tri->mapToSource(index).row());
    selectionner(objet.lId);
    const auto fiche = m_saisies.lire(objet);
    if (!fiche)
        return;

    MenuPopup<> popup{u"mnu"_qs + nomFiche(m_type),
                      {{1, u"&Modifier..."_qs, [this] { modifier(); }},
                       {3, u"&Ecarter"_qs, [this] { detruire(); }}}};
    ajouterMenuFichiers(popup, 5, fiche->fichiers, m_affaire.strPathBase());
    ouvrirPopup(m_atelier, popup, m_table->viewport()->mapToGlobal(point));
}
