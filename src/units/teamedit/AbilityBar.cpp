#include "units/teamedit/AbilityBar.h"

#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;

AbilityBar::AbilityBar(Point caption, const Callback& decided)
    : SelectionBar({.isNarrow = false,
                    .widePanel = "collect_ability_selectbox.png",
                    .strip = "cmn_bg_btnoverlay.png"}),
      capacityPlace_(caption + Point{40, 0})
{
    put(this, "unit_list_ability_selectbox.png", caption)->setScale(0.8f);
    setOkButtonCallback(decided);
    showButton("unit_btn_select_on.png", {219, 91}, true);
}

void AbilityBar::showCharmCapacity(int32_t used, int32_t capacity)
{
    removeChild(kCapacityTag);
    const auto text = [](const std::string& words, Colour colour) {
        return KemoLabelTTF::create(words, {.font = UnitLooks::kBoldFont, .size = 10, .colour = colour});
    };
    const Ref<Node> label = Node::create();
    put(label, text(std::to_string(used), UnitLooks::kValueBlue), {-3, 0}, Anchor::kRight);
    put(label, text("/", kWhite), {0, 0});
    put(label, text(std::to_string(capacity), kWhite), {3, 0}, Anchor::kLeft);
    label->setPosition(capacityPlace_);
    addChild(label, 1, kCapacityTag);
}
