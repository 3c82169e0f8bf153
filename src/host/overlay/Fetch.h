#pragma once

#include "engine/files/image.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace host {

constexpr int kMostRedirects = 8;

struct PageRequest {
    std::string address;
    /// They may hold the login, so they go to this address alone: not to its pictures, nor where it
    /// redirects.
    std::vector<std::pair<std::string, std::string>> headers;
    std::string data;    ///< posted, when there is any
    bool isFile = false; ///< of a page: a picture, which is decoded, too, or a style sheet
};

struct Fetched {
    std::string body;
    std::string redirect; ///< the whole address that the server sends the browser to
    std::string problem;  ///< empty when there is a body or a redirect
    engine::Image picture;
};

/// Asks on a thread of its own, and answers on the frame thread in a later frame. `answer` travels between
/// threads, so it may hold no `Ref` or `Weak`.
void fetch(PageRequest request, std::function<void(const Fetched&)> answer);
bool isFetching();

/// The whole address that a link in the page at `base` means. One with a scheme of its own stays as it is.
std::string resolveLink(const std::string& base, const std::string& link);

} // namespace host
