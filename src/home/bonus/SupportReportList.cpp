#include "home/bonus/SupportReportList.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/util/Random.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Size kView{320, 370};
constexpr float kGap = 1; // between two rows
constexpr Colour kOrange{255, 127, 0}, kRisen{255, 105, 0};
constexpr float kFadeSeconds = 0.55f;

/// One side of a friendship: its half of the heart, and the rank beside it.
struct HeartSide {
    const char* heart;
    const char* plate;
    float heartX, plateX, numberX, arrowX;
};
constexpr HeartSide kTheirSide{
    "heart_gauge_left_%02d.png", "friendinfo_rank_count_friend.png", 121, 84, 15, 64};
constexpr HeartSide kOwnSide{
    "heart_gauge_right_%02d.png", "friendinfo_rank_count_you.png", 132, 150, 19, 191};

void putHeart(Node* row, const HeartSide& side, int32_t before, int32_t rank)
{
    put(row, fill(side.heart, {rank}), {side.heartX, 11}, Anchor::kLowerLeft);
    Node* plate = put(row, side.plate, {side.plateX, 13}, Anchor::kLowerLeft);
    const bool hasRisen = before < rank;
    put(plate, KemoLabelTTF::create(std::to_string(rank), {.size = 10, .colour = hasRisen ? kRisen : kWhite}),
        {side.numberX, 2}, Anchor::kFoot);
    if (hasRisen)
        put(row, "friendinfo_arrow.png", {side.arrowX, 13}, Anchor::kLowerLeft)
            ->run(forever(jumpBy(0.6f, {0, 0}, 10)));
}

void createFriendRankUI(Node* row, const SupportBonusInfo& fellow)
{
    put(row, KemoLabelTTF::create(fellow.name, {.size = 15, .align = Align::Left}), {13, 49}, Anchor::kLeft)
        ->shortenWidth(240);
    putHeart(row, kTheirSide, fellow.fromPreFellowRank, fellow.fromFellowRank);
    putHeart(row, kOwnSide, fellow.toPreFellowRank, fellow.toFellowRank);
    if (fellow.fellowBadgeId == 1 || fellow.fellowBadgeId == 2)
        put(row, fellow.fellowBadgeId == 1 ? "friendbonus_degree_silver.png" : "friendbonus_degree_gold.png",
            {230, 11}, Anchor::kLowerLeft);
}

Ref<Sprite> pictureOf(const FriendBonusReawrdInfo& reward, float height)
{
    return GiftUtil::getGiftImageOfHeight({.contentType = reward.contentType,
                                           .number = reward.number,
                                           .rarity = reward.rarity,
                                           .onlySupport = reward.onlySupport},
                                          height);
}

void putReward(Node* row, const FriendBonusReawrdInfo& reward, Point picture, float height,
               const FontDefinition& looks, float textY, float textWidth)
{
    put(row, pictureOf(reward, height), picture, Anchor::kLowerLeft);
    put(row, KemoLabelTTF::create(reward.text(), looks), {55, picture.y + textY}, Anchor::kLeft)
        ->shortenWidth(textWidth);
}

} // namespace

Ref<Node> SupportReportList::create(const SupportBonus& bonus, int32_t friendPoints)
{
    SupportReportList report(bonus);
    report.list_ = GXListView::create({0, kView.height}, kView);
    report.list_->setMargin(0, 0, 10, 0);
    report.list_->setItemIntervalV(kGap);
    report.list_->setAllowVariableSizeItem(true);
    report.drawFriendRank();
    report.drawBonusItem();
    report.drawFriendHistory(friendPoints);
    report.list_->buildListView();
    const Ref<Node> content = Node::create();
    content->addChild(report.list_);
    return content;
}

Node* SupportReportList::addRow(float height)
{
    const Ref<Node> row = Node::create();
    row->setContentSize({kView.width, height});
    list_->addItem(row);
    return row;
}

void SupportReportList::addTitle(int part)
{
    put(addRow(40), fill("friendinfo_popup_title_%02d.png", {part}), {10, 10}, Anchor::kLowerLeft);
}

void SupportReportList::addText(const char* key, const char* otherwise)
{
    const LiteralReader texts = LiteralReader::create("friend_bonus");
    put(addRow(40), KemoLabelTTF::create(texts ? texts.getString(key) : otherwise, {.size = 15}), {10, 15},
        Anchor::kLowerLeft);
}

// --- Who has come closer

