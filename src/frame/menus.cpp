#include "frame/menus.h"

#include "foundation/chaines.h"
#include "frame/icones.h"

#include <QActionGroup>
#include <QMainWindow>
#include <QMenuBar>
#include <QSet>
#include <QToolBar>
#include <QToolButton>

// An entry without a text is a separator; one without a condition can always be used.
struct Menus::Entree {
    int nIndex;
    QString strTexte = {};
    bool EtatCommandes::*bPossible = nullptr;
    QKeySequence raccourci = {};
};

struct Menus::Bouton {
    QString strCle;
    QString strInfoBulle;
    bool EtatCommandes::*bPossible = nullptr;
};

namespace {

using E = EtatCommandes;

// Commands that the program doesn't have yet: they stand there disabled.
const QSet<QString> &commandesAVenir() {
    static const QSet<QString> noms{u"mnuFichier_5"_qs,
                                    u"mnuFichier_8"_qs,
                                    u"mnuFichier_10"_qs,
                                    u"mnuFichier_12"_qs,
                                    u"mnuFichier_14"_qs,
                                    u"mnuEditionCopier_1"_qs,
                                    u"mnuEditionCopier_2"_qs,
                                    u"mnuEdition_3"_qs,
                                    u"mnuEdition_4"_qs,
                                    u"mnuAffichage_15"_qs,
                                    u"mnuDebug_1"_qs,
                                    u"tobBoutons_Imprimer"_qs,
                                    u"tobBoutons_Copier"_qs,
                                    u"tobBoutons_Commentaire"_qs,
                                    u"tobBoutons_Commentaire_renseigne"_qs,
                                    u"tobBoutons_Rechercher"_qs,
                                    u"tobBoutons_Rechercher_suivant"_qs};
    return noms;
}

constexpr int nPremiereRecente = 16;
constexpr int nNbRecentes = 4;

// Entries of the File menu that are there while a study is current.
constexpr int fichierEtude[] = {3, 5, 8, 9, 10, 11, 12, 13};

} // namespace

Menus::Menus(QMainWindow &fenetre, bool bModeDebug)
    : QObject(&fenetre), m_fenetre(fenetre), m_outils(new QActionGroup(this)) {
    QList<Entree> fichier{{1, u"&Nouveau..."_qs, nullptr, QKeySequence(u"Ctrl+N"_qs)},
                          {2, u"&Ouvrir..."_qs, nullptr, QKeySequence(u"Ctrl+O"_qs)},
                          {3, u"&Fermer"_qs, &E::bEtude},
                          {4},
                          {5, u"D&upliquer..."_qs, &E::bEtude},
                          {6, u"&Détruire..."_qs},
                          {7},
                          {8, u"&Exporter..."_qs, &E::bEtude},
                          {9},
                          {10, u"&Propriétés..."_qs, &E::bEtude},
                          {11},
                          {12, u"&Imprimer..."_qs, &E::bEtude, QKeySequence(u"Ctrl+P"_qs)},
                          {13},
                          {14, u"Gestion des &modèles..."_qs},
                          {15}};
    for (int i = 0; i < nNbRecentes; ++i)
        fichier.append(Entree{nPremiereRecente + i, u"&%1"_qs.arg(i + 1)});
    fichier.append(Entree{20});
    fichier.append(Entree{30, u"&Quitter"_qs, nullptr, QKeySequence(u"Ctrl+Q"_qs)});
    ajouterMenu(u"mnuFichier"_qs, u"&Fichier"_qs, fichier);

    QMenu *edition =
        ajouterMenu(u"mnuEdition"_qs, u"&Edition"_qs,
                    {{2},
                     {3, u"&Rechercher..."_qs, &E::bRechercher, QKeySequence(u"Ctrl+F"_qs)},
                     {4, u"&Suivant"_qs, &E::bRechercherSuivant, QKeySequence(u"F3"_qs)}});
    QMenu *copier =
        ajouterMenu(u"mnuEditionCopier"_qs, u"Co&pier"_qs,
                    {{1, u"&avec les couleurs"_qs, &E::bCopier, QKeySequence(u"Ctrl+C"_qs)},
                     {2, u"&sans les couleurs"_qs, &E::bCopier}},
                    edition);
    lier(copier->menuAction(), u"mnuEdition_1"_qs, &E::bCopier);

    QMenu *affichage = ajouterMenu(u"mnuAffichage"_qs, u"&Affichage"_qs,
                                   {{1, u"Plan &Étapes"_qs},
                                    {2, u"Plan &Hypothèses"_qs},
                                    {3, u"&Témoins"_qs},
                                    {4, u"&Pièces"_qs},
                                    {5},
                                    {6, u"Dé&ployer tout"_qs, &E::bDeployerTout},
                                    {7, u"&Replier tout"_qs, &E::bReplierTout},
                                    {8},
                                    {9, u"&Zoom avant"_qs, &E::bZoomAvant},
                                    {10, u"Vue &normale"_qs, &E::bZoomNormal},
                                    {11, u"Zoom &arrière"_qs, &E::bZoomArriere},
                                    {12},
                                    {13, u"&Coordonnées"_qs, &E::bCoordonnees},
                                    {14},
                                    {15, u"&Paramètres..."_qs, &E::bModifiable}});
    auto *onglets = new QActionGroup(this); // the shown one can't be unchecked
    for (int nIndex : {1, 2, 3, 4})
        onglets->addAction(action(u"mnuAffichage_%1"_qs.arg(nIndex)))->setCheckable(true);
    action(u"mnuAffichage_13"_qs)->setCheckable(true);

    m_menuFenetre = ajouterMenu(u"mnuFenetre"_qs, u"Fe&nêtre"_qs,
                                {{1, u"Mosaïque &horizontale"_qs},
                                 {2, u"Mosaïque &verticale"_qs},
                                 {3, u"&En cascade"_qs},
                                 {4, u"&Réorganiser les icônes"_qs},
                                 {5}});
    m_menusEtude = {edition, affichage, m_menuFenetre};

    ajouterMenu(u"mnuDebug"_qs, u"&Debug"_qs, {{1, u"Editer le fichier &LOG"_qs}})
        ->menuAction()
        ->setVisible(bModeDebug);
    ajouterMenu(u"mnuAbout"_qs, u"?"_qs,
                {{1, u"&Index"_qs, nullptr, QKeySequence(u"F1"_qs)},
                 {2, u"&Utiliser l'aide"_qs},
                 {3},
                 {4, u"&A propos..."_qs}});
    ajouterBoutons();
    ajouterOutils();
    montrerRecentes({});
    actualiser({}, false);
}

