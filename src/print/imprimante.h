#pragma once

#include <QObject>
#include <QPageLayout>
#include <QPainter>

#include <memory>

class QPrinter;

// One of the system's printers, with its paper and its orientation. What is set here holds for this
// program's jobs alone.
class Imprimante : public QObject {
    Q_OBJECT
public:
    // Those that the system has now. Throws Erreur when there is none.
    static QStringList noms();

    // The system's default printer. Throws Erreur when there is none at all.
    explicit Imprimante(QPageLayout::Orientation orientation, QObject *parent = nullptr);
    ~Imprimante() override;

    QString nom() const { return m_strImprimante; }
    // With that printer's own paper; the orientation stays.
    void choisir(const QString &strImprimante);
    // Goes back to the default printer when this one has been removed.
    void remplacerSiAbsente();

    QPageLayout::Orientation orientation() const;
    // Throws Erreur, and changes nothing, when the margins leave no room on a page turned so.
    void orienter(QPageLayout::Orientation orientation);
    // Lets the user set paper, margins and orientation; answers whether they were confirmed. Throws
    // Erreur when the printer can't use them.
    bool regler(QWidget *parent);

    // The printable area.
    QSizeF zoneMm() const;
    QSizeF zone() const; // in hundredths of an inch

private:
    friend class Travail;
    void ouvrir(const QString &strImprimante, QPageLayout::Orientation orientation);
    // Margins are in points.
    void mettreEnPage(const QPageSize &papier, QPageLayout::Orientation orientation,
                      const QMarginsF &marges);
    void changerPage(const QPageLayout &page);

    QString m_strImprimante;
    std::unique_ptr<QPrinter> m_description;
};

// A print job. Once begun it can't be taken back, so all that may be refused comes before it.
// What fails throws Erreur.
class Travail {
public:
    // A printer may be set to use both sides of the paper.
    enum Faces { SelonImprimante, RectoSeul };

    Travail(Imprimante &imprimante, const QString &strDocument, Faces faces = SelonImprimante);

    // Begins a page, the first one too. Its painter counts in hundredths of an inch from the corner
    // of the printable area.
    QPainter &nouvellePage();
    // Hands the pages over to the system.
    void terminer();

private:
    [[noreturn]] void echouer(const QString &strRaison = {}) const;

    Imprimante &m_imprimante;
    QPainter m_painter;
    bool m_bPageOuverte = false;
};
