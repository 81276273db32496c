#include "print/entete.h"

#include <QDate>
#include <QPainter>

void dessinerDate(QPainter &painter, const QFont &police, double largeur) {
    TexteCoupe(QDate::currentDate().toString(u"dd/MM/yyyy"), police, largeur, Qt::AlignRight)
        .dessiner(painter, {});
}

TexteCoupe::TexteCoupe(QString strTexte, const QFont &police, double largeur,
                       Qt::Alignment alignement) {
    m_disposition.setFont(police);
    if (strTexte.isEmpty())
        return;
    m_disposition.setText(strTexte.replace(u'\n', QChar::LineSeparator));
    QTextOption options(alignement);
    options.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    options.setUseDesignMetrics(true);
    m_disposition.setTextOption(options);
    m_disposition.setCacheEnabled(true);
    m_disposition.beginLayout();
    for (QTextLine ligne; (ligne = m_disposition.createLine()).isValid();)
        ligne.setLineWidth(largeur);
    m_disposition.endLayout();
}

void TexteCoupe::dessiner(QPainter &painter, QPointF coin, int nDebut, int nFin) const {
    for (int i = nDebut; i < std::min(nFin, nNbLignes()); ++i) {
        m_disposition.lineAt(i).draw(&painter, coin);
        coin.ry() += interligne(m_disposition.font());
    }
}
