// The commands of players who touch whatever is there, and the way home afterwards.

#include "host/script/Player.h"

#include "engine/director/view.h"
#include "engine/input/input.h"
#include "engine/input/text_input.h"
#include "engine/ui/menu.h"
#include "framework/core/log/Log.h"
#include "framework/core/time/Clock.h"
#include "host/Server.h"
#include "host/script/ScreenView.h"

#include <algorithm>
#include <cstdio>
#include <random>

namespace host {

using engine::Input;
using engine::Point;

namespace {

using Random = std::minstd_rand;

constexpr float kPokeDrags = 0.15f; // how many of an impatient player's touches pull
constexpr size_t kRemembered = 30;

Point anywhere(Random& random)
{
    const engine::Size screen = engine::View::kDesign;
    std::uniform_real_distribution<float> part;
    const float x = part(random) * screen.width;
    return {x, part(random) * screen.height};
}

std::vector<ScreenView::Seen> lookForTargets()
{
    std::vector<ScreenView::Seen> seen = ScreenView::look();
    std::erase_if(seen, [](const ScreenView::Seen& one) { return one.place.empty(); });
    return seen;
}

/// Where an impatient finger goes: to the topmost button, to something or other, or beside everything.
Point anyAim(const std::vector<ScreenView::Seen>& seen, Random& random)
{
    const auto kind = random() % 10;
    if (kind < 2) {
        const auto top = std::find_if(seen.rbegin(), seen.rend(),
                                      [](const ScreenView::Seen& one) { return one.button(); });
        if (top != seen.rend()) return top->place.centre();
    }
    return kind < 7 && !seen.empty() ? seen[random() % seen.size()].place.centre() : anywhere(random);
}

const ScreenView::Seen* anyButton(const std::vector<ScreenView::Seen>& seen, Random& random)
{
    std::vector<const ScreenView::Seen*> buttons;
    for (const ScreenView::Seen& one : seen) {
        const engine::MenuItem* button = one.button();
        if (button && button->isEnabled()) buttons.push_back(&one);
    }
    return buttons.empty() ? nullptr : buttons[random() % buttons.size()];
}

std::string nameOf(const ScreenView::Seen& thing)
{
    return !thing.text.empty() ? thing.text : !thing.picture.empty() ? thing.picture : thing.type;
}

std::string placeName(Point at)
{
    return std::to_string(std::lround(at.x)) + ' ' + std::to_string(std::lround(at.y));
}

} // namespace

/// A finger, or two, from place to place.
Steps Player::stroke(Point from, Point to, int frames, std::optional<Point> second)
{
    ++touches_;
    Input::get().touchBegan(kFinger, from);
    if (second) Input::get().touchBegan(kSecondFinger, *second);
    for (int frame = 1; frame <= frames; ++frame) {
        co_await kNextFrame;
        const float way = static_cast<float>(frame) / static_cast<float>(frames);
        if (to != from) Input::get().touchMoved(kFinger, engine::between(from, to, way));
    }
    Input::get().touchEnded(kFinger, to);
    if (second) Input::get().touchEnded(kSecondFinger, *second);
    co_return kHeld;
}

/// A player who can't wait: quick touches on what is there and beside it, also with two fingers, also while
/// screens change. The same ones each time.
Steps Player::poke(Words words)
{
    const std::string what = words[0];
    Random random(static_cast<uint32_t>(command_->line));
    const auto chance = [&random] { return std::uniform_real_distribution<float>()(random); };
    for (int left = patience(words, 1); left > 0; --left) {
        if (ScreenView::isShown(what)) co_return kHeld;
        const Point at = anyAim(lookForTargets(), random);
        const Point to = chance() < kPokeDrags ? anywhere(random) : at;
        const Point beside = anywhere(random);
        const int frames = to == at ? 2 : 8;
        const std::optional<Point> second = chance() < 0.1f ? std::optional(beside) : std::nullopt;
        co_await stroke(at, to, frames, second);
        const int rest = static_cast<int>(random() % 12);
        for (int frame = 0; frame <= rest; ++frame)
            co_await kNextFrame;
        left -= frames + rest;
    }
    co_return "it didn't appear";
}

/// Mostly taps on buttons, but also all else that fingers do, on a phone to which everything happens.
Steps Player::touchAbout(Words words)
{
    constexpr int kLongTouch = 45;
    touches_ = 0;
    Random random(words.size() > 1 ? static_cast<uint32_t>(number(words[1]))
                                   : static_cast<uint32_t>(command_->line));
    for (int left = static_cast<int>(number(words[0])); left > 0; --left) {
        const auto rest = random() % 10;
        const auto event = random() % 1000;
        const std::vector<ScreenView::Seen> seen = lookForTargets();
        const ScreenView::Seen* button = random() % 10 < 6 ? anyButton(seen, random) : nullptr;
        const Point at = button ? button->place.centre() : anyAim(seen, random);
        const Point elsewhere = anywhere(random);
        const std::string name = placeName(at) + (button ? " # " + nameOf(*button) : "");
        if (event < 70) {
            co_await disturb(event);
        } else if (event < 200) {
            const int frames = 4 + static_cast<int>(random() % 20);
            note("drag " + placeName(at) + ' ' + placeName(elsewhere));
            co_await stroke(at, elsewhere, frames, std::nullopt);
        } else if (event < 250) {
            note("hold " + name);
            co_await stroke(at, at, kLongTouch, std::nullopt);
        } else if (event < 300) {
            note("two fingers " + placeName(elsewhere) + ", " + name);
            co_await stroke(at, at, kTapFrames, elsewhere);
        } else {
            note("tap " + name);
            co_await stroke(at, at, kTapFrames, std::nullopt);
            co_await kNextFrame;
            if (event < 400) { // a double tap
                co_await stroke(at, at, kTapFrames, std::nullopt);
            } else if (event < 450) { // while the button still moves
                note("back");
                Input::get().backKey();
            }
        }
        for (auto frame = rest; frame > 0; --frame)
            co_await kNextFrame;
        co_await kNextFrame;
    }
    if (stage_.server()) stage_.server()->setOffline(false);
    countTouches();
    co_return kHeld;
}

/// Other things happen, too, and the game may have ended before the last touch.
void Player::countTouches() const
{
    std::printf("%s\n  %d touches\n", command_->describe().c_str(), touches_);
}

/// What comes between touches, by a number below 70: the back key, a typed text, troubles of the phone.
Steps Player::disturb(uint32_t chance)
{
    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    namespace Clock = gorvanBase::Clock;
    if (chance < 45) {
        note("back");
        Input::get().backKey();
    } else if (chance < 55) {
        if (!engine::TextInput::get().receiver()) co_return kHeld;
        note("type");
        Input::get().text(chance % 2 ? "ワタ" : "%s'\"\\ 🐸 <b>{\"a\":1}");
    } else if (chance < 66) {
        if (!stage_.server()) co_return kHeld;
        note(chance < 59 ? "offline" : "online");
        stage_.server()->setOffline(chance < 59);
    } else if (chance < 68) {
        note("background, foreground");
        stage_.setBackground(true);
        stage_.setBackground(false);
    } else if (chance < 69) {
        note("a day later");
        Clock::setOffset(Clock::getOffset() + kDay);
    } else {
        note("lose-context");
        if (!stage_.loseContext()) co_return "there is no new context";
    }
    co_await kNextFrame;
    co_return kHeld;
}

/// Out of wherever the player is, by what a player would try: the ways home that are known, what a lesson's
/// hand points to, the back key, a tap beside everything, any button, and in a battle the next fling.
Steps Player::leave(Words words)
{
    constexpr float kLongest = 600, kSecondsAtHome = 2;
    constexpr int kBetweenTries = 15, kLongestText = 300;
    constexpr Point kBesideAllButtons{140, 465};
    const Ways& ways = stage_.ways();
    // With the same luck a player who has closed the game at the title would do so for ever.
    Random random(static_cast<uint32_t>(command_->line) + chance_);
    for (int tries = toFrames(kLongest) / kBetweenTries, atHome = 0;
         atHome < toFrames(kSecondsAtHome) / kBetweenTries; --tries) {
        if (tries == 0) co_return "nothing leads home\n" + ScreenView::tree();
        for (int frame = 0; frame < kBetweenTries; ++frame)
            co_await kNextFrame;
        const std::vector<ScreenView::Seen> seen = lookForTargets();
        const auto known =
            std::ranges::find_if(ways.buttons, [&](auto& name) { return ScreenView::find(seen, name); });
        const bool isKnown = known != ways.buttons.end();
        const bool isHome =
            !isKnown && ScreenView::screenName() == ways.home && ScreenView::find(seen, ways.sign);
        atHome = !isHome ? 0 : atHome + !stage_.othersWork();
        if (isHome) continue;

        const auto kind = random() % 10;
        const bool isTurn = ScreenView::facts()["at-rest"] != 0;
        if (isTurn && !isKnown && kind < 4) {
            note("fling");
            co_await flingNext(random() % 8);
            continue;
        }
        if (engine::TextReceiver* box = engine::TextInput::get().receiver(); box && kind < 5) {
            note("type");
            for (int letter = 0; letter < kLongestText; ++letter)
                box->pressed(engine::EditKey::Backspace);
            Input::get().text("ワタ");
            continue;
        }
        const ScreenView::Seen* target = isKnown && kind < 6 ? ScreenView::find(seen, *known)
                                         : kind % 2          ? anyButton(seen, random)
                                                             : nullptr;
        const ScreenView::Seen* pointer = ScreenView::find(seen, ways.pointer);
        if (pointer && kind < 4) {
            const engine::Rect& hand = pointer->place;
            const Point tip{hand.x, hand.top()};
            note("tap " + placeName(tip) + " # where the hand points");
            co_await tapPlace(tip, kTapFrames);
        } else if (target) {
            note("tap " + placeName(target->place.centre()) + " # " + nameOf(*target));
            co_await tapPlace(target->place.centre(), kTapFrames);
        } else if (kind < 8) {
            note("back");
            Input::get().backKey();
        } else {
            const Point at = random() % 2 ? kBesideAllButtons : anyAim(seen, random);
            note("tap " + placeName(at));
            co_await tapPlace(at, kTapFrames);
        }
    }
    co_return kHeld;
}

/// Also into the log, where it stands between what the game said: a crash leaves nothing else.
void Player::note(std::string deed)
{
    deed = ScreenView::screenName() + ": " + deed;
    GX_independence_log(kLogInfo, "Player", "%s", deed.c_str());
    deeds_.push_back(std::move(deed));
    if (deeds_.size() > kRemembered) deeds_.pop_front();
}

} // namespace host
