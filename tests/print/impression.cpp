#include "print/apercupage.h"
#include "print/impressionplan.h"
#include "print/impressiontableau.h"
#include "print/imprimante.h"
#include "study/arbre.h"
#include "support/dialogues.h"
#include "support/disqueplein.h"
#include "support/essaifenetre.h"
#include "support/imprimantes.h"
#include "support/reponses.h"
#include "templates/dlgmodeles.h"

#include <QtTest>
#include <QtWidgets>

namespace {

// What is darker than paper, in pixels.
QRect encre(const QImage &image) {
    QRect r;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            if (qGray(image.pixel(x, y)) < 200)
                r |= QRect(x, y, 1, 1);
        }
    }
    return r;
}

QString aujourdHui() {
    return QDate::currentDate().toString(u"dd/MM/yyyy");
}

} // namespace

class EssaiImpression : public EssaiFenetre {
    Q_OBJECT

    ServeurImpression m_serveur;
    std::unique_ptr<wndEtude> m_etude;

    // Opens the dialog and answers how it ended.
    int imprimer(const std::function<void(QDialog *)> &gestes) {
        int nResultat = -1;
        dansDialogue(u"dlgImprimer"_qs, [&](QDialog *dialogue) {
            gestes(dialogue);
            nResultat = dialogue->isVisible() ? -1 : dialogue->result();
        });
        m_etude->commandes().lancer(Commande::Imprimer);
        return nResultat;
    }

    // Presses these buttons, then "OK".
    Imprime imprimerAvec(const QStringList &boutons, int nOnglet = 0) {
        imprimer([&](QDialog *dialogue) {
            controle<QTabWidget>(dialogue, u"tabChoix"_qs)->setCurrentIndex(nOnglet);
            for (const QString &strBouton : boutons + QStringList{u"btnOk"_qs})
                presser(dialogue, strBouton);
        });
        return m_serveur.prendre();
    }

    static void choisirImprimante(QDialog *dialogue, const QString &strNom) {
        controle<QComboBox>(dialogue, u"cboImprimantes"_qs)->setCurrentText(strNom);
    }

    // Jobs come out in their order: the next one is this one.
    bool rienNEstSorti() { return imprimerAvec({}).pages().first().contains(u"plan 'Étapes'"); }

private Q_SLOTS:
    void init() {
        m_etude.reset();
        preparer({"Update ETUDE Set ID_MODELE=1"});
        QSettings(u"Drevian"_qs, u"Varek"_qs).clear();
        m_cadre->reglages() = INI_LireRegistration();
        m_serveur.demarrer({u"Bureau"_qs, u"Atelier"_qs, u"Refus"_qs});
        m_etude = ouvrir();
        // One step in each corner of 10 columns and 8 rows; two of them in the tree.
        m_etude->etude().changerAEcran([](ModeleEtude &m) {
            m.strLibelleEtude = u"Porte/cave & co"_qs;
            m.tabActeurs[1] = {7, u"Gardien"_qs};
            for (const auto &[nColonne, nLigne] : {Case{1, 1}, {10, 1}, {1, 8}, {10, 8}}) {
                tEtape etape;
                placerEtape(m.geometrie, etape, nColonne, nLigne);
                etape.strLibelle = u"Fait"_qs + etape.strCoordonnees;
                m.tabEtapes.ajouter(etape);
            }
            ajouterFils(m, ajouterFils(m, ModeleEtude::nRacine, u"Effraction"_qs), u"Voisin"_qs);
            ajouterFils(m, ModeleEtude::nRacine, u"Fuite\r\nà pied"_qs);
        });
    }
    void cleanupTestCase() { m_etude.reset(); }

