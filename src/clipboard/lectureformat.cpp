#include "clipboard/notation.h"
#include "foundation/blocs.h"
#include "foundation/erreur.h"
#include "study/arbre.h"

#include <QHash>
#include <QSet>

namespace {

// Far beyond what a study gives, and still pasted in seconds.
constexpr qsizetype lTailleMax = 32 << 20;
constexpr qsizetype nNbElementsMax = 32'767;
constexpr qsizetype lLibelleMax = 4096; // a file may hold longer ones than can be typed

// Goes through the text once. Each function takes what it reads off the front of its text, and
// nothing may be left of a block.
class Lecteur {
public:
    explicit Lecteur(FormatCopie format) : m_format(format) {}

    FormatInterne lire(const QByteArray &octets) {
        const QByteArray utiles = octets.left(qstrnlen(octets.constData(), octets.size()));
        exiger(utiles.size() <= lTailleMax && utiles.isValidUtf8());
        const QString strEntier = QString::fromUtf8(utiles);
        QStringView strTexte = strEntier;

        FormatInterne copie{m_format};
        if (m_format != FormatCopie::PiecesElement)
            copie.fiches.temoins = lireFiches(strTexte, notation::temoins, m_temoins);
        if (m_format != FormatCopie::TemoinsElement)
            copie.fiches.pieces = lireFiches(strTexte, notation::pieces, m_pieces);
        if (notation::porteElements(m_format))
            lireElements(prendre(strTexte, u"ELEMENTS").strContenu, copie);
        exiger(strTexte.isEmpty());
        return copie;
    }

private:
    using Libelles = QHash<int, QString>; // of the records, by identifier

    // Where the block of an element says that it stands.
    struct Liens {
        bool bPresence = true;
        int nIndPere = 0, nIndFils = 0, nIndSuivant = 0;
    };

    void exiger(bool bCondition) const {
        if (!bCondition)
            throw Erreur(
                u"Le contenu du presse-papiers [%1] n'est pas valide. Rien n'a été collé."_qs.arg(
                    notation::formats[int(m_format)].strNom),
                u"lireFormatInterne"_qs);
    }

    Bloc prendre(QStringView &strTexte, QStringView strBalise, QStringView strAttribut = {}) const {
        const auto bloc = FIC_LectureBloc(strTexte, strBalise, strAttribut);
        exiger(bloc.has_value());
        return *bloc;
    }

    QString valeur(const Bloc &champ) const {
        QString strValeur = champ.strContenu.toString();
        if (const qsizetype nBalises = strValeur.count(u'<')) {
            exiger(nBalises == strValeur.count(notation::strInferieur));
            strValeur.replace(notation::strInferieur.toString(), u"<"_qs);
        }
        return strValeur;
    }

    QString champ(QStringView &strTexte, QStringView strNom) const {
        const QString strValeur = valeur(prendre(strTexte, strNom));
        exiger(strNom != u"LIB" || strValeur.size() <= lLibelleMax);
        return strValeur;
    }

    int nombre(QStringView &strTexte, QStringView strNom) const {
        bool bNombre = false;
        const int nValeur = champ(strTexte, strNom).toInt(&bNombre);
        exiger(bNombre);
        return nValeur;
    }

    void lireTextes(QStringView &strTexte, auto &objet) const {
        objet.strLibelle = champ(strTexte, u"LIB");
        objet.strCommentaire = champ(strTexte, u"COM");
    }

    QList<Fiche> lireFiches(QStringView &strTexte, const notation::BlocFiches &noms,
                            Libelles &libelles) const {
        QStringView strListe = FIC_LectureBloc(strTexte, noms.strListe).value_or(Bloc()).strContenu;
        QList<Fiche> fiches;
        while (!strListe.isEmpty()) {
            Bloc bloc = prendre(strListe, noms.strFiche, u"ID");
            Fiche &fiche = fiches.emplaceBack(Fiche{bloc.lId});
            for (const ChampFiche &texte : champsFiche(noms.type))
                fiche.*texte.membre = champ(bloc.strContenu, texte.strBalise);
            while (!bloc.strContenu.isEmpty())
                fiche.fichiers.emplaceBack(champ(bloc.strContenu, u"FICHIER"));
            exiger(fiche.lId && !libelles.contains(fiche.lId));
            libelles.insert(fiche.lId, fiche.strLibelle);
        }
        return fiches;
    }

