#include "events/rewards/RewardExchange.h"

#include "events/rewards/RewardPictures.h"
#include "events/rewards/RewardReceipt.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kButtonsZ = MainFrame::kNavibarZ + 1;
constexpr int kPriceTag = 1001;
constexpr Colour kTooMuch{255, 0, 0};

constexpr FontDefinition::Shadow kCellShadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2};
constexpr FontDefinition kCellText{.size = 10, .shadow = kCellShadow};

std::string pointString(int64_t points)
{
    return UtilFunc::getPointString(points, PointEventData::today().event.userPointNumberOnly);
}

bool isStone(const tRewardInfo& reward)
{
    constexpr int32_t kFirstOfOtherItems = 1000;
    return reward.contentType == "LimitBreaker" && reward.contentId < kFirstOfOtherItems;
}

bool isDone(const tRewardInfo& reward)
{
    return reward.receiveStatus == tRewardInfo::kReceived || reward.exchangesLeft() <= 0;
}

std::string groundOf(const tRewardInfo& reward)
{
    if (isDone(reward)) return "cpn_rewardlist_bg_done.png";
    return reward.pickUpContent ? "cpn_rewardlist_bg_recommend.png" : "cpn_rewardlist_bg.png";
}

/// What is too much stays readable on the red cards.
void setNumberColour(KemoLabelTTF& number, Colour colour)
{
    number.setFontColor(colour);
    number.setStroke(kWhite, colour == kTooMuch ? KemoLabelTTF::kStrokeSize : 0);
}

/// A caption and its number, centred together.
void addNumber(Node* cell, const char* caption, const std::string& number, Colour colour, float y,
               int tag = kNoTag)
{
    const Ref<KemoLabelTTF> name = KemoLabelTTF::create(caption, kCellText);
    const Ref<KemoLabelTTF> value = KemoLabelTTF::create(number, kCellText);
    setNumberColour(*value, colour);
    const float width = name->contentSize().width + value->contentSize().width;
    const float edge = middleOf(cell).x - width / 2 + name->contentSize().width;
    put(cell, name, {edge, y}, Anchor::kLowerRight);
    put(cell, value, {edge, y}, Anchor::kLowerLeft, 0, tag);
}

} // namespace

std::vector<RewardExchange::Tab> RewardExchange::usualTabs()
{
    return {{"cpn_tab_all", [](const tRewardInfo&) { return true; }},
            {"cpn_tab_unit", &tRewardInfo::isUnit},
            {"cpn_tab_limitbrake", isStone},
            {"cpn_tab_other", [](const tRewardInfo& reward) { return !reward.isUnit() && !isStone(reward); }},
            {"cpn_tab_cpn", &tRewardInfo::campaignOnly}};
}

RewardExchange* RewardExchange::open(RequestFront& front, const Options& options)
{
    const Ref<RewardExchange> page = make<RewardExchange>(front, options);
    front.screen()->addChild(page);
    return page;
}

RewardExchange::RewardExchange(RequestFront& front, Options options)
    : front_(front), options_(std::move(options))
{
}

RewardExchange::~RewardExchange()
{
    PointEventData::today().resetRewardSelectedCount();
}

bool RewardExchange::init()
{
    showPoints();
    showTabs();
    showRewards();
    showButtons();
    return AllotGrid::init();
}

// --- What there is to see

void RewardExchange::showPoints()
{
    constexpr FontDefinition kPoints{.font = "TT_TelopMin-H", .size = 12};
    if (points_) points_->remove();
    Sprite* panel = put(this, "cpn_bg_tabbg.png", {160, 372});
    put(panel, "cpn_frame_point.png", {160, 74}, Anchor::kTop);
    put(panel, KemoLabelTTF::create(pointString(PointEventData::today().event.userEventPoint), kPoints),
        {140, 58});
    put(panel, KemoLabelTTF::create(pointString(PointEventData::today().event.remainingUserPoint), kPoints),
        {220, 58});
    points_ = panel;
}

void RewardExchange::showTabs()
{
    constexpr float kFootOfTabs = 335;
    std::vector<TabBar::Tab> tabs;
    for (const Tab& tab : options_.tabs) {
        const Size size = Sprite::createOrEmpty(tab.picture + "_on.png")->contentSize();
        const float x = size.width * (static_cast<float>(tabs.size()) + 0.5f);
        tabs.push_back(
            {tab.picture + "_on.png", tab.picture + "_off.png", {x, kFootOfTabs + size.height / 2}});
    }
    addChild(TabBar::create(tabs, tab_,
                            [this](int tab) {
                                tab_ = tab;
                                showRewards();
                            }),
             1);
}

