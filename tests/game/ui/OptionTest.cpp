#include "engine/text/label.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/option/OptionScene.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/Installation.h"
#include "tests/support/JavaShell.h"

#include <mutex>
#include <thread>

using namespace engine;

namespace {

/// The options as a new player finds them, with a server that writes down what it's told.
class Options : public StageTest {
protected:
    Options()
    {
        paintPictures({"automatic_favorite_check.png"}, 30, 26);
        paintPictures({"volume_bg.png", "volume_trackbar.png"}, 200, 15);
        paintPictures({"volume_thumb0.png", "volume_thumb1.png", "volume_thumb2.png", "volume_thumb3.png",
                       "volume_thumb4.png", "volume_thumb5.png"},
                      40, 36);
        paintPictures({"zyn_menu_spbtn_left.png", "zyn_menu_spbtn_right.png"}, 40, 42);
        JavaShell::start();
        Installation::setAnswers(&answer);
        told.clear();
        options = "{}";
        director.setDraws(false);
        director.replace(OptionScene::scene());
    }
    void open()
    {
        ASSERT_TRUE(until([] { return controls().child(kLevelTag); }));
        frames(1);
    }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
        std::lock_guard lock(mutex);
        if (request.method == "POST") {
            const auto body =
                JSON::parse(gorvanBase::Data::JsonEnvelope::open(request.body, key).value_or("{}"));
            told += JSON::getBool(body->getRoot(), "push_permitted") ? "it was on; " : "it was off; ";
        }
        return {.body = options};
    }
    static std::string heard()
    {
        std::lock_guard lock(mutex);
        return told;
    }

    template <class Condition>
    bool until(Condition condition)
    {
        for (int frame = 0; frame < 5000; ++frame) {
            JavaShell::start().runPosted();
            frames(1);
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    static constexpr int kLevelTag = 12;
    static gorvanApp::ui::CXScrollView& view()
    {
        for (Node* part : OptionScene::thisInstance()->children())
            if (auto* view = as<gorvanApp::ui::CXScrollView>(part)) return *view;
        std::abort();
    }
    static Node& controls() { return *view().getContainer(); }
    /// Where something of the page is on the screen.
    static Point at(float x, float y) { return controls().toWorld({x, y}); }
    static const AppConfig& settings() { return PersonalDatabase::getInstance()->getAppConfig(); }

    PlayerFiles files;
    static inline std::mutex mutex;
    static inline std::string told, options;
};

TEST_F(Options, VolumesGoUpToTheNextOfFiveSteps)
{
    open();
    const struct {
        float part, volume;
    } cases[] = {{0.5f, 0.6f}, {0.05f, 0.2f}, {0.6f, 0.6f}, {0.81f, 1}, {0, 0}, {0.2f, 0.2f}};
    for (const auto& c : cases) {
        Hand::tap(at(60 + 200 * c.part, 457));
        Hand::tap(at(60 + 200 * c.part, 412));
        EXPECT_FLOAT_EQ(settings().bgmVolume, c.volume) << c.part;
        EXPECT_FLOAT_EQ(settings().seVolume, c.volume) << c.part;
    }
    EXPECT_FLOAT_EQ(PersonalDatabase().getAppConfig().seVolume, 0.2f) << "after a restart";

    // Who pulls the page by a slider changes nothing.
    const Point slider = at(220, 412);
    Hand::drag(slider, slider + Point{0, 60}, 6);
    Hand::up(slider + Point{0, 60});
    EXPECT_GT(at(220, 412).y, slider.y + 40);
    EXPECT_FLOAT_EQ(settings().seVolume, 0.2f);
    EXPECT_FLOAT_EQ(PersonalDatabase().getAppConfig().seVolume, 0.2f) << "after a restart";
}

TEST_F(Options, TheServerHearsWhatThePushSwitchWas)
{
    open();
    Hand::tap(at(111, 331));
    EXPECT_FALSE(settings().notification);
    ASSERT_TRUE(until([] { return !heard().empty(); }));
    Hand::tap(at(111, 331));
    EXPECT_TRUE(settings().notification);
    EXPECT_TRUE(until([] { return heard() == "it was on; it was off; "; }));
}

TEST_F(Options, ThePushSwitchShowsWhatTheServerHas)
{
    options = R"({"push_permitted": false})";
    open();
    EXPECT_FALSE(settings().notification);
}

TEST_F(Options, TheNoticeOfTheFrogsIsPlannedAsLongAsItIsWanted)
{
    PersonalDatabase::getInstance()->setUUID("key");
    PersonalDatabase::getInstance()->update(&UserAction::frogRetentionTime,
                                            gorvanBase::Clock::seconds() + 1000);
    open();
    const auto asked = [](const char* what) {
        return JavaShell::start().takeRecord().find(what) != std::string::npos;
    };
    Hand::tap(at(213, 331));
    EXPECT_FALSE(settings().frogNotification);
    EXPECT_TRUE(asked("notification: no FrogNotification"));
    Hand::tap(at(213, 331));
    EXPECT_TRUE(asked("カエル"));
}

TEST_F(Options, OneDamageFontIsChosen)
{
    open();
    view().setScrollOffsetY(0);
    frames(1);
    const auto ticked = [] {
        std::string ticks;
        visit(&controls(), [&](Node* node) {
            const auto* box = as<ToggleItem>(node);
            if (box && box->tag() > 100) ticks += box->index() ? 'x' : '-';
        });
        return ticks;
    };
    EXPECT_EQ(ticked(), "---x");
    Hand::tap(at(136, 32));
    EXPECT_EQ(settings().damageFontKind, 2);
    EXPECT_EQ(ticked(), "-x--");
    Hand::tap(at(136, 32));
    EXPECT_EQ(settings().damageFontKind, 2);
    EXPECT_EQ(ticked(), "-x--");
}

TEST_F(Options, TheLevelsOfBattleEffectsGoRound)
{
    open();
    const auto tapArrow = [this](float side) {
        Hand::tap(at(160 + 47 * side, 250));
        frames(10);
        return controls().child<Label>(kLevelTag)->text();
    };
    EXPECT_EQ(controls().child<Label>(kLevelTag)->text(), "FULL");
    EXPECT_EQ(tapArrow(1), "MIN");
    EXPECT_EQ(settings().battleEffect, AppConfig::kEffectsMinimum);
    EXPECT_EQ(tapArrow(1), "MID");
    EXPECT_EQ(tapArrow(-1), "MIN");
    EXPECT_EQ(tapArrow(-1), "FULL");
}

} // namespace
