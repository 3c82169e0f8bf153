#include "home/main/MyPagePopup.h"

#include "engine/input/back_key.h"
#include "game/core/text/fill.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;

namespace {

constexpr int kSlide = 40; // frames
constexpr Point kClose{160, 40}, kButton{80, 300};

/// Counts how often the back key would have left it.
class Home : public Layer {
public:
    bool backKey() override { return ++exits; }
    int exits = 0;
};

class HomeTopics : public StageTest {
protected:
    HomeTopics() { paintPictures({"cmn_close_btn.png", "topic.png"}); }

    /// The player comes home while these topics are valid.
    void visit(const std::string& topics)
    {
        const MemoryAssets file{{{"home_topic_ui.json", fill(R"({"event_buttons": [%s]})", {topics})}}};
        if (home) home->remove();
        home = make<Home>();
        home->setTouchable(true);
        home->setHearsBackKey(true);
        scene->addChild(home);
        shown = MyPagePopup::create();
        shown->showPopup(home);
        frames(kSlide);
    }
    static std::string topic(const char* id, const std::string& keys)
    {
        return fill(R"({"id": "%s", %s, "button_image": "topic.png", "xpos": 80, "ypos": 300, "anime": 1,
                        "condition_blend": "or",
                        "conditions": [{"type": "time", "end_at": "2099/01/01 00:00:00"}]})",
                    {id, keys});
    }
    size_t count() const { return shown->children().size(); }
    void tap(Point place)
    {
        Hand::tap(place);
        frames(kSlide);
    }

    PlayerFiles files;
    Ref<Home> home;
    Ref<MyPagePopup> shown;
};

} // namespace

TEST_F(HomeTopics, APopupHoldsUpHomeAndTheOtherTopicsUntilItIsClosed)
{
    const std::string popup = R"("type": "popup", "action": {"type": 1})";
    const std::string button = R"("type": "button", "pushed_erase": "yes", "action": {"type": 1})";
    visit(topic("a", popup) + "," + topic("b", button) + "," + topic("c", popup));
    ASSERT_EQ(count(), 3u);
    for (size_t left = 3; left > 1; --left) {
        EXPECT_FALSE(home->isTouchable());
        pressBackKey();
        tap(kButton);
        EXPECT_EQ(count(), left);
        tap(kClose);
    }
    EXPECT_TRUE(home->isTouchable());
    EXPECT_EQ(home->exits, 0);
    pressBackKey();
    EXPECT_EQ(home->exits, 1);
    ASSERT_EQ(count(), 1u);
    tap(kButton);
    EXPECT_EQ(count(), 0u);
}

TEST_F(HomeTopics, ComeBackAsOftenAsTheyAreMeantTo)
{
    const struct {
        const char *name, *keys;
        std::vector<size_t> shown;
    } cases[] = {
        {"always", R"("type": "button")", {1, 1, 1}},
        {"twice", R"("type": "button", "view_repeat": 2)", {1, 1, 0}},
        {"until it's tapped", R"("type": "button", "redisplay_check": "yes")", {1, 0, 0}},
    };
    for (const auto& one : cases)
        for (size_t time = 0; time < one.shown.size(); ++time) {
            visit(topic(one.name, one.keys));
            EXPECT_EQ(count(), one.shown[time]) << one.name << ", " << time;
            tap(kButton);
        }
}
