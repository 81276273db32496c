#pragma once

#include "colourpicker/pigmora.h"

// Calls an entry point of the library as built that takes no argument. The tests don't lie beside
// it: they find it only once it is registered.
inline pigmora::Resultat appelerPigmora(const char *strEntree) {
    QLibrary bibliotheque(qEnvironmentVariable("VAREK_DONNEES") + u"/libpigmora.so"_qs);
    const QFunctionPointer entree = bibliotheque.resolve(strEntree);
    if (!entree)
        qFatal("%s", qUtf8Printable(bibliotheque.errorString()));
    return reinterpret_cast<pigmora::DllRegisterServer_t *>(entree)();
}
