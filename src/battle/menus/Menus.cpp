#include "battle/menus/Menus.h"

#include "battle/NotYet.h"

namespace Zyn {

void Menus::mShowMenu()
{
    notYet();
}

void Menus::mCloseMenu()
{
    notYet();
}

void Menus::touchInMenu(float x, float y)
{
    notYet();
}

void Menus::mLoadOption()
{
    notYet();
}

void Menus::mSaveOption()
{
    notYet();
}

void Menus::mSetElementView()
{
    notYet();
}

void Menus::mCreateEscapeMenu()
{
    notYet();
}

void Menus::pressBackKeyItem()
{
    notYet();
}

} // namespace Zyn
