#include "lists/saisiesfiches.h"

#include "casefile/tablesfiches.h"
#include "document/etudeouverte.h"
#include "foundation/litteraux.h"
#include "foundation/message.h"
#include "plans/steps/collagetableur.h"

namespace {

// One label a line; the last line may end like the others. None when a line can't be a label, or is
// part of a cell.
QStringList decouperLibelles(QString strTexte) {
    if (aCelluleCoupee(strTexte.replace(u"\r\n"_qs, u"\n"_qs)))
        return {};
    QStringList libelles = strTexte.split(u'\n');
    std::ranges::transform(libelles, libelles.begin(), texteStocke);
    if (libelles.last().isEmpty())
        libelles.removeLast();
    const bool bValides = std::ranges::all_of(libelles, [](const QString &strLibelle) {
        return !strLibelle.isEmpty() && strLibelle.size() <= nLongueurLibelle &&
               !strLibelle.contains(u'\t');
    });
    return bValides ? libelles : QStringList();
}

} // namespace

SaisiesFiches::SaisiesFiches(EtudeOuverte &etude, TypeFiche type, QWidget *parent)
    : m_etude(etude), m_affaire(etude.affaire()), m_type(type), m_parent(parent) {}

std::optional<Fiche> SaisiesFiches::creer() const {
    return editer({m_type});
}

std::optional<Fiche> SaisiesFiches::modifier(const tObjetAffaire &objet) const {
    return editer({m_type, DemandeFiche::Modification, objet});
}

std::optional<Fiche> SaisiesFiches::associer(const QSet<int> &exclus) const {
    return editer({.type = m_type, .mode = DemandeFiche::Association, .exclus = exclus});
}

std::optional<Fiche> SaisiesFiches::editer(const DemandeFiche &demande) const {
    std::optional<Fiche> resultat;
    Concurrence autres;
    ouvrirEditeur(demande, [&](const Fiche &lue, const Fiche &fiche) {
        Fiche ecrite;
        if (m_affaire.executer([&](Connexion &connexion) {
                ecrite = fiche.lId ? retoucherFiche(connexion, m_type, lue, fiche, autres)
                                   : insererFiche(connexion, m_type, fiche);
            }))
            resultat = ecrite;
        return resultat.has_value();
    });
    if (resultat)
        m_affaire.annoncer(m_type, {resultat->objet()});
    return resultat;
}

void SaisiesFiches::ouvrirEditeur(const DemandeFiche &demande,
                                  const dlgFiche::Enregistrer &enregistrer) const {
    std::optional<dlgFiche> dialogue;
    if (m_affaire.consulter([&] {
            dialogue.emplace(m_affaire, m_etude.modele().Chaines, demande, enregistrer, m_parent);
        }))
        dialogue->exec();
}

// While a question stands somebody else may cite or rename what it is about: then it is asked anew.
void SaisiesFiches::detruire(const tObjetAffaire &objet) const {
    QString strQuestion, strAcceptee;
    if (!m_affaire.consulter([&] { strQuestion = questionDestruction(objet); }))
        return;
    while (strQuestion != strAcceptee) {
        if (MSG_Afficher(strQuestion, Boutons::Question, u"detruire"_qs) != Reponse::Oui)
            return;
        strAcceptee = strQuestion;
        if (!m_affaire.executer([&](Connexion &connexion) {
                strQuestion = questionDestruction(objet);
                if (strQuestion == strAcceptee)
                    detruireFiche(connexion, m_type, objet);
            }))
            return;
    }
    m_affaire.annoncerDestruction(m_type, objet.lId);
}

// By the label that it bears now: it may have been given to somebody who had none before.
QString SaisiesFiches::questionDestruction(const tObjetAffaire &objet) const {
    const Fiche fiche = lireFiche(m_affaire.connexion(), m_type, objet);
    const auto question = [&](QStringView strMotif) {
        return composer(strMotif, m_etude.modele().Chaines, {mot(Tournure::Le), fiche.strLibelle});
    };
    if (!estFicheUtilisee(m_affaire.connexion(), m_type, objet.lId))
        return question(u"Etes-vous sûr(e) de vouloir détruire %1 [%2] ?");
    if (m_type == TypeFiche::Acteur)
        return question(u"%^1 [%2] est utilisé dans l'espace 1 d'au moins une étude. Etes-vous "
                        "sûr(e) de vouloir le détruire?");
    return question(u"%^1 [%2] est [un élément de preuve dans au moins une étude]. Etes-vous "
                    u"sûr(e) de vouloir le détruire?");
}

void SaisiesFiches::coller(const QString &strTexte) const {
    const QStringList libelles = decouperLibelles(strTexte);
    if (libelles.isEmpty()) {
        MSG_Afficher(u"Le format du coller n'est pas valide."_qs, Boutons::Exclamation,
                     u"coller"_qs);
        return;
    }
    const QString strQuestion =
        composer(libelles.size() == 1 ? u"Etes-vous sûr(e) de vouloir coller %1 ?"
                                      : u"Etes-vous sûr(e) de vouloir coller ces %2 %3 ?",
                 m_etude.modele().Chaines,
                 {mot(Tournure::Ce), QString::number(libelles.size()), mot(Tournure::Pluriel)});
    if (MSG_Afficher(strQuestion, Boutons::OuiNon, u"coller"_qs) != Reponse::Oui)
        return;
    QList<tObjetAffaire> objets;
    if (m_affaire.executer([&](Connexion &connexion) {
            for (const QString &strLibelle : libelles)
                objets.append(insererFiche(connexion, m_type, {0, strLibelle}).objet());
        }))
        m_affaire.annoncer(m_type, objets);
}

std::optional<Fiche> SaisiesFiches::lire(const tObjetAffaire &objet) const {
    std::optional<Fiche> fiche;
    m_affaire.consulter([&] { fiche = lireFiche(m_affaire.connexion(), m_type, objet); });
    return fiche;
}

QString SaisiesFiches::mot(Tournure tournure) const {
    return m_etude.modele().Chaines.mot(conceptFiche(m_type), tournure);
}
