#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Kinds.h"
#include "battle/store/DungeonData.h"
#include "engine/scene/node.h"
#include "game/core/master/BattleGadgetData.h"

#include <memory>

struct BattleUnitData;

namespace Zyn {
class Battle;
class UnitArea;
class UnitDamage;
class UnitLinks;
class UnitMotion;
class UnitSkills;
class UnitStates;
class UnitView;
} // namespace Zyn

/// One thing on the field: an own unit, an enemy, a gadget, a wall line or a field event. All are called
/// units where the difference doesn't matter.
///
/// It keeps who it is, its hit points and the marks that many rules set. All else lies with its owners:
///
///     if (!unit.isDead()) unit.skills.mCheckSkillMovementEnd();
///
/// The functions of `UnitSetup.h` fill one; the field holds it until the battle ends, also after its death.
class ZynBattleData {
    struct Owners;
    Zyn::Battle& battle_;
    std::unique_ptr<Owners> owners_;

public:
    /// A gadget's character type is its id plus this.
    static constexpr int kFirstGadgetType = 10000;

    explicit ZynBattleData(Zyn::Battle& battle);
    ~ZynBattleData();

    Zyn::UnitStates& states;
    Zyn::UnitSkills& skills;
    Zyn::UnitDamage& damage;
    Zyn::UnitMotion& motion;
    Zyn::UnitArea& area;
    Zyn::UnitLinks& links;
    Zyn::UnitView& view;

    Zyn::Battle& battle() const { return battle_; }
    /// Empty once it has left the field.
    Zyn::Body body() const { return Zyn::Body(bodySlot); }
    bool isOnField() const { return bool(body()); }
    /// Its root node on the field's layer. It keeps its last place when the unit has gone.
    engine::Node& node() const { return *node_; }
    /// Where it is seen, which isn't always where its body is.
    engine::Point position() const { return node_->position(); }

    // --- What it is

    bool isGadget() const { return mIsGadget; }
    bool isWall() const { return mIsWall; }
    bool isClash() const { return mIsClash; }
    const BattleGadgetData* getGadgetData() const { return mGadgetData; }
    bool isGadgetOf(kCategory category) const { return mGadgetData && mGadgetData->category == category; }
    /// The quest's record of it, which outlives the wave; null for all but own units and enemies.
    DungeonData::UnitData* record() const;
    /// Its card in that record; an empty one where there is none.
    const DungeonData::CardInfo& card() const;

    /// The side that it fights for: the other one while it has changed sides.
    kBattleSideId getSide() const;
    bool isActiveState(kBattleState state) const;
    /// Out of the battle, or hidden by a skill.
    bool mIsHide() const;
    /// Walls, beaten units and gadgets that only lie about.
    bool isNoFight() const;

    // --- Hit points

    int64_t mGetMaxHp() const { return mMaxHp; }
    int64_t mGetCurrentHp() const { return mCurrentHp; }
    /// Also redraws the bar.
    void mSetCurrentHp(int64_t hp);
    int64_t getOldHp() const { return mOldHp; }
    /// From 0 to 1.
    float mGetCurrentHpRate() const;
    /// From 0 to 100, for rules that name a percentage.
    double hpPercent() const;
    /// Counts the damage that is booked and not yet taken.
    bool isDead() const { return mCurrentHp < 0 || mCurrentHp <= mTotalDamage; }
    /// The same, unless a state lets it stand up again at once: nobody aims at it any more.
    bool isBeaten() const { return isDead() && !isActiveState(kBattleState::Indestructible); }
    bool isAttackTarget() const { return mTotalDamage != 0; }
    int64_t mGetAttack() const { return mAttack; }
    void mSetAttack(int64_t attack) { mAttack = attack; }
    int64_t mGetDefense() const { return mDefense; }
    void mSetDefense(int64_t defense) { mDefense = defense; }

    /// Notes hit points and place at the start of an action.
    void saveUnitDataParam();
    /// Notes hit points and the clone mark before the world is copied.
    void setupCopyParams();

    // --- Small things

    void mSetExclusion() { mExclusion = true; }
    void mClearExclusion() { mExclusion = false; }
    bool getSmashActionFlag_ThisAction() const { return mSmashActionFlagThisAction; }
    void setSmashActionFlag_ThisAction(bool smashed) { mSmashActionFlagThisAction = smashed; }
    void mSetBackAttackActionFlag_Turn(bool done)
    {
        mBackAttackActionFlag = mBackAttackActionFlagTurn = done;
    }
    /// As if its last contact were long ago.
    void resetHitStopCounter();
    void mAddUnitCloneNumber(int limit, int more);
    void mRemoveUnitCloneNumber(int fewer);
    /// A friend's blow carries it along, and it hurts what it meets.
    void mAddFriendAttacking(int rate);
    void mRemoveFriendAttacking();
    /// One of its lines, drawn by lot.
    std::string mGetOffenseMessage() const;
    std::string mGetDefenseMessage() const;
    int mGetMaxSoulChipNum() const;
    int mGetUsedSoulChipNum() const;
    int mGetUsableSoulChipNum() const { return mGetMaxSoulChipNum() - mGetUsedSoulChipNum(); }

