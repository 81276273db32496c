#include "workbench/interaction.h"

#include "foundation/menupopup.h"
#include "plans/view/curseur.h"
#include "plans/view/deplacementvue.h"

#include <QApplication>
#include <QMouseEvent>

Interaction::Interaction(Atelier &atelier, PagePlan &page, ImagePlan &image, Gestes &gestes)
    : m_atelier(atelier), m_page(page), m_image(image), m_gestes(gestes) {
    image.setContextMenuPolicy(Qt::PreventContextMenu);
    image.installEventFilter(this);
    if (&image != page.image())
        return;
    // It looks at the mouse first, being the last filter.
    m_deplacementVue = std::make_unique<DeplacementVue>(page, atelier.cadre());
    connect(m_deplacementVue.get(), &DeplacementVue::annule, this, &Interaction::montrer);
    page.installEventFilter(this);
    connect(&page, &PagePlan::defilee, this, [this] {
        m_gestes.defiler(contexte());
        montrer();
    });
}

Interaction::~Interaction() = default;

ContexteGestes Interaction::contexte() const {
    return {m_atelier.modele(),
            m_page.vue(),
            m_image.repere(),
            m_atelier.cadre().outil(),
            m_atelier.etude().bAdministration(),
            menuPopupOuvert()};
}

// The keyboard asks for a command of the menus.
static bool estUneCommande(const QEvent &evenement) {
    return evenement.type() == QEvent::Shortcut ||
           (evenement.type() == QEvent::FocusOut &&
            static_cast<const QFocusEvent &>(evenement).reason() == Qt::MenuBarFocusReason);
}

bool Interaction::eventFilter(QObject *objet, QEvent *evenement) {
    const bool bImage = objet == &m_image;
    // All events come here between the two clicks of a gesture. A press elsewhere gives it up, and
    // so do a command and another study.
    const bool bAppuiAilleurs =
        !bImage && objet->isWidgetType() && evenement->type() == QEvent::MouseButtonPress;
    if (m_gestes.bLiaison() &&
        (bAppuiAilleurs || estUneCommande(*evenement) || !m_atelier.estCourant())) {
        m_gestes.annuler();
        montrer();
    }
    switch (evenement->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
        if (bImage)
            filtrerSouris(*static_cast<QMouseEvent *>(evenement));
        return bImage;
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return objet == &m_page && filtrerTouche(*static_cast<QKeyEvent *>(evenement));
    case QEvent::FocusOut:
        if (bImage && m_gestes.interrompre())
            montrer();
        return false;
    case QEvent::Hide:
        if (bImage && m_gestes.annuler())
            montrer();
        return false;
    default:
        return false;
    }
}

void Interaction::filtrerSouris(const QMouseEvent &evenement) {
    const bool bSecondClic = m_serie.prolonge(evenement);
    const EtatSouris souris{evenement.position(), evenement.buttons(), evenement.modifiers(),
                            bSecondClic};
    const ContexteGestes c = contexte();
    if (evenement.type() == QEvent::MouseButtonPress || bSecondClic) {
        conclure(m_gestes.appuyer(c, souris, evenement.button()));
    } else if (evenement.type() == QEvent::MouseButtonRelease) {
        conclure(m_gestes.relacher(c, souris));
    } else if (m_atelier.estCourant()) {
        m_gestes.bouger(c, souris);
        if (m_gestes.bDefilement())
            m_page.suivrePointeur(souris.pixel);
        montrer();
    }
}

bool Interaction::filtrerTouche(const QKeyEvent &evenement) {
    const int nTouche = evenement.key();
    if (m_atelier.estEnSaisie())
        return false;
    if (evenement.isAutoRepeat())
        return nTouche == Qt::Key_Shift || nTouche == Qt::Key_Space;
    const bool bAppui = evenement.type() == QEvent::KeyPress;
    if (bAppui && nTouche == Qt::Key_F5 && !m_gestes.bEnCours()) {
        m_image.repaint();
        return true;
    }
    const bool bUtile = bAppui ? m_gestes.enfoncer(contexte(), nTouche) : m_gestes.lacher(nTouche);
    if (bUtile)
        montrer();
    return bUtile;
}

void Interaction::conclure(const Issue &issue) {
    if (const Clic *clic = std::get_if<Clic>(&issue))
        poursuivre([&] { clic->bMenu ? ouvrirMenu(*clic) : cliquer(*clic); });
    else if (const Edition *edition = std::get_if<Edition>(&issue))
        poursuivre([&] { faire(*edition); });
    else
        montrer();
}

void Interaction::poursuivre(const std::function<void()> &travail) {
    montrer();
    tenter(travail, m_image.objectName() + u"_Click"_qs);
    m_strIndication.reset(); // a refusal may have taken its place
    montrer();
}

void Interaction::montrer() {
    if (m_deplacementVue && m_bEnCours != m_gestes.bEnCours()) {
        m_bEnCours = !m_bEnCours;
        m_deplacementVue->suspendre(m_bEnCours);
        if (m_bEnCours)
            m_page.DebuterDeplacementCadre();
        else
            m_page.CloturerDeplacementCadre();
    }
    const Affichage affichage = m_gestes.affichage(contexte());
    m_image.montrerRetour(affichage.retour);
    const Pointeur forme =
        m_deplacementVue ? m_deplacementVue->pointeurOu(affichage.pointeur) : affichage.pointeur;
    if (std::exchange(m_pointeur, forme) != forme)
        m_image.setCursor(pointeur(forme));
    indiquer(affichage);

    if (m_gestes.bLiaison())
        qApp->installEventFilter(this);
    else
        qApp->removeEventFilter(this);
}

// The overview has something to say all the time, whatever others have written since.
void Interaction::indiquer(const Affichage &affichage) {
    if ((m_page.vue().bVue || m_strIndication != affichage.strIndication) &&
        m_atelier.cadre().indiquer(affichage.strIndication, affichage.genre))
        m_strIndication = affichage.strIndication;
}
