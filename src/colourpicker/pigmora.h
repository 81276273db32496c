#pragma once

#include <QCoreApplication>
#include <QLibrary>
#include <QSettings>
#include <QWidget>

// Pigmora, a control that picks a colour. This header is all that a program needs to embed it: the
// library is loaded when the first control is made.
//
// The control is a QWidget with the property "Couleur", the signal Change() and the slots
// AccepterControle(), EnfoncerControle() and RelacherControle(). A colour is 0xBBGGRR, or
// 0x80000000 plus the number of a system colour.

namespace pigmora {

// The two names of the control's class.
inline constexpr char strClasse[] = "pigmora.ucPigmora";
inline constexpr char strIdClasse[] = "{6f1c52a4-93d7-4b0e-a8c5-2e7d41b9f360}";

// Where a host keeps the properties of a control. Names are compared without regard to case.
class SacProprietes {
public:
    virtual ~SacProprietes() = default;
    // Not valid when there is no such entry.
    virtual QVariant lire(const QString &strNom) const = 0;
    // A value that isn't valid removes the entry.
    virtual void ecrire(const QString &strNom, const QVariant &valeur) = 0;
};

// What a control asks of the program that shows it.
class Hote {
public:
    virtual ~Hote() = default;
    // False while a window is being designed: system colours are then read as they were written.
    virtual bool estEnModeUtilisateur() const = 0;
    // The host has written a property, which is worth saving.
    virtual void proprieteChangee(const QString &strNom) = 0;
};

// Reached with qobject_cast on the control.
class Persistant {
public:
    virtual ~Persistant() = default;
    virtual void lireProprietes(const SacProprietes &sac) = 0;
    virtual void ecrireProprietes(SacProprietes &sac) const = 0;
};

class Fabrique {
public:
    virtual ~Fabrique() = default;
    // `hote` outlives the control. Without one the control is in user mode.
    virtual QWidget *creer(QWidget *parent, Hote *hote) const = 0;
};

// What the library's entry points answer.
enum class Resultat { Oui, Non, ClasseInconnue, Echec };

// The types of these entry points. A factory belongs to the library.
using DllGetClassObject_t = Resultat(const char *strNomClasse, const Fabrique **fabrique);
using DllCanUnloadNow_t = Resultat();
using DllRegisterServer_t = Resultat();
using DllUnregisterServer_t = Resultat();

// The user's file in which the library notes where it is.
class Registre : public QSettings {
public:
    static constexpr char strCleChemin[] = "pigmora.ucPigmora/Chemin";

    Registre() : QSettings(QStringLiteral("Drevian"), QStringLiteral("Pigmora")) {}
};

// A new control, from the library beside the program or else the registered one. Null when there is
// neither.
inline QWidget *creer(QWidget *parent = nullptr, Hote *hote = nullptr) {
    const QString strVoisine =
        QCoreApplication::applicationDirPath() + QStringLiteral("/libpigmora.so");
    for (const QString &strChemin :
         {strVoisine, Registre().value(Registre::strCleChemin).toString()}) {
        auto *obtenir = reinterpret_cast<DllGetClassObject_t *>(
            QLibrary::resolve(strChemin, "DllGetClassObject"));
        const Fabrique *fabrique = nullptr;
        if (obtenir && obtenir(strClasse, &fabrique) == Resultat::Oui)
            return fabrique->creer(parent, hote);
    }
    return nullptr;
}

} // namespace pigmora

Q_DECLARE_INTERFACE(pigmora::Persistant, "{b04e7d19-5a62-4c8f-9e31-c7a5f2086d4b}")
