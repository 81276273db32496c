#include "export/exportplan.h"
#include "export/formatsimage.h"
#include "export/remplacement.h"
#include "plans/drawing/image.h"
#include "plans/drawing/surface_qt.h"
#include "study/arbre.h"
#include "support/disqueplein.h"
#include "support/plan.h"

#include <QtTest>

namespace {

constexpr ChoixPlan etapes{GenrePlan::Etapes};
constexpr ChoixPlan arbre{GenrePlan::Hypotheses};

// Three steps, a flow and an actor; one branch down to a counter-argument.
ModeleEtude etude() {
    Plan plan(u"A1>B2 C1"_qs);
    ModeleEtude &m = plan.modele;
    m.strLibelleEtude = u"Vol"_qs;
    m.tabEtapes.modifier(1).strLibelle = u"Cœur à 5 € → 𝄞"_qs;
    m.tabEtapes.modifier(2).strLibelle = QString(60, u'W');
    m.tabEtapes.modifier(3).strCommentaire = u"rouge"_qs;

    m.tabActeurs[1] = {7, u"Gardien"_qs};
    for (int pere = ModeleEtude::nRacine, i = 0; i < 4; ++i)
        pere = ajouterFils(m, pere, u"Niveau"_qs);
    CAL_CalculerTraces(m);
    return m;
}

ModeleEtude arbreHaut(int nNbEtapes) {
    ModeleEtude m;
    for (int i = 0; i < nNbEtapes; ++i)
        ajouterFils(m, ModeleEtude::nRacine);
    return m;
}

QByteArray lire(const QString &strChemin) {
    QFile fichier(strChemin);
    return fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
}

template <typename T> T champ(const QByteArray &octets, qsizetype position) {
    return qFromLittleEndian<T>(octets.sliced(position, sizeof(T)).constData());
}

// What is not ground.
QRect encre(const QImage &image) {
    QRect r;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            if (image.pixel(x, y) != qRgb(255, 255, 255))
                r |= QRect(x, y, 1, 1);
        }
    }
    return r;
}

// As a PostScript interpreter decodes it.
QImage lireEPS(const QByteArray &eps) {
    const auto parties =
        QRegularExpression(u"BoundingBox: 0 0 (\\d+) (\\d+).*255 <(.*?)>.*exec(.*?)>"_qs,
                           QRegularExpression::DotMatchesEverythingOption)
            .match(QString::fromLatin1(eps));
    const QByteArray palette = QByteArray::fromHex(parties.captured(3).toLatin1());
    const QByteArray plages = QByteArray::fromHex(parties.captured(4).toLatin1());
    QByteArray entrees;
    for (qsizetype i = 0; uchar(plages.at(i)) != 128;) {
        const int n = uchar(plages.at(i));
        entrees += n < 128 ? plages.sliced(i + 1, n + 1) : QByteArray(257 - n, plages.at(i + 1));
        i += n < 128 ? n + 2 : 2;
    }
    QImage image(parties.captured(1).toInt(), parties.captured(2).toInt(), QImage::Format_RGB32);
    if (entrees.size() != image.width() * image.height())
        return {};
    for (int i = 0; i < entrees.size(); ++i) {
        const QByteArray c = palette.sliced(3 * uchar(entrees[i]), 3);
        image.setPixel(i % image.width(), i / image.width(), qRgb(c[0], c[1], c[2]));
    }
    return image;
}

} // namespace

class EssaiImages : public QObject {
    Q_OBJECT

    std::unique_ptr<QTemporaryDir> m_dossier;

    QString exporter(const QString &strNom, const ModeleEtude &modele = etude(),
                     ChoixPlan choix = etapes, bool bAnnule = false) {
        const QString strChemin = m_dossier->filePath(strNom);
        const bool bEcrit = exporterPlan(modele, choix, {}, strChemin, [=] { return bAnnule; });
        return bEcrit ? strChemin : QString();
    }

