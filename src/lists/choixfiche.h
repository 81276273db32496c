#pragma once

#include "study/affaire.h"

#include <QComboBox>

#include <optional>

// Makes it an empty box that offers these texts, and takes any other.
void preparerListe(QComboBox &liste, const QStringList &textes);

// A box in which an entry of the case is chosen, from its list or by typing its label, or a new
// one is named.
class ChoixFiche : public QComboBox {
    Q_OBJECT
public:
    explicit ChoixFiche(const QList<tObjetAffaire> &objets, QWidget *parent = nullptr);

    // Offers these from now on, while none is chosen yet. The text stays, and may name one of them.
    void proposer(const QList<tObjetAffaire> &objets);
    // The entry whose label stands in the box, at best with the same capitals. Of namesakes, the
    // one that was picked.
    std::optional<tObjetAffaire> choix() const;

Q_SIGNALS:
    void choixChange();

private:
    int trouver(const QString &strLibelle) const; // its place in the list; -1 for none
    void suivreTexte();

    QList<tObjetAffaire> m_objets;
    int m_nChoix = -1;
};
