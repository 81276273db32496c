#include "frame/ecart.h"
#include "frame/enqueteur.h"
#include "proofs/disposition.h"
#include "support/imprimantes.h"
#include "support/pigmora.h"

using namespace gestes;

namespace {

constexpr QRgb vertValide = 0xFF95FF95, rougeNonValide = 0xFFFF8080;

// The title of the dialog that is open.
Geste voirTitre(const QString &strTitre) {
    return [=](Enqueteur &e) { QCOMPARE(e.dessus()->windowTitle(), strTitre); };
}

Geste voirStatut(const QString &strMessage) {
    return
        [=](Enqueteur &e) { QCOMPARE(e.controle<QLabel>("stbBarre_Message").text(), strMessage); };
}

// Its rows, with "|" between the cells that hold something.
Geste voirGrille(const QString &strGrille, const QStringList &attendues) {
    return [=](Enqueteur &e) {
        const QAbstractItemModel *modele = e.controle<QTableView>(strGrille).model();
        QStringList rangees;
        for (int r = 0; r < modele->rowCount(); ++r) {
            QStringList cellules;
            for (int c = 0; c < modele->columnCount(); ++c)
                cellules += modele->index(r, c).data().toString();
            cellules.removeAll(QString());
            rangees += cellules.join('|');
        }
        QCOMPARE(rangees, attendues);
    };
}

// On the screen, in a corner of the box that no text reaches.
Geste voirCouleur(const Lieu &boite, QRgb couleur) {
    return [=](Enqueteur &e) {
        ImagePlan &image = boite.image(e.etude());
        const RectLogique cadre = boite.cadre(e.etude());
        const QPoint coin = image.repere().pixel({cadre.gauche + 2, cadre.bas - 2});
        QCOMPARE(image.grab().toImage().pixelColor(coin), QColor(couleur));
    };
}

Geste voirPointeurSur(const Lieu &lieu) {
    return [=](Enqueteur &e) {
        const ImagePlan &image = lieu.image(e.etude());
        QCOMPARE(image.mapFromGlobal(QCursor::pos()), lieu.viser(e.etude()));
    };
}

// In the dialog that has just opened.
Geste nommer(const QString &strLibelle) {
    return suite({taper(strLibelle), ok});
}

// Of the proofs editor: what belongs into that cell.
Geste citer(int nRangee, preuves::Colonne colonne, const QString &strLibelle) {
    return suite(
        {cliquerCellule("griPreuves", nRangee, colonne), presser("Créer"), nommer(strLibelle)});
}

bool contient(const QImage &image, QRgb couleur) {
    const QImage pixels = image.convertToFormat(QImage::Format_RGB32);
    const auto *debut = reinterpret_cast<const QRgb *>(pixels.constBits());
    return std::count(debut, debut + pixels.width() * pixels.height(), couleur) > 1000;
}

// The rows of the first sheet from the table's titles on, as another program reads them.
QStringList lireClasseur(const QString &strChemin) {
    const QString strScript = R"(
import sys, openpyxl
for ligne in openpyxl.load_workbook(sys.argv[1]).active.iter_rows(min_row=5, values_only=True):
    print('|'.join(filter(None, ligne))))";
    return QString::fromUtf8(Imprime::lancer("/usr/bin/python3", {"-c", strScript, strChemin}))
        .split('\n', Qt::SkipEmptyParts);
}

} // namespace

// A whole enquiry, told through the main window: a painting has gone from a museum by night, and
// Alice starts from nothing. After each chapter the file must hold what her screen shows.
class TestEnquete : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void volAuMusee();

