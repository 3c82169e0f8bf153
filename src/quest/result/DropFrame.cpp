/*
 * Lays out a quest's drops as a clipped, scrolling grid of covers and plays the animations that
 * open them. One slot number runs through everything: those below itemCount() are items and
 * tickets, the rest are units from the result's cards. The caller reveals a slot, asks isRevealing
 * until its animation ends, and scrolls when needsScrollAction says so. A new unit is marked in
 * the grid first, and NewUnitCard then presents it with its figure and a line of speech.
 */
#include "quest/result/DropFrame.h"

#include "game/core/sound/SoundManager.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/gift/TicketUtil.h"
#include "quest/result/GrowthUnits.h"
#include "quest/result/ResultMotions.h"
#include "units/sprite/UnitInAnimation.h"
#include "units/sprite/UnitSpriteCreater.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include <algorithm>

using namespace engine;
using namespace ResultMotions;

namespace {

constexpr int kPerLine = 5, kSeenLines = 4;
constexpr float kLineHeight = 58;
constexpr Point kFrameSeam{160, 245}; // between its top and its middle

Point placeOf(int slot)
{
    const int column = slot % kPerLine, line = slot / kPerLine;
    return {55 + 53 * static_cast<float>(column), 260 - kLineHeight * static_cast<float>(line)};
}

float dropFrameMiddleScale(size_t drops)
{
    // One step for each started line of five: 7 drops give 40. Beyond 15 the frame stays at its
    // largest, and further lines have to scroll.
    return drops <= 5 ? 10 : drops <= 10 ? 40 : drops <= 15 ? 70 : 100;
}

bool isTicket(const DungeonData::ContentData& drop)
{
    return drop.contentType == "QuestTicket";
}

std::string coinOf(const QuestCardInfo& unit)
{
    return GiftUtil::createUnitRarityCoinImageFile(unit.rarity, unit.onlySupport);
}

Film revealOf(const DungeonData::ContentData& item)
{
    if (!isTicket(item))
        return {.file = "rst_13_gain_item_normal.ssd",
                .change = replacing(
                    {{"rst_item.png", MaterialUtil::dropIconName(item.contentType, item.contentId)}})};
    const std::string ticket = TicketUtil::getTicketBaseFileLarge(static_cast<int>(item.ticketType));
    return {.file = "rst_13_gain_ticket_normal.ssd",
            .change = replacing({{"rst_unit.png", TicketUtil::getCharaFile(item.cardNumber)},
                                 {"ticket_item_l.png", ticket}})};
}

Film revealOf(const QuestCardInfo& unit)
{
    return {.file = "rst_13_gain_unit_normal.ssd",
            .change =
                replacing({{"rst_unit.png", UnitSpriteCreater(unit.toUserCard()).getCharacterImageFineName()},
                           {"rst_unit_base.png", coinOf(unit)}})};
}

} // namespace

DropFrame::DropFrame(const DungeonData::ResultData& result) : cards_(result.cards)
{
    // Cards among the drops are left out, since units are taken from result.cards and would appear
    // twice.
    std::ranges::copy_if(result.drops, std::back_inserter(items_),
                         [](const DungeonData::ContentData& drop) { return drop.contentType != "Card"; });
    // Sorts by a yes or no, with no first: tickets move behind the other items, and the stable
    // sort keeps the order within both groups.
    std::ranges::stable_sort(items_, {}, isTicket);
    createItemDisplayFrame(result.drops.size());
    addCovers();
}

void DropFrame::createItemDisplayFrame(size_t drops)
{
    const Size top = put(this, "rst_score_droptop.png", kFrameSeam, Anchor::kFoot)->contentSize();
    Sprite* middle = put(this, "rst_score_dropmid.png", kFrameSeam, Anchor::kTop);
    middle->setScaleY(dropFrameMiddleScale(drops));
    const float slice = middle->contentSize().height;
    // The foot hangs where the stretched middle ends, so it has to be placed after the scale is
    // set.
    const Size foot =
        put(this, "rst_score_dropund.png", kFrameSeam - Point{0, middle->scaleY() * slice}, Anchor::kTop)
            ->contentSize();

    // As large as the frame can become. The grid has one more line, below it.
    Node* window = put(this, Node::create(), {0, foot.height}, Anchor::kLowerLeft);
    window->setContentSize({top.width, top.height + 100 * slice - 5});
    window->setClips(true);
    grid_ = put(window, Node::create(), {0, -kLineHeight});
}

void DropFrame::addCovers()
{
    // Must come before the loop, because slotCount() is the size of this list.
    slots_.resize(items_.size() + cards_.size());
    for (int slot = 0; slot < slotCount(); ++slot) {
        const bool isItem = slot < itemCount();
        Sprite* cover = put(grid_, isItem ? "rst_item_before.png" : coinOf(unitIn(slot)), placeOf(slot));
        cover->setScale(isItem ? 0.89f : 0.7f);
        slots_[static_cast<size_t>(slot)].cover = cover;
    }
}

const DungeonData::ResultCardData& DropFrame::cardIn(int slot) const
{
    // Only for slots from itemCount() on; a lower one would give a negative index.
    return cards_[static_cast<size_t>(slot - itemCount())];
}

bool DropFrame::isNewUnit(int slot) const
{
    // The range is checked before the card is read, so items and slots past the end are simply not
    // new.
    return slot >= itemCount() && slot < slotCount() && cardIn(slot).newCard;
}

