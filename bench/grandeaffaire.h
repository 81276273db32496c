#pragma once

#include "mesurer.h"

#include "support/bac.h"
#include "support/cadreessai.h"
#include "window/wndetude.h"

#include <QApplication>
#include <QLoggingCategory>

// The program without a screen, and where it finds its databases.
struct ProgrammeMesure {
    ProgrammeMesure() {
        qputenv("VAREK_DONNEES", VAREK_DONNEES);
        if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
            qputenv("QT_QPA_PLATFORM", "offscreen");
        // Without a screen Qt has a warning for each window.
        QLoggingCategory::setFilterRules(u"default.warning=false"_qs);
        application.emplace(argc, &argv);
    }
    int argc = 1;
    char *argv = const_cast<char *>("mesure");
    std::optional<QApplication> application;
};

// A scratch copy of the large case, and all that a program needs to work on it: make one at the
// head of main(). It has 10 studies, each with 1,000 steps on 40 rows and 60 columns, 1,500 links
// between any two boxes, and a tree of 20,000 elements (under each step 3 hypotheses, 8 arguments
// and 8 counter-arguments); 5,000 witnesses and 5,000 exhibits, half with an attached file; 40
// actors; and proofs on a third of the elements.
class GrandeAffaire : ProgrammeMesure {
public:
    const Bac bac;
    CadreEssai cadre;
    const Utilisateur utilisateur{u"Mesure"_qs, u"1"_qs};
    const std::shared_ptr<Connexion> base =
        connecterAffaire(bac.copier(u"Grande affaire.mdb"_qs, u"Affaire.mdb"_qs));

    GrandeAffaire() {
        cadre.baseModeles = ODBC_Connecter(
            u"Modèles VAREK"_qs,
            bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs));
    }

    // The studies count from 0.
    int idEtude(int nEtude = 0) const {
        return base->selectionnerEntier(
            u"Select ID_ETUDE From ETUDE Order By ID_ETUDE Limit 1 Offset ?"_qs, {nEtude});
    }

    // With its lock, and not routed yet.
    EtudeChargee charger(int nEtude = 0) {
        return chargerEtude(base, *cadre.baseModeles, {idEtude(nEtude), {}, utilisateur},
                            cadre.mesure(), [](int) {});
    }

    // In its window, painted.
    std::unique_ptr<wndEtude> ouvrir(int nEtude = 0) {
        auto fenetre = std::make_unique<wndEtude>(charger(nEtude), base, cadre);
        fenetre->resize(1600, 1000);
        fenetre->show();
        peindre();
        return fenetre;
    }

    // Paints what has changed.
    static void peindre() { QCoreApplication::processEvents(); }
};