private:
    void ouvrirLAffaire();
    void placerLesActeurs();
    void poserLesEtapes();
    void tracerLesFlux();
    void planterLArbre();
    void entendreLesTemoins();
    void saisirLesPieces();
    void etablirLesPreuves();
    void juger();
    void rechercher();
    void copierEtColler();
    void choisirSesMots();
    void reglerLesParametres();
    void dupliquer();
    void exporterUnClasseur();
    void exporterUneImage();
    void imprimer();
    void quitter();
    void revenirLeLendemain();

    void faire(const Scenario &gestes) { m_alice->faire(gestes); }
    const ModeleEtude &modele() const { return m_alice->etude().modele(); }
    QString etapes() const;
    QList<QImage> regarderLesPlans();
    // What the case file holds, row by row, read as by a colleague.
    QStringList lire(const QString &strSQL) const;

    Bac m_bac;
    const QString m_strAffaire = m_bac.chemin("Musée.mdb");
    const Reglages m_reglages = Enqueteur::reglages(m_bac);
    ServeurImpression m_serveur;
    std::optional<Enqueteur> m_alice;
    QList<QImage> m_plansDeLaVeille;
};

void TestEnquete::volAuMusee() {
    QCOMPARE(appelerPigmora("DllRegisterServer"), pigmora::Resultat::Oui);
    m_serveur.demarrer({"Bureau"});
    m_alice.emplace(m_reglages);
    using T = TestEnquete;
    for (const auto chapitre :
         {&T::ouvrirLAffaire, &T::placerLesActeurs, &T::poserLesEtapes, &T::tracerLesFlux,
          &T::planterLArbre, &T::entendreLesTemoins, &T::saisirLesPieces, &T::etablirLesPreuves,
          &T::juger, &T::rechercher, &T::copierEtColler, &T::choisirSesMots,
          &T::reglerLesParametres, &T::dupliquer, &T::exporterUnClasseur, &T::exporterUneImage,
          &T::imprimer, &T::quitter, &T::revenirLeLendemain}) {
        (this->*chapitre)();
        if (QTest::currentTestFailed())
            return;
        QCOMPARE(m_alice->prendreMessages(), QStringList());
        for (const wndEtude *etude : m_alice->etudes())
            QCOMPARE(ecartAvecFichier(*etude), QString());
    }
}

void TestEnquete::ouvrirLAffaire() {
    faire({menu("Fichier > Nouveau..."), ecrire("cboBases", m_strAffaire), touche(Qt::Key_Return),
           taper("La nuit du vol"), choisir("cboModeles", "Enquête"), ok});
    QCOMPARE(m_alice->etude().windowTitle(), "Enquête : La nuit du vol [Musée.mdb]");
    QCOMPARE(lire("Select NOM_CONNECTE_ETUDE From ETUDE"), {"Alice"});
}

// One is made on his lane, the other in the list first.
void TestEnquete::placerLesActeurs() {
    faire({presser("Création"), cliquer(couloir(1)), nommer("Gardien")});
    faire({onglet("Acteurs"), presser("Ajouter..."), nommer("Cambrioleur"),
           voirGrille("griActeurs", {"Cambrioleur", "Gardien"})});
    faire({onglet("Espace 1"), cliquer(couloir(2)), choisir("cboLibelle", "Cambrioleur"), ok});
    QCOMPARE(modele().tabActeurs.at(1).strLibelle, "Gardien");
    QCOMPARE(modele().tabActeurs.at(2).strLibelle, "Cambrioleur");
}

// In a dialog, on the plan itself, and from a popup.
void TestEnquete::poserLesEtapes() {
    faire({cliquer(cellule("A1")), voirTitre("Création d'une étape"), taper("Ronde de minuit"),
           ecrire("ediCommentaire", "Rien à signaler, selon le registre."), ok});
    faire({cliquer(cellule("B2"), Qt::ControlModifier), taper("Entrée"), touche(Qt::Key_Return)});
    faire({popup(cellule("B1"), "Créer une étape..."), nommer("Alarme muette")});
    faire({cliquer(cellule("D4")), nommer("Tableau décroché"),
           glisser(cellule("D4"), cellule("C2"))});
    faire({cliquer(cellule("A1")), voirStatut("Une étape existe déjà à cet endroit.")});
    QCOMPARE(etapes(), "A1 Ronde de minuit, B1 Alarme muette, B2 Entrée, C2 Tableau décroché");
}

