// Which part of the story is shown, and how far the player has come in it.

#include "quest/map/StageMapData.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "quest/map/AnyPurposeQuestDatabase.h"

#include <algorithm>

namespace {

constexpr StageMapData::StorySection kSections[StageMapData::kStoryParts] = {
    {1, 0}, {2, 0}, {3, 1}, {3, 2}, {3, 3}};
constexpr int kLastChapter = 3; // the one with sections

bool isLeftToClear(const GlimrockAdventureDispInfo& stage)
{
    return stage.subsectionId != 0 && stage.status != StageStatus::kCleared;
}

} // namespace

void StageMapData::parseGlimrockAdventureDispInfo(JSON::Value spot)
{
    GlimrockAdventureDispInfo& stage = storyStages_.emplace_back();
    const JSON::FieldReader read(spot);
    read("chapter_id", stage.chapterId);
    read("section_id", stage.sectionId);
    read("subsection_id", stage.subsectionId);
    read("stage_id", stage.stageId);
    read("difficulty_level", stage.difficulty);
    read("status", stage.status);
    read("all_quest_reward_complete", stage.allQuestRewardComplete);
}

void StageMapData::setDispChapter(int chapter)
{
    dispChapter_ = chapter >= 1 && chapter <= kLastChapter ? chapter : 1;
    PersonalDatabase::getInstance()->update(&UserAction::currentGlimrockAdventureChapter, dispChapter_);
}

void StageMapData::setDispSection(int section)
{
    dispSection_ = section;
    PersonalDatabase::getInstance()->update(&UserAction::currentGlimrockAdventureSection, dispSection_);
}

void StageMapData::setDispDifficulty(int difficulty)
{
    const bool exists = difficulty >= kNormalDifficulty && difficulty <= kUltimateDifficulty;
    dispDifficulty_ = exists ? kDifficulty(difficulty) : kNormalDifficulty;
    PersonalDatabase::getInstance()->update(&UserAction::currentGlimrockAdventureDifficulty, dispDifficulty_);
}

StageMapData::StorySection StageMapData::getIdsByPartIndex(int index)
{
    return index >= 0 && index < kStoryParts ? kSections[index] : StorySection();
}

int StageMapData::getCurrentPartIndex() const
{
    for (int index = 0; index < kStoryParts; ++index) {
        const auto [chapter, section] = kSections[index];
        if (chapter == dispChapter_ && (chapter != kLastChapter || section == dispSection_)) return index;
    }
    return 0;
}

void StageMapData::setPartIndex(int index)
{
    const StorySection shown = getIdsByPartIndex(index);
    setDispChapter(shown.chapter);
    setDispSection(shown.section);
    if (!hasQuestByDifficulty(dispDifficulty_)) setDispDifficulty(kNormalDifficulty);
}

/// The map is shown as it was left. But the difficulty may have been withdrawn, and whoever has begun anew
/// hasn't come that far: nothing would lead away from an empty map.
void StageMapData::leaveEmptyPart()
{
    for (int part = getCurrentPartIndex(); part >= 0 && getDAVDispInfo().empty(); --part)
        if (!getDAVDispInfo(getIdsByPartIndex(part), kNormalDifficulty).empty()) setPartIndex(part);
}

std::vector<GlimrockAdventureDispInfo> StageMapData::getDAVDispInfo() const
{
    return getDAVDispInfo({dispChapter_, dispSection_}, dispDifficulty_);
}

std::vector<GlimrockAdventureDispInfo>
StageMapData::getDAVDispInfo(StorySection section, kDifficulty difficulty, bool includesAll) const
{
    std::vector<GlimrockAdventureDispInfo> stages;
    std::copy_if(storyStages_.rbegin(), storyStages_.rend(), std::back_inserter(stages),
                 [&](const GlimrockAdventureDispInfo& stage) {
                     return stage.chapterId == section.chapter && stage.sectionId == section.section &&
                            stage.difficulty == difficulty && (includesAll || stage.subsectionId != 0);
                 });
    return stages;
}

bool StageMapData::hasQuestByDifficulty(kDifficulty difficulty) const
{
    return !getDAVDispInfo({dispChapter_, dispSection_}, difficulty).empty();
}

bool StageMapData::hasNextPartQuest() const
{
    return dispDifficulty_ == kNormalDifficulty &&
           !getDAVDispInfo(getIdsByPartIndex(getCurrentPartIndex() + 1), kNormalDifficulty).empty();
}

bool StageMapData::isAllQuestClear(kDifficulty difficulty) const
{
    return std::ranges::none_of(getDAVDispInfo({dispChapter_, dispSection_}, difficulty), isLeftToClear);
}

std::vector<StageMapData::kPartStatus> StageMapData::getPartStatusList(int currentIndex) const
{
    std::vector<kPartStatus> parts(static_cast<size_t>(std::max(currentIndex, 0)), kOtherPart);
    parts.push_back(kCurrentPart);

    int next = currentIndex + 1;
    for (; next < kStoryParts && !getDAVDispInfo(getIdsByPartIndex(next), kNormalDifficulty).empty(); ++next)
        parts.push_back(kOtherPart);

    // Who has played all there is learns that more is to come.
    const bool hasMoreToPlay = std::ranges::any_of(storyStages_, [](const GlimrockAdventureDispInfo& stage) {
        return stage.difficulty == kNormalDifficulty && isLeftToClear(stage);
    });
    if (next < kStoryParts && !hasMoreToPlay) parts.push_back(kComingPart);
    return parts;
}

/// Null also for one without quests.
const StageMapSpotInfo* StageMapData::spotOf(const GlimrockAdventureDispInfo& stage) const
{
    const StageMapSpotInfo* spot = mGetStageMapSpotInfo(stage.chapterId, stage.stageId);
    return spot && !spot->quests.empty() ? spot : nullptr;
}

int StageMapData::getChapterLastQuestId() const
{
    const auto stages = getDAVDispInfo();
    const StageMapSpotInfo* last = stages.empty() ? nullptr : spotOf(stages.front());
    return last ? last->quests.front().questId : -1;
}

bool StageMapData::isAlreadyClearChapterFirstQuest() const
{
    const auto stages = getDAVDispInfo({dispChapter_, dispSection_}, kNormalDifficulty);
    const StageMapSpotInfo* first = stages.empty() ? nullptr : spotOf(stages.back());
    return first && first->quests.back().cleared;
}

bool StageMapData::getEnabledScenarioSkip()
{
    // A stage that is new in the part has scenes to see, and hides the switch.
    return AnyPurposeQuestDatabase::loadStageId() == StagePart::kStory &&
           PersonalDatabase::getInstance()->getEnabledScenarioSkip() &&
           sharedData().isAllQuestClear(kNormalDifficulty);
}
