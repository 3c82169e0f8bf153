#include "engine/director/view.h"
#include "framework/core/time/Clock.h"
#include "game/core/app/AppStep.h"
#include "game/core/config/DateLineData.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/SelectorList.h"
#include "game/ui/dialog/KemoDialog.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;

namespace {

struct MainScreen : gorvanBase::GXScene<MainScreen> {};
const RegisteredScreen<MainScreen> mainScreen("UnitMenuScene");
struct Home : gorvanBase::GXScene<Home> {};
struct Lesson : gorvanBase::GXScene<Lesson> {};
struct Shop : gorvanBase::GXScene<Shop> {};
struct Title : gorvanBase::GXScene<Title> {};
const RegisteredScreen<Home> home("MyPageScene");
const RegisteredScreen<Lesson> lesson("UnitTutorialScene");
const RegisteredScreen<Shop> shop("ShopScene");
const RegisteredScreen<Title> title("StartScene");

int startedOver = 0;
const AppStep startOver(AppMoment::StartOver, [] { ++startedOver; });

constexpr Point tab(int number)
{
    return {32 + 64 * static_cast<float>(number), 20};
}

/// A main screen in a game that has just been installed.
class Bars : public StageTest {
protected:
    Bars()
    {
        paintPictures({"mypage_footer_tap_maypage_0000.png", "mypage_footer_tap_unit_0000.png",
                       "mypage_footer_tap_quest_0000.png", "mypage_footer_tap_gasha_0000.png",
                       "mypage_footer_tap_menu_0000.png"},
                      60, 50);
        paintPictures({"smoke.png"}, 320, 58);
        paintPictures({"cmn_head_base.png"}, 320, 40);
        paintPictures({"cmn_lv_meter_0.png"}, 48, 47);
        paintPictures({"cmn_head_point.png"}, 72, 30);
        paintPictures({"cmn_icon_plus.png"}, 13, 13);
        paintPictures({"cmn_btn_back.png"}, 46, 38);
        paintPictures({"cmn_btn_ok.png"});
        director.replace(MainScreen::scene());
        frames(1);
        screen = MainScreen::thisInstance();
    }
    ~Bars() override
    {
        gorvanBase::Clock::setOffset(0);
        DateLineData::sharedData() = dayBefore;
    }

    GlobalFooter* addFooter(FooterView::kTag tab = FooterView::kUnits)
    {
        Ref<GlobalFooter> footer = GlobalFooter::create(screen, tab);
        screen->addChild(footer, 2);
        frames(1);
        return footer;
    }
    template <class T>
    bool isRunning() const
    {
        return as<T>(gorvanBase::GXSceneBaseScene::runningLayer());
    }
    KemoDialog* dialog() const { return screen->child<KemoDialog>(KemoDialog::kPlace); }

