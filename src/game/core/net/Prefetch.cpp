#include "game/core/net/Prefetch.h"

#include "engine/base/immortal.h"
#include "game/core/net/Refusal.h"

#include <map>

namespace {

std::multimap<std::string_view, Prefetch::Keeper>& keepers()
{
    static auto& all = engine::immortal<std::multimap<std::string_view, Prefetch::Keeper>>();
    return all;
}

} // namespace

Prefetch::Prefetch(std::string_view path, Keeper keeper)
{
    keepers().emplace(path, std::move(keeper));
}

void Prefetch::keep(std::string_view path, JSON::Value answer)
{
    if (!answer || Refusal::in(answer)) return;
    const auto [begin, end] = keepers().equal_range(path.substr(0, path.find('?')));
    for (auto keeper = begin; keeper != end; ++keeper)
        keeper->second(answer);
}
