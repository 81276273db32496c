#include "clipboard/formatinterne.h"

#include "clipboard/hypothesestexte.h"
#include "foundation/erreur.h"
#include "study/arbre.h"

#include <QtTest>

#include <random>

namespace {

// A step with two hypotheses, the first with an argument and its counter-argument.
const QByteArray texteEtape =
    "<TEMOINS><TEMOIN ID=7><LIB>Zoé</LIB><COM>a\r\nb</COM><ADRESSE>rue</ADRESSE><TEL1>1</TEL1>"
    "<TEL2>2</TEL2><FAX>3</FAX><EMAIL>z@x</EMAIL><FICHIER>Docs\\a.txt</FICHIER>"
    "<FICHIER>/a/b.txt</FICHIER></TEMOIN><TEMOIN ID=5><LIB>Yves</LIB><COM></COM><ADRESSE></ADRESSE>"
    "<TEL1></TEL1><TEL2></TEL2><FAX></FAX><EMAIL></EMAIL></TEMOIN></TEMOINS>"
    "<PIECES><PIECE ID=9><LIB>Clé</LIB><COM></COM><DOSSIER>d</DOSSIER>"
    "<LOCALISATION>l</LOCALISATION></PIECE></PIECES><ELEMENTS>"
    "<ETAPE ID=2><PRESENCE>OUI</PRESENCE><LIB>Vol</LIB><COM><LT/>/COM> & <LT/>LT/></COM>"
    "<PERE>1</PERE><FILS>3</FILS><SUIVANT>8</SUIVANT><JUGEMENT>2</JUGEMENT>"
    "<JUSTIFICATION>j</JUSTIFICATION>"
    "<TEMOIN ID=7><TEMOIGNAGE><LIB>t1</LIB><COM>c</COM></TEMOIGNAGE>"
    "<TEMOIGNAGE><LIB>t2</LIB><COM></COM></TEMOIGNAGE></TEMOIN>"
    "<TEMOIN_PIECE ID_TEMOIN=5 ID_PIECE=9><CARACTERISTIQUE><LIB>k</LIB><COM></COM>"
    "</CARACTERISTIQUE></TEMOIN_PIECE><PIECE ID=9></PIECE></ETAPE>"
    "<HYPOTHESE ID=3><LIB>h1</LIB><COM></COM><PERE>2</PERE><FILS>4</FILS><SUIVANT>6</SUIVANT>"
    "<JUGEMENT>0</JUGEMENT><JUSTIFICATION></JUSTIFICATION></HYPOTHESE>"
    "<ARGUMENT ID=4><LIB>a</LIB><COM></COM><PERE>3</PERE><FILS>5</FILS><SUIVANT>0</SUIVANT>"
    "</ARGUMENT>"
    "<CONTRE ID=5><LIB>c</LIB><COM></COM><PERE>4</PERE><FILS>0</FILS><SUIVANT>0</SUIVANT></CONTRE>"
    "<HYPOTHESE ID=6><LIB>h2</LIB><COM></COM><PERE>2</PERE><FILS>0</FILS><SUIVANT>0</SUIVANT>"
    "<JUGEMENT>4</JUGEMENT><JUSTIFICATION></JUSTIFICATION></HYPOTHESE></ELEMENTS>";

QByteArray avec(const QByteArray &avant, const QByteArray &apres) {
    const qsizetype lPosition = texteEtape.indexOf(avant);
    if (lPosition < 0)
        qFatal("no %s", avant.constData());
    return QByteArray(texteEtape).replace(lPosition, avant.size(), apres);
}

} // namespace

class TestFormat : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void notation();
    void refus_data();
    void refus();
    void jugementInconnu();
    void textesAbimes();
    void hypothesesTexte();
};

void TestFormat::notation() {
    const FormatInterne copie = lireFormatInterne(texteEtape + '\0' + "reste", FormatCopie::Etape);
    QCOMPARE(copie.tete.contenu.strCommentaire, u"</COM> & <LT/>"_qs);
    QCOMPARE(copie.fiches.temoins.at(0).strFax, u"3"_qs);
    QCOMPARE(copie.fiches.pieces.at(0).strDossier, u"d"_qs);
    QCOMPARE(copie.tete.preuves.temoins.at(1).pieces.at(0).complements.at(0).strLibelle, u"k"_qs);
    QCOMPARE(copie.tete.fils.at(0).fils.at(0).fils.at(0).contenu.strLibelle, u"c"_qs);
    QCOMPARE(ecrireFormatInterne(copie), texteEtape + '\0');

    const std::pair<FormatCopie, QByteArray> autres[] = {
        {FormatCopie::Etape, "<ELEMENTS><ETAPE ID=1><PRESENCE>NON</PRESENCE><LIB>x</LIB><COM></COM>"
                             "</ETAPE></ELEMENTS>"},
        {FormatCopie::TemoinsElement, texteEtape.left(texteEtape.indexOf("<PIECES>"))},
        {FormatCopie::PiecesElement, ""}};
    for (const auto &[format, texte] : autres)
        QCOMPARE(ecrireFormatInterne(lireFormatInterne(texte, format)), texte + '\0');
}