void TestEnquete::tracerLesFlux() {
    faire({presser("Flux (Lien)"), cliquer(cellule("A1")), cliquer(cellule("B2")),
           voirTitre("Création d'un flux horizontal"), nommer("voie libre")});
    faire({cliquer(cellule("B2")), cliquer(cellule("B1")), voirTitre("Création d'un flux vertical"),
           nommer("fil coupé")});
    faire({cliquer(cellule("B2")), cliquer(cellule("C2"), Qt::ControlModifier)});
    QCOMPARE(modele().tabFluxI.nombre(), 2);
    QCOMPARE(modele().tabFluxV.nombre(), 1);
}

// How did he get in?
void TestEnquete::planterLArbre() {
    faire({popup(cellule("B2"), "Présence de l'étape"), popup(cellule("B1"), "Présence de l'étape"),
           popup(cellule("B2"), "Accès à l'Espace 2"), voirPointeurSur(element("Entrée"))});
    faire({presser("Création"), cliquer(element("Entrée")), nommer("Par le toit"),
           popup(element("Par le toit"), "Créer une nouvelle hypothèse"), nommer("Avec une clé"),
           cliquer(element("Par le toit")), nommer("Vitre brisée"),
           cliquer(element("Vitre brisée")), nommer("Éclats dehors")});
    QCOMPARE(croquis(modele()),
             "Entrée(Par le toit(Vitre brisée(Éclats dehors)) Avec une clé) Alarme muette");
}

void TestEnquete::entendreLesTemoins() {
    faire({menu("Affichage > Témoins"), presser("Ajouter..."), taper("Émile Roux"),
           ecrire("ediTelephone1", "02 61 91 04 12"), ok});
    faire({copierAilleurs("Zoé Marin\nAnne Vidal\n"), presser("Coller"),
           voirGrille("griTemoins", {"Anne Vidal", "Émile Roux", "Zoé Marin"})});
}

void TestEnquete::saisirLesPieces() {
    faire({onglet("Pièces"), presser("Ajouter..."), taper("Registre des clés"),
           ecrire("cboDossier", "Scellés"), ok, voirGrille("griPieces", {"Registre des clés"})});
}

// The last exhibit is new to the case.
void TestEnquete::etablirLesPreuves() {
    faire({onglet("Espace 2"), presser("tobOutils_Preuves"), cliquer(element("Avec une clé")),
           citer(0, preuves::Temoins, "Émile Roux"),
           citer(0, preuves::Temoignages, "A prêté son passe"),
           citer(0, preuves::Pieces, "Registre des clés"),
           citer(0, preuves::Caracteristiques, "Page arrachée"), ok});
    faire({cliquer(element("Éclats dehors")), citer(0, preuves::Pieces, "Photo du toit"), ok,
           voirGrille("griPieces", {"Photo du toit", "Registre des clés"})});
}

void TestEnquete::juger() {
    faire({onglet("Espace 2"), presser("Jugement"), cliquer(element("Par le toit")),
           voirGrille("griHypotheses", {"Vitre brisée|Éclats dehors|X"}), presser("optJugement_3"),
           ecrire("ediJustification", "Brisée de l'intérieur."), ok,
           voirCouleur(element("Par le toit"), rougeNonValide)});
    faire({cliquer(element("Avec une clé")), presser("optJugement_1"), ok,
           voirCouleur(element("Avec une clé"), vertValide)});
    faire({onglet("Espace 1"), popup(cellule("B2"), "Porter un jugement"),
           voirGrille("griHypotheses", {"Par le toit", "Avec une clé|X|X"}),
           presser("optJugement_1"), ok, voirCouleur(cellule("B2"), vertValide)});
}

