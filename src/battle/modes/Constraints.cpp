#include "battle/modes/Constraints.h"

#include "battle/NotYet.h"

namespace Zyn {

void Constraints::mSelectStundbyConstraintId()
{
    notYet();
}

bool Constraints::mActivateConstraint()
{
    return notYet(true);
}

bool Constraints::mUpdateConstraintEffect() const
{
    return notYet(false);
}

bool Constraints::mActionEndConstraintProcess()
{
    return notYet(false);
}

void Constraints::mCheckTurnRemoveConstraint()
{
    notYet();
}

const BattleConstraintData* Constraints::mGetActiveConstraintData_Single(kBattleConstraint kind) const
{
    return notYet<const BattleConstraintData*>(nullptr);
}

std::vector<const BattleConstraintData*> Constraints::mGetActiveConstraintData(kBattleConstraint kind) const
{
    return notYet(std::vector<const BattleConstraintData*>{});
}

bool Constraints::mCheckActiveConstraintData(kBattleConstraint kind, const ZynBattleData* unit,
                                             bool anybody) const
{
    return notYet(false);
}

bool Constraints::mCheckConstraintFilterTarget(const BattleConstraintData& constraint,
                                               const ZynBattleData* unit) const
{
    return notYet(false);
}

int Constraints::mCheckSkillGaugeTypeConstraint(int gain, const ZynBattleData* unit) const
{
    return notYet(gain);
}

void Constraints::mShowConstraintList()
{
    notYet();
}

void Constraints::touchInConstraintList(engine::Point)
{
    notYet();
}

void Constraints::mCloseConstraintList()
{
    notYet();
}

} // namespace Zyn
