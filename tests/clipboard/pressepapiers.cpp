#include "clipboard/duplication.h"
#include "clipboard/etudehasard.h"
#include "clipboard/reprise.h"
#include "foundation/menupopup.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

namespace {

const Utilisateur alice{u"Alice"_qs, u"1111111111"_qs};

// How much is told of a witness or an exhibit: a case that knows one keeps its own record.
enum class Detail { Libelle, Fiche };

QString decrireCitation(Connexion &base, TypeFiche type, const Citation &citation, Detail detail) {
    QStringList textes{citation.strLibelle.toUpper()};
    if (detail == Detail::Fiche) {
        const Fiche f = lireFiche(base, type, {citation.lId, {}});
        for (const ChampFiche &champ : champsFiche(type))
            textes += f.*champ.membre;
        for (const CheminFichier &chemin : f.fichiers)
            textes += chemin.texte();
    }
    for (const Complement &complement : citation.complements)
        textes += {complement.strLibelle, complement.strCommentaire};
    return textes.join(u'|');
}

// Without identifiers, which give the order of namesakes.
QStringList decrirePreuves(Connexion &base, int lIdElement, Detail detail) {
    const Preuves preuves = lirePreuves(base, lIdElement);
    const auto decrirePieces = [&](const QList<Citation> &pieces) {
        QStringList lignes;
        for (const Citation &piece : pieces)
            lignes += u"pièce "_qs + decrireCitation(base, TypeFiche::Piece, piece, detail);
        lignes.sort();
        return lignes;
    };
    QStringList lignes;
    for (const TemoinCite &temoin : preuves.temoins) {
        QStringList avecPieces = decrirePieces(temoin.pieces);
        avecPieces.prepend(u"témoin "_qs +
                           decrireCitation(base, TypeFiche::Temoin, temoin, detail));
        lignes += avecPieces.join(u",sa "_qs);
    }
    lignes.sort();
    return lignes + decrirePieces(preuves.pieces);
}

// What shows of a branch, with its proofs.
QStringList decrireSujet(Connexion &base, const ModeleEtude &modele, Sujet sujet, Detail detail) {
    const tContenu &c = contenu(modele, sujet);
    QStringList lignes{QString::number(typeSujet(modele, sujet)), c.strLibelle, c.strCommentaire,
                       QString::number(c.bPresencePreuves)};
    lignes += decrirePreuves(base, c.lId, detail);
    if (!sujet.nIndElement)
        return lignes;
    lignes += {QString::number(c.nJugement), c.strJustification};
    if (modele.tabElements[sujet.nIndElement].bDeploiement) {
        for (const int nIndFils : listerFils(modele, sujet.nIndElement))
            lignes += decrireSujet(base, modele, {0, nIndFils}, detail);
    }
    return lignes;
}

template <typename T> Liste<T> anonyme(Liste<T> liste) {
    for (int place = 0; (place = liste.suivante(place));)
        liste.modifier(place).lId = 0;
    return liste;
}

ModeleEtude anonyme(ModeleEtude modele) {
    modele.lIdEtude = 0;
    modele.strLibelleEtude.clear();
    modele.tabEtapes = anonyme(modele.tabEtapes);
    modele.tabFluxH = anonyme(modele.tabFluxH);
    modele.tabFluxI = anonyme(modele.tabFluxI);
    modele.tabFluxV = anonyme(modele.tabFluxV);
    modele.tabElements = anonyme(modele.tabElements);
    for (tActeurRangee &acteur : modele.tabActeurs)
        acteur.lId = 0;
    return modele;
}

int compter(Connexion &base, const char *strLignes) {
    return base.selectionnerEntier(u"Select Count(*) From "_qs + QString::fromUtf8(strLignes));
}

// What another program has copied; it counts how often it is asked.
class CopieEtrangere : public QMimeData {
public:
    explicit CopieEtrangere(int &nDemandes) : m_nDemandes(nDemandes) {}
    QStringList formats() const override {
        ++m_nDemandes;
        return QMimeData::formats();
    }

private:
    int &m_nDemandes;
};

Cible etape(const Atelier &atelier, int nIndEtape) {
    return {sujetEtape(atelier.modele(), nIndEtape)};
}

} // namespace

