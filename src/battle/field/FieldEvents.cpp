#include "battle/field/FieldEvents.h"

#include "battle/NotYet.h"

namespace Zyn {

void FieldEvents::schedule()
{
    notYet();
}

void FieldEvents::initStageGimmick()
{
    notYet();
}

void FieldEvents::mTurnUpdateFieldEvent()
{
    notYet();
}

bool FieldEvents::mCheckMovementFieldEvent()
{
    return notYet(false);
}

bool FieldEvents::isRunning() const
{
    return notYet(false);
}

bool FieldEvents::stepFieldEvent(float seconds)
{
    return notYet(false);
}

void FieldEvents::endFieldEvent()
{
    notYet();
}

} // namespace Zyn
