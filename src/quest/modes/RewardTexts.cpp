/*
 * Writes reward texts onto a panel as labels, one line each, either downwards from a corner or
 * centred on a height. Both functions take their point by value and move it as they go, so the
 * caller's point stays as it was.
 */
#include "quest/modes/RewardTexts.h"

#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

void RewardTexts::addColumn(Node* panel, const std::vector<RewardInfo>& rewards, Point corner)
{
    constexpr FontDefinition kLooks{.font = "TT_TelopMin-H",
                                    .size = 11,
                                    .align = Align::Left,
                                    .shadow = FontDefinition::Shadow{.offset = {2, -2}}};
    for (const RewardInfo& reward : rewards) {
        put(panel, KemoLabelTTF::create(reward.text, kLooks), corner, Anchor::kUpperLeft)->shortenWidth(155);
        corner.y -= 15;
    }
}

void RewardTexts::addAround(Node* panel, const std::vector<RewardInfo>& rewards, Point left)
{
    constexpr float kLineHeight = 13;
    constexpr FontDefinition kLooks{.font = "TT_TelopMin-B", .size = 11};
    if (rewards.empty()) return;
    // Half the height between the first and last line goes above the middle: three rewards stand
    // at +13, 0 and -13, two at +6.5 and -6.5. The size is unsigned, so an empty list has to be
    // gone by here.
    left.y += static_cast<float>(rewards.size() - 1) / 2 * kLineHeight;
    for (const RewardInfo& reward : rewards) {
        put(panel, KemoLabelTTF::create(reward.text, kLooks), left, Anchor::kLeft)
            ->shortenWidth(13 * kLooks.size);
        left.y -= kLineHeight;
    }
}
