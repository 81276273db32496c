#include "foundation/demarrage.h"

#include <QMainWindow>

int main(int argc, char **argv) {
    const Application application(argc, argv);
    return demarrer([](Reglages &) {
        auto cadre = std::make_unique<QMainWindow>();
        cadre->setWindowTitle(u"Varek"_qs);
        cadre->showMaximized();
        return cadre;
    });
}
