#include "frame/choixbase.h"

#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/icones.h"
#include "foundation/sablier.h"
#include "frame/grilleetudes.h"

#include <QComboBox>
#include <QFileDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QStandardPaths>
#include <QTimer>
#include <QToolButton>
#include <QVBoxLayout>

ChoixBase::ChoixBase(Usage usage, const QList<tModele> &modeles,
                     const std::optional<tEtudeRecente> &courante, QWidget *milieu)
    : m_usage(usage)
    , m_modeles(modeles)
    , m_cboBases(creerControle<QComboBox>(u"cboBases"_qs))
    , m_griExistant(creerControle<GrilleEtudes>(u"griExistant"_qs, GrilleEtudes::UneBase))
    , m_staInformation(creerParagraphe(u"staInformation"_qs))
    , m_pauseFrappe(new QTimer(this)) {
    setObjectName(u"cadExistant"_qs);
    m_staInformation->setParent(this);

    permettreFrappe(*m_cboBases);
    for (const tEtudeRecente &etude : LireEtudesRecentes()) {
        if (m_cboBases->findText(etude.strBase, Qt::MatchFixedString) < 0)
            m_cboBases->addItem(etude.strBase);
    }
    m_cboBases->setCurrentIndex(-1);

    auto *tobAcceder = creerControle<QToolButton>(u"tobAcceder"_qs);
    tobAcceder->setIcon(icone(u"Ouvrir"_qs));
    tobAcceder->setToolTip(usage == ACreer ? u"Accéder ou créer..."_qs : u"Accéder..."_qs);

    auto *staTexte = creerControle<QLabel>(
        u"staTexte_0"_qs, u"A partir de l'affaire (ex. : /bases/Affaire.mdb) :"_qs);
    staTexte->setBuddy(m_cboBases);
    auto *staEtudes = creerControle<QLabel>(
        u"staTexte_1"_qs, usage == ACreer ? u"Études existantes :"_qs : u"Études :"_qs);

    auto *ligne = new QHBoxLayout;
    ligne->addWidget(m_cboBases, 1);
    ligne->addWidget(tobAcceder);
    auto *disposition = new QVBoxLayout(this);
    disposition->addWidget(staTexte);
    disposition->addLayout(ligne);
    if (milieu)
        disposition->addWidget(milieu);
    disposition->addWidget(staEtudes);
    disposition->addWidget(m_griExistant, 1);

    if (courante) {
        m_cboBases->setEditText(courante->strBase);
        verifier();
        m_griExistant->choisir(courante->lIdEtude);
    }

    // A path that looks complete is tested without waiting for the focus to leave.
    m_pauseFrappe->setSingleShot(true);
    m_pauseFrappe->setInterval(400);
    connect(m_pauseFrappe, &QTimer::timeout, this, [this] {
        if (cheminSaisi(m_cboBases->currentText()).endsWith(u".mdb"_qs, Qt::CaseInsensitive))
            verifier();
    });
    connect(m_cboBases, &QComboBox::editTextChanged, this, &ChoixBase::modifierTexte);
    // Leaving a path that the history holds is no choice from the list: Tab goes its usual way.
    disconnect(m_cboBases->lineEdit(), &QLineEdit::editingFinished, m_cboBases, nullptr);
    connect(m_cboBases->lineEdit(), &QLineEdit::editingFinished, this, &ChoixBase::verifier);
    connect(m_cboBases, &QComboBox::activated, this, [this] {
        verifier();
        Q_EMIT baseChoisie();
    });
    connect(tobAcceder, &QToolButton::clicked, this, &ChoixBase::choisirFichier);
    m_cboBases->installEventFilter(this);
}

QSize ChoixBase::sizeHint() const {
    return {fontMetrics().averageCharWidth() * 90, fontMetrics().height() * 24};
}

void ChoixBase::donnerFocusChemin() {
    m_cboBases->setFocus();
    m_cboBases->lineEdit()->selectAll();
}

// Enter confirms the path, not the dialog. The characters that no name may hold can't be typed.
bool ChoixBase::eventFilter(QObject *objet, QEvent *evenement) {
    if (evenement->type() == QEvent::KeyPress) {
        const auto *touche = static_cast<QKeyEvent *>(evenement);
        if (touche->key() == Qt::Key_Return || touche->key() == Qt::Key_Enter) {
            if (!m_bBaseValide)
                m_strBaseVerifiee.reset(); // the file may be there, or free, by now
            verifier();
            Q_EMIT baseChoisie();
            return true;
        }
        if (!touche->text().isEmpty() && u"*?\"<>|"_qs.contains(touche->text()))
            return true;
    }
    return QWidget::eventFilter(objet, evenement);
}

void ChoixBase::modifierTexte() {
    m_strBaseVerifiee.reset();
    m_bBaseValide = false;
    m_griExistant->remplir({});
    m_pauseFrappe->start();
    Q_EMIT verifie();
}

void ChoixBase::verifier() {
    m_pauseFrappe->stop();
    const QString strChemin = cheminSaisi(m_cboBases->currentText());
    if (m_strBaseVerifiee == strChemin)
        return;
    m_strBaseVerifiee = strChemin;
    const Sablier sablier;
    const ContenuBase contenu = examinerBase(strChemin, m_usage == ACreer, m_modeles);
    m_bBaseValide = contenu.bValide;
    m_strBase = contenu.strBase;
    m_griExistant->remplir(contenu.etudes);
    m_staInformation->setText(contenu.strMessage);
    Q_EMIT verifie();
}

void ChoixBase::choisirFichier() {
    const bool bACreer = m_usage == ACreer;
    QFileDialog dialogue(this, bACreer ? u"Accéder ou Créer..."_qs : u"Accéder..."_qs);
    dialogue.setSupportedSchemes({u"file"_qs}); // no trash, nor what only the desktop can read
    dialogue.setNameFilters({u"Base Varek (*.mdb)"_qs, u"Tous fichiers (*)"_qs});
    dialogue.setDefaultSuffix(u"mdb"_qs);
    if (bACreer) {
        dialogue.setAcceptMode(QFileDialog::AcceptSave);
        dialogue.setLabelText(QFileDialog::Accept, u"Choisir"_qs);
        dialogue.setOption(QFileDialog::DontConfirmOverwrite);
    } else {
        dialogue.setFileMode(QFileDialog::ExistingFile);
    }
    dialogue.setDirectory(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation));
    const QFileInfo depart(cheminSaisi(m_cboBases->currentText()));
    if (depart.isDir())
        dialogue.setDirectory(depart.filePath());
    else if (depart.dir().exists() && !depart.fileName().isEmpty())
        dialogue.selectFile(depart.absoluteFilePath());
    if (dialogue.exec() != QDialog::Accepted)
        return;
    m_cboBases->setEditText(dialogue.selectedFiles().constFirst());
    donnerFocusChemin();
    verifier();
    Q_EMIT baseChoisie();
}