// Copying, pasting and duplicating, between two cases that each have one study.
class TestPressePapiers : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup() { m_autre.reset(); }
    void etudesDupliquees();
    void duplicationEnPanne();
    void modeleDisparu();
    void branchesCollees();
    void collageEnPanne();
    void collageRefuse();
    void homonymes_data();
    void homonymes();
    void homonymeChezSoi();
    void consolidation();
    void association();
    void formes();
    void tableur();
    void popup();

private:
    std::shared_ptr<Connexion> connecter(const QString &strNom) {
        const auto base = ODBC_Connecter(u"Base Etudes VAREK"_qs, m_bac->creerAffaire(strNom));
        base->executer(u"PRAGMA synchronous=OFF"_qs);
        return base;
    }
    // Alice holds it.
    std::unique_ptr<wndEtude> ouvrirAutre() {
        return std::make_unique<wndEtude>(charger(m_autre, m_lIdAutre), m_autre, *m_cadre);
    }
    EtudeChargee charger(const std::shared_ptr<Connexion> &base, int lIdEtude,
                         const Utilisateur &utilisateur = alice) {
        return chargerEtude(base, *m_cadre->baseModeles, {lIdEtude, {}, utilisateur},
                            m_cadre->mesure(), [](int) {});
    }
    // As the file holds it, whoever has its lock.
    ModeleEtude relire(const std::shared_ptr<Connexion> &base, int lIdEtude) {
        return charger(base, lIdEtude, {}).modele;
    }
    void remplir(unsigned nGraine, int nNbEtapes) {
        EtudeHasard(*m_connexion, nGraine).remplir(relire(m_connexion, 1), nNbEtapes);
    }
    int dupliquer(Connexion &cible) { return dupliquer(*m_connexion, 1, cible, u"Copie"_qs); }
    int dupliquer(Connexion &source, int lIdEtude, Connexion &cible, const QString &strLibelle) {
        return dupliquerEtude(source, cible, {{lIdEtude, {}, alice}, strLibelle}, m_cadre->mesure(),
                              [](int) {});
    }
    // Two steps. The first cites Zoé, and a key that Yves produced; the second cites nothing.
    void preparerCitations();

    std::shared_ptr<Connexion> m_autre;
    int m_lIdAutre = 0;
};

void TestPressePapiers::init() {
    preparer({"PRAGMA synchronous=OFF", "Insert Into IDENTIFIANT Values (100,6)"});
    m_autre = connecter(u"Autre.mdb"_qs);
    m_lIdAutre = creerEtude(*m_autre, u"Recel"_qs, 0, {});
    QGuiApplication::clipboard()->clear();
}

void TestPressePapiers::preparerCitations() {
    for (const char *strSQL :
         {"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,LIB_ELEMENT,COORD_ELEMENT) Values "
          "(2,1,'Entrée','1'),(3,1,'Sortie','0')",
          "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,PRESENCE_HYPOTHESES_ETAPE,POS_X_ETAPE,POS_Y_ETAPE) "
          "Values (2,1,1,1,1),(3,1,0,2,1)",
          "Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN) Values "
          "(4,'Zoé','copié'),(5,'Yves',NULL)",
          "Insert Into PIECE (ID_PIECE,LIB_PIECE) Values (6,'Clé')",
          "Insert Into R_ELEMENT_TEMOIN Values (2,4,NULL)",
          "Insert Into R_ELEMENT_PIECE Values (2,6,5,NULL)"})
        m_connexion->executer(QString::fromUtf8(strSQL));
}

