#pragma once

#include <QtGlobal>

#include <cerrno>
#include <csignal>

#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

// While it lives the disk of all databases fills up: the nth page that goes to one of them or to a
// journal is refused, be it in a statement or in its commit, and from then on none of them can
// grow. The driver shares its SQLite library with the test.
class DisquePlein {
public:
    explicit DisquePlein(int n) {
        nReste = n;
        detourner(reinterpret_cast<sqlite3_syscall_ptr>(&ecrire));
    }
    ~DisquePlein() { detourner(nullptr); }
    Q_DISABLE_COPY(DisquePlein)

    bool aRefuse() const { return nReste <= 0; }

private:
    static void detourner(sqlite3_syscall_ptr appel) {
        sqlite3_vfs *systeme = sqlite3_vfs_find(nullptr);
        if (systeme->xSetSystemCall(systeme, "pwrite64", appel) != SQLITE_OK)
            qFatal("SQLite doesn't write with pwrite64");
    }

    static ssize_t ecrire(int nFichier, const void *octets, size_t nTaille, off64_t lPosition) {
        constexpr size_t nTaillePageMin = 512; // less: the number or the checksum of a page
        struct stat etat {};
        ::fstat(nFichier, &etat);
        const bool bRefus = nReste <= 0 ? lPosition + off64_t(nTaille) > etat.st_size
                                        : nTaille >= nTaillePageMin && --nReste == 0;
        if (!bRefus)
            return ::pwrite64(nFichier, octets, nTaille, lPosition);
        errno = ENOSPC;
        return -1;
    }

    static inline int nReste = 0;
};

// While it lives no file of any kind can be written beyond this size.
class PlaceLimitee {
public:
    explicit PlaceLimitee(rlim_t lOctets) {
        std::signal(SIGXFSZ, SIG_IGN);
        ::getrlimit(RLIMIT_FSIZE, &m_avant);
        const rlimit limite{lOctets, m_avant.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &limite);
    }
    ~PlaceLimitee() { ::setrlimit(RLIMIT_FSIZE, &m_avant); }
    Q_DISABLE_COPY(PlaceLimitee)

private:
    rlimit m_avant{};
};
