#pragma once

// The values that many rules write, by how long they last: a move lies within an action, an action within a
// turn, a turn within the wave. Before you add a flag, read on: yours may be here under another name.

#include "battle/kinds/Basics.h"
#include "battle/store/QuestCardInfo.h"
#include "battle/unit/CharacterSkillInfo.h"
#include "engine/base/geometry.h"
#include "engine/scene/node.h"

#include <array>
#include <bitset>
#include <cstdint>
#include <list>
#include <map>
#include <set>
#include <vector>

class ZynBattleData;

namespace Zyn {

/// What the flow asks for in every frame, but must happen only once.
enum class Once {
    // in an action
    MoveStop,
    BeforeActionEnd,
    ActionEndFirstCheck,
    ActionEndBefore,
    ActionEndAfter,
    ActionEndStates, ///< the units have taken their states' damage
    ActionWornOff,   ///< and what lasts for actions has counted this one
    StatusUpdateAfter,
    DamageState,
    ForceNextTurn,
    PlayerActionCount,
    SomeoneActionCount,
    SkillActionCount,
    ConstraintsDone,
    ConstraintsApplied,
    BattleEnd,
    // in a turn
    BeforeRoundStart,
    RoundStart,
    TurnStartSkills,
    TurnStartStates,
    TurnEndGadgets,
    TurnEndSkills,
    TurnEndStates,
    // in a turn, and again for each life point
    LifePoint,
    LifePointLeader,

    Count
};

class OnceFlags {
public:
    /// True the first time only.
    bool once(Once what)
    {
        const bool first = !did(what);
        done_.set(static_cast<size_t>(what));
        return first;
    }
    bool did(Once what) const { return done_.test(static_cast<size_t>(what)); }
    void allowAgain(Once what) { done_.reset(static_cast<size_t>(what)); }
    void allowAllAgain() { done_.reset(); }

private:
    std::bitset<static_cast<size_t>(Once::Count)> done_;
};

/// From a launch until everything rests.
struct MoveMoment {
    /// `mStepFrame` at this value ends the move.
    static constexpr int kMustEnd = 10000;

    int mStepFrame = 0;   ///< frames in this step; while bodies move, the move's tick
    int mActionFrame = 0; ///< frames since the launch; a skill that prolongs the move sets it back
    int mMoveFrame = 0;   ///< frames since the launch

    engine::Point pickPosition;   ///< where the coin lay when it was picked: the centre of the dial
    engine::Point launchPosition; ///< where it lay, pulled, when it was let go
    bool launchedAhead = false;   ///< it had been pulled in the direction in which it flies
    bool automatic = false;       ///< an own unit that flies by itself: taps do nothing
    bool started = false;         ///< the launch pose is over
    bool poseMovesCamera = false; ///< the camera went to the actor for its pose
    bool moving = false;          ///< the actor was driven in the last frame
    bool enemyMoving = false;     ///< and it is an enemy: a tap makes the enemies answer

    bool tapUsed = false;          ///< the move's tap is spent, by a skill, a miss or the smash
    bool commandSkillUsed = false; ///< the command skill has fired or missed
    bool skillMissShown = false;
    bool commandPaidByState = false; ///< a state paid for the command skill at the launch
    int taps = 0;                    ///< taps that fired the command skill or one of its links
    int stateSkillTaps = 0;          ///< taps that fired a skill that a state gave
    bool linkFiredOnce = false;      ///< a link skill that fires once a tap has done so

    bool autoSmash = false;       ///< a contact, not a tap, asked for the smash
    bool smashStopped = false;    ///< no further smash in this move
    bool comboSmashArmed = false; ///< the combo pays for the next smash
    bool smashCostDue = false;    ///< skill points pay for the next smash
    int moreSmashes = 0;          ///< further smashes that states or a smash-changing skill gave
    int comboSmashes = 0;         ///< further smashes that the combo paid for
    int costSmashes = 0;          ///< further smashes that skill points paid for
    int smashPopsDue = 0;         ///< smash hits that wait in the queue
    ZynBattleData* forcedSmashTarget = nullptr; ///< the tap has answered the prompt of a hit on this one

    /// Which of the skills that start anew after each move have been over since the launch.
    std::set<const CharacterSkillInfo*> endedSkills;

    bool enemyTapBlocked = false;  ///< an interrupt stopped the enemy's command skill
    bool enemyTapAnswered = false; ///< the enemies have answered the player's tap

