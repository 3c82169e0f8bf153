#include "battle/menus/Requests.h"

#include "battle/NotYet.h"

namespace Zyn {

void Requests::mStartConnectionContinueConfirm()
{
    notYet();
}

void Requests::mStartConnectionContinueExecute()
{
    notYet();
}

void Requests::mStartConnectionUseLifePoint()
{
    notYet();
}

void Requests::mStartConnectionEscapeLimitBreak()
{
    notYet();
}

void Requests::mStartConnectionRetryLimitBreak()
{
    notYet();
}

void Requests::mStartConnectionWinLimitBreak()
{
    notYet();
}

void Requests::mLineCallBack()
{
    notYet();
}

void Requests::mTwitterCallBack()
{
    notYet();
}

} // namespace Zyn
