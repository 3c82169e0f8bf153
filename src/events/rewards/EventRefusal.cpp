/*
 * Pairs the codes of a refused reward with Japanese texts and hands them to the refusal, together
 * with a callback that opens "MyPageScene". The shorter calls all end in the one that takes texts.
 */
#include "events/rewards/EventRefusal.h"

#include "game/core/screen/ScreenRegister.h"

namespace {

constexpr int32_t kOver = 15001;

} // namespace

void EventRefusal::tell(engine::Node* screen, const Refusal& refusal)
{
    constexpr char kErrorMessageRewardContinue[] = "既に受け取り済みの報酬です。\n\n[code] %d";
    constexpr char kErrorMessageRewardTimePass[] = "受け取り期間が過ぎています。\n\n[code] %d";
    tell(screen, refusal,
         {{14000, kErrorMessageRewardContinue},
          {15000, kErrorMessageRewardContinue},
          {14001, kErrorMessageRewardTimePass},
          {kOver, kErrorMessageRewardTimePass}});
}

void EventRefusal::tell(engine::Node* screen, const Refusal& refusal, const Refusal::Texts& texts)
{
    refusal.tell(screen, texts, [] { ScreenRegister::open("MyPageScene", ScreenChange::Top); });
}

void EventRefusal::tellOver(engine::Node* screen)
{
    // A refusal made up here, whose code picks the text for a period that has passed.
    tell(screen, {.code = kOver});
}
