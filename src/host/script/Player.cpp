#include "host/script/Player.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/input/input.h"
#include "engine/input/text_input.h"
#include "engine/ui/menu.h"
#include "framework/core/time/Clock.h"
#include "host/Options.h"
#include "host/Server.h"
#include "host/script/ScreenView.h"
#include "host/shell/Shell.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <sstream>

namespace host {

using engine::Input;
using engine::Point;

namespace {

constexpr int kFinger = -2; // the mouse and real fingers have other numbers
constexpr int kSecondFinger = -3;
constexpr int kFramesPerSecond = 60;
constexpr int kTapFrames = 2;
constexpr float kPatience = 30;   // seconds that `until` waits
constexpr float kTapPatience = 5; // seconds that `tap` waits for a button to be there, at rest and uncovered
constexpr float kPokeDrags = 0.15f; // how many of an impatient player's touches pull
constexpr size_t kLongestRecord = 1000;

int toFrames(float seconds)
{
    return std::max(1, static_cast<int>(std::lround(seconds * kFramesPerSecond)));
}

float number(const std::string& word)
{
    return std::strtof(word.c_str(), nullptr);
}

bool isNumber(const std::string& word)
{
    char* end = nullptr;
    std::strtof(word.c_str(), &end);
    return !word.empty() && *end == '\0';
}

/// The button that a thing on the screen belongs to, or null.
engine::MenuItem* buttonOf(engine::Node* node)
{
    while (node && !dynamic_cast<engine::MenuItem*>(node)) {
        node = node->parent();
    }
    return static_cast<engine::MenuItem*>(node);
}

/// What a tap on `what` goes to: of the things that match, the topmost button, else the topmost thing. A
/// whole text goes before a part of one.
const ScreenView::Seen* findTarget(const std::vector<ScreenView::Seen>& seen, const std::string& what)
{
    for (const bool whole : {true, false}) {
        const ScreenView::Seen* thing = nullptr;
        const ScreenView::Seen* button = nullptr;
        for (const ScreenView::Seen& one : seen) {
            if (!one.is(what, whole) || one.place.empty()) continue;
            thing = &one;
            if (buttonOf(one.node)) button = &one;
        }
        if (thing) return button ? button : thing;
    }
    return nullptr;
}

Point anywhere(std::minstd_rand& random)
{
    const engine::Size screen = engine::View::kDesign;
    std::uniform_real_distribution<float> part;
    const float x = part(random) * screen.width;
    return {x, part(random) * screen.height};
}

/// Where an impatient finger goes: to the topmost button, to something or other, or beside everything.
Point anyAim(std::vector<ScreenView::Seen> seen, std::minstd_rand& random)
{
    std::erase_if(seen, [](const ScreenView::Seen& one) { return one.place.empty(); });
    const auto kind = random() % 10;
    if (kind < 2) {
        const auto top = std::find_if(seen.rbegin(), seen.rend(),
                                      [](const ScreenView::Seen& one) { return buttonOf(one.node); });
        if (top != seen.rend()) return top->place.centre();
    }
    return kind < 7 && !seen.empty() ? seen[random() % seen.size()].place.centre() : anywhere(random);
}

} // namespace

/// A word of the script language.
struct Player::Verb {
    const char* name;
    size_t fewest;
    size_t most;
    Steps (Player::*steps)(Words);
    const char* usage;
    size_t numbers = 0; ///< how many stand at the end when all words are there

