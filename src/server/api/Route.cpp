#include "server/api/Route.h"

#include <charconv>

namespace server {

std::optional<std::vector<int64_t>> match(std::string_view pattern, std::string_view path)
{
    std::vector<int64_t> numbers;
    if (path.size() > 1 && path.ends_with('/')) path.remove_suffix(1);
    while (!pattern.empty() && !path.empty()) {
        size_t length = 1;
        if (pattern.front() == '#') {
            int64_t& number = numbers.emplace_back();
            const auto [end, error] = std::from_chars(path.data(), path.data() + path.size(), number);
            if (error != std::errc()) return std::nullopt;
            length = static_cast<size_t>(end - path.data());
        } else if (pattern.front() != path.front()) {
            return std::nullopt;
        }
        pattern.remove_prefix(1);
        path.remove_prefix(length);
    }
    if (!pattern.empty() || !path.empty()) return std::nullopt;
    return numbers;
}

} // namespace server
