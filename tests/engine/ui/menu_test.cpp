#include "engine/ui/menu.h"

#include "engine/director/view.h"
#include "engine/ui/scroll_view.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

Ref<Node> picture(Size size)
{
    Ref<Node> picture = Node::create();
    picture->setContentSize(size);
    return picture;
}

class MenuTest : public StageTest {
protected:
    /// A button of 40 x 40 in a menu of its own whose corner is that of the screen.
    Ref<MenuItem> button(Point at, int& taps, Node* parent = nullptr)
    {
        const Ref<MenuItem> item = MenuItem::create(picture({40, 40}), picture({40, 40}));
        item->setPosition(at);
        item->onTap(count(taps));
        const Ref<Menu> menu = Menu::create({item});
        menu->setPosition(0, 0);
        (parent ? parent : scene.get())->addChild(menu);
        return item;
    }
};

/// Takes single touches without swallowing them, and counts the cancels.
class Page : public Layer {
public:
    Page()
    {
        setTouchMode(TouchMode::Single);
        setSwallowsTouches(false);
        setTouchable(true);
    }
    int cancels = 0;
    std::function<void()> onMove = [] {};
    bool touchBegan(Touch*) override { return true; }
    void touchMoved(Touch*) override { onMove(); }
    void touchCancelled(Touch*) override { ++cancels; }
};

} // namespace

TEST_F(MenuTest, SelectsTheItemUnderTheFingerAndActivatesItOnRelease)
{
    int taps = 0;
    const Ref<MenuItem> item = button({100, 100}, taps);
    Hand::down({81, 100});
    EXPECT_TRUE(item->isSelected());
    EXPECT_TRUE(item->selectedPicture()->isVisible());
    EXPECT_FALSE(item->normalPicture()->isVisible());
    Hand::move({79, 100});
    EXPECT_FALSE(item->isSelected());
    Hand::move({110, 110});
    EXPECT_TRUE(item->isSelected());
    EXPECT_EQ(taps, 0);
    Hand::up({110, 110});
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(item->isSelected());
    EXPECT_EQ(as<Menu>(item->parent())->selectedItem(), item) << "until the next touch";

    item->setEnabled(false);
    Hand::tap({100, 100});
    item->activate();
    EXPECT_EQ(taps, 1);
}

TEST_F(MenuTest, AFingerPressesOnlyTheItemThatItHasLandedOn)
{
    int noes = 0, yeses = 0;
    const Ref<MenuItem> no = button({100, 100}, noes), yes = MenuItem::create(picture({40, 40}));
    yes->setPosition(200, 100);
    yes->onTap(count(yeses));
    no->parent()->addChild(yes);

    Hand::drag({100, 100}, {200, 100}, 5);
    EXPECT_FALSE(no->isSelected());
    EXPECT_FALSE(yes->isSelected());
    Hand::up({200, 100});
    EXPECT_EQ(yeses, 0);

    Hand::drag({100, 100}, {200, 100}, 5);
    Hand::move({100, 100});
    EXPECT_TRUE(no->isSelected());
    Hand::up({100, 100});
    EXPECT_EQ(noes, 1);

    // What has come under a finger wasn't pressed by it.
    Hand::down({100, 100});
    no->remove();
    yes->setPosition(100, 100);
    Hand::move({101, 100});
    Hand::up({101, 100});
    EXPECT_EQ(yeses, 0);
    EXPECT_EQ(noes, 1);
}

TEST_F(MenuTest, AnItemMayRemoveItsMenuAndItsScreenWhenTapped)
{
    std::string book;
    struct Screen : Scene {
        explicit Screen(std::string& book) : book(book) {}
        ~Screen() override { book += "dies "; }
        std::string& book;
    };
    struct Item : MenuItem {
        explicit Item(std::string& book) : book(book) {}
        ~Item() override { book += "dies "; }
        void tapToLeave()
        {
            parent()->remove();
            Director::get().replace(Scene::create());
            book += "tapped ";
        }
        std::string& book;
    };
    {
        const Ref<Item> item = make<Item>(book);
        item->setNormalPicture(picture({40, 40}));
        item->onTap(bind(item.get(), &Item::tapToLeave));
        const Ref<Screen> screen = make<Screen>(book);
        screen->addChild(Menu::create({item}));
        director.replace(screen);
    }
    frames(1);
    Hand::down(View::kCentre);
    Input::get().touchEnded(0, View::kCentre);
    director.post([&] { book += "frame goes on "; });
    frames(1);
    EXPECT_EQ(book, "tapped frame goes on dies dies ");
}

TEST_F(MenuTest, ALaterMenuWinsOverABlockerOfEqualPriorityWhateverTheZ)
{
    int blocked = 0, taps = 0;
    const Ref<MenuItem> blocker = button({160, 240}, blocked);
    blocker->setNormalPicture(picture({320, 480}));
    blocker->parent()->setZ(100);
    button({100, 100}, taps);
    Hand::tap({100, 100});
    Hand::tap({200, 200});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(blocked, 1);
}

TEST_F(MenuTest, APageThatDisablesItemsOnADragKeepsThemFromBeingActivated)
{
    int taps = 0;
    const Ref<MenuItem> box = button({100, 100}, taps);
    const Ref<Page> page = make<Page>();
    page->setTouchPriority(-1);
    scene->addChild(page);
    Hand::tap({100, 100});
    EXPECT_EQ(taps, 1);

    page->onMove = [&] { box->setEnabled(false); };
    Hand::drag({100, 100}, {105, 100}, 2);
    Hand::up({105, 100});
    EXPECT_EQ(taps, 1);
}