    QStringList fichiers() const {
        return QDir(m_dossier->path())
            .entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    }

private Q_SLOTS:
    void init() { m_dossier = std::make_unique<QTemporaryDir>(); }

    void etendues() {
        const ModeleEtude vide, m = etude();
        QCOMPARE(PlanEntier(vide, etapes, Cadrage::Image).taille(), QSize(300, 121));
        QCOMPARE(PlanEntier(m, etapes, Cadrage::Image).taille(), QSize(660, 186));
        QCOMPARE(PlanEntier(m, etapes, Cadrage::AvecActeurs).taille(), QSize(805, 186));
        QCOMPARE(PlanEntier(m, etapes, Cadrage::Mosaique).taille(), QSize(660, 174));
        QCOMPARE(PlanEntier(vide, arbre, Cadrage::Image).taille(), QSize(240, 88));
        QCOMPARE(PlanEntier(m, arbre, Cadrage::Image).taille(), QSize(684, 88));
        QCOMPARE(PlanEntier(m, {GenrePlan::Hypotheses, 5}, Cadrage::Image).taille(),
                 QSize(360, 88));
    }

    void rienNEstCoupe_data() {
        QTest::addColumn<int>("nLargeur");
        QTest::addColumn<int>("nNbLignes");
        QTest::newRow("narrow and flat") << 40 << 1;
        QTest::newRow("usual") << 120 << 3;
        QTest::newRow("tall") << 90 << 12;
    }
    void rienNEstCoupe() {
        QFETCH(int, nLargeur);
        QFETCH(int, nNbLignes);
        ModeleEtude m = etude();
        m.geometrie.nLargeurElement = nLargeur;
        m.geometrie.nNbLignesElement = nNbLignes;
        m.geometrie.calculer(14);
        for (int i = 1; i <= 3; ++i) {
            tEtape &etape = m.tabEtapes.modifier(i);
            placerEtape(m.geometrie, etape, etape.nColonne, etape.nLigne);
        }
        // The flow runs below the last row.
        const GeometrieEtude &g = m.geometrie;
        poserTraces(
            m, {Plan::lireTrace(1, u"%1,0 %2,0 %2,%3 %4,%3 %4,%5 %6,%5"_qs.arg(g.nLargeurElement)
                                       .arg(g.nLargeurElement + 4)
                                       .arg(2 * g.nHauteurLigne - g.nEntreEtapesY)
                                       .arg(g.nLargeurColonne - 4)
                                       .arg(g.nHauteurLigne)
                                       .arg(g.nLargeurColonne))});
        CAL_CalculerTraces(m);
        m.tabElements.modifier(5).strCoordonnees = u"1.1"_qs;
        const OptionsDessin options{.sortie = Sortie::Exportation,
                                    .bPresenceCoordonneesEtapes = true,
                                    .bPresenceCoordonneesElements = true};
        for (const ChoixPlan choix : {etapes, arbre, ChoixPlan{GenrePlan::Hypotheses, 2},
                                      ChoixPlan{GenrePlan::Hypotheses, 4}}) {
            const QImage image = dessinerImage({m, choix, Cadrage::Image}, options);
            QVERIFY(image.rect().contains(encre(image), true));
            if (choix.genre == GenrePlan::Hypotheses)
                QCOMPARE(encre(image).left(), nLargeur / 2);
        }
    }

    void lesImagesMontrentLePlan() {
        const QImage png(exporter(u"plan.PNG"_qs));
        QCOMPARE(png.size(), QSize(660, 186));
        QCOMPARE(encre(png).topLeft(), QPoint(90, 32));
        QCOMPARE(png.pixel(568, 34), qRgb(255, 0, 0));
        QVERIFY(!png.hasAlphaChannel());
        QCOMPARE(QImage(exporter(u"plan.bmp"_qs)), png);
        QCOMPARE(champ<quint16>(lire(m_dossier->filePath(u"plan.bmp"_qs)), 28), 24);
        const QImage eps = lireEPS(lire(exporter(u"plan.eps"_qs)));
        QCOMPARE(encre(eps), encre(png));
        QCOMPARE(eps.pixel(568, 34), qRgb(255, 0, 0));
    }

