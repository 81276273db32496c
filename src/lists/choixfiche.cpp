#include "lists/choixfiche.h"

#include "casefile/fiche.h"
#include "dialogs/champtexte.h"
#include "foundation/controles.h"
#include "foundation/litteraux.h"

#include <QLineEdit>
#include <QListView>
#include <QStringListModel>

void preparerListe(QComboBox &liste, const QStringList &textes) {
    permettreFrappe(liste);
    static_cast<QListView *>(liste.view())->setUniformItemSizes(true);
    liste.setModel(new QStringListModel(textes, &liste));
    liste.setCurrentIndex(-1);
    limiterLigne(*liste.lineEdit());
}

ChoixFiche::ChoixFiche(const QList<tObjetAffaire> &objets, QWidget *parent) : QComboBox(parent) {
    preparerListe(*this, {});
    proposer(objets);
    connect(this, &QComboBox::editTextChanged, this, &ChoixFiche::suivreTexte);
    connect(this, &QComboBox::currentIndexChanged, this, &ChoixFiche::suivreTexte);
    connect(lineEdit(), &QLineEdit::editingFinished, this, [this] {
        if (const auto objet = choix())
            setEditText(objet->strLibelle);
    });
}

void ChoixFiche::proposer(const QList<tObjetAffaire> &objets) {
    const QString strTape = currentText();
    m_objets = objets;
    QStringList libelles;
    for (const tObjetAffaire &objet : objets)
        libelles.append(objet.strLibelle);
    {
        // The text is gone for a moment: an "OK" that depends on it would lose the focus.
        const QSignalBlocker silence(this), silenceLigne(lineEdit());
        static_cast<QStringListModel *>(model())->setStringList(libelles);
        setCurrentIndex(-1);
    }
    setEditText(strTape);
}

std::optional<tObjetAffaire> ChoixFiche::choix() const {
    return m_nChoix < 0 ? std::nullopt : std::optional(m_objets.at(m_nChoix));
}

int ChoixFiche::trouver(const QString &strLibelle) const {
    const int lIdChoisi = m_objets.value(currentIndex()).lId;
    const auto accord = [&](const tObjetAffaire &objet) {
        return std::tuple(STR_MemeLibelle(objet.strLibelle, strLibelle),
                          objet.strLibelle == strLibelle, objet.lId == lIdChoisi);
    };
    const auto it = std::ranges::max_element(m_objets, {}, accord);
    const bool bTrouve = !strLibelle.isEmpty() && it != m_objets.end() && std::get<0>(accord(*it));
    return bTrouve ? int(it - m_objets.begin()) : -1;
}

// The text stays as it is typed: it may be on its way to a longer name.
void ChoixFiche::suivreTexte() {
    const QString strTape = currentText();
    if (const int nTrouve = trouver(texteStocke(strTape)); nTrouve != currentIndex()) {
        const QSignalBlocker silence(this);
        const int nCurseur = lineEdit()->cursorPosition();
        setCurrentIndex(nTrouve);
        setEditText(strTape);
        lineEdit()->setCursorPosition(nCurseur);
    }
    if (std::exchange(m_nChoix, currentIndex()) != currentIndex())
        Q_EMIT choixChange();
}