    // --- Set when it's made

    kBattleSideId mSide{};  ///< the side that it was made for; see `getSide`
    kElement mElement{};    ///< its own; states may show another
    int mCharacterType = 0; ///< of a wall its edge, of a field event its id
    int mCharacterId = 0;   ///< names its name plate, cut-in and lines
    int mCardNumber = 0;    ///< names its face and its bust-up
    int mCardId = 0;
    int64_t mEnemyId = 0;
    int64_t mUserCardId = 0;
    int mUniqueNumber = 0; ///< what a saved battle calls it
    int mTurnEntered = 1;
    BattleUnitData* mUnitData = nullptr; ///< its entry in a deck
    const BattleGadgetData* mGadgetData = nullptr;

    bool mIsGadget = false; ///< also a field event
    bool mIsWall = false;
    bool mIsClash = false;
    bool mIsBoss = false;
    bool mIsSupporter = false;
    bool mIsLeader = false;
    bool mIsStandby = false; ///< the last of its team to come in
    bool mIsRepop = false;   ///< it came in at a random place, or after a continue
    bool mRepopFlag = false; ///< it came in as a reinforcement
    bool mAutoZOrder = true; ///< lower on the field means further in front
    bool mNoWeakPoint = false;
    bool mThroughShot = false;

    int mLifePoint = 0;
    int mComboLimit = 0;
    float mContactVelocityRate = 0;
    int mTapActionRange = 0; ///< the reach of its smash
    int mBreakdownLimit = 0; ///< how far its action count can be pushed back

    std::vector<std::string> mOffenseSerifs;
    std::vector<std::string> mDefenseSerifs;
    std::string mProfileText;
    std::vector<DungeonData::CardInfo::DropInfo> mDrops; ///< what it may drop

    // --- Values

    int64_t mMaxHp = 0;
    int64_t mCurrentHp = 0;
    int64_t mOldHp = 0;
    int64_t mHpBeforeCopy = 0;
    int64_t mTotalDamage = 0; ///< booked, and not yet taken; negative for healing
    int64_t mAttack = 0;
    int64_t mDefense = 0;
    b2Vec2 mSavedPosition{0, 0};
    int mUnitCloneNumber = 0;

    // --- Of a gadget

    ZynBattleData* mGadgetOwner = nullptr;  ///< who summoned it
    ZynBattleData* mGadgetParent = nullptr; ///< whom it follows
    const DungeonData::CardInfo* mGadgetOwnerCard = nullptr;
    int64_t mGadgetOwnerUserCardId = 0;
    int mGadgetOwnerCardNumber = 0;
    bool mGadgetFollowsParent = false; ///< goes where its parent goes
    bool mGadgetTracesParent = false;  ///< takes its parent's scale

    // --- Marks that the rules of a turn set and read

    bool mExclusion = false; ///< stands outside the battle: unseen, and passed through
    bool mDeadFlag = false;  ///< its hit points have run out; see also `isDead`
    bool mDeathEffectPlaying = false;
    bool mCopyFlag = false; ///< a clone that has done its part
    bool mCopyFlagSaved = false;
    bool mAutoOperateDone = false; ///< it has no action left in this turn
    bool mMoveStartFlag = false;   ///< it was launched in this turn
    bool mVelocityFlag = false;    ///< a skill has stopped it
    bool mThroughFlag = false;     ///< its skills that pass until the first hit still do
    bool mSmashActionFlagThisAction = false;
    bool mBackAttackActionFlag = false;     ///< it hit a weak point in this action
    bool mBackAttackActionFlagTurn = false; ///< … in this turn
    bool mBackAttackActionFlagPrevTurn = false;
    bool mMovementSkillFlag = false;
    bool mEvaded = false;         ///< by a state or a clone that the action's end takes away
    bool mSmashSkillMark = false; ///< it has smashed in this action
    bool mSmashedInLastAction = false;
    bool mTouchedByFriend = false; ///< of a gadget that is picked up
    bool mKilledByOwnSkill = false;
    bool mBeatenFromBehind = false; ///< these three say how an enemy fell
    bool mBeatenByBlow = false;
    bool mBeatenBySmash = false;
    int mDodgeCount = 0;      ///< contacts of this action that its state let pass
    int mHitStopCounter = 0;  ///< the step of its last contact
    int mFriendAttacking = 0; ///< the rate of its blows while it's carried along; else 0
    int mCoverCount = 0;
    int mTurnStartTargetCount = 0;     ///< all whom its turn-start skills have met
    int mLastTurnStartTargetCount = 0; ///< those whom the last one met
    int mActionEndMoveCount = 0;
    int mChaseTargetCount = 0;

    mutable Zyn::BodySlot bodySlot; ///< the field's

private:
    friend class Zyn::UnitView;
    engine::Ref<engine::Node> node_;
};