    /// At a launch of either side.
    void restart();
    void countFrame() { ++mStepFrame, ++mActionFrame, ++mMoveFrame; }
    void restartFrames() { mStepFrame = mActionFrame = mMoveFrame = 0; }
    /// By a tap, or by a skill that makes others smash.
    bool isSmashAskedFor() const { return tapUsed || autoSmash || smashPopsDue > 0; }
    /// For a skill that sends the flying unit off anew.
    void renewSmashes();
};

/// The hits of one action.
struct CountData {
    int combo = 0;
    int comboBonus = 0; ///< the part of `combo` that combo-up skills added
    int friendContacts = 0;
    int comboAtCommand = -1; ///< at the last command skill; -1 without one
    int normalAttacks = 0;
    int normalAttacksAtCommand = -1;
    int commandComboBase = -1; ///< the combo before a command skill's pending addition; -1 without one
    int commandComboAddition = 0;
    int comboBeforeReset = 0;

    void mInit() { *this = {}; }
    void markCommandSkill()
    {
        comboAtCommand = combo;
        normalAttacksAtCommand = normalAttacks;
    }
    int mGetComboNum_AfterCommnadSkill() const { return comboAtCommand < 0 ? 0 : combo - comboAtCommand; }
    int mGetNormalAttackNum_AfterCommnadSkill() const
    {
        return normalAttacksAtCommand < 0 ? 0 : normalAttacks - normalAttacksAtCommand;
    }
};

struct UseSkillData {
    int skillId = 0;
    const ZynBattleData* unit = nullptr;

    bool operator==(const UseSkillData&) const = default;
};
using ComboModSKillData = UseSkillData;

/// How often a unit has used a skill in this action, uses that came to nothing included.
struct SkillUses {
    int total = 0;
    int occasions = 0; ///< what a skill sets off before the queue has emptied belongs to one
    int lastOccasion = 0;
};

/// The skill has hit the unit.
using SkillHit = UseSkillData;

/// A skill that waits for the player to choose a unit or a place.
struct SkillTargetSelect {
    ZynBattleData* user = nullptr;
    ZynBattleData* userBody = nullptr;
    engine::Ref<CharacterSkillInfo> skill;
    std::vector<ZynBattleData*> candidates;
    ZynBattleData* chosen = nullptr; ///< for a place: the user, once the place is chosen
    engine::Point point;             ///< the chosen place, on the screen
    ZynBattleData* held = nullptr;   ///< the candidate under a finger that is still down
};

/// A skill that waits some seconds for a tap.
struct ExtraOperateWaitTapData {
    ZynBattleData* user = nullptr;
    ZynBattleData* userBody = nullptr;
    engine::Point point;
    engine::Ref<CharacterSkillInfo> skill;
};

/// A skill that waits for a slide of the finger.
struct ExtraOperateSlideData {
    ZynBattleData* user = nullptr;
    ZynBattleData* userBody = nullptr;
    engine::Point start;
    engine::Point end;
};

/// One unit's go: picking, aiming, the move, and all that follows from it. Bodies are named by their units,
/// since every launch replaces the world.
struct ActionMoment : OnceFlags {
    ZynBattleData* mActiveBody = nullptr;  ///< the actor; it stays after the launch
    ZynBattleData* mOperateBody = nullptr; ///< the unit that the player has picked, until its launch
    bool aiming = false;
    kBattleSideId mActingSide = kBattleSideId::Enemy;

    bool mActionStartPending = false; ///< the actor's launch pose is still to begin
    float mAppealTime = 0;            ///< seconds that are left of that pose

    bool mOneMoreAction = false;     ///< this action is the actor's extra one
    bool mOneMoreGranted = false;    ///< this action has earned one
    bool mActionContinued = false;   ///< a state lets the actor go on without ending its action
    bool mOrderEndSkillUsed = false; ///< the skills at the end of the player's order have been asked
    bool mSkillInterrupted = false;  ///< a skill has held the move up

    CountData mCountData;
    int mActionDamageTotal = 0; ///< wraps at 32 bits
    int stops = 0;              ///< how often everything has come to rest since the launch
    int evasions = 0;           ///< contacts that an evasion let pass
    int comboStep = 0;          ///< the combo at which the skills of `comboModSkills` fired
    std::vector<ComboModSKillData> comboModSkills;

