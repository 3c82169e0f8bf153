/*
 * Builds the parts of a lesson, which are the text box, the pointing finger and unseen tap areas,
 * and runs lessons that are only read. Such a lesson is a loop through showNextStep: it clears the
 * page, builds the next one from the table and adds a page turner whose tap calls it again. After
 * each page taps are ignored for a moment, and a call past the last step hands the input back and
 * ends the guide.
 */
#include "game/ui/tutorial/Guide.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr FontDefinition kText{.font = "TT_TelopMin-H", .size = 14, .align = Align::Left, .colour = kBlack};
constexpr Point kNextMarkPlace{277, 18};
constexpr float kNextMarkDelay = 0.5f;
constexpr Point kSlideWay{0, 100};
constexpr float kSlideSeconds = 1.0f / 12;
constexpr float kDoubleTapSeconds = 0.3f; // it turns one text, so that each is seen
constexpr float kFooterReach = 100;
constexpr float kHandLength = 50;

Ref<Node> createLoop(const char* animation, Point place)
{
    Ref<GXSSPlayerKemo> loop = GXSSPlayerKemo::create(animation, 0);
    loop->setAnchor(Anchor::kLowerLeft);
    loop->setPosition(place);
    return loop;
}

Ref<Layer> createArea(const Callback& tapped, const Rect& area, const char* purpose)
{
    // The item has no picture to take a size from, so without the next line there would be no area
    // to hit.
    Ref<MenuItem> button = MenuItem::create();
    button->setContentSize(area.size());
    button->setPosition(area.centre());
    button->setPurpose(purpose);
    button->onTap(tapped);
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    menu->setSeCancel(true);
    return menu;
}

} // namespace

Ref<Sprite> Guide::createBox(const Message& message)
{
    Ref<Sprite> box = Sprite::createOrEmpty("znf_waku_white.png");
    box->setAnchor(message.anchor);
    box->setPosition(message.place);
    put(box, KemoLabelTTF::create(message.text, kText), {message.indent, middleOf(box).y}, Anchor::kLeft);
    if (message.hasNextMark)
        put(box, GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0), kNextMarkPlace, Anchor::kLowerLeft)
            ->setDelayPlay(kNextMarkDelay);

    // Both slides end at the message's place. Slide starts 100 below and rises, so a box for y =
    // 80 begins at -20; SlideDown starts 100 above.
    if (message.entrance == Entrance::Slide || message.entrance == Entrance::SlideDown) {
        box->setPosition(message.place + (message.entrance == Entrance::Slide ? -kSlideWay : kSlideWay));
        box->run(moveTo(kSlideSeconds, message.place));
    }
    if (message.entrance == Entrance::Grow) {
        UIAnimation::grow(box);
        UIAnimation::fadeInAll(box);
    }
    return box;
}

Ref<Node> Guide::createFinger(Point place)
{
    return createLoop("tutorial_finger_tap_here_0001_anime_1.ssd", place);
}

Ref<Node> Guide::createSmallFinger(Point place, float delaySeconds)
{
    Ref<Node> finger = createLoop("tutorial_finger_tap_here_075_0001_anime_1.ssd", place);
    // Unseen until the delay is over. The turn below is a separate action, so it runs beside the
    // delay and fade, not after them: at {160, 60} the hand turns to 180, at {20, 60} to -90, and
    // above a height of 100 it stays as it is.
    finger->setOpacity(0);
    finger->run(sequence({delay(delaySeconds), fadeIn(0.15f)}));
    // The hand comes from above then, and at the left edge from the right.
    if (place.y <= kFooterReach) finger->run(rotateTo(0.5f, place.x < kHandLength ? -90 : 180));
    return finger;
}

Ref<Layer> Guide::createTapArea(const Callback& tapped, const Rect& area)
{
    return createArea(tapped, area, "");
}

Ref<Layer> Guide::createPageTurner(const Callback& tapped, const Rect& area)
{
    return createArea(tapped, area, kTurnPage);
}

// A lesson that is read
// ----------------------------------------------------------------------------------------------------

Guide::Guide(std::vector<Step> steps, Callback ended)
    : ModalLayer({}), steps_(std::move(steps)), ended_(std::move(ended))
{
}

Guide* Guide::show(Node* screen, std::vector<Step> steps, const Callback& ended)
{
    Ref<Guide> guide = make<Guide>(std::move(steps), ended);
    guide->takeInput(screen);
    screen->addChild(guide, kZ);
    guide->showNextStep();
    return guide;
}

void Guide::ignoreTapsFor(float seconds)
{
    // Taps in this time are dropped, not kept for later. The flag holds back showNextStep itself,
    // whoever calls it.
    ignoresTaps_ = true;
    after<&Guide::hearTaps>(seconds);
}

void Guide::showNextStep()
{
    if (ignoresTaps_) return;
    // Box, page turner and whatever decorate added are all children of the guide, so this clears
    // the whole former page.
    removeAllChildren();
    // next_ is the step to show, not the one on screen. With two steps, the first call shows step
    // 0, the second step 1, and the third finds 2 and ends; an empty table ends within show.
    if (next_ == steps_.size()) {
        giveTouchesBack();
        giveBackKeyBack();
        remove();
        return ended_();
    }
    // A copy, so that setting the mark leaves the table as it was given.
    Step step = steps_[next_++];
    step.message.hasNextMark = true;
    if (step.decorate) step.decorate(this);
    addChild(createBox(step.message), 1);
    // Lies above the box, which is at 1, so that a tap on the text turns the page too.
    addChild(createPageTurner(bind(this, &Guide::showNextStep)), 2);
    ignoreTapsFor(kDoubleTapSeconds);
}
