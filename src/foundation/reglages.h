#pragma once

#include <QString>
#include <QStringList>

// What the program remembers from one run to the next, in the user's own file. A value that this
// file lacks is read from the system-wide one, where an administrator can preset it.

// One remembered value: its name in the file, and what it is until somebody chooses.
struct ReglageEntier {
    const char16_t *strNom;
    int lDefaut; // flags are 0 or 1
};
struct ReglageTexte {
    const char16_t *strNom;
    const char16_t *strDefaut;
};

namespace reglage {
inline constexpr ReglageEntier ModeDebug{u"Mode Debug", 0};
inline constexpr ReglageEntier ExemplePropose{u"Exemple proposé", 0}; // once, on the first start
// Only kept in the file: nothing starts an editor.
inline constexpr ReglageTexte EditeurUtilise{u"Editeur utilisé", u"Notepad.exe"};
inline constexpr ReglageTexte NomUtilisateur{u"Utilisateur/Name", u"Nom inconnu"};
inline constexpr ReglageTexte SocieteUtilisateur{u"Utilisateur/Company", u""};
inline constexpr ReglageTexte NumeroUtilisateur{u"Utilisateur/Number", u""};

// Files; a relative path starts at the program's folder.
inline constexpr ReglageTexte BaseSource{u"Base source", u"Base source VAREK.mdb"};
// Left as it is, it means the user's own copy of this file.
inline constexpr ReglageTexte BaseModeles{u"Base des modèles",
                                          u"Modèles pour l'application VAREK.mdb"};
inline constexpr ReglageTexte AideEnLigne{u"Aide en ligne", u"aide/index.html"};

// Colours are 24-bit values in blue-green-red order.
inline constexpr ReglageEntier CouleurValide{u"Couleur d'un élément validé", 0x95FF95};
inline constexpr ReglageEntier CouleurPartiellementValide{
    u"Couleur d'un élément partiellement validé", 0x60A4F4};
inline constexpr ReglageEntier CouleurNonValide{u"Couleur d'un élément non validé", 0x8080FF};
inline constexpr ReglageEntier CouleurAutre{u"Couleur d'un élément autre", 0xFFDEAD};

// Display.
inline constexpr ReglageEntier MemorisationArchitecture{
    u"Mémorisation de l'architecture lors des phases déploiement/repliement", 0};
inline constexpr ReglageEntier PresenceCoordonneesEtapes{u"Présence des coordonnées des étapes", 0};
inline constexpr ReglageEntier PresenceCoordonneesElements{u"Présence des coordonnées des éléments",
                                                           0};
inline constexpr ReglageEntier PresenceGrille{u"Présence de la grille", 1};
inline constexpr ReglageEntier PlacementAutoLibelles{u"Placement automatique des libellés", 1};
inline constexpr ReglageEntier CouleurFondSysteme{u"Couleur du fond système", 1};

// Printing and export.
inline constexpr ReglageEntier Orientation{u"Orientation de l'impression", 1};
inline constexpr ReglageEntier CouleurElements{u"Interprétation de la couleur des éléments", 0};
inline constexpr ReglageEntier CouleurFlux{u"Interprétation de la couleur des flux", 0};
inline constexpr ReglageEntier CouleurEtapes{u"Interprétation de la couleur des étapes", 0};
inline constexpr ReglageEntier SelectionTitre{u"Sélection dans le titre", 0};
inline constexpr ReglageEntier TableauInverse{u"Tableau inversé", 0};
inline constexpr ReglageEntier ApparitionTitre{u"Apparition du titre", 1};
inline constexpr ReglageEntier ApparitionDate{u"Apparition de la date", 1};
inline constexpr ReglageEntier ApparitionEtude{u"Apparition de l'étude", 1};
inline constexpr ReglageEntier PresenceEtatTitre{u"Présence de l'état en titre", 1};
inline constexpr ReglageTexte Titre{u"Titre", u""};
inline constexpr ReglageEntier LargeurEtapeMosaique{u"Largeur étape mosaique lors de l'impression",
                                                    40};
inline constexpr ReglageEntier LargeurHypotheseMosaique{
    u"Largeur hypothèse mosaique lors de l'impression", 40};
} // namespace reglage

// Reading gives the default when there is no value, or none of the right kind.
int SYS_LireLongRegistration(const ReglageEntier &reglage);
QString SYS_LireChaineRegistration(const ReglageTexte &reglage);
// Writing throws Erreur when the user's file can't be written.
void SYS_EcrireLongRegistration(const ReglageEntier &reglage, int lValeur);
void SYS_EcrireChaineRegistration(const ReglageTexte &reglage, const QString &strValeur);

// A list of texts under one key, numbered from "1" on; writing replaces it whole.
QStringList SYS_LireListeRegistration(const QString &strCle);
void SYS_EcrireListeRegistration(const QString &strCle, const QStringList &valeurs);

// The settings that the program works with. They are read once; who changes one also writes it.
class Reglages {
public:
    bool bModeDebug = false;

    QString strNomUtilisateur;
    QString strSocieteUtilisateur;
    QString strNumeroUtilisateur; // ten digits that tell this user from all others

    QString strBaseSource; // full paths
    QString strBaseModeles;
    QString strAideEnLigne;

    int lCouleurValide = 0;
    int lCouleurPartiellementValide = 0;
    int lCouleurNonValide = 0;
    int lCouleurAutre = 0;

    bool bMemorisationArchitecture = false;
    bool bPresenceCoordonneesEtapes = false;
    bool bPresenceCoordonneesElements = false;
    bool bPresenceGrille = true;
    bool bPlacementAutoLibelles = true;
    bool bCouleurFondSysteme = true; // the plans lie on the colour of the windows, else on white
    int nOrientation = 1;            // 1 portrait, 2 landscape
};

// What is missing takes its default; a missing user number is drawn.
Reglages INI_LireRegistration();
// Gives a lasting value to each of these settings that has none yet. Throws Erreur when the user's
// file can't be written: the settings then hold for this run only.
void INI_EcrireDefauts(const Reglages &reglages);
// Gives the user his own copy of the shipped templates, when the settings name it and he has none
// yet. Throws Erreur when it can't be made: the settings then name the shipped ones for this run.
void INI_CopierModeles(Reglages &reglages);