void TestPressePapiers::etudesDupliquees() {
    for (unsigned nGraine = 0; nGraine < 6; ++nGraine) {
        init();
        remplir(nGraine, int(nGraine) * 2);
        const ModeleEtude original = relire(m_connexion, 1);
        const ListesAffaire listes = lireListesAffaire(*m_connexion);
        const int nNbTemoignages = compter(*m_connexion, "TEMOIGNAGE");
        // In its own case, into another, and from there back.
        const std::tuple<std::shared_ptr<Connexion>, std::shared_ptr<Connexion>, QString>
            voyages[] = {{m_connexion, m_connexion, u"Copie"_qs},
                         {m_connexion, m_autre, u"Copie"_qs},
                         {m_autre, m_connexion, u"Retour"_qs}};
        int lIdCopie = 0;
        for (const auto &[source, cible, strLibelle] : voyages) {
            lIdCopie = dupliquer(*source, source == m_autre ? lIdCopie : 1, *cible, strLibelle);
            QCOMPARE(lireDetenteur(*cible, lIdCopie, {}).strMarque, alice.marque());
            const ModeleEtude copie = relire(cible, lIdCopie);
            QCOMPARE(copie.strLibelleEtude, strLibelle);
            QVERIFY(anonyme(copie) == anonyme(original));
            const auto comparerPreuves = [&](const auto &anciens, const auto &nouveaux) {
                for (const auto [place, ancien] : anciens)
                    QCOMPARE(decrirePreuves(*cible, nouveaux[place].lId, Detail::Fiche),
                             decrirePreuves(*m_connexion, ancien.lId, Detail::Fiche));
            };
            comparerPreuves(original.tabEtapes, copie.tabEtapes);
            comparerPreuves(original.tabElements, copie.tabElements);
            QCOMPARE(cible->selectionnerTexte(u"Select COM_ETUDE From ETUDE Where ID_ETUDE=?"_qs,
                                              {lIdCopie}),
                     lire(u"COM_ETUDE"_qs, u"ETUDE Where ID_ETUDE=1"_qs));
            QVERIFY(cible != m_connexion || copie.tabActeurs == original.tabActeurs);
        }
        QVERIFY(relire(m_connexion, 1) == original);
        QVERIFY(lireListesAffaire(*m_connexion) == listes);
        QCOMPARE(compter(*m_connexion, "TEMOIGNAGE"), 3 * nNbTemoignages);
    }
}

void TestPressePapiers::duplicationEnPanne() {
    remplir(1, 1);
    const auto essayer = [this] {
        try {
            return dupliquer(*m_autre) != 0;
        } catch (const Erreur &) {
            return false;
        }
    };
    QVERIFY(echouerAChaqueEcriture(*m_autre, essayer) > 20);

    // A colleague has taken the label since the dialog looked.
    m_autre->executer(u"Update ETUDE Set LIB_ETUDE='COPIE' Where LIB_ETUDE='Copie'"_qs);
    QVERIFY(!essayer());
    QCOMPARE(compter(*m_autre, "ETUDE"), 2);
}

// The study of the target that has the identifier of the original keeps its template.
void TestPressePapiers::modeleDisparu() {
    QCOMPARE(m_lIdAutre, 1);
    m_autre->executer(u"Update ETUDE Set ID_MODELE=1"_qs);
    const int lIdCopie = dupliquerEtude(*m_connexion, *m_autre, {{1, {}, alice}, u"Copie"_qs, 999},
                                        m_cadre->mesure(), [](int) {});
    QCOMPARE(charger(m_autre, lIdCopie).modele.strLibelleModele, u"Générique"_qs);
    QCOMPARE(
        m_autre->selectionnerTexte(u"Select Group_Concat(IfNull(ID_MODELE,'-')) From ETUDE"_qs),
        u"1,999"_qs);
}

// Steps and elements, into its own study and into that of another case.
void TestPressePapiers::branchesCollees() {
    remplir(3, 6);
    const auto source = ouvrir(), autre = ouvrirAutre();
    const ModeleEtude original = source->modele();
    QList<Sujet> sujets;
    for (const auto [place, e] : original.tabEtapes)
        sujets.append(sujetEtape(original, place));
    for (const auto [place, element] : original.tabElements) {
        if (element.nType > TypeElement::Etape && place % 2)
            sujets.append({0, place});
    }
    const Reponses reponses;
    for (wndEtude *cible : {autre.get(), source.get()}) {
        const auto base = cible->etude().connexion();
        const Detail detail = base == m_connexion ? Detail::Fiche : Detail::Libelle;
        for (const Sujet sujet : sujets) {
            const QStringList attendu = decrireSujet(*m_connexion, source->modele(), sujet, detail);
            source->commandes().lancer(Commande::CopierSujetAvecCouleurs, {sujet});
            const ModeleEtude avant = cible->modele();
            Sujet colle;
            if (sujet.nIndEtape) {
                cible->commandes().lancer(Commande::CollerEtape, {.place = {sujet.nIndEtape, 7}});
                colle = sujetEtape(cible->modele(), avant.tabEtapes.dernierePlace() + 1);
            } else {
                int nIndPere = avant.tabElements.dernierePlace();
                while (avant.tabElements[nIndPere].nType + 1 != typeSujet(original, sujet))
                    --nIndPere;
                const Cible pere{sujetElement(avant, nIndPere)};
                QVERIFY(cible->commandes().estPossible(Commande::CollerFils, pere));
                cible->commandes().lancer(Commande::CollerFils, pere);
                QVERIFY(cible->modele().tabElements[nIndPere].bDeploiement);
                colle.nIndElement = listerFils(cible->modele(), nIndPere).constLast();
            }
            QCOMPARE(decrireSujet(*base, cible->modele(), colle, detail), attendu);
        }
        const ModeleEtude relu = relire(base, cible->modele().lIdEtude);
        const Sujet racine{0, ModeleEtude::nRacine};
        QCOMPARE(decrireSujet(*base, relu, racine, detail),
                 decrireSujet(*base, cible->modele(), racine, detail));
        QCOMPARE(relu.tabElements.nombre(), cible->modele().tabElements.nombre());
        QCOMPARE(compter(*base, "TEMOIN"), 5);
        QVERIFY(cible->etude().affaire().pieces.objets() == lireListesAffaire(*base).pieces);
    }
    QCOMPARE(reponses.textes, QStringList());
}

