#include "units/items/LimitBreakerListPopupLayer.h"

#include "engine/director/view.h"
#include "framework/ui/GXListView.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kInfoTag = 0;
constexpr float kWidth = View::kDesign.width;

/// A title over a line.
Ref<Node> createQuestRow(const std::string& title)
{
    constexpr float kHeight = 48;
    const Ref<Node> row = Node::create();
    row->setContentSize({kWidth, kHeight});
    put(row, KemoLabelTTF::create(title, {.size = 16}), {30, 10}, Anchor::kLowerLeft)->shortenWidth(275);
    put(row, "cmn_line_0001.png", {15, 0}, Anchor::kLowerLeft);
    return row;
}

Ref<Node> createLastRow()
{
    constexpr float kHeight = 23;
    const Ref<Node> row = Node::create();
    row->setContentSize({kWidth, kHeight});
    put(row, KemoLabelTTF::create("など", {.size = 14}), {kWidth - 48, 3}, Anchor::kLowerLeft);
    return row;
}

} // namespace

LimitBreakerListPopupLayer::LimitBreakerListPopupLayer(const GrowthItem& item)
{
    constexpr size_t kLongName = 37; // bytes
    const bool tellsHowToGet = !item.detailPath.empty();
    const Point lower{0, tellsHowToGet ? 0.0f : -96.0f};

    const float size = item.name.size() < kLongName ? 15 : 13;
    put(this, KemoLabelTTF::create(item.name, {.size = size}), Point{95, 357} + lower, Anchor::kLowerLeft)
        ->shortenWidth(item.exchange.contentId > 0 ? 100 : 200);
    put(this,
        KemoLabelTTF::create(fill(commonText("limit_breaker_chas_amount"), {item.shownQuantity}),
                             {.size = 13}),
        Point{95, 335} + lower, Anchor::kLowerLeft);
    const Ref<ColorBlendSpriteKemo> icon = ColorBlendSpriteKemo::create(item.picture);
    icon_ = put(this, icon, Point{33, 380} + lower, Anchor::kUpperLeft)->bounds();
    if (tellsHowToGet) addHowToGet(item.isFromCampaign);
}

void LimitBreakerListPopupLayer::addHowToGet(bool isFromCampaign)
{
    const float x = View::kCentre.x;
    const Sprite* panel = put(this, "unit_base_blue.png", {x, 295}, Anchor::kFoot);
    const char* heading = isFromCampaign ? "limit_breaker_how_to_get" : "limit_breaker_quest_list";
    put(this, KemoLabelTTF::create(commonText(heading), {.size = 14}), {x, 306});
    put(this,
        KemoLabelTTF::create(commonText("limit_breaker_connect_info"),
                             {.size = 16, .box = {panel->contentSize().width - 10, 0}}),
        {x, 245}, Anchor::kCentre, 0, kInfoTag);
}

void LimitBreakerListPopupLayer::addExchangeContent(const Callback& tapped)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("btn_item_exchange.png", tapped),
        {icon_.x + 200, icon_.centre().y});
    addChild(menu, 1);
}

void LimitBreakerListPopupLayer::mDeleteInfoLabel()
{
    removeChild(kInfoTag);
}

std::vector<RewardQuestInfo>
LimitBreakerListPopupLayer::mSelectSpecialQuests(std::vector<RewardQuestInfo> quests)
{
    std::erase_if(quests, [](const RewardQuestInfo& quest) {
        return quest.chapterId != RewardQuestInfo::kSpecialChapter;
    });
    std::ranges::sort(quests, std::ranges::greater(), &RewardQuestInfo::questId);
    return quests;
}

void LimitBreakerListPopupLayer::mShowHowToGetOnSPQuest(const std::vector<RewardQuestInfo>& quests)
{
    constexpr size_t kRowsInSight = 3;
    const std::vector<RewardQuestInfo> special = mSelectSpecialQuests(quests);
    const Ref<GXListView> list = GXListView::create({0, 295}, {kWidth, 167});
    list->setAllowVariableSizeItem(true);
    list->setWillMove(special.size() > kRowsInSight);
    for (const RewardQuestInfo& quest : special)
        list->addItem(createQuestRow(quest.questTitle));
    list->addItem(createLastRow());
    list->buildListView();
    mDeleteInfoLabel();
    addChild(list, 0, kInfoTag);
}

void LimitBreakerListPopupLayer::mShowHowToGetOnSPCampaign()
{
    constexpr FontDefinition kMore{
        .size = 14, .box = {250, 72}, .align = Align::Left, .vertical = VerticalAlign::Top};
    const Ref<Node> holder = Node::create();
    put(holder, KemoLabelTTF::create(commonText("limit_breaker_sp_campaign_quest_name"), {.size = 16}),
        {30, 142}, Anchor::kLowerLeft);
    put(holder, "cmn_line_0001.png", {15, 132}, Anchor::kLowerLeft);
    put(holder, KemoLabelTTF::create(commonText("limit_breaker_sp_campaign_complement"), kMore), {30, 56},
        Anchor::kLowerLeft);
    mDeleteInfoLabel();
    put(this, holder, {0, 118}, Anchor::kLowerLeft, 0, kInfoTag);
}
