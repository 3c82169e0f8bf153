#include "engine/input/back_key.h"
#include "engine/ui/menu.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/tutorial/PointerTriangle.h"
#include "game/ui/tutorial/TutorialPopup.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

using namespace engine;

namespace {

/// A screen with a list on it.
class Overlays : public StageTest {
protected:
    Overlays()
    {
        paintPictures({HelpImageLayer::kFrogPool}, 320, 480);
        paintPictures({"cmn_close_btn.png", "tutorial_fukidashi_middle.png", "one.png", "two.png"});
        list->setTouchable(true);
        screen->addChild(list);
        scene->addChild(screen);
        frames(1);
    }
    Ref<HelpImageLayer> help(float delay)
    {
        Ref<HelpImageLayer> help = HelpImageLayer::create(HelpImageLayer::kFrogPool, delay);
        help->showHelp(screen, nullptr, count(closed));
        frames(31);
        EXPECT_FALSE(list->isTouchable());
        return help;
    }
    bool isClosed(const Ref<HelpImageLayer>& help)
    {
        frames(60);
        return closed == 1 && !help->parent() && list->isTouchable();
    }

    static constexpr Point kClose{160, 45};
    Ref<Layer> screen = Layer::create(), list = Layer::create();
    int closed = 0;
};

TEST_F(Overlays, APageOfHelpWaitsToBeRead)
{
    const Ref<HelpImageLayer> page = help(3);
    Hand::tap(kClose);
    frames(120);
    EXPECT_TRUE(page->parent());
    frames(61);
    Hand::tap(kClose);
    frames(20);
    EXPECT_TRUE(isClosed(page));
}

TEST_F(Overlays, TheBackKeyClosesAPageOfHelpAtAnyTime)
{
    const Ref<HelpImageLayer> page = help(3);
    pressBackKey();
    frames(1);
    pressBackKey();
    EXPECT_TRUE(isClosed(page));
}

TEST_F(Overlays, ABalloonPopsUpAndShrinksAway)
{
    EXPECT_FALSE(TutorialPopup::create(-1));
    EXPECT_FALSE(TutorialPopup::create(TutorialPopup::kNaviCount));
    Ref<TutorialPopup> balloon = TutorialPopup::create(48);
    EXPECT_EQ(balloon->getLabel()->text(), "クエストでは次々と敵が現れ、\nバトルが開始するッ！");
    EXPECT_FALSE(balloon->isVisible());
    screen->addChild(balloon);
    EXPECT_FLOAT_EQ(balloon->showMessage(), 0.5f);
    EXPECT_TRUE(balloon->isShowRunAction());
    frames(31);
    EXPECT_FALSE(balloon->isShowRunAction());
    EXPECT_EQ(balloon->scale(), 1);

    EXPECT_FLOAT_EQ(balloon->hideMessage(false, count(closed)), 0.26f);
    frames(18);
    EXPECT_FALSE(balloon->isHideRunAction());
    EXPECT_EQ(balloon->scale(), 0);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(balloon->parent());
    balloon->showMessage(); // once more
    frames(31);
    EXPECT_EQ(balloon->scale(), 1);
    balloon->hideMessage(true);
    frames(18);
    EXPECT_FALSE(balloon->parent());
}

TEST_F(Overlays, TrianglesStandOnTheSidesThatTheirTypeNames)
{
    const struct {
        int type;
        std::vector<float> rotations;
    } cases[] = {
        {0, {0}}, {1, {180}}, {2, {270}}, {3, {90}}, {4, {0, 180}}, {5, {270, 90}}, {6, {0, 180, 270, 90}},
        {7, {}}};
    for (const auto& c : cases) {
        const Ref<PointerTriangle> pointer = PointerTriangle::create(c.type, {100, 40});
        std::vector<float> rotations;
        for (Node* triangle : pointer->children())
            rotations.push_back(triangle->rotation());
        EXPECT_EQ(rotations, c.rotations) << c.type;
    }
    EXPECT_EQ(PointerTriangle::create(2, {100, 40})->children()[0]->position(), Point(-50, 0));
}

TEST_F(Overlays, AGroundTurnsOnlyFromAnotherOne)
{
    const struct {
        const char* picture;
        float scale, fade;
        size_t shown;
    } cases[] = {{"one.png", 1.5f, 0, 1},
                 {"one.png", 1.5f, 0.4f, 1},
                 {"two.png", 1, 0.4f, 2},
                 {"one.png", 1.5f, 0, 1}};
    for (const auto& c : cases) {
        const Ref<BackgroundLayer> ground = BackgroundLayer::create(c.picture, c.scale, c.fade);
        ASSERT_EQ(ground->children().size(), c.shown) << c.picture;
        EXPECT_EQ(ground->children()[0]->scale(), 1.5f) << "that of the old one below";
    }

    screen->addChild(BackgroundLayer::create("one.png"));
    screen->remove();
    BackgroundLayer::create("two.png"); // on a screen above, which has gone
    scene->addChild(screen);
    EXPECT_EQ(BackgroundLayer::create("one.png")->children().size(), 1u);
}

TEST_F(Overlays, TapsSparkleAndGoOnToTheScreen)
{
    int taps = 0;
    Ref<Menu> menu = Menu::create({MenuItem::create("one.png")});
    as<MenuItem>(menu->children()[0])->onTap(count(taps));
    Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
    screen->addChild(menu);
    screen->addChild(effect);
    Hand::down({160, 240});
    EXPECT_EQ(effect->children().size(), 1u);
    Hand::up({160, 240});
    EXPECT_EQ(taps, 1);
    frames(3); // the animation is missing here: its end comes at once
    EXPECT_TRUE(effect->children().empty());

    Ref<Node> plate = Node::create();
    plate->setContentSize({200, 300});
    screen->addChild(plate);
    TouchInterceptLayer::create()->sneakInView(plate);
    Hand::tap({160, 240});
    EXPECT_EQ(taps, 1);
    Hand::tap({201, 240}); // beside the plate
    EXPECT_EQ(taps, 2);

    Hand::down({201, 240});
    ASSERT_FALSE(effect->children().empty());
    effect->remove(); // as when another screen comes
    EXPECT_TRUE(effect->children().empty()) << "the old sparks come back with the screen";
}

} // namespace
