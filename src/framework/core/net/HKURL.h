#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Net {

/// The parts of a URL.
struct HKURL {
    std::string scheme;
    std::string host;
    std::string path; ///< with the query; "/" when there is none
    int port = -1;    ///< the scheme's own when the URL names none; -1 for an unknown scheme

    /// It names this very machine.
    bool isLoopback() const { return host == "localhost" || host == "127.0.0.1" || host == "[::1]"; }

    /// Nothing for a text without "://".
    static std::optional<HKURL> parse(std::string_view text);
};

} // namespace gorvanBase::Net
