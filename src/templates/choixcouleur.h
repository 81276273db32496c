#pragma once

#include <QWidget>

// A colour that the user picks with Pigmora. Without that library it says so, and keeps the colour.
class ChoixCouleur : public QWidget {
    Q_OBJECT
public:
    // strNom is that of the control.
    ChoixCouleur(const QString &strNom, int lCouleur);

    int couleur() const;

Q_SIGNALS:
    void change();

private:
    QWidget *m_controle;
};
