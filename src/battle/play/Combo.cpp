#include "battle/play/Combo.h"

#include "battle/NotYet.h"

namespace Zyn {

void mAddComboCount(Battle& battle, int amount, bool boosted)
{
    notYet();
}

void mSetComboCount(Battle& battle, int count)
{
    notYet();
}

void comboReset(Battle& battle, const ZynBattleData* shownAt)
{
    notYet();
}

int mCheckComboCountUpSkill(const SkillEffectPhaseStackData& record, int combo, bool backAttack,
                            bool targetReady)
{
    return notYet(combo);
}

int mCheckComboCountUpCommandSkill(const SkillEffectPhaseStackData& record, int combo)
{
    return notYet(combo);
}

} // namespace Zyn
