#include "lists/grillefichiers.h"

#include "dialogs/champtexte.h"
#include "dialogs/saisiecellule.h"
#include "foundation/appuisignores.h"
#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/icones.h"
#include "foundation/message.h"
#include "lists/fichiersattaches.h"

#include <QFileDialog>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPointer>
#include <QToolBar>
#include <QVBoxLayout>

// The box in which a path is typed. It leaves the table to whoever listens to it.
class SaisieChemin : public SaisieCellule {
    Q_OBJECT
public:
    using SaisieCellule::SaisieCellule;

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &,
                          const QModelIndex &) const override {
        m_boite = new QLineEdit(parent);
        m_boite->setFrame(false);
        limiterLigne(*m_boite, 1000, Lignes::Premiere);
        connect(m_boite, &QLineEdit::textEdited, this, &SaisieChemin::tape);
        return m_boite;
    }

    void setModelData(QWidget *boite, QAbstractItemModel *,
                      const QModelIndex &index) const override {
        Q_EMIT saisi(index.row(), static_cast<QLineEdit *>(boite)->text());
    }

    void destroyEditor(QWidget *boite, const QModelIndex &index) const override {
        if (boite == m_boite)
            m_boite.clear();
        SaisieCellule::destroyEditor(boite, index);
    }

    void conclure() {
        if (QWidget *boite = m_boite) {
            Q_EMIT commitData(boite);
            Q_EMIT closeEditor(boite);
        }
    }

Q_SIGNALS:
    void tape();
    void saisi(int nRangee, const QString &strTexte) const;

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override {
        const QString strTape = evenement->type() == QEvent::KeyPress
                                    ? static_cast<QKeyEvent *>(evenement)->text()
                                    : QString();
        return (strTape.size() == 1 && u"*?\"<>|"_qs.contains(strTape)) ||
               SaisieCellule::eventFilter(objet, evenement);
    }

private:
    mutable QPointer<QLineEdit> m_boite;
};

GrilleFichiers::GrilleFichiers(const QString &strPathBase, QWidget *parent)
    : QWidget(parent)
    , m_strPathBase(strPathBase)
    , m_table(creerControle<TableSaisie>(u"griFichiers"_qs, 0, 1))
    , m_saisie(new SaisieChemin(this)) {
    m_table->setItemDelegate(m_saisie);
    m_table->setWordWrap(false);
    m_table->setMinimumWidth(65 * fontMetrics().averageCharWidth());
    m_table->setTextElideMode(Qt::ElideMiddle);
    m_table->horizontalHeader()->hide();
    m_table->horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    m_table->verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    m_table->verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);

    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins({});
    disposition->addWidget(construireBarre(), 0, Qt::AlignRight);
    disposition->addWidget(m_table);
    setFocusProxy(m_table);

    connect(m_saisie, &SaisieChemin::tape, this, &GrilleFichiers::changee);
    connect(m_saisie, &SaisieChemin::saisi, this, &GrilleFichiers::recevoir);
    connect(m_table, &QTableWidget::currentCellChanged, this, &GrilleFichiers::reglerBoutons);
    definirFichiers({});
}

QWidget *GrilleFichiers::construireBarre() {
    auto *barre = creerControle<QToolBar>(u"tobAcceder"_qs);
    const auto bouton = [&](const QString &strCle, const QString &strImage, const QString &strTexte,
                            void (GrilleFichiers::*faire)()) {
        QAction *action = ajouterBouton(barre, strCle, strImage, strTexte);
        action->setToolTip(strTexte); // with its dots
        connect(action, &QAction::triggered, this, [this, faire] {
            if (conclureSaisie())
                (this->*faire)();
        });
        return action;
    };
    bouton(u"Acceder"_qs, u"Ouvrir"_qs, u"Accéder..."_qs, &GrilleFichiers::acceder);
    m_detruire = bouton(u"Detruire"_qs, u"Detruire"_qs, u"Détruire"_qs, &GrilleFichiers::detruire);
    ignorerClicsSuivants(barre->widgetForAction(m_detruire));
    m_consulter =
        bouton(u"Consulter"_qs, u"Consultation"_qs, u"Consulter"_qs, &GrilleFichiers::consulter);
    return barre;
}

