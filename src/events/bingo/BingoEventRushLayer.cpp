#include "events/bingo/BingoEventRushLayer.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/bar/CountBadge.h"

using namespace engine;

namespace {

constexpr float kSecondsEach = 0.1f;
constexpr int kFocused = 15; ///< the frame in which the focus stays
constexpr Point kButton = View::kCentre - Point{0, 148};
constexpr Size kButtonSize{160, 45};

} // namespace

BingoEventRushLayer::BingoEventRushLayer() : ModalLayer({}) {}

Ref<BingoEventRushLayer> BingoEventRushLayer::open(Node* screen, int z,
                                                   const std::vector<stBreakBlock>& blocks,
                                                   BingoRushObserver& observer)
{
    const auto rush = make<BingoEventRushLayer>();
    rush->takeInput(screen);
    screen->addChild(rush, z);
    rush->startRush(blocks, observer);
    return rush;
}

void BingoEventRushLayer::startRush(const std::vector<stBreakBlock>& blocks, BingoRushObserver& observer)
{
    pending_.assign(blocks.begin(), blocks.end());
    observer_ = &observer;
    setTouchMode(TouchMode::Single);
    setTouchable(true);

    const Ref<GXSSPlayerKemo> focus = GXSSPlayerKemo::create("system_bingo_focus_anime.ssd", 1);
    focus->setPosition(View::kCentre);
    addChild(focus, 0, kFocusTag);
    every<&BingoEventRushLayer::observeStartAnimation>(0);
    const Ref<GXSSPlayerKemo> button = GXSSPlayerKemo::create("system_bingo_rushbutton_anime.ssd", 0);
    button->setPosition(kButton);
    addChild(button, 2, kButtonTag);
    showBudge();
}

void BingoEventRushLayer::observeStartAnimation()
{
    GXSSPlayerKemo* focus = child<GXSSPlayerKemo>(kFocusTag);
    if (focus && focus->getFrameNo() < kFocused) return;
    if (focus) {
        focus->setFrameNo(kFocused);
        focus->pause();
    }
    stop<&BingoEventRushLayer::observeStartAnimation>();
}

// --- The finger

bool BingoEventRushLayer::touchBegan(Touch*)
{
    isHeld_ = false;
    every<&BingoEventRushLayer::touchUpdateForRushMode>(kSecondsEach);
    return true;
}

void BingoEventRushLayer::touchUpdateForRushMode()
{
    isHeld_ = true;
    reserveBreak();
}

void BingoEventRushLayer::touchEnded(Touch* touch)
{
    touchCancelled(touch);
    if (!isHeld_) reserveBreak();
}

void BingoEventRushLayer::touchCancelled(Touch*)
{
    stop<&BingoEventRushLayer::touchUpdateForRushMode>();
}

// --- The blocks

void BingoEventRushLayer::reserveBreak()
{
    if (pending_.empty()) return;
    reserved_.push_back(pending_.front());
    pending_.pop_front();
    if (observer_->canBreakNextBlock())
        breakBlock();
    else if (!isTiming<&BingoEventRushLayer::reserveUpdate>())
        every<&BingoEventRushLayer::reserveUpdate>(0);
}

void BingoEventRushLayer::reserveUpdate()
{
    if (!reserved_.empty() && observer_->canBreakNextBlock()) breakBlock();
    if (reserved_.empty()) stop<&BingoEventRushLayer::reserveUpdate>();
}

void BingoEventRushLayer::breakBlock()
{
    const stBreakBlock block = reserved_.front();
    reserved_.pop_front();
    observer_->bingoRushBrokeCallback(block, this);
    showBudge();
}

void BingoEventRushLayer::showBudge()
{
    removeChild(kBadgeTag);
    const int left = getRemainBreakCount();
    if (left == 0) return;
    const Ref<CountBadge> badge = CountBadge::create(left);
    badge->setPosition(kButton + Point{kButtonSize.width / 2 - 4, kButtonSize.height / 2 - 7});
    addChild(badge, 3, kBadgeTag);
}

// --- The last blow

void BingoEventRushLayer::addCharacterAnimation(const Ref<GXSSPlayerKemo>& animation)
{
    addChild(animation, 5);
}

void BingoEventRushLayer::closeFocus()
{
    removeChild(kFocusTag);
}
