#include "print/imprimante.h"

#include "foundation/chaines.h"
#include "foundation/erreur.h"

#include <QDir>
#include <QPageSetupDialog>
#include <QPrinter>
#include <QPrinterInfo>

#include <cups/cups.h>

namespace {

constexpr double mmParCentieme = 0.254;

QString nomParDefaut() {
    const QStringList noms = Imprimante::noms();
    const QString strDefaut = QPrinterInfo::defaultPrinterName();
    return noms.contains(strDefaut) ? strDefaut : noms.first();
}

// The system would call a job "Untitled" whose name is too long, or holds a line break.
QString nomTravail(QString strDocument) {
    constexpr int nOctetsMax = 254;
    for (QChar &c : strDocument) {
        if (c.category() == QChar::Other_Control)
            c = u' ';
    }
    strDocument.truncate(nOctetsMax);
    while (strDocument.toUtf8().size() > nOctetsMax)
        strDocument.chop(1);
    if (!strDocument.isValidUtf16())
        strDocument.chop(1);
    return strDocument;
}

void verifierPapier(const QPrinterInfo &imprimante, const QPageSize &papier) {
    const QList<QPageSize> papiers = imprimante.supportedPageSizes();
    const auto convient = [&](const QPageSize &connu) { return connu.isEquivalentTo(papier); };
    if (!papiers.isEmpty() && !imprimante.supportsCustomPageSizes() &&
        std::ranges::none_of(papiers, convient)) {
        throw Erreur(u"Cette imprimante ne prend pas le papier \"%1\"."_qs.arg(papier.name()),
                     u"btnProprietes_Click"_qs);
    }
}

} // namespace

QStringList Imprimante::noms() {
    const QStringList noms = QPrinterInfo::availablePrinterNames();
    if (noms.isEmpty())
        throw Erreur(u"Aucune imprimante identifiée."_qs, u"Form_Load dlgImprimer"_qs);
    return noms;
}

Imprimante::Imprimante(QPageLayout::Orientation orientation, QObject *parent) : QObject(parent) {
    ouvrir(nomParDefaut(), orientation);
}

Imprimante::~Imprimante() = default;

void Imprimante::ouvrir(const QString &strImprimante, QPageLayout::Orientation orientation) {
    const QPrinterInfo info = QPrinterInfo::printerInfo(strImprimante);
    m_strImprimante = strImprimante;
    m_description = std::make_unique<QPrinter>(info, QPrinter::HighResolution);
    mettreEnPage(info.defaultPageSize(), orientation,
                 m_description->pageLayout().margins(QPageLayout::Point));
}

// The printer's own margins don't turn with the page: each side keeps the widest of them.
void Imprimante::mettreEnPage(const QPageSize &papier, QPageLayout::Orientation orientation,
                              const QMarginsF &marges) {
    m_description->setPageSize(papier);
    m_description->setPageOrientation(orientation);
    const QMarginsF m = m_description->pageLayout().minimumMargins();
    const double marge = std::max({m.left(), m.top(), m.right(), m.bottom()});
    m_description->setPageMargins(marges | QMarginsF(marge, marge, marge, marge),
                                  QPageLayout::Point);
}

void Imprimante::changerPage(const QPageLayout &page) {
    constexpr double coteMinMm = 10;
    const auto etablir = [this](const QPageLayout &p) {
        mettreEnPage(p.pageSize(), p.orientation(), p.margins(QPageLayout::Point));
    };
    const QPageLayout precedente = m_description->pageLayout();
    etablir(page);
    if (const QSizeF zone = zoneMm(); std::min(zone.width(), zone.height()) < coteMinMm) {
        etablir(precedente);
        throw Erreur(u"Ces marges ne laissent pas de place sur la page."_qs, u"changerPage"_qs);
    }
}

void Imprimante::choisir(const QString &strImprimante) {
    ouvrir(strImprimante, orientation());
}

void Imprimante::remplacerSiAbsente() {
    if (!noms().contains(m_strImprimante) || m_description->printerName() != m_strImprimante)
        choisir(nomParDefaut());
}

QPageLayout::Orientation Imprimante::orientation() const {
    return m_description->pageLayout().orientation();
}

void Imprimante::orienter(QPageLayout::Orientation orientation) {
    QPageLayout page = m_description->pageLayout();
    page.setOrientation(orientation);
    changerPage(page);
}

// On the printer itself Qt's dialog would forget paper and margins when it opens, and drop without
// a word what the printer can't do. So it works on a stand-in.
bool Imprimante::regler(QWidget *parent) {
    QPrinter doublure;
    doublure.setOutputFormat(QPrinter::PdfFormat);
    doublure.setPageLayout(m_description->pageLayout());
    if (QPageSetupDialog(&doublure, parent).exec() != QDialog::Accepted)
        return false;
    const QPageLayout page = doublure.pageLayout();
    verifierPapier(QPrinterInfo::printerInfo(m_strImprimante), page.pageSize());
    changerPage(page);
    return true;
}

QSizeF Imprimante::zoneMm() const {
    return m_description->pageLayout().paintRect(QPageLayout::Millimeter).size();
}

QSizeF Imprimante::zone() const {
    return zoneMm() / mmParCentieme;
}

Travail::Travail(Imprimante &imprimante, const QString &strDocument, Faces faces)
    : m_imprimante(imprimante) {
    QPrinter &description = *imprimante.m_description;
    const QPrinterInfo info = QPrinterInfo::printerInfo(imprimante.nom());
    // Qt would print on another one without a word.
    if (info.isNull() || description.printerName() != imprimante.nom())
        echouer(u"Cette imprimante n'est plus disponible."_qs);
    // Qt writes the pages to a file there. When that is cut short, it hands it over all the same.
    constexpr qint64 lTravailMax = 8 * 1024 * 1024;
    if (const QDir temporaires = QDir::temp();
        !aLaPlace(temporaires.filePath(u"Varek"_qs), lTravailMax))
        echouer(u"Il n'y a plus assez de place dans le dossier [%1]."_qs.arg(temporaires.path()));
    description.setDuplex(faces == RectoSeul ? QPrinter::DuplexNone : info.defaultDuplexMode());
    description.setDocName(nomTravail(strDocument));
    description.setCreator(u"Varek"_qs);
    if (!m_painter.begin(&description))
        echouer();
}

QPainter &Travail::nouvellePage() {
    QPrinter &description = *m_imprimante.m_description;
    if (std::exchange(m_bPageOuverte, true) && !description.newPage())
        echouer();
    const double echelle = description.resolution() / 100.0;
    m_painter.setWorldTransform(QTransform::fromScale(echelle, echelle));
    m_painter.setClipRect(QRectF({}, m_imprimante.zone()));
    return m_painter;
}

// Qt doesn't pass on that the system has refused the job.
void Travail::terminer() {
    if (!m_painter.end())
        echouer();
    if (cupsLastError() > IPP_STATUS_OK_EVENTS_COMPLETE)
        echouer(QString::fromUtf8(cupsLastErrorString()));
}

void Travail::echouer(const QString &strRaison) const {
    throw Erreur(
        u"L'impression sur \"%1\" a échoué.\n%2"_qs.arg(m_imprimante.nom(), strRaison).trimmed(),
        u"Travail"_qs);
}
