#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "battle/play/PhaseShow.h"
#include "battle/play/SkillRecord.h"
#include "battle/unit/StateData.h"

#include <list>

namespace Zyn {

class Battle;

/// How a skill changes an enemy's countdown, and whose.
enum class kAddActionCountType : int32_t {
    Attacker = 0,
    Target = 1,
    AttackerForced = 2, ///< also beyond the enemy's limit
    TargetForced = 3,
    SetAttacker = 4,
    SetTarget = 5,
    SetParent = 6, ///< of a gadget
};

/// How a skill moves units while it plays.
enum class WorldAction : int32_t {
    None = 0,
    Dash = 1,            ///< the attacker, up to its first target
    BlowAwayAndBack = 2, ///< it ends when a target bounces back onto the attacker
    Pull = 3,
    Gather = 4, ///< in the middle of the field
    Stay = 5,
    Warp = 6,
    GatherFast = 7,
    BlowAway = 8,
    PullFast = 9,
    Lure = 10,
    GatherAtChosenPoint = 11,
    BlowAwayUntilCaught = 12, ///< it ends when all have bounced back
};

/// A hit or a skill while it plays. It collects whom it meets and what is to happen to them, lasts as long as
/// its animations, and applies everything at once in `mFinal`.
class SkillEffectPhaseData : public PhaseShow {
public:
    using EndCallBack = void (*)(Battle&, SkillEffectPhaseData&);
    using BlockCallBack = void (*)(ZynBattleData& user, CharacterSkillInfo& skill);

    struct Start {
        engine::Ref<CharacterSkillInfo> skill;
        ZynBattleData* attacker = nullptr;
        ZynBattleData* attackBody = nullptr;
        ZynBattleData* victim = nullptr; ///< destroys itself in the attacker's place
        engine::Point chosenPoint;
        bool decrementUseCount = true;
    };

    /// Damage beside that of the hit itself.
    struct SubDamageData {
        ZynBattleData* giver = nullptr;
        engine::Ref<CharacterSkillInfo> skill;
        int64_t damage = 0; ///< below 0 it heals
        bool isCritical = false;
        kAddActionCountType addActionCountType{};
        int addActionCount = 0;
        b2Vec2 knockBack{0, 0};
        bool asOwnSkill = false; ///< counts as dealt by the activation's skill
        bool countsUse = true;   ///< by the giver, of the skill
    };

    enum class FindOption { All, Killed, Surviving };

    explicit SkillEffectPhaseData(Battle& battle);
    ~SkillEffectPhaseData();

    // --- Its life

    /// Begins a hit or a skill. What is shown already, and who has been met already, belongs to it.
    void mInit(const Start& start);
    /// For who only wants to show something: it goes with what plays already, or else with an activation that
    /// does nothing.
    void ensureActive(ZynBattleData* attacker = nullptr);
    void mUpdate(float seconds);
    /// Whether anything still plays; starts the next extension when all else has ended.
    bool mIsRunning();
    /// Applies all that was booked. Does nothing when the activation has ended.
    void mFinal();
    /// Inside `mFinal`. No other record may begin meanwhile.
    bool isEnding() const { return ending_; }

    /// Null for a plain hit.
    CharacterSkillInfo* mGetSkillData() const { return skill_; }
    const BattleSkillData& skillData() const { return definitionOf(skill_); }
    ZynBattleData* mGetAttackData() const { return attacker_; }
    ZynBattleData* mGetAttackBody() const { return attackBody_; }
    ZynBattleData* victim() const { return victim_; }
    engine::Point chosenPoint() const { return chosenPoint_; }
    /// The middle of the field, in its layer.
    engine::Point effectPoint() const;
    bool isBattleEndCharacterSkill() const;
    bool getIsDecrementUseCount() const { return decrementUseCount_; }
    void setIsDecrementUseCount(bool decrement) { decrementUseCount_ = decrement; }

