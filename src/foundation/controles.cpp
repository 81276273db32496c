#include "foundation/controles.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QShortcut>
#include <QVBoxLayout>

QLabel *creerEtiquette(const QString &strNom, const QString &strTexte) {
    auto *etiquette = creerControle<QLabel>(strNom);
    etiquette->setTextFormat(Qt::PlainText);
    etiquette->setText(strTexte);
    return etiquette;
}

QLabel *creerParagraphe(const QString &strNom, const QString &strTexte) {
    QLabel *paragraphe = creerEtiquette(strNom, strTexte);
    paragraphe->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    paragraphe->setWordWrap(true);
    return paragraphe;
}

QGroupBox *creerGroupe(const QString &strNom, const QString &strTitre,
                       std::initializer_list<QWidget *> controles) {
    auto *groupe = creerControle<QGroupBox>(strNom, strTitre);
    auto *disposition = new QVBoxLayout(groupe);
    for (QWidget *controle : controles)
        disposition->addWidget(controle);
    return groupe;
}

void garderPlace(QWidget &controle) {
    QSizePolicy place = controle.sizePolicy();
    place.setRetainSizeWhenHidden(true);
    controle.setSizePolicy(place);
}

void menerA(QAbstractButton &option, QWidget &suite) {
    QObject::connect(&option, &QAbstractButton::clicked, &suite,
                     [&suite] { suite.setFocus(Qt::TabFocusReason); });
}

void tournerPar(const QKeySequence &touches, QWidget &controle, std::function<void()> tourner) {
    const auto tournerAuRepos = [tourner = std::move(tourner)] {
        if (!QGuiApplication::mouseButtons() && !QApplication::activePopupWidget())
            tourner();
    };
    new QShortcut(touches, &controle, &controle, tournerAuRepos, Qt::WidgetWithChildrenShortcut);
}

void permettreFrappe(QComboBox &liste) {
    liste.setEditable(true);
    liste.setInsertPolicy(QComboBox::NoInsert);
    // Completion would turn a new text into a longer one that exists.
    liste.setCompleter(nullptr);
    // Thousands of texts are not measured one by one.
    liste.setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
}
