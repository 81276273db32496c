#include "support/pigmora.h"

#include "support/bac.h"
#include "support/dialogues.h"

#include <QtTest>
#include <QtWidgets>

using namespace pigmora;

// A program that embeds the control, and knows it by the shared header alone.
class TestPigmora : public QObject, Hote, SacProprietes {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void cleanup();
    void bibliotheque();
    void propriete();
    void persistance();
    void appui();
    void choisir();
    void marque_data();
    void marque();
    void autre();
    void place();
    void cacheSousLaPalette();
    void detruitSousLaPalette();

private:
    bool estEnModeUtilisateur() const override { return m_bModeUtilisateur; }
    void proprieteChangee(const QString &strNom) override { m_changees.append(strNom); }
    QVariant lire(const QString &strNom) const override { return m_sac.value(strNom.toLower()); }
    void ecrire(const QString &strNom, const QVariant &valeur) override {
        m_sac.insert(strNom.toLower(), valeur);
    }

    uint couleur() const { return m_controle->property("Couleur").toUInt(); }
    // Clicks the control, and waits for what the gestures in its palette bring about.
    void derouler(const std::function<void(QDialog *)> &gestes) {
        dansDialogue(u"dlgCouleurs"_qs, gestes);
        QTest::mouseClick(m_controle, Qt::LeftButton);
        QCoreApplication::processEvents();
    }

    Bac m_bac;
    std::unique_ptr<QWidget> m_fenetre;
    QWidget *m_controle = nullptr;
    std::unique_ptr<QSignalSpy> m_changements;
    bool m_bModeUtilisateur = true;
    QStringList m_changees;
    QVariantMap m_sac;
};

void TestPigmora::init() {
    QCOMPARE(appelerPigmora("DllRegisterServer"), Resultat::Oui);
    m_fenetre = std::make_unique<QWidget>();
    m_fenetre->setGeometry(300, 100, 200, 100);
    m_controle = creer(m_fenetre.get(), this);
    QVERIFY(m_controle);
    m_changements = std::make_unique<QSignalSpy>(m_controle, SIGNAL(Change()));
    m_fenetre->show();
}

void TestPigmora::cleanup() {
    m_fenetre.reset();
    m_bModeUtilisateur = true;
    m_changees.clear();
}

void TestPigmora::bibliotheque() {
    auto *obtenir = reinterpret_cast<DllGetClassObject_t *>(QLibrary::resolve(
        Registre().value(Registre::strCleChemin).toString(), "DllGetClassObject"));
    const Fabrique *fabrique = nullptr;
    QCOMPARE(obtenir(strIdClasse, &fabrique), Resultat::Oui);
    QCOMPARE(obtenir("pigmora.Autre", &fabrique), Resultat::ClasseInconnue);
    QVERIFY(!fabrique);

    QCOMPARE(appelerPigmora("DllCanUnloadNow"), Resultat::Non);
    m_fenetre.reset();
    QCOMPARE(appelerPigmora("DllCanUnloadNow"), Resultat::Oui);
    QCOMPARE(appelerPigmora("DllUnregisterServer"), Resultat::Oui);
    QVERIFY(!creer());
}

void TestPigmora::propriete() {
    QCOMPARE(couleur(), 0xFFFFFFu);
    m_controle->setProperty("Couleur", 0xFFFFFF);
    m_controle->setProperty("Couleur", 0x0000FF);
    QCOMPARE(m_changements->size(), 2);
    QCOMPARE(m_changees, QStringList(2, u"Couleur"_qs));
    QCOMPARE(m_controle->grab().toImage().pixelColor(12, 12), QColor(Qt::red));

    m_controle->setPalette(QPalette(QColor(0x10, 0x20, 0x30)));
    m_controle->setProperty("Couleur", 0x8000000F);
    QCOMPARE(couleur(), 0x302010u);
    m_bModeUtilisateur = false;
    QCOMPARE(couleur(), 0x8000000Fu);

    m_controle->resize(10, 80);
    QCOMPARE(m_controle->size(), QSize(40, 24));
}

void TestPigmora::persistance() {
    auto *persistant = qobject_cast<Persistant *>(m_controle);
    QVERIFY(persistant);
    m_controle->setProperty("Couleur", 0x8000000F);
    persistant->ecrireProprietes(*this);
    m_controle->setProperty("Couleur", 0xFFFFFF);
    m_changements->clear();
    persistant->lireProprietes(*this);
    m_bModeUtilisateur = false;
    QCOMPARE(couleur(), 0x8000000Fu);
    QVERIFY(m_changements->isEmpty());

    m_controle->setProperty("Couleur", 0xFFFFFF);
    persistant->ecrireProprietes(*this);
    QVERIFY(!lire(u"Couleur"_qs).isValid());
    m_controle->setProperty("Couleur", 0);
    persistant->lireProprietes(*this);
    QCOMPARE(couleur(), 0xFFFFFFu);
}

