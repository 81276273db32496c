#include "frame/menus.h"

#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/icones.h"
#include "foundation/menupopup.h"
#include "workbench/atelier.h"

#include <QActionGroup>
#include <QMainWindow>
#include <QMenuBar>
#include <QToolBar>
#include <QToolButton>

namespace {

// In the order of Onglet.
constexpr Commande onglets[] = {Commande::AfficherEtapes, Commande::AfficherHypotheses,
                                Commande::AfficherTemoins, Commande::AfficherPieces};

const DescriptionCommande &description(Commande commande) {
    return *std::ranges::find(descriptionsCommandes(), commande, &DescriptionCommande::commande);
}

QToolBar *ajouterBarre(QMainWindow &fenetre, Qt::ToolBarArea cote, const QString &strNom,
                       const QString &strTitre) {
    auto *barre = creerControle<QToolBar>(strNom, strTitre, &fenetre);
    barre->setMovable(false);
    fenetre.addToolBar(cote, barre);
    return barre;
}

} // namespace

Menus::Menus(QMainWindow &fenetre, const Commandes &commandes, bool bModeDebug)
    : QObject(&fenetre)
    , m_fenetre(fenetre)
    , m_commandes(commandes)
    , m_outils(new QActionGroup(this)) {
    // A desktop's own menu bar never shows the menus that only come with a study.
    fenetre.menuBar()->setNativeMenuBar(false);
    ajouterMenu(u"mnuFichier"_qs, u"&Fichier"_qs);
    QMenu *edition = ajouterMenu(u"mnuEdition"_qs, u"&Edition"_qs);
    ajouterMenu(u"mnuEditionCopier"_qs, u"Co&pier"_qs, edition)
        ->menuAction()
        ->setObjectName(u"mnuEdition_1"_qs);
    ajouterMenu(u"mnuAffichage"_qs, u"&Affichage"_qs);
    ajouterMenu(u"mnuFenetre"_qs, u"Fe&nêtre"_qs);
    ajouterMenu(u"mnuDebug"_qs, u"&Debug"_qs)->menuAction()->setVisible(bModeDebug);
    ajouterMenu(u"mnuAbout"_qs, u"?"_qs);
    ajouterEntrees();
    menuFenetre()->addSeparator();

    auto *groupe = new QActionGroup(this); // the shown tab can't be unchecked
    for (Commande onglet : onglets)
        groupe->addAction(m_entrees.at(onglet))->setCheckable(true);
    m_entrees.at(Commande::Coordonnees)->setCheckable(true);
    ajouterBoutons();
    ajouterOutils();
}

QMenu *Menus::ajouterMenu(const QString &strNom, const QString &strTitre, QMenu *parent) {
    QMenu *menu = parent ? parent->addMenu(strTitre) : m_fenetre.menuBar()->addMenu(strTitre);
    menu->setObjectName(strNom + u"Popup"_qs);
    reglerTouchesAcces(*menu);
    m_menus.insert(strNom, menu);
    return menu;
}

// A menu leaves out a separator that has nothing visible to separate.
void Menus::ajouterEntrees() {
    QHash<QMenu *, int> derniers;
    for (const DescriptionCommande &d : descriptionsCommandes()) {
        const QString strNom = d.strNom.toString();
        QMenu *menu = m_menus.value(strNom.section(u'_', 0, 0));
        if (!menu)
            continue;
        const int nIndex = strNom.section(u'_', 1).toInt();
        if (std::exchange(derniers[menu], nIndex) + 1 < nIndex)
            menu->addSeparator();
        QAction *entree = menu->addAction(d.strLibelle.toString());
        entree->setObjectName(strNom);
        entree->setShortcut(QKeySequence(d.strRaccourci.toString()));
        m_entrees[d.commande] = entree;
        lier(entree, d.commande);
    }
}

void Menus::lier(QAction *action, Commande commande) {
    connect(action, &QAction::triggered, this,
            [this, commande] { Q_EMIT commandeChoisie(commande); });
}

void Menus::ajouterBoutons() {
    QToolBar *tobBoutons =
        ajouterBarre(m_fenetre, Qt::TopToolBarArea, u"tobBoutons"_qs, u"Commandes"_qs);
    const auto ajouter = [&](Commande commande, const QString &strSuffixe = {}) {
        const DescriptionCommande &d = description(commande);
        const QString strCle = d.strImage.toString() + strSuffixe;
        QAction *bouton = ajouterBouton(tobBoutons, strCle, strCle, d.strInfoBulle.toString());
        m_boutons.emplace(commande, bouton);
        lier(bouton, commande);
    };
    using enum Commande;
    const QList<QList<Commande>> groupes{{Nouveau, Ouvrir},
                                         {Imprimer},
                                         {Commentaire},
                                         {CopierAvecCouleurs},
                                         {Rechercher, RechercherSuivant},
                                         {ZoomAvant, VueNormale, ZoomArriere},
                                         {Aide}};
    for (const QList<Commande> &groupe : groupes) {
        if (!m_boutons.empty())
            tobBoutons->addSeparator();
        for (Commande commande : groupe)
            ajouter(commande);
        if (groupe.contains(Commentaire))
            ajouter(Commentaire, u"_renseigne"_qs);
    }
}

