#pragma once

#include "foundation/odbc.h"
#include "support/bac.h"
#include "support/cadreessai.h"
#include "window/wndetude.h"

// A test on study windows: a case file with one study, called "Vol", and the shipped templates.
class EssaiFenetre : public QObject {
protected:
    // A new case for each test, with further rows.
    void preparer(std::initializer_list<const char *> insertions = {}) {
        m_connexion.reset();
        m_cadre.reset();
        m_bac = std::make_unique<Bac>();
        m_cadre = std::make_unique<CadreEssai>();
        m_cadre->baseModeles = ODBC_Connecter(
            u"Modèles VAREK"_qs,
            m_bac->copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs));
        m_connexion = ODBC_Connecter(u"Base Etudes VAREK"_qs, m_bac->creerAffaire());
        m_connexion->executer(u"Insert Into ETUDE (ID_ETUDE,LIB_ETUDE) Values (1,'Vol')"_qs);
        for (const char *strSQL : insertions)
            m_connexion->executer(QString::fromUtf8(strSQL));
    }

    std::unique_ptr<wndEtude> ouvrir(const Utilisateur &utilisateur = {u"Alice"_qs,
                                                                       u"1111111111"_qs}) {
        auto etude = std::make_unique<wndEtude>(chargerEtude(m_connexion, *m_cadre->baseModeles,
                                                             {1, {}, utilisateur},
                                                             m_cadre->mesure(), [](int) {}),
                                                m_connexion, *m_cadre);
        etude->resize(900, 500);
        return etude;
    }

    // What the file says.
    QString lire(const QString &strColonnes, const QString &strTable) {
        return m_connexion->selectionnerTexte(u"Select %1 From %2"_qs.arg(strColonnes, strTable));
    }

    std::unique_ptr<Bac> m_bac;
    std::unique_ptr<CadreEssai> m_cadre;
    std::shared_ptr<Connexion> m_connexion;
};
