#pragma once

#include "gacha/offers/GashaHelpInfoContents.h"
#include "game/ui/help/HelpImageLayer.h"

/// A page of the help that scrolls, over the whole screen: what a gacha's bonuses are.
///
///     GashaHelpInfoLayer::create()->showHelp(this, GashaHelpInfoAdventContents(), gasha);
class GashaHelpInfoLayer : public HelpImageLayer {
public:
    static engine::Ref<GashaHelpInfoLayer> create(float closeDelay = 0);
    explicit GashaHelpInfoLayer(float closeDelay);

    void showHelp(engine::Node* parent, const GashaHelpInfoContents& contents, const PaymentGashaInfo& gasha,
                  const engine::Callback& closed = {});
};
