#include "framework/platform/GXWebViewDelegate.h"

#include "engine/director/view.h"
#include "framework/platform/CXMoviePlayer.h"

#include <gtest/gtest.h>

#include "tests/support/JavaShell.h"

using namespace gorvanBase;

namespace {

/// A screen with web pages, as the game has several.
class Screen : public GXWebViewDelegate<Screen>, public GXWebViewNativeCallDelegate<Screen> {
public:
    Screen()
    {
        now = this;
        attach();
        setNativeCall("nativecall", &Screen::call);
        setNativeCall("nativecall", &Screen::neverCalled);
    }

    bool call(const std::string& argument)
    {
        heard += "call " + argument + "\n";
        return false;
    }
    bool neverCalled(const std::string&) { return true; }

    static bool callbackForWebViewShouldStartLoadWithRequest(const std::string& url, int, int)
    {
        return now->executeNativeCall(url);
    }
    static void callbackForWebViewDidFinishLoad(int number)
    {
        now->heard += "loaded " + std::to_string(number) + "\n";
    }
    static void callbackForWebViewDidFailLoadWithError(const std::string& error)
    {
        now->heard += "failed " + error + "\n";
    }

    static inline Screen* now = nullptr;
    std::string heard;
};

} // namespace

TEST(WebView, PagesCallTheScreenAndCloseWithIt)
{
    JavaShell& shell = JavaShell::start();
    shell.takeRecord();
    engine::View::get().setWindow({640, 1136});
    {
        Screen screen;
        WebViewSettings settings;
        settings.number = 7;
        settings.isDesign = true;
        EXPECT_TRUE(
            screen.createWebView({0, 0, 320, 480}, "https://example.com/", {{"X-SESSION", "1"}}, settings));
        EXPECT_FALSE(screen.createWebView({0, 0, 320, 480}, "https://example.com/", {}, settings))
            << "7 is taken";
        EXPECT_EQ(shell.takeRecord(), "web 7: at 0 88, 640 x 960\nweb 7: https://example.com/\n");
        shell.runPosted();
        requestWebView("nativecall://Close/now", 7, {});
        shell.runPosted();
        shell.setAnswer("web", "no network");
        reloadWebView(7);
        shell.runPosted();
        shell.setAnswer("web", "");
        EXPECT_EQ(screen.heard, "loaded 7\ncall Close\nfailed no network\n");
        shell.takeRecord();
    }
    EXPECT_EQ(shell.takeRecord(), "web 7: removed\n");
}

TEST(WebView, LinksThatNobodyKnowsAreThePagesOwn)
{
    JavaShell::start();
    Screen screen;
    EXPECT_TRUE(screen.executeNativeCall("https://example.com/"));
    EXPECT_TRUE(screen.executeNativeCall(""));
    EXPECT_TRUE(screen.executeNativeCall("Nativecall://Close"));
    EXPECT_EQ(screen.heard, "");
}

TEST(WebView, LinksCallTheScreenWithAndWithoutSlashes)
{
    JavaShell::start();
    for (const char* link : {"nativecall://Close", "nativecall:Close", "nativecall://Close/now"}) {
        Screen screen;
        EXPECT_FALSE(screen.executeNativeCall(link)) << link;
        EXPECT_EQ(screen.heard, "call Close\n") << link;
    }
    Screen screen;
    EXPECT_FALSE(screen.executeNativeCall("nativecall://"));
    EXPECT_EQ(screen.heard, "call \n");
}

TEST(Movie, PlaysInTheDesignAreaAndTellsItsEnd)
{
    using namespace gorvanApp::movie;
    struct Listener : CXMoviePlayerEventListener {
        std::vector<int> heard;
        void statusChanged(MOVIE_STATUS status) override { heard.push_back(status); }
    } listener;
    JavaShell& shell = JavaShell::start();
    CXMoviePlayer& player = CXMoviePlayer::instance();
    player.setEventListener(&listener);
    EXPECT_EQ(player.play(), GX_FAILED);
    EXPECT_EQ(player.setUrl("https://example.com/a.mp4"), GX_FAILED);

    EXPECT_TRUE(player.initialize());
    EXPECT_EQ(player.setUrl("https://example.com/a.mp4"), GX_OK);
    EXPECT_EQ(player.play(), GX_OK);
    EXPECT_TRUE(player.isPlaying());
    EXPECT_EQ(player.pause(), GX_OK);
    shell.runPosted();
    EXPECT_TRUE(player.isPaused());
    player.play();
    shell.runPosted();
    EXPECT_FALSE(player.isPlaying());
    EXPECT_EQ(listener.heard, (std::vector<int>{kMovieStarted, kMovieFinished}));
    player.setEventListener(nullptr);

    engine::View::get().setWindow({801, 960}); // wider than the design area
    EXPECT_EQ(convertAndroidViewRect({0, 0, 320, 480}), engine::Rect(80.5f, 0, 640, 960));
}
