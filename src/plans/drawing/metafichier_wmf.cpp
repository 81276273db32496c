#include "foundation/erreur.h"
#include "plans/drawing/metafichier.h"
#include "plans/drawing/surface_metafichier.h"

namespace {

enum class Type {
    Fin = 0,
    Sauvegarde = 0x1E,
    ModeFond = 0x102,
    Mode = 0x103,
    Restauration = 0x127,
    Selection = 0x12D,
    Alignement = 0x12E,
    CouleurTexte = 0x209,
    OrigineFenetre = 0x20B,
    EtendueFenetre = 0x20C,
    LigneVers = 0x213,
    Position = 0x214,
    Crayon = 0x2FA,
    Police = 0x2FB,
    Brosse = 0x2FC,
    Polygone = 0x324,
    Polyligne = 0x325,
    Decoupe = 0x416,
    Ellipse = 0x418,
    Rectangle = 0x41B,
    Texte = 0xA32
};

constexpr int nCoordonneeMax = 32'767;

// What lies far outside the picture stays outside.
QByteArray mots(std::initializer_list<qint64> valeurs) {
    QByteArray octets;
    for (const qint64 valeur : valeurs)
        ajouterChamps<qint16>(octets,
                              {std::clamp<qint64>(valeur, -nCoordonneeMax, nCoordonneeMax)});
    return octets;
}

QByteArray motDouble(qint64 valeur) {
    QByteArray octets;
    ajouterChamps<quint32>(octets, {valeur});
    return octets;
}

QByteArray motsRectangle(const RectLogique &r) {
    return mots({r.bas, r.droite, r.haut, r.gauche});
}

// The character's byte in Windows-1252, which is Latin-1 but for 32 codes.
std::optional<char> octet1252(char32_t c) {
    static constexpr std::u32string_view depuis80 = U"€?‚ƒ„…†‡ˆ‰Š‹Œ?Ž??‘’“”•–—˜™š›œ?žŸ";
    if (c < 0x80 || (c >= 0xA0 && c <= 0xFF))
        return char(c);
    const size_t nRang = depuis80.find(c);
    return nRang == depuis80.npos ? std::nullopt : std::optional(char(0x80 + nRang));
}

class SurfaceWMF : public SurfaceMetafichier {
public:
    explicit SurfaceWMF(QSize taille)
        : SurfaceMetafichier(taille, std::clamp(32'000 / std::max(taille.width(), taille.height()),
                                                1, nEchelleMax)) {
        ajouter(Type::Mode, mots({nModeAnisotrope}));
        ajouter(Type::OrigineFenetre, mots({0, 0}));
        ajouter(Type::EtendueFenetre, mots({etendue().height(), etendue().width()}));
        ajouter(Type::ModeFond, mots({nFondTransparent}));
        ajouter(Type::Alignement, mots({nSurLigneDeBase}));
    }

    QByteArray terminer() {
        constexpr int nEnMemoire = 1, nMotsEnTete = 9, nVersion = 0x300;
        ajouter(Type::Fin);
        return enTetePlacable() + mots({nEnMemoire, nMotsEnTete, nVersion}) +
               motDouble(nMotsEnTete + m_octets.size() / 2) + mots({nombreObjets()}) +
               motDouble(m_nMotsMax) + mots({0}) + m_octets;
    }

private:
    // Its box counts 50 units a millimetre although it declares 1000 an inch: documents that hold
    // such pictures rely on the size that comes of it.
    QByteArray enTetePlacable() const {
        constexpr quint32 lCle = 0x9AC6CDD7;
        constexpr int nParPouce = 1000;
        constexpr double coteMaxMm = 600;
        QSizeF mm = tailleMm();
        if (std::max(mm.width(), mm.height()) > coteMaxMm)
            mm.scale(coteMaxMm, coteMaxMm, Qt::KeepAspectRatio);
        const int nDroite = arrondir(mm.width() * 50 + 100),
                  nBas = arrondir(mm.height() * 50 + 100);
        const int nControle = int((lCle >> 16) ^ (lCle & 0xFFFF)) ^ nDroite ^ nBas ^ nParPouce;
        return motDouble(lCle) + mots({0, 0, 0, nDroite, nBas, nParPouce, 0, 0, nControle});
    }

