#pragma once

#include "colourpicker/couleurs.h"
#include "colourpicker/pigmora.h"

namespace pigmora {

class Trame;

// The control: a closed list that shows one colour, and drops the palette when it is clicked.
class ucPigmora : public QWidget, public Persistant {
    Q_OBJECT
    Q_INTERFACES(pigmora::Persistant)
    Q_PROPERTY(uint Couleur READ couleur WRITE definirCouleur NOTIFY Change)
    Q_CLASSINFO("Couleur", "Couleur choisie.")
    Q_CLASSINFO("Couleur/Catégorie", "Comportement")
    Q_CLASSINFO("Change", "Survient lorsque la couleur est changée par l'utilisateur.")

public:
    ucPigmora(QWidget *parent, Hote *hote);
    ~ucPigmora() override;
    // How many controls are alive.
    static int nombre() { return s_nNombre; }

    uint couleur() const;
    void definirCouleur(uint lCouleur);

    void lireProprietes(const SacProprietes &sac) override;
    void ecrireProprietes(SacProprietes &sac) const override;

    QSize sizeHint() const override;

public Q_SLOTS:
    // Shows the palette and returns when it has closed. What was chosen is applied after that.
    void AccepterControle();
    void EnfoncerControle() { enfoncer(true); }
    void RelacherControle() { enfoncer(false); }

Q_SIGNALS:
    // After each write of the colour and each choice, also of the same one.
    void Change();

protected:
    void paintEvent(QPaintEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    void hideEvent(QHideEvent *evenement) override;

private:
    void enfoncer(bool bEnfonce);
    void choisir(uint lCouleur);
    void choisirAutre();
    void peindreRelief(Trame &trame) const;
    void peindreFleche(Trame &trame, const QRect &place) const;

    static inline int s_nNombre = 0;

    Hote *m_hote;
    uint m_lCouleur = lBlanc;
    bool m_bBoutonAppuye = false;
    bool m_bEnfonce = false;
};

} // namespace pigmora
