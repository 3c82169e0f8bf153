// The tutorial's lesson on gifts: the first one is a double of the player's first unit, which takes it in.

#include "home/gifts/PresentScene.h"

#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

namespace {

constexpr int kLessonZ = 7, kTapTag = 13;
constexpr int64_t kProgress = 80;

} // namespace

/// After a kill the gift may have been received already.
void PresentScene::mShowTutorial()
{
    if (std::exchange(hasPointed_, true)) return;
    if (gifts_.empty() || !gifts_.front().receivable) {
        finishLesson();
        return mNextTutorialGasha();
    }
    MainFrame::footer(this)->setEnableBadge();
    MainFrame::footer(this)->getView()->setFooterTutorialMask();
    MainFrame::header(this)->pointAddEnable(false);

    const Ref<Node> pointer = Node::create();
    pointer->addChild(Guide::createBox({.text = "ここから受け取ってくれ！", .place = {160, 160}}));
    pointer->addChild(Guide::createFinger({160, 350}));
    const Ref<Layer> tap =
        Guide::createTapArea(bind(this, &PresentScene::mCallBackTutorial), {0, 302, 320, 62});
    pointer->addChild(tap, 0, kTapTag);
    addChild(pointer, kLessonZ, kPointerTag);
    touches_.beginInteractionExclusiveControl(true, kTapTag, this);
}

void PresentScene::mCallBackTutorial()
{
    touches_.endInteractionExclusiveControl();
    removeChild(kPointerTag);
    showPopup(0);
}

/// The lesson has no bar that leads away. It begins anew.
void PresentScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, isLesson_ ? bind(this, &PresentScene::mNextTutorialGasha) : Callback());
}

/// Whatever has come of it: the gift waits in the box.
void PresentScene::finishLesson()
{
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kGiftBox);
    HttpDataLogger::tutorial(kProgress);
}

void PresentScene::mShowAutoCompTutorial()
{
    constexpr Point kPlace = Guide::kAbove; // the unit's new numbers stand below
    constexpr auto kAtOnce = Guide::Entrance::None;
    Guide::show(this,
                {{{"これは魂の覚醒ッ！", kPlace}},
                 {{"同じユニットを手に入れると、\n自動で合成が行われ、\n魂の覚醒が起きるってえわけだ！",
                   kPlace, kAtOnce}},
                 {{"魂の覚醒ではHPや\nATKはもちろん！\n強化合成では上がらない\n能力も上がる事があるぜ！！",
                   kPlace, kAtOnce}},
                 {{"しかも！\n魂の覚醒には上限がねえ！！\nどこまででも強く\nする事ができるわけだなッ！",
                   kPlace, kAtOnce}}},
                bind(this, &PresentScene::mNextTutorialGasha));
}

void PresentScene::mNextTutorialGasha()
{
    ScreenRegister::open("TutorialScene");
}
