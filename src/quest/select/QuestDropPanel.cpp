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
enum Z { kTreasureZ, kTargetZ, kNumberZ };

Ref<Sprite> scaled(const Ref<Sprite>& icon, float scale)
{
    if (icon) icon->setScale(scale);
    return icon;
}

Ref<Sprite> createIfNamed(const std::string& picture)
{
    return picture.empty() ? nullptr : Sprite::create(picture);
}

Ref<Sprite> createTreasure(const StageMapSpotInfo& spot)
{
    const DropCompStageInfo& treasure = spot.completeReward;
    if (!spot.dropCompleted || DropIcons::isTreasureNew())
        return Sprite::create(mGetTreasureBoxFileName(treasure, BoxPlace::List));
    return scaled(DropIcons::isUnit(treasure)
                      ? DropIcons::createUnit(treasure, treasure.card.onlySupport, kTreasureUnit)
                      : createIfNamed(getTreasureItemFileName(treasure)),
                  0.25f);
}

Ref<Sprite> createTarget(const StageMapSpotInfo& spot, size_t index)
{
    const DropCompTargetInfo& target = spot.quests[index].dropTarget;
    if (!DropIcons::isRevealed(spot, index)) return scaled(DropIcons::createPlaceholder(target), 0.4f);
    if (DropIcons::isUnit(target))
        return scaled(DropIcons::createUnit(target, target.card.onlySupport, DropIcons::kTargetUnit), 0.55f);
    const bool hasLargePicture = !mGetDropItemFileName_quests_others(target).empty();
    return scaled(createIfNamed(DropIcons::pictureOf(target)), hasLargePicture ? 0.2f : 0.4f);
}

} // namespace

bool QuestDropPanel::isShownFor(const StageMapSpotInfo& spot)
{
    if (spot.quests.empty() || spot.dropCompleteDisabled || spot.isRandomQuest) return false;
    if (spot.chapterId == StagePart::kTicket || StageMapData::isTutorialStage(spot.stageId)) return false;
    const StageMapQuestInfo& first = spot.quests.front();
    return !first.isTowerBattle && !first.eventSoulPoker &&
           !StageMapData::sharedData().isScoringStage(first.questId);
}

Ref<Sprite> QuestDropPanel::create(const StageMapSpotInfo& spot, const Callback& tapped)
{
    Ref<Sprite> panel = Sprite::createOrEmpty("qst_complete_item_bg.png");
    put(panel, createTreasure(spot), {31, 33}, Anchor::kCentre, kTreasureZ);

    // Extra quests come last in a stage, so they stand first in its list.
    const int count =
        static_cast<int>(std::ranges::count(spot.quests, false, &StageMapQuestInfo::extraQuest));
    for (int number = 1; number <= count; ++number) {
        const Point place = mGetDropItemPosition(number, count);
        put(panel, createTarget(spot, spot.quests.size() - number), place, Anchor::kCentre, kTargetZ);
        put(panel, fill("qst_dropitem_number_%d.png", {number}), place + kNumberOffset, Anchor::kCentre,
            kNumberZ);
    }
    panel->addChild(Guide::createTapArea(tapped, {0, 6, 80, 60}));
    return panel;
}

Point QuestDropPanel::mGetDropItemPosition(int number, int count)
{
    constexpr int kMost = 5;
    constexpr Point kPlaces[kMost][kMost] = {
        {{10, 11}},
        {{28, 7}, {-1, 26}},
        {{39, 6}, {10, 11}, {-2, 35}},
        {{47, 9}, {24, 6}, {5, 17}, {0, 38}},
        {{47, 10}, {28, 7}, {10, 11}, {-1, 26}, {0, 45}},
    };
    const int places = std::clamp(count, 1, kMost);
    return kPlaces[places - 1][std::clamp(number, 1, places) - 1];
}