    std::vector<UseSkillData> usedSkills;
    std::map<std::pair<const void*, int>, SkillUses> skillUses; ///< by user or its deck entry, and skill
    std::vector<UseSkillData> shownSkillNames;
    std::vector<UseSkillData> shownCutins;
    std::vector<SkillHit> skillHits;
    std::vector<ZynBattleData*> plainHitUnits; ///< each once
    ZynBattleData* additionTarget = nullptr;   ///< whom the last marking addition struck

    bool enemyDied = false;
    bool mDeathCheckPending = false;              ///< a skill ended while time stood still
    std::vector<ZynBattleData*> mDeathCandidates; ///< who was hit meanwhile

    engine::Point mActiveStartPosition;
    std::vector<engine::Point> mTrailPoints; ///< the actor's path

    SkillTargetSelect mTargetSelect;
    std::vector<engine::Ref<engine::Node>> mTargetSelectEffects; ///< they play while the player chooses
    ZynBattleData* skillTarget = nullptr; ///< the unit that the player last chose for a skill
    engine::Point skillPoint;             ///< and the place, on the field
    ExtraOperateSlideData mExtraSlide;
    ExtraOperateWaitTapData mExtraWaitTap;
    std::list<ExtraOperateWaitTapData> pendingWaitTaps;

    /// The actor goes again, and the player can't pick another unit.
    bool isExtraOperation() const { return mOneMoreAction || mActionContinued; }

    void mAddActionDeathCount(kBattleSideId side);
    int mGetActionDeathCount(kBattleSideId side) const;
    /// At a launch, and when a turn's end costs lives. Until then the deaths stay counted, but are answered
    /// only once.
    void mClearActionDeathCount()
    {
        deaths_ = {};
        deathsAnswered = false;
    }
    bool deathsAnswered = false;

    /// Combo and damage.
    void resetCounts();
    /// The same, with what was counted along with them; before and after an action.
    void resetAllCounts();
    /// Who was hit by what.
    void forgetHits();
    /// The same, and which skills were used and shown.
    void forgetSkills();
    /// The actor goes on without an action's end: the skills of a stop may fire again.
    void allowStopAgain();

private:
    std::array<int16_t, 3> deaths_{};
};

/// Until everybody in the order table has acted.
struct TurnMoment : OnceFlags {
    /// So many actions or turns may go by without the player.
    static constexpr int kMostWithoutPlayer = 30;

    int mTurnNumber = 1;
    int mActionNumber = 1; ///< counts through the whole wave
    int kills = 0;
    int previousKills = 0;
    int actionsAlone = 0; ///< since the player's last launch

    /// Extra actions that bring further ones would keep the player waiting for ever.
    bool allowsExtraActions() const { return actionsAlone < kMostWithoutPlayer; }
    std::vector<int64_t> mTurnFirstActors; ///< the user cards that were launched, in that order

    void addCurrentTurnActionUserCardId(int64_t userCardId)
    {
        if (!std::ranges::count(mTurnFirstActors, userCardId)) mTurnFirstActors.push_back(userCardId);
    }
    const std::vector<int64_t>& getCurrentTurnActionUserCardId() const { return mTurnFirstActors; }
    int64_t mGetCurrentTurnFirstActionUserCardId() const
    {
        return mTurnFirstActors.empty() ? 0 : mTurnFirstActors.front();
    }

    /// Begins the next turn.
    void advance();
};

/// An enemy that waits for its turn to lay a zone.
struct AreaEvent {
    ZynBattleData* owner = nullptr;
    CharacterAreaSystemSkillInfo* skill = nullptr;
};

/// Until the screen is left.
struct WaveMoment {
    bool mBattleOver = false; ///< decided, and not yet closing
    bool mWaveWon = false;
    bool mProgressHold = false;  ///< the flow stands still
    bool mRepopNextTurn = false; ///< the field is empty: end the turn, so that the next enemies come
    bool zonesAsked = false;     ///< the enemies who are there have been asked to lay their zones
    std::list<AreaEvent> areaEvents;
    int resultFrames = 0;                             ///< how long the last action's result is still shown
    std::vector<QuestCardInfo::DropInfo> mDrops;      ///< the units that the quest has dropped so far
    std::vector<QuestCardInfo::DropInfo> mDropsExtra; ///< and all else
    int repopCount = 0;                               ///< how many units the running reinforcement brought
    std::vector<engine::Point> pendingGadgetPoints;   ///< where gadgets appear once the deaths are settled
    float musicVolume = 1; ///< the player's; a skill may turn the music down until its action ends
    int64_t notedHp = 0;   ///< what a skill has noted of its user, for another that goes by it
};

} // namespace Zyn
