/*
 * Builds a scrolling list with one row for each reward, and reports a tap on a row's button by the
 * row's index. The rows are made once from the data given and aren't updated afterwards, so a
 * changed state needs a new list. Each row is a frame picture holding texts, an icon and a menu,
 * and its state decides what stands at the place of the button.
 */
#include "events/rewards/EventRewardList.h"

#include "engine/scene/layer.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

constexpr float kWidth = 320, kIconWidth = 47, kNameWidth = 200;

// The badge takes the place of the condition, which is then not drawn at all. Otherwise a line
// break in the condition selects the lower of the two default places, y 33 instead of 40, so that
// two lines fit above the name.
void addTexts(Node* frame, const EventRewardList::Row& row, const EventRewardList::Looks& looks)
{
    const FontDefinition text{.font = "TT_TelopMin-H", .size = looks.letters, .align = Align::Left};
    const bool hasTwoLines = row.condition.find('\n') != std::string::npos;
    if (row.isRecommended)
        put(frame, "cptop_reward_name_recommend.png", {75, 33}, Anchor::kLowerLeft);
    else
        put(frame, KemoLabelTTF::create(row.condition, text),
            hasTwoLines ? looks.conditionOfTwoLines : looks.condition, Anchor::kLowerLeft)
            ->shortenWidth(looks.conditionWidth);
    put(frame, KemoLabelTTF::create(row.name, text), looks.name, Anchor::kLowerLeft)
        ->shortenWidth(kNameWidth);
}

Ref<MenuItem> createReceiveButton(const Callback& receive)
{
    // The pressed look is the same picture, darkened to about half.
    const Ref<Sprite> pressed = Sprite::createOrEmpty("reward_button_on.png");
    pressed->setColour({128, 128, 128});
    const Ref<MenuItem> button = MenuItem::create(Sprite::createOrEmpty("reward_button_on.png"), pressed);
    button->onTap(receive);
    button->setPurpose("receive"); // the next reward comes in its place
    return button;
}

/// What stands in the button's place while there's nothing to receive.
void addState(Node* frame, EventRewardList::State state, const EventRewardList::Looks& looks)
{
    // Receivable has its button from `createRow`, and Hidden gets nothing in either place.
    constexpr FontDefinition kReceived{.font = "TT_TelopMin-H", .size = 11};
    if (state == EventRewardList::State::Received)
        put(frame, KemoLabelTTF::create("※受け取り済み", kReceived), looks.buttonCentre);
    else if (state == EventRewardList::State::NotYet)
        put(frame, "reward_button_off.png", looks.buttonCentre)->setColour(looks.offColour);
}

Ref<Node> createRow(const EventRewardList::Row& row, const EventRewardList::Looks& looks,
                    const Callback& receive)
{
    const Ref<Sprite> frame = Sprite::createOrEmpty(looks.frame);
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    // Taps count only between the foot and the top of the list. With the top at 250 and the foot
    // at 110 that is a strip 140 high.
    menu->setTouchRect({0, looks.foot, kWidth, looks.topLeft.y - looks.foot});
    // An icon of the row's own goes into the menu so that it can be tapped; the gift's picture is
    // only the fallback and goes into the frame.
    if (!put(menu, row.icon, looks.icon)) {
        const Ref<Sprite> icon = GiftUtil::getGiftImage(row.gift);
        fitWidth(icon, kIconWidth);
        put(frame, icon, looks.icon);
    }
    addTexts(frame, row, looks);
    put(menu, UnitInfoLayer::createDetailButton(row.unit), {45, 11});
    if (row.state == EventRewardList::State::Receivable)
        put(menu, createReceiveButton(receive), looks.buttonCentre);
    frame->addChild(menu);
    addState(frame, row.state, looks);
    if (row.isDark) {
        constexpr int kShade = 160;
        // The row's own frame picture again, in black, so the shade has exactly the outline of the
        // row.
        Sprite* shade = put(frame, looks.frame, {0, 0}, Anchor::kLowerLeft, 1);
        shade->setColour(kBlack);
        shade->setOpacity(kShade);
    }
    return frame;
}

} // namespace

Ref<EventRewardList> EventRewardList::create(const std::vector<Row>& rows, const Looks& looks,
                                             const std::function<void(size_t row)>& receive)
{
    Ref<EventRewardList> rewards = make<EventRewardList>();
    const Ref<GXListView> list = GXListView::create(looks.topLeft, {kWidth, looks.height});
    constexpr float kGap = 14; // between the last row and what else lies over the list
    // The list's lower edge is at top minus height, and the last row must be able to scroll up
    // past the foot. With a top of 250, a height of 195 and a foot of 110: 110 + 14 - 55 = 69.
    const float roomBelow = looks.foot + kGap - (looks.topLeft.y - looks.height);
    list->setMargin(static_cast<int>(looks.roomAbove), static_cast<int>(looks.left),
                    static_cast<int>(roomBelow), 0);
    list->setItemIntervalV(looks.gap);
    // Index and function are captured by value, because the taps come long after this loop and the
    // caller's arguments are gone.
    for (size_t i = 0; i < rows.size(); ++i)
        list->addItem(createRow(rows[i], looks, [receive, i] { receive(i); }));
    list->buildListView();
    if (GXScrollView* view = list->getScrollView()) {
        UtilFunc::setScrollViewConfiguration(view);
        view->addChild(UtilFunc::makeGXScrollBar(view));
    }
    rewards->addChild(list);
    // A plain pointer is enough, since the list is a child and lives as long as its parent.
    // `place()` and `scrollTo()` use it unchecked, so it must be set here.
    rewards->list_ = list;
    return rewards;
}
