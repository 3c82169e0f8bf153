#include "game/ui/bar/GlobalHeader.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;

bool GlobalHeader::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(BarPriority::kHeaderAndFooter);
    setTouchable(true);
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
    addChild(HeaderView::create(), 0, kViewTag);
    return Layer::init();
}

/// It takes every finger on its strip, since pages go on behind it.
bool GlobalHeader::touchBegan(Touch* touch)
{
    const bool isOnPoints = !finger_ && getView()->isTouchPoint(touch);
    const bool isOnStrip = touch->fromTop().y < HeaderView::headerSize().height;
    if (!isOnPoints && !isOnStrip && !getView()->isTouchNextLevel(touch)) return false;
    if (!finger_) {
        finger_ = touch;
        landedOnPoints_ = isOnPoints;
    }
    return true;
}

void GlobalHeader::touchEnded(Touch* touch)
{
    if (touch != finger_) return;
    finger_ = nullptr;
    if (!landedOnPoints_ || !getView()->isTouchPoint(touch)) return;
    if (MenuItemSpriteButton::isAnyAnswering()) return; // it would do so under the shop
    SoundManager::getAudio()->playSE(SOUND_SE::kDecideLarge);
    if (hasScreen_) ScreenRegister::open("ShopScene", ScreenChange::Push);
}

void GlobalHeader::touchCancelled(Touch* touch)
{
    if (touch == finger_) finger_ = nullptr;
}
