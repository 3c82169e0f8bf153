#include "gacha/draw/SpokenLine.h"

#include "engine/director/view.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/layer/put.h"

KemoLabelTTF* putSpokenLine(engine::Node* parent, const UserCardInfo& unit, int z)
{
    constexpr FontDefinition::Shadow kSoft{.offset = {2, -2}, .opacity = 0.8f, .blur = 2};
    const engine::Ref<KemoLabelTTF> line = KemoLabelTTF::create(
        UtilFunc::getSerif(unit), {.font = "TT_TelopMin-H", .size = 12, .box = {230, 0}, .shadow = kSoft});
    return put(parent, line, {engine::View::kCentre.x, 40}, Anchor::kCentre, z);
}
