#include "framework/core/net/WebHeaderCollection.h"

#include <algorithm>
#include <cstdlib>

namespace gorvanBase::Net {

namespace {

/// A line that is longer is cut.
constexpr size_t kLongestLine = 8191;

bool isVisible(char c)
{
    return static_cast<unsigned char>(c) > ' ';
}

} // namespace

void WebHeaderCollection::set(std::string_view name, std::string_view value)
{
    values_.insert_or_assign(std::string(name), std::string(value));
}

std::string WebHeaderCollection::getString(std::string_view name, std::string_view otherwise) const
{
    const auto found = values_.find(name);
    return found == values_.end() ? std::string(otherwise) : found->second;
}

int64_t WebHeaderCollection::getInt64(std::string_view name, int64_t otherwise) const
{
    const auto found = values_.find(name);
    return found == values_.end() ? otherwise : std::strtoll(found->second.c_str(), nullptr, 10);
}

std::string WebHeaderCollection::getCombinedString() const
{
    std::string combined;
    for (const auto& [name, value] : values_)
        combined += (combined.empty() ? "" : "&") + name + "=" + value;
    return combined;
}

void WebHeaderCollection::storeCombinedHttpHeader(std::string_view line)
{
    line = line.substr(0, kLongestLine);
    const size_t colon = line.find(':');
    if (colon == std::string_view::npos) return;
    std::string_view value = line.substr(colon + 1);
    value.remove_prefix(static_cast<size_t>(std::ranges::find_if(value, isVisible) - value.begin()));
    while (!value.empty() && !isVisible(value.back()))
        value.remove_suffix(1);
    set(line.substr(0, colon), value);
}

} // namespace gorvanBase::Net
