#include "frame/gestionetudes.h"

#include "clipboard/duplication.h"
#include "document/attente.h"
#include "foundation/icones.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "frame/dlgnouveau.h"
#include "frame/dlgouvrir.h"
#include "frame/zoneetudes.h"
#include "window/wndetude.h"

#include <QFileInfo>

namespace {

tEtudeRecente identite(const wndEtude &etude) {
    const ModeleEtude &modele = etude.modele();
    return {modele.lIdEtude, modele.strLibelleEtude, etude.etude().connexion()->chemin(),
            modele.strLibelleModele};
}

// Shows the dialog and makes the study that it names.
std::optional<tEtudeRecente>
saisir(dlgNouveau &dialogue, const std::function<tEtudeRecente(const EtudeNouvelle &)> &ecrire) {
    std::optional<tEtudeRecente> etude;
    dialogue.enregistrerPar([&] { return tenter([&] { etude = ecrire(dialogue.etude()); }); });
    dialogue.exec();
    return etude;
}

} // namespace

GestionEtudes::GestionEtudes(Cadre &cadre, ZoneEtudes &zone)
    : QObject(&zone), m_cadre(cadre), m_zone(zone) {}

std::optional<tEtudeRecente> GestionEtudes::courante() const {
    const wndEtude *etude = m_zone.EtudeCourante();
    return etude ? std::optional(identite(*etude)) : std::nullopt;
}

Utilisateur GestionEtudes::utilisateur() const {
    const Reglages &reglages = m_cadre.reglages();
    return {reglages.strNomUtilisateur, reglages.strNumeroUtilisateur};
}

QList<tModele> GestionEtudes::modeles() const {
    return lireModeles(m_cadre.exigerModeles());
}

// A study whose file can't be reached is no longer offered, unless it only has to wait for others
// or for room.
std::shared_ptr<Connexion> GestionEtudes::connecter(const tEtudeRecente &etude) {
    try {
        const QString strBase = QFileInfo(etude.strBase).canonicalFilePath();
        if (strBase.isEmpty())
            throw Erreur(u"La base <"_qs + etude.strBase + u"> n'existe plus."_qs, u"Ouvrir"_qs);
        // By another path the studies of one case wouldn't know of one another.
        if (const wndEtude *ouverte = m_zone.trouver(strBase))
            return ouverte->etude().connexion();
        return connecterAffaire(strBase);
    } catch (const Erreur &erreur) {
        const auto *odbc = dynamic_cast<const ErreurODBC *>(&erreur);
        const int nCode = odbc ? odbc->code() : ErreurODBC::Autre;
        if (nCode != ErreurODBC::Verrouillee && nCode != ErreurODBC::Interrompue &&
            nCode != ErreurODBC::Pleine)
            oublier(etude);
        throw;
    }
}

void GestionEtudes::oublier(const tEtudeRecente &etude) {
    EnleverRegistration(etude);
    Q_EMIT recentesChangees();
}

void GestionEtudes::Creer() {
    dlgNouveau dialogue(dlgNouveau::Creation, modeles(), courante(), m_zone.window());
    if (const auto creee = saisir(dialogue, std::bind_front(&GestionEtudes::ecrireEtude, this)))
        Ouvrir(*creee, true);
}

tEtudeRecente GestionEtudes::ecrireEtude(const EtudeNouvelle &nouvelle) {
    Attente attente(m_cadre);
    creerBaseAffaire(nouvelle.strBase, m_cadre.reglages().strBaseSource);
    attente.indiquer(u"Création"_qs, 50);
    const auto connexion = connecterAffaire(nouvelle.strBase);
    const int lIdEtude =
        creerEtude(*connexion, nouvelle.strLibelleEtude, nouvelle.modele.lIdModele, utilisateur());
    return {lIdEtude, nouvelle.strLibelleEtude, nouvelle.strBase, nouvelle.modele.strLibelleModele};
}

void GestionEtudes::Ouvrir() {
    dlgOuvrir dialogue(dlgOuvrir::Ouverture, modeles(), courante(), m_zone.window());
    if (dialogue.exec() == QDialog::Accepted)
        Ouvrir(dialogue.etudeChoisie().value());
}

void GestionEtudes::Ouvrir(const tEtudeRecente &choisie, bool bCreation) {
    wndEtude *etude =
        m_zone.trouver(QFileInfo(choisie.strBase).canonicalFilePath(), choisie.lIdEtude);
    QStringList messages;
    if (etude)
        etude->mettreDevant();
    else
        etude = charger(choisie, bCreation, messages);
    EnleverRegistration(choisie); // which may name the file by another path
    StockerRegistration(identite(*etude));
    Q_EMIT recentesChangees();
    if (!messages.isEmpty())
        MSG_Afficher(messages.join(u"\n\n"_qs), Boutons::Exclamation, u"Ouvrir"_qs);
}

