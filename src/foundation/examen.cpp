#include "foundation/examen.h"

#include "foundation/pilote.h"

#include <cerrno>
#include <cstdarg>
#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>

namespace {

constexpr qint64 lMemoireMaximale = 256 * 1024 * 1024;

// Longer than any statement of a schema, and so short that no function takes long on it.
constexpr int nOctetsExamines = 100'000;

sqlite3_vfs *fichiersDuSysteme;
int (*fcntlDuSysteme)(int, int, ...);

// Whoever may write in the folder can put things beside a case: a journal that names another file,
// which would be deleted with it, or a named pipe, which would be waited for. Only edits of several
// databases at once need the first.
int ouvrirFichier(sqlite3_vfs *, const char *strNom, sqlite3_file *fichier, int nAcces,
                  int *pnObtenu) {
    struct stat etat {};
    const bool bSpecial = strNom && ::stat(strNom, &etat) == 0 && !S_ISREG(etat.st_mode);
    if (!bSpecial && !(nAcces & SQLITE_OPEN_SUPER_JOURNAL))
        return fichiersDuSysteme->xOpen(fichiersDuSysteme, strNom, fichier, nAcces, pnObtenu);
    fichier->pMethods = nullptr;
    return SQLITE_CANTOPEN;
}

// For a second the system remembers which files a server has: a journal that a colleague has
// deleted would seem to be there, and one that his program has left behind when it crashed would be
// missed. It asks the server anew only with these options.
int trouverFichier(sqlite3_vfs *, const char *strNom, int nAcces, int *pnTrouve) {
    struct statx etat;
    statx(AT_FDCWD, strNom, AT_SYMLINK_NOFOLLOW | AT_NO_AUTOMOUNT | AT_STATX_FORCE_SYNC, STATX_SIZE,
          &etat);
    return fichiersDuSysteme->xAccess(fichiersDuSysteme, strNom, nAcces, pnTrouve);
}

// SQLite locks 510 bytes of a file to read it, and the same ones to write. An SMB server refuses a
// lock on bytes that are locked, be it by the one who asks: so he lets go of them first. Disks and
// NFS never refuse with this error.
int verrouiller(int nFichier, int nCommande, ...) {
    va_list arguments;
    va_start(arguments, nCommande);
    void *argument = va_arg(arguments, void *);
    va_end(arguments);
    const int nResultat = fcntlDuSysteme(nFichier, nCommande, argument);
    if (nCommande != F_SETLK)
        return nResultat;
    const auto &demande = *static_cast<const struct flock *>(argument);
    if (demande.l_len != 510)
        return nResultat;
    if (demande.l_type == F_RDLCK && nResultat == 0) {
        // The same for how long a file is: one that a colleague has just made longer would pass for
        // damaged.
        struct statx etat;
        statx(nFichier, "", AT_EMPTY_PATH | AT_STATX_FORCE_SYNC, STATX_SIZE, &etat);
    }
    if (demande.l_type != F_WRLCK || nResultat == 0 || errno != EACCES)
        return nResultat;

    const auto poser = [&](short nType, off_t lDebut, off_t lNombre) {
        struct flock verrou = demande;
        verrou.l_type = nType;
        verrou.l_start = lDebut;
        verrou.l_len = lNombre;
        return fcntlDuSysteme(nFichier, F_SETLK, &verrou);
    };
    // While this byte is locked, even for reading, nobody else gets to write.
    if (poser(F_RDLCK, demande.l_start - 2, 1) != 0)
        return -1;
    poser(F_UNLCK, demande.l_start, demande.l_len);
    if (poser(F_WRLCK, demande.l_start, demande.l_len) == 0)
        return 0;
    const int nRefus = errno;
    poser(F_RDLCK, demande.l_start, demande.l_len);
    errno = nRefus;
    return -1;
}

// Only temporary ones still run, which no file holds.
int arreterDeclencheurs(sqlite3 *base, char **, const sqlite3_api_routines *) {
    return sqlite3_db_config(base, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
}

// For every connection of the program, the driver's too: a case can change while it is open.
bool poserGardes() {
    fichiersDuSysteme = sqlite3_vfs_find(nullptr);
    fcntlDuSysteme = reinterpret_cast<int (*)(int, int, ...)>(
        fichiersDuSysteme->xGetSystemCall(fichiersDuSysteme, "fcntl"));
    fichiersDuSysteme->xSetSystemCall(fichiersDuSysteme, "fcntl",
                                      reinterpret_cast<sqlite3_syscall_ptr>(verrouiller));
    static sqlite3_vfs fichiers = *fichiersDuSysteme;
    fichiers.zName = "varek";
    fichiers.xOpen = ouvrirFichier;
    fichiers.xAccess = trouverFichier;
    return sqlite3_vfs_register(&fichiers, 1) == SQLITE_OK &&
           sqlite3_auto_extension(reinterpret_cast<void (*)()>(arreterDeclencheurs)) == SQLITE_OK;
}

// Only views may compute: nothing reads them but the reports, which keep an eye on them. Virtual
// tables would answer in the place of the pragmas; how a table is created tells them for sure.
// A foreign key can compute a default when a row is destroyed, and many of them take ever longer to
// follow; a case has 18 of its own.
constexpr char strTrouverPieges[] =
    "Select 1 From main.sqlite_master T Where Case"
    " When type In ('view','index') Then 0"
    " When type='table' And sql Like 'create table %' Then"
    "  Exists (Select 1 From pragma_table_xinfo(T.name) Where hidden)"
    "  Or Exists (Select 1 From pragma_index_list(T.name) I,pragma_index_xinfo(I.name) C"
    "   Where I.partial Or C.cid=-2)"
    " Else 1 End"
    " Or (Select Count(*)>60 Or Max('SET DEFAULT' In (on_update,on_delete))"
    "  From main.sqlite_master K,pragma_foreign_key_list(K.name))";

} // namespace

BaseSurveillee::BaseSurveillee(const QString &strChemin, int nAcces, int nOctetsParValeur)
    : m_lMemoireAvant(sqlite3_hard_heap_limit64(sqlite3_memory_used() + lMemoireMaximale)) {
    [[maybe_unused]] static const bool bGardes = poserGardes();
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
    const auto arreter = [](void *, int, char **, char **) { return 1; };
    if (nCode == SQLITE_OK)
        nCode = sqlite3_exec(base, strTrouverPieges, arreter, nullptr, nullptr);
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
    case SQLITE_READONLY: // see Pilote::verifier
        throw ErreurODBC(expliquerEchec(ErreurODBC::Interrompue, strChemin, {}),
                         u"examinerFichier"_qs, ErreurODBC::Interrompue);
    }
    throw ErreurODBC(expliquerEchec(nCode, strChemin, QString::fromUtf8(sqlite3_errmsg(base))),
                     u"examinerFichier"_qs, nCode);
}
