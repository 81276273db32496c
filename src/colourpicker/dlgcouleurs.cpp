#include "colourpicker/dlgcouleurs.h"

#include "colourpicker/couleurs.h"
#include "colourpicker/trame.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QPushButton>
#include <QScreen>

namespace pigmora {

namespace {

struct Nuance {
    uint lCouleur;
    int nIndex; // in the name of its box
};

// clang-format off
constexpr Nuance nuancier[8][10] = {
    {{0xFFFFFF,  1}, {0xF5F5F5, 80}, {0xDCDCDC,  7}, {0xD3D3D3,  2}, {0xC0C0C0,  3},
     {0xA9A9A9,  4}, {0x808080,  5}, {0x696969,  6}, {0x2F4F4F, 66}, {0x000000, 74}},
    {{0xE1E4FF,  8}, {0xCBC0FF,  9}, {0xC1B6FF, 15}, {0x507FFF, 10}, {0x4763FF, 11},
     {0x0000FF, 12}, {0x3C14DC, 13}, {0x2222B2, 14}, {0x00008B, 65}, {0x000080, 73}},
    {{0xEEF5FD, 16}, {0xD7EBFA, 17}, {0xB9DAFF, 23}, {0xADDEFF, 18}, {0x60A4F4, 19},
     {0x00A5FF, 20}, {0x008CFF, 21}, {0x1E69D2, 22}, {0x2D52A0, 64}, {0x13458B, 72}},
    {{0xE0FFFF, 31}, {0xCCFFFF, 30}, {0xAAE8EE, 24}, {0x99FFFF, 29}, {0x00FFFF, 28},
     {0x00D7FF, 27}, {0x20A5DA, 26}, {0x87B8DE, 25}, {0x8CB4D2, 67}, {0x6BB7BD, 75}},
    {{0xF0FFF0, 39}, {0xCCFFCC, 38}, {0x9AFA00, 32}, {0x0FFF00, 37}, {0x71B33C, 36},
     {0xAACD66, 35}, {0x8FBC8F, 34}, {0x578B2E, 33}, {0x238E6B, 68}, {0x2F6B55, 76}},
    {{0xFFFFF0, 47}, {0xFFFFCC, 46}, {0xFFFF00, 40}, {0xEEEEAF, 45}, {0xD0E040, 44},
     {0xCCD148, 43}, {0xD1CE00, 42}, {0xAAB220, 41}, {0xA09E5F, 69}, {0x808000, 77}},
    {{0xFAE6E6, 55}, {0xEBCE87, 54}, {0xFFBF00, 48}, {0xED9564, 53}, {0xB48246, 52},
     {0xFF901E, 51}, {0xE16941, 50}, {0xFF0000, 49}, {0xCD0000, 70}, {0x8B0000, 78}},
    {{0xE1E4FF, 63}, {0xCBC0FF, 62}, {0xC1B6FF, 56}, {0xDDA0DD, 61}, {0xEE82EE, 60},
     {0xFF00FF, 59}, {0xD670DA, 58}, {0xD355BA, 57}, {0x9314FF, 71}, {0x8B008B, 79}},
};
// clang-format on

constexpr int nCote = 212;
constexpr int nMarge = 8;
constexpr int nPas = 20;
constexpr int nCotePastille = 17;
constexpr int nHautBoutons = 180;
constexpr QSize tailleBouton(61, 21);
constexpr QPoint coinAutre(52, 182);

} // namespace

// A box of one colour, or the highlight that lies over one.
class Pastille : public QWidget {
public:
    enum Aspect { Boite, Marque };

    Pastille(const QString &strNom, Aspect aspect, QWidget *parent)
        : QWidget(parent), m_aspect(aspect) {
        setObjectName(strNom);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        resize(nCotePastille, nCotePastille);
    }

