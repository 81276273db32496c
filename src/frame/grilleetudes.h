#pragma once

#include "frame/recentes.h"

#include <QTableWidget>

#include <optional>

// A table of studies to choose from. A click on a header sorts by that column, each time the other
// way round.
class GrilleEtudes : public QTableWidget {
    Q_OBJECT
public:
    // The studies of one case file are sorted; those of several keep their order and name the file.
    enum Contenu { UneBase, PlusieursBases };
    explicit GrilleEtudes(Contenu contenu, QWidget *parent = nullptr);

    // The first study becomes the chosen one.
    void remplir(const QList<tEtudeRecente> &etudes);
    void choisir(int lIdEtude);
    std::optional<tEtudeRecente> choisie() const;
    QList<tEtudeRecente> etudes() const;

protected:
    // The chosen study stays marked, also after a click below the rows or one with Ctrl.
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex &index,
                                                         const QEvent *evenement) const override;
    void resizeEvent(QResizeEvent *evenement) override;

private:
    void trier();
    void inverserTri(int nColonne);

    Contenu m_contenu;
    int m_nColonneTri = 0;
    bool m_bTriCroissant = true;
};
