#include "foundation/journal.h"

#include "foundation/chaines.h"

#include <QFile>
#include <QLocale>
#include <QRegularExpression>

#include <fcntl.h>
#include <unistd.h>

namespace {

bool bModeDebug = false;

QString cheminJournal() {
    return FIC_LireRepertoireTemporaire() + u"/Varek.LOG"_qs;
}

// The log shows what a case holds, and it lies in a folder open to all: it is for its owner only,
// and a link that somebody left under its name is not followed.
bool ouvrir(QFile &fichier) {
    const int descripteur =
        ::open(QFile::encodeName(cheminJournal()).constData(),
               O_WRONLY | O_APPEND | O_CREAT | O_NOFOLLOW | O_CLOEXEC, S_IRUSR | S_IWUSR);
    return descripteur >= 0 &&
           fichier.open(descripteur, QFile::WriteOnly | QFile::Append, QFile::AutoCloseHandle);
}

QString chiffres(qint64 lNombre, int nLargeur) {
    return u"%1"_qs.arg(lNombre, nLargeur, 10, QChar(u'0'));
}

// How long it took, always on 18 characters.
QString colonneDuree(std::optional<std::chrono::nanoseconds> duree) {
    if (!duree)
        return QString(18, u' ');
    const qint64 lDixMilliemes = duree->count() / 100'000;
    const qint64 lSecondes = lDixMilliemes / 10'000;
    const qint64 lHeures = lSecondes / 3600, lMinutes = lSecondes / 60 % 60;
    const QString strVirgule = QLocale().decimalPoint();
    if (lSecondes >= 60)
        return (lHeures > 0 ? u"-> "_qs + chiffres(lHeures, 2) + u"h "_qs : u"->     "_qs) +
               chiffres(lMinutes, 2) + u"mn "_qs + chiffres(lSecondes % 60, 2) + strVirgule +
               chiffres(lDixMilliemes / 100 % 100, 2) + u's';
    if (duree->count() == 0)
        return u"->              0s"_qs;
    return u"->        "_qs + chiffres(lSecondes, 2) + strVirgule +
           chiffres(lDixMilliemes % 10'000, 4) + u's';
}

} // namespace

void MSG_ActiverModeDebug(bool bActif) {
    bModeDebug = bActif;
}
bool MSG_ModeDebug() {
    return bModeDebug;
}

void MSG_EcrireJournal(const QString &strTexte, std::optional<std::chrono::nanoseconds> duree) {
    QFile fichier;
    if (!bModeDebug || !ouvrir(fichier))
        return;
    QString strLigne;
    if (!strTexte.trimmed().isEmpty()) {
        static const QRegularExpression finale(u"[\r\n]+$"_qs), rupture(u"\r?\n"_qs);
        strLigne = strTexte;
        strLigne.remove(finale);
        // The lines that follow stand under the text of the first one, after its "-> ".
        const qsizetype lRetrait = strTexte.contains(u'>') ? strTexte.indexOf(u'>') + 2 : 0;
        strLigne.replace(rupture, u"\r\n"_qs + QString(20, u' ') + u'\t' + QString(lRetrait, u' '));
        strLigne.prepend(colonneDuree(duree) + u" |\t"_qs);
    }
    fichier.write((strLigne + u"\r\n"_qs).toUtf8());
}

void MSG_DetruireJournal() {
    QFile::remove(cheminJournal());
}
