#include "proofs/vuequadrillage.h"

#include "foundation/icones.h"
#include "plans/drawing/surface_qt.h"

#include <QHeaderView>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QTextLayout>
#include <QtMath>

namespace preuves {

class ModeleQuadrillage : public QAbstractTableModel {
public:
    using QAbstractTableModel::QAbstractTableModel;

    const Quadrillage &quadrillage() const { return m_quadrillage; }
    void remplacer(const Quadrillage &quadrillage) {
        beginResetModel();
        m_quadrillage = quadrillage;
        endResetModel();
    }

    int rowCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : int(m_quadrillage.rangees.size());
    }
    int columnCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : int(m_quadrillage.colonnes.size());
    }

    QVariant headerData(int nSection, Qt::Orientation sens, int role) const override {
        if (sens == Qt::Horizontal && role == Qt::DisplayRole)
            return m_quadrillage.colonnes.at(nSection).strTitre;
        return {};
    }

    QVariant data(const QModelIndex &index, int role) const override {
        if (!index.isValid())
            return {};
        static const QIcon imgDocument = icone(u"imgDocument"_qs);
        const Quadrillage::Contenu &contenu =
            m_quadrillage.rangees.at(index.row()).at(index.column());
        switch (role) {
        case Qt::DisplayRole:
            return contenu.strTexte;
        case Qt::BackgroundRole:
            return contenu.lFond ? couleurQt(*contenu.lFond) : QVariant();
        case Qt::TextAlignmentRole:
            return int(m_quadrillage.colonnes.at(index.column()).bEtroite ? Qt::AlignHCenter
                                                                          : Qt::AlignLeft);
        case Qt::DecorationRole:
            return contenu.bFichiers ? imgDocument : QVariant();
        case Qt::ToolTipRole:
            return contenu.bFichiers ? u"Fichiers associés"_qs : QVariant();
        default:
            return {};
        }
    }

private:
    Quadrillage m_quadrillage;
};

namespace {

constexpr QMargins marges(5, 3, 5, 3);

// A cell's text in its lines. A word that is longer than the cell is broken.
class TexteCellule : public QTextLayout {
public:
    TexteCellule(const QModelIndex &index, const QFont &police, int nLargeurCellule)
        : QTextLayout(index.data().toString().remove(u'\r').replace(u'\n', QChar::LineSeparator),
                      police) {
        QTextOption option(Qt::Alignment(index.data(Qt::TextAlignmentRole).toInt()));
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        setTextOption(option);
        beginLayout();
        for (QTextLine ligne; (ligne = createLine()).isValid();) {
            ligne.setLineWidth(nLargeurCellule - marges.left() - marges.right());
            ligne.setPosition({0, qreal(m_nHauteur)});
            m_nHauteur += qCeil(ligne.height());
        }
        endLayout();
    }

    int hauteur() const { return m_nHauteur; }

private:
    int m_nHauteur = 0;
};

// A cell keeps its colour when it is active, and its text is legible on any.
class DelegueQuadrillage : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void paint(QPainter *peintre, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        const QVariant couleur = index.data(Qt::BackgroundRole);
        const QColor fond =
            couleur.isValid() ? couleur.value<QColor>() : option.palette.color(QPalette::Base);
        peintre->fillRect(option.rect, fond);
        const QColor encre = qGray(fond.rgb()) < 110 ? Qt::white : Qt::black;
        peintre->setPen(encre);
        const QPoint coin = option.rect.marginsRemoved(marges).topLeft();
        TexteCellule(index, option.font, option.rect.width()).draw(peintre, coin);

        if (const auto image = index.data(Qt::DecorationRole).value<QIcon>(); !image.isNull()) {
            const int nCote = option.fontMetrics.height();
            const QRect place(coin, QSize(nCote, nCote));
            peintre->drawPixmap(
                place,
                teinter(image.pixmap(place.size() * peintre->device()->devicePixelRatio()), encre));
        }
    }

private:
    static QPixmap teinter(QPixmap image, const QColor &encre) {
        QPainter peintre(&image);
        peintre.setCompositionMode(QPainter::CompositionMode_SourceIn);
        peintre.fillRect(image.rect(), encre);
        peintre.end();
        return image;
    }
};

} // namespace

VueQuadrillage::VueQuadrillage(QWidget *parent)
    : QTableView(parent), m_modele(new ModeleQuadrillage(this)) {
    setModel(m_modele);
    setItemDelegate(new DelegueQuadrillage(this));
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false);
    setShowGrid(false);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollMode(ScrollPerPixel);
    viewport()->setBackgroundRole(QPalette::Button);
    verticalHeader()->hide();
    verticalHeader()->setMinimumSectionSize(1);
    horizontalHeader()->setMinimumSectionSize(1);
    horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    horizontalHeader()->setSectionsClickable(false);
    horizontalHeader()->setHighlightSections(false);
}

