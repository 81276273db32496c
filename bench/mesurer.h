#pragma once

#include <QElapsedTimer>
#include <QFile>
#include <QString>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <type_traits>
#include <vector>

// Runs the operation several times and prints the median of the time that it took, on the clock
// and on the processor. It may take the number of the run, from 0.
template <typename Operation> void mesurer(const QString &strNom, int nFois, Operation operation) {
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
    std::printf("%s %9.1f ms  (processor %.1f ms, slowest %.1f ms)\n",
                qUtf8Printable(strNom.leftJustified(44)), horloge[horloge.size() / 2],
                processeur[processeur.size() / 2], horloge.back());
    std::fflush(stdout);
}

// Prints the most memory that the program has held so far.
inline void mesurerMemoire(const QString &strNom) {
    QFile etat(u"/proc/self/status"_qs);
    etat.open(QIODevice::ReadOnly);
    const QString strPic = QString::fromLatin1(etat.readAll()).section(u"VmHWM:"_qs, 1);
    std::printf("%s %9.1f MB\n", qUtf8Printable(strNom.leftJustified(44)),
                strPic.section(u"kB"_qs, 0, 0).toDouble() / 1024);
}