    void vueEnsemble() {
        const Imprime etapes = imprimerAvec({});
        QCOMPARE(etapes.imprimante(), u"Bureau"_qs);
        QCOMPARE(etapes.titre(), u"Etude - Porte/cave & co (Espace 1)"_qs);
        QCOMPARE(etapes.pages(),
                 QStringList{aujourdHui() +
                             u" Vue d'ensemble du plan 'Étapes' Porte/cave & co [Affaire.mdb] "
                             u"Acteur Gardien FaitA1 FaitJ1 FaitA8 FaitJ8"_qs});

        imprimer([](QDialog *dialogue) {
            controle<QTabWidget>(dialogue, u"tabChoix"_qs)->setCurrentIndex(1);
            controle<QComboBox>(dialogue, u"cboElements"_qs)->setCurrentIndex(1);
            controle<QLineEdit>(dialogue, u"ediTitre"_qs)->setText(u"  Annexe  "_qs);
            for (const auto *strBouton : {u"optTitre_1", u"chkDate", u"chkEtude", u"btnOk"})
                presser(dialogue, QString::fromUtf16(strBouton));
        });
        const Imprime branche = m_serveur.prendre();
        QCOMPARE(branche.titre(), u"Etude - Porte/cave & co (Espace 2, 1)"_qs);
        QCOMPARE(branche.pages(), QStringList{u"Annexe Effraction Voisin"_qs});
        // The options are remembered, the branch isn't.
        QCOMPARE(imprimerAvec({}, 1).pages(),
                 QStringList{u"Annexe Effraction Voisin Fuite à pied"_qs});
    }

    void mosaique() {
        const Imprime imprime = imprimerAvec({u"tobOrientation_Paysage"_qs, u"optEtapes_1"_qs});
        QCOMPARE(imprime.titre(), u"Etude - Porte/cave & co (Espace 1, mosaïque)"_qs);
        QCOMPARE(imprime.pages(), (QStringList{u"FaitA1 FaitA8"_qs, {}, u"FaitJ1 FaitJ8"_qs}));
        const QImage page = imprime.image(1, 254);
        QVERIFY(page.width() > page.height());
        // In tenths of a millimetre: the margin and half a column, then a box.
        QVERIFY(std::abs(encre(page).left() - (64 + 300)) <= 2);
        QVERIFY(std::abs(encre(page).width() - 400) <= 2);
        QCOMPARE(SYS_LireLongRegistration(reglage::Orientation), 2);
    }

    void seuleLaMosaiqueEviteLeVerso() {
        QVERIFY(!imprimerAvec({u"optEtapes_1"_qs}).estRectoVerso());
        QVERIFY(imprimerAvec({u"tobSelection_Tous"_qs}, 2).estRectoVerso());
    }

    void laPageChoisieEstCelleDeLApercu() {
        const auto tirer = [](QDialog *dialogue) {
            presser(dialogue, u"btnChoixMosaiqueEtapes"_qs);
            QCoreApplication::processEvents();
            auto *apercu = controle<ApercuPage>(dialogue, u"picEtapes"_qs);
            const QPoint fin(apercu->width() - 40, apercu->height() / 2);
            QTest::mousePress(apercu, Qt::LeftButton, {}, {30, 10});
            QTest::mouseMove(apercu, fin - QPoint(60, 0));
            QTest::mouseRelease(apercu, Qt::LeftButton, {}, fin - QPoint(60, 0));
            return apercu;
        };
        imprimer([&](QDialog *dialogue) {
            ApercuPage *apercu = tirer(dialogue);
            const QRectF page = apercu->page();
            choisirImprimante(dialogue, u"Atelier"_qs);
            QCOMPARE(apercu->page().topLeft(), QPointF());
            QVERIFY(apercu->page().width() > 1.4 * page.width());
            tirer(dialogue);
            confirmer(dialogue);
        });
        const Imprime imprime = m_serveur.prendre();
        QCOMPARE(imprime.pages(), QStringList{u"FaitJ8"_qs});
        QCOMPARE(imprime.image(1, 72).size(), QSize(842, 1191));
    }