    PlayerFiles files;
    MainScreen* screen = nullptr;
    const DateLineData dayBefore = DateLineData::sharedData();
};

TEST_F(Bars, ATabLeadsToItsScreenButNotFromItself)
{
    GlobalFooter* footer = addFooter();
    Hand::tap(tab(1)); // this screen's own
    frames(1);
    EXPECT_TRUE(isRunning<MainScreen>());
    Hand::down(tab(0));
    EXPECT_GT(footer->getView()->child(FooterView::kHome)->scale(), 1);
    Hand::move({160, 240});
    EXPECT_EQ(footer->getView()->child(FooterView::kHome)->scale(), 1);
    Hand::up({160, 240});
    EXPECT_TRUE(isRunning<MainScreen>());
    Hand::tap(tab(0));
    frames(1);
    EXPECT_TRUE(isRunning<Home>());
}

TEST_F(Bars, TheTabThatStandsOutLeadsBackFromOtherScreens)
{
    addFooter(FooterView::kHome);
    Hand::tap(tab(0));
    frames(1);
    EXPECT_TRUE(isRunning<Home>());
}

TEST_F(Bars, AScreenWithoutATabLetsTheLastOneLeadBack)
{
    addFooter(FooterView::kHome)->remove();
    addFooter(FooterView::kNone);
    Hand::tap(tab(0));
    frames(1);
    EXPECT_TRUE(isRunning<Home>());
}

TEST_F(Bars, InALessonOneTabAnswersAndGoesOnWithIt)
{
    addFooter(FooterView::kHome)->setForceButton(FooterView::kUnits);
    Hand::tap(tab(4));
    frames(1);
    EXPECT_TRUE(isRunning<MainScreen>());
    Hand::tap(tab(1));
    frames(1);
    EXPECT_TRUE(isRunning<Lesson>());
}

TEST_F(Bars, ATouchCutOffByALockLeavesThemAlive)
{
    GlobalFooter* footer = addFooter();
    Ref<GlobalHeader> header = GlobalHeader::create(screen);
    screen->addChild(header, 2);
    frames(1);
    for (Layer* bar : {static_cast<Layer*>(footer), static_cast<Layer*>(header)}) {
        const Point place = bar == footer ? tab(0) : Point{280, 460};
        Hand::down(place);
        bar->setTouchable(false);
        frames(2);
        Hand::up(place);
        bar->setTouchable(true);
    }
    Hand::tap({280, 460});
    frames(1);
    EXPECT_TRUE(isRunning<Shop>());
    director.pop();
    frames(1);
    Hand::tap(tab(0));
    frames(1);
    EXPECT_TRUE(isRunning<Home>());
}

TEST_F(Bars, ASecondFingerOnThemTouchesNothingBehindThem)
{
    const Ref<Node> page = Node::create();
    page->setContentSize(View::kDesign);
    int taps = 0;
    const Ref<MenuItem> behind = MenuItem::create(page);
    behind->onTap(count(taps));
    screen->addChild(Menu::create({behind}), 1);
    addFooter();
    screen->addChild(GlobalHeader::create(screen), 2);
    frames(1);
    for (const Point place : {tab(1), Point{160, 460}}) {
        Hand::down(place, 1);
        Hand::tap(place);
        Hand::up(place, 1);
        EXPECT_EQ(taps, 0) << place.y;
    }
    Hand::down(tab(1), 1); // a thumb that holds the phone
    Hand::tap(tab(0));
    frames(1);
    EXPECT_TRUE(isRunning<MainScreen>());
    Hand::up(tab(0), 1);
    frames(1);
    EXPECT_TRUE(isRunning<Home>());
}

TEST_F(Bars, TheLevelOpensTheNextRankAndAnyTouchClosesIt)
{
    Ref<GlobalHeader> header = GlobalHeader::create(screen);
    screen->addChild(header, 2);
    frames(1);
    HeaderData::getData().initData({}); // a span of nothing
    const auto isOpen = [&] { return header->getView()->children()[0]->child(15) != nullptr; };
    Hand::tap({10, 470});
    EXPECT_TRUE(isOpen());
    Hand::tap({280, 460});
    frames(1);
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(isRunning<MainScreen>());
    header->pointAddEnable(false); // then the shop is closed, too
    Hand::tap({280, 460});
    frames(1);
    EXPECT_TRUE(isRunning<MainScreen>());
}

TEST_F(Bars, ANewDayLeadsToTheTitle)
{
    DateLineData::sharedData().initialize();
    addFooter();
    frames(61);
    EXPECT_FALSE(dialog());

    UserDeckData::sharedUserDeckData().setUpdateNeeded(false);
    startedOver = 0;
    gorvanBase::Clock::setOffset(24 * 3600 * 1000);
    frames(31);
    ASSERT_TRUE(dialog());
    frames(40);
    Hand::tap(tab(0)); // no other way
    frames(1);
    EXPECT_TRUE(isRunning<MainScreen>());
    Hand::tap({160, 205}); // OK
    frames(30);
    EXPECT_TRUE(isRunning<Title>());
    EXPECT_EQ(startedOver, 1);
    EXPECT_TRUE(UserDeckData::sharedUserDeckData().getUpdateNeeded());
}

TEST_F(Bars, TheServerMayCallEverybodyBack)
{
    DateLineData& day = DateLineData::sharedData();
    day.initialize();
    const int64_t soon = gorvanBase::Clock::seconds() + 5;
    day.setForceReturnTime(
        JSON::parse(fill(R"({"reload_client":{"reload_time":%d,"reload_message":"!"}})", {soon}))->getRoot());
    addFooter();
    frames(61);
    EXPECT_FALSE(dialog());
    gorvanBase::Clock::setOffset(10'000);
    frames(31);
    EXPECT_TRUE(dialog());
}

TEST_F(Bars, TheBackKeyFollowsTheBackButton)
{
    int backs = 0;
    Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    foot->showBackButton(count(backs));
    screen->addChild(foot);
    frames(1);
    EXPECT_TRUE(foot->backKey());
    foot->setTouchEnabledMenu(false);
    EXPECT_FALSE(foot->backKey());
    foot->setTouchEnabledMenu(true);
    foot->setBackButtonEnable(false);
    EXPECT_FALSE(foot->backKey());
    foot->setBackButtonEnable(true);
    EXPECT_TRUE(foot->backKey());
    EXPECT_EQ(backs, 2);
}

TEST_F(Bars, APullDownListCanBeTouchedWhileItsDown)
{
    int taps = 0;
    Ref<MenuItem> item = MenuItem::create("cmn_btn_ok.png");
    item->setPosition(60, 40);
    item->onTap(count(taps));
    Ref<Menu> menu = Menu::create({item});
    menu->setPosition(0, 0);
    Ref<SelectorList> list = SelectorList::create({200, 100}, {50, 200});
    list->setContent(menu);
    screen->addChild(list);
    for (int round = 1; round <= 2; ++round) {
        list->show();
        frames(2);
        Hand::tap({110, 240});
        EXPECT_EQ(taps, round - 1) << "while it slides";
        frames(15);
        Hand::tap({110, 240});
        EXPECT_EQ(taps, round);
        list->hide();
        frames(15);
        Hand::tap({110, 240});
        EXPECT_EQ(taps, round) << "while it's away";
    }
    list->show();
    frames(15);
    menu->setTouchable(false); // the screen's own wish
    list->hide();
    list->show();
    frames(15);
    EXPECT_FALSE(menu->isTouchable());
}

/// The dial of saved filters beside a list's option button.
class FilterDial : public Bars {
protected:
    FilterDial()
    {
        CustomFilterConfig config;
        config.filters = {{.tag = 0, .sortType = 10}, {.tag = 1, .sortType = 11}, {.tag = 2, .sortType = 12}};
        config.scenes = {{.sceneTag = 1, .filterIndex = 2, .enable = true}};
        PersonalDatabase::getInstance()->updateCustomFilterConfig(config);
        paintPictures({"sort.png"}, 70, 38);
        paintPictures({"custom_icon.png"}, 40, 40);
        showButton();
        screen->addChild(foot);
        frames(1);
    }
    /// As lists do it: for each choice they show another button, with another dial.
    void showButton()
    {
        const auto choose = [this](Node*, CustomFilterConfigData* filter) {
            chosen = filter->sortType;
            showButton();
        };
        foot->showOptionButton(Sprite::create("sort.png"), {}, {choose, 1});
        dial()->setTouchAccepted(true);
    }
    CustomFilterLayer* dial() const { return foot->getCustomFilterLayer(); }
    static const CustomFilterSceneData& stored()
    {
        return PersonalDatabase::getInstance()->getCustomFilterConfig().scenes.at(0);
    }

    static constexpr Point kMark{252, 134};
    Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    int chosen = -1;
};

TEST_F(FilterDial, OpensWithTheFilterThatTheScreenWasLeftWith)
{
    EXPECT_EQ(dial()->slotAtMark(), 2);
    EXPECT_EQ(chosen, 12);
}

TEST_F(FilterDial, FiltersNothingUntilTheListHasAChoice)
{
    PersonalDatabase::getInstance()->updateCustomFilterConfig(
        {true, {{.sortType = 10}, {.sortType = 11}}, {}});
    foot->refreshCustomFilterLayer();
    EXPECT_EQ(chosen, 0);
    EXPECT_EQ(dial()->slotAtMark(), 1) << "the newest is at hand";
}

TEST_F(FilterDial, BringsTheFilterThatWasJustEdited)
{
    foot->setIconIndex(1);
    foot->refreshCustomFilterLayer();
    EXPECT_EQ(dial()->slotAtMark(), 1);
    EXPECT_EQ(chosen, 11);
}

TEST_F(FilterDial, ATapOnTheMarkSwitchesTheFilterOffAndOn)
{
    Hand::tap(kMark);
    EXPECT_EQ(chosen, 0); // none
    EXPECT_FALSE(stored().enable);
    Hand::tap(kMark);
    EXPECT_EQ(chosen, 12);
    EXPECT_TRUE(stored().enable);
}

TEST_F(FilterDial, TurnsWithTheFingerToTheNearestSlot)
{
    const struct {
        float rotation;
        int slot;
    } cases[] = {{0, 0}, {10, 0}, {18, 0}, {19, 9}, {72, 8}, {324, 1}, {35.99999f, 9}, {-36, 1}};
    for (const auto& c : cases) {
        dial()->setBaseFrameRotation(c.rotation);
        Hand::drag({215, 110}, {215, 110}, 1); // lets go without turning
        Hand::up({215, 110});
        frames(15);
        EXPECT_EQ(dial()->slotAtMark(), c.slot) << c.rotation;
        EXPECT_EQ(stored().filterIndex, c.slot) << c.rotation;
        EXPECT_EQ(chosen, c.slot < 3 ? 10 + c.slot : 0) << c.rotation;
    }
}

TEST_F(FilterDial, ATapThatTurnsNothingSortsNothing)
{
    chosen = -1;
    Hand::tap({215, 110});
    frames(15);
    EXPECT_EQ(chosen, -1) << "the list would go back to its top";
}

TEST_F(FilterDial, LeavesTheUnitsBesideItsWheelToTheList)
{
    chosen = -1;
    Hand::tap({200, 160});
    frames(15);
    EXPECT_EQ(chosen, -1);
}

TEST_F(FilterDial, StandsStillWhileTheListMoves)
{
    dial()->setTouchAccepted(false);
    chosen = -1;
    Hand::tap(kMark);
    EXPECT_EQ(chosen, -1);
}

} // namespace