    struct Marks {
        bool selfDestruction = false; ///< the victim, or else the attacker, dies at the end
        bool noFade = false;          ///< the field isn't dimmed
        bool lineGadget = false;
        bool gadgetsPlaced = false;
        bool countsShuffled = false;
        bool skillEnd = false; ///< only shows a skill's end, and applies nothing
    };
    Marks marks;
    /// The additions whose strikes the combo has counted already: they join this hit.
    std::vector<const CharacterSkillInfo*> countedAdditions;

    // --- Targets. What is booked for one that isn't registered is lost.

    void mAddAttacked(ZynBattleData& target, ZynBattleData* hitter = nullptr);
    /// Reached through `parent`.
    void mAddChildAttacked(ZynBattleData& child, const ZynBattleData& parent);
    bool mIsRegisteredTarget(const ZynBattleData* unit) const;
    /// Each target before its children.
    Units mGetTargetList(FindOption option = FindOption::All) const;
    Units mGetTargetList_Death() const { return mGetTargetList(FindOption::Killed); }
    Units mGetParentTargetList(FindOption option = FindOption::All) const;
    std::vector<SSEffectTargetInfo> effectTargets() const;
    Units mGetChildTargetList(const ZynBattleData& parent) const;
    /// Each target, followed by the one who covers it, and then whom others have struck along with them.
    Units mGetTargetListWithCover() const;
    ZynBattleData* firstTarget() const;

    void mSetDamage(const ZynBattleData& target, int64_t damage, kBattleSPHitType hitType = {});
    void mSetDamageViewFlag(const ZynBattleData& target, bool show);
    /// By all that was booked, or by what a cover leaves of it.
    bool mIsDeath(const ZynBattleData& target) const;
    bool mIsKillTarget(const ZynBattleData& target) const;
    void mSetCoverCharacter(const ZynBattleData& target, ZynBattleData& cover, CharacterSkillInfo& skill);
    ZynBattleData* mGetCoverCharacter(const ZynBattleData& target) const;
    float mGetCoverRate(const ZynBattleData& target) const;
    void mSetCounter(const ZynBattleData& target, CharacterSkillInfo& skill);
    void mSetKnockBack(const ZynBattleData& target, b2Vec2 velocity);
    /// For a target, or for the attacker.
    void mSetState(const ZynBattleData& unit, const StateData& state);
    void mSetAttackState(const StateData& state);
    void mSetSubDamage_Attack(const SubDamageData& damage);
    void mSetSubDamage_Target(const ZynBattleData& target, const SubDamageData& damage);
    /// Also for one whom the hit itself doesn't meet, and who takes nothing else.
    void addSubDamage(ZynBattleData& unit, const SubDamageData& damage);
    struct Recovery {
        int64_t own = 0;
        int64_t enemy = 0;
    };
    /// How much each side is healed; never below 0.
    Recovery mGetHPRecover() const;
    /// Whether the node of a target, or of one of its children, still moves.
    bool mIsRunningAction(const ZynBattleData& target) const;

    /// `usedUp`: it's marked dead at the end. `movesBack`: its body goes to its node then.
    void mAddCostData(ZynBattleData& payer, CharacterSkillInfo* skill, bool usedUp, bool movesBack);
    /// Those who pay for that skill; without one, all.
    Units mGetCostList(const CharacterSkillInfo* skill = nullptr) const;

    /// In steps of the gauge; paid out at the end.
    void mAddSkillGauge(int steps) { skillGauge_ += steps; }
    int mGetSkillGauge() const { return skillGauge_; }

    static bool isCheckSetActionCountType(kAddActionCountType type);
    /// Lengthens an enemy's countdown, or shortens it by an amount below 0.
    static void mSetAddActionCount(ZynBattleData& unit, int amount, bool force,
                                   ZynBattleData* giver = nullptr);

    // --- What is shown, beside what every activation can show

    /// Rests, hidden, until the units have been pushed about.
    void mAddWorldActionEndEffect(const Player& effect);
    /// The next overlap block waits for it.
    void mAddOverlapEffect(const Player& effect);

    /// Called at the end, in this order, before anything is applied.
    void mSetCallBackEnd(EndCallBack callBack) { endCallBacks_.push_back(callBack); }
    bool mIsRegisteredCallBack() const { return !endCallBacks_.empty(); }
    bool mIsRegisteredCallBack(EndCallBack callBack) const;

