// The first draw ends the tutorial's lessons: the guide is glad, says goodbye, and asks for a name.

#include "gacha/draw/GashaScene.h"

#include "game/core/handover/GashaDraw.h"
#include "game/core/handover/Lessons.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

namespace {

constexpr Point kPlace{160, 70};
constexpr int64_t kProgress = 90;

} // namespace

bool GashaScene::isLesson()
{
    return Lessons::Gasha::sCurrentTutorialStep != Lessons::Gasha::kNone;
}

/// The unit is the player's. Who leaves the game now goes on behind the draw.
void GashaScene::finishLesson()
{
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kGacha);
    HttpDataLogger::tutorial(kProgress);
}

/// A draw that the server refuses once it will refuse again, and nobody may be caught in a lesson.
void GashaScene::skipDraw()
{
    finishLesson();
    sayGoodbye();
}

void GashaScene::praise()
{
    Guide::show(this, {{{"おおッ！\n強力なユニットをGETしたな！", kPlace}}},
                bind(this, &GashaScene::updateShowAutoComp));
}

void GashaScene::sayGoodbye()
{
    removeAllChildren();
    addChild(BackgroundLayer::create(BG_IMAGE::kMyPage));
    GashaDraw::reset();
    Guide::show(
        this,
        {{{"よぉし！　これで説明は終わりだ！\nおれは　いつまでも応援するし\n困った時はいつでも駆けつけるぜ！",
           kPlace}},
         {{"おーっと！\n大事な事を忘れてた……", kPlace}},
         {{"あんたの名前を聞かせてくれ", kPlace}}},
        [] {
            Lessons::Gasha::sCurrentTutorialStep = Lessons::Gasha::kNone;
            ScreenRegister::open("TutorialScene");
        });
}
