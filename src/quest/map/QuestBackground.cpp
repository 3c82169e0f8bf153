#include "quest/map/QuestBackground.h"

#include "game/core/text/fill.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"

#include <algorithm>

namespace QuestBackground {
namespace {

constexpr float kNoFade = 0;

engine::Ref<BackgroundLayer> createTower(bool isTechnical)
{
    return BackgroundLayer::create(isTechnical ? kTechnicalTower : kTower, 1, kNoFade);
}

const char* ofList(int part)
{
    if (part == StagePart::kSpecial) return kSpecial;
    return part == StagePart::kTicket ? kTicket : kNormal;
}

} // namespace

std::string ofChapter(int chapter)
{
    return fill("qst_stage_bg_sinario%d.png", {chapter});
}

engine::Ref<BackgroundLayer> createForQuestList(const StageMapSpotInfo& spot)
{
    if (spot.quests.empty()) return nullptr;
    if (std::ranges::any_of(spot.quests, &StageMapQuestInfo::isTowerBattle))
        return createTower(std::ranges::any_of(spot.quests, [](const StageMapQuestInfo& quest) {
            return quest.isTowerBattle && quest.getEventTypeRegulation();
        }));

    const int part = MapPlace::sGetLastPartId();
    if (StagePart::isAnime(part)) return BackgroundLayer::create(kAnime, 1, kNoFade);
    return BackgroundLayer::create(
        part == StagePart::kStory ? ofChapter(StageMapData::sharedData().getDispChapter()) : ofList(part),
        kScale, kNoFade);
}

engine::Ref<BackgroundLayer> createForParty(bool isTowerFloor)
{
    if (isTowerFloor) {
        const auto quest = StageMapData::sharedData().getStageMapQuestInfo(QuestChoice::sGetLastQuestId());
        return createTower(quest && quest->getEventTypeRegulation());
    }
    const int part = MapPlace::sGetLastPartId();
    return BackgroundLayer::create(StagePart::isScenario(part) ? ofChapter(part) : ofList(part), kScale,
                                   kNoFade);
}

} // namespace QuestBackground
