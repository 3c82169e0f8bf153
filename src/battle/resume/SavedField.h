#pragma once

#include "battle/kinds/StateTable.h"
#include "battle/modes/QuestModeType.h"
#include "battle/resume/Rows.h"
#include "battle/store/DungeonData.h"
#include "battle/store/UnitResumeData.h"
#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/StateData.h"

/// A wave at a save point, as plain values. Units and gadgets are named by their unique numbers, skills by
/// the id of the file that they stand in.
namespace Zyn::Resume {

inline constexpr int32_t kNone = -1;
/// The leader skills own their states too: the first is called so, the next -11.
inline constexpr int32_t kFirstLeaderSkill = -10;

/// A member of a deck, or a gadget.
struct UnitRecord : UnitResumeData {
    bool isGadget = false;

    // Where the gadget is defined: in a file of its own, or else in a skill's list.
    int32_t gadgetFile = 0;
    int32_t skillId = 0;
    int32_t gadgetId = 0;
    int32_t gadgetIndex = 0;

    int64_t attack = 0;
    int32_t owner = 0; ///< its `linkedUnit` is whom it was put on
    // The owner's skill that it is chained to.
    kSkillSlot chainSlot{};
    int32_t chainIndex = 0;
    bool chainedWithoutSkill = false;

    float scaleY = 0;
    float rotation = 0;
};

/// Where the skill stands that a state plays.
struct StateSkillPath {
    /// Added to `index`, and the factor of `group`, for a skill in a state of such a skill.
    static constexpr int32_t kDeeper = 100;

    int32_t group = kNone; ///< the state's place in its list
    int32_t index = kNone; ///< among that state's skills
    int32_t boost = kNone; ///< the damage boost whose list it is

    bool operator==(const StateSkillPath&) const = default;
};

/// One source of a state.
struct StateResumeData {
    int32_t holder = 0;
    BattleStateData definition;
    int32_t wait = 0; ///< turns until it comes into force

    int32_t turns = 0;
    int32_t giver = kNone;
    float power = 0;
    int32_t cancelMask = 0;
    bool overlap = false;
    bool overwrite = false;

    // The skill through which it was given.
    int32_t skillId = kNone;
    int32_t skillLink = kNone; ///< its place among that skill's linked ones
    int32_t skillOwner = kNone;

    // The skill that it plays.
    int32_t playedId = kNone;
    int32_t playedOwner = kNone;
    StateSkillPath playedPath;
};

/// A unit's skill is followed by its linked ones.
struct SkillResumeData {
    int32_t owner = 0;
    int32_t sourceType = 0;
    int32_t sourceId = 0;
    int32_t sourceIndex = 0;
    SkillProgress progress;

    void mInit(int32_t ownerNumber, const CharacterSkillInfo& skill);
    bool names(const BattleSkillData& data) const;
};

struct NoParentSkillResumeData : SkillResumeData {
    int32_t battleSkillId = 0;
};

/// One source of an area's state.
struct AreaStateResumeData {
    int32_t holder = 0;
    kAreaState id{};
    int32_t calcType = 0;
    bool hidesIcon = false;
    int32_t giver = kNone;
    AreaStateData::Source source; ///< without its giver
};

struct AreaSkillResumeData {
    int32_t owner = kNone;
    kSkillSlot slot{kNone};
    int32_t antiAreaSkillId = kNone;
    int32_t areaSkillId = kNone;
    int32_t index = kNone;
    bool started = false;
};

// Of a drop the battle only shows what kind it is; the server knows the rest.

struct DropCardResumeData {
    int32_t rarity = 0;
};

struct DropItemResumeData {
    int32_t contentId = 0;
    int32_t kind = 0;
    uint32_t ticketType = 0;

    static DropItemResumeData of(const QuestCardInfo::DropInfo& drop);
    QuestCardInfo::DropInfo drop() const;
};

/// All that belongs to no unit.
struct OtherResumeData {
    int32_t turnNumber = 0;
    int32_t actionNumber = 0;
    int32_t roundStartMode = 0;
    bool turnStart = false;
    bool afterRepop = false;
    bool firstFillDone = false;
    bool repopNextTurn = false;
    int64_t doubleStandbyCardId = 0;

    int32_t skillPoints = 0;
    int32_t skillPointsOverMax = 0;
    int32_t seed = 0;
    int32_t music = 0;
    float paintFillRate = 0;
    int32_t startDialogue = 0;
    int32_t finishDialogue = 0;

    kQuestModeType mode{};
    bool targetHasDropped = false;
    bool towerBattle = false;
    bool requiem = false;
    bool randomQuest = false;
    int32_t playerActionCount = 0;
    int32_t enemyCount = 0;
    int32_t pluralCount = 0;
    int32_t wallNum = 0;
    int32_t pokerWaitCount = 0;
    int64_t clockFrames = 0;
};

struct SavedField {
    std::vector<UnitRecord> units;
    std::vector<StateResumeData> states;
    std::vector<SkillResumeData> skills;
    std::vector<NoParentSkillResumeData> noParentSkills;
    std::vector<AreaStateResumeData> areaStates;
    std::vector<AreaSkillResumeData> areaSkills;
    std::vector<DropCardResumeData> dropCards;
    std::vector<DropItemResumeData> dropItems;
    std::vector<DungeonData::ZYNResult> results; ///< without their drops
    OtherResumeData other;
    std::vector<int64_t> turnActors;

    /// Its row (SavedField.cpp).
    void keys(Keys& key);

    /// Without a save point's own values: where in the turn it is, and the seed (SavedField_take.cpp).
    static SavedField of(Battle& battle, const ZynBattleData* actor);

    // The two halves of a resume (SavedField_restore.cpp).

    /// Before the battle's screen opens: the session, and the decks from which it makes the units.
    void restoreSession(DungeonData& session) const;
    /// Once those stand. The own unit that has one more action, if any.
    ZynBattleData* restoreField(Battle& battle) const;
};

/// All skills of a skill's file, or below 0 of a gadget's.
std::vector<const BattleSkillData*> skillsInFile(int32_t id);

/// A skill that some state of `skill` plays.
struct StateSkill {
    const BattleSkillData* data;
    kBattleState state;
    StateSkillPath path; ///< those of added and chained skills may have the same as another
};
std::vector<StateSkill> stateSkillsOf(const BattleSkillData& skill);

} // namespace Zyn::Resume
