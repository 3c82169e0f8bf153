#include "framework/core/net/ModifiedRequest.h"

#include "server/http/HttpServer.h"

#include <gtest/gtest.h>

using namespace gorvanBase::Net;

namespace {

constexpr int64_t kNoon = 1768046400;
constexpr const char* kNoonText = "Sat, 10 Jan 2026 12:00:00 GMT";

} // namespace

TEST(ModifiedRequest, ReadsDates)
{
    EXPECT_EQ(getTimeModified(kNoonText), kNoon);
    for (const char* text : {"", "yesterday", "Sat, 10 Jan 2026", "Sat, 10 Jan 2026 12:00:00 GMT+9"})
        EXPECT_FALSE(getTimeModified(text)) << text;
}

TEST(ModifiedRequest, BringsOnlyWhatIsNewer)
{
    WebRequest::initializeTB();
    const server::HttpServer server([](const server::HttpRequest& request) {
        server::HttpResponse response{.body = "file"};
        if (request.path != "/ageless") response.headers["Last-Modified"] = kNoonText;
        const auto since = request.headers.find("If-Modified-Since");
        if (request.path == "/polite" && since != request.headers.end() && since->second == kNoonText)
            response = {.status = 304, .headers = response.headers};
        return response;
    });
    struct Case {
        const char* path;
        int64_t since;
        bool brings;
    };
    const Case kCases[] = {{"/polite", 0, true},
                           {"/polite", kNoon - 1, true},
                           {"/polite", kNoon, false},
                           {"/careless", kNoon, false},
                           {"/ageless", kNoon, true}};
    for (const Case& c : kCases) {
        WebRequest request(server.url() + c.path);
        const ModifiedAnswer answer = getIfModified(request, c.since);
        EXPECT_TRUE(answer.hasArrived) << c.path;
        EXPECT_EQ(answer.body.has_value(), c.brings) << c.path << c.since;
        EXPECT_EQ(answer.modified, c.path == std::string("/ageless") ? 0 : kNoon);
    }
    WebRequest lost("http://localhost:1/");
    EXPECT_FALSE(getIfModified(lost, 0).hasArrived);
}
