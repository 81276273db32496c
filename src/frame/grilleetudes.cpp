#include "frame/grilleetudes.h"

#include "foundation/chaines.h"
#include "foundation/litteraux.h"

#include <QHeaderView>

#include <numeric>

namespace {

class Cellule : public QTableWidgetItem {
public:
    using QTableWidgetItem::QTableWidgetItem;

    bool operator<(const QTableWidgetItem &autre) const override {
        return STR_PrecedeLibelle(text(), autre.text());
    }
};

} // namespace

GrilleEtudes::GrilleEtudes(Contenu contenu, QWidget *parent)
    : QTableWidget(0, contenu == UneBase ? 2 : 3, parent), m_contenu(contenu) {
    setHorizontalHeaderLabels(
        QStringList{u"Libellé"_qs, u"Modèle"_qs, u"Base"_qs}.mid(0, columnCount()));
    setEditTriggers(NoEditTriggers);
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setTabKeyNavigation(false);
    setShowGrid(false);
    setAlternatingRowColors(true);
    setWordWrap(contenu == UneBase);
    setTextElideMode(Qt::ElideMiddle);
    verticalHeader()->hide();
    verticalHeader()->setMinimumSectionSize(fontMetrics().height() * 3 / 2);
    verticalHeader()->setDefaultSectionSize(verticalHeader()->minimumSectionSize());
    horizontalHeader()->setHighlightSections(false);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    connect(horizontalHeader(), &QHeaderView::sectionClicked, this, &GrilleEtudes::inverserTri);
}

void GrilleEtudes::remplir(const QList<tEtudeRecente> &etudes) {
    setRowCount(0);
    setRowCount(int(etudes.size()));
    for (int i = 0; i < etudes.size(); ++i) {
        const tEtudeRecente &etude = etudes.at(i);
        const QString textes[] = {STR_Abreger(etude.strLibelleEtude, nLongueurLibelle),
                                  STR_Abreger(etude.strLibelleModele, nLongueurLibelle),
                                  etude.strBase};
        for (int j = 0; j < columnCount(); ++j)
            setItem(i, j, new Cellule(textes[j]));
        item(i, 0)->setData(Qt::UserRole, QVariant::fromValue(etude));
    }
    if (m_contenu == UneBase)
        trier();
    if (!etudes.isEmpty())
        selectRow(0);
}

void GrilleEtudes::trier() {
    sortItems(m_nColonneTri, m_bTriCroissant ? Qt::AscendingOrder : Qt::DescendingOrder);
    if (m_contenu == UneBase)
        resizeRowsToContents();
}

void GrilleEtudes::inverserTri(int nColonne) {
    m_nColonneTri = nColonne;
    m_bTriCroissant = !m_bTriCroissant;
    trier();
}

void GrilleEtudes::choisir(int lIdEtude) {
    const QList<tEtudeRecente> liste = etudes();
    for (int i = 0; i < liste.size(); ++i) {
        if (liste.at(i).lIdEtude == lIdEtude)
            selectRow(i);
    }
}

std::optional<tEtudeRecente> GrilleEtudes::choisie() const {
    if (currentRow() < 0)
        return {};
    return etudes().at(currentRow());
}

QList<tEtudeRecente> GrilleEtudes::etudes() const {
    QList<tEtudeRecente> liste;
    for (int i = 0; i < rowCount(); ++i)
        liste.append(item(i, 0)->data(Qt::UserRole).value<tEtudeRecente>());
    return liste;
}

QItemSelectionModel::SelectionFlags GrilleEtudes::selectionCommand(const QModelIndex &index,
                                                                   const QEvent *) const {
    return index.isValid() ? QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows
                           : QItemSelectionModel::NoUpdate;
}

void GrilleEtudes::resizeEvent(QResizeEvent *evenement) {
    QTableWidget::resizeEvent(evenement);
    const QList<int> parts = m_contenu == UneBase ? QList{4, 1} : QList{5, 2, 6};
    const int nTotal = std::accumulate(parts.begin(), parts.end(), 0);
    for (int i = 0; i < parts.size(); ++i)
        setColumnWidth(i, viewport()->width() * parts.at(i) / nTotal);
    if (m_contenu == UneBase)
        resizeRowsToContents();
}
