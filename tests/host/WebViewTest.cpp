/*
 * Loads a page from a local server into the host's overlay and checks that its pictures arrive.
 * Album serves the page and its hundred pictures and counts the requests that overlap. The tests
 * place a view, load the page and step the Director themselves, since nothing else moves the
 * frames on. framesUntilAllHasCome keeps stepping until the fetching has ended. Each test removes
 * its page at the end, so that the next can use number 1 again.
 */
#include "engine/director/director.h"
#include "engine/ui/scroll_view.h"
#include "host/overlay/HtmlPage.h"
#include "host/overlay/Overlay.h"
#include "server/http/HttpServer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <mutex>
#include <set>
#include <thread>

using namespace std::chrono_literals;

namespace {

/// A page of a hundred pictures. It notes how many of them are fetched at once.
class Album {
public:
    std::string url() const { return site_.url(); }
    int mostAtOnce() const { return mostAtOnce_; }

private:
    server::HttpResponse answer(const server::HttpRequest& request)
    {
        if (request.path == "/") {
            std::string page;
            for (int i = 0; i < 100; ++i)
                page += "<img src=/" + std::to_string(i) + ">";
            return {.body = page};
        }
        count(1);
        // Holds the request open between the two counts. Without the pause, requests might end too
        // soon to overlap, and the highest count would say little.
        std::this_thread::sleep_for(5ms); // others may come
        count(-1);
        const engine::Bytes dot = engine::Image(1, 1, {255, 255, 255, 255}).png();
        return {.body = {dot.begin(), dot.end()}};
    }

    // Called with 1 and -1 around a picture's answer. The lock is there because answers may run on
    // several threads at once.
    void count(int change)
    {
        const std::lock_guard lock(mutex_);
        atOnce_ += change;
        mostAtOnce_ = std::max(mostAtOnce_, atOnce_);
    }

    std::mutex mutex_;
    int atOnce_ = 0, mostAtOnce_ = 0;
    // Declared last, so the mutex and the counters exist before a request can come, and the server
    // is destroyed before them.
    server::HttpServer site_{[this](const server::HttpRequest& request) { return answer(request); }};
};

void framesUntilAllHasCome(const std::function<void()>& afterEach = [] {})
{
    // Ends after three frames in a row with nothing being fetched. One busy frame sets the count
    // back to 0, as a finished fetch may lead to others.
    for (int idleFrames = 0; idleFrames < 3; idleFrames = host::isFetching() ? 0 : idleFrames + 1) {
        std::this_thread::sleep_for(1ms);
        engine::Director::get().step();
        afterEach();
    }
}

} // namespace

/// Each may be huge, so that all at once would take all memory. Laying out a long page for each of them would
/// take more time than a page has.
TEST(WebView, ShowsManyPicturesAFewAtATimeWithFewLayouts)
{
    constexpr int kFramesBetweenLayouts = 10; // at the least
    Album album;
    host::Overlay::placePage(1, {0, 0, 320, 480});
    host::Overlay::loadPage(1, {.address = album.url()});
    const auto* view = engine::Director::get().overlay().child<engine::ScrollView>(1);
    int frames = 0;
    std::set<uint64_t> layouts;
    framesUntilAllHasCome([&] {
        // The container is asked for anew after each frame, because a new layout puts another one
        // in its place, with another id.
        if (view->container()) layouts.insert(view->container()->id());
        ++frames;
    });
    const auto* page = engine::as<host::HtmlPage>(view->container());
    ASSERT_TRUE(page);
    EXPECT_EQ(page->missing(), std::vector<std::string>());
    EXPECT_LE(album.mostAtOnce(), 6);
    // After 45 frames, for example, 2 + 45 / 10 allows 6 layouts.
    EXPECT_LE(layouts.size(), 2 + frames / kFramesBetweenLayouts) << "beside the first and the last";
    host::Overlay::removePage(1);
}

TEST(WebView, ShowsAllPicturesAlsoAfterALinkThatLedNowhere)
{
    Album album;
    host::Overlay::placePage(1, {0, 0, 320, 480});
    host::Overlay::loadPage(1, {.address = album.url()});
    const auto* view = engine::Director::get().overlay().child<engine::ScrollView>(1);
    // Waits for the first layout, so that the failing load below meets a page that is already
    // shown.
    while (!engine::as<host::HtmlPage>(view->container())) {
        std::this_thread::sleep_for(1ms);
        engine::Director::get().step();
    }
    host::Overlay::loadPage(1, {.address = "http://127.0.0.1:1/"});
    framesUntilAllHasCome();
    const auto* page = engine::as<host::HtmlPage>(view->container());
    ASSERT_TRUE(page);
    EXPECT_EQ(page->missing(), std::vector<std::string>());
    host::Overlay::removePage(1);
}
