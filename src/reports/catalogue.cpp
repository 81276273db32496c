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
constexpr Forme liste{TAB_ElaborerListe, Besoin::Fiches};
constexpr Forme dossierTemoin{TAB_ElaborerListeTemoins, Besoin::Fiches};
constexpr Forme dossierPiece{TAB_ElaborerListePieces, Besoin::Fiches};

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
    { 2, pieces,             etape,     etape,     u"[^232] des [2] ([182])"},
    { 3, temoins,            etape,     etape,     u"[^232] des [2] ([122])"},
    { 4, pieces,             etape,     hypothese, u"[^232] des [32] propres à [5] ([182])"},
    { 5, temoins,            etape,     hypothese, u"[^232] des [32] propres à [5] ([122])"},
    { 6, pieces,             etape,     argument,  u"[^232] des [62] propres à [35] ([182])"},
    { 7, temoins,            etape,     argument,  u"[^232] des [62] propres à [35] ([122])"},
    { 8, pieces,             etape,     contre,    u"[^232] des [104] à [35] ([182])"},
    { 9, temoins,            etape,     contre,    u"[^232] des [104] à [35] ([122])"},
    {10, piecesTemoin,       etape,     etape,     u"[^122] ayant un lien avec les [182] d'[5]"},
    {11, temoinsPiece,       etape,     etape,     u"[^182] ayant un lien avec [123] d'[5]"},
    {12, piecesTemoin,       etape,     hypothese, u"[^122] ayant un lien avec les [182] d'[35]"},
    {13, temoinsPiece,       etape,     hypothese, u"[^182] ayant un lien avec [123] d'[35]"},
    {14, piecesTemoin,       etape,     argument,  u"[^122] ayant un lien avec les [182] d'[65]"},
    {15, temoinsPiece,       etape,     argument,  u"[^182] ayant un lien avec [123] d'[65]"},
    {16, piecesTemoin,       etape,     contre,    u"[^122] ayant un lien avec les [182] d'[95]"},
    {17, temoinsPiece,       etape,     contre,    u"[^182] ayant un lien avec [123] d'[95]"},
    {18, jugement,           etape,     hypothese, u"Jugement"},
    {19, preuves,            etape,     etape,     u"Liste [132] à [5]"},
    {20, preuves,            hypothese, hypothese, u"Liste [132] à [35]"},
    {21, preuves,            argument,  argument,  u"Liste [132] à [65]"},
    {22, preuves,            contre,    contre,    u"Liste [132] à [95]"},
    {23, commentaire,        etape,     etape,     u"Liste des [2]"},
    {24, commentaire,        hypothese, hypothese, u"Liste des [32]"},
    {25, commentaire,        argument,  argument,  u"Liste des [62]"},
    {26, commentaire,        contre,    contre,    u"Liste des [92]"},
    {27, liste,              temoin,    temoin,    u"Liste des [122]"},
    {28, liste,              piece,     piece,     u"Liste des [182]"},
    {29, dossierTemoin,      temoin,    temoin,    u"Dossier [130]"},
    {30, citations,          temoin,    temoin,    u"Dossier [130] en tant que [232]"},
    {31, dossierPiece,       piece,     piece,     u"Dossier [190]"},
    {32, citations,          piece,     piece,     u"Dossier [190] en tant que [232]"},
    {35, piecesCommentees,   etape,     etape,     u"Commentaires des [191] aux [2]"},
    {36, temoinsCommentes,   etape,     etape,     u"Commentaires des [131] aux [2]"},
    {37, piecesCommentees,   etape,     hypothese,
         u"Commentaires des [191] aux [32] propres à [5]"},
    {38, temoinsCommentes,   etape,     hypothese,
         u"Commentaires des [131] aux [32] propres à [5]"},
    {39, piecesCommentees,   etape,     argument,
         u"Commentaires des [191] aux [62] propres à [35]"},
    {40, temoinsCommentes,   etape,     argument,
         u"Commentaires des [131] aux [62] propres à [35]"},
    {41, piecesCommentees,   etape,     contre,
         u"Commentaires des [191] aux [92] propres à [35]"},
    {42, temoinsCommentes,   etape,     contre,
         u"Commentaires des [131] aux [92] propres à [35]"},
    {43, commentaire,        etape,     etape,     u"Commentaires des [2]"},
    {44, commentaire,        etape,     hypothese, u"Commentaires des [32] propres à [5]"},
    {45, commentaire,        etape,     argument,  u"Commentaires des [62] propres aux [32] d'[5]"},
    {46, commentaire,        etape,     contre,    u"Commentaires des [92] propres aux [32] d'[5]"},
    {47, liste,              acteur,    acteur,    u"Liste des [252]"},
    {48, commentairePieces,  etape,     etape,     u"Commentaires des [212] ([^232] des [2])"},
    {49, commentaireTemoins, etape,     etape,     u"Commentaires des [152] ([^232] des [2])"},
    {50, commentairePieces,  hypothese, hypothese, u"Commentaires des [212] ([^232] des [32])"},
    {51, commentaireTemoins, hypothese, hypothese, u"Commentaires des [152] ([^232] des [32])"},
    {52, commentairePieces,  argument,  argument,  u"Commentaires des [212] ([^232] des [62])"},
    {53, commentaireTemoins, argument,  argument,  u"Commentaires des [152] ([^232] des [62])"},
    {54, commentairePieces,  contre,    contre,    u"Commentaires des [212] ([^232] des [92])"},
    {55, commentaireTemoins, contre,    contre,    u"Commentaires des [152] ([^232] des [92])"},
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
