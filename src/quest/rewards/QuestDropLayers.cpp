#include "quest/rewards/QuestDropLayers.h"

#include "engine/director/view.h"
#include "framework/ui/GXListView.h"
#include "game/core/text/fill.h"
#include "game/ui/gift/TicketUtil.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "quest/rewards/QuestMissions.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;

namespace {

using Icons = std::vector<Ref<Sprite>>;

constexpr size_t kColumns = 5;
constexpr float kUnitScale = 0.75f, kItemScale = 0.89f;

/// A card with a grid of icons on it.
struct Shelf {
    const char* title;
    float titleY;
    QuestMissions::Card card;
    float listTop, listHeight;
    int rowGap, columnGap;
    size_t rowsInSight;
    float upperShadeY, lowerShadeY;
};
constexpr Shelf kUnits{
    "qst_title_unit_clearreward.png", 365, {"drop", -16, 118, -144}, 353, 133, 4, 3, 2, 349, 225};
constexpr Shelf kItems{
    "qst_title_item_clearreward.png", 179, {"drop", -16, 64, -90}, 165, 78, 6, 5, 1, 163, 92};

Ref<GXListView> createGrid(const Shelf& shelf, const Icons& icons)
{
    Ref<GXListView> list = GXListView::create({0, shelf.listTop}, {View::kDesign.width, shelf.listHeight});
    list->setMargin(5, 35, 5, 0);
    list->setItemIntervalV(shelf.rowGap);
    list->setItemIntervalH(shelf.columnGap);
    list->setMaxColumn(kColumns);
    list->setWillMove(icons.size() > shelf.rowsInSight * kColumns);
    for (const Ref<Sprite>& icon : icons)
        list->addItem(icon);
    list->buildListView();
    return list;
}

void addShelf(Node* layer, const Shelf& shelf, const Icons& icons)
{
    const float x = View::kCentre.x;
    Node* holder = put(layer, Node::create(), {x, shelf.titleY});
    put(holder, shelf.title, {0, 0});
    QuestMissions::addCard(holder, shelf.card);
    if (!icons.empty()) layer->addChild(createGrid(shelf, icons));
    put(layer, "qst_gradation_top_clearreward.png", {x, shelf.upperShadeY});
    put(layer, "qst_gradation_bottom_clearreward.png", {x, shelf.lowerShadeY});
}

Ref<Sprite> createUnit(const DungeonData::QuestDropCardInfo& drop)
{
    Ref<Sprite> coin = StageUtil::createUnitCoin(drop.number, drop.rarity, drop.mainElement);
    coin->setScale(kUnitScale);
    return coin;
}

Ref<Sprite> createItem(const char* numbered, int number)
{
    Ref<Sprite> icon =
        ColorBlendSpriteKemo::create(number > 0 ? fill(numbered, {number}) : "unit_limitbreak_unknown.jpg");
    icon->setScale(kItemScale);
    return icon;
}

Icons createItems(const DungeonData::QuestRewardsData& rewards)
{
    Icons icons;
    for (const auto& item : rewards.dropAntiAreaSkillItems)
        icons.push_back(createItem("item_break_%02d.png", item.id));
    for (const auto& item : rewards.dropLimitBreakers)
        icons.push_back(createItem("item_limitbreak_%02d.png", item.limitBreakerId));
    for (const auto& ticket : rewards.dropTickets)
        icons.push_back(TicketUtil::createTicketItem(ticket.number, static_cast<int>(ticket.ticketType)));
    for (const auto& item : rewards.dropItems) {
        if (item.type == "Item::RingPlatinum")
            icons.push_back(Sprite::createOrEmpty("item_limitbreak_410.png"));
        if (item.type == "Item::GashaTicket") icons.push_back(Sprite::createOrEmpty("cmn_item_ticket01.png"));
    }
    for (const auto& item : rewards.exchangeItems) {
        Ref<Sprite> icon =
            ColorBlendSpriteKemo::create(fill("qst_dropitem_quest_exchange_item_%d.png", {item.itemType}));
        icon->setScale(kItemScale);
        if (icon->contentSize().width > 0) icons.push_back(icon);
    }
    return icons;
}

} // namespace

QuestDropUnitLayer::QuestDropUnitLayer()
{
    Icons coins;
    for (const auto& drop : DungeonData::sharedData().getQuestRewardsData().dropCards)
        coins.push_back(createUnit(drop));
    addShelf(this, kUnits, coins);
}

QuestDropItemLayer::QuestDropItemLayer()
{
    addShelf(this, kItems, createItems(DungeonData::sharedData().getQuestRewardsData()));
}
