#pragma once

#include <QGroupBox>
#include <QPageLayout>

class Imprimante;
class QLabel;
class QToolBar;
class Reglages;

// The frame of the print dialog in which the printer, its orientation and its paper are chosen.
class ChoixImprimante : public QGroupBox {
    Q_OBJECT
public:
    // Throws Erreur when the system has no printer.
    explicit ChoixImprimante(Imprimante &imprimante, QWidget *parent = nullptr);

Q_SIGNALS:
    void pageChangee();

private:
    QToolBar *creerOrientations();
    void orienter(QPageLayout::Orientation orientation);
    void regler();
    void montrer();

    Imprimante &m_imprimante;
    QAction *m_portrait;
    QAction *m_paysage;
    QLabel *m_staOrientation;
};

// What the orientation's buttons had chosen in an earlier run.
QPageLayout::Orientation orientationRetenue(const Reglages &reglages);
