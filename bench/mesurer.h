#pragma once

#include <QElapsedTimer>
#include <QFile>
#include <QString>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <type_traits>
#include <vector>

// In milliseconds: two medians, and the slowest run on the clock.
struct Duree {
    double fHorloge, fProcesseur, fPire;
};

// Runs the operation several times. It may take the number of the run, from 0.
template <typename Operation> Duree chronometrer(int nFois, Operation operation) {
    std::vector<double> horloge, processeur;
    for (int n = 0; n < nFois; ++n) {
        QElapsedTimer duree;
        duree.start();
        const std::clock_t debut = std::clock();
        if constexpr (std::is_invocable_v<Operation, int>)
            operation(n);
        else
            operation();
        processeur.push_back(1000.0 * double(std::clock() - debut) / CLOCKS_PER_SEC);
        horloge.push_back(double(duree.nsecsElapsed()) / 1e6);
    }
    std::ranges::sort(horloge);
    std::ranges::sort(processeur);
    return {horloge[horloge.size() / 2], processeur[processeur.size() / 2], horloge.back()};
}

// As a row of the tables of docs/performance.md.
inline void afficher(const QString &strNom, const Duree &duree) {
    std::printf("| %s | %7.1f ms | %7.1f ms | %7.1f ms |\n",
                qUtf8Printable(strNom.leftJustified(50)), duree.fHorloge, duree.fProcesseur,
                duree.fPire);
    std::fflush(stdout);
}

template <typename Operation> void mesurer(const QString &strNom, int nFois, Operation operation) {
    afficher(strNom, chronometrer(nFois, operation));
}

// Prints the most memory that the program has held so far.
inline void mesurerMemoire(const QString &strNom) {
    QFile etat(u"/proc/self/status"_qs);
    etat.open(QIODevice::ReadOnly);
    const QString strPic = QString::fromLatin1(etat.readAll()).section(u"VmHWM:"_qs, 1);
    std::printf("| %s | %7.0f MB | | |\n", qUtf8Printable(strNom.leftJustified(50)),
                strPic.section(u"kB"_qs, 0, 0).toDouble() / 1024);
}
