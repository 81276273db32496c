#pragma once

#include "plans/drawing/planentier.h"

#include <QMimeData>

#include <functional>
#include <vector>

// All the forms of one copy. A picture is drawn when a program first asks for it, and then kept.
class ContenuCopie : public QMimeData {
    Q_OBJECT
public:
    ContenuCopie();

    QString strAffaire; // the case that the copy comes from, where its identifiers mean something

    // Offers the plan as an enhanced metafile and, unless it is very large, as a PNG.
    void ajouterImage(const PlanEntier &plan, const OptionsDessin &options,
                      const QString &strApplication);

    QStringList formats() const override;

protected:
    QVariant retrieveData(const QString &strType, QMetaType type) const override;

private:
    struct Image {
        QStringList types;
        std::function<QByteArray()> dessiner; // empty once it is drawn
        QByteArray octets{};

        const QByteArray &obtenir();
    };

    mutable std::vector<Image> m_images;
};