/// What is chosen on one tab stays chosen on the others.
void RewardExchange::showRewards()
{
    shown_.clear();
    std::vector<Thing> things;
    for (int32_t i = 0; i < std::ssize(PointEventData::today().rewards); ++i) {
        const tRewardInfo& reward = PointEventData::today().rewards[static_cast<size_t>(i)];
        if (!options_.isOffered(reward) || !options_.tabs.at(static_cast<size_t>(tab_)).has(reward)) continue;
        shown_.push_back(i);
        things.push_back({.price = reward.point,
                          .most = reward.exchangesLeft(),
                          .count = reward.selectCount,
                          .isOpen = !isDone(reward)});
    }
    show(things, PointEventData::today().event.remainingUserPoint,
         {.place = {0, options_.foot, 320, 282}, .bottom = 65});
}

Ref<Node> RewardExchange::createCell(size_t index)
{
    constexpr FontDefinition kName{.size = 10};
    constexpr FontDefinition kDone{.font = "TT_TelopMin-H", .size = 12, .colour = {166, 166, 166}};
    const tRewardInfo& reward = PointEventData::today().rewards.at(static_cast<size_t>(shown_.at(index)));
    Ref<Sprite> cell = Sprite::createOrEmpty(groundOf(reward));
    const float middle = middleOf(cell).x;

    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    put(menu, createRewardButton(reward, 45), {31, 105}, Anchor::kLeft);
    cell->addChild(menu);
    put(cell, KemoLabelTTF::create(getRewardName(reward), kName), {middle, 75})->shortenWidth(90);
    addNumber(cell, "残交換可能数：", std::to_string(reward.exchangesLeft()),
              reward.exchangesLeft() > 0 ? kWhite : kTooMuch, 10);
    addNumber(cell, "必要SP：", pointString(reward.point), kWhite, 23, kPriceTag);
    if (isDone(reward)) put(cell, KemoLabelTTF::create("交換済み", kDone), {middle, 45}, Anchor::kFoot);
    if (reward.pickUpContent)
        put(cell, "cpn_tag_recommend.png", {0, 135}, Anchor::kUpperLeft, 1)->setScale(0.8f);
    return cell;
}

void RewardExchange::budgetChanged(Node& cell, bool isPayable)
{
    setNumberColour(*cell.child<KemoLabelTTF>(kPriceTag), isPayable ? kWhite : kTooMuch);
}

void RewardExchange::showButtons()
{
    if (buttons_) buttons_->remove();
    const Ref<MenuItem> reset = createButton("cpn_btn_reset", bind(this, &RewardExchange::reset));
    const Ref<MenuItem> exchange =
        createButton("cpn_btn_exchange", bind(this, &RewardExchange::askForExchange));
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, reset, {80, 70}, Anchor::kLowerLeft);
    put(menu, exchange, {300, 70}, Anchor::kLowerRight);
    for (const Ref<MenuItem>& button : {reset, exchange})
        button->setEnabled(PointEventData::today().selectedCount() > 0);
    front_.screen()->addChild(menu, kButtonsZ); // the bar lies over the page
    buttons_ = menu;
}

// --- What the player does

void RewardExchange::countChanged(size_t index, int32_t count)
{
    PointEventData::today().updateRewardSelectCount(
        PointEventData::today().rewards.at(static_cast<size_t>(shown_.at(index))).id, count);
    showPoints();
    showButtons();
}

void RewardExchange::reset()
{
    PointEventData::today().resetRewardSelectedCount();
    showPoints();
    showRewards();
    showButtons();
}

void RewardExchange::askForExchange()
{
    std::vector<ItemListDialog::Item> items;
    for (const tRewardInfo& reward : PointEventData::today().rewards)
        if (reward.selectCount > 0)
            items.push_back({.name = reward.text, .count = fill("x %d", {reward.selectCount})});
    const Ref<KemoDialog> dialog = ItemListDialog::create({"下記アイテムを交換しますか？", "", items});
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) exchange();
    });
    dialog->mShowDialog(parent());
}

void RewardExchange::exchange()
{
    const PointEventData& data = PointEventData::today();
    receiveEventRewards(front_, data.exchangeBody(),
                        fill("報酬を%d件受け取りました。", {data.selectedCount()}),
                        {this, &RewardExchange::showNewState});
}

void RewardExchange::showNewState()
{
    showPoints();
    showRewards();
    showButtons();
}
