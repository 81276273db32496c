#include "reports/pageetat.h"

#include "dialogs/dialogue.h"
#include "document/etudeouverte.h"
#include "foundation/chaines.h"
#include "foundation/icones.h"
#include "foundation/message.h"
#include "foundation/reglages.h"
#include "reports/choixdepart.h"
#include "reports/requetes.h"
#include "study/arbre.h"
#include "study/chargement.h"
#include "study/construction.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QListWidget>
#include <QToolBar>

namespace {

constexpr int RoleRang = Qt::UserRole; // of a line of the list, among all items

QList<int> rangsCoches(const QListWidget &liste) {
    QList<int> rangs;
    for (int i = 0; i < liste.count(); ++i) {
        if (liste.item(i)->checkState() == Qt::Checked)
            rangs.append(liste.item(i)->data(RoleRang).toInt());
    }
    return rangs;
}

void ajouterLigne(QListWidget &liste, const Article &article, int nRang, Qt::CheckState coche) {
    auto *ligne = new QListWidgetItem(STR_SurUneLigne(article.strTexte));
    ligne->setData(RoleRang, nRang);
    ligne->setCheckState(coche);
    liste.addItem(ligne);
}

// The study as the file has it now, with what is folded on the screen.
ModeleEtude relire(const EtudeOuverte &etude, const ListesAffaire &listes) {
    const ModeleEtude &ecran = etude.modele();
    const DemandeOuverture demande{ecran.lIdEtude, ecran.strLibelleEtude, {}};
    Connexion &connexion = *etude.connexion();
    const LiensAffaire liens{lireElementsAvecPreuves(connexion, ecran.lIdEtude), listes.acteurs};
    QStringList avertissements; // given when the study was opened
    ModeleEtude modele = construireModele(lireLignesEtude(connexion, demande, [](int) {}), liens,
                                          etude.cadre().mesure(), avertissements);
    modele.strLibelleModele = ecran.strLibelleModele;
    modele.Chaines = ecran.Chaines;

    QSet<int> replies;
    for (const auto &[place, element] : ecran.tabElements) {
        if (element.nIndPremierFils && !element.bDeploiement)
            replies.insert(element.lId);
    }
    for (int place = 0; (place = modele.tabElements.suivante(place));) {
        tElement &element = modele.tabElements.modifier(place);
        element.bDeploiement = !replies.contains(element.lId);
    }
    return modele;
}

// The same elements in the study as it was read last.
void retrouver(QList<Article> &articles, const ModeleEtude &modele) {
    QHash<int, int> places;
    for (const auto &[place, element] : modele.tabElements)
        places.insert(element.lId, place);
    for (Article &article : articles) {
        if (!article.nIndElement)
            continue;
        article.nIndElement = places.value(article.lId);
        if (!article.nIndElement)
            throw ErreurLigneAbsente(u"<%1> n'existe plus : un autre utilisateur a dû détruire cet "
                                     "élément."_qs.arg(article.strTexte),
                                     u"elaborer"_qs);
        article.strTexte = texteElement(modele.tabElements[article.nIndElement]);
    }
}

} // namespace

PageEtat::PageEtat(const EtudeOuverte &etude, QWidget *parent)
    : QWidget(parent)
    , m_etude(etude)
    , m_modele(etude.modele())
    , m_cboEtats(creerControle<QComboBox>(u"cboEtats"_qs))
    , m_chkSelectionTitre(creerOption(u"chkSelectionTitre"_qs,
                                      u"Sélection dans le titre (sinon est la première colonne)"_qs,
                                      reglage::SelectionTitre))
    , m_staApplique(creerEtiquette(u"staApplique"_qs))
    , m_lisElements(creerControle<QListWidget>(u"lisElements"_qs))
    , m_chkElementsSelectionnes(creerControle<QCheckBox>(u"chkElementsSelectionnes"_qs))
    , m_chkTableauInverse(
          creerOption(u"chkTableauInverse"_qs, u"Tableau inversé"_qs, reglage::TableauInverse)) {
    disposer();
    lireAffaire();
    for (const EntreeCatalogue &entree : m_catalogue) {
        m_cboEtats->addItem(entree.strTitre);
        const auto *predefini = std::get_if<EtatPredefini>(&entree.definition);
        if (predefini && predefini->nNumero == 1)
            m_cboEtats->setCurrentIndex(m_cboEtats->count() - 1);
    }
    choisirEtat();

    connect(m_cboEtats, &QComboBox::currentIndexChanged, this, &PageEtat::choisirEtat);
    connect(m_lisElements, &QListWidget::itemChanged, this, &PageEtat::cochesChangees);
    connect(m_chkElementsSelectionnes, &QCheckBox::clicked, this,
            [this](bool bCochee) { bCochee ? restreindre() : completer(); });
}