QMenu *Menus::ajouterMenu(const QString &strNom, const QString &strTitre,
                          const QList<Entree> &entrees, QMenu *parent) {
    auto *menu = new QMenu(strTitre, &m_fenetre);
    menu->setObjectName(strNom + u"Popup"_qs);
    if (parent)
        parent->insertMenu(parent->actions().value(0), menu);
    else
        m_fenetre.menuBar()->addMenu(menu);
    for (const Entree &entree : entrees) {
        const QString strNomEntree = strNom + u"_%1"_qs.arg(entree.nIndex);
        QAction *action =
            entree.strTexte.isEmpty() ? menu->addSeparator() : menu->addAction(entree.strTexte);
        action->setObjectName(strNomEntree);
        action->setShortcut(entree.raccourci);
        lier(action, strNomEntree, entree.bPossible);
        connect(action, &QAction::triggered, this,
                [this, strNom, nIndex = entree.nIndex] { Q_EMIT entreeChoisie(strNom, nIndex); });
    }
    return menu;
}

void Menus::lier(QAction *action, const QString &strNom, bool EtatCommandes::*bPossible) {
    m_actions.insert(strNom, action);
    if (commandesAVenir().contains(strNom))
        action->setEnabled(false);
    else if (bPossible)
        m_conditions.insert(action, bPossible);
}

void Menus::ajouterBoutons() {
    auto *tobBoutons = new QToolBar(u"Commandes"_qs, &m_fenetre);
    tobBoutons->setObjectName(u"tobBoutons"_qs);
    tobBoutons->setMovable(false);
    m_fenetre.addToolBar(Qt::TopToolBarArea, tobBoutons);
    const Bouton boutons[] = {
        {u"Nouveau"_qs, u"Nouvelle étude"_qs},
        {u"Ouvrir"_qs, u"Ouvrir une étude"_qs},
        {},
        {u"Imprimer"_qs, u"Imprimer"_qs, &E::bEtude},
        {},
        {u"Commentaire"_qs, u"Commentaire"_qs, &E::bModifiable},
        {u"Commentaire_renseigne"_qs, u"Commentaire"_qs, &E::bModifiable},
        {},
        {u"Copier"_qs, u"Copier avec interprétation de la couleur"_qs, &E::bCopier},
        {},
        {u"Rechercher"_qs, u"Rechercher"_qs, &E::bRechercher},
        {u"Rechercher_suivant"_qs, u"Rechercher suivant"_qs, &E::bRechercherSuivant},
        {},
        {u"Zoom_Avant"_qs, u"Zoom avant"_qs, &E::bZoomAvant},
        {u"Zoom_normal"_qs, u"Vue normale"_qs, &E::bZoomNormal},
        {u"Zoom_arriere"_qs, u"Zoom arrière"_qs, &E::bZoomArriere},
        {},
        {u"Aide"_qs, u"Aide"_qs}};
    for (const Bouton &bouton : boutons) {
        if (bouton.strCle.isEmpty()) {
            tobBoutons->addSeparator();
            continue;
        }
        QAction *action = tobBoutons->addAction(icone(bouton.strCle), bouton.strInfoBulle);
        const QString strNom = u"tobBoutons_"_qs + bouton.strCle;
        tobBoutons->widgetForAction(action)->setObjectName(strNom);
        lier(action, strNom, bouton.bPossible);
        connect(action, &QAction::triggered, this,
                [this, strCle = bouton.strCle] { Q_EMIT boutonChoisi(strCle); });
    }
}

