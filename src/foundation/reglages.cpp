#include "foundation/reglages.h"

#include "foundation/chaines.h"
#include "foundation/erreur.h"

#include <QCoreApplication>
#include <QDir>
#include <QRandomGenerator>
#include <QSettings>
#include <QStandardPaths>

#include <pwd.h>
#include <unistd.h>

namespace {

class Fichier : public QSettings {
public:
    Fichier() : QSettings(u"Drevian"_qs, u"Varek"_qs) {}

    // To be asked before a change. Where there is no room for the whole file, QSettings puts a part
    // of it in its place, and sees no failure.
    void exigerPlace(const QString &strProcedure) const {
        constexpr qint64 lAjout = 8192; // what the change adds, and a file that locks this one
        if (!aLaPlace(fileName(), QFileInfo(fileName()).size() + lAjout))
            throw Erreur(MSG_LireMessage(206, fileName()), strProcedure);
    }

    // QSettings writes when it likes, and tells nobody of a failure that it isn't asked about.
    void enregistrer(const QString &strProcedure) {
        sync();
        if (status() != NoError)
            throw Erreur(MSG_LireMessage(206, fileName()), strProcedure);
    }
};

// The one way to change the file.
void ecrire(const QString &strProcedure, auto changer) {
    Fichier fichier;
    fichier.exigerPlace(strProcedure);
    changer(fichier);
    fichier.enregistrer(strProcedure);
}

QString nom(const char16_t *strNom) {
    return QString::fromUtf16(strNom);
}

QString nouveauNumero() {
    return u"%1"_qs.arg(QRandomGenerator::system()->bounded(1, 1'000'000'000), 10, 10, QChar(u'0'));
}

// The number tells users apart, so one that is preset for a whole machine must not count.
QString lireNumero() {
    Fichier fichier;
    fichier.setFallbacksEnabled(false);
    const QString strNumero =
        fichier.value(nom(reglage::NumeroUtilisateur.strNom)).toString().trimmed();
    return strNumero.isEmpty() ? nouveauNumero() : strNumero;
}

// Colleagues read this name when they find a study in use, so an unset one is the account's.
QString lireNom() {
    const QString strNom = SYS_LireChaineRegistration(reglage::NomUtilisateur);
    const passwd *compte = getpwuid(getuid());
    if (!compte || strNom != nom(reglage::NomUtilisateur.strDefaut))
        return strNom;
    const QString strComplet = QString::fromLocal8Bit(compte->pw_gecos).section(u',', 0, 0);
    return strComplet.isEmpty() ? QString::fromLocal8Bit(compte->pw_name) : strComplet;
}

// Paths are kept relative to the program where they can be, so that its folder may be moved.
QString lireChemin(const ReglageTexte &reglage) {
    const QString strChemin = SYS_LireChaineRegistration(reglage).replace(u'\\', u'/');
    return strChemin.isEmpty()
               ? strChemin
               : QDir::cleanPath(QDir(QCoreApplication::applicationDirPath()).filePath(strChemin));
}

// Beside the program they couldn't be written, and would go with it.
QString modelesPersonnels() {
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) +
           u"/Drevian/Varek/"_qs + nom(reglage::BaseModeles.strDefaut);
}

QString lireCheminModeles() {
    using reglage::BaseModeles;
    const bool bChoisi = SYS_LireChaineRegistration(BaseModeles) != nom(BaseModeles.strDefaut);
    return bChoisi ? lireChemin(BaseModeles) : modelesPersonnels();
}

} // namespace

int SYS_LireLongRegistration(const ReglageEntier &reglage) {
    bool bNombre = false;
    const int lValeur = Fichier().value(nom(reglage.strNom)).toInt(&bNombre);
    return bNombre ? lValeur : reglage.lDefaut;
}

QString SYS_LireChaineRegistration(const ReglageTexte &reglage) {
    // A comma in a line written by hand makes a list of it.
    return Fichier()
        .value(nom(reglage.strNom), nom(reglage.strDefaut))
        .toStringList()
        .join(u", "_qs);
}

void SYS_EcrireLongRegistration(const ReglageEntier &reglage, int lValeur) {
    ecrire(u"SYS_EcrireLongRegistration"_qs,
           [&](QSettings &fichier) { fichier.setValue(nom(reglage.strNom), lValeur); });
}

void SYS_EcrireChaineRegistration(const ReglageTexte &reglage, const QString &strValeur) {
    ecrire(u"SYS_EcrireChaineRegistration"_qs,
           [&](QSettings &fichier) { fichier.setValue(nom(reglage.strNom), strValeur.trimmed()); });
}

QStringList SYS_LireListeRegistration(const QString &strCle) {
    Fichier fichier;
    fichier.beginGroup(strCle);
    QStringList valeurs;
    while (fichier.contains(QString::number(valeurs.size() + 1)))
        valeurs.append(fichier.value(QString::number(valeurs.size() + 1)).toString());
    return valeurs;
}

void SYS_EcrireListeRegistration(const QString &strCle, const QStringList &valeurs) {
    ecrire(u"SYS_EcrireListeRegistration"_qs, [&](QSettings &fichier) {
        fichier.remove(strCle);
        fichier.beginGroup(strCle);
        for (qsizetype i = 0; i < valeurs.size(); ++i)
            fichier.setValue(QString::number(i + 1), valeurs.at(i));
    });
}

Reglages INI_LireRegistration() {
    const auto drapeau = [](const ReglageEntier &reglage) {
        return SYS_LireLongRegistration(reglage) != 0;
    };
    Reglages r;
    r.bModeDebug = drapeau(reglage::ModeDebug);
    r.strNomUtilisateur = lireNom();
    r.strSocieteUtilisateur = SYS_LireChaineRegistration(reglage::SocieteUtilisateur);
    r.strNumeroUtilisateur = lireNumero();
    r.strBaseSource = lireChemin(reglage::BaseSource);
    r.strBaseModeles = lireCheminModeles();
    r.strAideEnLigne = lireChemin(reglage::AideEnLigne);
    r.lCouleurValide = SYS_LireLongRegistration(reglage::CouleurValide);
    r.lCouleurPartiellementValide = SYS_LireLongRegistration(reglage::CouleurPartiellementValide);
    r.lCouleurNonValide = SYS_LireLongRegistration(reglage::CouleurNonValide);
    r.lCouleurAutre = SYS_LireLongRegistration(reglage::CouleurAutre);
    r.bMemorisationArchitecture = drapeau(reglage::MemorisationArchitecture);
    r.bPresenceCoordonneesEtapes = drapeau(reglage::PresenceCoordonneesEtapes);
    r.bPresenceCoordonneesElements = drapeau(reglage::PresenceCoordonneesElements);
    r.bPresenceGrille = drapeau(reglage::PresenceGrille);
    r.bPlacementAutoLibelles = drapeau(reglage::PlacementAutoLibelles);
    r.bCouleurFondSysteme = drapeau(reglage::CouleurFondSysteme);
    r.nOrientation = SYS_LireLongRegistration(reglage::Orientation);
    return r;
}

void INI_EcrireDefauts(const Reglages &reglages) {
    using namespace reglage;
    ecrire(u"INI_EcrireDefauts"_qs, [&](QSettings &fichier) {
        const auto completer = [&](const char16_t *strNom, const QVariant &valeur) {
            if (!fichier.contains(nom(strNom)))
                fichier.setValue(nom(strNom), valeur);
        };
        for (const ReglageEntier &reglage :
             {ModeDebug, CouleurValide, CouleurPartiellementValide, CouleurNonValide, CouleurAutre,
              MemorisationArchitecture, PresenceCoordonneesEtapes, PresenceCoordonneesElements,
              PresenceGrille, PlacementAutoLibelles, CouleurFondSysteme, Orientation})
            completer(reglage.strNom, reglage.lDefaut);
        for (const ReglageTexte &reglage :
             {EditeurUtilise, NomUtilisateur, SocieteUtilisateur, BaseSource, BaseModeles})
            completer(reglage.strNom, nom(reglage.strDefaut));
        fichier.setValue(nom(NumeroUtilisateur.strNom), reglages.strNumeroUtilisateur);
    });
}

void INI_CopierModeles(Reglages &reglages) {
    const QString strCopie = modelesPersonnels();
    QFile livree(
        QDir(QCoreApplication::applicationDirPath()).filePath(nom(reglage::BaseModeles.strDefaut)));
    if (reglages.strBaseModeles != strCopie || QFile::exists(strCopie) || !livree.exists())
        return;
    QFileInfo(strCopie).dir().mkpath(u"."_qs);
    if (!livree.copy(strCopie)) {
        reglages.strBaseModeles = livree.fileName();
        throw Erreur(u"Impossible de créer la base des modèles ["_qs + strCopie +
                         u"] : vérifiez vos droits sur son dossier, et la place sur le disque."_qs,
                     u"INI_CopierModeles"_qs);
    }
    QFile::setPermissions(strCopie, QFile::permissions(strCopie) | QFile::WriteOwner);
}