    Citation lireCitation(const Libelles &libelles, int lId, QStringView strComplements = {},
                          QStringView strBalise = {}) const {
        exiger(libelles.contains(lId));
        Citation citation{lId, libelles.value(lId)};
        while (!strComplements.isEmpty()) {
            QStringView strChamps = prendre(strComplements, strBalise).strContenu;
            lireTextes(strChamps, citation.complements.emplaceBack());
            exiger(strChamps.isEmpty());
        }
        return citation;
    }

    Preuves lirePreuves(QStringView strTexte) const {
        Preuves preuves;
        QHash<int, qsizetype> rangs; // of the witnesses
        const auto citerTemoin = [&](int lId, QStringView strTemoignages) {
            exiger(!rangs.contains(lId));
            rangs.insert(lId, preuves.temoins.size());
            preuves.temoins.append({lireCitation(m_temoins, lId, strTemoignages, u"TEMOIGNAGE")});
        };
        QSet<std::pair<int, int>> paires;
        const auto lirePiece = [&](int lIdTemoin, int lId, QStringView strCaracteristiques) {
            exiger(!paires.contains({lIdTemoin, lId}));
            paires.insert({lIdTemoin, lId});
            return lireCitation(m_pieces, lId, strCaracteristiques, u"CARACTERISTIQUE");
        };

        while (const auto bloc = FIC_LectureBloc(strTexte, u"TEMOIN", u"ID"))
            citerTemoin(bloc->lId, bloc->strContenu);
        while (const auto bloc =
                   FIC_LectureBloc(strTexte, u"TEMOIN_PIECE", u"ID_TEMOIN", u"ID_PIECE")) {
            if (!rangs.contains(bloc->lId))
                citerTemoin(bloc->lId, {});
            preuves.temoins[rangs.value(bloc->lId)].pieces.append(
                lirePiece(bloc->lId, bloc->lId2, bloc->strContenu));
        }
        while (const auto bloc = FIC_LectureBloc(strTexte, u"PIECE", u"ID"))
            preuves.pieces.append(lirePiece(0, bloc->lId, bloc->strContenu));
        exiger(strTexte.isEmpty());
        return preuves;
    }

    // Its own block.
    Liens lireElement(QStringView &strTexte, int nType, ElementCopie &element) {
        const Bloc bloc = prendre(strTexte, notation::baliseElement(nType), u"ID");
        exiger(bloc.lId && !m_numeros.contains(bloc.lId) && m_numeros.size() < nNbElementsMax);
        m_numeros.insert(element.nNumero = bloc.lId);

        QStringView strChamps = bloc.strContenu;
        Liens liens;
        if (nType == TypeElement::Etape) {
            const auto presence = FIC_LectureBloc(strChamps, u"PRESENCE");
            liens.bPresence = presence && valeur(*presence) == u"OUI";
        }
        lireTextes(strChamps, element.contenu);
        if (liens.bPresence) {
            liens.nIndPere = nombre(strChamps, u"PERE");
            liens.nIndFils = nombre(strChamps, u"FILS");
            liens.nIndSuivant = nombre(strChamps, u"SUIVANT");
        }
        if (liens.bPresence && notation::porteJugement(nType)) {
            const int nJugement = champ(strChamps, u"JUGEMENT").toInt();
            lireJugement(element.contenu, nJugement, champ(strChamps, u"JUSTIFICATION"));
        }
        element.preuves = lirePreuves(strChamps);
        return liens;
    }

    // Its block and those of its descendants, which follow in the order that their links give.
    Liens lireBranche(QStringView &strTexte, int nType, ElementCopie &element) {
        const Liens liens = lireElement(strTexte, nType, element);
        for (int nAttendu = liens.nIndFils; nAttendu;) {
            exiger(nType < TypeElement::Contre);
            ElementCopie &fils = element.fils.emplaceBack();
            const Liens liensFils = lireBranche(strTexte, nType + 1, fils);
            exiger(fils.nNumero == nAttendu && liensFils.nIndPere == element.nNumero);
            nAttendu = liensFils.nIndSuivant;
        }
        return liens;
    }

    void lireElements(QStringView strTexte, FormatInterne &copie) {
        const Liens liens = lireBranche(strTexte, notation::typeTete(m_format), copie.tete);
        exiger(strTexte.isEmpty());
        copie.bPresence = liens.bPresence;
        copie.nIndPere = liens.nIndPere;
        copie.nIndSuivant = liens.nIndSuivant;
    }

    FormatCopie m_format;
    Libelles m_temoins, m_pieces;
    QSet<int> m_numeros; // of the elements read
};

} // namespace

FormatInterne lireFormatInterne(const QByteArray &octets, FormatCopie format) {
    return Lecteur(format).lire(octets);
}
