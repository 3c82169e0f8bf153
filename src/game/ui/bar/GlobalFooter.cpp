#include "game/ui/bar/GlobalFooter.h"

#include "framework/core/time/Clock.h"
#include "framework/ui/GXInteractionControl.h"
#include "game/core/app/AppStep.h"
#include "game/core/config/DateLineData.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/dialog/KemoDialog.h"

using namespace engine;

namespace {

constexpr const char* kNewDay = "日付が変わりました。";
constexpr float kSecondsBetweenLooks = 0.5f;

const char* screenOf(FooterView::kTag tab, bool isLesson)
{
    switch (tab) {
    case FooterView::kHome: return "MyPageScene";
    case FooterView::kUnits: return isLesson ? "UnitTutorialScene" : "UnitMenuScene";
    case FooterView::kQuests: return "StageListScene";
    case FooterView::kGasha: return "GashaIndexScene";
    case FooterView::kMenu: return "MenuScene";
    case FooterView::kNone: break;
    }
    return nullptr;
}

} // namespace

bool GlobalFooter::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(BarPriority::kHeaderAndFooter);
    setTouchable(true);
    const char* own = screenOf(tab_, false);
    const bool isShown = screen_ && own && ScreenRegister::nameOf(*screen_) == own;
    addChild(FooterView::create(tab_, isShown ? tab_ : FooterView::kNone), 0, kViewTag);
    if (screen_) {
        every<&GlobalFooter::executeDateLineSurveillance>(kSecondsBetweenLooks);
        every<&GlobalFooter::executeReloadSurveillance>(kSecondsBetweenLooks);
    }
    return Layer::init();
}

// Touches
// ----------------------------------------------------------------------------------------------------

/// It takes every finger on its strip, since lists go on behind it, but none on the part of the marked tab
/// that rises above.
bool GlobalFooter::touchBegan(Touch* touch)
{
    if (toLocal(touch->location()).y >= FooterView::footerSize().height) return false;
    if (!finger_) finger_ = touch;
    touchMoved(touch);
    return true;
}

void GlobalFooter::touchMoved(Touch* touch)
{
    if (touch == finger_) getView()->buttonTouchCheck(touch);
}

void GlobalFooter::touchEnded(Touch* touch)
{
    if (touch != finger_) return;
    const FooterView::kTag tab = getView()->buttonTouchCheck(touch);
    letGo();
    const char* screen = screenOf(tab, getView()->getForceTouch() == tab);
    if (!screen_ || !screen) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecideLarge);
    ScreenRegister::open(screen, ScreenChange::Top);
}

void GlobalFooter::touchCancelled(Touch* touch)
{
    if (touch == finger_) letGo();
}

void GlobalFooter::letGo()
{
    finger_ = nullptr;
    getView()->letGo();
}

// The time
// ---------------------------------------------------------------------------------------------------

void GlobalFooter::executeDateLineSurveillance()
{
    if (DateLineData::sharedData().isDayOver()) startAnew(kNewDay);
}

void GlobalFooter::executeReloadSurveillance()
{
    const DateLineData& day = DateLineData::sharedData();
    const int64_t reload = day.getForceReturnTime();
    if (day.getInitializeTime() < reload && reload < gorvanBase::Clock::seconds())
        startAnew(day.getForceReturnMessage());
}

void GlobalFooter::stopSurveillance()
{
    stop<&GlobalFooter::executeReloadSurveillance>();
    stop<&GlobalFooter::executeDateLineSurveillance>();
}

void GlobalFooter::startAnew(const std::string& message)
{
    startsAnew_ = true;
    stopSurveillance();
    setTouchable(false);
    showDialogSurveillance(message);
}

void GlobalFooter::showDialogSurveillance(const std::string& message)
{
    if (!screen_) return;
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(message);
    dialog->mSetTarget(&GlobalFooter::gotoStartScene);
    dialog->mShowDialog(screen_);
}

void GlobalFooter::gotoStartScene()
{
    // What still waits for an answer would hold up the title's first request.
    HttpConnectorTable::clearConnectorAll();
    AppStep::runAll(AppMoment::StartOver);
    ScreenRegister::open("StartScene", ScreenChange::Top);
}
