#include "game/ui/web/WebPageScene.h"

#include "game/core/settings/GameData.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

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