void VueQuadrillage::montrer(const Quadrillage &quadrillage, Cellule active) {
    const int nDefilement = verticalScrollBar()->value();
    m_modele->remplacer(quadrillage);
    ajuster();
    verticalScrollBar()->setValue(nDefilement);
    activer(active);
}

void VueQuadrillage::activer(Cellule cellule) {
    setCurrentIndex(m_modele->index(cellule.nRangee, cellule.nColonne));
}

Cellule VueQuadrillage::active() const {
    return {currentIndex().column(), currentIndex().row()};
}

QSize VueQuadrillage::sizeHint() const {
    return {50 * fontMetrics().height(), 18 * fontMetrics().height()};
}

// Gives the columns their widths, and then the rows their heights.
void VueQuadrillage::ajuster() {
    if (!isVisible())
        return; // its width isn't known yet
    const Quadrillage &quadrillage = m_modele->quadrillage();
    const int nLigne = fontMetrics().height(), nEtroite = nLigne + marges.left() + marges.right();
    const int nNbColonnes = m_modele->columnCount();
    const int nNbEtroites =
        int(std::ranges::count_if(quadrillage.colonnes, &Quadrillage::Entete::bEtroite));
    int nReste = viewport()->width() - nNbEtroites * nEtroite,
        nNbLarges = nNbColonnes - nNbEtroites;
    for (int c = 0; c < nNbColonnes; ++c) {
        const bool bEtroite = quadrillage.colonnes.at(c).bEtroite;
        setColumnWidth(c, bEtroite ? nEtroite : std::max(nEtroite, nReste / nNbLarges--));
        nReste -= bEtroite ? 0 : columnWidth(c);
    }
    for (int r = 0; r < m_modele->rowCount(); ++r) {
        int nHauteur = nLigne;
        for (int c = 0; c < nNbColonnes; ++c) {
            if (!quadrillage.rangees.at(r).at(c).strTexte.isEmpty())
                nHauteur =
                    std::max(nHauteur,
                             TexteCellule(m_modele->index(r, c), font(), columnWidth(c)).hauteur());
        }
        setRowHeight(r, nHauteur + marges.top() + marges.bottom());
    }
    updateGeometries();
}

void VueQuadrillage::currentChanged(const QModelIndex &courant, const QModelIndex &precedent) {
    QTableView::currentChanged(courant, precedent);
    viewport()->update();
    Q_EMIT activeChangee();
}

void VueQuadrillage::contextMenuEvent(QContextMenuEvent *evenement) {
    const bool bSouris = evenement->reason() == QContextMenuEvent::Mouse;
    const QModelIndex index = bSouris ? indexAt(evenement->pos()) : currentIndex();
    if (!index.isValid())
        return;
    setCurrentIndex(index);
    Q_EMIT menuDemande(
        viewport()->mapToGlobal(bSouris ? evenement->pos() : visualRect(index).bottomLeft()));
}

void VueQuadrillage::mouseDoubleClickEvent(QMouseEvent *evenement) {
    const QModelIndex index = indexAt(evenement->position().toPoint());
    if (evenement->button() == Qt::LeftButton && index.isValid() && index == currentIndex())
        Q_EMIT doubleClic();
    else
        mousePressEvent(evenement);
}

void VueQuadrillage::paintEvent(QPaintEvent *evenement) {
    QTableView::paintEvent(evenement);
    QPainter peintre(viewport());
    peintre.setPen(QColor(0x70, 0x78, 0x80));
    for (const QRect &cadre : m_modele->quadrillage().cadres) {
        // Neighbours share one line.
        const QRect place = visualRect(m_modele->index(cadre.top(), cadre.left())) |
                            visualRect(m_modele->index(cadre.bottom(), cadre.right()));
        peintre.drawRect(place.translated(-1, -1));
    }
    if (currentIndex().isValid()) {
        peintre.setPen(QPen(palette().color(QPalette::Active, QPalette::Highlight), 2,
                            Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
        peintre.drawRect(visualRect(currentIndex()).adjusted(1, 1, -2, -2));
    }
}

void VueQuadrillage::resizeEvent(QResizeEvent *evenement) {
    QTableView::resizeEvent(evenement);
    if (evenement->size().width() != evenement->oldSize().width())
        ajuster();
}

} // namespace preuves