    void lesProprietesValentPourLesEtats() {
        const auto regler = [](QDialog *dialogue, const QString &strPapierAvant,
                               const QString &strPapier) {
            dansDialogue({}, [=](QDialog *proprietes) {
                auto *papiers = controle<QComboBox>(proprietes, u"pageSizeCombo"_qs);
                QCOMPARE(papiers->currentText(), strPapierAvant);
                papiers->setCurrentText(strPapier);
                for (auto *marge :
                     proprietes->findChildren<QDoubleSpinBox *>(QRegularExpression(u"Margin"_qs)))
                    marge->setValue(0);
                presser(proprietes, u"landscape"_qs);
                proprietes->accept();
            });
            presser(dialogue, u"btnProprietes"_qs);
        };
        const Reponses reponses;
        imprimer([&](QDialog *dialogue) {
            regler(dialogue, u"A4"_qs, u"A3"_qs);
            regler(dialogue, u"A3"_qs, u"A5"_qs);
            QCOMPARE(controle<QLabel>(dialogue, u"staOrientation"_qs)->text(),
                     u"Orientation : Paysage"_qs);
        });
        const QImage page = imprimerAvec({u"tobSelection_Tous"_qs}, 2).image(1, 72);
        QCOMPARE(reponses.textes,
                 QStringList{u"Cette imprimante ne prend pas le papier \"A5\"."_qs});
        QCOMPARE(page.size(), QSize(1191, 842));
        QVERIFY(std::abs(encre(page).left() - 19) <= 1); // the printer's own margin
        QCOMPARE(SYS_LireLongRegistration(reglage::Orientation), 1);
    }

    // Margins that suit the one orientation may leave nothing of the other.
    void uneOrientationSansPlaceEstRefusee() {
        const Reponses reponses;
        imprimer([&](QDialog *dialogue) {
            presser(dialogue, u"tobOrientation_Paysage"_qs);
            dansDialogue({}, [](QDialog *proprietes) {
                for (const QString &strMarge : {u"leftMargin"_qs, u"rightMargin"_qs})
                    controle<QDoubleSpinBox>(proprietes, strMarge)->setValue(110);
                proprietes->accept();
            });
            presser(dialogue, u"btnProprietes"_qs);
            QCOMPARE(reponses.textes, QStringList());
            presser(dialogue, u"tobOrientation_Portrait"_qs);
            QVERIFY(controle<QToolButton>(dialogue, u"tobOrientation_Paysage"_qs)->isChecked());
            confirmer(dialogue);
        });
        QCOMPARE(reponses.textes,
                 QStringList{u"Ces marges ne laissent pas de place sur la page."_qs});
        const QImage page = m_serveur.prendre().image(1, 254);
        QVERIFY(page.width() > page.height());
        QVERIFY(std::abs(encre(page).left() - 1100) <= 50);
        QCOMPARE(SYS_LireLongRegistration(reglage::Orientation), 2);
    }

    void unEtatParArticle() {
        imprimer([](QDialog *dialogue) {
            controle<QTabWidget>(dialogue, u"tabChoix"_qs)->setCurrentIndex(2);
            QVERIFY(!okPossible(dialogue));
            const QString strFuite = u"2 - Fuite à pied"_qs;
            QCOMPARE(controle<QListWidget>(dialogue, u"lisElements"_qs)->item(1)->text(), strFuite);
            QCOMPARE(controle<QComboBox>(dialogue, u"cboElements"_qs)->itemText(3).trimmed(),
                     strFuite);
        });
        QCOMPARE(imprimerAvec({u"tobSelection_Tous"_qs}, 2).titre(),
                 u"01 - Enquête - Porte/cave & co"_qs);
        const Imprime premier = imprimerAvec({u"tobSelection_Tous"_qs, u"chkSelectionTitre"_qs}, 2);
        QCOMPARE(premier.titre(), u"01 - Enquête (1 sur 2) - Porte/cave & co - 1 - Effraction"_qs);
        QCOMPARE(premier.pages(),
                 QStringList{aujourdHui() +
                             u" 01 - Enquête 1 - Effraction Porte/cave & co [Affaire.mdb] "
                             u"Hypothèse Argument Contre-argument 1.1 - Voisin"_qs});
        QVERIFY(m_serveur.prendre().pages().first().contains(u"2 - Fuite"));

        imprimer([](QDialog *dialogue) {
            controle<QTabWidget>(dialogue, u"tabChoix"_qs)->setCurrentIndex(2);
            auto *cboEtats = controle<QComboBox>(dialogue, u"cboEtats"_qs);
            cboEtats->setCurrentIndex(cboEtats->findText(u"42"_qs, Qt::MatchStartsWith));
            presser(dialogue, u"tobSelection_Tous"_qs);
            confirmer(dialogue);
        });
        m_serveur.prendre();
        QCOMPARE(m_serveur.prendre().titre(),
                 u"42 - Commenta…ne hypothèse (2 sur 2) - Porte/cave & co - 2 - Fuite à pied"_qs);
    }

