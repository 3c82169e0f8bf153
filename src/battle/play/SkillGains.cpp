#include "battle/play/SkillGains.h"

#include "battle/NotYet.h"

namespace Zyn {

bool addSkillPointIfPossible(kEffectType effect, ZynBattleData& unit, const BattleSkillData& data,
                             const GaugeHit& hit)
{
    return notYet(false);
}

int sCalcSkillGaugeValue(Battle& battle, const ZynBattleData* unit, const BattleSkillData& data,
                         const GaugeHit& hit)
{
    return notYet<int>({});
}

} // namespace Zyn
