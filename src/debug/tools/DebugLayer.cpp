/*
 * Lays a hidden menu over a screen, opens it at a pull of two fingers and runs the tapped items.
 * While closed, the layer listens to all touches to measure the pull; while open, it takes single
 * ones. update() polls the menu in each frame and hands a tapped tag to chosen(), which derived
 * classes can extend. Labels are brought up to date when the menu opens and after a tap that
 * leaves it open.
 */
#include "debug/tools/DebugLayer.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "game/core/handover/DebugData.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace {

enum Priority { kGroundPriority = -129, kMenuPriority = -130, kListPriority = -131 };

/// Nothing below the open menu is touched by accident.
class DebugMenuBg : public ColorLayer {
public:
    DebugMenuBg()
    {
        setColour({60, 60, 60});
        setOpacity(200);
        setContentSize({View::kDesign.width * 2 / 3, View::kDesign.height});
        setTouchMode(TouchMode::Single);
        setTouchPriority(kGroundPriority);
        setTouchable(true);
    }
    bool touchBegan(Touch* touch) override { return isVisible() && bounds().contains(touch->location()); }
};

// Counts the node itself and everything below it, so a node without children gives 1.
int countNodes(const Node& node)
{
    int count = 1;
    for (const Node* child : node.children())
        count += countNodes(*child);
    return count;
}

} // namespace

bool DebugLayer::init()
{
    const Ref<DebugMenuBg> ground = make<DebugMenuBg>();
    addChild(ground, 0);
    ground_ = ground;

    const Ref<ScrollView> list = ScrollView::create(View::kDesign);
    list->setDirection(ScrollView::Direction::Vertical);
    list->setTouchPriority(kListPriority);
    // The menu lies inside the list, so a touch has to get past the list to reach an item.
    list->setSwallowsTouches(false);
    addChild(list, 1);
    list_ = list;
    const Ref<DebugMenu> menu = DebugMenu::create(DebugMenu::kLeft, {10, 0});
    menu->setTouchPriority(kMenuPriority);
    list->container()->addChild(menu);
    menu_ = menu;
    // addItem() needs the menu and the list, which exist from here on. A derived class therefore
    // adds its own items after this init().
    addItem(kCloseTag, "メニューを閉じる");
    addItem(kTimesTag, "アニメログ : OFF");
    addItem(kObjectsTag, "Object : 0");
    menu->getMenuItem(kObjectsTag)->setEnabled(false);

    mClose();
    setTouchable(true);
    startUpdate();
    return Layer::init();
}

void DebugLayer::addItem(int tag, const std::string& text)
{
    menu_->setItem(tag, text);
    const float height = std::max(menu_->getHeight(), View::kDesign.height); // a short list stays at the top
    // The menu hangs from the top of the container, and the offset below brings that top into
    // view: a menu of 700 in a view 480 high is shifted by 480 - 700 = -220.
    menu_->setPosition(menu_->position().x, height);
    list_->container()->setContentSize({View::kDesign.width, height});
    list_->setOffset({0, View::kDesign.height - height});
}

void DebugLayer::mOpen()
{
    isOpen_ = true;
    setTouchMode(TouchMode::Single);
    setTouchPriority(kGroundPriority);
    ground_->setVisible(true);
    list_->setVisible(true);
    mRefresh();
}

void DebugLayer::mClose()
{
    isOpen_ = false;
    setTouchMode(TouchMode::AllTouches);
    setTouchPriority(0);
    ground_->setVisible(false);
    list_->setVisible(false);
}

void DebugLayer::mRefresh()
{
    menu_->changeItemLabel(kTimesTag, gGetDebugData().showsTimes ? "アニメログ : ON" : "アニメログ : OFF");
    if (const Scene* scene = Director::get().running())
        menu_->changeItemLabel(kObjectsTag, fill("Object : %d", {countNodes(*scene)}));
}

void DebugLayer::update(float)
{
    if (const int tag = menu_->getSelectedItemTag(); tag != kNoTag) chosen(tag);
}

void DebugLayer::chosen(int tag)
{
    if (tag == kCloseTag) return mClose();
    if (tag == kTimesTag) gGetDebugData().showsTimes = !gGetDebugData().showsTimes;
    mRefresh();
}

void DebugLayer::touchesBegan(const Touches& touches)
{
    // Start and present place are the same at first, so a finger that doesn't move counts as a
    // pull of 0.
    for (const Touch* touch : touches)
        if (touch->id() < 2) pulls_[touch->id()] = {touch->location().y, touch->location().y};
}

void DebugLayer::touchesMoved(const Touches& touches)
{
    for (const Touch* touch : touches)
        if (touch->id() < 2) pulls_[touch->id()].moved = touch->location().y;
}

void DebugLayer::touchesEnded(const Touches&)
{
    constexpr float kFarEnough = 100;
    // y falls as a finger moves down: from 400 to 290 is a pull of 110. A finger that isn't there
    // has 0 - 0, so one alone doesn't open the menu.
    const bool opens =
        std::ranges::all_of(pulls_, [](const Pull& pull) { return pull.began - pull.moved >= kFarEnough; });
    // The first finger to be lifted ends the gesture for both, and the next one starts from
    // nothing.
    for (Pull& pull : pulls_)
        pull = {};
    if (opens) mOpen();
}
