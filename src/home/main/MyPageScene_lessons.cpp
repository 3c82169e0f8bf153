// The tutorial's lessons that take place on the home screen.

#include "home/main/MyPageScene.h"

#include "engine/director/view.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/tutorial/Guide.h"
#include "home/main/HomeButtons.h"

#include <array>

using namespace engine;
using Lesson = Lessons::Home;

namespace {

constexpr int kShade = 192;
constexpr int64_t kUnitProgress = 60;

struct Message {
    Point place;
    const char* text; ///< null: nothing is said
};
/// What the guide says in each lesson.
constexpr std::array<Message, Lesson::kNone> kMessages = {{
    {Guide::kBelow, "さっきのクエストクリアの\nご褒美として俺からユニットを\nプレゼントさせてもらったぜ！"},
    {Guide::kAbove, "クエストクリアで\n手に入れたダイヤで\n「ガシャ」を引いてみようぜッ！"},
    {Guide::kAbove, nullptr},
    {Guide::kAbove, "よし、ユニットを強くする\n方法を教えるぜッ！\n「ユニット」メニューを\n押してくれッ！"},
    {Guide::kBelow, "ミッションは\nここからできるぜ！"},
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
        addShade();
        showTouchHere({217, 418});
        mTutorialPresentButtonActive();
        break;
    case Lesson::kGasha:
        Lessons::GashaIndex::sCurrentTutorialStep = Lessons::GashaIndex::kFirstDraw;
        teachFooter(FooterView::kGasha, {220, 40});
        break;
    case Lesson::kStage: teachFooter(FooterView::kQuests, {165, 40}); break;
    case Lesson::kUnit:
        HttpDataLogger::tutorial(kUnitProgress);
        Lessons::Unit::sTutorialState = Lessons::Unit::kMenuAndFusion;
        teachFooter(FooterView::kUnits, {90, 40});
        break;
    case Lesson::kMission:
        Lessons::Mission::sbTutorialMode = true;
        showTouchHere({183, 416});
        touches_.beginInteractionExclusiveControl(true, HomeButtons::kMissionMenuTag, this);
        break;
    }
}

void MyPageScene::teachFooter(int tab, Point finger)
{
    footer()->setForceButton(static_cast<FooterView::kTag>(tab));
    addShade();
    showTouchHere(finger);
    touches_.beginInteractionExclusiveControl(true, kFooterTag, this);
}

/// Darkens all that can't be touched now.
void MyPageScene::addShade()
{
    addChild(ColorLayer::create(kBlack, kShade), 23, kLessonShadeTag);
    footer()->getView()->setFooterTutorialMask();
}

void MyPageScene::showTouchHere(Point place)
{
    addChild(Guide::createSmallFinger(place), 29, kLessonFingerTag);
}

/// A gift button of its own, over everything else.
void MyPageScene::mTutorialPresentButtonActive()
{
    const float row = View::kDesign.height - HeaderView::headerSize().height;
    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create("myp_btn_message.png", bind(this, [this] {
                                         Lessons::Present::sIsTutorial = true;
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
    if (message.text) addChild(Guide::createBox({message.text, message.place}), Guide::kZ, kLessonMessageTag);
}

void MyPageScene::endLesson()
{
    removeChild(kLessonFingerTag);
    removeChild(kLessonMessageTag);
    touches_.endInteractionExclusiveControl();
    setHearsBackKey(true);
}