void Menus::ajouterOutils() {
    QToolBar *tobOutils =
        ajouterBarre(m_fenetre, Qt::LeftToolBarArea, u"tobOutils"_qs, u"Outils"_qs);
    // In the order of Outil.
    const std::pair<QString, QString> outils[] = {
        {u"Creation"_qs, u"Création"_qs},         {u"Flux"_qs, u"Flux (Lien)"_qs},
        {u"Modification"_qs, u"Modification"_qs}, {u"Destruction"_qs, u"Destruction"_qs},
        {u"Preuves"_qs, u"Preuves"_qs},           {u"Jugement"_qs, u"Jugement"_qs}};
    for (const auto &[strCle, strInfoBulle] : outils) {
        const QString strImage = strCle == u"Flux"_qs ? u"Attachement"_qs : strCle;
        m_outils->addAction(ajouterBouton(tobOutils, strCle, strImage, strInfoBulle))
            ->setCheckable(true);
    }
    connect(m_outils, &QActionGroup::triggered, this, &Menus::outilChoisi);
}

void Menus::actualiser(Atelier *courant) {
    const auto etude = courant ? std::optional(courant->etat()) : std::nullopt;
    const EtatCommandes etat = GES_EtablirEtatBoutons(etude);
    const auto estPossible = [&](Commande commande) {
        const auto bPossible = description(commande).bPossible;
        return (!bPossible || etat.*bPossible) &&
               (m_commandes.estPossible(commande) ||
                (courant && courant->commandes().estPossible(commande)));
    };
    for (const auto &[commande, entree] : m_entrees) {
        const DescriptionCommande &d = description(commande);
        entree->setEnabled(estPossible(commande));
        if (d.bPossible == &EtatCommandes::bEtude)
            entree->setVisible(etat.bEtude);
        if (courant && !d.strLibelle.isEmpty())
            entree->setText(composerMenu(d.strLibelle, courant->modele().Chaines));
    }
    for (const auto &[commande, bouton] : m_boutons)
        bouton->setEnabled(estPossible(commande));
    for (const QString &strMenu : {u"mnuEdition"_qs, u"mnuAffichage"_qs, u"mnuFenetre"_qs})
        m_menus.value(strMenu)->menuAction()->setVisible(etat.bEtude);
    m_menus.value(u"mnuEditionCopier"_qs)->menuAction()->setEnabled(etat.bCopier);

    const auto commentaire = m_boutons.lower_bound(Commande::Commentaire);
    commentaire->second->setVisible(!etat.bCommentaireRenseigne);
    std::next(commentaire)->second->setVisible(etat.bCommentaireRenseigne);
    for (int i = 0; i < std::ssize(onglets); ++i)
        m_entrees.at(onglets[i])->setChecked(etude && etude->onglet == Onglet(i));
    m_entrees.at(Commande::Coordonnees)->setChecked(etude && etude->bCoordonnees);

    m_outils->setEnabled(etat.bOutils);
    if (courant) {
        const Vocabulaire &Chaines = courant->modele().Chaines;
        QAction *preuves = m_outils->actions().at(int(Outil::Preuves));
        preuves->setText(composerMenu(u"[Preuves]", Chaines));
        // What looks like HTML would be shown as such, and could load files.
        QString strInfoBulle = composer(u"[Preuves]", Chaines);
        if (Qt::mightBeRichText(strInfoBulle))
            strInfoBulle = Qt::convertFromPlainText(strInfoBulle);
        preuves->setToolTip(strInfoBulle);
    } else {
        m_outils->actions().constFirst()->setChecked(true);
    }
}

void Menus::montrerRecentes(const QList<tEtudeRecente> &etudes) {
    for (int i = 0; i < std::ssize(commandesRecentes); ++i) {
        QAction *entree = m_entrees.at(commandesRecentes[i]);
        entree->setVisible(i < etudes.size());
        if (i < etudes.size())
            entree->setText(u"&%1 "_qs.arg(i + 1) +
                            STR_DoublerEsperluettes(STR_Abreger(etudes.at(i).strLibelleEtude, 80) +
                                                    u" ["_qs + etudes.at(i).strBase + u']'));
    }
}

Outil Menus::outil() const {
    return Outil(m_outils->actions().indexOf(m_outils->checkedAction()));
}
