// The tutorial's lessons that take place on the home screen.

#include "home/main/MyPageScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "home/main/HomeButtons.h"

#include <array>

using namespace engine;
using Lesson = Lessons::Home;

namespace {

constexpr Point kMessageTop = View::kCentre + Point{0, 180};
constexpr Point kMessageBottom{View::kCentre.x, 80};
constexpr float kFooterReach = 100; // a finger below that points down
constexpr int kShade = 192;
constexpr int64_t kUnitProgress = 60;

struct Message {
    Point place;
    const char* text; ///< null: nothing is said
};
/// By lesson.
constexpr std::array<Message, Lesson::kNone> kMessages = {{
    {kMessageBottom,
     "さっきのクエストクリアの\nご褒美として俺からユニットを\nプレゼントをさせてもらったぜ！"},
    {kMessageTop, "クエストクリアで\n手に入れたダイヤで\n「ガシャ」を引いてみようぜッ！"},
    {kMessageTop, nullptr},
    {kMessageTop, "よし、ユニットを強くする\n方法を教えるぜッ！\n「ユニット」メニューを\n押してくれッ！"},
    {kMessageBottom, "ミッションは\nここからできるぜ！"},
}};

} // namespace

/// Shows where to tap, and lets nothing else be touched. All but the first lesson come only once.
void MyPageScene::showLesson()
{
    footer()->setEnableBadge();
    const int lesson = Lesson::sCurrentTutorialStep;
    if (lesson != Lesson::kPresent) Lesson::sCurrentTutorialStep = Lesson::kNone;
    mSetTutorialMessage(lesson);
    switch (lesson) {
    case Lesson::kPresent:
        Lessons::Present::sIsTutorial = true;
        showTouchHere({220, 403});
        mTutorialPresentButtonActive();
        break;
    case Lesson::kGasha:
        Lessons::GashaIndex::sCurrentTutorialStep = Lessons::GashaIndex::kFirstDraw;
        teachFooter(FooterView::kGasha, {220, 40}, true);
        break;
    case Lesson::kStage: teachFooter(FooterView::kQuests, {165, 40}, false); break;
    case Lesson::kUnit:
        HttpDataLogger::tutorial(kUnitProgress);
        Lessons::Unit::sTutorialState = Lessons::Unit::kMenuAndFusion;
        teachFooter(FooterView::kUnits, {90, 40}, true);
        break;
    case Lesson::kMission:
        Lessons::Mission::sbTutorialMode = true;
        showTouchHere({183, 400});
        touches_.beginInteractionExclusiveControl(true, HomeButtons::kMissionMenuTag, this);
        break;
    }
}

void MyPageScene::teachFooter(int tab, Point finger, bool darkens)
{
    footer()->setForceButton(static_cast<FooterView::kTag>(tab));
    if (darkens) {
        addChild(ColorLayer::create(kBlack, kShade), 23, kLessonShadeTag);
        footer()->getView()->setFooterTutorialMask();
    }
    showTouchHere(finger);
    touches_.beginInteractionExclusiveControl(true, kFooterTag, this);
}

void MyPageScene::showTouchHere(Point place)
{
    Ref<GXSSPlayerKemo> finger = GXSSPlayerKemo::create("tutorial_finger_tap_here_075_0001_anime_1.ssd", 0);
    finger->setAnchor(0, 0);
    finger->setPosition(place);
    if (place.y <= kFooterReach) finger->run(rotateTo(0.5f, 180));
    addChild(finger, 29, kLessonFingerTag);
}

/// A gift button of its own, over everything else.
void MyPageScene::mTutorialPresentButtonActive()
{
    const float row = View::kDesign.height - HeaderView::headerSize().height;
    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create("myp_btn_message.png", bind(this, [this] {
                                         touches_.endInteractionExclusiveControl();
                                         ScreenRegister::open("PresentScene");
                                     }));
    button->setPosition(View::kDesign.width - 103, row - 20);
    addChild(MenuSpriteButtonKemo::create({button}), 28, kLessonPresentTag);
    Ref<CountBadge> badge = CountBadge::create(1);
    badge->setPosition(View::kDesign.width - 92, row - 5);
    addChild(badge, 28);
    touches_.beginInteractionExclusiveControl(true, kLessonPresentTag, this);
}

void MyPageScene::mSetTutorialMessage(int lesson)
{
    removeChild(kLessonMessageTag);
    const Message& message = kMessages[static_cast<size_t>(lesson)];
    if (!message.text) return;

    Ref<Sprite> window = Sprite::createOrEmpty("znf_waku_white.png");
    window->setPosition(message.place);
    Ref<KemoLabelTTF> text = KemoLabelTTF::create(
        message.text, {.font = "TT_TelopMin-H", .size = 14, .align = Align::Left, .colour = kBlack});
    text->setAnchor(0, 0.5f);
    text->setPosition(10, window->contentSize().height / 2);
    window->addChild(text);
    UIAnimation::grow(window);
    UIAnimation::fadeInAll(window);
    addChild(window, 1'000'000, kLessonMessageTag);
}

void MyPageScene::endLesson()
{
    removeChild(kLessonFingerTag);
    removeChild(kLessonMessageTag);
    touches_.endInteractionExclusiveControl();
}
