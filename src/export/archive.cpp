#include "export/archive.h"

#include <QFile>

#include <memory>

#include <minizip/unzip.h>

namespace {

// It ends with the tag that closes its root, which follows the declaration.
bool estDocumentEntier(const QByteArray &debut, const QByteArray &fin) {
    const qsizetype lRacine = debut.indexOf('<', 1) + 1;
    const qsizetype lSuite = debut.indexOf(' ', lRacine);
    return lRacine > 0 && lSuite > 0 &&
           fin.trimmed().endsWith("</" + debut.sliced(lRacine, lSuite - lRacine) + '>');
}

bool estMembreEntier(unzFile archive) {
    constexpr int nBord = 200;
    if (unzOpenCurrentFile(archive) != UNZ_OK)
        return false;
    QByteArray debut, fin;
    char morceau[32768];
    int nLus;
    while ((nLus = unzReadCurrentFile(archive, morceau, sizeof morceau)) > 0) {
        if (debut.isEmpty())
            debut = QByteArray(morceau, std::min(nLus, nBord));
        fin = fin.append(morceau, nLus).right(nBord);
    }
    // Closing compares the checksum.
    return unzCloseCurrentFile(archive) == UNZ_OK && nLus == 0 && estDocumentEntier(debut, fin);
}

} // namespace

bool estArchiveEntiere(const QString &strChemin) {
    const std::unique_ptr<void, decltype(&unzClose)> archive(
        unzOpen64(QFile::encodeName(strChemin).constData()), unzClose);
    if (!archive)
        return false;
    int nCode = unzGoToFirstFile(archive.get());
    while (nCode == UNZ_OK && estMembreEntier(archive.get()))
        nCode = unzGoToNextFile(archive.get());
    return nCode == UNZ_END_OF_LIST_OF_FILE;
}
