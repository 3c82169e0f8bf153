#include "quest/stages/QuestEventFrogLotteryLayer.h"

#include "framework/animation/SSPlayLayer.h"

using namespace engine;

namespace {

constexpr int kZ = 1000;

void play(Node* screen, const char* animation, const Callback& ended)
{
    const Ref<SSPlayLayer> layer = SSPlayLayer::create(animation, 1);
    layer->setTarget(ended);
    layer->show(screen, kZ, kNoTag);
}

} // namespace

bool QuestEventFrogLotteryLayer::startLottery(int result, Node* screen, const Callback& ended)
{
    if (result != kNoLuck && result != kNewFrogs) return false;
    const char* outcome =
        result == kNewFrogs ? "fountain_event_redraw_0001_anime.ssd" : "fountain_event_redraw_0002_anime.ssd";
    play(screen, "fountain_event_redraw_0000_anime.ssd",
         bind(screen, [screen, outcome, ended] { play(screen, outcome, ended); }));
    return true;
}