void GrilleFichiers::definirFichiers(const QList<CheminFichier> &fichiers) {
    m_fichiers.clear();
    m_table->setRowCount(0);
    ajouterRangee();
    for (const CheminFichier &chemin : fichiers)
        inscrire(int(m_fichiers.size()), chemin);
    m_table->setCurrentCell(0, 0);
    reglerBoutons();
}

bool GrilleFichiers::conclureSaisie() {
    m_saisie->conclure();
    return !m_bRefus;
}

void GrilleFichiers::ajouterRangee() {
    const int nRangee = m_table->rowCount();
    m_table->insertRow(nRangee);
    m_table->setItem(nRangee, 0, new QTableWidgetItem);
}

void GrilleFichiers::inscrire(int nRangee, const CheminFichier &chemin) {
    if (nRangee == m_fichiers.size()) {
        m_fichiers.emplaceBack();
        ajouterRangee();
    }
    m_fichiers[nRangee] = chemin;
    m_table->item(nRangee, 0)->setText(chemin.texte());
}

void GrilleFichiers::recevoir(int nRangee, const QString &strTexte) {
    const CheminFichier chemin(cheminSaisi(strTexte));
    if (chemin == m_fichiers.value(nRangee))
        return;
    if (chemin.texte().isEmpty()) {
        m_bRefus = true;
        // Once the table is done with its box.
        const auto dire = [this, nRangee] {
            m_bRefus = false;
            m_table->setFocus();
            m_table->setCurrentCell(nRangee, 0);
            MSG_Afficher(u"Un nom de fichier ne peut pas être vide."_qs, Boutons::Exclamation,
                         u"griFichiers_EditMode"_qs);
        };
        QMetaObject::invokeMethod(this, dire, Qt::QueuedConnection);
        return;
    }
    inscrire(nRangee, chemin);
    reglerBoutons();
    Q_EMIT changee();
}

CheminFichier GrilleFichiers::courant() const {
    return m_fichiers.value(m_table->currentRow());
}

// A file on a server that is gone is long to look for: not while nobody sees the button.
void GrilleFichiers::reglerBoutons() {
    m_detruire->setEnabled(m_table->currentRow() >= 0 && m_table->currentRow() < m_fichiers.size());
    m_consulter->setEnabled(isVisible() && courant().TesterExistenceFichier(m_strPathBase));
}

// The file that is picked takes the place of the current row's.
void GrilleFichiers::acceder() {
    QFileDialog cmdDialog(this, u"Accéder"_qs, m_strPathBase, u"Tous fichiers (*)"_qs);
    cmdDialog.setObjectName(u"cmdDialog"_qs);
    cmdDialog.setSupportedSchemes({u"file"_qs});
    const QFileInfo depart(courant().local(m_strPathBase));
    if (!depart.fileName().isEmpty() && depart.dir().exists())
        cmdDialog.selectFile(depart.filePath());
    if (cmdDialog.exec() != QDialog::Accepted)
        return;
    const int nRangee = m_table->currentRow();
    inscrire(nRangee, CheminFichier::depuisLocal(cmdDialog.selectedFiles().first(), m_strPathBase));
    reglerBoutons();
    m_table->setFocus();
    m_table->editItem(m_table->item(nRangee, 0));
    Q_EMIT changee();
}

void GrilleFichiers::detruire() {
    const int nRangee = m_table->currentRow();
    m_fichiers.removeAt(nRangee);
    m_table->removeRow(nRangee);
    m_table->setCurrentCell(nRangee, 0);
    reglerBoutons();
    Q_EMIT changee();
}

void GrilleFichiers::consulter() {
    ouvrirFichier(courant(), m_strPathBase);
}

#include "grillefichiers.moc"
