#include "server/api/Call.h"

#include <charconv>

namespace server {

Answer badRequest()
{
    return {400, {}};
}

Answer notFound()
{
    return {404, {}};
}

Answer refuse(const char* message)
{
    return {422, Object{{"message", message}}};
}

int64_t Call::option(std::string_view name) const
{
    std::string_view rest = request.query;
    while (!rest.empty()) {
        const std::string_view pair = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
        if (!pair.starts_with(name) || pair.substr(name.size(), 1) != "=") continue;
        int64_t value = 0;
        std::from_chars(pair.data() + name.size() + 1, pair.data() + pair.size(), value);
        return value;
    }
    return 0;
}

} // namespace server
