#include "battle/NotYet.h"
#include "battle/unit/SkillQueries.h"

namespace Zyn {

Skills mGetCounterSkill(ZynBattleData&, const HitToCounter&)
{
    return notYet(Skills());
}

Skills mGetCounterSkill_FriendDamage(const ZynBattleData&, const HitToCounter&, bool)
{
    return notYet(Skills());
}

Skills mGetFriendContactGadgetSkill(const ZynBattleData&)
{
    return notYet(Skills());
}

Skills mGetEnemyContactGadgetSkill(const ZynBattleData&, const ZynBattleData&, Body)
{
    return notYet(Skills());
}

} // namespace Zyn
