#include "quest/stages/AdvicePanel.h"

#include "engine/director/view.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

void AdvicePanel::show(Node* screen, const std::string& advice)
{
    constexpr int kZ = 14;
    constexpr float kMargin = 10;

    const Ref<AdvicePanel> panel = make<AdvicePanel>();
    panel->addChild(ColorLayer::create(kBlack, 128));
    Sprite* box = put(panel, "znf_waku_white.png", View::kCentre);
    const Size size = box->contentSize();
    const FontDefinition looks{.font = "TT_TelopMin-H",
                               .size = 14,
                               .box = {size.width - 2 * kMargin, size.height - 2 * kMargin},
                               .align = Align::Left,
                               .colour = kBlack};
    put(box, KemoLabelTTF::create(advice, looks), {kMargin, size.height - kMargin}, Anchor::kUpperLeft);
    panel->addChild(Guide::createTapArea(bind(panel.get(), &AdvicePanel::close)));
    panel->takeInput(screen);
    screen->addChild(panel, kZ);
}

bool AdvicePanel::backKey()
{
    close();
    return true;
}

void AdvicePanel::close()
{
    giveTouchesBack();
    giveBackKeyBack();
    remove();
}
