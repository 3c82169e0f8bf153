#pragma once

#include <chrono>
#include <cstddef>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace server {

/// Compares names of headers, whose letters may be large or small.
struct HeaderOrder {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};
using Headers = std::map<std::string, std::string, HeaderOrder>;

bool isSameHeader(std::string_view a, std::string_view b);

struct HttpRequest {
    std::string method;
    std::string path;  ///< without the query
    std::string query; ///< what follows "?"
    Headers headers;
    std::string body;

    /// Empty when there is none.
    std::string_view header(std::string_view name) const;
};

/// A bad line, for trying out how the game bears it.
struct BadLine {
    std::chrono::milliseconds delay{0}; ///< before the answer begins
    std::chrono::milliseconds pause{0}; ///< after each kibibyte of the body
    std::optional<size_t> cutAfter;     ///< the connection breaks after so many bytes of the body
    bool refuse = false;                ///< it breaks before any answer
};

struct HttpResponse {
    int status = 200;
    std::string body;
    Headers headers = {{"Content-Type", "application/json"}};
    bool compress = false; ///< with gzip, when the client understands it
    BadLine line;
};

/// Reads everything before the body; nothing when it isn't a request.
std::optional<HttpRequest> parseHead(std::string_view head);

/// The status line and headers, with the blank line that ends them.
std::string formatHead(const HttpResponse& response);

std::string gzip(std::string_view bytes);

} // namespace server