void Menus::ajouterOutils() {
    auto *tobOutils = new QToolBar(u"Outils"_qs, &m_fenetre);
    tobOutils->setObjectName(u"tobOutils"_qs);
    tobOutils->setMovable(false);
    m_fenetre.addToolBar(Qt::LeftToolBarArea, tobOutils);
    // In the order of Outil.
    const std::pair<QString, QString> outils[] = {
        {u"Creation"_qs, u"Création"_qs},         {u"Flux"_qs, u"Flux (Lien)"_qs},
        {u"Modification"_qs, u"Modification"_qs}, {u"Destruction"_qs, u"Destruction"_qs},
        {u"Preuves"_qs, u"Preuves"_qs},           {u"Jugement"_qs, u"Jugement"_qs}};
    for (const auto &[strCle, strInfoBulle] : outils) {
        const QString strImage = strCle == u"Flux"_qs ? u"Attachement"_qs : strCle;
        QAction *action = tobOutils->addAction(icone(strImage), strInfoBulle);
        const QString strNom = u"tobOutils_"_qs + strCle;
        tobOutils->widgetForAction(action)->setObjectName(strNom);
        action->setCheckable(true);
        m_outils->addAction(action);
        lier(action, strNom, &E::bOutils);
    }
    m_outils->actions().constFirst()->setChecked(true);
    connect(m_outils, &QActionGroup::triggered, this, &Menus::outilChoisi);
}

void Menus::actualiser(const std::optional<EtatEtude> &etude, bool bCoordonnees) {
    const EtatCommandes etat = GES_EtablirEtatBoutons(etude);
    for (auto [action, bPossible] : m_conditions.asKeyValueRange())
        action->setEnabled(etat.*bPossible);
    for (QMenu *menu : m_menusEtude)
        menu->menuAction()->setVisible(etat.bEtude);
    for (int nIndex : fichierEtude)
        action(u"mnuFichier_%1"_qs.arg(nIndex))->setVisible(etat.bEtude);
    action(u"tobBoutons_Commentaire"_qs)->setVisible(!etat.bCommentaireRenseigne);
    action(u"tobBoutons_Commentaire_renseigne"_qs)->setVisible(etat.bCommentaireRenseigne);
    for (int i = 1; i <= 4; ++i)
        action(u"mnuAffichage_%1"_qs.arg(i))->setChecked(etude && int(etude->onglet) == i - 1);
    action(u"mnuAffichage_13"_qs)->setChecked(bCoordonnees);
    if (!etude)
        m_outils->actions().constFirst()->setChecked(true);
}

void Menus::montrerRecentes(const QList<tEtudeRecente> &etudes) {
    for (int i = 0; i < nNbRecentes; ++i) {
        QAction *entree = action(u"mnuFichier_%1"_qs.arg(nPremiereRecente + i));
        entree->setVisible(i < etudes.size());
        if (i < etudes.size())
            entree->setText(u"&%1 "_qs.arg(i + 1) +
                            STR_DoublerEsperluettes(etudes.at(i).strLibelleEtude + u" ["_qs +
                                                    etudes.at(i).strBase + u']'));
    }
    action(u"mnuFichier_20"_qs)->setVisible(!etudes.isEmpty());
}

void Menus::nommer(const QHash<QString, QString> &libelles) {
    for (auto [strNom, strTexte] : libelles.asKeyValueRange()) {
        if (QAction *nomme = action(strNom))
            nomme->setText(strTexte);
    }
}

Outil Menus::outil() const {
    return Outil(m_outils->actions().indexOf(m_outils->checkedAction()));
}
