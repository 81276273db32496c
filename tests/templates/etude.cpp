#include "plans/steps/commandesetapes.h"
#include "study/basemodeles.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/pigmora.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

// The properties and the parameters of a study, from its window.
class TestEtude : public EssaiFenetre {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void proprietes();
    void modeleInconnu();
    void libellePris();
    void consultation();
    void proprietesEnEchec();
    void lectureEnEchec();
    void raccourci();
    void parametres();
    void parametresEnEchec();
    void appliquerATous();
    void options();
    void sansPigmora();

private:
    void regler(Commande commande, const std::function<void(QDialog *)> &gestes) {
        dansDialogue(commande == Commande::Parametres ? u"dlgParametres"_qs : u"dlgProprietes"_qs,
                     gestes);
        m_etude->commandes().lancer(commande);
    }
    // Shows the page of a control and types over its text.
    static void taper(QDialog *dialogue, const QString &strNom, const QString &strTexte) {
        QWidget *champ = controle(dialogue, strNom);
        dialogue->findChild<QTabWidget *>()->setCurrentWidget(champ->parentWidget());
        QMetaObject::invokeMethod(champ, "selectAll");
        QTest::keyClicks(champ, strTexte);
    }
    static void definir(QDialog *dialogue, const QString &strNom, int lValeur) {
        controle(dialogue, strNom)
            ->setProperty(strNom.startsWith(u"cbc") ? "Couleur" : "value", lValeur);
    }
    static bool estPropose(QDialog *dialogue) {
        return dialogue->isVisible() && okPossible(dialogue) &&
               estActif(dialogue, u"btnAppliquer"_qs);
    }
    // The columns of a study's row, joined.
    QString ligne(const QString &strColonnes, int lIdEtude = 1) {
        return m_connexion
            ->selectionner(u"Select %1 From ETUDE Where ID_ETUDE=?"_qs.arg(strColonnes), {lIdEtude})
            .lignes.at(0)
            .join(u'|');
    }
    QString affaire() { return lire(u"DESC_AFFAIRE"_qs, u"AFFAIRE"_qs); }

    const Utilisateur m_bob{u"Bob"_qs, u"2222222222"_qs};
    Bac m_registre; // settings stay where they were first looked for
    std::unique_ptr<wndEtude> m_etude;
};

void TestEtude::init() {
    m_etude.reset();
    QCOMPARE(appelerPigmora("DllRegisterServer"), pigmora::Resultat::Oui);
    preparer({"Update ETUDE Set COM_ETUDE='Avant'",
              "Insert Into ETUDE (ID_ETUDE,LIB_ETUDE) Values (2,'Fraude à la TVA')"});
    m_etude = ouvrir();
}

void TestEtude::proprietes() {
    regler(Commande::Commentaire, [this](QDialog *dialogue) {
        QCOMPARE(dialogue->focusWidget()->property("plainText").toString(), u"Avant"_qs);
        QVERIFY(!estPropose(dialogue));
        // Shown but not edited, it isn't written.
        m_connexion->executer(u"Update ETUDE Set COM_ETUDE='Entre-temps'"_qs);
        taper(dialogue, u"ediLibelle"_qs, u" "_qs);
        QVERIFY(!estPropose(dialogue));
        taper(dialogue, u"ediLibelle"_qs, u"VOL "_qs);
        controle<QComboBox>(dialogue, u"cboModeles"_qs)->setCurrentText(u"Enquête"_qs);
        presser(dialogue, u"btnAppliquer"_qs);
        QVERIFY(!estPropose(dialogue));
        QCOMPARE(ligne(u"LIB_ETUDE,ID_MODELE,COM_ETUDE"_qs), u"VOL|1|Entre-temps"_qs);
        taper(dialogue, u"ediCommentaire"_qs, u" "_qs);
        taper(dialogue, u"ediAffaire"_qs, u"Dossier 12"_qs);
        confirmer(dialogue);
        QVERIFY(!dialogue->isVisible());
    });
    QCOMPARE(m_etude->windowTitle(), u"Enquête : VOL [Affaire.mdb]"_qs);
    QCOMPARE(m_etude->modele().Chaines[1], u"étape"_qs);
    QVERIFY(!m_etude->etat().bCommentaire);
    QCOMPARE(ligne(u"COM_ETUDE Is Null"_qs), u"1"_qs);
    QCOMPARE(affaire(), u"Dossier 12"_qs);
}

