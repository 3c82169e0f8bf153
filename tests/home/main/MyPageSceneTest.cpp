#include "home/main/MyPageScene.h"

#include "engine/input/back_key.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "game/core/handover/HomeState.h"
#include "game/core/resources/ResourceListDownloader.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/game/core/ContentHost.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

constexpr const char* kWelcome = "※報酬はメッセージBOXに送られます。";

class Arrival : public Requests {
protected:
    Arrival()
    {
        gorvanBase::util::GlobalNtyPool::initalize(GorvanKeyKemo::getResourceKey().get());
        host_.add("bgm", "a.nty");
        host_.publish();
        for (const char* path : {"/decks", "/tips", "/user_cards/"})
            host_.game.instead[path] = {.body = "{}"};
        bool isListed = false;
        Resource::ResourceListDownloader::getInstance()->startListDownload(
            [&](bool good, bool) { isListed = good; });
        EXPECT_TRUE(until([&] { return isListed; }));
        HomeState::sUserLogin = false;
    }
    ~Arrival() override { gorvanBase::util::GlobalNtyPool::terminate(); }

    /// What the player reads there.
    std::string comeHome(const std::string& answer)
    {
        host_.game.instead["/users/home"] = {.body = answer};
        ScreenRegister::open("MyPageScene");
        for (const bool isAsking : {true, false})
            EXPECT_TRUE(until([isAsking] { return (HttpConnectorTable::count() > 0) == isAsking; }));
        return textsIn(MyPageScene::thisInstance());
    }

private:
    PlayerFiles files_;
    ContentHost host_;
};

} // namespace

TEST_F(Arrival, WelcomesAPlayerBackOnceThoughEveryAnswerTellsOfTheGift)
{
    const std::string answer =
        R"({"current_come_back_campaign_reward": {"content_id": 1, "content_type": "GiftItem::Money"}})";
    EXPECT_THAT(comeHome(answer), HasSubstr(kWelcome));
    EXPECT_THAT(comeHome(answer), Not(HasSubstr(kWelcome)));
}

TEST_F(Arrival, PointsToItsTopicsAlsoAfterTheFriendsReportButNotInALesson)
{
    constexpr const char* kNothingNew = "変化がありませんでした";
    constexpr const char* kTopic = "ふんすいに カエル！";
    constexpr const char* kTopics = R"({"event_buttons": [
        {"title": "ふんすいに カエル！", "condition_blend": "or",
         "conditions": [{"type": "time", "end_at": "2099/01/01 00:00:00"}]}]})";
    const MemoryAssets file{{{"home_topic_ui.json", kTopics}}};
    const auto texts = [] { return textsIn(MyPageScene::thisInstance()); };

    EXPECT_THAT(comeHome(R"({"support_bonus": {"fellows": [{}]}})"), HasSubstr(kNothingNew));
    EXPECT_TRUE(until([&] {
        if (texts().find(kNothingNew) == std::string::npos) return true;
        engine::pressBackKey();
        return false;
    }));
    EXPECT_THAT(texts(), HasSubstr(kTopic));

    Lessons::Home::sCurrentTutorialStep = Lessons::Home::kStage;
    EXPECT_THAT(comeHome("{}"), Not(HasSubstr(kTopic)));
}
