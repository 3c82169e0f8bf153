/*
 * Lays out the result of receiving gifts as a list in a popup and plays a short performance over
 * it. The height is worked out from the result first, then the rows are added and the list is
 * built, and only then can the scroll distance be read. Each hidden level label waits on its own
 * delay, while the list's container moves on at the same pace of 0.4 seconds per unit. A touch and
 * the end of the scroll both lead to endScroll, which hands the list over to the player.
 */
#include "home/gifts/ReceiveDataDetailPopup.h"

#include "engine/action/actions.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kListWidth = 300, kTextWidth = 280;
constexpr float kSlide = 30, kSlideSeconds = 1 / 6.0f;
constexpr Colour kRisen{255, 255, 0};
constexpr FontDefinition kText{.size = 12, .align = Align::Left};

/// The more there is to tell, the higher the list, up to a limit.
float heightFor(const tagReceiveResultInfo& result)
{
    // Four units and three gifts with status 0 give 220 + 24 * 2 + 12 * 3 + 10 = 314. The first
    // two units are covered by the least height, and the gifts add to it only when there are units
    // too.
    constexpr float kLeast = 220, kMost = 400, kOnlyWarning = 110;
    if (result.status != 0 && result.receivedCount == 0) return kOnlyWarning;
    const auto units = static_cast<float>(result.changedUnits.size());
    float height = kLeast + 24 * std::max(units - 2, 0.0f);
    if (result.status != 0) height += 34;
    if (units > 0) height += 12 * static_cast<float>(result.receivedGifts.size()) + 10;
    return std::min(height, kMost);
}

Ref<Node> createTextLine(const std::string& text)
{
    const Ref<Node> line = Node::create();
    line->setContentSize({200, 12});
    put(line, KemoLabelTTF::create(text, kText), {0, 6}, Anchor::kLeft)->shortenWidth(kTextWidth);
    return line;
}

} // namespace

void ReceiveDataDetailPopup::show(Node* screen, const tagReceiveResultInfo& result, const Callback& closed)
{
    const float height = heightFor(result);
    const Ref<ReceiveDataDetailPopup> popup = make<ReceiveDataDetailPopup>();
    popup->setTitle("受取一覧");
    // createList works out the same height from the same result, so view and frame agree. The
    // offset centres the list within 400: a height of 314 gives (400 - 314) / 2 + 32 = 75.
    popup->setLayer(popup->createList(result), height, {10, (400 - height) / 2 + 32});
    popup->setCloseButtonCallback(closed);
    // The popup itself takes touches during the performance, so that one can cut it short;
    // endScroll gives them up again.
    popup->setTouchable(true);
    popup->showPopup(screen);
}

Ref<Node> ReceiveDataDetailPopup::createList(const tagReceiveResultInfo& result)
{
    const float height = heightFor(result);
    list_ = GXListView::create({0, height}, {kListWidth, height});
    list_->setMargin(10, 10, 10, 10);
    list_->setItemIntervalV(1);
    list_->setAllowVariableSizeItem(true);
    list_->setVisibleOutsideViewArea(true); // it scrolls by itself, without a word to its items
    addContentLabels(result);
    list_->buildListView();
    // The hidden height can be read only after the list has been built with its rows.
    scrollToEnd(result.changedUnits.size());

    const Ref<Node> content = Node::create();
    content->addChild(list_);
    return content;
}

// --- What there is to tell

void ReceiveDataDetailPopup::addContentLabels(const tagReceiveResultInfo& result)
{
    const auto addText = [&](const std::string& text) { list_->addItem(createTextLine(text)); };
    if (result.receivedCount > 0) {
        addText(fill("%d件のメッセージのプレゼントを受け取りました", {result.receivedCount}));
        addText(" ");
        addContentLine();
    }
    if (!result.receivedGifts.empty()) {
        for (const std::string& gift : result.receivedGifts)
            addText(gift);
        addText(" ");
        addContentLine();
    }
    if (!result.changedUnits.empty()) {
        // Both skill lines of a unit share its position, so they wait equally long.
        int position = 0;
        for (const tChangedUnitParam& unit : result.changedUnits)
            addAutoCompUnitInfo(unit, position++);
        addContentLine();
        addText(" ");
    }
    if (result.status != 0) {
        addText("受け取れないメッセージがありました");
        addText(" ");
        addContentLine();
    }
}

void ReceiveDataDetailPopup::addContentLine()
{
    const Ref<Node> line = Node::create();
    const Ref<Sprite> picture = Sprite::createOrEmpty("bingo_popup_line.png");
    line->setContentSize({kListWidth, picture->contentSize().height});
    put(line, picture, {140, 0}, Anchor::kFoot);
    list_->addItem(line);
}