wndEtude *GestionEtudes::charger(const tEtudeRecente &choisie, bool bCreation,
                                 QStringList &messages) {
    Attente attente(m_cadre);
    const auto progression = [&](int nPourcent) {
        attente.indiquer(bCreation && nPourcent <= 20 ? u"Création"_qs : u"Ouverture"_qs,
                         nPourcent);
    };
    progression(5);
    const auto connexion = connecter(choisie);
    try {
        EtudeChargee chargee =
            chargerEtude(connexion, m_cadre.exigerModeles(),
                         {choisie.lIdEtude, choisie.strLibelleEtude, utilisateur()},
                         m_cadre.mesure(), progression);
        messages = chargee.messages;
        auto *etude = new wndEtude(std::move(chargee), connexion, m_cadre);
        if (!etude->etat().bAdministration)
            etude->setWindowIcon(icone(u"Consultation"_qs));
        m_zone.ajouter(etude);
        suivreIdentite(*etude);
        return etude;
    } catch (const ErreurEtudeAbsente &) {
        oublier(choisie);
        throw;
    }
}

// A study that is renamed, or worded by another template, is remembered as such.
void GestionEtudes::suivreIdentite(const wndEtude &etude) {
    connect(&etude, &wndEtude::etatChange, this,
            [this, &etude, connue = identite(etude)]() mutable {
                if (identite(etude) == connue)
                    return;
                EnleverRegistration(connue);
                connue = identite(etude);
                StockerRegistration(connue);
                Q_EMIT recentesChangees();
            });
}

void GestionEtudes::Dupliquer() {
    wndEtude *originale = m_zone.EtudeCourante();
    dlgNouveau dialogue(dlgNouveau::Duplication, modeles(), courante(), m_zone.window());
    const auto copie = saisir(
        dialogue, [&](const EtudeNouvelle &nouvelle) { return ecrireCopie(*originale, nouvelle); });
    if (!copie)
        return;
    Ouvrir(*copie);
    m_zone.remplacer(originale, m_zone.trouver(copie->strBase, copie->lIdEtude));
}

tEtudeRecente GestionEtudes::ecrireCopie(const wndEtude &originale, const EtudeNouvelle &nouvelle) {
    const tEtudeRecente source = identite(originale);
    Attente attente(m_cadre);
    const auto progression = [&](int nPourcent) { attente.indiquer(u"Duplication"_qs, nPourcent); };
    progression(10);
    creerBaseAffaire(nouvelle.strBase, m_cadre.reglages().strBaseSource);
    const std::shared_ptr<Connexion> connexion = originale.etude().connexion();
    const auto cible =
        connexion->aPourFichier(nouvelle.strBase) ? connexion : connecterAffaire(nouvelle.strBase);
    progression(30);
    const DemandeDuplication demande{{source.lIdEtude, source.strLibelleEtude, utilisateur()},
                                     nouvelle.strLibelleEtude,
                                     nouvelle.modele.lIdModele};
    const int lIdCopie = dupliquerEtude(*connexion, *cible, demande, m_cadre.mesure(), progression);
    return {lIdCopie, nouvelle.strLibelleEtude, cible->chemin(), nouvelle.modele.strLibelleModele};
}

void GestionEtudes::Detruire() {
    dlgOuvrir dialogue(dlgOuvrir::Destruction, modeles(), courante(), m_zone.window());
    if (dialogue.exec() != QDialog::Accepted)
        return;
    const tEtudeRecente choisie = dialogue.etudeChoisie().value();
    try {
        detruire(choisie);
    } catch (const ErreurEtudeAbsente &) {
        oublier(choisie);
        throw;
    }
}

void GestionEtudes::detruire(const tEtudeRecente &choisie) {
    const auto connexion = [&] {
        Attente attente(m_cadre);
        attente.indiquer(u"Destruction"_qs, 10);
        return connecter(choisie);
    }();
    wndEtude *ouverte = m_zone.trouver(connexion->chemin(), choisie.lIdEtude);
    if (ouverte && !ouverte->terminerSaisie())
        return;
    verifierDestruction(*connexion, choisie.lIdEtude, choisie.strLibelleEtude, utilisateur());
    if (MSG_Afficher(
            u"Etes-vous sûr(e) de vouloir détruire l'étude [%1] ?"_qs.arg(choisie.strLibelleEtude),
            Boutons::QuestionNon, u"Detruire"_qs) != Reponse::Oui)
        return;
    Attente attente(m_cadre);
    const auto progression = [&](int nPourcent) { attente.indiquer(u"Destruction"_qs, nPourcent); };
    // Refuses what a colleague has taken or renamed meanwhile.
    detruireEtude(*connexion, choisie.lIdEtude, choisie.strLibelleEtude, utilisateur(),
                  progression);
    if (ouverte)
        m_zone.fermer(ouverte);
    oublier(choisie);
    progression(100);
}
