#pragma once

#include "battle/store/UnitResumeData.h"
#include "engine/base/geometry.h"
#include "game/core/Singleton.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class DungeonData;
class ZynBattleData;
namespace Zyn {
class Battle;
class Constraints;
namespace Resume {
struct SavedField;
}
} // namespace Zyn

/// Keeps the running quest in the local database, so that it can go on after the game has ended in its
/// middle.
///
/// It is empty, started (the server has answered the start request), executed (stamina is paid) or in battle.
/// What is missing or damaged reads as 0, false or empty.
class BattleResumeDatabase : public Singleton<BattleResumeDatabase> {
public:
    using UnitResumeData = Zyn::UnitResumeData;

    /// Where in a turn a save is made.
    struct SavePoint {
        int32_t roundStartMode = 0;
        bool turnStart = false;
        bool afterRepop = false;
    };

    /// Whether waves are counted: in all quests but the first lessons, which need no server.
    static bool createSaveData();
    /// Whether the field is saved too. A wave with a lesson begins anew.
    static bool createActionSaveData();

    // --- The quest (BattleResumeDatabase.cpp)

    /// Also what the player has chosen on the way there.
    void saveBattleStartData(const std::string& answer, const DungeonData& session, const std::string& mtime);
    /// Forgets what another version of the game has saved.
    bool hasResumeData();
    bool isOfThisVersion();
    /// Where the saved quest is fought.
    struct Tower {
        bool isTower = false;
        bool isRequiem = false;
    };
    Tower GetTowerBattle();
    std::string getBattleStartJson();
    std::string getBattleStartMTime();

    /// The waves that have been entered; -1 when that isn't known.
    int32_t getBattleRoundCount();
    void saveBattleRoundCount(int32_t count);

    /// Builds the session anew from what is saved.
    void startResume();
    /// Restores the field, once its units stand. The own unit that has one more action, if any.
    ZynBattleData* doResume(Zyn::Battle& battle);
    /// The quest is over.
    void clearData();
    /// As after a start of the game; the rows stay.
    void forgetCache();

    // --- The field (BattleResumeDatabase_units.cpp)

    /// A wave's first save point, and its number with it.
    void saveWaveStart(Zyn::Battle& battle);
    /// A save point. `actor` is the unit that goes on acting, if any.
    void saveUnitData(Zyn::Battle& battle, ZynBattleData* actor, SavePoint point);
    void saveUnitData(Zyn::Battle& battle, ZynBattleData* actor = nullptr)
    {
        saveUnitData(battle, actor, SavePoint());
    }

    struct SkillCount {
        int32_t skillId = 0;
        int32_t count = 0;
        int64_t owner = 0; ///< a user card, or a leader skill's place
    };
    /// Gives the leader skills their use counts; in a `fresh` wave only those that count through the quest.
    void loadBattleLeaderSkillCount(Zyn::Battle& battle, bool fresh);
    /// The use count of a unit's skill that counts through the quest.
    std::optional<int32_t> getBattleSkillCountQuestContinuation(int32_t skillId, int64_t userCardId);
    void clearBattleSkillCountQuestContinuation();

    // --- Requests, modes and the background (BattleResumeDatabase_modes.cpp)

    void saveSentExecuteFlag(bool sent);
    bool getSentExecuteFlag();
    void saveContinueTransaction(int64_t id, bool isBeingPaid = false);
    int64_t getContinueTransaction();
    /// Whether the server was being asked to carry it out: the diamond may be spent already.
    bool isContinueBeingPaid();
    void saveBattleEndRequestKey(const std::string& key, bool givesUp);
    std::string loadBattleEndRequestKey();
    /// Whether the server was being told, with that key, that the player gives up.
    bool isGivenUp();

    /// The enemies that the last hit on a wall has brought.
    std::vector<int64_t> getLimitBattleRepopUnits();
    void saveLimitBattleRepopUnitData(const std::vector<int64_t>& enemyIds);
    struct Walls {
        std::vector<int32_t> places;
        int32_t type = 0; ///< of the first
    };
    Walls getLimitBattleWalls();
    void saveLimitBattleWallData(const Walls& walls);
    /// Gives the session its wall types and fixed enemies back.
    void doResumeLimitBattleData();

    void saveSoulPokerInitialInfo();
    void saveSoulPokerMutableInfo(const Zyn::Constraints& constraints);
    void loadSoulPokerMutableInfo(Zyn::Constraints& constraints);
    void saveTimeAttackInfo();

    /// Empty while the stage's own is shown.
    std::string getBackgroundName();
    bool getBackgroundFlip();
    engine::Colour getBackgroundColor();

    /// The paint on the floor.
    struct Paint {
        struct Mark {
            engine::Point point;
            float radiusFactor = 0;
        };
        std::vector<Mark> marks;
        float fillRate = 0;
    };
    /// As far as it is saved; `doResume` reads it.
    const Paint& backgroundEffect() const { return paint_; }
    void clearBackgroundEffect();

private:
    void loadBattleStartData();
    bool loadBattleUnitData();

    void saveBattleLeaderSkillCount(const Zyn::Battle& battle);
    void saveBattleSkillCountQuestContinuation(const Zyn::Battle& battle);
    std::vector<SkillCount>& questSkillCounts();
    void saveRandomList();
    void loadRandomList();

    void saveRewardsData(const DungeonData& session);
    void loadRewardsData(DungeonData& session);
    void saveLimitBattleMapData();
    void loadSoulPokerInitialInfo();
    void loadTimeAttackInfo();
    void saveBackground(const Zyn::Battle& battle);
    void loadBackgroundEffect(float fillRate);

    std::shared_ptr<const Zyn::Resume::SavedField> field_; // from startResume until doResume
    std::optional<std::vector<SkillCount>> questSkillCounts_;
    Paint paint_;
};
