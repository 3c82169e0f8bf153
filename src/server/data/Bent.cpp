#include "server/data/Bent.h"

#include <cstdint>
#include <limits>
#include <vector>

namespace server {

namespace {

Json anyValue(std::mt19937& random)
{
    std::string longText;
    while (longText.size() < 10'000)
        longText += "ながい";
    const Json values[] = {
        nullptr,
        false,
        true,
        0,
        -1,
        99'999'999,
        std::numeric_limits<int32_t>::max(),
        std::numeric_limits<int64_t>::max(),
        std::numeric_limits<int64_t>::min(),
        0.5,
        -1e300,
        "",
        "7",
        "%s%n%d",
        "2026-13-45 99:99:99",
        longText,
        Array{},
        Array{nullptr, -1, "what?", Object{}},
        Object{},
        Object{{"id", -1}},
    };
    return values[random() % std::size(values)];
}

void listValues(Json& json, std::vector<Json*>& all)
{
    all.push_back(&json);
    if (json.isObject())
        for (auto& [key, value] : json.object())
            listValues(value, all);
    if (json.isArray())
        for (Json& element : json.array())
            listValues(element, all);
}

/// Takes one value out of an object or array that has any.
bool removeOne(Json& json, std::mt19937& random)
{
    const auto removeFrom = [&](auto& values) {
        if (values.empty()) return false;
        values.erase(std::next(values.begin(), static_cast<ptrdiff_t>(random() % values.size())));
        return true;
    };
    return json.isObject() ? removeFrom(json.object()) : json.isArray() && removeFrom(json.array());
}

} // namespace

void bend(Json& answer, std::mt19937& random)
{
    std::vector<Json*> values;
    listValues(answer, values);
    Json& one = *values[random() % values.size()];
    const bool removes = random() % 2;
    if (!removes || !removeOne(one, random)) one = anyValue(random);
}

} // namespace server