void ReceiveDataDetailPopup::addAutoCompUnitInfo(const tChangedUnitParam& unit, int position)
{
    constexpr float kCoin = 53.9f, kLineHeight = 15.6f;
    const Ref<Node> row = Node::create();
    row->setContentSize({200, 70});
    put(row, GiftUtil::getGiftImageOfHeight(unit.unit, kCoin), {30, 35});

    const bool hasLink = !unit.linkSkill.name.empty();
    // With both skills the name stands at 51, the ability at 35.4 and the link skill at 19.8.
    // Without a link skill, name and ability stand at 43.2 and 27.6. Without an ability y stays at
    // 51, so the link skill takes the line at 35.4 and leaves no gap.
    float y = hasLink ? 51 : 43.2f;
    put(row, KemoLabelTTF::create(unit.name, kText), {60, y}, Anchor::kLeft)->shortenWidth(kTextWidth - 60);
    if (!unit.ability.name.empty())
        createUnitInfoLabels(row, "アビリティ", unit.ability, y -= kLineHeight, position, !hasLink);
    if (hasLink) createUnitInfoLabels(row, "リンクスキル", unit.linkSkill, y - kLineHeight, position, true);
    list_->addItem(row);
}

/// `sounds`: a unit is heard once, with its last line.
void ReceiveDataDetailPopup::createUnitInfoLabels(Node* row, const char* title,
                                                  const tChangedUnitParam::Skill& skill, float y,
                                                  int position, bool sounds)
{
    constexpr float kLeft = 65, kFirstSeconds = 1, kSecondsEach = 0.4f;
    // A level of 0 before the change means not learnt: the line then ends with its first label and
    // gets no entry in actions_.
    const bool isLearnt = skill.before != 0;
    const std::string before =
        isLearnt ? fill("%s Lv.%d　→　", {title, skill.before}) : fill("%s 未習得", {title});
    const KemoLabelTTF* first = put(row, KemoLabelTTF::create(before, kText), {kLeft, y}, Anchor::kLeft);
    if (!isLearnt) return;

    const bool hasRisen = skill.before < skill.after;
    FontDefinition looks = kText;
    if (hasRisen) looks.colour = kRisen;
    // The new level starts 30 short of the end of the first label and slides up against it: after
    // a label 100 wide it starts at 135 and rests at 165.
    const Point place{kLeft + first->contentSize().width - kSlide, y};
    KemoLabelTTF* second =
        put(row, KemoLabelTTF::create(fill("Lv.%d", {skill.after}), looks), place, Anchor::kLeft);
    second->setOpacity(0);
    // The callback below holds its own copy of this, so it doesn't matter that actions_ may move
    // its entries as it grows.
    const ActionLabel action{second, place, hasRisen && sounds};
    // The first unit's levels come after 1 second, the fourth's after 1 + 0.4 * 3 = 2.2. The wait
    // runs on the label, so stopping the label's actions cancels it.
    second->run(sequence(
        {delay(kFirstSeconds + kSecondsEach * static_cast<float>(position)), call(bind(this, [this, action] {
             slideIn(action);
             if (action.sounds) soundSkillUp();
         }))}));
    actions_.push_back(action);
}

// --- What moves

void ReceiveDataDetailPopup::slideIn(const ActionLabel& action)
{
    // The target is absolute: however often the slide is begun, the label ends 30 to the right of
    // its place.
    action.label->run(together(
        {eased(moveTo(kSlideSeconds, action.place + Point{kSlide, 0}), easeOut(2)), fadeIn(kSlideSeconds)}));
}

void ReceiveDataDetailPopup::soundSkillUp()
{
    // This runs on the popup and not on a label, so stopping the labels doesn't silence it. The
    // delay lets the sound fall on the end of the slide.
    run(sequence({delay(kSlideSeconds),
                  call(bind(this, [] { SoundManager::getAudio()->playSE(SOUND_SE::kSkillLevelUp); }))}));
}

void ReceiveDataDetailPopup::scrollToEnd(size_t units)
{
    constexpr float kRest = 1, kSecondsEach = 0.4f;
    GXScrollView* view = list_->getScrollView();
    const float hidden = view->getMaxOffsetSize().height;
    // A list that fits doesn't scroll, and the popup then keeps its touches until the first one
    // arrives.
    if (hidden <= 0) return;
    view->setTouchable(false);
    // Rest and pace match the delays of the labels. With five units the last label starts at 2.6
    // seconds and has arrived before the scroll ends at 1 + 0.4 * 5 = 3, so nothing is left to
    // skip when endScroll turns the popup's touches off.
    view->getContainer()->run(sequence(
        {delay(kRest), moveBy(kSecondsEach * static_cast<float>(std::max<size_t>(units, 1)), {0, hidden}),
         call(bind(this, &ReceiveDataDetailPopup::endScroll))}));
}

/// From now on the player moves the list.
void ReceiveDataDetailPopup::endScroll()
{
    GXScrollView* view = list_->getScrollView();
    // A touch can come halfway through the move, so the rest of it is dropped and the position set
    // outright.
    view->getContainer()->stopActions();
    view->setTouchable(true);
    view->updateContainerPosition({}, false);
    setTouchable(false);
}

void ReceiveDataDetailPopup::touchesBegan(const Touches&)
{
    skipLabelAnimation();
    endScroll();
}

void ReceiveDataDetailPopup::skipLabelAnimation()
{
    bool sounds = false;
    for (const ActionLabel& action : actions_) {
        // At full opacity the label's fade is over, and it can stay as it is.
        if (action.label->opacity() == 255) continue;
        action.label->stopActions();
        // A label caught in mid-slide goes back to its start, so that the remaining ones move
        // together.
        action.label->setPosition(action.place);
        slideIn(action);
        sounds |= action.sounds;
    }
    // One sound stands for all the labels brought in here, however many have risen.
    if (sounds) soundSkillUp();
}
