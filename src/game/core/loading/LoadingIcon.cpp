#include "game/core/loading/LoadingIcon.h"

#include "engine/action/actions.h"

using namespace engine;

Ref<Sprite> createLoadingIcon()
{
    constexpr Size kCell{64, 64};
    const std::vector<Frame> turn = cells("cmn_icon_loading.png", kCell, 4, 8);
    if (turn.empty()) return Sprite::create();
    Ref<Sprite> icon = Sprite::create(turn.front());
    icon->run(forever(animate(turn, 0.1f)));
    return icon;
}