// The branch comes with its witnesses, or nothing does.
void TestPressePapiers::collageEnPanne() {
    remplir(1, 1);
    const auto source = ouvrir(), autre = ouvrirAutre();
    source->commandes().lancer(Commande::CopierSujetSansCouleurs, etape(*source, 1));
    const Reponses reponses;
    const AffaireOuverte &affaire = autre->etude().affaire();
    const int nPannes = echouerAChaqueEcriture(*m_autre, [&] {
        autre->commandes().lancer(Commande::CollerEtape, {.place = {1, 1}});
        return !autre->modele().tabEtapes.estVide() || !affaire.temoins.objets().isEmpty();
    });
    QVERIFY(nPannes > 12);
    QCOMPARE(reponses.textes.size(), nPannes);
    QVERIFY(!affaire.temoins.objets().isEmpty());
    QVERIFY(affaire.temoins.objets() == lireListesAffaire(*m_autre).temoins);
    QCOMPARE(decrireSujet(*m_autre, autre->modele(), etape(*autre, 1).sujet, Detail::Fiche),
             decrireSujet(*m_connexion, source->modele(), etape(*source, 1).sujet, Detail::Fiche));
}

// Not even a witness is written.
void TestPressePapiers::collageRefuse() {
    preparerCitations();
    const auto source = ouvrir(), autre = ouvrirAutre();
    const Commandes &commandes = autre->commandes();
    QVERIFY(!commandes.estPossible(Commande::CollerEtape));
    source->commandes().lancer(Commande::CopierSujetAvecCouleurs, etape(*source, 2));
    commandes.lancer(Commande::CollerEtape, {.place = {1, 1}});
    const auto avant = contenuBase(*m_autre);

    source->commandes().lancer(Commande::CopierSujetAvecCouleurs, etape(*source, 1));
    commandes.lancer(Commande::CollerEtape, {.place = {1, 1}});
    QVERIFY(m_cadre->strDernierMessage.endsWith(u" existe déjà à cet endroit."));
    commandes.lancer(Commande::CollerEtape, {.place = {0, 1}});
    QCOMPARE(m_cadre->strDernierMessage, u"En dehors de la grille."_qs);
    QVERIFY(!source->commandes().estPossible(Commande::CollerFils, etape(*source, 1)));

    const QString strType = typeMime(FormatCopie::Etape);
    auto *coupe = new QMimeData;
    coupe->setData(strType, QGuiApplication::clipboard()->mimeData()->data(strType).chopped(5));
    QGuiApplication::clipboard()->setMimeData(coupe);
    QVERIFY_THROWS_EXCEPTION(Erreur, commandes.lancer(Commande::CollerEtape, {.place = {2, 1}}));
    QGuiApplication::clipboard()->setText(u"autre chose"_qs);
    commandes.lancer(Commande::CollerEtape, {.place = {2, 1}});
    QVERIFY(contenuBase(*m_autre) == avant);
}

