#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QMessageBox>
#include <QPushButton>
#include <QTimer>

// Answers the program's message boxes while it lives, in the order given; further ones get their
// default answer. What they said is kept.
class Reponses : public QObject {
public:
    explicit Reponses(QList<QMessageBox::StandardButton> aDonner = {})
        : m_aDonner(std::move(aDonner)) {
        qApp->installEventFilter(this);
    }

    QStringList textes;
    QStringList titres;

    bool eventFilter(QObject *objet, QEvent *evenement) override {
        auto *boite = qobject_cast<QMessageBox *>(objet);
        if (boite && evenement->type() == QEvent::Show && boite->objectName() == u"MSG_Afficher") {
            textes.append(boite->text());
            titres.append(boite->windowTitle());
            QAbstractButton *bouton = !m_aDonner.isEmpty() ? boite->button(m_aDonner.takeFirst())
                                      : boite->defaultButton() ? boite->defaultButton()
                                                               : boite->buttons().constFirst();
            QTimer::singleShot(0, bouton, &QAbstractButton::click);
        }
        return false;
    }

private:
    QList<QMessageBox::StandardButton> m_aDonner;
};
