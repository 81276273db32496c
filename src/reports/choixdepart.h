#pragma once

#include <QComboBox>

struct ModeleEtude;

// Chooses the element from which the tree is printed or exported, among those that it shows.
class ChoixDepart : public QComboBox {
    Q_OBJECT
public:
    explicit ChoixDepart(const ModeleEtude &modele, QWidget *parent = nullptr);

    // The root for the whole tree.
    int nIndElement() const { return currentData().toInt(); }
};

// Keeps a list of long or of many texts from widening its dialog, or from being slow to open.
void contenirListe(QComboBox &liste);
