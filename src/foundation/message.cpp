#include "foundation/message.h"

#include "foundation/appuisignores.h"
#include "foundation/chaines.h"
#include "foundation/journal.h"

#include <QApplication>
#include <QMessageBox>
#include <QPushButton>
#include <QScopeGuard>

namespace {

QString titre(const QString &strProcedure) {
    return MSG_ModeDebug() ? u"Varek [%1]"_qs.arg(strProcedure) : u"Varek"_qs;
}

QMessageBox::Icon icone(Boutons boutons) {
    switch (boutons) {
    case Boutons::Exclamation:
        return QMessageBox::Warning;
    case Boutons::Information:
        return QMessageBox::Information;
    case Boutons::Question:
    case Boutons::QuestionAnnuler:
    case Boutons::QuestionNon:
        return QMessageBox::Question;
    default:
        return QMessageBox::NoIcon;
    }
}

void ajouterBoutons(QMessageBox &boite, Boutons boutons) {
    if (boutons == Boutons::Exclamation || boutons == Boutons::Information) {
        boite.addButton(QMessageBox::Ok)->setText(u"OK"_qs);
        return;
    }
    boite.addButton(QMessageBox::Yes)->setText(u"&Oui"_qs);
    boite.addButton(QMessageBox::No)->setText(u"&Non"_qs);
    if (boutons == Boutons::QuestionAnnuler || boutons == Boutons::OuiNonAnnuler)
        boite.addButton(QMessageBox::Cancel)->setText(u"Annuler"_qs);
    boite.setDefaultButton(boutons == Boutons::QuestionNon ? QMessageBox::No : QMessageBox::Yes);
}

// As much as fits on a screen, with the buttons below it. The end often says what to do.
QString abreger(const QString &strMessage) {
    constexpr int nMoitie = 8; // a line may take two or three
    const QStringList lignes = STR_Abreger(strMessage, 2000).split(u'\n');
    if (lignes.size() <= 2 * nMoitie)
        return lignes.join(u'\n');
    return (lignes.first(nMoitie) + QStringList(u"…"_qs) + lignes.last(nMoitie)).join(u'\n');
}

} // namespace

Reponse MSG_Afficher(const QString &strMessage, Boutons boutons, const QString &strProcedure) {
    QMessageBox boite(QApplication::activeWindow());
    boite.setObjectName(u"MSG_Afficher"_qs);
    boite.setWindowTitle(titre(strProcedure));
    boite.setIcon(icone(boutons));
    // A text that looks like HTML would be shown as such, and could load files.
    boite.setTextFormat(Qt::PlainText);
    boite.setText(abreger(strMessage));
    ajouterBoutons(boite, boutons);
    ignorerPremiersAppuis(boite);

    // An hourglass asks for patience, not for an answer.
    QApplication::setOverrideCursor(Qt::ArrowCursor);
    const auto pointeur = qScopeGuard([] { QApplication::restoreOverrideCursor(); });
    switch (boite.exec()) {
    case QMessageBox::Yes:
        return Reponse::Oui;
    case QMessageBox::No:
        return Reponse::Non;
    case QMessageBox::Cancel:
        return Reponse::Annuler;
    default:
        return Reponse::Ok;
    }
}

void MSG_Afficher(const std::exception &erreur, const QString &strProcedure) {
    const auto connue = dynamic_cast<const Erreur *>(&erreur);
    const QString strTexte = connue ? connue->texte() : QString::fromUtf8(erreur.what());
    const QString strLieu = connue ? connue->procedure() : strProcedure;
    MSG_EcrireJournal(u"Erreur         -> "_qs + titre(strLieu) + u" - "_qs + strTexte);
    MSG_Afficher(strTexte, Boutons::Exclamation, strLieu);
}

bool tenter(const std::function<void()> &operation, const QString &strProcedure) {
    try {
        operation();
        return true;
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur, strProcedure);
        return false;
    }
}
