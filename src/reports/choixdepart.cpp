#include "reports/choixdepart.h"

#include "foundation/chaines.h"
#include "study/arbre.h"

#include <QListView>

ChoixDepart::ChoixDepart(const ModeleEtude &modele, QWidget *parent) : QComboBox(parent) {
    setObjectName(u"cboElements"_qs);
    contenirListe(*this);
    addItem(u"<tout>"_qs, ModeleEtude::nRacine);
    for (const int nIndElement : elementsDeployes(modele)) {
        const tElement &element = modele.tabElements[nIndElement];
        const QString strRetrait(5 * (element.nType - TypeElement::Racine), u' ');
        addItem(strRetrait + STR_SurUneLigne(texteElement(element)), nIndElement);
    }
}

void contenirListe(QComboBox &liste) {
    liste.setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    liste.setMinimumContentsLength(30);
    liste.setMaxVisibleItems(20);
    // Styles that unfold the list as a menu measure every text, and fill the screen with it.
    liste.setStyleSheet(u"QComboBox { combobox-popup: 0; }"_qs);
    auto *vue = new QListView;
    vue->setSpacing(1);
    vue->setUniformItemSizes(true);
    liste.setView(vue);
}