void TestPressePapiers::homonymes_data() {
    QTest::addColumn<TypeFiche>("type");
    QTest::addColumn<QList<Fiche>>("connues"); // under 101, 102...
    QTest::addColumn<QList<Fiche>>("fiches");
    QTest::addColumn<QList<int>>("attendues"); // 0: created
    const auto cas = [](const char *nom, TypeFiche type, const QList<Fiche> &connues,
                        const QList<Fiche> &fiches, const QList<int> &attendues) {
        QTest::newRow(nom) << type << connues << fiches << attendues;
    };
    const auto temoin = [](int lId, const QString &strAdresse, const QString &strTelephone = {}) {
        return Fiche{.lId = lId,
                     .strLibelle = u"Martin"_qs,
                     .strAdresse = strAdresse,
                     .strTelephone1 = strTelephone};
    };
    // The first would take 101 but for the second; 103 is somebody else here.
    cas("nothing else is known", TypeFiche::Temoin,
        {{0, u"Éloi"_qs}, {0, u"ÉLOI"_qs}, {0, u"A"_qs}},
        {{3, u"éloi"_qs}, {101, u"éloi"_qs}, {103, u"Éloi "_qs}}, {102, 101, 0});
    cas("capitals", TypeFiche::Temoin, {{0, u"roux"_qs}, {0, u"Roux"_qs}}, {{101, u"Roux"_qs}},
        {102});
    cas("identifiers of another file", TypeFiche::Temoin,
        {temoin(0, u"Lyon"_qs), temoin(0, u"Brest"_qs)},
        {temoin(101, u"Brest"_qs), temoin(102, u"Lyon"_qs)}, {102, 101});
    cas("the best pair first", TypeFiche::Temoin,
        {temoin(0, u"Lyon"_qs, u"01"_qs), temoin(0, u"Brest"_qs)},
        {temoin(101, u"Lyon"_qs), temoin(104, u"Lyon "_qs, u"01"_qs)}, {102, 101});
    cas("known by name only", TypeFiche::Temoin, {temoin(0, u"Lyon"_qs), temoin(0, {})},
        {temoin(101, {})}, {102});
    cas("very many", TypeFiche::Temoin, QList<Fiche>(103, temoin(0, {})) << temoin(0, u"Lyon"_qs),
        {temoin(301, u"Brest"_qs), temoin(302, u"Lyon "_qs), temoin(303, {}), temoin(304, {})},
        {0, 204, 101, 102});
    QList<Fiche> fiches;
    QList<int> attendues;
    for (int i = 0; i <= 100; ++i) {
        fiches += temoin(301 + i, u"%1, quai Sud"_qs.arg(i));
        attendues += i < 100 ? 101 + i : 0;
    }
    cas("very many once one is created", TypeFiche::Temoin, QList<Fiche>(100, temoin(0, {})),
        fiches, attendues);
    cas("exhibits, by their files", TypeFiche::Piece,
        {{0, u"Clé"_qs}, {.strLibelle = u"Clé"_qs, .fichiers = {CheminFichier(u"a"_qs)}}},
        {{.lId = 101, .strLibelle = u"Clé"_qs, .fichiers = {CheminFichier(u"a"_qs)}}}, {102});
    cas("actors", TypeFiche::Acteur, {{0, u"Guet"_qs, u"nuit"_qs}, {0, u"Guet"_qs, u"jour"_qs}},
        {{101, u"Guet"_qs, u"jour"_qs}}, {102});
}

void TestPressePapiers::homonymes() {
    QFETCH(TypeFiche, type);
    QFETCH(QList<Fiche>, connues);
    QFETCH(QList<Fiche>, fiches);
    QFETCH(QList<int>, attendues);
    for (const Fiche &connue : connues)
        insererFiche(*m_connexion, type, connue);
    const Reprise reprise = reprendreFiches(*m_connexion, type, fiches);
    for (qsizetype i = 0; i < fiches.size(); ++i)
        QCOMPARE(reprise.identifiants.value(fiches[i].lId),
                 attendues[i] ? attendues[i] : reprise.creees.value(0).lId);
    QCOMPARE(reprise.creees.size(), attendues.count(0));
    QCOMPARE(reprendreFiches(*m_connexion, type, fiches).identifiants, reprise.identifiants);
}

