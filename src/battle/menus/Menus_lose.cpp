#include "battle/menus/Menus.h"

#include "battle/NotYet.h"

namespace Zyn {

void Menus::mCreateLoseMenu()
{
    notYet();
}

void Menus::mCreateUseLifePointConfirm()
{
    notYet();
}

void Menus::mCloseUseLifePointConfirm()
{
    notYet();
}

} // namespace Zyn
