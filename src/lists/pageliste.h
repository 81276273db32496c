#pragma once

#include "lists/saisiesfiches.h"

#include <QWidget>

class Atelier;
class ListeAffaire;
class QPushButton;
class QSortFilterProxyModel;
class QTableView;

// Gives the window the tabs of the witnesses, exhibits and actors, and the mouse on its lanes.
void brancherListes(Atelier &atelier);

// The page of one list of the case. Each window has its own order and its own selection.
class PageListe : public QWidget {
    Q_OBJECT
public:
    PageListe(Atelier &atelier, TypeFiche type, QWidget *parent = nullptr);

private:
    // "gri" gives griTemoins, griPieces or griActeurs.
    QString nom(const QString &strPrefixe) const;
    void construireTable();
    QLayout *construireBoutons();
    QWidget *construireTri();
    void suivreListe();

    std::optional<tObjetAffaire> selection() const;
    // Answers false when the list doesn't hold it.
    bool selectionner(int lId);
    void selectionnerAvant(int nRangee);
    void reglerBoutons();

    void modifier();
    void detruire();
    void ouvrirMenu(const QPoint &point);

    Atelier &m_atelier;
    const TypeFiche m_type;
    AffaireOuverte &m_affaire;
    ListeAffaire &m_liste;
    const SaisiesFiches m_saisies;
    QSortFilterProxyModel *m_tri;
    QTableView *m_table;
    QPushButton *m_btnModifier = nullptr;
    QPushButton *m_btnDetruire = nullptr;
    // In a study that is only read, these two buttons are grey until something has been added.
    bool m_bBoutons;
    // The selection while the list is replaced.
    int m_lIdChoisi = 0;
    int m_nRangeeChoisie = 0;
};
