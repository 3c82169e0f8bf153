/*
 * Lists the rewards of a ranking event under two tabs, one for groups and one for the whole
 * ranking. setupItemData flattens the event's reward sets into a row of headings, sections and
 * rewards, and createItem makes a node for each according to its type. showRewardList throws the
 * old list away and builds a new one from event_ when a tab is chosen. type_ and list_ keep what
 * is now on the screen.
 */
#include "events/ranking/RankingEventRewardLayer.h"

#include "framework/ui/GXListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

constexpr char sGroupTabOnFilename[] = "ranking_event_groop_act.png";
constexpr char sGroupTabOffFilename[] = "ranking_event_groop_pas.png";
constexpr char sWholeTabOnFilename[] = "ranking_event_all_act.png";
constexpr char sWholeTabOffFilename[] = "ranking_event_all_pas.png";

constexpr Size kView{320, 240};
constexpr Point kListPlace{0, 281};
constexpr float kTabY = 278 + 13; // their middle

constexpr FontDefinition kText{.font = "TT_TelopMin-H", .align = Align::Left};

std::string createRewardBorderString(const RankingEventRewardInfo& border)
{
    const LiteralReader texts = LiteralReader::create("ranking_event");
    // A 0 at either end means that there is no range to name, so the text for being outside the
    // ranking is used. Borders of 1 and 100 give 順位：1位〜100位 by default.
    if (border.borderTop == 0 || border.borderBottom == 0)
        return texts.getString("reward_out_of_border_format", "順位：圏外");
    return fill(texts.getString("reward_border_format", "順位：%d位〜%d位"),
                {border.borderTop, border.borderBottom});
}

// Makes a row as wide as its picture but with a height of the caller's choice, so the spacing in
// the list doesn't depend on the picture's own height.
Ref<Node> createPictureRow(const std::string& picture, float height, Point place, Point anchor)
{
    const Ref<Node> row = Node::create();
    const Sprite* shown = put(row, picture, place, anchor);
    row->setContentSize({shown->contentSize().width, height});
    return row;
}

Ref<Node> createSection(const RankingRewardListItemInfo& item)
{
    const std::string picture = fill("ranking_event_reward_list_boder_s%02d.png", {item.sectionNumber});
    // An included section hangs from the top of a row 21 high; the others stand 4 above the bottom
    // of a row 28 high. Section 3 uses ranking_event_reward_list_boder_s03.png.
    return item.isIncluded ? createPictureRow(picture, 21, {0, 21}, Anchor::kUpperLeft)
                           : createPictureRow(picture, 28, {0, 4}, Anchor::kLowerLeft);
}

Ref<Node> createGroupHeading(const RankingRewardListItemInfo& item)
{
    const bool isOther = item.sectionNumber == RankingRewardListItemInfo::kOtherGroups;
    // The picture stands on the bottom edge, so the 22 more for the other groups become room above
    // their heading and set them apart from the player's own.
    return createPictureRow(fill("ranking_event_reward_list_boder_%04d.png", {item.sectionNumber}),
                            isOther ? 50 : 28, {}, Anchor::kLowerLeft);
}

Ref<Node> createRewardItem(const RankingRewardListItemInfo& item)
{
    const tRewardInfo& reward = item.reward.reward;
    const Ref<Node> row = Node::create();
    Sprite* frame = put(row, item.isIncluded ? "ranking_event_reward_frame.png" : "reward_frame_default.png",
                        {8, 0}, Anchor::kLowerLeft);
    // The row is as high as its frame picture, and the two frames may differ in that.
    row->setContentSize({kView.width, frame->contentSize().height});

    fitHeight(put(frame, GiftUtil::getGiftImage(reward.gift()), {39, 33}), 47);
    // A reward for which no detail button is made simply goes without the menu.
    if (const Ref<MenuItem> detail = UnitInfoLayer::createDetailButton(reward.cardInfo)) {
        detail->setPosition(45, 11);
        const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({detail});
        // Keeps the button from answering outside the visible list. kListPlace is the upper left
        // corner, so the area starts at y 281 - 240 = 41 and reaches up to 281.
        menu->setTouchRect({kListPlace - Point{0, kView.height}, kView});
        frame->addChild(menu);
    }
    put(frame, KemoLabelTTF::create(createRewardBorderString(item.reward), kText), {77, 40},
        Anchor::kLowerLeft)
        ->shortenWidth(120);
    put(frame, KemoLabelTTF::create(reward.text, kText), {77, 12}, Anchor::kLowerLeft)->shortenWidth(200);
    return row;
}

