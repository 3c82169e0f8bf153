/*
 * Shows one of three lists under a tab bar, from a single answer that the layer keeps.
 * setupItemData decides which rows there are, createItem turns each into a node, and showUserList
 * puts them into a new list whenever a tab is tapped. Changing tabs therefore asks the server
 * nothing; only the arrows and the team buttons go out to the delegate.
 */
#include "events/ranking/RankingUserListLayer.h"

#include "events/ranking/RankingTexts.h"
#include "framework/ui/GXListView.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr Size kView{320, 222};
constexpr Point kListPlace{0, 295};
constexpr float kTabY = 292 + 13; // their middle
constexpr float kFoot = 96;       // below it the bar with the way back lies over the list

/// Buttons answer only where the list can be seen.
Ref<KemoScrollMenu> createMenu(const std::vector<Ref<MenuItem>>& buttons)
{
    Ref<KemoScrollMenu> menu = KemoScrollMenu::create(buttons);
    // Reaches from 96 up to the list's top at 295, so it is 199 high. A button that is scrolled
    // outside of it doesn't react.
    menu->setTouchRect({0, kFoot, kView.width, kListPlace.y - kFoot});
    return menu;
}

/// A player's panel, without a button.
Ref<Node> createUserParts(const RankingUserInfo& user)
{
    constexpr FontDefinition kName{.font = "TT_NewCezanne-B", .size = 15};
    constexpr FontDefinition kPoint{.font = "TT_TelopMin-B", .size = 13};
    constexpr FontDefinition kRank{.font = "Formal436BT-Regular", .size = 15};
    Ref<Sprite> panel = Sprite::createOrEmpty("ranking_event_user_bg.png");
    // Without a card the panel keeps its other parts and just has no thumbnail.
    if (user.leaderCard.cardId > 0)
        put(panel, UnitSpriteCreater::createLevelThumbnail(user.leaderCard, UnitSpriteCreater::kElement),
            {7, 84}, Anchor::kUpperLeft);
    put(panel, KemoLabelTTF::create(user.nickname, kName), {84, 81}, Anchor::kUpperLeft);
    // Held at its right end, so that longer numbers grow to the left.
    put(panel, KemoLabelTTF::create(UtilFunc::getPointString(user.point), kPoint), {236, 42},
        Anchor::kLowerRight);
    put(panel, KemoLabelTTF::create(rankingGroupName(user.groupName), kName), {84, 22}, Anchor::kLeft);
    put(panel, KemoLabelTTF::create(std::to_string(user.rank), kRank), {250, 75}, Anchor::kLeft);
    return panel;
}

} // namespace

// The rankings are copied, since the caller's answer is gone soon after. The delegate is only
// referred to and has to outlive this layer.
RankingUserListLayer::RankingUserListLayer(const UserRankingInfo& rankings, int type,
                                           RankingUserListLayerDelegate& delegate)
    : rankings_(rankings), type_(type), delegate_(delegate)
{
}

std::vector<RankingUserListItemInfo> RankingUserListLayer::setupItemData(const UserRankingInfo& rankings,
                                                                         int type)
{
    using Item = RankingUserListItemInfo;
    std::vector<Item> items;
    const auto add = [&](const std::vector<RankingUserInfo>& users) {
        for (const RankingUserInfo& user : users)
            items.push_back({.user = user});
    };
    if (type == kBorders) {
        // Both headings stand there even when no one is listed under them.
        items.push_back({.itemType = Item::kBorderSection, .sectionNumber = Item::kOfGroup});
        add(rankings.groupRanking.borders);
        items.push_back({.itemType = Item::kBorderSection, .sectionNumber = Item::kOfAll});
        add(rankings.wholeRanking.borders);
        return items;
    }
    add(type == kGroupRanking ? rankings.groupRanking.users : rankings.wholeRanking.users);
    // Added without a look at the pages; createFooter decides whether there is anything to show.
    items.push_back({.itemType = Item::kPageFooter});
    return items;
}

bool RankingUserListLayer::init()
{
    const auto tab = [](const std::string& name, float x) {
        return TabBar::Tab{
            "ranking_event_tab_" + name + "_act.png", "ranking_event_tab_" + name + "_pas.png", {x, kTabY}};
    };
    // The tab bar counts from 0 and the types from 1: type 2 opens tab 1, and a tap on tab 1 gives
    // type 2 again.
    addChild(TabBar::create({tab("groop_ranking", 53), tab("all_ranking", 160), tab("ranking_border", 267)},
                            type_ - kGroupRanking, [this](int tab) { showUserList(tab + kGroupRanking); }),
             1);
    showUserList(type_);
    return Layer::init();
}

