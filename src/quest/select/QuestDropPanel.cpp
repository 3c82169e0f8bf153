/*
 * Builds the panel that shows a stage's treasure and the drop target of each quest that isn't
 * extra. create() draws everything from the panel's own copy of the stage, covers what has not
 * been revealed yet, and remembers in pendingDropIndex_ a target that has dropped but is still
 * covered. The two animation callbacks later swap the covered pictures for the real ones, which
 * they find by tag.
 */
#include "quest/select/QuestDropPanel.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/StageMapData.h"
#include "quest/rewards/DropIcons.h"
#include "quest/rewards/QuestRewardFileNameCreater.h"

#include <algorithm>

using namespace engine;
using namespace QuestRewardFileNameCreater;

namespace {

constexpr DropIcons::UnitLayout kTreasureUnit{1.6f, 2.1f, 4, {48, -32}, 8, 4};
constexpr Point kNumberOffset{-10, -8};
constexpr std::string_view kReveal = "change_icon_pict";
// From back to front, so a target never hides its quest's number.
enum Z { kTreasureZ, kTargetZ, kNumberZ };

Ref<Sprite> scaled(const Ref<Sprite>& icon, float scale)
{
    // Null is passed on, as a picture without a name gives no sprite.
    if (icon) icon->setScale(scale);
    return icon;
}

Ref<Sprite> createIfNamed(const std::string& picture)
{
    return picture.empty() ? nullptr : Sprite::create(picture);
}

Ref<Sprite> createTreasure(const DropCompStageInfo& treasure, bool isOpen)
{
    if (!isOpen) return Sprite::create(mGetTreasureBoxFileName(treasure, BoxPlace::List));
    return scaled(DropIcons::isUnit(treasure)
                      ? DropIcons::createUnit(treasure, treasure.card.onlySupport, kTreasureUnit)
                      : createIfNamed(getTreasureItemFileName(treasure)),
                  0.25f);
}

Ref<Sprite> createTarget(const DropCompTargetInfo& target, bool isRevealed)
{
    if (!isRevealed) return scaled(DropIcons::createPlaceholder(target), 0.4f);
    if (DropIcons::isUnit(target))
        return scaled(DropIcons::createUnit(target, target.card.onlySupport, DropIcons::kTargetUnit), 0.55f);
    const bool hasLargePicture = !mGetDropItemFileName_quests_others(target).empty();
    // Targets that have a picture of the first kind are drawn at half the scale of the others.
    return scaled(createIfNamed(DropIcons::pictureOf(target)), hasLargePicture ? 0.2f : 0.4f);
}

} // namespace

bool QuestDropPanel::isShownFor(const StageMapSpotInfo& spot)
{
    // The check for an empty list has to come first, since the first quest is looked at below.
    // That one quest speaks for the mode of the whole stage.
    if (spot.quests.empty() || spot.dropCompleteDisabled || spot.isRandomQuest) return false;
    if (spot.chapterId == StagePart::kTicket || StageMapData::isTutorialStage(spot.stageId)) return false;
    const StageMapQuestInfo& first = spot.quests.front();
    return !first.isTowerBattle && !first.eventSoulPoker &&
           !StageMapData::sharedData().isScoringStage(first.questId);
}

QuestDropPanel::QuestDropPanel(StageMapSpotInfo spot)
    : spot_(std::move(spot)),
      count_(static_cast<int>(std::ranges::count(spot_.quests, false, &StageMapQuestInfo::extraQuest)))
{
}

Ref<QuestDropPanel> QuestDropPanel::create(const StageMapSpotInfo& spot, const Callback& tapped)
{
    Ref<QuestDropPanel> panel = make<QuestDropPanel>(spot);
    panel->setTexture("qst_complete_item_bg.png");
    // A treasure that is complete but still new stays closed here until showTreasure(true) opens
    // it.
    panel->showTreasure(spot.dropCompleted && !DropIcons::isTreasureNew());
    for (int number = 1; number <= panel->count_; ++number) {
        const bool isRevealed = DropIcons::isRevealed(spot, spot.quests.size() - number);
        // Dropped but not revealed means it has just dropped. Should several qualify, the highest
        // number is kept.
        if (!isRevealed && panel->targetOf(number).dropped) panel->pendingDropIndex_ = number;
        panel->showTarget(number, isRevealed);
        put(panel, fill("qst_dropitem_number_%d.png", {number}),
            mGetDropItemPosition(number, panel->count_) + kNumberOffset, Anchor::kCentre, kNumberZ);
    }
    panel->addChild(Guide::createTapArea(tapped, {0, 6, 80, 60}));
    return panel;
}

/// Extra quests come last in a stage, so they stand first in its list.
const DropCompTargetInfo& QuestDropPanel::targetOf(int number) const
{
    // Quest 1 is the last in the list. With five quests of which the first is extra, numbers 1 to
    // 4 give the indices 4 to 1, and index 0 is never reached.
    return spot_.quests[spot_.quests.size() - number].dropTarget;
}

void QuestDropPanel::showTarget(int number, bool isRevealed)
{
    // Takes away the covered picture when a target is revealed, so that each tag belongs to one
    // child. Numbers start at 1, so target tags start at 3006 and stay clear of the treasure's
    // 3000.
    removeChild(kTargetTag + number);
    put(this, createTarget(targetOf(number), isRevealed), mGetDropItemPosition(number, count_),
        Anchor::kCentre, kTargetZ, kTargetTag + number);
}

void QuestDropPanel::showTreasure(bool isOpen)
{
    removeChild(kTreasureTag);
    put(this, createTreasure(spot_.completeReward, isOpen), {31, 33}, Anchor::kCentre, kTreasureZ,
        kTreasureTag);
}

void QuestDropPanel::mCallFuncUserDataDropItem(std::string_view userData)
{
    // The number is cleared as it is read, so a repeated event reveals nothing twice. 0 can mean
    // "none" because quests count from 1.
    if (userData == kReveal && pendingDropIndex_ != 0) showTarget(std::exchange(pendingDropIndex_, 0), true);
}

void QuestDropPanel::mCallFuncUserDataDropItemCompleted(std::string_view userData)
{
    if (userData == kReveal) showTreasure(true);
}

Point QuestDropPanel::mGetDropItemPosition(int number, int count)
{
    constexpr int kMost = 5;
    // One row for each count of quests, one place in it for each number; the shorter rows leave
    // their ends unused.
    constexpr Point kPlaces[kMost][kMost] = {
        {{10, 11}},
        {{28, 7}, {-1, 26}},
        {{39, 6}, {10, 11}, {-2, 35}},
        {{47, 9}, {24, 6}, {5, 17}, {0, 38}},
        {{47, 10}, {28, 7}, {10, 11}, {-1, 26}, {0, 45}},
    };
    // The count is limited first and the number then to that count, which keeps it off the unused
    // ends. Quest 6 of 7 gets the fifth place of the last row, {0, 45}, and a count of 0 is
    // treated as 1.
    const int places = std::clamp(count, 1, kMost);
    return kPlaces[places - 1][std::clamp(number, 1, places) - 1];
}
