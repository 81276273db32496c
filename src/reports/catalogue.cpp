#include "reports/catalogue.h"

#include "foundation/chaines.h"

#include <algorithm>

namespace {

using Besoin = Forme::Besoin;
constexpr Forme argumentaire{TAB_ElaborerArgumentaire, Besoin::Rien};
constexpr Forme commentaire{TAB_ElaborerCommentaire, Besoin::Rien};
constexpr Forme jugement{TAB_ElaborerJugement, Besoin::Rien};
constexpr Forme preuves{TAB_ElaborerPreuves, Besoin::Preuves};
constexpr Forme pieces{TAB_ElaborerPieces, Besoin::Preuves};
constexpr Forme commentairePieces{TAB_ElaborerCommentairePieces, Besoin::Preuves};
constexpr Forme piecesCommentees{TAB_ElaborerPiecesCommentees, Besoin::Preuves};
constexpr Forme piecesTemoin{TAB_ElaborerPiecesTemoin, Besoin::Preuves};
constexpr Forme temoins{TAB_ElaborerTemoins, Besoin::Preuves};
constexpr Forme commentaireTemoins{TAB_ElaborerCommentaireTemoins, Besoin::Preuves};
constexpr Forme temoinsCommentes{TAB_ElaborerTemoinsCommentes, Besoin::Preuves};
constexpr Forme temoinsPiece{TAB_ElaborerTemoinsPiece, Besoin::Preuves};
constexpr Forme citations{TAB_ElaborerCitations, Besoin::Citations};
constexpr Forme liste{TAB_ElaborerListe, Besoin::Rien};
constexpr Forme dossierTemoin{TAB_ElaborerListeTemoins, Besoin::Rien};
constexpr Forme dossierPiece{TAB_ElaborerListePieces, Besoin::Rien};

constexpr Concept etape = Concept::Etape, hypothese = Concept::Hypothese,
                  argument = Concept::Argument, contre = Concept::Contre, temoin = Concept::Temoin,
                  piece = Concept::Piece, acteur = Concept::Acteur;

struct Sorte {
    int nNumero;
    Forme forme;
    Concept liste;
    Concept niveau;
    QStringView strTitre; // see composer(); %1 is the name of the template
};

// clang-format off
constexpr Sorte sortes[] = {
    { 1, argumentaire,       etape,     contre,    u"%^1"},
    { 2, pieces,             etape,     etape,     u"[Preuves] des [étapes] ([pièces])"},
    { 3, temoins,            etape,     etape,     u"[Preuves] des [étapes] ([témoins])"},
    { 4, pieces,             etape,     hypothese, u"[Preuves] des [hypothèses] propres à [une étape] ([pièces])"},
    { 5, temoins,            etape,     hypothese, u"[Preuves] des [hypothèses] propres à [une étape] ([témoins])"},
    { 6, pieces,             etape,     argument,  u"[Preuves] des [arguments] propres à [une hypothèse] ([pièces])"},
    { 7, temoins,            etape,     argument,  u"[Preuves] des [arguments] propres à [une hypothèse] ([témoins])"},
    { 8, pieces,             etape,     contre,    u"[Preuves] des [contre-arguments propres] à [une hypothèse] ([pièces])"},
    { 9, temoins,            etape,     contre,    u"[Preuves] des [contre-arguments propres] à [une hypothèse] ([témoins])"},
    {10, piecesTemoin,       etape,     etape,     u"[Témoins] ayant un lien avec les [pièces] d'[une étape]"},
    {11, temoinsPiece,       etape,     etape,     u"[Pièces] ayant un lien avec [un témoin] d'[une étape]"},
    {12, piecesTemoin,       etape,     hypothese, u"[Témoins] ayant un lien avec les [pièces] d'[une hypothèse]"},
    {13, temoinsPiece,       etape,     hypothese, u"[Pièces] ayant un lien avec [un témoin] d'[une hypothèse]"},
    {14, piecesTemoin,       etape,     argument,  u"[Témoins] ayant un lien avec les [pièces] d'[un argument]"},
    {15, temoinsPiece,       etape,     argument,  u"[Pièces] ayant un lien avec [un témoin] d'[un argument]"},
    {16, piecesTemoin,       etape,     contre,    u"[Témoins] ayant un lien avec les [pièces] d'[un contre-argument]"},
    {17, temoinsPiece,       etape,     contre,    u"[Pièces] ayant un lien avec [un témoin] d'[un contre-argument]"},
    {18, jugement,           etape,     hypothese, u"Jugement"},
    {19, preuves,            etape,     etape,     u"Liste [des preuves relatives] à [une étape]"},
    {20, preuves,            hypothese, hypothese, u"Liste [des preuves relatives] à [une hypothèse]"},
    {21, preuves,            argument,  argument,  u"Liste [des preuves relatives] à [un argument]"},
    {22, preuves,            contre,    contre,    u"Liste [des preuves relatives] à [un contre-argument]"},
    {23, commentaire,        etape,     etape,     u"Liste des [étapes]"},
    {24, commentaire,        hypothese, hypothese, u"Liste des [hypothèses]"},
    {25, commentaire,        argument,  argument,  u"Liste des [arguments]"},
    {26, commentaire,        contre,    contre,    u"Liste des [contre-arguments]"},
    {27, liste,              temoin,    temoin,    u"Liste des [témoins]"},
    {28, liste,              piece,     piece,     u"Liste des [pièces]"},
    {29, dossierTemoin,      temoin,    temoin,    u"Dossier [des témoins]"},
    {30, citations,          temoin,    temoin,    u"Dossier [des témoins] en tant que [preuves]"},
    {31, dossierPiece,       piece,     piece,     u"Dossier [des pièces]"},
    {32, citations,          piece,     piece,     u"Dossier [des pièces] en tant que [preuves]"},
    {35, piecesCommentees,   etape,     etape,     u"Commentaires des [pièces liées] aux [étapes]"},
    {36, temoinsCommentes,   etape,     etape,     u"Commentaires des [témoins liés] aux [étapes]"},
    {37, piecesCommentees,   etape,     hypothese,
         u"Commentaires des [pièces liées] aux [hypothèses] propres à [une étape]"},
    {38, temoinsCommentes,   etape,     hypothese,
         u"Commentaires des [témoins liés] aux [hypothèses] propres à [une étape]"},
    {39, piecesCommentees,   etape,     argument,
         u"Commentaires des [pièces liées] aux [arguments] propres à [une hypothèse]"},
    {40, temoinsCommentes,   etape,     argument,
         u"Commentaires des [témoins liés] aux [arguments] propres à [une hypothèse]"},
    {41, piecesCommentees,   etape,     contre,
         u"Commentaires des [pièces liées] aux [contre-arguments] propres à [une hypothèse]"},
    {42, temoinsCommentes,   etape,     contre,
         u"Commentaires des [témoins liés] aux [contre-arguments] propres à [une hypothèse]"},
    {43, commentaire,        etape,     etape,     u"Commentaires des [étapes]"},
    {44, commentaire,        etape,     hypothese, u"Commentaires des [hypothèses] propres à [une étape]"},
    {45, commentaire,        etape,     argument,  u"Commentaires des [arguments] propres aux [hypothèses] d'[une étape]"},
    {46, commentaire,        etape,     contre,    u"Commentaires des [contre-arguments] propres aux [hypothèses] d'[une étape]"},
    {47, liste,              acteur,    acteur,    u"Liste des [acteurs]"},
    {48, commentairePieces,  etape,     etape,     u"Commentaires des [caractéristiques] ([Preuves] des [étapes])"},
    {49, commentaireTemoins, etape,     etape,     u"Commentaires des [témoignages] ([Preuves] des [étapes])"},
    {50, commentairePieces,  hypothese, hypothese, u"Commentaires des [caractéristiques] ([Preuves] des [hypothèses])"},
    {51, commentaireTemoins, hypothese, hypothese, u"Commentaires des [témoignages] ([Preuves] des [hypothèses])"},
    {52, commentairePieces,  argument,  argument,  u"Commentaires des [caractéristiques] ([Preuves] des [arguments])"},
    {53, commentaireTemoins, argument,  argument,  u"Commentaires des [témoignages] ([Preuves] des [arguments])"},
    {54, commentairePieces,  contre,    contre,    u"Commentaires des [caractéristiques] ([Preuves] des [contre-arguments])"},
    {55, commentaireTemoins, contre,    contre,    u"Commentaires des [témoignages] ([Preuves] des [contre-arguments])"},
};
// clang-format on

} // namespace

QList<EntreeCatalogue> catalogueEtats(const ModeleEtude &modele,
                                      const QList<tRequeteEtat> &requetes) {
    QList<EntreeCatalogue> catalogue;
    for (const Sorte &sorte : sortes) {
        const QString strTitre =
            u"%1 - "_qs.arg(sorte.nNumero, 2, 10, QChar(u'0')) +
            composer(sorte.strTitre, modele.Chaines, {modele.strLibelleModele});
        catalogue.append(
            {strTitre, sorte.liste, EtatPredefini{sorte.nNumero, sorte.forme, sorte.niveau}});
    }
    for (const tRequeteEtat &requete : requetes)
        catalogue.append({requete.strNom, requete.nType, requete});
    std::ranges::stable_sort(catalogue, STR_PrecedeLibelle, &EntreeCatalogue::strTitre);
    return catalogue;
}
