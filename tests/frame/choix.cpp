#include "frame/choix.h"

#include "foundation/odbc.h"
#include "support/bac.h"

#include <QDir>
#include <QtTest>

class TestChoix : public QObject {
    Q_OBJECT
    Bac m_bac;
    const QList<tModele> m_modeles{{0, u"Générique"_qs}, {3, u"Enquête"_qs}};

private Q_SLOTS:
    void initTestCase();
    void modeles();
    void chemins_data();
    void chemins();
    void etudes();
    void unSeulCheminParFichier();
};

void TestChoix::initTestCase() {
    m_bac.creerAffaire();
    m_bac.creerAffaire(u"12\\2025.mdb"_qs);
    m_bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"modeles.mdb"_qs);
    QFile texte(m_bac.chemin(u"texte.mdb"_qs));
    QVERIFY(texte.open(QIODevice::WriteOnly) && texte.write("Ceci n'est pas une base.") > 0);
}

void TestChoix::modeles() {
    const auto base = ODBC_Connecter(u"Essai"_qs, m_bac.chemin(u"modeles.mdb"_qs));
    base->executer(u"Delete From MODELE"_qs);
    base->executer(u"Insert Into MODELE (ID_MODELE,LIB_MODELE) Values (1,'Vol'),(2,'École'),"
                   "(3,'audit')"_qs);
    QStringList strLibelles;
    for (const tModele &modele : lireModeles(*base))
        strLibelles.append(modele.strLibelleModele);
    QCOMPARE(strLibelles, QStringList({u"Générique"_qs, u"audit"_qs, u"École"_qs, u"Vol"_qs}));
}

// "%" stands for the scratch folder.
void TestChoix::chemins_data() {
    QTest::addColumn<QString>("strChemin");
    QTest::addColumn<QString>("strMessage");
    QTest::addColumn<bool>("bValide");
    const QString strSansDossier = u"Vous devez localiser votre base de données."_qs;
    QTest::newRow("empty") << QString() << strSansDossier << false;
    QTest::newRow("no folder") << u"a.mdb"_qs << strSansDossier << false;
    QTest::newRow("folder missing")
        << u"%/rien/a.mdb"_qs << u"Le répertoire [%/rien/] est incorrect ou inexistant."_qs
        << false;
    QTest::newRow("folder alone") << u"%/"_qs
                                  << u"Le fichier [] n'est pas une base de données (*.mdb)."_qs
                                  << false;
    QTest::newRow("extension") << u"%/a.txt"_qs
                               << u"Le fichier [a.txt] n'est pas une base de données (*.mdb)."_qs
                               << false;
    QTest::newRow("short") << u"/a"_qs << u"Le nom du fichier [a] n'est pas valide."_qs << false;
    QTest::newRow("name") << u"%/a:b.mdb"_qs << u"Le nom du fichier [a:b.mdb] n'est pas valide."_qs
                          << false;
    QTest::newRow("text file") << u"%/texte.mdb"_qs
                               << u"La base de données [%/texte.mdb] n'est pas une base adaptée."_qs
                               << false;
    QTest::newRow("other database")
        << u"%/modeles.mdb"_qs
        << u"La base de données [%/modeles.mdb] n'est pas une base adaptée."_qs << false;
    QTest::newRow("new") << u"%/Neuve.MDB"_qs
                         << u"La base de données [%/Neuve.MDB] n'existe pas. Elle sera créée."_qs
                         << true;
    QTest::newRow("new, at the root")
        << u"/Neuve.mdb"_qs << u"La base de données [/Neuve.mdb] n'existe pas. Elle sera créée."_qs
        << true;
    QTest::newRow("case file") << u"%/Affaire.mdb"_qs << QString() << true;
    QTest::newRow("case file that couldn't be made so")
        << u"%/12\\2025.mdb"_qs << QString() << true;
}

void TestChoix::chemins() {
    QFETCH(QString, strChemin);
    QFETCH(QString, strMessage);
    QFETCH(bool, bValide);
    strChemin.replace(u'%', m_bac.chemin({}));
    strMessage.replace(u'%', m_bac.chemin({}));
    const ContenuBase contenu = examinerBase(strChemin, true, m_modeles);
    QCOMPARE(contenu.strMessage, strMessage);
    QCOMPARE(contenu.bValide, bValide);
    QCOMPARE(contenu.strBase, bValide ? strChemin : QString());
}

// Looking changes no file: the template of the last study may be a colleague's.
void TestChoix::etudes() {
    const QString strBase = m_bac.creerAffaire(u"Etudes.mdb"_qs);
    const auto base = ODBC_Connecter(u"Essai"_qs, strBase);
    base->executer(u"Insert Into ETUDE (ID_ETUDE,ID_MODELE,LIB_ETUDE) Values "
                   "(1,Null,'Sans'),(2,3,'Avec'),(3,9,'Inconnu')"_qs);
    const ContenuBase contenu = examinerBase(strBase, false, m_modeles);
    QCOMPARE(contenu.etudes, (QList<tEtudeRecente>{{1, u"Sans"_qs, strBase, u"Générique"_qs},
                                                   {2, u"Avec"_qs, strBase, u"Enquête"_qs},
                                                   {3, u"Inconnu"_qs, strBase, u"Générique"_qs}}));
    QCOMPARE(
        base->selectionnerTexte(
            u"Select Group_Concat(IfNull(ID_MODELE,'-')) From (Select * From ETUDE Order By 1)"_qs),
        u"-,3,9"_qs);
}

void TestChoix::unSeulCheminParFichier() {
    const QString strBase = m_bac.creerAffaire(u"Vraie.mdb"_qs);
    QVERIFY(QFile::link(strBase, m_bac.chemin(u"Lien.mdb"_qs)));
    QVERIFY(QDir(m_bac.chemin({})).mkdir(u"d"_qs));
    for (const QString &strAutre : {u"Lien.mdb"_qs, u"d/../Vraie.mdb"_qs})
        QCOMPARE(examinerBase(m_bac.chemin(strAutre), false, m_modeles).strBase, strBase);
    QCOMPARE(examinerBase(m_bac.chemin(u"d/../Neuve.mdb"_qs), true, m_modeles).strBase,
             m_bac.chemin(u"Neuve.mdb"_qs));
}

QTEST_GUILESS_MAIN(TestChoix)
#include "choix.moc"
