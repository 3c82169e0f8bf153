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

bool GlobalHeader::touchBegan(Touch* touch)
{
    if (touched_ != Part::None) return false;
    if (getView()->isTouchPoint(touch))
        touched_ = Part::Points;
    else if (getView()->isTouchNextLevel(touch))
        touched_ = Part::Level;
    else if (touch->fromTop().y < HeaderView::headerSize().height)
        touched_ = Part::Ground;
    return touched_ != Part::None;
}

void GlobalHeader::touchEnded(Touch* touch)
{
    const Part part = std::exchange(touched_, Part::None);
    if (part != Part::Points || !getView()->isTouchPoint(touch)) return;
    if (MenuItemSpriteButton::isAnyAnswering()) return; // it would do so under the shop
    SoundManager::getAudio()->playSE(SOUND_SE::kDecideLarge);
    if (hasScreen_) ScreenRegister::open("ShopScene", ScreenChange::Push);
}
