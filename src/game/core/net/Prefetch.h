#pragma once

#include "game/core/json/JSON.h"

#include <functional>
#include <string_view>

/// What the title and the download screen ask the server for ahead of time, so that other screens have it
/// when they open. Who keeps an answer registers for it, beside the code that keeps it:
///
///     static const Prefetch tips("/tips", [](JSON::Value answer) {
///         TipsData::sharedData().setHttpResponse(answer);
///     });
class Prefetch {
public:
    using Keeper = std::function<void(JSON::Value answer)>;

    Prefetch(std::string_view path, Keeper keeper);

    /// Hands the answer over. The path may have a query, which doesn't count. Without a keeper it is dropped,
    /// as are a refusal and an empty answer: the screens then ask by themselves.
    static void keep(std::string_view path, JSON::Value answer);
};