    bool fits(Words words) const
    {
        if (words.size() < fewest || words.size() > most) return false;
        return words.size() < most ||
               std::all_of(words.end() - static_cast<ptrdiff_t>(numbers), words.end(), isNumber);
    }
};

const Player::Verb Player::kVerbs[] = {
    {"until", 1, 2, &Player::until, "until \"TEXT\" [SECONDS]", 1},
    {"tap", 1, 2, &Player::tap, "tap \"TEXT\", or: tap X Y", 2},
    {"hold", 2, 3, &Player::hold, "hold X Y SECONDS, or: hold \"TEXT\" SECONDS", 3},
    {"drag", 5, 5, &Player::drag, "drag X Y TO-X TO-Y SECONDS", 5},
    {"poke", 1, 2, &Player::poke, "poke \"TEXT\" [SECONDS]"},
    {"type", 1, 1, &Player::type, "type \"TEXT\""},
    {"back", 0, 0, &Player::back, "back"},
    {"wait", 1, 1, &Player::wait, "wait SECONDS", 1},
    {"shot", 1, 1, &Player::shot, "shot NAME"},
    {"tree", 0, 0, &Player::tree, "tree"},
    {"expect", 1, 1, &Player::expect, "expect \"TEXT\""},
    {"expect-not", 1, 1, &Player::expectNot, "expect-not \"TEXT\""},
    {"scene", 1, 1, &Player::scene, "scene CLASS"},
    {"offline", 0, 0, &Player::offline, "offline"},
    {"online", 0, 0, &Player::online, "online"},
    {"answer", 1, 3, &Player::answer, "answer STATUS PATH [JSON], or: answer off"},
    {"clock", 1, 1, &Player::clock, "clock \"2026-01-11 04:00:01\""},
    {"background", 0, 0, &Player::background, "background"},
    {"foreground", 0, 0, &Player::foreground, "foreground"},
    {"lose-context", 0, 0, &Player::loseContext, "lose-context"},
    {"restart", 0, 0, &Player::restart, "restart"},
    {"complete", 0, 0, &Player::complete, "complete"},
    {"asked", 1, 1, &Player::asked, "asked \"toast: TEXT\""},
    {"service", 2, 2, &Player::service, "service NAME ANSWER"},
    {"follow", 1, 1, &Player::follow, "follow LINK"},
    {"notify", 2, 2, &Player::notify, "notify KEY \"MESSAGE\""},
};

Player::Player(std::string name, std::vector<Command> commands, std::string shots, Stage& stage)
    : name_(std::move(name)), commands_(std::move(commands)), shots_(std::move(shots)), stage_(stage)
{
}

void Player::resumeBehind(size_t line)
{
    for (; next_ < commands_.size() && commands_[next_].line <= line; ++next_) {
        const Command& command = commands_[next_];
        if (command.name == "offline" || command.name == "online" || command.name == "answer") {
            begin(command).advance();
        }
    }
}

bool Player::frame()
{
    listen();
    while (held()) {
        if (!steps_) {
            if (next_ == commands_.size()) return false;
            command_ = &commands_[next_++];
            steps_ = begin(*command_);
        }
        if (!steps_ || !steps_.advance()) break;
        if (!steps_.problem().empty()) fail(*command_, steps_.problem());
        steps_ = {};
    }
    return held();
}

Steps Player::begin(const Command& command)
{
    const Verb* verb = std::ranges::find(kVerbs, command.name, &Verb::name);
    if (verb == std::end(kVerbs)) {
        fail(command, "there is no such command");
        return {};
    }
    if (!verb->fits(command.words)) {
        fail(command, std::string("it's written ") + verb->usage);
        return {};
    }
    return (this->*verb->steps)(command.words);
}

void Player::fail(const Command& command, const std::string& problem)
{
    problem_ = problem;
    const std::string picture = shots_ + "/failed.png";
    stage_.savePicture(picture);
    std::printf("%s:%zu: %s\n  %s\n%s  picture: %s\n", name_.c_str(), command.line, command.text.c_str(),
                problem.c_str(), ScreenView::describe().c_str(), picture.c_str());
    std::fflush(stdout);
}

/// Takes what the game has asked of the shell since the last frame.
void Player::listen()
{
    std::istringstream record(Shell::takeRecord());
    for (std::string line; std::getline(record, line);) {
        asked_.push_back(line);
    }
    while (asked_.size() > kLongestRecord) {
        asked_.pop_front();
    }
}

// Eyes
// ---------------------------------------------------------------------------------------------------------

Steps Player::until(Words words)
{
    const std::string what = words[0];
    const float patience = words.size() > 1 ? number(words[1]) : kPatience;
    for (int frame = toFrames(patience); !ScreenView::find(ScreenView::look(), what); --frame) {
        if (frame == 0) co_return "it didn't appear";
        co_await kNextFrame;
    }
    co_return kHeld;
}

Steps Player::expect(Words words)
{
    co_return ScreenView::find(ScreenView::look(), words[0]) ? kHeld : "it isn't on the screen";
}

Steps Player::expectNot(Words words)
{
    co_return ScreenView::find(ScreenView::look(), words[0]) ? "it is on the screen" : kHeld;
}

Steps Player::scene(Words words)
{
    co_return ScreenView::screenName() == words[0] ? kHeld : "another screen is running";
}

Steps Player::shot(Words words)
{
    const std::string path = shots_ + '/' + words[0] + ".png";
    stage_.savePicture(path);
    co_await kNextFrame;
    co_return stage_.pictureIsSaved() ? kHeld : "the picture can't be written to " + path;
}

Steps Player::tree(Words)
{
    std::printf("%s", ScreenView::tree().c_str());
    co_return kHeld;
}

// Hands
// --------------------------------------------------------------------------------------------------------

Steps Player::tap(Words words)
{
    if (words.size() == 2) return tapPlace({number(words[0]), number(words[1])}, kTapFrames);
    return tapThing(words[0], kTapFrames);
}

Steps Player::hold(Words words)
{
    const int frames = toFrames(number(words.back()));
    if (words.size() == 3) return tapPlace({number(words[0]), number(words[1])}, frames);
    return tapThing(words[0], frames);
}

Steps Player::tapPlace(Point at, int frames)
{
    Input::get().touchBegan(kFinger, at);
    for (; frames > 0; --frames) {
        co_await kNextFrame;
    }
    Input::get().touchEnded(kFinger, at);
    co_await kNextFrame;
    co_return kHeld;
}

/// Waits for the button to be there, to stand still and to take the finger, as a player would.
Steps Player::tapThing(std::string what, int frames)
{
    std::string problem = "it isn't on the screen";
    engine::Rect lastPlace;
    for (int patience = toFrames(kTapPatience); patience > 0; --patience) {
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        const ScreenView::Seen* target = findTarget(seen, what);
        const bool atRest = target && target->place == lastPlace;
        if (target) {
            problem = "it doesn't stand still";
            lastPlace = target->place;
        }
        if (atRest) {
            const Point at = target->place.centre();
            engine::Weak<engine::MenuItem> button(buttonOf(target->node));
            const bool isButton = button;
            Input::get().touchBegan(kFinger, at);
            co_await kNextFrame;
            const engine::MenuItem* pressed = button;
            if (!isButton || !pressed || !pressed->isOnStage() || pressed->isSelected()) {
                for (; frames > 1; --frames) {
                    co_await kNextFrame;
                }
                Input::get().touchEnded(kFinger, at);
                co_await kNextFrame;
                co_return kHeld;
            }
            problem =
                pressed->isEnabled() ? "something lies over it, or it's locked" : "the button is disabled";
            Input::get().touchCancelled(kFinger);
        }
        co_await kNextFrame;
    }
    co_return problem;
}

Steps Player::drag(Words words)
{
    const Point from{number(words[0]), number(words[1])};
    const Point to{number(words[2]), number(words[3])};
    const int frames = toFrames(number(words[4]));
    Input::get().touchBegan(kFinger, from);
    for (int frame = 1; frame <= frames; ++frame) {
        co_await kNextFrame;
        Input::get().touchMoved(
            kFinger, engine::between(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
    }
    co_await kNextFrame;
    Input::get().touchEnded(kFinger, to);
    co_await kNextFrame;
    co_return kHeld;
}

/// A player who can't wait: quick touches on what is there and beside it, also with two fingers, also while
/// screens change. The same ones each time.
Steps Player::poke(Words words)
{
    const std::string what = words[0];
    std::minstd_rand random(static_cast<uint32_t>(command_->line));
    const auto chance = [&random] { return std::uniform_real_distribution<float>()(random); };
    int patience = toFrames(words.size() > 1 ? number(words[1]) : kPatience);
    for (; patience > 0; --patience) {
        const std::vector<ScreenView::Seen> seen = ScreenView::look();
        if (ScreenView::find(seen, what)) co_return kHeld;
        const Point at = anyAim(seen, random);
        const Point to = chance() < kPokeDrags ? anywhere(random) : at;
        const Point beside = anywhere(random);
        const bool twoFingers = chance() < 0.1f;

        Input::get().touchBegan(kFinger, at);
        if (twoFingers) Input::get().touchBegan(kSecondFinger, beside);
        for (int frames = to == at ? 2 : 8, frame = 1; frame <= frames; ++frame, --patience) {
            co_await kNextFrame;
            const float way = static_cast<float>(frame) / static_cast<float>(frames);
            if (to != at) Input::get().touchMoved(kFinger, engine::between(at, to, way));
        }
        Input::get().touchEnded(kFinger, to);
        if (twoFingers) Input::get().touchEnded(kSecondFinger, beside);
        for (auto rest = random() % 12; rest > 0; --rest, --patience)
            co_await kNextFrame;
        co_await kNextFrame;
    }
    co_return "it didn't appear";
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

// The world around the game
// -------------------------------------------------------------------------------------

Steps Player::offline(Words)
{
    if (!stage_.server()) co_return "there is no server";
    stage_.server()->setOffline(true);
    co_return kHeld;
}

Steps Player::online(Words)
{
    if (!stage_.server()) co_return "there is no server";
    stage_.server()->setOffline(false);
    co_return kHeld;
}

Steps Player::answer(Words words)
{
    if (!stage_.server()) co_return "there is no server";
    if (words[0] == "off") {
        stage_.server()->clearAnswers();
    } else if (words.size() < 2 || !isNumber(words[0])) {
        co_return "it's written answer STATUS PATH [JSON]";
    } else {
        stage_.server()->setAnswer(std::atoi(words[0].c_str()), words[1], words.size() > 2 ? words[2] : "");
    }
    co_return kHeld;
}

Steps Player::clock(Words words)
{
    const std::optional<int64_t> time = parseTime(words[0]);
    if (!time) co_return "that's no time";
    namespace Clock = gorvanBase::Clock;
    Clock::setOffset(Clock::getOffset() + *time - Clock::milliseconds());
    co_return kHeld;
}

Steps Player::background(Words)
{
    stage_.setBackground(true);
    co_return kHeld;
}

Steps Player::foreground(Words)
{
    stage_.setBackground(false);
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::loseContext(Words)
{
    co_return stage_.loseContext() ? kHeld : "there is no new context";
}

Steps Player::restart(Words)
{
    stage_.restart(command_->line);
    co_return "the process can't be started again";
}

Steps Player::complete(Words)
{
    std::string all;
    for (const std::string& name : stage_.missing())
        all += "\n    " + name;
    co_return all.empty() ? kHeld : "the game has asked in vain for:" + all;
}

Steps Player::asked(Words words)
{
    const auto line = std::ranges::find_if(
        asked_, [&](const std::string& one) { return one.find(words[0]) != std::string::npos; });
    if (line == asked_.end()) {
        std::string all = "the game hasn't asked the shell for it; it asked for:";
        for (const std::string& one : asked_) {
            all += "\n    " + one;
        }
        co_return all;
    }
    asked_.erase(line);
    co_return kHeld;
}

Steps Player::service(Words words)
{
    Shell::setAnswer(words[0], words[1]);
    co_return kHeld;
}

Steps Player::follow(Words words)
{
    if (!Shell::followLink(words[0])) co_return "no web page is open";
    co_await kNextFrame;
    co_return kHeld;
}

Steps Player::notify(Words words)
{
    Shell::notify(words[0], words[1]);
    co_await kNextFrame;
    co_return kHeld;
}

} // namespace host
