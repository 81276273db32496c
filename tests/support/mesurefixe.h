#pragma once

#include "study/mesure.h"

#include <QStringList>

#include <algorithm>

// A font in which every character is 6 wide and every line 14 high.
class MesureFixe : public MesureTexte {
public:
    QSize mesurer(const QString &texte) const override {
        const QStringList lignes = texte.split(u'\n');
        qsizetype largeur = 0;
        for (const QString &ligne : lignes)
            largeur = std::max(largeur, ligne.size() - ligne.endsWith(u'\r'));
        return {int(largeur) * 6, int(lignes.size()) * 14};
    }
};
