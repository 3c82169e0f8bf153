#include "battle/view/PaintedTrail.h"
#include "battle/NotYet.h"

namespace Zyn {

void PaintedTrail::mInitBackgroundEffectLayer()
{
    notYet();
}

void PaintedTrail::mUpdateMoveBackgroundEffect()
{
    notYet();
}

void PaintedTrail::mRenderMoveBackgroundEffect()
{
    notYet();
}

void PaintedTrail::measure()
{
    notYet();
}

void PaintedTrail::mRemoveMoveBackgroundEffect()
{
    notYet();
}

float PaintedTrail::mGetMoveBackgroundEffectFillRaito()
{
    return notYet(0.0f);
}

} // namespace Zyn