    /// Skills that answer the hit with animations of their own: beside the activation's, or after it.
    void mAddOverlapSkill(ZynBattleData& user, ZynBattleData* hit, CharacterSkillInfo& skill,
                          const std::vector<BlockCallBack>& callBacks = {});
    void mAddExtensionEffectBlock(ZynBattleData& user, ZynBattleData* hit, CharacterSkillInfo& skill,
                                  const std::vector<BlockCallBack>& callBacks = {});
    /// Nodes that rest until their turn.
    void mAddExtensionEffectBlock(const std::vector<engine::Ref<engine::Node>>& sprites);

    // Timers, in seconds, as the waiting time.

    /// Holds back the overlap blocks.
    void setEffectDelay(float seconds) { overlapWaitTime_ = seconds; }
    void mDecVelocityWaitTime(float seconds) { shorten(velocityWaitTime_, seconds); }
    void mDecOverlapEffectWaitTime(float seconds) { shorten(overlapWaitTime_, seconds); }

    // --- Pushing units about in the skill world

    /// `None` for a skill that moves nobody.
    WorldAction worldAction() const;
    void mSetWorldAction(int frames);
    void mSetWorldActionEnd(bool moveBack);
    /// The target has been caught, and is pushed no further.
    void setArrived(ZynBattleData& target);

private:
    struct TargetData {
        ZynBattleData* unit = nullptr;
        ZynBattleData* hitter = nullptr;
        int64_t damage = 0; // below 0 it heals
        bool killed = false;
        bool showDamage = true;
        kBattleSPHitType hitType{};
        engine::Ref<CharacterSkillInfo> counterSkill;
        ZynBattleData* cover = nullptr;
        engine::Ref<CharacterSkillInfo> coverSkill;
        std::vector<StateData> states;
        b2Vec2 knockBack{0, 0};
        std::vector<SubDamageData> subDamages;
        std::list<TargetData> children;

        /// What its cover takes of that amount.
        int64_t coveredPartOf(int64_t amount) const;
    };
    struct CostData {
        ZynBattleData* payer;
        engine::Ref<CharacterSkillInfo> skill;
        bool usedUp;
        bool movesBack;
    };
    struct OverlapSkillBlock {
        int sortNumber = -1;
        ZynBattleData* user = nullptr;
        engine::Ref<CharacterSkillInfo> skill;
        std::vector<SSEffectTargetInfo> targets;
        std::vector<engine::Ref<engine::Node>> sprites;
        std::vector<BlockCallBack> callBacks;
    };
    using Blocks = std::list<OverlapSkillBlock>;
    class Settlement;

    void callEndCallBacks();
    void forgetAll();

    TargetData* mFindTarget(const ZynBattleData* unit);
    const TargetData* mFindTargetC(const ZynBattleData* unit) const;
    static OverlapSkillBlock blockOf(ZynBattleData& user, ZynBattleData* hit, CharacterSkillInfo& skill,
                                     const std::vector<BlockCallBack>& callBacks);
    static void addBlock(Blocks& blocks, OverlapSkillBlock block);
    void playNextOverlap();
    void playNextExtension();
    void mUpdateUnitVelocity();

    Battle& battle_;
    engine::Ref<CharacterSkillInfo> skill_;
    ZynBattleData* attacker_ = nullptr;
    ZynBattleData* attackBody_ = nullptr;
    ZynBattleData* victim_ = nullptr;
    engine::Point chosenPoint_;
    bool decrementUseCount_ = true;
    bool ending_ = false;
    int skillGauge_ = 0;

    std::list<TargetData> targets_, bystanders_;
    std::vector<SubDamageData> attackerDamages_;
    std::vector<StateData> attackerStates_;
    std::vector<CostData> costs_;
    std::vector<EndCallBack> endCallBacks_;

    std::vector<Player> worldEndEffects_, overlapEffects_;
    Blocks overlapBlocks_, extensionBlocks_;
    float overlapWaitTime_ = 0;

    bool worldAction_ = false;
    float velocityWaitTime_ = 0;
    float worldTime_ = 0;
    Units arrived_;
};

} // namespace Zyn
