#pragma once

#include <QString>

// Small helpers for texts, labels and file names, and the numbered messages of the program.

// Replaces the first occurrence of a text, or every one; what was inserted is not searched again.
QString STR_Remplacer(const QString &strTexte, const QString &strRecherche,
                      const QString &strRemplacement, bool bTout);

// The text as a menu or a button shows it literally, where a single "&" marks a key.
QString STR_DoublerEsperluettes(QString strTexte);

// The first characters of a text, without half of one that takes two units.
QString STR_Debut(const QString &strTexte, qsizetype lLongueur);

// The text with a capital, as it begins a sentence or a label.
QString STR_Majuscule(const QString &strTexte);

// A text to be shown, without its middle when it is too long: a file may hold any length, and
// laying that out would freeze the window.
QString STR_Abreger(const QString &strTexte, int nLongueurMax = 1000);

// The text as it stands in a cell or in a list, where it has one line.
QString STR_SurUneLigne(QString strTexte);

// Labels are the same when only their case differs.
bool STR_MemeLibelle(const QString &strA, const QString &strB);
// The order of a French dictionary: negative, 0 or positive as strA comes before, with or after
// strB. Break ties by identifier.
int STR_ComparerLibelles(const QString &strA, const QString &strB);
// The same order, for sorting.
inline bool STR_PrecedeLibelle(const QString &strA, const QString &strB) {
    return STR_ComparerLibelles(strA, strB) < 0;
}

// The numbered text, its "%%" replaced by the argument; "Message inconnue" when there is none.
QString MSG_LireMessage(int nIdMessage, const QString &strArgument = {});

// A path that was typed, pasted or dropped, without outer blanks. File managers and browsers may
// hand over a URL, "file:///srv/Plan%20B.pdf".
QString cheminSaisi(const QString &strTexte);
// The folder for temporary files, without a final "/".
QString FIC_LireRepertoireTemporaire();
// Whether the disk has room for so many bytes beside the file. Where none can be written for
// another reason, whoever writes the file finds it out.
bool aLaPlace(const QString &strFichier, qint64 lOctets);
// Tells whether a file can have this name, given without its folder, on every system that may
// share it.
bool FIC_VerifierNom(const QString &strNom);
