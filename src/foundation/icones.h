#pragma once

#include <QIcon>

// The picture images/<strCle>.svg, sharp at every size, its lines light on a dark desktop.
QIcon icone(const QString &strCle);
