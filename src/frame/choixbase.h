#pragma once

#include "frame/choix.h"

#include <QWidget>

#include <optional>

class GrilleEtudes;
class QComboBox;
class QLabel;
class QTimer;

// Chooses a case file, by typing its path, from a history or in a file dialog, and lists its
// studies. What is listed is always that of the accepted file, or nothing.
class ChoixBase : public QWidget {
    Q_OBJECT
public:
    // May the file be one that is still to be created?
    enum Usage { ACreer, Existante };

    // `milieu` stands between the path and the studies. The file of the current study is chosen
    // from the start.
    ChoixBase(Usage usage, const QList<tModele> &modeles,
              const std::optional<tEtudeRecente> &courante, QWidget *milieu = nullptr);

    bool estValide() const { return m_bBaseValide; }
    // The accepted file, by the one path that names it.
    const QString &base() const { return m_strBase; }
    GrilleEtudes *grille() const { return m_griExistant; }
    // What is wrong with the path, for the foot of the dialog.
    QLabel *information() const { return m_staInformation; }
    void donnerFocusChemin();

    QSize sizeHint() const override;

Q_SIGNALS:
    // The path was tested, or its studies are no longer known.
    void verifie();
    // The user has named a file and goes on.
    void baseChoisie();

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void choisirFichier();
    void modifierTexte();
    void verifier();

    Usage m_usage;
    QList<tModele> m_modeles;
    QComboBox *m_cboBases;
    GrilleEtudes *m_griExistant;
    QLabel *m_staInformation;
    QTimer *m_pauseFrappe;
    std::optional<QString> m_strBaseVerifiee = QString(); // none while the text is being edited
    QString m_strBase;
    bool m_bBaseValide = false;
};
