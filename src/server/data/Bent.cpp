#include "server/data/Bent.h"

#include <cstdint>
#include <limits>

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

} // namespace

void bend(Json& answer, std::mt19937& random)
{
    const bool goesDeeper = random() % 4 > 0;
    const bool removes = random() % 8 == 0;
    if (goesDeeper && answer.isObject() && !answer.object().empty()) {
        const auto member =
            std::next(answer.object().begin(), static_cast<ptrdiff_t>(random() % answer.object().size()));
        removes ? void(answer.object().erase(member)) : bend(member->second, random);
    } else if (goesDeeper && answer.isArray() && !answer.array().empty()) {
        const auto element =
            std::next(answer.array().begin(), static_cast<ptrdiff_t>(random() % answer.array().size()));
        removes ? void(answer.array().erase(element)) : bend(*element, random);
    } else {
        answer = anyValue(random);
    }
}

} // namespace server
