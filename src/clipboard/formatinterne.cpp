#include "clipboard/formatinterne.h"

#include "clipboard/notation.h"

namespace {

class Redacteur {
public:
    QString ecrire(const FormatInterne &copie) {
        ecrireFiches(notation::temoins, copie.fiches.temoins);
        ecrireFiches(notation::pieces, copie.fiches.pieces);
        if (notation::porteElements(copie.format)) {
            bloc(u"ELEMENTS", {}, [&] {
                if (copie.bPresence)
                    ecrireBranche(copie.tete, notation::typeTete(copie.format), copie.nIndPere,
                                  copie.nIndSuivant);
                else
                    ecrireEtapeSeule(copie.tete);
            });
        }
        return m_strTexte;
    }

private:
    static QString numero(int lId) { return u" ID="_qs + QString::number(lId); }

    void bloc(QStringView strBalise, const QString &strAttributs, auto ecrireContenu) {
        m_strTexte.append(u'<').append(strBalise).append(strAttributs).append(u'>');
        ecrireContenu();
        m_strTexte.append(u"</").append(strBalise).append(u'>');
    }

    void champ(QStringView strNom, QString strValeur) {
        strValeur.replace(u'<', notation::strInferieur.toString());
        bloc(strNom, {}, [&] { m_strTexte += strValeur; });
    }

    void ecrireTextes(const auto &objet) {
        champ(u"LIB", objet.strLibelle);
        champ(u"COM", objet.strCommentaire);
    }

    void ecrireFiches(const notation::BlocFiches &noms, const QList<Fiche> &fiches) {
        if (fiches.isEmpty())
            return;
        bloc(noms.strListe, {}, [&] {
            for (const Fiche &fiche : fiches)
                bloc(noms.strFiche, numero(fiche.lId), [&] { ecrireFiche(noms, fiche); });
        });
    }

    void ecrireFiche(const notation::BlocFiches &noms, const Fiche &fiche) {
        for (const ChampFiche &texte : champsFiche(noms.type))
            champ(texte.strBalise, fiche.*texte.membre);
        for (const CheminFichier &chemin : fiche.fichiers)
            champ(u"FICHIER", chemin.texte());
    }

    void ecrireCitation(QStringView strBalise, const QString &strAttributs,
                        QStringView strComplement, const Citation &citation) {
        bloc(strBalise, strAttributs, [&] {
            for (const Complement &complement : citation.complements)
                bloc(strComplement, {}, [&] { ecrireTextes(complement); });
        });
    }

    void ecrirePreuves(const Preuves &preuves) {
        for (const TemoinCite &temoin : preuves.temoins) {
            if (temoin.estCiteDirectement())
                ecrireCitation(u"TEMOIN", numero(temoin.lId), u"TEMOIGNAGE", temoin);
        }
        for (const TemoinCite &temoin : preuves.temoins) {
            for (const Citation &piece : temoin.pieces)
                ecrireCitation(u"TEMOIN_PIECE",
                               u" ID_TEMOIN=%1 ID_PIECE=%2"_qs.arg(temoin.lId).arg(piece.lId),
                               u"CARACTERISTIQUE", piece);
        }
        for (const Citation &piece : preuves.pieces)
            ecrireCitation(u"PIECE", numero(piece.lId), u"CARACTERISTIQUE", piece);
    }

    void ecrireEtapeSeule(const ElementCopie &etape) {
        bloc(u"ETAPE", numero(etape.nNumero), [&] {
            champ(u"PRESENCE", u"NON"_qs);
            ecrireTextes(etape.contenu);
            ecrirePreuves(etape.preuves);
        });
    }

    // The blocks of the children follow that of their parent; they don't stand in it.
    void ecrireBranche(const ElementCopie &element, int nType, int nIndPere, int nIndSuivant) {
        const QList<ElementCopie> &fils = element.fils;
        const auto numeroFils = [&](qsizetype i) { return i < fils.size() ? fils[i].nNumero : 0; };
        bloc(notation::baliseElement(nType), numero(element.nNumero), [&] {
            if (nType == TypeElement::Etape)
                champ(u"PRESENCE", u"OUI"_qs);
            ecrireTextes(element.contenu);
            champ(u"PERE", QString::number(nIndPere));
            champ(u"FILS", QString::number(numeroFils(0)));
            champ(u"SUIVANT", QString::number(nIndSuivant));
            if (notation::porteJugement(nType)) {
                champ(u"JUGEMENT", QString::number(element.contenu.nJugement));
                champ(u"JUSTIFICATION", element.contenu.strJustification);
            }
            ecrirePreuves(element.preuves);
        });
        for (qsizetype i = 0; i < fils.size(); ++i)
            ecrireBranche(fils[i], nType + 1, element.nNumero, numeroFils(i + 1));
    }

    QString m_strTexte;
};

} // namespace

QString typeMime(FormatCopie format) {
    return notation::formats[int(format)].strMime.toString();
}

QByteArray ecrireFormatInterne(const FormatInterne &copie) {
    return Redacteur().ecrire(copie).toUtf8().append('\0');
}
