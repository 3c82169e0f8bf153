#pragma once

#include "game/core/records/RewardInfo.h"
#include "game/core/records/UserInfo.h"
#include "quest/map/StageMapInfo.h"

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

/// The quest that the player has chosen, and what its screens leave for one another on the way from the list
/// of quests to the result and back. A battle saves it with itself.
class QuestChoice {
public:
    /// 0 keeps the old one.
    static void sSetLastQuestId(int questId)
    {
        if (questId != 0) sLastQuestId = questId;
    }
    static int sGetLastQuestId() { return sLastQuestId; }
    /// A copy of the chosen quest as the stage map has it, at the player's place on the map.
    static std::optional<StageMapQuestInfo> lastQuest();
    /// Puts a new player at the beginning of the story.
    static void forceTutorialSetup();

    // --- Plain notes

    static inline int sFixedTipsId = 0;                 ///< shown while the quest loads; 0 for any
    static inline bool sUseTicket = false;              ///< the quest is paid with a ticket
    static inline bool sIsFromSupporter = false;        ///< the player comes back from the supporters
    static inline int64_t sLastReturnStamp = 0;         ///< when that happened last
    static inline bool sRequestRandomQuestInfo = false; ///< a draw was asked for and never answered
    static inline bool sIsLimitBattleTutorial = false;  ///< the guide has a last word on limit battles
    static inline int sRankingEventKind = 0;            ///< of the ranking that runs now

    /// The reward for a first try of a tower's floor that is still to be announced; its `number` is the
    /// stage.
    static inline std::optional<RewardInfo> sTowerBattleChallenge;
    static void sSetTowerBattleChallenge(const RewardInfo& reward, int stageId);

    // --- The player as the server told last, which saves the next screen a request

    /// Ignores a record that was never filled.
    static void sSetUserInfo(const UserInfo& user);
    /// It is good for one use.
    static UserInfo sGetUserInfo();
    static inline bool sUserInfoEnable = false;

    // --- What the player had before the quest, to tell afterwards what is new

    /// For each quest of the stage whether its drop target was found. The first quest comes first, since a
    /// clear may open one more at the end.
    static void sInitDropTarget() { sDropTargets.clear(); }
    /// A place past the end adds one entry.
    static void sSetDropTarget(size_t index, bool dropped);
    /// 0 or 1; -1 past the end.
    static int sGetDropTarget(size_t index);

    /// How far one condition of one of the quest's aims is: 10 and 11 open, 20 met.
    struct QuestRewardResumeData {
        int32_t missionId = 0;
        int32_t conditionId = 0;
        int32_t status = 0;
    };
    /// Notes all aims in place of those before. Each has an `id` and `conditions` with `id` and `status`.
    template <class Missions>
    static void sInitQuestRewardConditions(const Missions& missions)
    {
        sConditions.clear();
        for (const auto& mission : missions) {
            std::map<int32_t, int32_t> statuses;
            for (const auto& condition : mission.conditions)
                statuses.emplace(condition.id, condition.status);
            sConditions.emplace(mission.id, std::move(statuses));
        }
    }
    static void sSetQuestRewardCondition(int32_t missionId, int32_t conditionId, int32_t status);
    /// 0 for one that is unknown.
    static int32_t sGetQuestRewardConditions(int32_t missionId, int32_t conditionId);
    /// All of them, by rising ids.
    static std::vector<QuestRewardResumeData> sGetQuestRewardResumeDatas();

    // --- What a quest costs

    /// Whether the player holds a ticket for the stage, or has spent one whose time still runs.
    static bool hasUsableTicket(int stageId);

    static bool sWithinStageConditionLevelRange(const StageMapConditionInfo& condition);
    static bool sIsBonusConditionAvailable(const StageMapConditionInfo& condition, int64_t now);
    /// 1 unless the stage is cheaper now. Then a free quest in `spot` makes it 0.
    static float sGetCurrentStageStaminaReduceCoefficient(int stageId,
                                                          const StageMapSpotInfo* spot = nullptr);
    static bool isFree(float coefficient) { return coefficient >= 0 && coefficient < 0.00001f; }
    /// The stamina to show and to ask for: by the quest's factor or the stage's, whichever is smaller.
    static int getStaminaCost(const StageMapQuestInfo& quest, const StageMapSpotInfo* spot = nullptr);
    /// Rounded up.
    static int reduceCost(int cost, float coefficient);

private:
    static inline int sLastQuestId = 0;
    static inline UserInfo sUserInfo;
    static inline std::vector<bool> sDropTargets;
    static inline std::map<int32_t, std::map<int32_t, int32_t>> sConditions; // by aim and condition
};
