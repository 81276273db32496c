#include "frame/barreetat.h"

#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/icones.h"

#include <QApplication>
#include <QDateTime>
#include <QDir>
#include <QLabel>
#include <QTimer>

// Whether a lamp of the keyboard is lit; false where the system doesn't show it.
static bool voyantAllume(const QString &strVoyant) {
    const QDir voyants(u"/sys/class/leds"_qs);
    for (const QString &strNom : voyants.entryList({u"*::"_qs + strVoyant})) {
        QFile etat(voyants.filePath(strNom + u"/brightness"_qs));
        if (etat.open(QIODevice::ReadOnly) && etat.readAll().trimmed() != "0")
            return true;
    }
    return false;
}

BarreEtat::BarreEtat(QWidget *parent)
    : QStatusBar(parent), m_timMessage(creerControle<QTimer>(u"timMessage"_qs, this)) {
    setObjectName(u"stbBarre"_qs);
    m_timMessage->setInterval(2000);
    m_timMessage->setSingleShot(true);
    connect(m_timMessage, &QTimer::timeout, this, &BarreEtat::messageEcoule);

    const char16_t *cles[] = {nullptr, u"Information", u"Exclamation", u"Interdiction"};
    const int nCote = fontMetrics().height();
    m_icones[0] = nullptr;
    for (int i = 1; i < 4; ++i) {
        const QString strCle = QString::fromUtf16(cles[i]);
        m_icones[i] = creerControle<QLabel>(u"stbBarre_"_qs + strCle);
        m_icones[i]->setPixmap(icone(strCle).pixmap(QSize(nCote, nCote), devicePixelRatio()));
        m_icones[i]->hide();
        addWidget(m_icones[i]);
    }
    m_staMessage = creerEtiquette(u"stbBarre_Message"_qs);
    m_staMessage->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    addWidget(m_staMessage, 1);

    m_staNum = ajouterPanneau(u"Num"_qs, u"NUM"_qs);
    m_staMaj = ajouterPanneau(u"Maj"_qs, u"MAJ"_qs);
    m_staHeure = ajouterPanneau(u"Heure"_qs);
    m_staDate = ajouterPanneau(u"Date"_qs);
    auto *horloge = new QTimer(this);
    connect(horloge, &QTimer::timeout, this, &BarreEtat::lireClavierEtHeure);
    horloge->start(500);
    lireClavierEtHeure();
}

QLabel *BarreEtat::ajouterPanneau(const QString &strNom, const QString &strTexte) {
    auto *panneau = creerControle<QLabel>(u"stbBarre_"_qs + strNom, strTexte);
    panneau->setAlignment(Qt::AlignCenter);
    panneau->setMargin(fontMetrics().averageCharWidth() / 2);
    addPermanentWidget(panneau);
    return panneau;
}

void BarreEtat::lireClavierEtHeure() {
    m_staNum->setEnabled(voyantAllume(u"numlock"_qs));
    m_staMaj->setEnabled(voyantAllume(u"capslock"_qs));
    const QDateTime maintenant = QDateTime::currentDateTime();
    const QLocale francais(QLocale::French, QLocale::France);
    m_staHeure->setText(francais.toString(maintenant.time(), QLocale::ShortFormat));
    m_staDate->setText(francais.toString(maintenant.date(), QLocale::ShortFormat));
}

bool BarreEtat::afficher(const QString &strMessage, Genre genre, bool bRedemarrer, bool bArreter) {
    if (m_timMessage->isActive() && !bRedemarrer && !bArreter)
        return false;
    for (int i = 1; i < 4; ++i)
        m_icones[i]->setVisible(i == int(genre));
    if (genre == Genre::Exclamation || genre == Genre::Interdiction)
        QApplication::beep();
    m_staMessage->setText(STR_Abreger(strMessage));
    if (bRedemarrer)
        m_timMessage->start();
    else if (bArreter)
        m_timMessage->stop();
    if (bArreter)
        repaint(); // a long operation doesn't come back to the event loop
    return true;
}
