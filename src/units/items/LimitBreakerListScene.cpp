#include "units/items/LimitBreakerListScene.h"

#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/items/UnitLimitBreakItemPopup.h"

using namespace engine;

namespace {

const RegisteredScreen<LimitBreakerListScene> registered("LimitBreakerListScene");

constexpr int kGridTag = 1;
constexpr size_t kColumns = 5;
constexpr Size kCell{52, 52};

Ref<Node> createEmptyCell()
{
    const Ref<Node> cell = Node::create();
    cell->setContentSize(kCell);
    return cell;
}

Ref<Node> createCell(const GrowthItem& item)
{
    const Ref<Node> cell = createEmptyCell();
    const Ref<ColorBlendSpriteKemo> icon = ColorBlendSpriteKemo::create(item.picture);
    put(cell, icon, middleOf(cell));
    put(cell, "unit_listicon_num.png", {26, -10});
    put(cell,
        KemoLabelTTF::create(std::to_string(std::min(item.quantity, GrowthItem::kMostShown)), {.size = 11}),
        {38, -9});
    return cell;
}

} // namespace

void LimitBreakerListScene::initScene()
{
    if (ScreenRegister::runningName() != "ExchangeItemSelectScene") sSelectedActiveTab = ItemBox::kLimitBreak;
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, commonText("limit_breaker_list_title"));
    MainFrame::showFoot(this, "unit", "limit_breaker_list",
                        bind(this, &LimitBreakerListScene::backButtonCallback));
    ask(Method::kGet, "/item_box", &LimitBreakerListScene::mShowItemBoxView);
}

void LimitBreakerListScene::backButtonCallback()
{
    sSelectedActiveTab = ItemBox::kLimitBreak;
    ScreenRegister::open("UnitMenuScene", ScreenChange::Top);
}

void LimitBreakerListScene::mShowItemBoxView(JSON::Value answer)
{
    box_ = ItemBox::read(answer);
    addChild(TabBar::create({{"tab_itembox_rebirth_on.png", "tab_itembox_rebirth_off.png", {55, 386}},
                             {"tab_itembox_ability_on.png", "tab_itembox_ability_off.png", {161, 386}},
                             {"tab_itembox_brakeskill_on.png", "tab_itembox_brakeskill_off.png", {267, 386}}},
                            sSelectedActiveTab, [this](int tab) { mShowContents(tab); }),
             MainFrame::kNavibarZ);
    mShowContents(sSelectedActiveTab);
}

void LimitBreakerListScene::mShowContents(int tab)
{
    sSelectedActiveTab = tab;
    cells_.clear();
    removeChild(kGridTag);

    constexpr float kTop = 385, kHeight = 354;
    constexpr int kAmount = 10; // so far does it hang below its cell
    const Ref<GXListView> grid = GXListView::create({0, kTop}, {View::kDesign.width, kHeight});
    grid->setMaxColumn(kColumns);
    grid->setItemIntervalV(25);
    grid->setItemIntervalH(10);
    grid->setMargin(-20, 10, BottomNavibarLayer::roomBelowRows(kTop - kHeight) + kAmount, 0);
    for (const ItemBox::Shelf& shelf : box_.tabs[static_cast<size_t>(tab)])
        addShelf(grid, shelf);
    grid->registerEventHandler(this);
    grid->buildListView();
    UtilFunc::mHiddenImageInListScrollView(grid->getScrollView(), Sprite::create("chara_zombie_top.png"),
                                           Sprite::create("chara_zombie_bottom.png"));
    addChild(grid, 0, kGridTag);
    UIAnimation::slidIn(grid);
}

/// The heading takes a row, and so do the items when they don't fill one.
void LimitBreakerListScene::addShelf(GXListView* grid, const ItemBox::Shelf& shelf)
{
    const float lowered = shelf.heading == ItemBox::kCampaignHeading ? 12 : 20;
    for (size_t column = 0; column < kColumns; ++column) {
        const Ref<Node> cell = createEmptyCell();
        if (column == kColumns / 2) put(cell, shelf.heading, middleOf(cell) - Point{0, lowered});
        addCell(grid, cell);
    }
    for (const GrowthItem& item : shelf.items)
        addCell(grid, createCell(item), &item);
    while (cells_.size() % kColumns != 0)
        addCell(grid, createEmptyCell());
}

void LimitBreakerListScene::addCell(GXListView* grid, const Ref<Node>& cell, const GrowthItem* item)
{
    grid->addItem(cell);
    cells_.push_back(item);
}

void LimitBreakerListScene::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    if (cells_[args->index]) UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item);
}

void LimitBreakerListScene::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (const GrowthItem* item = cells_[args->index]) UnitLimitBreakItemPopup::createUI(*this, *item);
}
