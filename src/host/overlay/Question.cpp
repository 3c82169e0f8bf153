/*
 * Shows a panel with two buttons over a shade and passes the player's choice on. Both buttons and
 * the back key end in `answer`, which removes the node and calls the callback. The shade takes the
 * touches that the menu leaves, so a tap beside the buttons does nothing.
 */
#include "host/overlay/Question.h"

#include "engine/director/view.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"
#include "host/overlay/plate.h"

#include <limits>

using namespace engine;

namespace host {

namespace {

constexpr int kPriority = std::numeric_limits<int>::min(); // nothing of the game lies over it
constexpr int kShade = 130;
constexpr Size kPanel{292, 168}, kButton{120, 36};
constexpr float kTextWidth = 260, kFontSize = 13;
constexpr Colour kPaper{255, 248, 231}, kInk{27, 22, 54}, kGold{255, 201, 77}, kViolet{205, 196, 240};

Ref<Label> write(const std::string& text, Point place)
{
    // The width is fixed and long texts wrap; height 0 sets no limit.
    Ref<Label> label = Label::create(text, "", kFontSize, {kTextWidth, 0});
    label->setFillColour(kInk);
    label->setPosition(place);
    return label;
}

Ref<MenuItem> button(const std::string& text, Colour colour, float x)
{
    const Ref<Node> face = plate(kButton, colour, kInk);
    face->addChild(write(text, {kButton.width / 2, kButton.height / 2}));
    Ref<MenuItem> item = MenuItem::create(face);
    item->setPosition(x, 34);
    return item;
}

} // namespace

Question::Question(const std::string& text, const std::string& yes, const std::string& no, Answered answered)
    : answered_(std::move(answered))
{
    setOpacity(kShade);
    setTouchMode(TouchMode::Single);
    // One behind the menu: `touchBegan` accepts every touch, so at the front this layer would keep
    // them from the buttons.
    setTouchPriority(kPriority + 1);
    setTouchable(true);
    setHearsBackKey(true);

    const Ref<Node> panel = plate(kPanel, kPaper, kInk);
    panel->setPosition(View::kCentre);
    panel->addChild(write(text, {kPanel.width / 2, 108}));
    // The buttons stand at x 80 and 212, which leaves 12 points between them at a width of 120.
    const Ref<MenuItem> refuse = button(no, kViolet, kPanel.width / 2 - 66);
    const Ref<MenuItem> agree = button(yes, kGold, kPanel.width / 2 + 66);
    refuse->onTap(bind(this, [this] { answer(false); }));
    agree->onTap(bind(this, [this] { answer(true); }));
    const Ref<Menu> menu = Menu::create({refuse, agree});
    menu->setPosition(0, 0);
    menu->setTouchPriority(kPriority);
    panel->addChild(menu);
    addChild(panel);
}

bool Question::backKey()
{
    answer(false);
    return true;
}

void Question::answer(bool agrees)
{
    remove();
    // The callback is taken out of the member before it runs, so a second answer finds none and
    // calls nothing.
    if (const Answered answered = std::exchange(answered_, nullptr)) answered(agrees);
}

} // namespace host
