#pragma once

#include "document/listesaffaire.h"

#include <QSortFilterProxyModel>
#include <QWidget>

class QTableView;

// Sorts labels as a French reader expects.
class TriLibelles : public QSortFilterProxyModel {
    Q_OBJECT
public:
    using QSortFilterProxyModel::QSortFilterProxyModel;

protected:
    bool lessThan(const QModelIndex &gauche, const QModelIndex &droite) const override;
};

// The page of one list of the case. Each window sorts it in its own order.
class PageListe : public QWidget {
    Q_OBJECT
public:
    // strListe names the page and its parts: "Temoins" gives cadTemoins, griTemoins and so on.
    PageListe(const QString &strListe, ListeAffaire &liste, QWidget *parent = nullptr);

private:
    void construireTable(const QString &strListe, bool bFichiers);
    QWidget *construireTri(const QString &strListe);

    TriLibelles *m_tri;
    QTableView *m_table;
};
