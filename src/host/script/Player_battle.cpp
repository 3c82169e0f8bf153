// The commands that play a battle. They go by the facts that its screen tells, and use the finger like all
// others.

#include "host/script/Player.h"

#include "host/script/ScreenView.h"

#include <optional>

namespace host {

using engine::Point;
using Facts = gorvanBase::Observable::Facts;

namespace {

constexpr float kPullLength = 80;
/// The field is seen at a slant, so a unit flies flatter than it was pulled.
constexpr float kSlant = 1.2f;
constexpr int kPullFrames = 10, kSteadyFrames = 15;
constexpr int kMostTurns = 30;
constexpr size_t kMostTries = 12;
constexpr float kLongestAction = 90; // seconds, with all that the enemies do after it
constexpr float kLongestFlight = 10; // seconds
constexpr float kSmashReach = 60;    // where a tap in flight reaches an enemy
constexpr float kSmashAtLast = 1.2f; // seconds after the launch
constexpr int kHitsBeforeSmash = 4;
constexpr Point kAnywhere{160, 300};

bool holds(const Facts& facts, const std::string& name)
{
    const auto fact = facts.find(name);
    return fact != facts.end() && fact->second != 0;
}

std::optional<Point> placeOf(const Facts& facts, const std::string& name)
{
    if (!facts.contains(name + ".x")) return std::nullopt;
    return Point{static_cast<float>(facts.at(name + ".x")), static_cast<float>(facts.at(name + ".y"))};
}

/// The units for which the screen tells that, like "own2" for ".ready".
std::vector<std::string> unitsWith(const Facts& facts, std::string_view ending)
{
    std::vector<std::string> names;
    for (const auto& [name, value] : facts)
        if (name.ends_with(ending)) names.push_back(name.substr(0, name.size() - ending.size()));
    return names;
}

std::vector<std::string> readyUnits(const Facts& facts)
{
    std::vector<std::string> names = unitsWith(facts, ".ready");
    std::erase_if(names, [&](const std::string& name) { return !holds(facts, name + ".ready"); });
    return names;
}

std::optional<Point> nearestEnemy(const Facts& facts, Point from)
{
    std::optional<Point> nearest;
    for (const std::string& name : unitsWith(facts, ".count"))
        if (const Point at = *placeOf(facts, name); !nearest || distance(at, from) < distance(*nearest, from))
            nearest = at;
    return nearest;
}

/// Some skills ask for an enemy, and not each will do; others for a free place, which is looked for around
/// them.
Point choiceOf(const Facts& facts, size_t tries)
{
    constexpr Point kAround[] = {{0, 0}, {0, -60}, {60, 0}, {-60, 0}, {0, 60}};
    const std::vector<std::string> enemies = unitsWith(facts, ".count");
    if (enemies.empty()) return kAnywhere;
    return *placeOf(facts, enemies[tries % enemies.size()]) +
           kAround[tries / enemies.size() % std::size(kAround)];
}

/// Straight to what a lesson asks for, or else to the nearest enemy. Later tries go off a wall.
Point aimOf(const Facts& facts, Point from, size_t tries)
{
    constexpr float kLeftWall = 24, kRightWall = 296, kTopWall = 430;
    const std::optional<Point> goal = placeOf(facts, "goal");
    const Point at = goal ? *goal : nearestEnemy(facts, from).value_or(kAnywhere);
    switch (tries % 4) {
    case 1: return {2 * kLeftWall - at.x, at.y};
    case 2: return {2 * kRightWall - at.x, at.y};
    case 3: return {at.x, 2 * kTopWall - at.y};
    default: return at;
    }
}

} // namespace

Steps Player::fling(Words words)
{
    for (int frames = toFrames(kLongestAction); !holds(ScreenView::facts(), "at-rest"); --frames) {
        if (frames == 0) co_return "the player's turn didn't come";
        co_await kNextFrame;
    }
    const Facts facts = ScreenView::facts();
    const std::vector<std::string> ready = readyUnits(facts);
    const std::string unit = words.size() > 1 ? words[0] : ready.empty() ? "" : ready.front();
    if (!holds(facts, unit + ".ready")) co_return "the unit can't be launched";

    const std::optional<Point> goal =
        words.size() == 3 ? Point{number(words[1]), number(words[2])} : placeOf(facts, words.back());
    if (!goal) co_return "the target isn't on the field";
    co_return co_await sling(*placeOf(facts, unit), *goal);
}

Steps Player::sling(Point from, Point goal)
{
    const Point heading{goal.x - from.x, (goal.y - from.y) * kSlant};
    if (heading == Point()) co_return "the unit stands there";
    const Point pull = -heading * (kPullLength / heading.length());

    const std::vector<std::string> coin = {std::to_string(from.x), std::to_string(from.y)};
    co_await press(coin);
    co_await moveFinger(from + pull, kPullFrames);
    for (int frame = 0; frame < kSteadyFrames; ++frame) {
        co_await kNextFrame;
    }
    co_await release(coin);
    co_await kNextFrame;
    co_return holds(ScreenView::facts(), "at-rest") ? "the unit didn't fly" : kHeld;
}

/// In flight: a tap beside an enemy, which smashes or calls the skill that stands by. The first hits come
/// before: it pushes the enemies out of the way.
Steps Player::smash(std::string unit)
{
    for (int frames = 0; frames < toFrames(kLongestFlight); ++frames) {
        const Facts facts = ScreenView::facts();
        const std::optional<Point> at = placeOf(facts, unit);
        const std::optional<Point> enemy = nearestEnemy(facts, at.value_or(kAnywhere));
        if (!at || !enemy || holds(facts, "at-rest")) break;
        const bool isTime = facts.at("combo") >= kHitsBeforeSmash || frames > toFrames(kSmashAtLast);
        if (isTime && distance(*at, *enemy) < kSmashReach) co_return co_await tapPlace(kAnywhere, 2);
        co_await kNextFrame;
    }
    co_return kHeld;
}

/// Later tries take other units, and ways off a wall.
Steps Player::flingNext(size_t tries)
{
    const Facts facts = ScreenView::facts();
    const std::vector<std::string> ready = readyUnits(facts);
    if (!holds(facts, "at-rest") || ready.empty()) co_return "it isn't the player's turn";
    const Point from = *placeOf(facts, ready[tries % ready.size()]);
    co_return co_await sling(from, aimOf(facts, from, tries / ready.size()));
}

Steps Player::fight(Words words)
{
    return fightUntil(words, false);
}

Steps Player::fightWell(Words words)
{
    return fightUntil(words, true);
}

Steps Player::fightUntil(Words words, bool well)
{
    int turnsLeft = words.size() > 1 ? static_cast<int>(number(words[1])) : kMostTurns;
    std::pair<int64_t, int64_t> turn;
    int64_t action = -1;
    size_t tries = 0; // of one action: a lesson takes back what has missed
    for (int frames = 0; !ScreenView::isShown(words[0]) && !holds(ScreenView::facts(), words[0]); ++frames) {
        if (frames > toFrames(kLongestAction))
            co_return "it didn't appear, and the player's turn didn't come";
        const Facts facts = ScreenView::facts();
        const std::vector<std::string> ready = readyUnits(facts);
        if (holds(facts, "talks")) co_await tapPlace(kAnywhere, 2);
        if (holds(facts, "chooses")) co_await tapPlace(choiceOf(facts, static_cast<size_t>(frames)), 2);
        if (!holds(facts, "at-rest") || ready.empty()) {
            co_await kNextFrame;
            continue;
        }

        const std::pair now(facts.at("wave"), facts.at("turn"));
        tries = turn == now && action == facts.at("action") ? tries + 1 : 0;
        action = facts.at("action");
        if (std::exchange(turn, now) != now && turnsLeft-- == 0) co_return "it didn't appear in time";
        if (tries > kMostTries) co_return "no launch succeeds, or a lesson takes each back";
        const std::string unit = ready[tries % ready.size()];
        const Point from = *placeOf(facts, unit);
        if (well && holds(facts, unit + ".skill")) co_await tapPlace(from, 2);
        // A finger that comes while a skill is still announced only cuts that short.
        const std::string problem = co_await sling(from, aimOf(facts, from, tries / ready.size()));
        if (!problem.empty()) continue;
        if (well) co_await smash(unit);
        frames = 0;
    }
    co_return kHeld;
}

} // namespace host
