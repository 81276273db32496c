#pragma once

#include "study/geometrie.h"

#include <QWidget>

// One box, as the plans would draw it with these sizes.
class ApercuElement : public QWidget {
    Q_OBJECT
public:
    void montrer(const GeometrieEtude &geometrie);

protected:
    void paintEvent(QPaintEvent *evenement) override;

private:
    GeometrieEtude m_geometrie;
};
