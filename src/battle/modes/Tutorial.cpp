#include "battle/modes/Tutorial.h"

#include "battle/NotYet.h"

namespace Zyn {

void Tutorial::mInitTutorialMessages()
{
    notYet();
}

void Tutorial::mSetTutorialMessage(int id)
{
    notYet();
}

void Tutorial::mTapInTutorialMessage()
{
    notYet();
}

bool Tutorial::mCleanupTutorialMessage()
{
    return notYet(false);
}

bool Tutorial::mWipeTutorialEffect(engine::Point touch)
{
    return notYet(false);
}

void Tutorial::mSetAfterDropMessagePosition()
{
    notYet();
}

void Tutorial::mSetBattleItemMessagePosition(engine::Point item)
{
    notYet();
}

void Tutorial::mTutorialSave()
{
    notYet();
}

bool Tutorial::mSetTutorialResetMessage()
{
    return notYet(false);
}

bool Tutorial::mTurnStartTutorialCheck(bool restarted)
{
    return notYet(false);
}

void Tutorial::mSetTutorialMode()
{
    notYet();
}

} // namespace Zyn
