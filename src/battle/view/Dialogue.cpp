#include "battle/view/Dialogue.h"
#include "battle/NotYet.h"

namespace Zyn {

int Dialogue::getPlayDialogueIndex(Type)
{
    return notYet(0);
}

bool Dialogue::mSetDialogueIndex(engine::Node&, Type, int)
{
    return notYet(false);
}

bool Dialogue::mUpdateDialogue()
{
    return notYet(true);
}

void Dialogue::mSetToucheNextPlay()
{
    notYet();
}

} // namespace Zyn
