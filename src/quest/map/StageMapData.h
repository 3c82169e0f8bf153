#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/MapInfo.h"
#include "quest/map/StageMapInfo.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

/// All stages and quests that the server has told of, for every screen that lists or starts one.
///
/// A part (`StagePart`) names a list of stages. The story's list also holds the stages of chapters 1 to 3.
/// What is returned by pointer or reference lasts until the next answer is read.
///
///     const StageMapSpotInfo* stage = StageMapData::sharedData().mGetStageMapSpotInfo(part, stageId);
class StageMapData {
public:
    static StageMapData& sharedData();
    /// Forgets everything but the reload flag of the random quest.
    static void deleteData();

    // --- Whether it must be asked for again

    enum Status { kNotLoaded = 0, kLoaded = 1 };
    Status getStatus() const { return status_; }
    void setStatus(Status status) { status_ = status; }

    /// Parts that come with the same list share a flag: see getStageListType().
    static void sSetReloadFlag(bool reloads, int part);
    static bool sGetReloadFlag(int part);
    /// Each part is asked for anew when it is shown next.
    static void sReloadAll() { sReloads.fill(true); }
    static void sSetReloadRandomFlag(bool reloads) { sReloadsRandom = reloads; }
    static bool sGetReloadRandomFlag() { return sReloadsRandom; }
    /// 0 the story, 1 special, 2 ticket, 3 and 4 the side maps.
    static int getStageListType(int part);

    // --- The server's answers (StageMapData_answers.cpp). An empty one changes no list.

    static constexpr const char* kStoryPath = "/stage_maps";
    static constexpr const char* kSpecialPath = "/stage_maps/special";
    static constexpr const char* kRandomPath = "/stage_maps/random_stage_and_lottery_times_info";
    static constexpr const char* kTicketPath = "/stage_maps/ticket";
    static constexpr const char* kAnimeMapsPath = "/maps";

    void setHttpResponseBulkCopy(JSON::Value answer);
    /// Drops the random quest, which is marked for reloading: ask for that next.
    void setHttpResponseSpecial(JSON::Value answer);
    /// Also the answer of "/stage_maps/random", which draws a new quest.
    void setHttpResponseRandom(JSON::Value answer);
    void setHttpResponseTicket(JSON::Value answer);
    /// Of "/stage_maps/%d": renews one special stage.
    void setHttpResponseSingle(JSON::Value answer);
    void setHttpResponseAnimeSPMap(JSON::Value answer);

    // --- Looking up

    /// The stages of a part; the special ones for a number that is no part.
    StageMapChapterInfo duplicateAll(int part) const;
    /// Looks among the story's stages for a number that is no part. Null when there is none.
    const StageMapSpotInfo* mGetStageMapSpotInfo(int part, int stageId) const;
    std::optional<StageMapQuestInfo> getStageMapQuestInfo(int part, int stageId, int questId) const;
    /// Looks in all parts, in the story first.
    std::optional<StageMapQuestInfo> getStageMapQuestInfo(int questId) const;
    std::vector<StageMapConditionInfo> getStageMapConditionInfo(int stageId) const;
    /// Null for any other special stage.
    const RequiemTowerBattle* getRequiemTowerBattle(int stageId) const;
    bool isScoringStage(int questId) const;
    bool isRoundSkillStage(int questId) const;
    /// The name of a rank, from 1, of the stage's limit battle.
    std::optional<std::string> convertRankInt2String(int part, int stageId, int rank) const;

    std::vector<MapInfo> duplicateAnimeSPMap() const { return animeMaps_; }
    /// Whether the second side map can be entered.
    static bool isPart5Started(const std::vector<MapInfo>& maps);

    // --- Lessons

    static bool isSoulChipTutorialStage(int stageId) { return stageId == 90001; }
    static bool isCharaBattleTutorialStage(int stageId) { return stageId == 30001; }
    static bool isRoundSkillTutorialStage(int stageId) { return stageId == 80001; }
    static bool isTutorialStage(int stageId)
    {
        return isSoulChipTutorialStage(stageId) || isCharaBattleTutorialStage(stageId) ||
               isRoundSkillTutorialStage(stageId);
    }
    static bool isCharaBattleTutorialQuest(int questId) { return questId == 3000101; }
    static bool isFirstStageCompleted();
    /// Whether the very first quest is cleared.
    bool isTutorialCompleted() const;

    // --- Soul poker and time attack. The quests of such a stage have their records from the time that the
    // stage is opened until the result is left.

    void initializeSoulPokerInfo(int part, int stageId);
    void initializeTimeAttackInfo(int part, int stageId);
    void deleteSoulPokerInfo(int part, int stageId);
    void deleteTimeAttackInfo(int part, int stageId);
    /// Where the latest run was the best one, the quest shows it from now on.
    void updateSoulPokerBestScore(int part, int stageId);
    void updateTimeAttackBestScore(int part, int stageId);

