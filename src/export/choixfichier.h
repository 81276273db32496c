#pragma once

#include <QWidget>

class QFileDialog;
class QLineEdit;

// The name of the file that an export writes: typed, or chosen in the file dialog.
class ChoixFichier : public QWidget {
    Q_OBJECT
public:
    enum Contenu { Graphique, Classeur };

    // What the pages of one dialog share.
    struct Dossiers {
        QString strAffaire; // where a bare name goes
        QString strDernier; // where the file dialog was last
    };

    // strNom ends the names of its controls, and nTexte that of its label.
    ChoixFichier(const QString &strNom, int nTexte, Contenu contenu, Dossiers &dossiers);

    bool estRenseigne() const;
    // The full path. Throws Erreur when its folder isn't there, or the name won't do.
    QString chemin() const;
    // For another try.
    void selectionner();

Q_SIGNALS:
    void change();

private:
    void choisir();
    void proposerFormats(QFileDialog &dialogue) const;

    const Contenu m_contenu;
    Dossiers &m_dossiers;
    QLineEdit *m_ediNom;
};
