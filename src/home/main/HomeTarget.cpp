#include "home/main/HomeTarget.h"

#include "framework/platform/SystemDispatchers.h"
#include "game/core/screen/ScreenRegister.h"
#include "quest/map/MapPlace.h"

#include <algorithm>

namespace {

constexpr int32_t kAccountPage = 12;
constexpr int32_t kAddressPage = 13;

struct Page {
    int32_t number;
    HomeTarget target;
};
constexpr Page kPages[] = {
    {2, {"GashaIndexScene"}},
    {3, {"StageListScene", 10}},
    {4, {"StageListScene", 1}},
    {5, {"StageListScene", 2}},
    {6, {"StageListScene", 3}},
    {7, {"StageListScene", 100}},
    {8, {"ShopScene"}},
    {9, {"RingExchangeScene"}},
    {kAccountPage, {"AccountCreateScene"}},
    {14, {"StageClearCountScene"}},
    {15, {"PointEventScene"}},
    {16, {"StageListScene", 200}},
    {17, {"StageListScene", 4}},
    {18, {"VoteEventScene"}},
    {19, {"DefeatEventScene"}},
    {20, {"RankingEventScene"}},
    {21, {"StageListScene", 5}},
};

} // namespace

std::optional<HomeTarget> HomeTarget::ofPage(int32_t page)
{
    const auto* found = std::ranges::find(kPages, page, &Page::number);
    return found == std::end(kPages) ? std::nullopt : std::optional(found->target);
}

void HomeTarget::open(int32_t page, const std::string& url)
{
    if (page == kAddressPage) return gorvanBase::execUrlScheme(url);
    const auto target = ofPage(page);
    if (!target) return;
    if (target->part != 0) MapPlace::goToPart(target->part);
    // The player comes back from an account; the others are places of their own.
    ScreenRegister::open(target->screen, page == kAccountPage ? ScreenChange::Push : ScreenChange::Top);
}