TEST_F(MenuTest, ARestingFingerActivatesNothingThatHasGoneMeanwhile)
{
    int taps = 0;
    const Ref<MenuItem> item = button({100, 100}, taps);
    Menu& menu = *as<Menu>(item->parent());
    struct Case {
        const char* name;
        std::function<void()> go, comeBack;
    };
    const Case cases[] = {
        {"the item is hidden", [&] { item->setVisible(false); }, [&] { item->setVisible(true); }},
        {"the item is taken away", [&] { item->remove(); }, [&] { menu.addChild(item); }},
        {"the menu is hidden", [&] { menu.setVisible(false); }, [&] { menu.setVisible(true); }},
        {"the menu is disabled", [&] { menu.setEnabled(false); }, [&] { menu.setEnabled(true); }},
    };
    for (const Case& c : cases) {
        taps = 0;
        Hand::down({100, 100});
        c.go();
        Hand::up({100, 100});
        EXPECT_EQ(taps, 0) << c.name;
        EXPECT_FALSE(item->isSelected()) << c.name;
        c.comeBack();
        Hand::tap({100, 100});
        EXPECT_EQ(taps, 1) << c.name;
    }
}

TEST_F(MenuTest, ALockedTreeLetsGoOfItsFingers)
{
    int taps = 0;
    const Ref<MenuItem> item = button({100, 100}, taps);
    const Ref<Page> list = make<Page>();
    list->setTouchPriority(-1);
    scene->addChild(list);
    Hand::down({100, 100});

    std::vector<std::pair<Ref<Layer>, bool>> flags;
    visit(scene, [&](Node* node) {
        if (Layer* layer = as<Layer>(node)) {
            flags.emplace_back(layer, layer->isTouchable());
            layer->setTouchable(false);
        }
    });
    int answered = 0;
    button({100, 100}, answered); // a dialog's, added after the lock
    frames(1);
    EXPECT_FALSE(item->isSelected());
    EXPECT_EQ(list->cancels, 1);
    Hand::up({100, 100});
    EXPECT_EQ(taps, 0);
    Hand::tap({100, 100});
    EXPECT_EQ(answered, 1);

    for (const auto& [layer, touchable] : flags)
        layer->setTouchable(touchable);
    scene->children()[2]->remove();
    frames(24); // or it would be a double tap
    Hand::tap({100, 100});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(list->cancels, 1);
}

TEST_F(MenuTest, WhatCannotBeSeenCannotBeTapped)
{
    int taps = 0;
    const Ref<ScrollView> list = ScrollView::create({100, 100});
    list->setPosition(50, 50);
    list->container()->setContentSize({100, 300});
    scene->addChild(list);
    const Ref<MenuItem> item = button({50, 50}, taps, list->container());
    Hand::tap({100, 100});
    EXPECT_EQ(taps, 1);

    list->setOffset({0, -80}); // the button now lies at y 20, below the list's lower end
    Hand::tap({100, 20});
    EXPECT_EQ(taps, 1);
    list->setOffset({0, 0});
    list->setVisible(false);
    Hand::tap({100, 100});
    EXPECT_EQ(taps, 1);
}

TEST_F(MenuTest, APopupThatHasNotBegunToGrowTakesNoTaps)
{
    int taps = 0;
    const Ref<Layer> popup = Layer::create();
    scene->addChild(popup);
    button({100, 100}, taps, popup);
    popup->setScale(0);
    Hand::tap({100, 100});
    Hand::tap({0, 0});
    EXPECT_EQ(taps, 0);
}

TEST_F(MenuTest, AMenuFollowsOneFingerAtATime)
{
    int first = 0, second = 0;
    const Ref<MenuItem> left = button({100, 100}, first);
    const Ref<MenuItem> right = MenuItem::create(picture({40, 40}));
    right->setPosition(200, 100);
    right->onTap(count(second));
    left->parent()->addChild(right);
    Hand::down({100, 100}, 0);
    Hand::down({200, 100}, 1);
    Hand::up({200, 100}, 1);
    Hand::up({100, 100}, 0);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 0);
}

TEST_F(MenuTest, AToggleShowsItsNextFaceBeforeItCalls)
{
    const Ref<ToggleItem> toggle =
        ToggleItem::create({MenuItem::create(picture({40, 40})), MenuItem::create(picture({60, 20}))});
    std::vector<int> seen;
    toggle->onTap([&](ToggleItem* sender) { seen.push_back(sender->index()); });
    toggle->setIndex(1);
    EXPECT_TRUE(seen.empty());
    EXPECT_EQ(toggle->contentSize(), (Size{60, 20}));
    toggle->activate();
    toggle->activate();
    EXPECT_EQ(seen, (std::vector{0, 1}));
    EXPECT_FALSE(toggle->faces()[0]->isVisible());
}

TEST_F(MenuTest, OpacityAndColourReachThePictures)
{
    const Ref<MenuItem> item = MenuItem::create(picture({40, 40}));
    const Ref<Menu> menu = Menu::create({item});
    menu->setOpacity(100);
    menu->setColour({1, 2, 3});
    EXPECT_EQ(item->normalPicture()->opacity(), 100);
    EXPECT_EQ(item->normalPicture()->colour(), Colour(1, 2, 3));
}