    void leGifEstTransparentSansFrange() {
        const QImage gif(exporter(u"plan.gif"_qs));
        QSet<QRgb> couleurs;
        for (int y = 0; y < gif.height(); ++y) {
            for (int x = 0; x < gif.width(); ++x)
                couleurs += qAlpha(gif.pixel(x, y)) ? gif.pixel(x, y) : 0;
        }
        QCOMPARE(couleurs, (QSet<QRgb>{0, qRgb(0, 0, 0), qRgb(255, 255, 255), qRgb(255, 0, 0)}));
        QCOMPARE(qAlpha(gif.pixel(0, 0)), 0);
        QCOMPARE(lire(m_dossier->filePath(u"plan.gif"_qs)).sliced(13 + 3 * 255, 3), "\xD6\xCE\xBD");
    }

    void lesCouleursRaresPrennentLaPlusProche() {
        // Runs of every length, a line without any, and one pixel beside the key.
        QImage image(300, 301, QImage::Format_RGB32);
        for (int y = 0; y < 301; ++y) {
            for (int x = 0; x < 300; ++x)
                image.setPixel(x, y, x < y ? qRgb(200, 200, 200) : qRgb(x % 254, 0, 0));
        }
        QImage tachee = image;
        tachee.setPixel(0, 300, qRgb(0xD6, 0xCE, 0xBE));
        QCOMPARE(lireEPS(coderEPS(tachee)), image);
        QCOMPARE(QImage::fromData(coderGIF(tachee)).convertToFormat(QImage::Format_RGB32), image);
    }

    void emf() {
        ModeleEtude m = etude();
        tFluxH &flux = m.tabFluxH.modifier(1);
        flux.strLibelle = u"Appel"_qs;
        flux.nLargeurLibelle = 9; // measured narrower than it is written
        flux.nHauteurLibelle = 14;
        const QByteArray emf = lire(exporter(u"plan.emf"_qs, m));
        const auto texte = [&](qsizetype position, int n) {
            return QString::fromUtf16(
                reinterpret_cast<const char16_t *>(emf.constData() + position), n);
        };
        QCOMPARE(champ<int>(emf, 32), 21399);
        QCOMPARE(champ<int>(emf, 36), 5021);
        QCOMPARE(champ<int>(emf, 48), emf.size());
        QCOMPARE(texte(champ<int>(emf, 64), champ<int>(emf, 60)), u"Application Q7300\0Vol\0\0"_qs);

        QList<int> types;
        QStringList textes;
        qsizetype p = 0;
        for (; p < emf.size(); p += champ<int>(emf, p + 4)) {
            QCOMPARE(p % 4, 0);
            types += champ<int>(emf, p);
            if (types.last() != 84)
                continue;
            const int n = champ<int>(emf, p + 44);
            textes += texte(p + champ<int>(emf, p + 48), n);
            QCOMPARE(champ<int>(emf, p + 72) + 4 * n, champ<int>(emf, p + 4));
        }
        QCOMPARE(p, emf.size());
        QCOMPARE(types.last(), 14);
        QCOMPARE(champ<int>(emf, 52), types.size());
        QCOMPARE(champ<quint16>(emf, 56), 1 + types.count(38) + types.count(39) + types.count(82));
        QVERIFY(textes.contains(u"Cœur à 5 € → 𝄞"_qs) && textes.contains(u"Gardien"_qs));
        // Only the label that leaves its frame is cut off.
        QCOMPARE((QList{types.count(33), types.count(30), types.count(34)}),
                 (QList<qsizetype>{1, 1, 1}));
    }

