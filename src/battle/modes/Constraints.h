#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/BattleConstraint.h"
#include "engine/scene/node.h"
#include "quest/map/BattleConstraintData.h"

#include <list>
#include <vector>

class ZynBattleData;
struct StageMapSoulPokerInfo;

namespace Zyn {

class Battle;

/// The rules that a soul poker deals out, one before each new group of enemies. Some act when they are
/// dealt, some after each action of the player, and the rest are asked for by the rules that they change.
///
/// `Constraints_drawing.cpp` chooses them, `Constraints_effects.cpp` lets them act, `Constraints_view.cpp`
/// shows the card and the list.
class Constraints {
public:
    /// On the screen.
    enum Tag { kCardTag = 64, kCaptionTag = 65, kListTag = 66 };

    explicit Constraints(Battle& battle) : battle_(battle) {}

    /// All that were dealt, also those that have ended.
    std::list<BattleConstraintData> mActiveConstraints;
    /// The next five.
    std::vector<int32_t> mStandbyConstraintIds;
    int32_t mStandbyConstraintIndex = 0;
    /// Chips that constraints have given or taken.
    int32_t mConstraintPlusPoint = 0;
    bool mConstraintListOpen = false;

    /// Draws the next five.
    void mSelectStundbyConstraintId();
    /// Deals the next one, over several calls. True when the enemies may come.
    bool mActivateConstraint();
    /// True while one is being dealt: from the first of those calls to the last.
    bool mUpdateConstraintEffect() const { return mConstraintOpening || mConstraintPending; }
    /// Puts it in force. One without turns is stacked on an equal one that is.
    void mSetActiveConstraint(const BattleConstraintData& constraint);
    /// What it does at the moment at which it is dealt.
    void mActivateInstantConstraint(const BattleConstraintData& constraint);
    /// Those that act after each action of the player. True when one did.
    bool mActionEndConstraintProcess();
    /// Counts the turns down.
    void mCheckTurnRemoveConstraint();
    void mRemoveConstraintAll();

    /// The first of that kind that is in force, or null.
    const BattleConstraintData* mGetActiveConstraintData_Single(kBattleConstraint kind) const;
    std::vector<const BattleConstraintData*> mGetActiveConstraintData(kBattleConstraint kind) const;
    /// Whether one of that kind is in force for the unit; with `anybody`, at all.
    bool mCheckActiveConstraintData(kBattleConstraint kind, const ZynBattleData* unit,
                                    bool anybody = false) const;
    bool mCheckConstraintFilterTarget(const BattleConstraintData& constraint,
                                      const ZynBattleData* unit) const;
    /// What is left of a gain of skill points.
    int mCheckSkillGaugeTypeConstraint(int gain, const ZynBattleData* unit) const;

    void mShowConstraintList();
    void mCloseConstraintList();
    /// A touch beside the list closes it.
    void touchInConstraintList(engine::Point touch);

private:
    /// Constraints count skill points in bars of the gauge.
    static constexpr float kPointsPerBar = 200;

    /// What the table has for the next standby id, or an empty constraint.
    BattleConstraintData peekNext();
    /// The same, and the one after it becomes the next.
    BattleConstraintData gGetExecuteConstraintData();
    void mSelectStundbyRankConstraintId(const StageMapSoulPokerInfo& poker, int32_t rank);

    Units targetsOf(const BattleConstraintData& constraint) const;
    void mActivateFieldEffectConstraint(const BattleConstraintData& constraint);
    void mActivateFieldDamageConstraint(const BattleConstraintData& constraint, bool playsNow);
    void actAfterAction(const BattleConstraintData& constraint);
    void addChips(float chips);
    void mRemoveEffectConstraint(const BattleConstraintData& constraint);

    void mShowConstraintOpenEffect(BattleConstraintData constraint);
    void mEndConstraintOpenCallback(const engine::Ref<engine::Node>& leavingCard);
    void mEndConstraintCloseCallback();
    std::vector<std::string> listLines();
    void mCreateConstraintList();

    Battle& battle_;
    BattleConstraintData mCurrentConstraint; // the one that is being dealt
    bool mConstraintOpening = false;         // its card is shown
    bool mConstraintPending = false;         // it has yet to act
};

/// Null outside a soul poker.
StageMapSoulPokerInfo* soulPoker();

} // namespace Zyn