void SupportReportList::drawFriendRank()
{
    constexpr float kRow = 65;
    addTitle(1);
    if (bonus_.fellows.empty()) return addText("no_change_friend_rank", "変化がありませんでした");
    put(addRow(7), "friendinfo_frame_drop_top_clearreward.png", {}, Anchor::kLowerLeft);
    for (const SupportBonusInfo& fellow : bonus_.fellows) {
        Node* row = addRow(kRow);
        put(row, "friendinfo_frame_drop_middle_clearreward.png", {}, Anchor::kLowerLeft)
            ->setScaleY(kRow + kGap);
        createFriendRankUI(row, fellow);
        if (&fellow == &bonus_.fellows.back())
            put(row, "friendinfo_frame_drop_bottom_clearreward.png", {0, -5}, Anchor::kLowerLeft);
        else
            put(row, "bingo_popup_line.png", {135, 5});
    }
    const Ref<GXSSPlayerKemo> thanks = GXSSPlayerKemo::create(
        fill("friend_bonus_action_%04d_anime.ssd", {gorvanBase::Random::between(1, 2)}), 0);
    thanks->setPosition(137, 65);
    addRow(134)->addChild(thanks);
}

// --- What it has brought

void SupportReportList::drawBonusItem()
{
    constexpr FontDefinition kText{.size = 15, .align = Align::Left};
    addTitle(2);
    for (const FriendBonusReawrdInfo& reward : bonus_.rewards) {
        Node* row = addRow(55);
        putReward(row, reward, {5, 15}, 40, kText, 20, 165);
        put(row, "qst_get.png", {225, 22}, Anchor::kLowerLeft);
    }
    drawNextRewards();
}

void SupportReportList::drawNextRewards()
{
    constexpr FontDefinition kText{.size = 13, .align = Align::Left};
    if (bonus_.nextRewards.empty()) return addText("friend_bonus_all_acquired", "全て受け取り済みです");
    const auto count = static_cast<float>(bonus_.nextRewards.size());
    const float height = count * 75 - 10;
    const float middle =
        std::min(count * 60, height - 20); // a single reward's frame would reach the next title
    Node* row = addRow(height);
    put(row, "friendinfo_nextreward_frame_top.png", {10, height - 10}, Anchor::kLowerLeft);
    put(row, "friendinfo_nextreward_frame_middle.png", {10, height - 10}, Anchor::kUpperLeft)
        ->setScaleY(middle);
    put(row, "friendinfo_nextreward_frame_bottom.png", {10, height - 10 - middle}, Anchor::kUpperLeft);
    put(row, fill("friendinfo_next_reward_title%d.png", {bonus_.nextRank}), {20, height - 25},
        Anchor::kLowerLeft);
    float y = height - 61;
    for (const FriendBonusReawrdInfo& reward : bonus_.nextRewards) {
        putReward(row, reward, {20, y}, 32, kText, 15, 195);
        y -= 45;
    }
}

// --- The record of the help

std::vector<SupportHistoryLine> supportHistoryOf(const SupportBonus& bonus, int32_t friendPoints)
{
    return {
        {"戦友:     の助っ人をしました!", "%d人", bonus.favorableFellowSupportCount, 55, 30},
        {"フレンド:     の助っ人をしました!", "%d人", bonus.supportCount, 82, 30},
        {"獲得フレンドpt:", "%dpt", bonus.supportPoint, 140, 65},
        {"現在のフレンドpt:", "%dpt", friendPoints, 160, 65},
        {"フレンドガシャを        引けます。", "%d回", bonus.gashaExecCount, 140, 50},
    };
}

/// The text goes on behind its value.
Ref<Node> SupportHistoryLine::create() const
{
    constexpr FontDefinition kText{.size = 14, .shadow = kStandardShadow};
    constexpr FontDefinition kValue{.size = 15, .colour = kOrange, .shadow = kStandardShadow};
    const Ref<Node> line = Node::create();
    const std::string whole = text;
    const size_t gap = std::min(whole.find("  "), whole.size());
    const size_t rest = std::min(whole.find_first_not_of(' ', gap), whole.size());
    put(line, KemoLabelTTF::create(whole.substr(0, gap), kText), {0, 0}, Anchor::kLowerLeft);
    put(line, KemoLabelTTF::create(whole.substr(rest), kText), {valueX + valueWidth / 2, 0},
        Anchor::kLowerLeft);
    put(line, KemoLabelTTF::create(fill(value, {number}), kValue), {valueX, 0}, Anchor::kFoot)
        ->shortenWidth(valueWidth);
    for (Node* part : line->children())
        part->run(fadeIn(kFadeSeconds));
    return line;
}

void SupportReportList::drawFriendHistory(int32_t friendPoints)
{
    addTitle(3);
    if (bonus_.favorableFellowSupportCount < 1 && bonus_.supportCount < 1)
        return addText("no_change_friend_history", "変化がありませんでした");
    Node* row = addRow(100);
    put(row, "friendinfo_frame_drop_top_clearreward.png", {2, 85}, Anchor::kLowerLeft);
    put(row, "friendinfo_frame_drop_middle_clearreward.png", {2, 85}, Anchor::kUpperLeft)->setScaleY(72);
    put(row, "friendinfo_frame_drop_bottom_clearreward.png", {2, 5}, Anchor::kLowerLeft);
    float y = 68;
    for (const SupportHistoryLine& line : supportHistoryOf(bonus_, friendPoints)) {
        put(row, line.create(), {20, y}, Anchor::kLowerLeft);
        y -= 15;
    }
}