void RankingUserListLayer::showUserList(int type)
{
    // Set before the rows are made, because createFooter picks its ranking by it. The screen also
    // asks for it to open the same tab after turning a page.
    type_ = type;
    // The list is replaced as a whole; the old one would otherwise remain under the new.
    if (list_) list_->remove();
    const Ref<GXListView> list = GXListView::create(kListPlace, kView);
    // Headings, panels and the footer differ in height.
    list->setAllowVariableSizeItem(true);
    list->setItemIntervalV(4);
    list->setMargin(7, 0, 35, 0);
    for (const RankingUserListItemInfo& item : setupItemData(rankings_, type))
        if (const Ref<Node> row = createItem(item)) list->addItem(row);
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    addChild(list);
    list->setScrollPerY(1);
    list_ = list;
}

Ref<Node> RankingUserListLayer::createItem(const RankingUserListItemInfo& item)
{
    switch (item.itemType) {
    case RankingUserListItemInfo::kBorderSection: {
        // Section 1 gives ranking_event_bar_0001.png, section 2 the one with 0002.
        const Ref<Sprite> bar =
            Sprite::createOrEmpty(fill("ranking_event_bar_%04d.png", {item.sectionNumber}));
        bar->setAnchor(0, 0);
        return bar;
    }
    case RankingUserListItemInfo::kPageFooter: return createFooter();
    case RankingUserListItemInfo::kUser: break;
    }
    return createUserItem(item.user);
}

/// The honorary title looks out from under the panel.
Ref<Node> RankingUserListLayer::createUserItem(const RankingUserInfo& user)
{
    constexpr float kOverlap = 12;
    const Ref<Node> row = Node::create();
    const Node* honor = put(row, HonorLayer::create(user.honor), {6, 0}, Anchor::kLowerLeft);
    // The panel starts 12 below the title's upper edge. A title 30 high puts it at 18, and with a
    // panel 100 high the row is 118.
    const float foot = honor->contentSize().height - kOverlap;
    Node* panel = put(row, createUserParts(user), {6, foot}, Anchor::kLowerLeft);
    row->setContentSize({panel->contentSize().width, panel->contentSize().height + foot});
    // The player's own row gets no team button. The codes are compared because the player's part
    // of the answer has no user id.
    if (user.userCode == rankings_.userCode) return row;
    // The user is captured as a copy, since the items from setupItemData are gone once the list is
    // built, while the button stays.
    const Ref<MenuItemSpriteButton> team = MenuItemSpriteButton::create(
        "cmn_btn_ranking_event_team.png", bind(this, [this, user] { delegate_.didTapTeamButton(user); }));
    team->setPosition(248, 22);
    panel->addChild(createMenu({team}));
    return row;
}

/// Null when there is no other page.
Ref<Node> RankingUserListLayer::createFooter()
{
    // The tab with the borders has no footer, so other than the group only the whole ranking comes
    // here.
    const RankingInfo& ranking = type_ == kGroupRanking ? rankings_.groupRanking : rankings_.wholeRanking;
    std::vector<Ref<MenuItem>> arrows;
    const auto add = [&](const char* picture, float x, int step) {
        // The step is captured by value, for it is a parameter of this helper and ends with the
        // call.
        const Ref<MenuItemSpriteButton> arrow = MenuItemSpriteButton::create(
            picture, bind(this, [this, step] { delegate_.didTapArrow(type_, step); }));
        arrow->setAnchor(0, 0);
        arrow->setPosition(x, 0);
        arrows.push_back(arrow);
    };
    // The way back depends on the page number, which the screen keeps; the way on depends on the
    // answer. On a first page without a next one both are missing and the row is dropped.
    if (delegate_.hasBack(type_)) add("arrow_back.png", 70, -1);
    if (ranking.hasNext) add("arrow_next.png", 167, 1);
    if (arrows.empty()) return nullptr;
    const Ref<Node> row = Node::create();
    row->setContentSize({kView.width, 40});
    row->addChild(createMenu(arrows));
    return row;
}