// In its own case a copy cites whom it cited, whatever has been written about him and a namesake,
// and brings no older comment back.
void TestPressePapiers::homonymeChezSoi() {
    preparerCitations();
    const auto etude = ouvrir();
    etude->commandes().lancer(Commande::CopierSujetAvecCouleurs, etape(*etude, 1));
    m_connexion->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN,FAX_TEMOIN) "
                          "Select 900+ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN,FAX_TEMOIN From TEMOIN"_qs);
    m_connexion->executer(
        u"Update TEMOIN Set LIB_TEMOIN='Zoé Roux',COM_TEMOIN='revu',FAX_TEMOIN='1' "
        "Where ID_TEMOIN<900"_qs);
    m_connexion->executer(u"Update PIECE Set LIB_PIECE='Clé neuve'"_qs);
    etude->commandes().lancer(Commande::CollerEtapeConsolidee, {.place = {1, 2}});
    QCOMPARE(compter(*m_connexion, "ETAPE"), 3);
    QCOMPARE(compter(*m_connexion, "R_ELEMENT_TEMOIN Where ID_TEMOIN=4"), 2);
    QCOMPARE(compter(*m_connexion, "TEMOIN"), 4);
    QCOMPARE(compter(*m_connexion, "PIECE"), 1);
    QCOMPARE(compter(*m_connexion, "TEMOIN Where COM_TEMOIN='revu'"), 2);
}

void TestPressePapiers::consolidation() {
    preparerCitations();
    const auto source = ouvrir(), autre = ouvrirAutre();
    source->commandes().lancer(Commande::CopierSujetAvecCouleurs, etape(*source, 1));
    m_autre->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN,FAX_TEMOIN) Values "
                      "(1,'zoé','connu','1'),(2,'Yves','connu','1')"_qs);
    const auto temoins = [this] {
        return m_autre->selectionnerTexte(
            u"Select Group_Concat(IfNull(COM_TEMOIN,'-')||FAX_TEMOIN) From TEMOIN"_qs);
    };
    autre->commandes().lancer(Commande::CollerEtape, {.place = {1, 2}});
    QCOMPARE(temoins(), u"connu1,connu1"_qs);
    autre->commandes().lancer(Commande::CollerEtapeConsolidee, {.place = {1, 3}});
    QCOMPARE(temoins(), u"copié1,connu1"_qs); // the copy says nothing of Yves

    m_autre->executer(u"Update TEMOIN Set COM_TEMOIN='revu'"_qs);
    m_autre->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE='2222222222'"_qs);
    const Reponses reponses;
    autre->commandes().lancer(Commande::CollerEtapeConsolidee, {.place = {1, 4}});
    QVERIFY(reponses.textes.value(0).endsWith(u"Votre modification n'a pas été enregistrée."));
    QCOMPARE(temoins(), u"revu1,revu1"_qs);
}

void TestPressePapiers::association() {
    preparerCitations();
    const auto etude = ouvrir();
    const Commandes &commandes = etude->commandes();
    const Cible pleine = etape(*etude, 1), vide = etape(*etude, 2);
    QVERIFY(!commandes.estPossible(Commande::CopierTemoins, vide));
    QVERIFY(commandes.estPossible(Commande::CopierPieces, pleine));
    const auto preuves = [this](int lId) {
        return decrirePreuves(*m_connexion, lId, Detail::Libelle).join(u',');
    };

    commandes.lancer(Commande::CopierTemoins, pleine);
    QVERIFY(!commandes.estPossible(Commande::AssocierPieces, vide));
    for (const Cible &cible : {pleine, vide, vide})
        commandes.lancer(Commande::AssocierTemoins, cible);
    QCOMPARE(preuves(3), u"témoin YVES,témoin ZOÉ"_qs);
    QCOMPARE(compter(*m_connexion, "R_ELEMENT_TEMOIN"), 3);
    QVERIFY(etude->modele().tabEtapes[2].bPresencePreuves);

    commandes.lancer(Commande::CopierPieces, pleine);
    for (const Cible &cible : {pleine, pleine})
        commandes.lancer(Commande::AssocierPieces, cible);
    QCOMPARE(preuves(2), u"témoin YVES,sa pièce CLÉ,témoin ZOÉ,pièce CLÉ"_qs);
    QCOMPARE(compter(*m_connexion, "R_ELEMENT_PIECE"), 2);
}

