#include "print/impressionplan.h"

#include "foundation/chaines.h"
#include "foundation/erreur.h"
#include "plans/drawing/surface_qt.h"
#include "print/imprimante.h"
#include "print/pages.h"

namespace {

// Of at most 60 characters, after which printers that write files would name both plans alike. So
// would they two branches of the tree, or the overview of a plan and its mosaic.
QString nomDocument(const PlanEntier &plan, const QString &strForme = {}) {
    const auto &[genre, nIndElement] = plan.choix();
    QString strPlan = genre == GenrePlan::Etapes ? u"Espace 1"_qs : u"Espace 2"_qs;
    if (nIndElement != ModeleEtude::nRacine)
        strPlan += u", "_qs + plan.modele().tabElements[nIndElement].strCoordonnees;
    strPlan += strForme;
    return u"Etude - %1 (%2)"_qs.arg(
        STR_Abreger(plan.modele().strLibelleEtude, 49 - int(strPlan.size())), strPlan);
}

// The painter is scaled rather than the mapping, so that lines keep their weight beside the boxes.
void dessinerPage(QPainter &painter, QSizeF zone, const PlanEntier &plan, OptionsDessin options,
                  const QRectF &page) {
    options.sortie = Sortie::Impression;
    const double echelle = zone.width() / page.width();
    painter.save();
    painter.scale(echelle, echelle);
    painter.translate(-page.topLeft());
    {
        SurfaceQt surface(painter, {}, page.toAlignedRect());
        plan.dessiner(options, surface);
    }
    painter.restore();
}

} // namespace

void ImpressionVue(Imprimante &imprimante, const PlanEntier &plan, const OptionsDessin &options,
                   const EnTete &enTete) {
    const QSizeF zone = imprimante.zone();
    const TexteCoupe titre(enTete.lignes.join(u'\n'), policePlans(), zone.width(),
                           Qt::AlignHCenter);
    const double hautTitre = zone.height() / 20;
    const double bandeau =
        titre.nNbLignes() ? std::max(zone.height() / 10, hautTitre + titre.hauteur()) : 0;
    if (bandeau >= zone.height())
        throw Erreur(u"L'en-tête ne laisse pas de place sur la page."_qs, u"ImpressionVue"_qs);

    Travail travail(imprimante, nomDocument(plan));
    QPainter &painter = travail.nouvellePage();
    dessinerPage(painter, zone, plan, options, pageEnsemble(plan.taille(), zone, bandeau));
    if (enTete.bDate)
        dessinerDate(painter, policePlans(), zone.width());
    titre.dessiner(painter, {0, hautTitre});
    travail.terminer();
}

void ImpressionMosaique(Imprimante &imprimante, const PlanEntier &plan,
                        const OptionsDessin &options, const QList<QRectF> &pages,
                        const std::function<bool()> &estArrete) {
    Travail travail(imprimante, nomDocument(plan, u", mosaïque"_qs), Travail::RectoSeul);
    for (const QRectF &page : pages) {
        dessinerPage(travail.nouvellePage(), imprimante.zone(), plan, options, page);
        if (estArrete())
            break;
    }
    travail.terminer();
}