// From the file, where others may have added or destroyed items since the study was opened.
void PageEtat::lireAffaire() {
    QList<tRequeteEtat> requetes;
    tenter([&] {
        Connexion &connexion = *m_etude.connexion();
        const Instantane instantane(connexion);
        m_listes = lireListesAffaire(connexion);
        requetes = BAS_LireRequetes(connexion);
        if (!m_etude.bAdministration())
            m_modele = relire(m_etude, m_listes);
    });
    m_catalogue = catalogueEtats(m_modele, requetes);
}

QToolBar *PageEtat::creerOutils() {
    auto *outils = creerControle<QToolBar>(u"tobSelection"_qs);
    outils->setIconSize({20, 20});
    const auto ajouter = [&](const QString &strCle, const QString &strBulle, Qt::CheckState coche) {
        connect(ajouterBouton(outils, strCle, strCle, strBulle), &QAction::triggered, this,
                [=, this] { cocherTout(coche); });
    };
    ajouter(u"Aucun"_qs, u"Désélectionner tout"_qs, Qt::Unchecked);
    ajouter(u"Tous"_qs, u"Sélectionner tout"_qs, Qt::Checked);
    return outils;
}

void PageEtat::disposer() {
    contenirListe(*m_cboEtats);
    m_lisElements->setSpacing(2);
    m_lisElements->setUniformItemSizes(true);
    m_lisElements->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusProxy(m_cboEtats);

    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins({});
    disposition->addWidget(m_cboEtats);
    disposition->addWidget(m_chkSelectionTitre);
    const auto ajouterRangee = [&](QWidget *gauche, QWidget *droite) {
        auto *rangee = new QHBoxLayout;
        disposition->addLayout(rangee);
        rangee->addWidget(gauche, 1);
        rangee->addWidget(droite);
    };
    ajouterRangee(m_staApplique, creerOutils());
    disposition->addWidget(m_lisElements, 1);
    ajouterRangee(m_chkElementsSelectionnes, m_chkTableauInverse);
}

void PageEtat::choisirEtat() {
    const EntreeCatalogue &etat = m_catalogue.at(m_cboEtats->currentIndex());
    const Vocabulaire &Chaines = m_modele.Chaines;
    m_chkSelectionTitre->setEnabled(std::holds_alternative<EtatPredefini>(etat.definition));
    m_staApplique->setText(
        composer(u"Appliqué aux %1 :", Chaines, {Chaines.mot(etat.liste, Tournure::Pluriel)}));
    m_chkElementsSelectionnes->setText(
        composerMenu(u"%^1", Chaines, {Chaines.mot(etat.liste, Tournure::Selectionnes)}));
    m_chkElementsSelectionnes->setChecked(false);
    m_articles = listerArticles(etat.liste, m_modele, m_listes);
    m_lisElements->clear();
    completer();
    Q_EMIT cochesChangees();
}

// The items that the list lacks come after those that it has.
void PageEtat::completer() {
    QList<bool> presents(m_articles.size(), false);
    for (int i = 0; i < m_lisElements->count(); ++i)
        presents[m_lisElements->item(i)->data(RoleRang).toInt()] = true;
    for (int nRang = 0; nRang < m_articles.size(); ++nRang) {
        if (!presents.at(nRang))
            ajouterLigne(*m_lisElements, m_articles.at(nRang), nRang, Qt::Unchecked);
    }
}

void PageEtat::restreindre() {
    const QList<int> rangs = rangsCoches(*m_lisElements);
    m_lisElements->clear();
    for (const int nRang : rangs)
        ajouterLigne(*m_lisElements, m_articles.at(nRang), nRang, Qt::Checked);
}

void PageEtat::cocherTout(Qt::CheckState coche) {
    QSignalBlocker silence(m_lisElements);
    for (int i = 0; i < m_lisElements->count(); ++i)
        m_lisElements->item(i)->setCheckState(coche);
    silence.unblock();
    Q_EMIT cochesChangees();
}

bool PageEtat::bElementsCoches() const {
    return !rangsCoches(*m_lisElements).isEmpty();
}

ChoixEtat PageEtat::choix() const {
    QList<Article> articles;
    for (const int nRang : rangsCoches(*m_lisElements))
        articles.append(m_articles.at(nRang));
    return {.etat = m_catalogue.at(m_cboEtats->currentIndex()),
            .articles = articles,
            .bSelectionDansTitre = m_chkSelectionTitre->isChecked(),
            .bTableauInverse = m_chkTableauInverse->isChecked()};
}

QList<Etat> PageEtat::elaborer() {
    ChoixEtat choisi = choix();
    const Instantane instantane(*m_etude.connexion());
    if (!m_etude.bAdministration()) {
        m_modele = relire(m_etude, lireListesAffaire(*m_etude.connexion()));
        retrouver(choisi.articles, m_modele);
    }
    return elaborerEtats(choisi, m_modele, *m_etude.connexion());
}

QString PageEtat::strOrigine() const {
    return origineEtat(m_modele, *m_etude.connexion());
}

void PageEtat::enregistrerOptions() const {
    SYS_EcrireLongRegistration(reglage::SelectionTitre, m_chkSelectionTitre->isChecked());
    SYS_EcrireLongRegistration(reglage::TableauInverse, m_chkTableauInverse->isChecked());
}
