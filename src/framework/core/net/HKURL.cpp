#include "framework/core/net/HKURL.h"

#include <algorithm>
#include <charconv>
#include <strings.h>

namespace gorvanBase::Net {

namespace {

struct DefaultPort {
    const char* scheme;
    int port;
};
constexpr DefaultPort kDefaultPorts[] = {
    {"ftp", 20}, {"smtp", 25},   {"gopher", 70}, {"http", 80},
    {"ws", 80},  {"https", 443}, {"wss", 443},   {"mqtt", 1883},
};

int defaultPortOf(const std::string& scheme)
{
    for (const DefaultPort& entry : kDefaultPorts) {
        if (strcasecmp(entry.scheme, scheme.c_str()) == 0) return entry.port;
    }
    return -1;
}

} // namespace

std::optional<HKURL> HKURL::parse(std::string_view text)
{
    constexpr std::string_view kSeparator = "://";
    const size_t schemeEnd = text.find(kSeparator);
    if (schemeEnd == std::string_view::npos) return std::nullopt;

    HKURL url;
    url.scheme = text.substr(0, schemeEnd);
    url.port = defaultPortOf(url.scheme);
    text.remove_prefix(schemeEnd + kSeparator.size());

    const size_t hostEnd = std::min(text.find('/'), text.size());
    const std::string_view host = text.substr(0, hostEnd);
    url.path = hostEnd == text.size() ? "/" : text.substr(hostEnd);
    const size_t colon = host.find(':', host.starts_with('[') ? host.find(']') : 0); // behind "[::1]"
    url.host = host.substr(0, colon);
    if (colon != std::string_view::npos)
        std::from_chars(host.data() + colon + 1, host.data() + host.size(), url.port);
    return url;
}

} // namespace gorvanBase::Net
