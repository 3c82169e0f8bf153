#include "quest/result/RewardViews.h"

#include "framework/ui/CXLineListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/TimeTexts.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/RewardRow.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/BorderRewardList.h"

#include <algorithm>

using namespace engine;
using namespace BorderRewardList;

namespace {

constexpr Size kViewSize{275, 280};

Ref<Node> createFramedItem(const std::vector<Border>& borders)
{
    float height = 0;
    for (const Border& border : borders)
        height += 26 + 45.5f * static_cast<float>(border.rows.size());

    const Ref<Node> item = createListViewItemLayer(borders, height);
    const Point top{kWidth / 2, height - 3};
    const Sprite* upperEnd = put(item, "bingo_frame_drop_top_clearreward.png", top, Anchor::kTop);
    put(item, "bingo_frame_drop_middle_clearreward.png", top - Point{0, upperEnd->contentSize().height},
        Anchor::kTop)
        ->setScaleY(height * 0.5f);
    put(item, "bingo_frame_drop_bottom_clearreward.png", top - Point{0, height + 10}, Anchor::kFoot);
    return item;
}

Ref<Node> createView(const char* title, float foot, const std::vector<Border>& borders)
{
    constexpr float kTop = 446;
    const Ref<Node> view = PopupFrame::create({kTop, kTop - foot});
    put(view, title, {160, 440}, Anchor::kCentre, 12);

    const auto list = gorvanApp::ui::CXVerticalListView::create(kViewSize);
    put(view, list, {25, 140}, Anchor::kLowerLeft, 7);
    list->addItem(createFramedItem(borders));
    return view;
}

Ref<Node> createNumberLine(const std::string& value, const std::string& unit)
{
    return createBorderPointItem({{value, 14}, {unit, 11}});
}

/// A border that is paid again and again is listed once, with the number of times.
Border loopBorder(const SoulPokerRewardInfo& border, int times, const LiteralReader& texts)
{
    Border loop{createNumberLine(std::to_string(border.loopInterval),
                                 texts.getString("reward_result_loop", "チップ以降での達成"))};
    for (RewardInfo reward : border.rewards) {
        reward.text = fill("%s  ×%d", {reward.text, times});
        loop.rows.push_back(createRewardItem(reward));
    }
    return loop;
}

Border pointBorder(const TimeAttackRewardInfo& aim)
{
    Border border{createBorderPointItem({{aim.rewards.empty() ? "" : aim.rewards.front().text, 10}})};
    for (const RewardInfo& reward : aim.rewards)
        border.rows.push_back(
            RewardRow::create(Sprite::createOrEmpty("complete_reward_quest_exchange_item_20001.png"),
                              fill("タイムアタックポイントx%d", {reward.number}), {}));
    return border;
}

} // namespace

Ref<Node> RewardViews::createRewardView(SoulPoker kind, const std::vector<SoulPokerRewardInfo>& borders)
{
    const LiteralReader texts = LiteralReader::create("soul_poker");
    std::vector<Border> shown;
    for (const SoulPokerRewardInfo& border : borders)
        if (!border.loop)
            shown.push_back({createNumberLine(std::to_string(border.chips),
                                              texts.getString("soul_poker_point", "チップ")),
                             createRewardItems(border.rewards)});
    for (auto border = borders.begin(); border != borders.end(); ++border) {
        if (!border->loop) continue;
        const auto isSame = [&](const SoulPokerRewardInfo& other) {
            return other.loop && other.loopInterval == border->loopInterval &&
                   std::ranges::equal(other.rewards, border->rewards, {}, &RewardInfo::text,
                                      &RewardInfo::text);
        };
        if (std::find_if(borders.begin(), border, isSame) == border)
            shown.push_back(
                loopBorder(*border, static_cast<int>(std::ranges::count_if(borders, isSame)), texts));
    }

    return createView(kind == SoulPoker::Chips ? "soulpoker_result_title_0002.png"
                                               : "soulpoker_result_title_0001.png",
                      159, shown);
}

Ref<Node> RewardViews::createRewardView(TimeAttack kind, const std::vector<TimeAttackRewardInfo>& borders)
{
    const std::string unit = LiteralReader::create("time_attack").getString("time_attack_point");
    std::vector<Border> shown;
    for (const TimeAttackRewardInfo& border : borders)
        shown.push_back(kind == TimeAttack::Points
                            ? pointBorder(border)
                            : Border{createNumberLine(TimeTexts::getTimeString(border.time), unit),
                                     createRewardItems(border.rewards)});

    const char* title = kind == TimeAttack::Time     ? "timeattack_result_title_0002.png"
                        : kind == TimeAttack::Points ? "timeattack_result_title_0003.png"
                                                     : "timeattack_result_title_0001.png";
    return createView(title, 132, shown);
}

void RewardViews::showResultTotal(Node* view, TimeAttack kind)
{
    if (kind == TimeAttack::Points) put(view, "timeattack_result_total.png", {160, 60});
}