    void ajouter(Type type, const QByteArray &contenu = {}) {
        const qsizetype nMots = 3 + contenu.size() / 2;
        m_nMotsMax = std::max(m_nMotsMax, nMots);
        m_octets += motDouble(nMots) + mots({int(type)}) + contenu;
    }

    QString representable(const QString &strTexte) const override {
        QString strGarde;
        for (const char32_t c : strTexte.normalized(QString::NormalizationForm_C).toUcs4())
            strGarde += octet1252(c) ? QChar(c) : QChar(u'?');
        return strGarde.left(nCoordonneeMax);
    }

    void creer(const Objet &objet, int) override {
        switch (objet.genre) {
        case Objet::Genre::Crayon:
            ajouter(Type::Crayon,
                    mots({objet.nStyle, objet.nTaille, 0}) + motDouble(objet.lCouleur));
            break;
        case Objet::Genre::Brosse:
            ajouter(Type::Brosse, mots({objet.nStyle}) + motDouble(objet.lCouleur) + mots({0}));
            break;
        case Objet::Genre::Police:
            ajouter(Type::Police,
                    mots({-objet.nTaille, 0, 0, 0, nGras, 0, 0, 0, nFamilleSansEmpattement << 8}) +
                        policePlans().family().toLatin1().leftJustified(32, '\0'));
        }
    }

    void selectionner(const Objet &, int nNumero) override {
        ajouter(Type::Selection, mots({nNumero}));
    }

    void tracer(Trace trace, std::span<const PointLogique> points) override {
        // Some readers leave out a polyline of two points.
        if (trace == Trace::Polyligne && points.size() == 2) {
            ajouter(Type::Position, mots({points[0].y, points[0].x}));
            ajouter(Type::LigneVers, mots({points[1].y, points[1].x}));
            return;
        }
        QByteArray contenu = mots({std::ssize(points)});
        for (const PointLogique &p : points)
            contenu += mots({p.x, p.y});
        ajouter(trace == Trace::Polygone ? Type::Polygone : Type::Polyligne, contenu);
    }

    void tracer(Forme forme, const RectLogique &r) override {
        ajouter(forme == Forme::Ellipse ? Type::Ellipse : Type::Rectangle, motsRectangle(r));
    }

    void colorerTexte(int lCouleur) override { ajouter(Type::CouleurTexte, motDouble(lCouleur)); }

    void ecrire(PointLogique origine, const QString &strLigne, const QList<int> &avances) override {
        QByteArray contenu = mots({origine.y, origine.x, strLigne.size(), 0});
        for (const QChar c : strLigne)
            contenu += *octet1252(c.unicode());
        contenu.append(strLigne.size() % 2, '\0');
        for (const int nAvance : avances)
            contenu += mots({nAvance});
        ajouter(Type::Texte, contenu);
    }

    void decouper(const RectLogique &r) override {
        ajouter(Type::Sauvegarde);
        ajouter(Type::Decoupe, motsRectangle(r));
    }

    void finirDecoupe() override { ajouter(Type::Restauration, mots({-1})); }

    QByteArray m_octets;
    qsizetype m_nMotsMax = 0;
};

} // namespace

QByteArray dessinerWMF(const PlanEntier &plan, const OptionsDessin &options) {
    if (std::max(plan.taille().width(), plan.taille().height()) > nCoordonneeMax) {
        throw Erreur(u"Ce plan est trop grand pour le format \".wmf\".\n"
                     u"Choisissez une branche, ou le format \".emf\"."_qs,
                     u"dessinerWMF"_qs);
    }
    SurfaceWMF surface(plan.taille());
    plan.dessiner(options, surface);
    return surface.terminer();
}
