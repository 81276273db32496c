#pragma once

#include <QDialog>
#include <QVersionNumber>

class Reglages;

// "Varek v 1.0"; the third number is shown when it isn't 0.
QString texteVersion(const QVersionNumber &version);

// The program's icon.
QIcon iconeVarek();

// The picture shown while the program starts.
class dlgAccueil : public QWidget {
    Q_OBJECT

public:
    dlgAccueil();
};

class dlgApropos : public QDialog {
    Q_OBJECT

public:
    explicit dlgApropos(const Reglages &reglages, QWidget *parent = nullptr);
};
