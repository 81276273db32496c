#include "lists/pageliste.h"

#include "foundation/chaines.h"
#include "foundation/icones.h"

#include <QActionGroup>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QPushButton>
#include <QTableView>
#include <QToolBar>

bool TriLibelles::lessThan(const QModelIndex &gauche, const QModelIndex &droite) const {
    return STR_ComparerLibelles(gauche.data().toString(), droite.data().toString()) < 0;
}

PageListe::PageListe(const QString &strListe, ListeAffaire &liste, QWidget *parent)
    : QWidget(parent), m_tri(new TriLibelles(this)), m_table(new QTableView(this)) {
    setObjectName(u"cad"_qs + strListe);
    m_tri->setSourceModel(&liste);
    const bool bActeurs = strListe == u"Acteurs";
    construireTable(strListe, !bActeurs);

    auto *commandes = new QVBoxLayout;
    const auto bouton = [&](const QString &strNom, const QString &strTexte) {
        auto *b = new QPushButton(strTexte, this);
        b->setObjectName(u"btn"_qs + strNom + strListe);
        b->setEnabled(false);
        commandes->addWidget(b);
    };
    bouton(u"Ajouter"_qs, u"Ajouter..."_qs);
    bouton(u"Modifier"_qs, u"Modifer..."_qs);
    bouton(u"Detruire"_qs, u"Détruire"_qs);
    commandes->addSpacing(12);
    commandes->addWidget(construireTri(strListe), 0, Qt::AlignHCenter);
    if (!bActeurs) {
        commandes->addSpacing(12);
        bouton(u"Coller"_qs, u"Coller"_qs);
    }
    commandes->addStretch();

    auto *disposition = new QHBoxLayout(this);
    disposition->addWidget(m_table, 1);
    disposition->addLayout(commandes);
    setFocusProxy(m_table);
}

void PageListe::construireTable(const QString &strListe, bool bFichiers) {
    m_table->setObjectName(u"gri"_qs + strListe);
    m_table->setModel(m_tri);
    m_table->setSelectionBehavior(QAbstractItemView::SelectRows);
    m_table->setSelectionMode(QAbstractItemView::SingleSelection);
    m_table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_table->setTabKeyNavigation(false);
    m_table->setWordWrap(false);
    m_table->verticalHeader()->hide();
    m_table->verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);
    QHeaderView *colonnes = m_table->horizontalHeader();
    colonnes->hide();
    colonnes->setSectionResizeMode(ListeAffaire::Fichiers, QHeaderView::ResizeToContents);
    colonnes->setSectionResizeMode(ListeAffaire::Libelle, QHeaderView::Stretch);
    m_table->setColumnHidden(ListeAffaire::Fichiers, !bFichiers);
    m_table->selectRow(0);
}

QWidget *PageListe::construireTri(const QString &strListe) {
    auto *barre = new QToolBar(this);
    barre->setObjectName(u"tobTrie"_qs + strListe);
    auto *ordres = new QActionGroup(barre);
    const auto ordre = [&](const QString &strCle, const QString &strTexte, Qt::SortOrder sens) {
        QAction *action = barre->addAction(icone(strCle), strTexte);
        action->setObjectName(barre->objectName() + u'_' + strCle);
        action->setCheckable(true);
        ordres->addAction(action);
        connect(action, &QAction::toggled, this, [this, sens](bool bChoisi) {
            if (bChoisi)
                m_tri->sort(ListeAffaire::Libelle, sens);
        });
        return action;
    };
    QAction *ascendant = ordre(u"Ascendant"_qs, u"Ordre croissant"_qs, Qt::AscendingOrder);
    ordre(u"Descendant"_qs, u"Ordre décroissant"_qs, Qt::DescendingOrder);
    ascendant->setChecked(true);
    return barre;
}
