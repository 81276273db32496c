#include "foundation/accueil.h"

#include "foundation/controles.h"
#include "foundation/icones.h"
#include "foundation/reglages.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QGroupBox>
#include <QIcon>
#include <QLabel>
#include <QPushButton>
#include <QScreen>
#include <QVBoxLayout>

namespace {

QVersionNumber version() {
    return QVersionNumber::fromString(QCoreApplication::applicationVersion());
}

QLabel *etiquette(const char *strNom, const QString &strTexte, qreal fTaille, bool bGras = false) {
    QLabel *sta = creerEtiquette(QString::fromLatin1(strNom), strTexte);
    QFont police(u"Arial"_qs);
    police.setPointSizeF(fTaille);
    police.setBold(bGras);
    sta->setFont(police);
    return sta;
}

} // namespace

QString texteVersion(const QVersionNumber &version) {
    QString strTexte = u"Varek v %1.%2"_qs.arg(version.majorVersion()).arg(version.minorVersion());
    if (version.microVersion() != 0)
        strTexte += u".%1"_qs.arg(version.microVersion());
    return strTexte;
}

QIcon iconeVarek() {
    return iconeIdentite(u"varek"_qs);
}

dlgAccueil::dlgAccueil() : QWidget(nullptr, Qt::SplashScreen) {
    setObjectName(u"dlgAccueil"_qs);
    setFixedSize(324, 199);
    move(screen()->availableGeometry().center() - rect().center());

    auto *picAccueil = creerControle<QLabel>(u"picAccueil"_qs, this);
    picAccueil->setPixmap(iconeIdentite(u"accueil"_qs).pixmap(size()));

    QLabel *staNomVersion = etiquette("staNomVersion", texteVersion(version()), 8.25, true);
    staNomVersion->setParent(this);
    QPalette couleurs;
    couleurs.setColor(QPalette::WindowText, Qt::white); // the picture is dark under every theme
    staNomVersion->setPalette(couleurs);
    staNomVersion->move(16, 160);
}

dlgApropos::dlgApropos(const Reglages &reglages, QWidget *parent) : QDialog(parent) {
    setObjectName(u"dlgApropos"_qs);
    setWindowTitle(u"À propos de Varek"_qs);
    setWindowIcon(iconeVarek());

    auto *picImage = creerControle<QLabel>(u"picImage"_qs);
    picImage->setPixmap(iconeVarek().pixmap(64, 64));

    const QString strUtilisateur =
        u"%1 (Id. : %2)"_qs.arg(reglages.strNomUtilisateur, reglages.strNumeroUtilisateur);
    QGroupBox *cadUtilisateur =
        creerGroupe(u"cadUtilisateur"_qs, u"Utilisateur"_qs,
                    {etiquette("staNomUtilisateur", strUtilisateur, 8.25),
                     etiquette("staSocieteUtilisateur", reglages.strSocieteUtilisateur, 8.25)});

    auto *textes = new QVBoxLayout;
    textes->setSpacing(3);
    textes->addWidget(etiquette("staNomVersion", texteVersion(version()), 12, true));
    textes->addWidget(
        etiquette("staDescription", u"Editeur de structuration de la connaissance"_qs, 9.75));
    textes->addWidget(etiquette("staCopyright", u"Copyright © Drevian"_qs, 8.25));
    textes->addSpacing(8);
    textes->addWidget(cadUtilisateur);

    auto *haut = new QHBoxLayout;
    haut->setSpacing(20);
    haut->addWidget(picImage, 0, Qt::AlignTop);
    haut->addLayout(textes, 1);

    auto *cadSeparateur = creerControle<QFrame>(u"cadSeparateur"_qs);
    cadSeparateur->setFrameStyle(QFrame::HLine | QFrame::Sunken);

    auto *boutons = new QDialogButtonBox;
    auto *btnOK = boutons->addButton(u"OK"_qs, QDialogButtonBox::AcceptRole);
    btnOK->setObjectName(u"btnOK"_qs);
    btnOK->setDefault(true);
    connect(btnOK, &QPushButton::clicked, this, &QDialog::accept);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(20, 16, 20, 16);
    page->addLayout(haut);
    page->addWidget(etiquette("staTexte", u"développé par Drevian"_qs, 8.25));
    page->addWidget(cadSeparateur);
    page->addWidget(boutons);
    page->setSizeConstraint(QLayout::SetFixedSize);
}