    // --- Bookkeeping

    /// Notes on this device which quests the server knows as cleared.
    void synchronizeClearedQuestList() const;
    /// Reports the scenes of cleared quests to the games service. Without the story's map it's done when that
    /// comes.
    void checkScenarioAchievement();
    /// Puts the categories of all scenes that it lacks in front of the list.
    void listScenarioCategory(std::vector<int>& categories) const;

    // --- The downloaded files (StageMapData_files.cpp). What a quest consists of is only known after its
    // file has been read.

    /// False when the file can't be read; the quest is unchanged then.
    static bool SMI_readAQuestInfoFromJSON(StageMapQuestInfo& quest);
    /// Reads those of a stage that aren't read yet. Make its soul poker or time attack records before.
    bool SMI_readQuestInfosFromJSON(int part, int stageId);
    static bool SMI_isQuestInfoAlreadyRead(const StageMapQuestInfo& quest);
    static bool isScoringJSONFileExist(int questId);
    /// In their order; none without a file.
    static std::vector<StageMapChronicleStageInfo> getStageMapChronicleStageInfo(int chapter);

    // --- The story's map (StageMapData_story.cpp). It has five parts, counted by an index from 0: chapter 1,
    // chapter 2 and the three sections of chapter 3. Which one is shown survives a restart.

    static constexpr int kStoryParts = 5;
    enum kPartStatus { kOtherPart = 0, kCurrentPart = 1, kComingPart = 2 };
    struct StorySection {
        int chapter = -1;
        int section = 0;
    };

    int getDispChapter() const { return dispChapter_; }
    kDifficulty getDispDifficulty() const { return dispDifficulty_; }
    /// Chapters and difficulties that don't exist become the first.
    void setDispChapter(int chapter);
    void setDispSection(int section);
    void setDispDifficulty(int difficulty);

    int getCurrentPartIndex() const;
    /// Also goes back to the first difficulty when the part lacks the one shown.
    void setPartIndex(int index);
    static StorySection getIdsByPartIndex(int index);
    static kDifficulty getDifficultyFromIndex(int index) { return kDifficulty(index + 1); }
    static int getIndexFromDifficulty(kDifficulty difficulty) { return difficulty - 1; }

    /// The stages that are shown, the last one first.
    std::vector<GlimrockAdventureDispInfo> getDAVDispInfo() const;
    /// Without `includesAll` the prologue is left out.
    std::vector<GlimrockAdventureDispInfo> getDAVDispInfo(StorySection section, kDifficulty difficulty,
                                                          bool includesAll = true) const;
    bool hasQuestByDifficulty(kDifficulty difficulty) const;
    bool hasNextPartQuest() const;
    bool isAllQuestClear(kDifficulty difficulty) const;
    bool isAllQuestClear() const { return isAllQuestClear(dispDifficulty_); }
    /// One for each button of the bar of parts.
    std::vector<kPartStatus> getPartStatusList(int currentIndex) const;
    /// The quest that ends the part shown; -1 for none.
    int getChapterLastQuestId() const;
    bool isAlreadyClearChapterFirstQuest() const;
    /// Whether the player has chosen to skip the scenes of the quest that is being played.
    static bool getEnabledScenarioSkip();

    StageMapData(); ///< use sharedData()

private:
    /// Chapters 1 to 5 stand at their numbers.
    enum List { kStoryList = 0, kSpecialList = 6, kTicketList = 7, kLists };
    enum Conditions { kStoryConditions, kSpecialConditions, kTicketConditions, kConditionLists };

    static List listOf(int part, List otherwise = kStoryList);
    /// The quests of a stage that has the flag; none for any other.
    std::vector<StageMapQuestInfo*> questsOfMode(int part, int stageId, bool StageMapSpotInfo::*mode);
    std::vector<const StageMapQuestInfo*> questsOf(std::initializer_list<int> lists) const;
    std::vector<const StageMapQuestInfo*> allQuests() const { return questsOf({0, 1, 2, 3, 4, 5, 6, 7}); }
    void parseGlimrockAdventureDispInfo(JSON::Value spot);
    void leaveEmptyPart();
    const StageMapSpotInfo* spotOf(const GlimrockAdventureDispInfo& stage) const;

    static inline std::array<bool, 5> sReloads{};
    static inline bool sReloadsRandom = false;

    Status status_ = kNotLoaded;
    bool owesAchievements_ = false;
    std::array<StageMapChapterInfo, kLists> lists_;
    std::array<std::vector<StageMapConditionInfo>, kConditionLists> conditions_;
    std::vector<MapInfo> animeMaps_;
    std::vector<GlimrockAdventureDispInfo> storyStages_; // as the server has listed them
    int dispChapter_ = 1;
    int dispSection_ = 0;
    kDifficulty dispDifficulty_ = kNormalDifficulty;
};
