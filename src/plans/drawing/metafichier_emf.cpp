#include "plans/drawing/metafichier.h"
#include "plans/drawing/surface_metafichier.h"

namespace {

enum class Type {
    EnTete = 1,
    Polygone = 3,
    Polyligne = 4,
    EtendueFenetre = 9,
    OrigineFenetre = 10,
    EtendueVue = 11,
    OrigineVue = 12,
    Fin = 14,
    Mode = 17,
    ModeFond = 18,
    Alignement = 22,
    CouleurTexte = 24,
    Decoupe = 30,
    Sauvegarde = 33,
    Restauration = 34,
    Selection = 37,
    Crayon = 38,
    Brosse = 39,
    Ellipse = 42,
    Rectangle = 43,
    Police = 82,
    Texte = 84
};

QByteArray champs(std::initializer_list<qint64> valeurs) {
    QByteArray octets;
    ajouterChamps<quint32>(octets, valeurs);
    return octets;
}

// The bounds of a record, left for the reader to work out.
QByteArray sansBornes() {
    return champs({0, 0, -1, -1});
}

// Padded to whole fields.
QByteArray utf16(const QString &strTexte) {
    QByteArray octets;
    for (const QChar c : strTexte)
        ajouterChamps<quint16>(octets, {c.unicode()});
    return octets.append(octets.size() % 4, '\0');
}

QByteArray enregistrement(Type type, const QByteArray &contenu) {
    return champs({int(type), 8 + contenu.size()}) + contenu;
}

class SurfaceEMF : public SurfaceMetafichier {
public:
    explicit SurfaceEMF(QSize taille) : SurfaceMetafichier(taille, nEchelleMax) {
        ajouter(Type::Mode, champs({nModeAnisotrope}));
        ajouter(Type::OrigineFenetre, champs({0, 0}));
        ajouter(Type::EtendueFenetre, champs({etendue().width(), etendue().height()}));
        ajouter(Type::OrigineVue, champs({0, 0}));
        ajouter(Type::EtendueVue, champs({taille.width(), taille.height()}));
        ajouter(Type::ModeFond, champs({nFondTransparent}));
        ajouter(Type::Alignement, champs({nSurLigneDeBase}));
    }

    QByteArray terminer(const QString &strDescription) {
        ajouter(Type::Fin, champs({0, 16, 20}));
        return enTete(strDescription) + m_octets;
    }

private:
    QByteArray enTete(const QString &strDescription) const {
        constexpr int nTailleFixe = 88, lSignature = 0x464D4520, lVersion = 0x10000;
        const QByteArray description = utf16(strDescription);
        const auto centiemes = [](double mm) { return arrondir(mm * 100 + 100); };
        return enregistrement(
            Type::EnTete,
            champs({0, 0, taille().width() - 1, taille().height() - 1}) +
                champs({0, 0, centiemes(tailleMm().width()), centiemes(tailleMm().height())}) +
                champs({lSignature, lVersion, nTailleFixe + description.size() + m_octets.size(),
                        m_nNbEnregistrements + 1, nombreObjets() + 1}) +
                champs({strDescription.size(), nTailleFixe, 0}) +
                champs({ecranPixels.width(), ecranPixels.height(), ecranMm.width(),
                        ecranMm.height()}) +
                description);
    }

    void ajouter(Type type, const QByteArray &contenu = {}) {
        m_octets += enregistrement(type, contenu);
        ++m_nNbEnregistrements;
    }

    void creer(const Objet &objet, int nNumero) override {
        const int nPoignee = nNumero + 1;
        switch (objet.genre) {
        case Objet::Genre::Crayon:
            ajouter(Type::Crayon,
                    champs({nPoignee, objet.nStyle, objet.nTaille, 0, objet.lCouleur}));
            break;
        case Objet::Genre::Brosse:
            ajouter(Type::Brosse, champs({nPoignee, objet.nStyle, objet.lCouleur, 0}));
            break;
        case Objet::Genre::Police:
            ajouter(Type::Police, champs({nPoignee, -objet.nTaille, 0, 0, 0, nGras, 0,
                                          nFamilleSansEmpattement << 24}) +
                                      utf16(policePlans().family().leftJustified(32, u'\0')));
        }
    }

    // Some readers know no hollow brush but the stock one.
    void selectionner(const Objet &objet, int nNumero) override {
        constexpr qint64 lBrosseCreuse = 0x80000005;
        const bool bCreuse = objet == Objet{Objet::Genre::Brosse, nSansBrosse};
        ajouter(Type::Selection, champs({bCreuse ? lBrosseCreuse : nNumero + 1}));
    }

    void tracer(Trace trace, std::span<const PointLogique> points) override {
        QByteArray contenu = sansBornes() + champs({std::ssize(points)});
        for (const PointLogique &p : points)
            contenu += champs({p.x, p.y});
        ajouter(trace == Trace::Polygone ? Type::Polygone : Type::Polyligne, contenu);
    }

    void tracer(Forme forme, const RectLogique &r) override {
        ajouter(forme == Forme::Ellipse ? Type::Ellipse : Type::Rectangle,
                champs({r.gauche, r.haut, r.droite, r.bas}));
    }

    void colorerTexte(int lCouleur) override { ajouter(Type::CouleurTexte, champs({lCouleur})); }

    void ecrire(PointLogique origine, const QString &strLigne, const QList<int> &avances) override {
        constexpr int nModeCompatible = 1, nDebutTexte = 76;
        const QByteArray lettres = utf16(strLigne);
        QByteArray contenu = sansBornes() + champs({nModeCompatible, 0, 0}) +
                             champs({origine.x, origine.y, strLigne.size(), nDebutTexte, 0}) +
                             sansBornes() + champs({nDebutTexte + lettres.size()}) + lettres;
        for (const int nAvance : avances)
            ajouterChamps<quint32>(contenu, {nAvance});
        ajouter(Type::Texte, contenu);
    }

    void decouper(const RectLogique &r) override {
        ajouter(Type::Sauvegarde);
        ajouter(Type::Decoupe, champs({r.gauche, r.haut, r.droite, r.bas}));
    }

    void finirDecoupe() override { ajouter(Type::Restauration, champs({-1})); }

    QByteArray m_octets;
    int m_nNbEnregistrements = 0;
};

} // namespace

QByteArray dessinerEMF(const PlanEntier &plan, const OptionsDessin &options,
                       const QString &strApplication) {
    SurfaceEMF surface(plan.taille());
    plan.dessiner(options, surface);
    const QChar nul;
    return surface.terminer(strApplication + nul + plan.modele().strLibelleEtude + nul + nul);
}
