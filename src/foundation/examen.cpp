#include "foundation/examen.h"

#include "foundation/pilote.h"

#include <QFile>

#include <sqlite3.h>

namespace {

constexpr qint64 lMemoireMaximale = 256 * 1024 * 1024;

// Longer than any statement of a schema, and so short that no function takes long on it.
constexpr int nOctetsExamines = 100'000;

// A journal can name another file, which the database deletes when it has used the journal. That
// is for edits of several databases at once, which Varek never makes.
bool journalEnDesigneUnAutre(const QString &strJournal) {
    static const QByteArray marque = QByteArray::fromHex("d9d505f920a163d7");
    QFile journal(strJournal);
    return journal.open(QFile::ReadOnly) && journal.size() > marque.size() &&
           journal.seek(journal.size() - marque.size()) && journal.readAll() == marque;
}

// Only views may compute: nothing reads them but the reports, which keep an eye on them. Virtual
// tables would answer in the place of the pragmas.
constexpr char strTrouverPieges[] =
    "Select 1 From main.sqlite_master T Where Case"
    " When type In ('view','index') Then 0"
    " When type='table' And rootpage>0 Then"
    "  Exists (Select 1 From pragma_table_xinfo(T.name) Where hidden)"
    "  Or Exists (Select 1 From pragma_index_list(T.name) I,pragma_index_xinfo(I.name) C"
    "   Where I.partial Or C.cid=-2)"
    " Else 1 End";

} // namespace

BaseSurveillee::BaseSurveillee(const QString &strChemin, int nAcces, int nOctetsParValeur)
    : m_lMemoireAvant(sqlite3_hard_heap_limit64(sqlite3_memory_used() + lMemoireMaximale)) {
    sqlite3_open_v2(strChemin.toUtf8().constData(), &m_base, nAcces, nullptr);
    sqlite3_limit(m_base, SQLITE_LIMIT_LENGTH, nOctetsParValeur);
    sqlite3_busy_timeout(m_base, 1000);
    sqlite3_progress_handler(
        m_base, 100,
        [](void *echeance) { return int(static_cast<QDeadlineTimer *>(echeance)->hasExpired()); },
        &m_echeance);
    // What doesn't fit into memory would go on to fill the disk.
    sqlite3_exec(m_base, "PRAGMA temp_store=MEMORY", nullptr, nullptr, nullptr);
}

BaseSurveillee::~BaseSurveillee() {
    sqlite3_close(m_base);
    sqlite3_hard_heap_limit64(m_lMemoireAvant);
}

void examinerFichier(const QString &strChemin) {
    const BaseSurveillee base(strChemin, SQLITE_OPEN_READWRITE, nOctetsExamines);
    int nCode = sqlite3_errcode(base);
    if (nCode == SQLITE_OK) {
        const QString strJournal =
            QString::fromUtf8(sqlite3_filename_journal(sqlite3_db_filename(base, "main")));
        if (journalEnDesigneUnAutre(strJournal))
            throw ErreurODBC(u"Le fichier [%1] en ferait détruire un autre. La base de données "
                             "n'a pas été ouverte."_qs.arg(strJournal),
                             u"examinerFichier"_qs);
        const auto arreter = [](void *, int, char **, char **) { return 1; };
        nCode = sqlite3_exec(base, strTrouverPieges, arreter, nullptr, nullptr);
    }
    switch (nCode) {
    case SQLITE_OK:
        return;
    case SQLITE_ABORT: // a row was found
    case SQLITE_ERROR:
    case SQLITE_INTERRUPT:
    case SQLITE_NOMEM:
    case SQLITE_TOOBIG:
        throw ErreurODBC(texteBaseInadaptee(strChemin), u"examinerFichier"_qs,
                         ErreurODBC::PasUneBase);
    }
    throw ErreurODBC(expliquerEchec(nCode, strChemin, QString::fromUtf8(sqlite3_errmsg(base))),
                     u"examinerFichier"_qs, nCode);
}
