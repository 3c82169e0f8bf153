#include "host/overlay/Fetch.h"

#include "engine/director/director.h"
#include "server/http/HttpServer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <string_view>
#include <thread>

using host::Fetched;

namespace {

constexpr char kOwnKind[] = "a picture as only the game has them";

std::string dot()
{
    const engine::Bytes file = engine::Image(1, 1, {255, 255, 255, 255}).png();
    return {file.begin(), file.end()};
}

server::HttpResponse serve(const server::HttpRequest& request)
{
    if (request.path == "/dot.png") return {.body = dot()};
    if (request.path == "/dot.own") return {.body = kOwnKind};
    if (request.path == "/small.css") return {.body = "x", .headers = {{"content-type", "text/css"}}};
    if (request.path == "/moved") return {.status = 302, .headers = {{"location", "/new"}}};
    if (request.path == "/moved.png") return {.status = 301, .headers = {{"Location", "/dot.png"}}};
    if (request.path == "/circle.png") return {.status = 302, .headers = {{"Location", "/circle.png"}}};
    const size_t length = request.path == "/long.css" ? 5'000'000 : 10;
    const char* type = request.path.ends_with(".css") ? "text/css" : "text/html";
    return {.body = std::string(length, 'x'), .headers = {{"Content-Type", type}}};
}

Fetched answerTo(const host::PageRequest& request)
{
    std::optional<Fetched> answer;
    host::fetch(request, [&](const Fetched& fetched) { answer = fetched; });
    while (!answer) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        engine::Director::get().step();
    }
    return *answer;
}

Fetched fileAt(const std::string& address)
{
    return answerTo({.address = address, .isFile = true});
}

} // namespace

/// The size of a picture can tell the page's server something. So nothing that knows more than the page may
/// decode it.
TEST(Fetch, LeavesTheGamesOwnKindsOfPicturesOutOfPages)
{
    engine::Image::addDecoder([](const engine::Bytes& file) {
        const bool isOwn = std::ranges::equal(file, std::string_view(kOwnKind));
        return isOwn ? engine::Image(1, 1, {255, 255, 255, 255}) : engine::Image();
    });
    const server::HttpServer site(serve);
    EXPECT_FALSE(fileAt(site.url() + "/dot.own").picture);
    EXPECT_TRUE(fileAt(site.url() + "/dot.png").picture);
}

/// A page may name any address, and whoever has made it mustn't learn what lies there.
TEST(Fetch, GivesAPageOnlyPicturesAndSheetsOfSomeSize)
{
    const server::HttpServer site(serve);
    EXPECT_EQ(fileAt(site.url() + "/dot.png").picture.width(), 1);
    EXPECT_EQ(fileAt(site.url() + "/short.css").body, "xxxxxxxxxx");
    EXPECT_EQ(fileAt(site.url() + "/long.css").body, "");
    EXPECT_EQ(fileAt(site.url() + "/router").body, "");
}

/// Many servers and the proxies before them do.
TEST(Fetch, UnderstandsHeadersInSmallLetters)
{
    const server::HttpServer site(serve);
    EXPECT_EQ(fileAt(site.url() + "/small.css").body, "x");
    EXPECT_EQ(answerTo({.address = site.url() + "/moved"}).redirect, site.url() + "/new");
}

TEST(Fetch, FindsAPictureThatHasMoved)
{
    const server::HttpServer site(serve);
    EXPECT_EQ(fileAt(site.url() + "/moved.png").picture.width(), 1);
    EXPECT_FALSE(fileAt(site.url() + "/circle.png").picture);
}