    void lesRangeesRestentEntieres() {
        Tableau tableau = nouveauTableau({u"Gauche"_qs, u"Droite"_qs});
        QStringList longue;
        for (int i = 0; i < 200; ++i)
            longue += u"L%1."_qs.arg(i);
        for (int i = 0; i < 60; ++i)
            TAB_Ecrire(tableau, 0, i, u"D%1.\nmilieu\nmilieu\nF%1."_qs.arg(i));
        TAB_Ecrire(tableau, 1, 60, longue.join(u'\n'));
        Imprimante imprimante(QPageLayout::Portrait);
        imprimerTableau(imprimante, u"deux\nlignes "_qs + QString(200, u'é'),
                        {.lignes = {u"Titre"_qs}}, tableau);

        const Imprime imprime = m_serveur.prendre();
        QCOMPARE(imprime.titre(), u"deux lignes "_qs + QString(121, u'é'));
        const QStringList pages = imprime.pages();
        for (const QString &strPage : pages) {
            QVERIFY(strPage.startsWith(u"Titre Gauche Droite "));
            QCOMPARE(strPage.count(QRegularExpression(u"D\\d"_qs)), strPage.count(u'F'));
        }
        QCOMPARE(pages.join(u' ').count(u'F'), 60);
        for (const QString &strLigne : longue)
            QCOMPARE(pages.join(u' ').count(strLigne), 1);
    }

    void lesModelesSImprimentAvantDEtreEnregistres() {
        dlgModeles dialogue(*m_cadre->baseModeles, nullptr);
        presser(&dialogue, u"tobOutils_Creer"_qs);
        presser(&dialogue, u"tobOutils_Imprimer"_qs);
        const QStringList pages = m_serveur.prendre().pages();
        QVERIFY(pages.first().startsWith(
            aujourdHui() + u" Liste des modèles et des items Modèle Item Item instancié"_qs));
        QCOMPARE(pages.join(u' ').count(u"Enquête"_qs), 1);
        QCOMPARE(pages.join(u' ').count(u"Nouveau modèle"_qs), 1);
    }

    void laToucheTabFaitLeTour() {
        QStringList noms;
        imprimer([&](QDialog *dialogue) {
            QVERIFY(QTest::qWaitForWindowActive(dialogue));
            for (int i = 0; i < 11; ++i) {
                noms += dialogue->focusWidget()->objectName();
                QTest::keyClick(dialogue->focusWidget(), Qt::Key_Tab);
            }
        });
        QCOMPARE(
            noms.join(u' '),
            u"cboImprimantes btnProprietes tobOrientation_Portrait tobOrientation_Paysage "
            u"optEtapes_0 "
            u"udEtapes optChoixMosaiqueEtapes_0 btnChoixMosaiqueEtapes btnOk btnAnnuler cboImprimantes"_qs);
    }

