#pragma once

#include <QDialog>

namespace pigmora {

class Pastille;

// The palette that drops from a control: 80 colours, and a highlight that follows the pointer.
class dlgCouleurs : public QDialog {
    Q_OBJECT
public:
    // What exec() answers.
    enum Issue { Annulee = Rejected, Choisie = Accepted, Autre };

    dlgCouleurs(uint lCouleurCourante, QWidget *controle);

    // The one under the highlight.
    uint couleur() const;

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;

private:
    void ajouterPastille(const QString &strNom, uint lCouleur, QPoint coin);
    QPushButton *ajouterBouton(const QString &strNom, const QString &strTexte, int x, Issue issue);
    void placer(const QWidget &controle);
    void marquer(const Pastille &pastille);
    // Answers whether a colour lies there.
    bool suivre(QPoint point);

    QList<Pastille *> m_pastilles;
    Pastille *m_picCadreCouleurActive;
};

} // namespace pigmora