// What is folded away is found too.
void TestEnquete::rechercher() {
    faire({touche(Qt::Key_F, Qt::ControlModifier), nommer("m"), voirStatut("2 étapes trouvées."),
           voirPointeurSur(cellule("A1")), touche(Qt::Key_F3), voirPointeurSur(cellule("B1"))});
    faire({onglet("Espace 2"), menu("Affichage > Replier tout"), menu("Edition > Rechercher..."),
           presser("optArguments"), ecrire("ediTexte", "vitre"), ok,
           voirPointeurSur(element("Vitre brisée")), menu("Affichage > Déployer tout")});
}

// The key would silence the alarm too. The flight comes from a spreadsheet.
void TestEnquete::copierEtColler() {
    faire({popup(element("Avec une clé"), "Copier l'hypothèse > avec les couleurs"),
           popup(element("Alarme muette"), "Coller l'hypothèse")});
    QVERIFY(croquis(modele()).endsWith("Alarme muette(Avec une clé)"));
    faire({onglet("Espace 1"), copierAilleurs("Sortie\tFuite\n"),
           popup(cellule("D2"), "Coller les étapes")});
    QVERIFY(etapes().endsWith("D2 Sortie, E2 Fuite"));
}

// Her service says "explication" for a hypothesis, and "source" for a witness.
void TestEnquete::choisirSesMots() {
    faire({menu("Fichier > Gestion des modèles..."), presser("tobOutils_Dupliquer"),
           ecrire("cboModeles", "Musées"), touche(Qt::Key_Return),
           cliquerCellule("griItems", 122 - 1, 0), taper("sources"), ok});
    faire({menu("Fichier > Propriétés..."), choisir("cboModeles", "Musées"),
           ecrire("ediAffaire", "Plainte du 3 mars."), ok, onglet("Sources")});
    faire({onglet("Espace 2"), cliquer(titre(Concept::Hypothese), Qt::ControlModifier),
           taper("explication"), touche(Qt::Key_Return), popup(element("Par le toit"), "Modifier"),
           voirTitre("Modification de l'explication"), presser("Annuler")});
    QCOMPARE(m_alice->etude().windowTitle(), "Musées : La nuit du vol [Musée.mdb]");
}

void TestEnquete::reglerLesParametres() {
    QRgb choisie = 0;
    const Geste prendreUneCouleur = [&](Enqueteur &e) {
        QWidget &pastille = e.controle("picCouleur_20");
        choisie = pastille.grab().toImage().pixel(pastille.rect().center());
        e.cliquer(pastille, pastille.rect().center());
    };
    faire({menu("Affichage > Paramètres..."), allerDans("sldLargeurElement"),
           touche(Qt::Key_PageUp), presser("cbcArgument"), prendreUneCouleur,
           ecrire("udColonnes", "6"), ok});
    faire({voirCouleur(element("Vitre brisée"), choisie)});
    QCOMPARE(lire("Select LARG_ELEMENT_ETUDE,NB_COL_ETUDE From ETUDE"), {"125|6"});
}

// She goes on in a copy, without the roof.
void TestEnquete::dupliquer() {
    faire({menu("Fichier > Dupliquer..."), taper("Rapport"), choisir("cboModeles", "Musées"), ok});
    QCOMPARE(m_alice->etudes().size(), 1);
    QCOMPARE(m_alice->etude().windowTitle(), "Musées : Rapport [Musée.mdb]");
    faire({onglet("Espace 2"), presser("Destruction"),
           cliquer(element("Par le toit"), Qt::ControlModifier)});
    QCOMPARE(croquis(modele()), "Entrée(Avec une clé) Alarme muette(Avec une clé)");
}

void TestEnquete::exporterUnClasseur() {
    faire({menu("Fichier > Exporter..."), ecrire("ediNomFichierEtat", "preuves"),
           choisir("cboEtats", "20"), presser("tobSelection_Tous"), ok});
    const QString strPreuves = "|A prêté son passe|Émile Roux|Registre des clés|Page arrachée";
    QCOMPARE(lireClasseur(m_bac.chemin("preuves.xlsx")),
             QStringList({"Explication|Témoignage|Témoin|Pièce|Caractéristique",
                          "1.1 - Avec une clé" + strPreuves, "2.1 - Avec une clé" + strPreuves}));
}

