#include "battle/field/Teleports.h"

#include "battle/NotYet.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {

void followGadgetToParent(ZynBattleData& gadget)
{
    notYet();
}

void mTraceGadgetScale(ZynBattleData& gadget, const ZynBattleData& parent)
{
    notYet();
}

void mRemoveTrace(ZynBattleData& unit)
{
    notYet();
}

engine::Point mGetRepopPos(const Battle& battle, engine::Point point, const b2Shape& shape, bool anywhere)
{
    return notYet<engine::Point>({});
}

void mSidePositionChangeSkill(ZynBattleData& unit, b2Vec2 position, int frames, bool immediate)
{
    notYet();
}

void mRefleshWeakPoint(Battle& battle)
{
    notYet();
}

std::optional<WeakPoint> mGetNowWeakPos(const ZynBattleData& unit)
{
    return notYet<std::optional<WeakPoint>>({});
}

void mSetPopupEvent(ZynBattleData& unit)
{
    notYet();
}

int mSetPopupEvent(ZynBattleData& unit, const Units& targets, int delay, bool byMovingGadget)
{
    return notYet(delay);
}

engine::Point calculateTeleportPos(ZynBattleData& unit, bool whenAttacked)
{
    return notYet(unit.position());
}

void callbackFunctionImmediately(Battle& battle)
{
    notYet();
}

} // namespace Zyn