    // Some of the pages begin with a drop-down list, which takes every key for a search.
    void ctrlTabParcourtLesOnglets() {
        QStringList noms;
        imprimer([&](QDialog *dialogue) {
            QVERIFY(QTest::qWaitForWindowActive(dialogue));
            const auto taper = [&](int nFois, Qt::Key touche, Qt::KeyboardModifiers maj = {}) {
                for (int i = 0; i < nFois; ++i) {
                    QTest::keyClick(dialogue->focusWidget(), touche, Qt::ControlModifier | maj);
                    noms += dialogue->focusWidget()->objectName();
                }
            };
            taper(2, Qt::Key_Tab);
            controle(dialogue, u"udEtapes"_qs)->setFocus();
            taper(3, Qt::Key_Tab);
            taper(2, Qt::Key_Backtab, Qt::ShiftModifier);
        });
        QCOMPARE(noms.join(u' '), u"chkTitre cboImprimantes btnChoixMosaiqueHypotheses cboEtats "
                                  u"btnChoixMosaiqueEtapes cboEtats btnChoixMosaiqueHypotheses"_qs);
    }

    void lesOngletsSeVoientAvecUneGrandePolice() {
        const QFont police = QApplication::font();
        QApplication::setFont(QFont(police.family(), 3 * police.pointSize()));
        imprimer([](QDialog *dialogue) {
            const auto *barre = controle<QTabWidget>(dialogue, u"tabChoix"_qs)->tabBar();
            QVERIFY(barre->rect().contains(barre->tabRect(2)));
        });
        QApplication::setFont(police);
    }

    void annuler() {
        // At once, by the close box: nothing is printed.
        QCOMPARE(imprimer([](QDialog *dialogue) {
                     controle<QTabWidget>(dialogue, u"tabChoix"_qs)->setCurrentIndex(1);
                     QMetaObject::invokeMethod(dialogue, &QDialog::close, Qt::QueuedConnection);
                     confirmer(dialogue);
                 }),
                 QDialog::Rejected);
        QVERIFY(rienNEstSorti());

        Imprimante imprimante(QPageLayout::Portrait);
        int nNbPages = 0;
        ImpressionMosaique(imprimante, {m_etude->modele(), {}, Cadrage::Mosaique}, {},
                           QList<QRectF>(5, {0, 0, 600, 800}), [&] { return ++nNbPages == 2; });
        QCOMPARE(m_serveur.prendre().pages().size(), 2);

        // In the middle of a row too.
        Tableau tableau = nouveauTableau({u"Titre"_qs});
        TAB_Ecrire(tableau, 0, 0, u"ligne\n"_qs.repeated(500));
        nNbPages = 0;
        imprimerTableau(imprimante, {}, {}, tableau, [&] { return ++nNbPages == 2; });
        QCOMPARE(m_serveur.prendre().pages().size(), 2);
    }

    void unEchecEstDitEtLaisseLeDialogue() {
        Reponses reponses;
        QCOMPARE(imprimer([&](QDialog *dialogue) {
                     {
                         const PlaceLimitee place(100'000);
                         confirmer(dialogue);
                     }
                     choisirImprimante(dialogue, u"Refus"_qs);
                     confirmer(dialogue);
                     choisirImprimante(dialogue, u"Atelier"_qs);
                     m_serveur.demarrer({u"Bureau"_qs});
                     confirmer(dialogue);
                     choisirImprimante(dialogue, u"Refus"_qs); // gone before it is chosen
                     confirmer(dialogue);
                     QVERIFY(controle(dialogue, u"btnOk"_qs)->isVisible());
                 }),
                 -1);
        QCOMPARE(reponses.textes.size(), 4);
        QVERIFY(reponses.textes.at(0).contains(u"assez de place"));
        QVERIFY(reponses.textes.at(1).startsWith(u"L'impression sur \"Refus\" a échoué."));
        // The printer that is gone gives way to the default one.
        const Imprime imprime = imprimerAvec({}, 1);
        QCOMPARE(imprime.imprimante(), u"Bureau"_qs);
        QVERIFY(imprime.pages().first().contains(u"Fuite"));

        m_serveur.demarrer({});
        QVERIFY_THROWS_EXCEPTION(Erreur, m_etude->commandes().lancer(Commande::Imprimer));
    }
};

QTEST_MAIN(EssaiImpression)
#include "impression.moc"
