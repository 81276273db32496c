#pragma once

#include "casefile/cheminfichier.h"

#include <QWidget>

class SaisieChemin;
class TableSaisie;

// The files of a witness or an exhibit while they are edited: one path a row, and a spare row to
// type the next one in.
class GrilleFichiers : public QWidget {
    Q_OBJECT
public:
    explicit GrilleFichiers(const QString &strPathBase, QWidget *parent = nullptr);

    void definirFichiers(const QList<CheminFichier> &fichiers);
    const QList<CheminFichier> &fichiers() const { return m_fichiers; }
    // Takes the cell that is being edited, if any. False when it is refused; the user is told.
    bool conclureSaisie();

Q_SIGNALS:
    // By the user; also while a cell is being typed in.
    void changee();

protected:
    void showEvent(QShowEvent *) override { reglerBoutons(); }

private:
    QWidget *construireBarre();
    void ajouterRangee();
    void inscrire(int nRangee, const CheminFichier &chemin);
    void recevoir(int nRangee, const QString &strTexte);
    void reglerBoutons();
    CheminFichier courant() const;

    void acceder();
    void detruire();
    void consulter();

    const QString m_strPathBase;
    QList<CheminFichier> m_fichiers;
    TableSaisie *m_table;
    SaisieChemin *m_saisie;
    QAction *m_detruire = nullptr;
    QAction *m_consulter = nullptr;
    bool m_bRefus = false; // a cell was left empty, and the user is about to be told
};
