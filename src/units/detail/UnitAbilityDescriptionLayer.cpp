/*
 * Shows the help picture about abilities in a popup: open() hands a new page and its fixed height
 * to a frame and returns that frame, while init() puts the picture in the centre.
 */
#include "units/detail/UnitAbilityDescriptionLayer.h"

#include "engine/director/view.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/put.h"

using namespace engine;

CommonPopupLayer* UnitAbilityDescriptionLayer::open(Node* screen)
{
    Ref<CommonPopupLayer> frame = CommonPopupLayer::create();
    frame->setLayer(create(), getPopupLayerHeight(), {});
    frame->showPopup(screen);
    return frame;
}

bool UnitAbilityDescriptionLayer::init()
{
    setAnchor(Anchor::kLowerLeft);
    put(this, HelpImageLayer::kAbilityHelpDeckEdit, View::kCentre);
    return Layer::init();
}
