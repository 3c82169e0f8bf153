#include "gacha/offers/GashaHelpInfoLayer.h"

#include "engine/director/view.h"

using namespace engine;

Ref<GashaHelpInfoLayer> GashaHelpInfoLayer::create(float closeDelay)
{
    return make<GashaHelpInfoLayer>(closeDelay);
}

GashaHelpInfoLayer::GashaHelpInfoLayer(float closeDelay)
    : HelpImageLayer("gasha_help_bg.png", closeDelay, {View::kCentre.x, 15})
{
}

void GashaHelpInfoLayer::showHelp(Node* parent, const GashaHelpInfoContents& contents,
                                  const PaymentGashaInfo& gasha, const Callback& closed)
{
    constexpr int kGap = 6;
    constexpr Size kPage = View::kDesign;
    const Ref<GXListView> list = GXListView::create({0, kPage.height - 70}, {kPage.width, kPage.height - 90});
    list->setItemIntervalV(kGap);
    list->setAllowVariableSizeItem(true);
    contents.addListView(*list, gasha);
    list->buildListView();
    HelpImageLayer::showHelp(parent, list, closed);
}
