#include "quest/stages/MapTalk.h"

#include "framework/core/util/Random.h"

#include <algorithm>

using Notice = MapInfo::Notice;

namespace {

constexpr int64_t kBoard = 1; // among the speakers

int weightOf(const Notice& notice)
{
    return static_cast<int>(std::clamp<int64_t>(notice.weight, 0, 1'000'000));
}

int64_t weightOf(const std::vector<Notice>& notices)
{
    int64_t sum = 0;
    for (const Notice& notice : notices)
        sum += weightOf(notice);
    return sum;
}

std::optional<Notice> drawFrom(const std::vector<Notice>& notices)
{
    int64_t left = gorvanBase::Random::next() % (weightOf(notices) + 1);
    for (const Notice& notice : notices) {
        left -= weightOf(notice);
        if (left <= 0) return notice;
    }
    return std::nullopt;
}

} // namespace

MapTalk::MapTalk(const std::vector<Notice>& notices)
{
    for (const Notice& notice : notices) {
        if (notice.speakerId == kBoard)
            information_ = notice.body;
        else
            lines_.push_back(notice);
    }
    current_ = drawFrom(lines_);
    std::erase_if(lines_, [&](const Notice& line) { return line.speakerId != current_->speakerId; });
}

void MapTalk::speakAgain()
{
    std::vector<Notice> others = lines_;
    std::erase_if(others, [&](const Notice& line) { return line.id == current_->id; });
    if (weightOf(others) > 0) current_ = drawFrom(others);
}