void TestPressePapiers::formes() {
    preparerCitations();
    m_connexion->executer(u"Update ETAPE Set JUGEMENT_ETAPE=1"_qs);
    auto etude = ouvrir();
    const auto copier = [&](Commande commande, const Cible &cible = {}) {
        etude->commandes().lancer(commande, cible);
        return QGuiApplication::clipboard()->mimeData();
    };
    const auto estVerte = [](const QMimeData *formes) {
        const QImage image = QImage::fromData(formes->data(u"image/png"_qs));
        const auto *pixels = reinterpret_cast<const QRgb *>(image.constBits());
        return std::count(pixels, pixels + image.width() * image.height(), qRgb(0x95, 0xFF, 0x95));
    };
    const QString strEtape = typeMime(FormatCopie::Etape);
    QCOMPARE(copier(Commande::CopierSujetAvecCouleurs, etape(*etude, 2))->formats(), {strEtape});
    QVERIFY(!estVerte(copier(Commande::CopierSujetSansCouleurs, etape(*etude, 1))));
    QVERIFY(!estVerte(copier(Commande::CopierSansCouleurs)));
    QVERIFY(estVerte(copier(Commande::CopierAvecCouleurs)));
    QVERIFY(!copier(Commande::CopierAvecCouleurs)->hasText());
    etude->afficher(Onglet::Hypotheses);
    QVERIFY(copier(Commande::CopierAvecCouleurs)->hasText());
    QVERIFY(!copier(Commande::CopierAvecCouleurs)->hasFormat(strEtape));

    // The pictures are drawn late, and still show the study as it was.
    const QMimeData *formes = copier(Commande::CopierSujetAvecCouleurs, etape(*etude, 1));
    etude.reset();
    QVERIFY(formes->hasFormat(strEtape));
    QVERIFY(formes->text().endsWith(u"Entrée"));
    QVERIFY(estVerte(formes));
    QCOMPARE(formes->data(u"image/x-emf"_qs).mid(40, 4), " EMF");
}

void TestPressePapiers::tableur() {
    const auto etude = ouvrir();
    const Commandes &commandes = etude->commandes();
    const Cible cible{.place = {2, 3}};
    QGuiApplication::clipboard()->setText(u"a\tb\n\tc\nd\t\n"_qs);
    QVERIFY(commandes.libelle(Commande::CollerTableur, cible).endsWith(u" externes"));
    QVERIFY(!commandes.estPossible(Commande::CollerTableur, {.place = {2, 7}}));

    m_connexion->executer(u"Create Temp Trigger PANNE Before Insert On ETAPE When "
                          "New.POS_Y_ETAPE=4 Begin Select Raise(Abort,'panne'); End"_qs);
    const Reponses reponses({QMessageBox::No, QMessageBox::Yes});
    commandes.lancer(Commande::CollerTableur, cible);
    QCOMPARE(compter(*m_connexion, "ELEMENT"), 0);
    commandes.lancer(Commande::CollerTableur, cible);
    QCOMPARE(lire(u"Group_Concat(LIB_ELEMENT||IfNull(POS_X_ETAPE||POS_Y_ETAPE,''))"_qs,
                  u"ELEMENT Left Join ETAPE On ID_ETAPE=ID_ELEMENT"_qs),
             u"a23,b33"_qs);
    QCOMPARE(reponses.textes.size(), 3);
    QVERIFY(reponses.textes.first().startsWith(u"Etes-vous sûr de vouloir coller ces 4 "));
}

// Each question may last for seconds, when the program that has copied is stuck.
void TestPressePapiers::popup() {
    const auto etude = ouvrir();
    etude->show();
    int nDemandes = 0;
    auto *copie = new CopieEtrangere(nDemandes);
    copie->setText(u"a"_qs);
    QGuiApplication::clipboard()->setMimeData(copie);
    for (int nPopups = 1; nPopups <= 2; ++nPopups) {
        dansPopup([](QMenu *popup) {
            QVERIFY(controle<QAction>(popup, u"mnuCadreEtapes_9"_qs)->isEnabled());
        });
        nDemandes = 0;
        QTest::mouseClick(etude->planEtapes()->image(), Qt::RightButton, {}, {150, 100});
        QCOMPARE(nDemandes, 1);
        QTRY_VERIFY(!menuPopupOuvert());
    }
}

QTEST_MAIN(TestPressePapiers)
#include "pressepapiers.moc"
