#include "framework/sound/CXSoundPlayer.h"
#include "framework/sound/Device.h"
#include "game/core/input/TouchUtil.h"
#include "game/core/sound/SoundNames.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/KemoCheckBox.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/framework/sound/Files.h"
#include "tests/game/ui/Pictures.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/Speaker.h"

using namespace engine;

namespace {

/// Two buttons, 104 x 40 points, each in a menu of its own.
class Buttons : public StageTest {
protected:
    Buttons()
    {
        for (const auto& [button, menu] : {std::pair(first, menus[0]), std::pair(second, menus[1])}) {
            button->setIsRapid(true);
            menu->addChild(button);
            scene->addChild(menu);
        }
        first->setPosition(kFirst);
        second->setPosition(kSecond);
    }

    static constexpr Point kFirst{100, 300}, kSecond{100, 100}, kTab{100, 200}, kBeside{300, 450};
    const bool painted = paintPictures({"a.png", "b.png"});
    int taps = 0;
    Ref<MenuItemSpriteButton> first = MenuItemSpriteButton::create("a.png", count(taps));
    Ref<MenuItemSpriteButton> second = MenuItemSpriteButton::create("b.png", count(taps));
    Ref<MenuSpriteButtonKemo> menus[2] = {MenuSpriteButtonKemo::create(), MenuSpriteButtonKemo::create()};
};

TEST_F(Buttons, SinkUnderTheFingerAndSpringBackBeforeTheyAnswer)
{
    const Rect place = first->image()->bounds();
    Hand::down(kFirst);
    frames(4);
    EXPECT_FLOAT_EQ(first->image()->scale(), 0.97f);
    EXPECT_EQ(taps, 0);
    Hand::up(kFirst);
    frames(3);
    EXPECT_EQ(taps, 1);
    frames(1);
    EXPECT_EQ(first->image()->bounds(), place);
}

TEST_F(Buttons, LeaveTheirPictureAsLargeAsItWasMade)
{
    const Ref<Sprite> picture = Sprite::create("a.png");
    picture->setScale(0.5f);
    first->mSetImage(picture);
    EXPECT_EQ(first->contentSize(), Size(52, 20));
    Hand::tap(kFirst);
    frames(20);
    EXPECT_EQ(picture->toWorld({104, 0}) - picture->toWorld({0, 0}), Point(52, 0));
}

TEST_F(Buttons, AnswerOnceWhateverTheFingersDo)
{
    struct Case {
        const char* name;
        std::function<void()> play;
        int taps;
    };
    const Ref<MenuItem> tab = MenuItem::create("b.png"); // answers at once
    tab->onTap(count(taps));
    tab->setPosition(kTab);
    menus[1]->addChild(tab);
    const auto tapBoth = [](Point one, Point other) {
        Hand::down(one, 1);
        Hand::down(other, 2);
        Hand::up(one, 1);
        Hand::up(other, 2);
    };
    const Case cases[] = {
        {"a double tap", [] { Hand::tap(kFirst), Hand::tap(kFirst); }, 1},
        {"two buttons at once", [&] { tapBoth(kFirst, kSecond); }, 1},
        {"a button and a tab at once", [&] { tapBoth(kFirst, kTab); }, 1},
        {"one after the other", [this] { Hand::tap(kFirst), frames(10), Hand::tap(kSecond); }, 2},
        {"off the button", [] { Hand::down(kFirst), Hand::move(kBeside), Hand::up(kBeside); }, 0},
        {"off and back", [] { Hand::drag(kFirst, kBeside, 2), Hand::move(kFirst), Hand::up(kFirst); }, 1},
    };
    for (const Case& one : cases) {
        taps = 0;
        one.play();
        frames(20);
        EXPECT_EQ(taps, one.taps) << one.name;
    }
}

TEST_F(Buttons, AndRowsOfListsAnswerOneAtATime)
{
    const Ref<Node> rows[] = {Node::create(), Node::create()};
    for (const Ref<Node>& row : rows)
        scene->addChild(row);
    const auto choose = [this](Node* row) { // as a list tells of a tap
        UIAnimation::runPushDownButtonAnimation(row);
        UIAnimation::runButtonReleaseAnimation(row);
        UIAnimation::runButtonReleaseAnimation(row, call(count(taps)));
    };
    choose(rows[0]);
    frames(5);
    choose(rows[0]);
    choose(rows[1]);
    Hand::tap(kFirst);
    frames(20);
    EXPECT_EQ(taps, 1);
    choose(rows[1]);
    frames(20);
    EXPECT_EQ(taps, 2);
}

TEST_F(Buttons, ForgetATapWhenTheyLeaveOrAreLockedMeanwhile)
{
    Hand::tap(kFirst);
    menus[0]->setTouchable(false); // as a dialog does it
    frames(10);
    EXPECT_EQ(taps, 0);
    menus[0]->setTouchable(true);

    Hand::tap(kFirst);
    menus[0]->remove(false);
    frames(10);
    scene->addChild(menus[0]);
    frames(10);
    EXPECT_EQ(taps, 0);

    Hand::tap(kSecond); // and don't keep the others from answering
    frames(10);
    EXPECT_EQ(taps, 1);
}

TEST_F(Buttons, DoNotAnswerOnceTheScreenIsLeft)
{
    int wait = 0;
    for (Hand::tap(kFirst); taps == 0; ++wait)
        frames(1);
    Hand::tap(kFirst);
    frames(wait - 1);
    director.push(Scene::create()); // the back key was a little faster
    frames(1);
    EXPECT_EQ(taps, 1) << "a second way back would skip a screen";
}

TEST_F(Buttons, MayAnswerByLeavingTheScreen)
{
    first->onTap(bind(scene.get(), [this] { menus[0]->remove(), first = nullptr; }));
    Hand::tap(kFirst);
    frames(10);
    EXPECT_EQ(menus[0]->parent(), nullptr);
    Hand::tap(kSecond);
    frames(10);
    EXPECT_EQ(taps, 1);
}

TEST_F(Buttons, ListenToTheFirstFingerAloneWhereAScreenWantsIt)
{
    TouchUtil::getInstance()->setMode(TouchUtil::Mode::FirstFinger);
    Hand::down(kBeside, 1);
    Hand::down(kFirst, 2);
    Hand::up(kFirst, 2);
    frames(10);
    EXPECT_EQ(taps, 0);
    TouchUtil::getInstance()->setMode(TouchUtil::Mode::EveryFinger);
    Hand::up(kBeside, 1);
}

TEST_F(Buttons, WithoutAPictureCannotBeTapped)
{
    first->mSetImage(nullptr);
    Hand::tap(kFirst);
    frames(10);
    EXPECT_EQ(taps, 0);
}

TEST_F(Buttons, InAListLetGoWhenTheFingerMovesOn)
{
    const Ref<MenuItem> row = MenuItem::create("a.png");
    row->setPosition(200, 200);
    row->onTap(count(taps));
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({row});
    scene->addChild(menu);
    for (const auto& [points, expected] : {std::pair(10.0f, 1), std::pair(10.5f, 0)}) {
        taps = 0;
        Hand::drag({200, 200}, {200, 200 + points}, 3);
        Hand::up({200, 200 + points});
        EXPECT_EQ(taps, expected) << points;
        EXPECT_EQ(menu->isMoved(), expected == 0);
    }
}

TEST_F(Buttons, SoundInListsAsElsewhere)
{
    using gorvanApp::sound::CXPort;
    using gorvanApp::sound::CXSoundPlayer;
    using gorvanBase::Sound::Device;
    const std::string sound = soundFile(SOUND_SE::kDecide);
    const MemoryAssets assets{MemoryAssets::Files{{sound, oggBytes("tone")}}};
    Speaker speaker;
    ASSERT_TRUE(Device::initialize());
    CXSoundPlayer& player = CXSoundPlayer::instance();
    const auto isHeard = [&] {
        frames(20);
        return std::ranges::any_of(player.getPortList().all(), [&](const CXPort& port) {
            return port.holds(sound) &&
                   Device::getDevice().getPortStatus(port.getPortNo()) == Device::kPortPlaying;
        });
    };
    const auto sounds = [&](Point place) {
        player.stopAllSound();
        Hand::tap(place);
        return isHeard();
    };
    const Ref<MenuItemSpriteButton> row = MenuItemSpriteButton::create("a.png", count(taps));
    row->setPosition(200, 200);
    const Ref<KemoScrollMenu> list = KemoScrollMenu::create({row});
    scene->addChild(list);

    EXPECT_TRUE(sounds(kFirst));
    EXPECT_TRUE(sounds({200, 200}));
    list->setSeCancel(true);
    EXPECT_FALSE(sounds({200, 200}));
    EXPECT_EQ(taps, 3);

    player.stopAllSound();
    Hand::down(kFirst);
    first->setVisible(false);
    Hand::up(kFirst);
    EXPECT_FALSE(isHeard()) << "it has gone under the finger";
    player.getPortList().unbind(player.getPortList().all());
    Device::terminate();
}

TEST_F(Buttons, ACheckBoxShowsItsTickAtOne)
{
    const Ref<ToggleItem> box = KemoCheckBox::create("a.png", "b.png", 0, count(taps));
    const auto shows = [&](const char* picture) {
        const MenuItem& face = *box->faces()[static_cast<size_t>(box->index())];
        return as<Sprite>(face.normalPicture())->texture() == Textures::find(picture);
    };
    EXPECT_TRUE(shows("b.png"));
    box->activate();
    EXPECT_TRUE(shows("a.png"));
    EXPECT_EQ(taps, 1);
}

} // namespace