    void wmf() {
        const QByteArray wmf = lire(exporter(u"plan.wmf"_qs));
        QCOMPARE(champ<qint16>(wmf, 10), 10749);
        QCOMPARE(champ<qint16>(wmf, 12), 2561);
        quint16 controle = 0;
        for (int i = 0; i < 22; i += 2)
            controle ^= champ<quint16>(wmf, i);
        QCOMPARE(controle, 0);
        QCOMPARE(22 + 2 * champ<int>(wmf, 28), wmf.size());

        QByteArrayList textes;
        QList<QPoint> extremites; // of the straight lines
        int nMotsMax = 0;
        qsizetype p = 40;
        for (; champ<quint16>(wmf, p + 4) != 0; p += 2 * champ<int>(wmf, p)) {
            nMotsMax = std::max(nMotsMax, champ<int>(wmf, p));
            if (champ<quint16>(wmf, p + 4) == 0xA32)
                textes += wmf.sliced(p + 14, champ<qint16>(wmf, p + 10));
            else if (champ<quint16>(wmf, p + 4) == 0x214 || champ<quint16>(wmf, p + 4) == 0x213)
                extremites += {champ<qint16>(wmf, p + 8), champ<qint16>(wmf, p + 6)};
        }
        QCOMPARE(p + 6, wmf.size());
        QCOMPARE(champ<int>(wmf, 34), nMotsMax);
        QVERIFY(textes.contains("C\x9Cur \xE0 5 \x80 ? ?"));
        QCOMPARE(extremites, (QList<QPoint>{{2328, 104}, {2328, 2680}}));

        const QByteArray haut = lire(exporter(u"haut.wmf"_qs, arbreHaut(100), arbre));
        QCOMPARE(champ<qint16>(haut, 12), 30100);
        QCOMPARE(champ<qint16>(haut, 10), 100 + qRound(30000.0 * 240 / 5830));
    }

    void limitesDesFormats() {
        const ModeleEtude haut = arbreHaut(600), tropHaut = arbreHaut(1200);
        const QImage image = dessinerImage({haut, arbre, Cadrage::Image}, {});
        for (int i = 0; i < 600; ++i)
            QCOMPARE(image.copy(0, i * 58 + 15, 240, 58), image.copy(0, 15, 240, 58));
        QVERIFY_THROWS_EXCEPTION(Erreur, exporter(u"plan.wmf"_qs, haut, arbre));
        QVERIFY_THROWS_EXCEPTION(Erreur, exporter(u"plan.gif"_qs, tropHaut, arbre));
        exporter(u"plan.emf"_qs, tropHaut, arbre);
        QCOMPARE(fichiers(), QStringList{u"plan.emf"_qs});
    }

    void lAncienFichierResteJusquAuBout() {
        const QString strChemin = exporter(u"plan.bmp"_qs, {});
        const QByteArray ancien = lire(strChemin);
        QVERIFY(exporter(u"plan.bmp"_qs, etude(), etapes, true).isEmpty());
        {
            // As on a full disk; so little would wait in a buffer.
            const PlaceLimitee place(10);
            QVERIFY_THROWS_EXCEPTION(Erreur, Remplacement(strChemin).ecrire(QByteArray(100, 'x')));
        }
        QVERIFY_THROWS_EXCEPTION(Erreur, exporter(u"absent/plan.bmp"_qs));
        QCOMPARE(lire(strChemin), ancien);
        QCOMPARE(fichiers(), QStringList{u"plan.bmp"_qs});

        QFile::setPermissions(strChemin, QFile::ReadOwner | QFile::WriteOwner);
        QFile::link(strChemin, m_dossier->filePath(u"lien.bmp"_qs));
        QVERIFY(QFileInfo(exporter(u"lien.bmp"_qs)).isSymLink());
        QCOMPARE(QImage(strChemin).width(), 660);
        QVERIFY(!QFile::permissions(strChemin).testFlag(QFile::ReadOther));
    }
};

QTEST_MAIN(EssaiImages)
#include "images.moc"
