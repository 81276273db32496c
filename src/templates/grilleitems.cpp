#include "templates/grilleitems.h"

#include "dialogs/champtexte.h"
#include "foundation/litteraux.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QLineEdit>

namespace {

class SaisieTraduction : public SaisieCellule {
public:
    explicit SaisieTraduction(GrilleItems *grille) : SaisieCellule(grille), m_grille(grille) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &,
                          const QModelIndex &) const override {
        auto *boite = new QLineEdit(parent);
        boite->setFrame(false);
        limiterLigne(*boite);
        connect(boite, &QLineEdit::textEdited, m_grille, &GrilleItems::saisieCommencee);
        return boite;
    }

    void setModelData(QWidget *boite, QAbstractItemModel *modele,
                      const QModelIndex &index) const override {
        modele->setData(index, texteStocke(static_cast<QLineEdit *>(boite)->text()));
    }

private:
    GrilleItems *m_grille;
};

} // namespace

GrilleItems::GrilleItems(const Vocabulaire &generique, QWidget *parent)
    : TableSaisie(Vocabulaire::nNbChaines, 2, parent) {
    setHorizontalHeaderLabels({u"Item"_qs, u"Item instancié"_qs});
    for (int l = 0; l < rowCount(); ++l) {
        auto *titre = new QTableWidgetItem(generique[l + 1] + u" : "_qs);
        titre->setFlags(Qt::ItemIsEnabled);
        titre->setBackground(palette().window());
        setItem(l, Generique, titre);
        setItem(l, Traduction, new QTableWidgetItem);
    }
    horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    verticalHeader()->setSectionResizeMode(QHeaderView::ResizeToContents);
    for (QHeaderView *entete : {horizontalHeader(), verticalHeader()}) {
        entete->setSectionsClickable(false);
        entete->setHighlightSections(false);
    }
    setCornerButtonEnabled(false);
    setItemDelegate(new SaisieTraduction(this));
    setCurrentCell(0, Traduction);

    connect(this, &QTableWidget::currentCellChanged, this, [this](int nLigne, int nColonne) {
        if (nColonne == Generique)
            setCurrentCell(nLigne, Traduction);
    });
    connect(this, &QTableWidget::itemChanged, this, [this](QTableWidgetItem *cellule) {
        Q_EMIT traduit(cellule->row() + 1, cellule->text());
    });
}

void GrilleItems::montrer(const Vocabulaire &traductions) {
    const QSignalBlocker silence(this);
    // The heights are fitted once, not after each text.
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    for (int l = 0; l < rowCount(); ++l)
        item(l, Traduction)->setText(traductions[l + 1]);
    verticalHeader()->setSectionResizeMode(QHeaderView::ResizeToContents);
}

// Leaving a cell ends its edit.
void GrilleItems::terminerSaisie() {
    if (state() != EditingState)
        return;
    const QModelIndex cellule = currentIndex();
    setCurrentIndex({});
    setCurrentIndex(cellule);
}

void GrilleItems::keyPressEvent(QKeyEvent *evenement) {
    if (evenement->key() == Qt::Key_Return || evenement->key() == Qt::Key_Enter) {
        descendre();
    } else if (evenement->matches(QKeySequence::Delete) && state() != EditingState) {
        item(currentRow(), Traduction)->setText({});
    } else {
        TableSaisie::keyPressEvent(evenement);
    }
}
