/*
 * Shows the bars around a screen, the help popups and the pointers of the tutorial, filled with
 * made-up data. The bars need a scene of their own: showBars sets what BarScene is to show, stores
 * some filters and pushes the scene, whose back button pops it again. The other show functions add
 * their nodes to the hall they are given. Pointers, balloons and the pull-down go away by
 * themselves through timed actions.
 */
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/FooterData.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/bar/SelectorList.h"
#include "game/ui/help/HelpDetailPopup.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "game/ui/tutorial/PointerTriangle.h"
#include "game/ui/tutorial/TutorialPopup.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

// An ordinary player. The experience is 1,350 into a span of 2,400, so its bar is a little over
// half full.
UserInfo player()
{
    UserInfo user;
    user.nickname = "ゆうき";
    user.level = 27;
    user.minExp = 12'000;
    user.exp = 13'350;
    user.maxExp = 14'400;
    user.stamina = 34;
    user.maxStamina = 62;
    user.staminaRecoverySecond = 300;
    // 28 points are missing from 62, at 300 seconds each, and 100 seconds of the first have
    // already passed: 8,300 in all.
    user.staminaFullRecoverSecond = 28 * 300 - 100;
    user.dpoint = 1'280;
    user.currentMoney = 1'234'567;
    return user;
}

/// Who has played for years.
UserInfo veteran()
{
    // Starts from player(), so the name and the experience stay the same. Long numbers try the
    // room in the bars, and the stamina stands at twice its maximum.
    UserInfo user = player();
    user.level = 1'234;
    user.stamina = 450;
    user.maxStamina = 225;
    user.dpoint = 123'456;
    user.currentMoney = 99'999'999;
    return user;
}

/// A main screen with all its bars and nothing on it.
class BarScene : public gorvanBase::GXScene<BarScene> {
public:
    // initScene takes no arguments, so showBars leaves its choice here before it makes the scene.
    static inline bool isCrowded = false;

    void initScene() override
    {
        // The header and the footer get their data from these shared objects, which are filled
        // before the main frame is built.
        HeaderData::getData().initData(isCrowded ? veteran() : player());
        FooterData::getData().setGashaPoint(isCrowded ? 49'950 : 650);
        MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kUnits);

        Ref<NavibarLayer> title = NavibarLayer::create();
        title->showTitle(isCrowded ? "星ふりの夜まつり 特別ステージ ふしぎな森のおく" : "ユニット一覧");
        title->showSubtext(isCrowded ? "強化するユニットと、その材料になるユニットを5体までえらんでください"
                                     : "強化するユニットをえらんでください");
        UIAnimation::rollDown(title);
        addChild(title, MainFrame::kNavibarZ);
        addChild(makeFoot(), MainFrame::kNavibarZ);
    }

private:
    Ref<BottomNavibarLayer> makeFoot()
    {
        Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
        foot->showBackGround();
        // Leads back to the gallery, since showBars pushed this scene on top of it.
        foot->showBackButton(bind(this, [] { popScene(); }));
        foot->showOptionButton(Sprite::createOrEmpty("cmn_sort_lv.png"), {}, {[] {}, 1});
        foot->showMarquee("unit", "unit_list");
        // There may be no filter layer, hence the check.
        if (CustomFilterLayer* dial = foot->getCustomFilterLayer()) dial->setTouchAccepted(true);
        UIAnimation::grow(foot);
        return foot;
    }
};

// The flag and the filters must be in place before scene() is called, because the scene reads them
// while it is built.
void showBars(bool isCrowded)
{
    BarScene::isCrowded = isCrowded;
    CustomFilterConfig filters;
    filters.filters = {{0, {1}, 1}, {7, {2}, 1}, {12, {3}, 1}, {0, {4}, 1, 3, 2}};
    PersonalDatabase::getInstance()->updateCustomFilterConfig(filters);
    Director::get().push(BarScene::scene());
}

void showHelpText(Node* hall)
{
    // Twelve paragraphs make a long text, the counterpart to the single line of showShortHelpText.
    std::string text;
    for (int i = 0; i < 12; ++i)
        text += "自分のターンに なかまに さわり、うしろへ ひっぱって はなします。100%の力で とびます。\n\n";
    HelpDetailPopup::mShowContents(hall, "なかまの とばしかた", text);
}

void showShortHelpText(Node* hall)
{
    HelpDetailPopup::mShowContents(hall, "勝ちと負け", "すべての ラウンドの 敵を たおすと 勝ちです。");
}

void showHelpPicture(Node* hall)
{
    HelpImageLayer::create(HelpImageLayer::kTimeAttack, 2)->showHelp(hall);
}

void showPointers(Node* hall)
{
    Ref<PointerSquare> square = PointerSquare::create(1.7f, 0.5f);
    square->setPosition(55, 460);
    hall->addChild(square, 5);
    Ref<PointerTriangle> triangles = PointerTriangle::create(PointerTriangle::kAllSides, {100, 26});
    triangles->setPosition(265, 460);
    hall->addChild(triangles, 5);
    // The three balloons stand below each other at 330, 230 and 130.
    float height = 330;
    for (const int number : {4, 48, 17}) {
        Ref<TutorialPopup> balloon = TutorialPopup::create(number);
        balloon->setPosition(160, height);
        hall->addChild(balloon, 5);
        balloon->showMessage();
        // The action hands its balloon to the function. Capturing the Ref instead would let the
        // balloon own an action that owns the balloon.
        balloon->run(sequence({delay(2), call([](TutorialPopup* said) { said->hideMessage(true); })}));
        height -= 100;
    }
    // The casts give both pointers one type, without which the list in braces could not be
    // deduced.
    for (Node* pointer : {static_cast<Node*>(square), static_cast<Node*>(triangles)})
        pointer->run(sequence({delay(2), removeSelf()}));
}

void showSelector(Node* hall)
{
    Ref<SelectorList> panel = SelectorList::create({280, 160}, {20, 200});
    hall->addChild(panel, 5);
    panel->show();
    // Open for one second, then hidden; the 0.3 seconds after that leave time for closing before
    // the panel is removed.
    panel->run(
        sequence({delay(1), call([](SelectorList* open) { open->hide(); }), delay(0.3f), removeSelf()}));
}

} // namespace

// The first four entries open a scene and leave the hall unused; the others show their things in
// it.
std::vector<Exhibit> barExhibits()
{
    return {
        {"bars", [](Node*) { showBars(false); }},
        {"crowded bars", [](Node*) { showBars(true); }},
        {"options", [](Node*) { ScreenRegister::open("OptionScene", ScreenChange::Push); }},
        {"help", [](Node*) { ScreenRegister::open("HelpCategoryScene", ScreenChange::Push); }},
        {"help text", &showHelpText},
        {"short help", &showShortHelpText},
        {"help picture", &showHelpPicture},
        {"pointers", &showPointers},
        {"pull-down", &showSelector},
    };
}