void TestFormat::refus_data() {
    QTest::addColumn<QByteArray>("texte");
    const auto cas = [](const char *nom, const QByteArray &texte) { QTest::newRow(nom) << texte; };
    cas("empty", "");
    cas("cut", texteEtape.chopped(1));
    cas("followed by more", texteEtape + "<ELEMENTS></ELEMENTS>");
    cas("not UTF-8", avec("Zoé", "Zo\xE9"));
    cas("huge", avec("rue", QByteArray(33 << 20, 'x')));
    cas("huge label", avec("h1", QByteArray(5000, 'x')));
    cas("head of another kind", "<ELEMENTS><CONTRE ID=5><LIB>c</LIB><COM></COM><PERE>4</PERE>"
                                "<FILS>0</FILS><SUIVANT>0</SUIVANT></CONTRE></ELEMENTS>");
    cas("missing child", avec("<FILS>4<", "<FILS>40<"));
    cas("missing sibling",
        avec("<SUIVANT>0</SUIVANT><JUGEMENT>4", "<SUIVANT>8</SUIVANT><JUGEMENT>4"));
    cas("block that nothing names", avec("<SUIVANT>6<", "<SUIVANT>0<"));
    cas("circle", avec("<SUIVANT>0</SUIVANT><JUGEMENT>4", "<SUIVANT>3</SUIVANT><JUGEMENT>4"));
    cas("child of a counter-argument", avec("<PERE>4</PERE><FILS>0", "<PERE>4</PERE><FILS>6"));
    cas("wrong parent", avec("<PERE>3<", "<PERE>2<"));
    cas("no number", avec("<FILS>3<", "<FILS>trois<"));
    cas("no label", avec("<LIB>h2</LIB>", ""));
    cas("tag in a value", avec("h1", "<PIECE ID=9></PIECE>"));
    cas("witness without a record", avec("ID_TEMOIN=5", "ID_TEMOIN=6"));
    cas("exhibit without a record", avec("<PIECE ID=9></PIECE>", "<PIECE ID=7></PIECE>"));
    cas("exhibit cited twice", avec("</ETAPE>", "<PIECE ID=9></PIECE></ETAPE>"));
}

void TestFormat::refus() {
    QFETCH(QByteArray, texte);
    QVERIFY_THROWS_EXCEPTION(Erreur, lireFormatInterne(texte, FormatCopie::Etape));
}

void TestFormat::jugementInconnu() {
    for (const QByteArray jugement : {"5", "-1", "", "1; Drop Table ETAPE"}) {
        const QByteArray texte = avec("<JUGEMENT>2", "<JUGEMENT>" + jugement);
        QCOMPARE(lireFormatInterne(texte, FormatCopie::Etape).tete.contenu.nJugement, 0);
    }
}

// Whatever is done to a text, it is refused, or read as something that can be copied in its turn.
// VAREK_ESSAIS asks for more trials.
void TestFormat::textesAbimes() {
    std::mt19937 hasard(1);
    const auto tirer = [&](qsizetype n) { return qsizetype(hasard() % quint64(n + 1)); };
    int nLus = 0;
    for (int n = std::max(5000, qEnvironmentVariableIntValue("VAREK_ESSAIS")); n; --n) {
        QByteArray texte = texteEtape;
        // Mostly from tag to tag, where the damage goes furthest.
        const auto lieu = [&] {
            const qsizetype i = tirer(texte.size());
            return tirer(3) ? std::max<qsizetype>(texte.indexOf('<', i), 0) : i;
        };
        for (qsizetype nCoups = 1 + tirer(2); nCoups; --nCoups) {
            const qsizetype a = lieu(), b = lieu();
            const QByteArray morceaux[] = {
                {}, texte.mid(b, tirer(120)), QByteArray::number(tirer(9)), {1, char(hasard())}};
            texte.replace(a, tirer(1) ? tirer(2) : std::max<qsizetype>(b - a, 0),
                          morceaux[tirer(3)]);
        }
        std::optional<FormatInterne> copie;
        try {
            copie = lireFormatInterne(texte, FormatCopie(tirer(3) ? 0 : tirer(5)));
        } catch (const Erreur &) {
            continue;
        }
        ++nLus;
        const QByteArray recopie = ecrireFormatInterne(*copie);
        QCOMPARE(ecrireFormatInterne(lireFormatInterne(recopie, copie->format)), recopie);
    }
    QVERIFY(nLus > 50);
}

void TestFormat::hypothesesTexte() {
    ModeleEtude modele;
    const int e = ajouterFils(modele, ModeleEtude::nRacine, u"e"_qs);
    const int h = ajouterFils(modele, e, u"h"_qs);
    const int a = ajouterFils(modele, h, u"sur\r\ndeux\tlignes"_qs);
    ajouterFils(modele, a, u"c"_qs);
    ajouterFils(modele, h, u"b"_qs);
    GEH_CalculerCoordonnees(modele);
    QCOMPARE(CopierHypothesesTexte(modele, h, false),
             u"h\t\t\r\n\tsur deux lignes\t\r\n\t\tc\r\n\tb\t"_qs);

    modele.tabElements.modifier(h).deployer(false);
    QCOMPARE(CopierHypothesesTexte(modele, h, false), u"h"_qs);
    QCOMPARE(CopierHypothesesTexte(modele, ModeleEtude::nRacine, true),
             u"\t\t\r\n1 - e\t\t\r\n\t1.1 - h\t"_qs);
}

QTEST_GUILESS_MAIN(TestFormat)
#include "format.moc"
