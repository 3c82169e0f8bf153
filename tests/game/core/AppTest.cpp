#include "engine/base/notices.h"
#include "engine/director/director.h"
#include "game/core/app/AppDelegate.h"
#include "game/core/app/AppStep.h"
#include "game/core/screen/GXScene.h"
#include "tests/support/JavaShell.h"

#include <gtest/gtest.h>

namespace {

std::string heard;

struct Listening : gorvanBase::GXScene<Listening> {
    void callBackForApplicationDidEnterBackground() override { heard += "screen leaves, "; }
    void callBackForApplicationWillEnterForeground() override { heard += "screen is back, "; }
};

struct Watcher : engine::Object {
    void restored() { heard += "restored, "; }
};

} // namespace

TEST(Application, TellsTheScreenOfItsLife)
{
    JavaShell::start();
    static const AppStep leave(AppMoment::Background, [] { heard += "step, "; });
    AppDelegate app;
    engine::Director& director = engine::Director::get();
    director.setDraws(false);
    director.running() ? director.replaceAll(Listening::scene()) : director.push(Listening::scene());
    director.step();

    heard.clear();
    director.enterBackground();
    director.enterForeground();
    EXPECT_EQ(heard, "screen leaves, step, screen is back, ");

    heard.clear();
    director.replaceAll(engine::Scene::create()); // none of the game's own
    director.step();
    director.enterBackground();
    director.enterForeground();
    EXPECT_EQ(heard, "step, ");

    heard.clear();
    const engine::Ref<Watcher> watcher = engine::make<Watcher>();
    engine::Notices::get().listen(watcher, "event_come_to_foreground",
                                  bind(watcher.get(), &Watcher::restored));
    app.contextRestored();
    EXPECT_EQ(heard, "restored, ");
}