void TestEnquete::exporterUneImage() {
    faire({menu("Fichier > Exporter..."), ecrire("ediNomFichierGraphiqueEtapes", "plan.png"),
           presser("chkInterpretationCouleurEtapes"), ok});
    QVERIFY(contient(QImage(m_bac.chemin("plan.png")), vertValide));
}

void TestEnquete::imprimer() {
    faire({onglet("Espace 1"), touche(Qt::Key_P, Qt::ControlModifier), ok});
    if (QTest::currentTestFailed())
        return;
    const QStringList pages = m_serveur.prendre().pages();
    QCOMPARE(pages.size(), 1);
    for (const char *strTexte : {"Rapport [Musée.mdb]", "Cambrioleur", "fil coupé", "Fuite"})
        QVERIFY2(pages.first().contains(strTexte), qUtf8Printable(pages.first()));
}

void TestEnquete::quitter() {
    m_plansDeLaVeille = regarderLesPlans();
    faire({menu("Fichier > Quitter")});
    QVERIFY(!m_alice->cadre().isVisible());
    QCOMPARE(lire("Select LIB_ETUDE,NOM_CONNECTE_ETUDE From ETUDE"),
             QStringList({"La nuit du vol|", "Rapport|"}));
    QCOMPARE(lire("PRAGMA integrity_check") + lire("PRAGMA foreign_key_check"), {"ok"});
}

// The copy is among the recent studies; the original has kept what the copy lost.
void TestEnquete::revenirLeLendemain() {
    m_alice.emplace(m_reglages);
    faire({menu("Fichier > 1 Rapport")});
    QCOMPARE(regarderLesPlans(), m_plansDeLaVeille);
    faire({popup(element("Avec une clé"), "Établir les preuves"),
           voirGrille("griPreuves",
                      {"A prêté son passe|Émile Roux|Registre des clés|Page arrachée", ""}),
           presser("Annuler")});

    faire({menu("Fichier > Ouvrir..."), cliquerCellule("griExistant", 0, 0), ok});
    QCOMPARE(croquis(modele()), "Entrée(Par le toit(Vitre brisée(Éclats dehors)) Avec une clé) "
                                "Alarme muette(Avec une clé)");
    QCOMPARE(modele().tabElements[elementNomme(modele(), "Par le toit")].strJustification,
             "Brisée de l'intérieur.");
    QCOMPARE(lire("Select LIB_TEMOIN,TEL_1_TEMOIN From TEMOIN"),
             QStringList({"Émile Roux|02 61 91 04 12", "Zoé Marin|", "Anne Vidal|"}));
    QCOMPARE(lire("Select LIB_PIECE,DOSSIER_PIECE From PIECE"),
             QStringList({"Registre des clés|Scellés", "Photo du toit|"}));
    QCOMPARE(lire("Select DESC_AFFAIRE From AFFAIRE"), {"Plainte du 3 mars."});
}

QString TestEnquete::etapes() const {
    QStringList textes;
    for (const auto [place, etape] : modele().tabEtapes)
        textes += etape.strCoordonnees + ' ' + etape.strLibelle;
    textes.sort();
    return textes.join(", ");
}

QList<QImage> TestEnquete::regarderLesPlans() {
    QList<QImage> images;
    const Geste regarder = [&](Enqueteur &e) {
        images += e.etude().planAffiche()->grab().toImage();
    };
    faire({onglet("Espace 1"), regarder, onglet("Espace 2"), regarder});
    return images;
}

QStringList TestEnquete::lire(const QString &strSQL) const {
    QStringList lignes;
    for (const QStringList &ligne :
         ODBC_Connecter("Collègue", m_strAffaire)->selectionner(strSQL).lignes)
        lignes += ligne.join('|');
    return lignes;
}

int main(int argc, char **argv) {
    return lancerEssai<TestEnquete>(argc, argv);
}

#include "enquete.moc"