// A template of a colleague's stays when something else changes, and can still be taken away.
void TestEtude::modeleInconnu() {
    m_etude.reset();
    preparer({"Update ETUDE Set ID_MODELE=7"});
    m_etude = ouvrir();
    regler(Commande::Proprietes, [this](QDialog *dialogue) {
        auto *cboModeles = controle<QComboBox>(dialogue, u"cboModeles"_qs);
        QCOMPARE(cboModeles->currentText(), u"Modèle inconnu"_qs);
        taper(dialogue, u"ediLibelle"_qs, u"Recel"_qs);
        presser(dialogue, u"btnAppliquer"_qs);
        QCOMPARE(ligne(u"LIB_ETUDE,ID_MODELE"_qs), u"Recel|7"_qs);
        cboModeles->setCurrentText(u"Générique"_qs);
        confirmer(dialogue);
    });
    QCOMPARE(ligne(u"ID_MODELE Is Null"_qs), u"1"_qs);
}

void TestEtude::libellePris() {
    const Reponses reponses;
    regler(Commande::Proprietes, [](QDialog *dialogue) {
        auto *ediLibelle = controle<QLineEdit>(dialogue, u"ediLibelle"_qs);
        ediLibelle->setText(u"FRAUDE À LA TVA"_qs);
        taper(dialogue, u"ediAffaire"_qs, u"Dossier 12"_qs);
        confirmer(dialogue);
        QVERIFY(ediLibelle->isVisible() && ediLibelle->hasSelectedText() && !estPropose(dialogue));
    });
    QCOMPARE(reponses.textes, QStringList(u"Une étude comporte déjà ce libellé."_qs));
    QCOMPARE(ligne(u"LIB_ETUDE"_qs) + affaire(), u"Vol"_qs);
}

void TestEtude::consultation() {
    const auto tenue = std::exchange(m_etude, ouvrir(m_bob));
    tenue->etude().executer(Edition::de([](ModeleEtude &m) { m.strLibelleEtude = u"Recel"_qs; }));
    const Reponses reponses;
    regler(Commande::Proprietes, [this](QDialog *dialogue) {
        taper(dialogue, u"ediLibelle"_qs, u"Autre"_qs);
        taper(dialogue, u"ediCommentaire"_qs, u"Autre"_qs);
        QVERIFY(!estPropose(dialogue) && !estActif(dialogue, u"cboModeles"_qs));
        taper(dialogue, u"ediAffaire"_qs, u"Dossier 12"_qs);
        // Somebody else has written it meanwhile: that is told once.
        m_connexion->executer(u"Update AFFAIRE Set DESC_AFFAIRE='Dossier 11'"_qs);
        confirmer(dialogue);
        QCOMPARE(affaire(), u"Dossier 11"_qs);
        confirmer(dialogue);
    });
    QVERIFY(reponses.textes.value(0).contains(u"la description de l'affaire : Dossier 11\n"));
    QCOMPARE(ligne(u"LIB_ETUDE,COM_ETUDE"_qs), u"Recel|Avant"_qs);
    QCOMPARE(affaire(), u"Dossier 12"_qs);
}

void TestEtude::proprietesEnEchec() {
    const Reponses reponses;
    regler(Commande::Proprietes, [this](QDialog *dialogue) {
        for (const QString &strNom : {u"ediLibelle"_qs, u"ediCommentaire"_qs, u"ediAffaire"_qs})
            taper(dialogue, strNom, u"Recel"_qs);
        QCOMPARE(echouerAChaqueEcriture(*m_connexion,
                                        [&] {
                                            confirmer(dialogue);
                                            return !estPropose(dialogue);
                                        }),
                 3);
    });
    QCOMPARE(reponses.textes.size(), 3);
    QCOMPARE(ligne(u"LIB_ETUDE,COM_ETUDE"_qs) + affaire(), u"Recel|RecelRecel"_qs);
}

void TestEtude::lectureEnEchec() {
    const Reponses reponses;
    regler(Commande::Proprietes, [this](QDialog *dialogue) {
        m_connexion->executer(u"Alter Table ETUDE Rename COM_ETUDE To AILLEURS"_qs);
        taper(dialogue, u"ediCommentaire"_qs, u"Par-dessus"_qs);
        m_connexion->executer(u"Alter Table ETUDE Rename AILLEURS To COM_ETUDE"_qs);
        taper(dialogue, u"ediLibelle"_qs, u"Recel"_qs);
        confirmer(dialogue);
    });
    QCOMPARE(reponses.textes.size(), 1);
    QCOMPARE(ligne(u"LIB_ETUDE,COM_ETUDE"_qs), u"Recel|Avant"_qs);
}

void TestEtude::raccourci() {
    m_etude->show();
    QVERIFY(QTest::qWaitForWindowActive(m_etude.get()));
    m_etude->afficher(Onglet::Hypotheses);
    QString strFocus;
    dansDialogue(u"dlgProprietes"_qs,
                 [&](QDialog *dialogue) { strFocus = dialogue->focusWidget()->objectName(); });
    QTest::keyClick(m_etude->windowHandle(), Qt::Key_Return, Qt::AltModifier | Qt::ControlModifier);
    QCOMPARE(strFocus, QString());
    QTest::keyClick(m_etude->windowHandle(), Qt::Key_Return, Qt::AltModifier);
    QCOMPARE(strFocus, u"ediLibelle"_qs);
}

