/*
 * Lays a given row over the darkened screen and takes the input meanwhile. The tap area and the
 * back key both end in `backKey`, which hands the input back and then removes the layer.
 */
#include "units/growth/SkillRowLayer.h"

#include "engine/director/view.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

SkillRowLayer* SkillRowLayer::open(Node* screen, const Ref<Node>& row)
{
    constexpr int kZ = 11;
    const auto layer = make<SkillRowLayer>();
    layer->takeInput(screen);
    layer->setHearsBackKey(true);
    layer->castShade(kShade, 0, kNoTag);
    layer->addChild(Guide::createTapArea(bind(layer.get(), &SkillRowLayer::backKey)));
    put(layer.get(), row, View::kCentre + Point{0, 100});
    screen->addChild(layer, kZ);
    return layer;
}

bool SkillRowLayer::backKey()
{
    giveTouchesBack();
    giveBackKeyBack();
    remove();
    return true;
}
