#pragma once

#include <QString>

#include <exception>

// A failure that ends an operation: thrown where it happens, shown once by the command that the
// user gave, when everything that it had begun is undone.
class Erreur : public std::exception {
public:
    Erreur(QString strTexte, QString strProcedure)
        : m_strTexte(std::move(strTexte))
        , m_strProcedure(std::move(strProcedure))
        , m_utf8(m_strTexte.toUtf8()) {}

    const QString &texte() const { return m_strTexte; }
    const QString &procedure() const { return m_strProcedure; }
    const char *what() const noexcept override { return m_utf8.constData(); }

private:
    QString m_strTexte;     // for the user
    QString m_strProcedure; // where it happened, shown in debug mode
    QByteArray m_utf8;
};
