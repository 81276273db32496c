#include "foundation/demarrage.h"
#include "frame/wndmdi.h"

int main(int argc, char **argv) {
    const Application application(argc, argv);
    return demarrer([](Reglages &reglages) {
        auto cadre = std::make_unique<wndMDI>(reglages);
        cadre->show();
        return cadre;
    });
}
