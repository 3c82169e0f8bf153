#include "units/teamedit/DeckEditList.h"

#include "game/ui/animation/UIAnimation.h"

#include <map>

using namespace engine;

namespace {

using Makers = std::map<int, Ref<DeckEditList> (*)(UnitDeckEditScene&)>;

Makers& makers()
{
    static Makers all;
    return all;
}

} // namespace

void DeckEditList::add(Kind kind, Maker maker)
{
    makers()[kind] = maker;
}

bool DeckEditList::has(Kind kind)
{
    return makers().contains(kind);
}

Ref<DeckEditList> DeckEditList::create(Kind kind, UnitDeckEditScene& screen)
{
    const auto found = makers().find(kind);
    return found != makers().end() ? found->second(screen) : nullptr;
}

void DeckEditList::leave()
{
    UIAnimation::slidOut(this, {});
    UIAnimation::fadeOutAll(this);
}