Ref<Node> createItem(const RankingRewardListItemInfo& item)
{
    // With no default, a compiler that checks enum switches can point out a type that was
    // forgotten here. Rewards leave the switch and are made below.
    switch (item.itemType) {
    case RankingRewardListItemInfo::kSection: return createSection(item);
    case RankingRewardListItemInfo::kGroupHeading: return createGroupHeading(item);
    case RankingRewardListItemInfo::kReward: break;
    }
    return createRewardItem(item);
}

} // namespace

// Puts the rows in the order they are shown. Two group sets give the own heading, the first
// section with its rewards, the heading of the other groups, then the second section with its
// rewards. The whole ranking has rewards alone, without headings or sections.
std::vector<RankingRewardListItemInfo> RankingEventRewardLayer::setupItemData(const RankingEventInfo& event,
                                                                              kRankingRewardType type)
{
    using Item = RankingRewardListItemInfo;
    const bool ofGroups = type == kGroupRanking;
    const std::vector<RankingEventRewardSetInfo>& sets = ofGroups ? event.groupRewards : event.wholeRewards;
    std::vector<Item> items;
    for (const RankingEventRewardSetInfo& set : sets) {
        // Compares addresses, so the loop must go by reference; a copy of the set would never
        // match. With no sets the loop body doesn't run, and front() isn't called on an empty
        // vector.
        const bool isFirst = &set == &sets.front(); // the player's own group
        if (ofGroups && isFirst)
            items.push_back({.itemType = Item::kGroupHeading, .sectionNumber = Item::kOwnGroup});
        if (ofGroups)
            items.push_back(
                {.itemType = Item::kSection, .sectionNumber = set.groupType, .isIncluded = set.isIncluded});
        // itemType is left at its default, which has to stay the one that createItem treats as a
        // reward.
        for (const RankingEventRewardInfo& reward : set.rewards)
            items.push_back({.reward = reward, .isIncluded = set.isIncluded});
        if (ofGroups && isFirst)
            items.push_back({.itemType = Item::kGroupHeading, .sectionNumber = Item::kOtherGroups});
    }
    return items;
}

bool RankingEventRewardLayer::init()
{
    // The tab's index is used directly as the ranking type, so the tabs must stand in the order of
    // kRankingRewardType.
    addChild(TabBar::create({{sGroupTabOnFilename, sGroupTabOffFilename, {80, kTabY}},
                             {sWholeTabOnFilename, sWholeTabOffFilename, {240, kTabY}}},
                            kGroupRanking, [this](int tab) { showRewardList(tab); }),
             1);
    refresh();
    return Layer::init();
}

void RankingEventRewardLayer::showRewardList(int type)
{
    type_ = type;
    // There is no list yet the first time. Later the old one must go first, or both would be drawn
    // in the same place.
    if (list_) list_->remove();
    const Ref<GXListView> list = GXListView::create(kListPlace, kView);
    // Rows differ in height: 21 or 28 for sections, 28 or 50 for headings, and the frame's height
    // for rewards.
    list->setAllowVariableSizeItem(true);
    list->setMargin(7, 0, 25, 0);
    for (const RankingRewardListItemInfo& item : setupItemData(event_, static_cast<kRankingRewardType>(type)))
        list->addItem(createItem(item));
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    addChild(list);
    list->setScrollPerY(1);
    list_ = list;
}