// A flow that was drawn by hand keeps its shape in the grid, and the grid can't cut it off.
void TestEtude::parametres() {
    m_etude.reset();
    preparer(
        {"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,LIB_ELEMENT,COORD_ELEMENT) Values "
         "(11,1,'a','0'),(12,1,'b','0')",
         "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,POS_X_ETAPE,POS_Y_ETAPE) Values "
         "(11,1,1,1),(12,1,4,1)",
         "Insert Into FLUXH (ID_FLUXH) Values (13)",
         "Insert Into FLUXI (ID_FLUXI,ID_FLUXH,ID_ETUDE,ID_AMONT_ETAPE,ID_AVAL_ETAPE,"
         "POS_AUTO_LIB_FLUXI,POS_AUTO_ANCR_FLUXI,TRACE_AUTO_FLUXI,POS_X_PT_1_FLUXI,POS_Y_PT_1_"
         "FLUXI,"
         "POS_X_PT_2_FLUXI,POS_Y_PT_3_FLUXI,POS_X_PT_4_FLUXI,POS_Y_PT_5_FLUXI,POS_X_PT_6_FLUXI) "
         "Values (14,13,1,11,12,1,1,0,0.6666667,0,1,4,2.5,0,3)"});
    m_etude = ouvrir();
    regler(Commande::Parametres, [](QDialog *dialogue) {
        QVERIFY(!estPropose(dialogue));
        QCOMPARE(controle<QLabel>(dialogue, u"staMinMaxLignes"_qs)->text(),
                 u"(5<= Nombre <= 40)"_qs);
        definir(dialogue, u"udLignes"_qs, 1);
        definir(dialogue, u"udColonnes"_qs, 99);
        definir(dialogue, u"sldLargeurElement"_qs, 200);
        definir(dialogue, u"sldLignesElement"_qs, 1);
        definir(dialogue, u"cbcFluxV"_qs, 7);
        definir(dialogue, u"cbcContreArgument"_qs, 8);
        confirmer(dialogue);
    });
    const ModeleEtude modele = m_etude->modele();
    QCOMPARE(modele.geometrie.nNbLignes * 100 + modele.geometrie.nNbColonnes, 560);
    QVERIFY((modele.couleurs == CouleursEtude{.lCouleurFluxV = 7, .lCouleurContre = 8}));
    QCOMPARE(modele.tabEtapes[2].lX, 900);
    QVERIFY((modele.tabFluxI[1].tabPoints ==
             std::array<PointLogique, 7>{
                 {{}, {200, 0}, {300, 0}, {300, 148}, {750, 148}, {750, 0}, {900, 0}}}));
    m_etude.reset();
    QVERIFY(ouvrir()->modele() == modele);
}

void TestEtude::parametresEnEchec() {
    const Reponses reponses;
    preparerPannes(*m_connexion);
    armerPanne(*m_connexion, 1);
    const ModeleEtude avant = m_etude->modele();
    regler(Commande::Parametres, [this](QDialog *dialogue) {
        definir(dialogue, u"sldLargeurElement"_qs, 200);
        presser(dialogue, u"chkGrille"_qs);
        confirmer(dialogue);
        QVERIFY(estPropose(dialogue));
        // The first study is written, the second isn't.
        armerPanne(*m_connexion, 2);
        presser(dialogue, u"btnAppliquerTousElement"_qs);
        QVERIFY(estActif(dialogue, u"btnAppliquerTousElement"_qs));
    });
    QCOMPARE(reponses.textes.size(), 3);
    QVERIFY(m_etude->modele() == avant && m_etude->options().bPresenceGrille);
    QCOMPARE(ligne(u"LARG_ELEMENT_ETUDE"_qs), u"120"_qs);
}

