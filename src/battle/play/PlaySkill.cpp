#include "battle/play/PlaySkill.h"

#include "battle/NotYet.h"

namespace Zyn {

Played playSkill(Playing& playing)
{
    return notYet<Played>({});
}

} // namespace Zyn
