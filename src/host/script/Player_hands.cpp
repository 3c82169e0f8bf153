// The commands that touch the screen.

#include "host/script/Player.h"

#include "engine/director/view.h"
#include "engine/input/input.h"
#include "engine/input/text_input.h"
#include "engine/input/touch_router.h"
#include "engine/ui/menu.h"
#include "host/script/ScreenView.h"

#include <algorithm>
#include <cmath>

namespace host {

using engine::Input;
using engine::Point;
using engine::Rect;

namespace {

constexpr float kTapPatience = 5; // seconds that `tap` waits for a button to be there, at rest and uncovered
constexpr float kLongestWayHome = 300; // seconds, with a download

/// The largest thing that cuts off what is in it.
const ScreenView::Seen* findList(const std::vector<ScreenView::Seen>& seen)
{
    const auto area = [](const ScreenView::Seen& one) {
        return one.node->clips() ? one.place.size().width * one.place.size().height : 0;
    };
    const auto list = std::ranges::max_element(seen, {}, area);
    return list != seen.end() && area(*list) > 0 ? &*list : nullptr;
}

/// Where the things inside a list are, to the point: the same again when it hasn't moved.
std::vector<Point> placesIn(const ScreenView::Seen& list, const std::vector<ScreenView::Seen>& seen)
{
    std::vector<Point> places;
    for (const ScreenView::Seen& one : seen) {
        const engine::Node* owner = one.node;
        while (owner && owner != list.node)
            owner = owner->parent();
        const Point at = one.node->toWorld({});
        if (owner && !one.node->isRunning()) places.push_back({std::round(at.x), std::round(at.y)});
    }
    return places;
}

/// The picture of a button may sway; the button itself doesn't.
engine::Rect standOf(const ScreenView::Seen& thing)
{
    const engine::MenuItem* button = thing.button();
    if (!button) return thing.place;
    const engine::Size size = button->contentSize();
    const Point from = button->toWorld({}), to = button->toWorld({size.width, size.height});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

} // namespace

Steps Player::tap(Words words)
{
    if (words.size() == 2) return tapPlace({number(words[0]), number(words[1])}, kTapFrames);
    return tapThing(words[0], kTapFrames, kTapPatience);
}

Steps Player::hold(Words words)
{
    const int frames = toFrames(number(words.back()));
    if (words.size() == 3) return tapPlace({number(words[0]), number(words[1])}, frames);
    return tapThing(words[0], frames, kTapPatience);
}

Steps Player::tapPlace(Point at, int frames)
{
    hand_.press(at);
    for (; frames > 0; --frames) {
        co_await kNextFrame;
    }
    hand_.release();
    co_await kNextFrame;
    co_return kHeld;
}

/// Waits for the button to be there, to stand still and to take the finger, as a player would.
Steps Player::tapThing(std::string what, int frames, float seconds)
{
    std::string problem = "it isn't on the screen";
    engine::Rect lastPlace;
    for (int patience = toFrames(seconds); patience > 0; --patience) {
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        const ScreenView::Seen* target = ScreenView::find(seen, what);
        if (target && target->place.empty()) target = nullptr;
        const bool atRest = target && standOf(*target) == lastPlace;
        if (target) {
            problem = "it doesn't stand still";
            lastPlace = standOf(*target);
        }
        const Point at = target ? target->place.centre() : Point();
        if (atRest && !engine::TouchRouter::get().isForWhatHasGone(at)) {
            engine::Weak<engine::MenuItem> button(target->button());
            const bool isButton = button;
            hand_.press(at);
            co_await kNextFrame;
            const engine::MenuItem* pressed = button;
            if (!isButton || !pressed || !pressed->isOnStage() || pressed->isSelected()) {
                for (; frames > 1; --frames) {
                    co_await kNextFrame;
                }
                hand_.release();
                co_await kNextFrame;
                co_return kHeld;
            }
            problem =
                pressed->isEnabled() ? "something lies over it, or it's locked" : "the button is disabled";
            hand_.cancel();
        }
        co_await kNextFrame;
    }
    co_return problem;
}

Steps Player::press(Words words)
{
    if (words.size() == 2) {
        hand_.press({number(words[0]), number(words[1])});
    } else {
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        const ScreenView::Seen* target = ScreenView::find(seen, words[0]);
        if (!target || target->place.empty()) co_return "it isn't on the screen";
        hand_.press(target->place.centre());
    }
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::move(Words words)
{
    return moveFinger({number(words[0]), number(words[1])},
                      words.size() > 2 ? toFrames(number(words[2])) : 1);
}

Steps Player::moveFinger(Point to, int frames)
{
    const Point from = hand_.at();
    for (int frame = 1; frame <= frames; ++frame) {
        hand_.moveTo(engine::between(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
        co_await kNextFrame;
    }
    co_return kHeld;
}

Steps Player::release(Words)
{
    hand_.release();
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::fingers(Words words)
{
    hand_.setNumber(std::atoi(words[0].c_str()));
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::drag(Words words)
{
    const std::vector<std::string> from = {words[0], words[1]};
    co_await press(from);
    co_await moveFinger({number(words[2]), number(words[3])}, toFrames(number(words[4])));
    co_return co_await release(words);
}

/// Pulls the list down to its end, then up, right and left, until the thing is well inside it. Bars may hide
/// a list's edges, so there it counts only when the list goes no further.
Steps Player::scrollTo(Words words)
{
    constexpr Point kPulls[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    constexpr float kStroke = 0.2f, kInside = 0.3f; // of the list's size, from its middle
    constexpr float kAbovePanels = 0.08f;           // some lie over the lower part of a list
    constexpr int kMostStrokes = 200, kStrokeFrames = 12, kSettleFrames = 45;
    for (const Point pull : kPulls) {
        std::vector<Point> before;
        for (int stroke = 0; stroke < kMostStrokes; ++stroke) {
            const std::vector<ScreenView::Seen> seen = ScreenView::look();
            const ScreenView::Seen* list = findList(seen);
            const ScreenView::Seen* target = ScreenView::find(seen, words[0]);
            if (!list) co_return target ? kHeld : "there is no list";

            const Rect box = list->place;
            const Point off = target ? target->place.centre() - box.centre() : Point();
            const bool isInside = std::abs(off.x * pull.x) < box.size().width * kInside &&
                                  std::abs(off.y * pull.y) < box.size().height * kInside;
            const bool isStuck = before == placesIn(*list, seen);
            if (target && (isInside || isStuck)) co_return kHeld;
            if (isStuck) break;
            before = placesIn(*list, seen);

            const bool isPast = off.x * pull.x + off.y * pull.y > 0;
            const Point half =
                Point{pull.x * box.size().width, pull.y * box.size().height} * (isPast ? -kStroke : kStroke);
            const Point middle = box.centre() + Point{0, box.size().height * kAbovePanels};
            while (engine::TouchRouter::get().isForWhatHasGone(middle - half)) {
                co_await kNextFrame;
            }
            hand_.press(middle - half);
            co_await moveFinger(middle + half, kStrokeFrames);
            co_await moveFinger(hand_.at(), kStrokeFrames); // a finger at rest gives the list no swing
            co_await release(words);
            for (int frame = 0; frame < kSettleFrames; ++frame)
                co_await kNextFrame;
        }
    }
    co_return "it isn't in the list";
}

Steps Player::type(Words words)
{
    if (!engine::TextInput::get().receiver()) co_return "no text is being edited";
    Input::get().text(words[0]);
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::back(Words)
{
    Input::get().backKey();
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::wait(Words words)
{
    for (int frames = toFrames(number(words[0])); frames > 0; --frames) {
        co_await kNextFrame;
    }
    co_return kHeld;
}

/// Takes whatever leads on, until the home screen stands and has had time to take touches.
Steps Player::home(Words words)
{
    constexpr float kSecondsAtHome = 1, kTry = 0.2f;
    const Ways& ways = stage_.ways();
    for (int tries = toFrames(kLongestWayHome), atHome = 0; atHome < toFrames(kSecondsAtHome); --tries) {
        if (tries == 0) co_return "the way doesn't lead there";
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        const std::string screen = ScreenView::screenName();
        const auto button =
            std::ranges::find_if(ways.buttons, [&](auto& name) { return ScreenView::find(seen, name); });
        atHome = screen == ways.home && ScreenView::find(seen, ways.sign) ? atHome + 1 : 0;
        if (std::ranges::count(ways.detours, screen) && button == ways.buttons.end()) {
            co_await rest(words);
            if (ScreenView::screenName() == screen) co_await back(words);
        } else if (!atHome && button != ways.buttons.end()) {
            co_await tapThing(*button, kTapFrames, kTry);
            tries -= std::min(tries - 1, toFrames(kTry));
        }
        co_await kNextFrame;
    }
    co_return kHeld;
}

/// Through results, rewards and stories, however many chance has brought. The thing must stay for a while,
/// because a screen may show itself before its popups come.
Steps Player::onTo(Words words)
{
    constexpr float kLongestWay = 180, kSecondsThere = 1, kBetweenTaps = 0.2f;
    constexpr Point kBesideAllButtons{140, 465};
    const std::string& closer = stage_.ways().closer;
    for (int frame = 1, there = 0; there < toFrames(kSecondsThere); ++frame) {
        if (frame > toFrames(kLongestWay)) co_return "the way doesn't lead there";
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        there = ScreenView::find(seen, words[0]) ? there + 1 : 0;
        if (!there && frame % toFrames(kBetweenTaps) == 0) {
            const ScreenView::Seen* close = ScreenView::find(seen, closer);
            const Point aim = close ? close->place.centre() : kBesideAllButtons;
            co_await tapPlace(aim, kTapFrames);
        }
        co_await kNextFrame;
    }
    co_return kHeld;
}

Steps Player::quest(Words words)
{
    if (!stage_.ways().quest || !stage_.ways().quest(std::atoi(words[0].c_str())))
        co_return "the game has no such quest, or hasn't loaded it yet: home comes first";
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::open(Words words)
{
    if (!stage_.ways().open || !stage_.ways().open(words[0])) co_return "the game has no such screen";
    co_await kNextFrame;
    co_return kHeld;
}

} // namespace host
