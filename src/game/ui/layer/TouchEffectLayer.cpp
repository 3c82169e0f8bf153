/*
 * Each touch that begins adds an animation at its place and is then passed on. A custom file comes
 * first, then the themed one inside the marked areas, then the default. Leaving the screen removes
 * whatever still plays.
 */
#include "game/ui/layer/TouchEffectLayer.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/ResourceController.h"

using namespace engine;

const std::string TouchEffectLayer::DefaultTouchEffectFileName = "system_common_btn_on_0002_anime_1.ssd";
const std::string TouchEffectLayer::DataLoadingSceneTouchEffectFileName =
    "system_common_btn_on_02_0001_anime_1.ssd";

bool TouchEffectLayer::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(-200);
    setTouchable(true);
    return Layer::init();
}

void TouchEffectLayer::mSetEffectFile(const std::string& animation)
{
    customEffect_ = animation;
}

void TouchEffectLayer::popFistEffectSize()
{
    // Taking from an empty vector would be undefined, so a pop too many does nothing.
    if (!fistAreas_.empty()) fistAreas_.pop_back();
}

bool TouchEffectLayer::inFistEffectSize(Point place) const
{
    // Places are compared as the touch gives them, so areas must be set in that space, not in the
    // layer's own.
    return std::ranges::any_of(fistAreas_, [=](const Rect& area) { return area.contains(place); });
}

std::string TouchEffectLayer::effectAt(Point place) const
{
    if (!customEffect_.empty()) return customEffect_;
    std::string themed;
    if (inFistEffectSize(place))
        themed = ResourceController::getInstance()->getFileName(ResourceController::kFooterTap);
    // Empty both outside the areas and when the controller has no file name to give.
    return themed.empty() ? DefaultTouchEffectFileName : themed;
}

bool TouchEffectLayer::touchBegan(Touch* touch)
{
    Ref<GXSSPlayerKemo> effect = GXSSPlayerKemo::create(effectAt(touch->location()), 1);
    effect->setPosition(toLocal(touch->location()));
    effect->setCallbackForEndOfAnimation(&GXSSPlayerKemo::autoReleaseCallBack);
    addChild(effect);
    // The touch isn't claimed, so buttons under the animation still get it.
    return false;
}

/// What sparkled when another screen came isn't seen again on the way back.
void TouchEffectLayer::onExit()
{
    removeAllChildren();
}
