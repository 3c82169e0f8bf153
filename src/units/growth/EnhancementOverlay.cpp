#include "units/growth/EnhancementOverlay.h"

#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;

void EnhancementOverlay::show(Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                              const Callback& ended)
{
    const Ref<EnhancementOverlay> overlay = make<EnhancementOverlay>();
    overlay->begin(screen, cards,
                   bind(overlay.get(), [overlay = overlay.get(), ended] { overlay->end(ended); }));
}

void EnhancementOverlay::showAndStay(Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                                     const Callback& ended)
{
    make<EnhancementOverlay>()->begin(screen, cards, ended);
}

void EnhancementOverlay::begin(Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                               const Callback& ended)
{
    constexpr int kZ = 50; // over the bars
    takeInput(screen);
    screen->addChild(Ref<Node>(this), kZ);
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);

    const Ref<UnitAutoCompManageLayer> enhancement = UnitAutoCompManageLayer::create();
    addChild(enhancement);
    enhancement->setCallbak(ended);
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