// Released outside, it opens nothing: a palette would never be closed.
void TestPigmora::appui() {
    const auto estEnfonce = [this] {
        return m_controle->grab().toImage().pixelColor(0, 12) == Qt::black;
    };
    const QPoint dedans(82, 12), dehors(82, 40);
    QTest::mousePress(m_controle, Qt::RightButton, {}, dedans);
    QVERIFY(estEnfonce());
    for (const QPoint point : {dehors, dedans, dehors}) {
        QTest::mouseMove(m_controle, point);
        QCOMPARE(estEnfonce(), point == dedans);
    }
    QTest::mouseRelease(m_controle, Qt::RightButton, {}, dehors);
    QVERIFY(!estEnfonce());
}

void TestPigmora::choisir() {
    derouler([](QDialog *palette) {
        QTest::mouseClick(palette, Qt::LeftButton, {}, {26, 26}); // between the boxes
        QVERIFY(palette->isVisible());
        QTest::mousePress(palette, Qt::LeftButton, {}, {8 + 5 * 20 + 3, 8 + 20 + 3});
    });
    QCOMPARE(couleur(), 0x0000FFu);
    QCOMPARE(m_changements->size(), 1);
    QVERIFY(m_changees.isEmpty());

    derouler([](QDialog *palette) {
        const QPoint noir = controle(palette, u"picCouleur_74"_qs)->pos();
        QTest::mouseMove(palette->windowHandle(), noir);
        QCOMPARE(controle(palette, u"picCadreCouleurActive"_qs)->pos(), noir);
        QTest::keyClick(palette, Qt::Key_Escape);
        QVERIFY(!palette->isVisible());
    });
    QCOMPARE(couleur(), 0x0000FFu);
    QCOMPARE(m_changements->size(), 1);
}

void TestPigmora::marque_data() {
    QTest::addColumn<uint>("lCouleur");
    QTest::addColumn<QString>("strBoite");
    QTest::newRow("once") << 0x00A5FFu << u"picCouleur_20"_qs;
    QTest::newRow("twice") << 0xC1B6FFu << u"picCouleur_56"_qs;
    QTest::newRow("in no box") << 0x123456u << u"picCouleurAutre"_qs;
    QTest::newRow("of the system") << 0x8000000Fu << u"picCouleurAutre"_qs;
}

// The colour is marked, and can be chosen again.
void TestPigmora::marque() {
    QFETCH(uint, lCouleur);
    m_bModeUtilisateur = false;
    m_controle->setProperty("Couleur", lCouleur);
    derouler([](QDialog *palette) {
        QFETCH(QString, strBoite);
        const QRect marque = controle(palette, u"picCadreCouleurActive"_qs)->geometry();
        QCOMPARE(marque, controle(palette, strBoite)->geometry());
        QTest::mousePress(palette, Qt::LeftButton, {}, marque.center());
    });
    QCOMPARE(couleur(), lCouleur);
    QCOMPARE(m_changements->size(), 2);
}

void TestPigmora::autre() {
    for (const QDialog::DialogCode issue : {QDialog::Rejected, QDialog::Accepted}) {
        derouler([](QDialog *palette) { QTest::keyClick(palette->focusWidget(), Qt::Key_Return); });
        auto *dialogue = qobject_cast<QColorDialog *>(QApplication::activeModalWidget());
        QVERIFY(dialogue);
        QCOMPARE(dialogue->currentColor(), QColor(Qt::white));
        dialogue->setCurrentColor(QColor(1, 2, 3));
        issue == QDialog::Accepted ? dialogue->accept() : dialogue->reject();
    }
    QCOMPARE(couleur(), 0x030201u);
    QCOMPARE(m_changements->size(), 1);
}

void TestPigmora::place() {
    QRect place;
    const auto mesurer = [&] {
        derouler([&](QDialog *palette) { place = palette->geometry(); });
        return QRect(m_controle->mapToGlobal(QPoint()), m_controle->size());
    };
    QRect liste = mesurer();
    QCOMPARE(place.topRight(), liste.bottomRight() + QPoint(0, 1));

    const QRect ecran = m_fenetre->screen()->geometry();
    m_fenetre->setGeometry(ecran.left() + 10, ecran.bottom() - 120, 200, 100);
    liste = mesurer();
    QCOMPARE(place.bottomLeft(), QPoint(ecran.left(), liste.top() - 1));
}

void TestPigmora::cacheSousLaPalette() {
    derouler([this](QDialog *palette) {
        m_controle->hide();
        QVERIFY(!palette->isVisible());
    });
    m_controle->show();
    derouler([](QDialog *palette) { presser(palette, u"btnAutre"_qs); });
    QVERIFY(QApplication::activeModalWidget());
    m_fenetre->hide();
    QVERIFY(!QApplication::activeModalWidget());
}

void TestPigmora::detruitSousLaPalette() {
    dansDialogue(u"dlgCouleurs"_qs, [this](QDialog *) { delete m_controle; });
    QMetaObject::invokeMethod(m_controle, "AccepterControle");
    QVERIFY(!QApplication::activePopupWidget());
    QCOMPARE(appelerPigmora("DllCanUnloadNow"), Resultat::Oui);
}

QTEST_MAIN(TestPigmora)
#include "pigmora.moc"
