#include "battle/NotYet.h"
#include "battle/input/Aim.h"

namespace Zyn {

bool Aim::mCheckLongTouched() const
{
    return notYet(false);
}

int64_t Aim::mGetLongTouchedTime(size_t slot) const
{
    return slot < longTouches_.size() ? longTouches_[slot].held : 0;
}

void Aim::mUpdateLongTouched(ZynBattleData&)
{
    notYet();
}

void Aim::mUpdateLongTouchedTargetSelect(ZynBattleData&)
{
    notYet();
}

void Aim::chooseTargetAt(engine::Point)
{
    notYet();
}

void Aim::keyBackClicked()
{
    notYet();
}

} // namespace Zyn
