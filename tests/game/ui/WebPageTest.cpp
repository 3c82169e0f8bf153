#include "game/ui/web/WebPageScene.h"

#include "engine/director/director.h"
#include "game/core/settings/GameData.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

namespace {

/// Opens its page only when the server has answered.
struct LateScreen : WebPageScene<LateScreen> {
    void answered() { openPage({}, "https://example.com/"); }
    void didLoad() override { hasHeard = true; }
    bool hasHeard = false;
};

} // namespace

TEST(WebPage, TheLoginTravelsToTheGameServerAlone)
{
    const PlayerFiles files;
    const GameData& game = GameData::getInstance();
    EXPECT_TRUE(pageHeaders(game.toAppUrl("/regulations?tab")).contains("X-SESSION"));
    for (const std::string& page :
         {std::string("https://legal.example.com/terms?tab"), game.toAppUrl("").replace(0, 5, "http"),
          GameData::toNoticeUrl("/legal")}) {
        EXPECT_FALSE(pageHeaders(page).contains("X-SESSION")) << page;
        EXPECT_TRUE(pageHeaders(page).contains("USER-AGENT")) << page;
    }
}

TEST(WebPage, HearsNothingOfTheLastScreensPage)
{
    const PlayerFiles files;
    const engine::Ref<LateScreen> screen = LateScreen::create();
    const auto tell = [] {
        LateScreen::callbackForWebViewDidFinishLoad(1);
        engine::Director::get().step();
    };
    tell();
    EXPECT_FALSE(screen->hasHeard);
    screen->answered();
    tell();
    EXPECT_TRUE(screen->hasHeard);
}
