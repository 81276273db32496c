#pragma once

#include "foundation/odbc.h"

// Makes writes to a study fail at will: the one that brings PANNE.RESTE to 0 does.
inline void preparerPannes(Connexion &base) {
    base.executer(u"Create Table PANNE (RESTE Integer)"_qs);
    base.executer(u"Insert Into PANNE Values (0)"_qs);
    for (const char *table : {"ELEMENT", "ETAPE", "FLUXH", "FLUXI", "FLUXV", "HYPOTHESE"}) {
        for (const char *ecriture : {"Insert", "Update", "Delete"})
            base.executer(
                u"Create Trigger PANNE_%1_%2 Before %1 On %2 Begin Update PANNE Set RESTE=RESTE-1; "
                "Select Raise(Abort,'panne') Where (Select RESTE From PANNE)=0; End"_qs.arg(
                    QLatin1String(ecriture), QLatin1String(table)));
    }
}
