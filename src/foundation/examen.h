#pragma once

#include <QDeadlineTimer>
#include <QString>

struct sqlite3;

// A case file and the templates may come from anyone, and a database can hold more than data.

// A connection for what others have written. It doesn't go through ODBC, whose driver adds
// functions that read and write files; and it ends soon, whatever time and memory are asked of it.
// Only a single call of a function can't be stopped.
class BaseSurveillee {
public:
    static constexpr std::chrono::seconds dureeMaximale{5};

    // nAcces as SQLite has it. A failure to open shows as the error of the connection.
    BaseSurveillee(const QString &strChemin, int nAcces, int nOctetsParValeur);
    ~BaseSurveillee();
    BaseSurveillee(const BaseSurveillee &) = delete;
    BaseSurveillee &operator=(const BaseSurveillee &) = delete;
    operator sqlite3 *() const { return m_base; }
    bool expiree() const { return m_echeance.hasExpired(); }

private:
    sqlite3 *m_base = nullptr;
    qint64 m_lMemoireAvant;
    QDeadlineTimer m_echeance{dureeMaximale};
};

// Throws ErreurODBC when the file can't be read, or when it holds anything that would run while it
// is read or written: triggers, and what computes columns or an index. To be asked before the
// driver opens the file, which is enough to run some of it.
void examinerFichier(const QString &strChemin);