void DropFrame::reveal(int slot)
{
    const auto index = static_cast<size_t>(slot);
    // The content doubles as the mark of an open slot. Skipping and the normal course may both ask
    // for the same slot, and the second request must not play the sound and animation again.
    if (slot >= slotCount() || slots_[index].content) return;

    SoundManager::getAudio()->playSE(SOUND_SE::kItemOpen);
    const bool isUnit = slot >= itemCount();
    Film film = isUnit ? revealOf(unitIn(slot)) : revealOf(items_[index]);
    film.place = placeOf(slot);
    slots_[index].cover->setVisible(false);
    slots_[index].content = playOnce(grid_, film);
    // For a unit the index lies beyond items_, so isUnit has to be tested first to keep items_
    // from being read.
    slots_[index].content->setScale(isUnit || isTicket(items_[index]) ? 0.65f : 0.89f);
}

bool DropFrame::isRevealing(int slot) const
{
    const GXSSPlayerKemo* content = slot < slotCount() ? slots_[static_cast<size_t>(slot)].content : nullptr;
    // A slot that is still covered, or past the last, also counts as not running, so a caller that
    // waits doesn't wait forever.
    return content && content->isRun();
}

GXSSPlayerKemo* DropFrame::markAsNew(int slot)
{
    SoundManager::getAudio()->playSE(SOUND_SE::kNewUnit);
    // This mark lies in the grid and scrolls with its unit, while the display below belongs to the
    // frame and stays centred. The caller waits for the display.
    playOnce(grid_, {"rst_13_new_gain_unit_02_target.ssd", placeOf(slot), 1})->setScale(0.7f);
    GXSSPlayerKemo* display = playOnce(this, {"rst_13_new_gain_unit_01_display.ssd", View::kCentre, 36});
    display->setScale(0.7f);
    return display;
}

int DropFrame::linesAbove(int slot)
{
    // Counts the lines that must have moved out of sight. Slot 18 gives 19 / 5 - 3 = 0; slot 19,
    // the end of the fourth line, gives 20 / 5 - 3 = 1. Earlier slots would go negative and are
    // held at 0.
    return std::max((slot + 1) / kPerLine - (kSeenLines - 1), 0);
}

void DropFrame::scrollTo(int slot, const Callback& scrolled)
{
    // Only the difference from what has already scrolled is moved. The new count is stored at
    // once, before the motion ends, so needsScrollAction is already false for this slot.
    const auto lines = static_cast<float>(linesAbove(slot) - scrolledLines_);
    scrolledLines_ = linesAbove(slot);
    grid_->run(sequence({moveBy(0.5f, {0, kLineHeight * lines}), call(scrolled)}));
}

void DropFrame::releaseKnownUnits(const Callback& gone)
{
    for (int slot = itemCount(); slot < slotCount(); ++slot)
        if (Node* unit = slots_[static_cast<size_t>(slot)].content; unit && !isNewUnit(slot))
            unit->run(sequence(
                {together({scaleTo(0.8f, 1.4f), fadeOut(0.8f), moveBy(0.4f, {0, 22})}), call(gone)}));
}

void DropFrame::showConfetti()
{
    confetti_ = playForever(this, {"quest_result_gold_winning_0001_anime.ssd", View::kCentre, 34});
}

void DropFrame::hideConfetti()
{
    // Empty if the confetti was never shown or is already gone, so hiding is possible at any time.
    if (confetti_) confetti_->remove();
}

NewUnitCard::NewUnitCard(const QuestCardInfo& card)
{
    const UserCardInfo unit = card.toUserCard();
    const UnitSpriteCreaterLarge pictures(unit);
    // The effect's file name is built from this number, so it is kept between 0 and 3: an index of
    // 5 would use 0003.
    const int rarity = std::clamp(GiftUtil::getUnitRarityIndex(card.rarity), 0, 3);

    ground_ = put(this, pictures.getBackGround(), {0, 0}, Anchor::kLowerLeft);
    figure_ = playForever(
        this, {fill("gasha_status_detail_effect_%04d_%s_anime_1.ssd", {rarity, pictures.getRarityString()}),
               {160, 110},
               1,
               UnitInAnimation(unit, UnitInAnimation::kNumbered)});
    figure_->setScale(1.67f);
    message_ = playForever(this, {"gasha_result_message_0000_new_0000_anime_1.ssd", View::kCentre, 3});
    for (Node* part : {ground_, figure_, message_})
        fadeInAfter(part, 0, 0.3f);

    window_ = put(this, "gasha_result_status_window_0000_tex_0000.png", {161, -120}, Anchor::kFoot, 2);
    // The window starts below the screen and rises into place after a short delay.
    window_->run(sequence({delay(0.1f), moveTo(0.3f, {160, -8})}));
    const float middle = middleOf(window_).x;
    put(window_, fill("cmn_charaname_%06d.png", {card.characterId}), {middle, 70}, Anchor::kFoot);
    // Takes the first of the character's common lines, so the list must hold at least one.
    const std::string line = GrowthUnits::serifsOf(card.characterId, "common_serifs").front();
    put(window_, createSerif(line, 220, kStandardShadow), {middle, 48});
}

void NewUnitCard::close(const Callback& closed)
{
    for (Node* text : window_->children())
        fadeAway(text, 0.2f);
    fadeAway(window_, 0.3f);
    fadeAway(message_, 0.3f);
    fadeAway(ground_, 0.5f);
    fadeAway(figure_, 0.5f);
    // The delay equals the longest fade, so the callback comes when the last part has vanished.
    // The card removes itself only after that call.
    run(sequence({delay(0.5f), call(closed), removeSelf()}));
}
