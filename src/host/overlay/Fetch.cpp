#include "host/overlay/Fetch.h"

#include "engine/director/director.h"
#include "engine/files/decoders.h"
#include "framework/core/net/WebRequest.h"

#include <atomic>
#include <curl/curl.h>
#include <memory>
#include <mutex>
#include <thread>

namespace host {

using gorvanBase::Net::WebRequest;

namespace {

constexpr auto kTimeOut = std::chrono::seconds(20);
constexpr size_t kLongestBody = 4 << 20; // ten times a large picture, and more than can be laid out

std::atomic<int> g_fetching = 0;

/// PNG or JPEG alone. The process that decodes the game's other kind knows the login, and whoever has taken
/// it over could tell a page's server: by a picture's size, which decides what the page fetches next.
///
/// One at a time: each may be large while it's worked on, and some take longer than a frame.
engine::Image decode(const std::string& file)
{
    static std::mutex turn;
    const std::lock_guard lock(turn);
    const engine::Bytes bytes(file.begin(), file.end());
    engine::Image picture = engine::decodePng(bytes);
    return picture ? picture : engine::decodeJpeg(bytes);
}

/// What is neither picture nor style sheet is nothing. Without that rule a page could name whatever this
/// machine can reach, and read it.
Fetched takeFile(std::string body, const std::string& type)
{
    if (engine::Image picture = decode(body)) return {.picture = std::move(picture)};
    if (!type.starts_with("text/css")) return {.problem = "of another kind"};
    return {.body = std::move(body)};
}

/// Whoever shows a page follows its redirects, since the game may forbid the new address. For a file that is
/// done here.
Fetched transfer(const PageRequest& page, int redirects = 0)
{
    WebRequest request(page.address, page.data.empty() ? WebRequest::kGet : WebRequest::kPost);
    for (const auto& [name, value] : page.headers)
        request.setRequestHeader(name, value);
    request.setRequestBody(page.data);
    request.setTimeout(kTimeOut);
    request.setLongestBody(kLongestBody);
    // The stand-in server has an authority of its own; the rest of the world has the system's.
    if (const auto url = request.getRequestUri(); url && url->isLoopback())
        request.setSSLCertificate("cacert.pem");

    std::optional<std::string> body = request.getResponse();
    if (!body) return {.problem = "no connection"};
    const int status = request.getResponseCode();
    const std::string location = request.getResponseHeader("Location");
    if (status / 100 == 3 && !location.empty()) {
        const std::string there = resolveLink(page.address, location);
        if (!page.isFile) return {.redirect = there};
        if (redirects < kMostRedirects) return transfer({.address = there, .isFile = true}, redirects + 1);
    }
    if (status / 100 != 2) return {.problem = "status " + std::to_string(status)};
    if (page.isFile) return takeFile(std::move(*body), request.getResponseHeader("Content-Type"));
    return {.body = std::move(*body)};
}

} // namespace

void fetch(PageRequest request, std::function<void(const Fetched&)> answer)
{
    ++g_fetching;
    std::thread([request = std::move(request), answer = std::move(answer)] {
        engine::Director::get().post([answer, fetched = transfer(request)] {
            answer(fetched);
            --g_fetching;
        });
    }).detach();
}

bool isFetching()
{
    return g_fetching > 0;
}

std::string resolveLink(const std::string& base, const std::string& link)
{
    const size_t mark = link.find_first_of(":/?#");
    if (mark != std::string::npos && link[mark] == ':') return link;

    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    char* whole = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, base.c_str(), 0) ||
        curl_url_set(url.get(), CURLUPART_URL, link.c_str(), 0) ||
        curl_url_get(url.get(), CURLUPART_URL, &whole, 0))
        return link;
    return std::unique_ptr<char, decltype(&curl_free)>(whole, curl_free).get();
}

} // namespace host
