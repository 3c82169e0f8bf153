#include "server/api/Route.h"

#include "framework/core/log/Log.h"

#include <algorithm>
#include <charconv>

namespace server {

namespace {

std::vector<Route>& known()
{
    static std::vector<Route> routes;
    return routes;
}

/// How many signs at the head of the path one sign of a pattern stands for; 0 when they don't fit it.
size_t matchSign(char sign, std::string_view path, PathValues& values)
{
    if (sign == '#') {
        const auto [end, error] =
            std::from_chars(path.data(), path.data() + path.size(), values.numbers.emplace_back());
        return error == std::errc() && path.front() != '-' ? static_cast<size_t>(end - path.data()) : 0;
    }
    if (sign == '$') {
        const std::string_view text = path.substr(0, path.find('/'));
        values.texts.push_back(unescape(text));
        return text.size();
    }
    return sign == path.front() ? 1 : 0;
}

} // namespace

Routes::Routes(std::initializer_list<Route> routes)
{
    const auto isSame = [](const Route& one, const Route& other) {
        return std::string_view(one.method) == other.method && std::string_view(one.path) == other.path;
    };
    for (const Route& route : routes) {
        if (std::ranges::any_of(known(), [&](const Route& other) { return isSame(route, other); }))
            GX_independence_log(kLogError, "Server", "two routes answer %s %s", route.method, route.path);
        known().push_back(route);
    }
}

const std::vector<Route>& Routes::all()
{
    return known();
}

std::optional<PathValues> match(std::string_view pattern, std::string_view path)
{
    PathValues values;
    if (path.size() > 1 && path.ends_with('/')) path.remove_suffix(1);
    for (const char sign : pattern) {
        const size_t length = path.empty() ? 0 : matchSign(sign, path, values);
        if (length == 0) return std::nullopt;
        path.remove_prefix(length);
    }
    if (!path.empty()) return std::nullopt;
    return values;
}

} // namespace server
