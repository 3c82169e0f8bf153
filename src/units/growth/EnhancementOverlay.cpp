#include "units/growth/EnhancementOverlay.h"

#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;

void EnhancementOverlay::show(Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                              const Callback& ended)
{
    constexpr int kZ = 50; // over the bars
    const Ref<EnhancementOverlay> overlay = make<EnhancementOverlay>();
    overlay->takeInput(screen);
    screen->addChild(overlay, kZ);
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);

    const Ref<UnitAutoCompManageLayer> enhancement = UnitAutoCompManageLayer::create();
    overlay->addChild(enhancement);
    enhancement->setCallbak(bind(overlay.get(), [overlay = overlay.get(), ended] { overlay->end(ended); }));
    enhancement->setUnitData(cards);
}

void EnhancementOverlay::end(const Callback& ended)
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    ended();
}
