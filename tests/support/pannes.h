#pragma once

#include "foundation/odbc.h"

// Makes writes to a database fail at will, be it a case file or the templates. The triggers that do
// it belong to this connection alone, and leave no mark in the file.
inline void preparerPannes(Connexion &base) {
    const TableResultat tables = base.selectionner(
        u"Select name From main.sqlite_master Where type='table' And name Not Like 'sqlite%'"_qs);
    base.executer(u"Create Temp Table If Not Exists PANNE As Select 0 As RESTE"_qs);
    for (const QStringList &table : tables.lignes) {
        for (const char *ecriture : {"Insert", "Update", "Delete"})
            base.executer(
                u"Create Temp Trigger If Not Exists PANNE_%1_%2 Before %1 On %2 Begin "
                "Update PANNE Set RESTE=RESTE-1; "
                "Select Raise(Abort,'panne') Where (Select RESTE From PANNE)=0; End"_qs.arg(
                    QLatin1String(ecriture), table.first()));
    }
}

// The write of the nth row from now on fails; 0: none does. A transaction that is undone takes its
// count back, so the same operation fails again until this is called anew.
inline void armerPanne(Connexion &base, int n) {
    base.executer(u"Update PANNE Set RESTE=?"_qs, {n});
}

// All that the file holds.
inline QList<QList<QStringList>> contenuBase(Connexion &base) {
    QList<QList<QStringList>> contenu;
    for (const QStringList &table :
         base.selectionner(u"Select name From main.sqlite_master Where type='table'"_qs).lignes)
        contenu.append(base.selectionner(u"Select * From "_qs + table.first()).lignes);
    return contenu;
}

// Runs an operation, which answers whether it was done, with its first write failing, then its
// second, and so on until it succeeds. Returns how often it failed; -1 when a failure left the file
// changed, or when it never succeeds.
template <typename Operation> int echouerAChaqueEcriture(Connexion &base, Operation operation) {
    constexpr int nNbEssaisMax = 500;
    preparerPannes(base);
    const auto avant = contenuBase(base);
    for (int n = 1; n <= nNbEssaisMax; ++n) {
        armerPanne(base, n);
        const bool bFaite = operation();
        armerPanne(base, 0);
        if (bFaite)
            return n - 1;
        if (contenuBase(base) != avant)
            break;
    }
    return -1;
}
