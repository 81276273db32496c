#pragma once

#include <QDir>
#include <QImage>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>

// A job as the printer got it.
struct Imprime {
    QString strFichier; // a PDF file, named after the job's number and its printer

    QString imprimante() const { return QFileInfo(strFichier).baseName().section(u'-', 1); }
    QString titre() const {
        return QString::fromUtf8(lancer(u"cat"_qs, {strFichier + u".titre"_qs}));
    }
    bool estRectoVerso() const {
        return lancer(u"cat"_qs, {strFichier + u".options"_qs}).contains("sides=two-sided");
    }
    // The text of each page, its blanks reduced.
    QStringList pages() const {
        QStringList textes =
            QString::fromUtf8(lancer(u"pdftotext"_qs, {u"-layout"_qs, strFichier, u"-"_qs}))
                .split(u'\f');
        textes.removeLast();
        for (QString &strTexte : textes)
            strTexte = strTexte.simplified();
        return textes;
    }
    // Pages count from 1.
    QImage image(int nPage, int nPointsParPouce = 100) const {
        return QImage::fromData(
            lancer(u"pdftoppm"_qs, {u"-singlefile"_qs, u"-f"_qs, QString::number(nPage), u"-r"_qs,
                                    QString::number(nPointsParPouce), strFichier}));
    }

    static QByteArray lancer(const QString &strProgramme, const QStringList &arguments) {
        QProcess processus;
        processus.start(strProgramme, arguments);
        if (!processus.waitForFinished(-1) || processus.exitCode() != 0)
            qFatal("%s failed", qUtf8Printable(strProgramme));
        return processus.readAllStandardOutput();
    }
};

// A real CUPS server of the test's own, whose jobs come out as files. A program can have only one,
// made before it first asks for a printer. "Atelier" has A3 paper, the others A4; "Refus" takes no
// jobs. All have a margin of a quarter of an inch at the foot of the page and half of that
// elsewhere, and print on both sides unless told otherwise.
class ServeurImpression {
public:
    ServeurImpression() {
        for (const char *strDossier :
             {"ppd", "backend", "daemon", "mime", "banners", "spool/tmp", "cache", "sortie"})
            QDir(m_dossier.path()).mkpath(QLatin1String(strDossier));
        QFile::link(u"/usr/lib/cups/daemon/cups-exec"_qs, chemin(u"daemon/cups-exec"_qs));
        ecrire(u"mime/mime.types"_qs,
               u"application/pdf string(0,%PDF)\napplication/octet-stream\n"_qs);
        ecrire(u"backend/fichier"_qs, uR"(#!/bin/sh
f="%1/sortie/$(printf %s%s 000 $1 | tail -c 3)-$PRINTER.pdf"
printf %s "$3" >"$f.titre"
printf %s "$5" >"$f.options"
cat ${6:+"$6"} >"$f.tmp" && mv "$f.tmp" "$f"
)"_qs.arg(m_dossier.path()));
        // Closed to the others, it runs as the server's own user.
        QFile::setPermissions(chemin(u"backend/fichier"_qs), QFile::ReadOwner | QFile::ExeOwner);
        ecrire(u"cups-files.conf"_qs, uR"(ServerRoot %1
ServerBin %1
DataDir %1
StateDir %1
RequestRoot %1/spool
TempDir %1/spool/tmp
CacheDir %1/cache
ErrorLog %1/erreurs.log
AccessLog %1/acces.log
PageLog %1/pages.log
Printcap %1/printcap
)"_qs.arg(m_dossier.path()));
        ecrire(u"cupsd.conf"_qs, uR"(Listen %1/socket
Browsing No
DefaultAuthType None
<Policy default>
<Limit All>
Order deny,allow
</Limit>
</Policy>
)"_qs.arg(m_dossier.path()));
        qputenv("CUPS_SERVER", chemin(u"socket"_qs).toUtf8());
        // Printers on the network are found through the system's bus: here there is none.
        qputenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=" + chemin(u"bus"_qs).toUtf8());
        qunsetenv("PRINTER");
        qunsetenv("LPDEST");
    }
    ~ServeurImpression() { arreter(); }

    // Starts it anew with these printers, the first one being the default.
    void demarrer(const QStringList &noms) {
        arreter();
        QString strImprimantes;
        for (const QString &strNom : noms) {
            ecrire(u"ppd/%1.ppd"_qs.arg(strNom),
                   description(strNom == u"Atelier" ? u"A3"_qs : u"A4"_qs));
            strImprimantes +=
                u"<%1 %2>\nDeviceURI fichier:/\nState Idle\nAccepting %3\n</%1>\n"_qs.arg(
                    strImprimantes.isEmpty() ? u"DefaultPrinter" : u"Printer", strNom,
                    strNom == u"Refus" ? u"No" : u"Yes");
        }
        ecrire(u"printers.conf"_qs, strImprimantes);
        m_serveur.start(u"/usr/sbin/cupsd"_qs, {u"-f"_qs, u"-c"_qs, chemin(u"cupsd.conf"_qs),
                                                u"-s"_qs, chemin(u"cups-files.conf"_qs)});
        if (!QTest::qWaitFor([this] { return QFile::exists(chemin(u"socket"_qs)); }, nPatience))
            qFatal("cupsd did not start");
    }

    void arreter() {
        m_serveur.terminate();
        m_serveur.waitForFinished();
        QFile::remove(chemin(u"socket"_qs));
    }

    // The oldest job that hasn't been taken yet; it waits for one.
    Imprime prendre() {
        const QDir sortie(chemin(u"sortie"_qs), u"*.pdf"_qs);
        QStringList noms;
        const auto estSorti = [&] {
            noms = sortie.entryList(QDir::Files);
            sortie.refresh();
            return noms.size() > m_nNbPris;
        };
        if (!QTest::qWaitFor(estSorti, nPatience))
            qFatal("nothing was printed");
        return {sortie.filePath(noms.at(m_nNbPris++))};
    }

private:
    static constexpr int nPatience = 60'000;

    QString chemin(const QString &strNom) const { return m_dossier.filePath(strNom); }

    void ecrire(const QString &strNom, const QString &strTexte) const {
        QFile fichier(chemin(strNom));
        if (!fichier.open(QIODevice::WriteOnly) || fichier.write(strTexte.toUtf8()) < 0)
            qFatal("can't write %s", qUtf8Printable(strNom));
    }

    static QString description(const QString &strPapier) {
        return uR"(*PPD-Adobe: "4.3"
*ModelName: "Essai"
*NickName: "Essai"
*ColorDevice: True
*cupsFilter2: "application/pdf application/pdf 0 -"
*OpenUI *PageSize: PickOne
*DefaultPageSize: %1
*PageSize A4: ""
*PageSize A3: ""
*CloseUI: *PageSize
*OpenUI *Duplex: PickOne
*DefaultDuplex: DuplexNoTumble
*Duplex None: ""
*Duplex DuplexNoTumble: ""
*CloseUI: *Duplex
*ImageableArea A4: "9 18 586 833"
*ImageableArea A3: "9 18 833 1182"
*PaperDimension A4: "595 842"
*PaperDimension A3: "842 1191"
)"_qs.arg(strPapier);
    }

    // A short path: that of a socket holds 107 bytes.
    QTemporaryDir m_dossier{u"/tmp/varek-cups-XXXXXX"_qs};
    QProcess m_serveur;
    int m_nNbPris = 0;
};
