#include "quest/modes/QuestLimitBattleRewardPopup.h"

#include "game/core/text/fill.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <ranges>

using namespace engine;

void QuestLimitBattleRewardPopup::show(Node* screen, const std::vector<StageMapLimitBattleInfo>& ranks)
{
    make<QuestLimitBattleRewardPopup>(ranks)->mScaleOpen(screen);
}

QuestLimitBattleRewardPopup::QuestLimitBattleRewardPopup(const std::vector<StageMapLimitBattleInfo>& ranks)
    : QuestPopup({})
{
    constexpr FontDefinition kLooks{.font = "TT_TelopMin-B", .size = 14, .align = Align::Left};
    constexpr float kRowHeight = 40;
    addChild(PopupFrame::create({.top = 400, .height = 319, .title = "報酬一覧"}));
    addCloseButton(60, bind(this, [this] { mScaleClose(); }));

    float y = 392;
    for (const StageMapLimitBattleInfo& rank : std::views::reverse(ranks)) {
        if (rank.border == 0) continue;
        put(this, KemoLabelTTF::create(fill("Rank %s", {rank.label}), kLooks), {20, y}, Anchor::kLeft);
        put(this, KemoLabelTTF::create(rank.reward.text, kLooks), {40, y - 16}, Anchor::kLeft)
            ->shortenWidth(17 * kLooks.size);
        y -= kRowHeight;
    }
}