    uint couleur() const { return m_lCouleur; }
    void montrer(uint lCouleur, QPoint coin) {
        m_lCouleur = lCouleur;
        move(coin);
        update();
    }

protected:
    void paintEvent(QPaintEvent *) override {
        Trame trame(this);
        QRect r = trame.pixels(rect());
        if (m_aspect == Marque) {
            for (const QColor anneau : {Qt::black, Qt::white, Qt::white, Qt::black})
                r = trame.border(r, anneau);
        } else {
            r = trame.border(r, palette().dark().color(), palette().light().color());
        }
        trame.remplir(r, couleurVisible(m_lCouleur, palette()));
    }

private:
    Aspect m_aspect;
    uint m_lCouleur = lBlanc;
};

dlgCouleurs::dlgCouleurs(uint lCouleurCourante, QWidget *controle)
    : QDialog(controle, Qt::Popup | Qt::FramelessWindowHint)
    , m_picCadreCouleurActive(new Pastille(u"picCadreCouleurActive"_qs, Pastille::Marque, this)) {
    setObjectName(u"dlgCouleurs"_qs);
    setFixedSize(nCote, nCote);
    setMouseTracking(true);
    setAttribute(Qt::WA_WindowPropagation);
    setAttribute(Qt::WA_NoMouseReplay); // a click on the control closes it, and nothing more
    for (int l = 0; l < std::ssize(nuancier); ++l) {
        for (int c = 0; c < std::ssize(nuancier[l]); ++c)
            ajouterPastille(u"picCouleur_%1"_qs.arg(nuancier[l][c].nIndex), nuancier[l][c].lCouleur,
                            {nMarge + c * nPas, nMarge + l * nPas});
    }
    // Of a colour that stands twice, the last.
    const auto trouvee = std::ranges::find(m_pastilles.rbegin(), m_pastilles.rend(),
                                           lCouleurCourante, &Pastille::couleur);
    if (trouvee != m_pastilles.rend()) {
        marquer(**trouvee);
    } else {
        ajouterPastille(u"picCouleurAutre"_qs, lCouleurCourante, coinAutre);
        marquer(*m_pastilles.last());
    }
    m_picCadreCouleurActive->raise();

    QPushButton *btnAutre = ajouterBouton(u"btnAutre"_qs, u"Autre..."_qs, 76, Autre);
    btnAutre->setDefault(true);
    btnAutre->setFocus();
    ajouterBouton(u"btnAnnuler"_qs, u"Annuler"_qs, 144, Annulee);
    placer(*controle);
}

uint dlgCouleurs::couleur() const {
    return m_picCadreCouleurActive->couleur();
}

void dlgCouleurs::ajouterPastille(const QString &strNom, uint lCouleur, QPoint coin) {
    m_pastilles.append(new Pastille(strNom, Pastille::Boite, this));
    m_pastilles.last()->montrer(lCouleur, coin);
}

QPushButton *dlgCouleurs::ajouterBouton(const QString &strNom, const QString &strTexte, int x,
                                        Issue issue) {
    auto *bouton = new QPushButton(strTexte, this);
    bouton->setObjectName(strNom);
    bouton->setGeometry({{x, nHautBoutons}, tailleBouton});
    QFont police = bouton->font();
    police.setPixelSize(11); // the button can't grow with the desktop's font
    bouton->setFont(police);
    connect(bouton, &QPushButton::clicked, this, [this, issue] { done(issue); });
    return bouton;
}

// Under the control, their right edges in line; above it where its screen has no room below.
void dlgCouleurs::placer(const QWidget &controle) {
    const QRect place(controle.mapToGlobal(QPoint()), controle.size());
    const QScreen *sousControle = QGuiApplication::screenAt(place.center());
    const QRect ecran = (sousControle ? sousControle : controle.screen())->geometry();
    const int x = std::min(place.right(), ecran.right()) + 1 - nCote;
    const bool bDessous = place.bottom() + nCote < ecran.bottom();
    move(std::max(x, ecran.left()), bDessous ? place.bottom() + 1 : place.top() - nCote);
}

void dlgCouleurs::marquer(const Pastille &pastille) {
    m_picCadreCouleurActive->montrer(pastille.couleur(), pastille.pos());
}

bool dlgCouleurs::suivre(QPoint point) {
    for (const Pastille *pastille : std::as_const(m_pastilles)) {
        if (pastille->geometry().contains(point)) {
            marquer(*pastille);
            return true;
        }
    }
    return false;
}

void dlgCouleurs::paintEvent(QPaintEvent *) {
    Trame trame(this);
    const QColor face = palette().button().color();
    // A light desktop's dark grey would be lost on a dark one.
    const QColor contour = face.lightness() < 128 ? QColor(Qt::black) : QColor(0x404040);
    const QRect r = trame.border(trame.pixels(rect()), palette().light().color(), contour);
    trame.remplir(trame.border(r, face, palette().dark().color()), face);
}

void dlgCouleurs::mouseMoveEvent(QMouseEvent *evenement) {
    suivre(evenement->pos());
}

void dlgCouleurs::mousePressEvent(QMouseEvent *evenement) {
    if (suivre(evenement->pos()))
        done(Choisie);
    else if (!rect().contains(evenement->pos()))
        done(Annulee);
}

} // namespace pigmora