// Each button carries its own page only, also to a window that only reads.
void TestEtude::appliquerATous() {
    // One study can't be opened. In the other a line drawn by hand leaves a step 3 units above the
    // foot of its box.
    for (const QString &strSQL :
         {u"Insert Into ETUDE (ID_ETUDE,LIB_ETUDE) Values (3,'Abîmée')"_qs,
          u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (800,3)"_qs,
          u"Insert Into ETAPE (ID_ETAPE,ID_ETUDE,POS_X_ETAPE,POS_Y_ETAPE) Values (800,3,0,0)"_qs,
          u"Insert Into FLUXV (ID_FLUXV,ID_ETUDE,POS_AUTO_LIB_FLUXV) Values (800,3,0)"_qs,
          u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,COORD_ELEMENT) Values (900,2,'0')"_qs,
          u"Insert Into ETAPE (ID_ETAPE,ID_ETUDE,POS_X_ETAPE,POS_Y_ETAPE) Values (900,2,1,1)"_qs,
          u"Insert Into FLUXH (ID_FLUXH) Values (900)"_qs,
          u"Insert Into FLUXI (ID_FLUXI,ID_FLUXH,ID_ETUDE,ID_AMONT_ETAPE,TRACE_AUTO_FLUXI,"
          "POS_X_PT_1_FLUXI,POS_Y_PT_1_FLUXI,POS_X_PT_2_FLUXI) "
          "Values (900,900,2,900,0,0.6666667,0.2923077,0.8)"_qs})
        m_connexion->executer(strSQL);
    m_etude->etude().executer(ajouterEtape(m_etude->modele(), {2, 1}, u"Fuite"_qs));
    const auto lue = ouvrir(m_bob);
    const Reponses reponses({QMessageBox::No});
    regler(Commande::Parametres, [&](QDialog *dialogue) {
        const QString strColonnes =
            u"LARG_ELEMENT_ETUDE,NB_LIG_ELEMENT_ETUDE,COUL_ARGUMENT_ETUDE,COUL_CONTRE_ETUDE,"
            "COUL_FLUXH_ETUDE,COUL_FLUXV_ETUDE,NB_LIG_ETUDE"_qs;
        const QString strElement = u"btnAppliquerTousElement"_qs;
        definir(dialogue, u"sldLargeurElement"_qs, 100);
        definir(dialogue, u"sldLignesElement"_qs, 1);
        definir(dialogue, u"cbcArgument"_qs, 5);
        definir(dialogue, u"cbcContreArgument"_qs, 7);
        definir(dialogue, u"cbcFluxH"_qs, 6);
        definir(dialogue, u"cbcFluxV"_qs, 4);
        definir(dialogue, u"udLignes"_qs, 20);
        presser(dialogue, strElement);
        QCOMPARE(ligne(strColonnes, 2), u"120|3|12648384|12632319|0|16711680|8"_qs);
        presser(dialogue, strElement);
        QCOMPARE(ligne(strColonnes, 2), u"100|1|5|7|0|16711680|8"_qs);
        QVERIFY(!estActif(dialogue, strElement) && estPropose(dialogue));
        definir(dialogue, u"cbcArgument"_qs, 9);
        QVERIFY(estActif(dialogue, strElement));
        presser(dialogue, u"btnAppliquerTousFlux"_qs);
        QCOMPARE(ligne(strColonnes, 2), u"100|1|5|7|6|4|8"_qs);
        QCOMPARE(ligne(strColonnes, 1), u"100|1|5|7|6|4|8"_qs);
    });
    // Its box was 44 high and is 16 high now, in a row of 37.
    QCOMPARE(lire(u"Cast(37*POS_Y_PT_1_FLUXI As Integer)"_qs, u"FLUXI"_qs), u"6"_qs);
    QCOMPARE(lue->modele().tabEtapes[1].lX, 150);
    QVERIFY(lue->modele().couleurs == m_etude->modele().couleurs);
    QCOMPARE(lue->modele().couleurs.lCouleurFluxH, 6);
}

void TestEtude::options() {
    const auto autre = ouvrir(m_bob);
    regler(Commande::Parametres, [](QDialog *dialogue) {
        presser(dialogue, u"optFond_1"_qs);
        presser(dialogue, u"chkCoordonneesElements"_qs);
        confirmer(dialogue);
    });
    QCOMPARE(autre->options().lCouleurFond, nBlanc);
    QVERIFY(autre->options().bPresenceCoordonneesElements && autre->options().bPresenceGrille);
    const Reglages relus = INI_LireRegistration();
    QVERIFY(!relus.bCouleurFondSysteme && relus.bPresenceCoordonneesElements &&
            !relus.bPresenceCoordonneesEtapes);
    regler(Commande::Parametres, [](QDialog *dialogue) {
        QVERIFY(controle<QRadioButton>(dialogue, u"optFond_1"_qs)->isChecked());
    });
}

void TestEtude::sansPigmora() {
    appelerPigmora("DllUnregisterServer");
    regler(Commande::Parametres, [](QDialog *dialogue) {
        QVERIFY(controle<QLabel>(dialogue, u"cbcArgument"_qs)->text().contains(u"introuvable"));
        definir(dialogue, u"udLignes"_qs, 20);
        confirmer(dialogue);
    });
    QCOMPARE(m_etude->modele().geometrie.nNbLignes, 20);
    QVERIFY(m_etude->modele().couleurs == CouleursEtude());
}

QTEST_MAIN(TestEtude)
#include "etude.moc"
