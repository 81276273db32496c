#pragma once

#include <QString>

#include <chrono>
#include <optional>

// The debug log: what the program did and how long it took, for whoever looks for a fault. It is
// written in debug mode only. A log that can't be written disturbs nobody.

void MSG_ActiverModeDebug(bool bActif);
bool MSG_ModeDebug();

// Adds a record; an empty text gives an empty line.
void MSG_EcrireJournal(const QString &strTexte, std::optional<std::chrono::nanoseconds> duree = {});
// Removes the log of an earlier run.
void MSG_DetruireJournal();
