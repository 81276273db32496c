#pragma once

#include "study/cadre.h"

#include <QStatusBar>

class QLabel;
class QTimer;

// The status bar: one message for the whole program with an icon beside it, the keyboard's locks,
// the time and the date.
class BarreEtat : public QStatusBar {
    Q_OBJECT
public:
    explicit BarreEtat(QWidget *parent);

    // See Cadre::GES_AfficherMessageStatus.
    bool afficher(const QString &strMessage, Genre genre, bool bRedemarrer, bool bArreter);

Q_SIGNALS:
    // The 2 seconds of a short-lived message are over; it still stands there.
    void messageEcoule();

private:
    QLabel *ajouterPanneau(const QString &strNom, const QString &strTexte = {});
    void lireClavierEtHeure();

    QTimer *m_timMessage;
    QLabel *m_staMessage;
    QLabel *m_icones[4]; // by Genre; none for Aucun
    QLabel *m_staNum;
    QLabel *m_staMaj;
    QLabel *m_staHeure;
    QLabel *m_staDate;
};
