// What a battle costs, without drawing. It is the real one, with its pictures, animations and skills: build
// the content first. Beside it the bare physics library steps the same bodies.
//
//     ninja -C build content bench_battle && build/bin/bench_battle
//
// Times are computing time. One battle from one seed always goes the same way, so each of its frames is
// measured in several runs, and the middle one counts: what else the machine does falls out.

#include "battle/BattleScene.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Stage.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/render/texture.h"
#include "framework/animation/GXSSBinaryLoader.h"
#include "framework/core/io/BinaryStream.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

#include <benchmark/benchmark.h>
#include <box2d/b2_fixture.h>
#include <box2d/b2_world.h>

#include <ctime>
#include <filesystem>
#include <fstream>
#include <malloc.h>

using namespace Zyn;

namespace {

// An odd number, so the middle value belongs to a real run: of seven sorted costs it is the
// fourth, with three cheaper and three dearer.
constexpr int kRuns = 7;

// --- The game's files, as the content's build has made them

std::optional<std::string> contentOf(const std::string& name)
{
    // The path is relative, so the benchmark has to be started from the folder that holds build. A
    // file that can't be opened gives nullopt, not an exception.
    std::ifstream file("build/made/" + name, std::ios::binary);
    if (!file) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// Registers itself as the asset manager for as long as it lives. Its destructor clears the
// instance whoever holds it by then, so two of these must not overlap; each Fight below is a
// temporary that is gone before the next one is made.
struct MadeFiles : gorvanBase::IO::AssetManager {
    MadeFiles()
    {
        setInstance(this);
        engine::Files::setFolder("build/made");
    }
    ~MadeFiles() override { setInstance(nullptr); }

    gorvanBase::IO::StreamPtr open(const std::string& name) override
    {
        // A missing file becomes a null stream, which the caller has to check.
        auto content = contentOf(name);
        return content ? std::make_unique<gorvanBase::IO::BinaryStream>(*std::move(content)) : nullptr;
    }
    bool exists(const std::string& name) override { return std::filesystem::exists("build/made/" + name); }
    std::vector<std::string> list(const std::string&) override { return {}; }
};

// --- Time

/// Microseconds.
double timeOf(const std::function<void()>& work)
{
    // The clock counts only the processor time of the calling thread. Sleeping, waiting and the
    // work of other threads are not in it.
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
    };
    const double start = now();
    work();
    return now() - start;
}

// Takes a copy, because nth_element reorders the values. With an even count it gives the upper of
// the two in the middle: of four values, place 2 is the third smallest. No values give 0.
double middle(std::vector<double> values)
{
    if (values.empty()) return 0;
    const auto place = values.begin() + static_cast<ptrdiff_t>(values.size() / 2);
    std::ranges::nth_element(values, place);
    return *place;
}

// --- The battle

struct Frame {
    double cost = 0;
    double bareStep = 0;     ///< 0 while no body moves
    bool isEventful = false; ///< the battle's log has a line about it
};

/// The physics library with the bodies of a battle, and nothing that listens to it.
class BareWorld {
public:
    // Copies the units as they stand at this moment: place, outline and whether they can move.
    // Later changes in the battle do not reach this world. The actor has to be among the units, or
    // flier_ stays null and step() has nothing to push.
    explicit BareWorld(const Battle& battle)
    {
        for (ZynBattleData* unit : battle.field.oldestFirst()) {
            const Outline outline = unit->body().outline();
            b2BodyDef body;
            body.type = unit->isWall() || unit->isGadget() ? b2_staticBody : b2_dynamicBody;
            body.position = outline.transform.p;
            body.linearDamping = Field::mGetDefaultLinearDamping();
            body.fixedRotation = true;
            // A bullet body gets continuous collision against other dynamic bodies too, which
            // costs more than the plain step. The actor alone is one.
            body.bullet = unit == battle.actor();
            b2FixtureDef fixture;
            fixture.shape = outline.shape;
            fixture.density = body.bullet ? 50 : 1;
            fixture.restitution = Field::mGetDefaultRestitution();
            b2Body* made = world_.CreateBody(&body);
            // Box2D clones the shape here, so the outline need not outlive this turn of the loop.
            made->CreateFixture(&fixture);
            if (body.bullet) flier_ = made;
        }
    }
    // Only the speed comes from the battle. The direction is the flier's own, as its last bounces
    // in this world left it, so the two paths may part while the pace stays equal.
    double step(float speed)
    {
        b2Vec2 heading = flier_->GetLinearVelocity();
        // Normalize() returns 0 for a vector too short to have a direction, as at the first step,
        // when the new body still rests. It then starts straight along y.
        if (heading.Normalize() == 0) heading = {0, 1};
        flier_->SetLinearVelocity(speed * heading);
        return timeOf([&] { world_.Step(1 / 60.0f, 1, 1); });
    }

private:
    b2World world_{{0, 0}};
    b2Body* flier_ = nullptr;
};

// A base class and not a member of Fight, because bases are built in the order they are listed:
// the files are registered before BattleTest is constructed and stay so until it is destroyed.
struct WithFiles {
    MadeFiles files;
};

/// Four against eight, with skills of the game. Things lie about when more bodies are asked for.
class Fight : WithFiles, public BattleTest {
public:
    explicit Fight(int bodies = kUnits);
    // No test runner drives this fixture, so it is torn down here, while all its members and the
    // files still exist.
    ~Fight() override { TearDown(); }

    /// So many launches, with all that comes after them.
    std::vector<Frame> play(int launches);
    double setUp()
    {
        // Only open() is timed. Making the fixture and describing the units has happened in the
        // constructor.
        return timeOf([this] { open(); });
    }

private:
    static constexpr int kUnits = 12;

    // The fixture's base wants a test body; an empty one lets the class be created directly.
    void TestBody() override {}
    void layThings();
    bool waitsForPlayer() const;
    void launchNext(int number);
    void frame(const std::function<void(engine::Input&)>& touch = [](engine::Input&) {});

    // Bodies beyond the twelve units: 40 asked for gives 28 things, 12 gives none.
    int things_;
    std::vector<Frame> frames_;
    // Made at the first moving frame of a launch and dropped before the next launch, so it never
    // carries old positions over.
    std::optional<BareWorld> bare_;
};

Fight::Fight(int bodies) : things_(bodies - kUnits)
{
    // value() throws when the content has not been built, so the benchmark stops here and not with
    // a battle that lacks its skill.
    file("skill_5002001.json", contentOf("skill_5002001.json").value());
    const auto skills = [](int command, int ability) {
        return fill(R"({"command_skill": {"skill_id": %d, "enabled": true},
                        "support_skills": [{"skill_id": %d, "enabled": true}]})",
                    {command, ability});
    };
    constexpr int kCommands[] = {3001001, 3002001, 3006001, 3005001};
    constexpr int kAbilities[] = {4001001, 4002001, 4005001, 4006001};
    for (int i = 0; i < 4; ++i)
        own(fill("own%d", {i}),
            {.hp = 100000, .cell = {4 + 4 * i, 4}, .more = skills(kCommands[i], kAbilities[i])});
    // Two rows of four: x is 3, 8, 13, 18 and y is 14, then 20. The first act is spread over 1 to
    // 4, so enemies i and i + 4 share a turn and no turn has all eight.
    for (int i = 0; i < 8; ++i)
        enemy(fill("enemy%d", {i}), {.hp = 100000,
                                     .cell = {3 + 5 * (i % 4), 14 + 6 * (i / 4)},
                                     .actsAfter = 1 + i % 4,
                                     .actsEvery = 4,
                                     .more = skills(0, kAbilities[i % 4])});
}

void Fight::layThings()
{
    static const BattleGadgetData kThing{.gadgetId = 77, .w = 8, .h = 8, .hitPoint = 9};
    // Seven to a row. Of 28 things the last, i = 27, stands in column 6 and row 3, at 260, 330 in
    // view coordinates.
    for (int i = 0; i < things_; ++i)
        initGadget(battle(),
                   viewToPhysics({20 + 40 * static_cast<float>(i % 7), 150 + 60 * static_cast<float>(i / 7)}),
                   kThing, kBattleSideId::Enemy);
}

// Makes one step of the director and records it. The state before the step has to be read first,
// as log length and position are compared with what the step leaves. The touch is handed over
// before the clock starts.
void Fight::frame(const std::function<void(engine::Input&)>& touch)
{
    Battle& now = battle();
    const size_t lines = now.log.lines().size();
    // Outside kStepBattle there is no actor to follow, so such frames keep a bareStep of 0.
    const ZynBattleData* actor = now.flow.isIn({kStepBattle}) ? now.actor() : nullptr;
    const b2Vec2 place = actor ? actor->body().position() : b2Vec2(0, 0);
    touch(engine::Input::get());
    Frame frame{.cost = timeOf([] { engine::Director::get().step(); })};
    frame.isEventful = now.log.lines().size() != lines;

    // An exact comparison: the smallest change of place counts as moving. The bare world takes its
    // step only then, with the speed the actor has after the battle's own step.
    if (actor && actor->body().position() != place) {
        if (!bare_) bare_.emplace(now);
        frame.bareStep = bare_->step(actor->body().velocity().Length());
    }
    frames_.push_back(frame);
}

// The step alone is not enough: a running phase of the queue or a blocking effect also keeps the
// next launch back.
bool Fight::waitsForPlayer() const
{
    return battle().flow.isIn({kStepWaitOperate}) && !battle().queue.phase.mIsActive() &&
           !battle().stage.hasBlockingEffects();
}

/// With the command.
void Fight::launchNext(int number)
{
    // The four own units take turns, so launch 5 belongs to own1. The place is read once and
    // serves for the tap and for the drag.
    const engine::Point coin = onScreen(unit(fill("own%d", {number % 4})).position());
    frame([&](engine::Input& in) { in.touchBegan(0, coin); });
    frame([&](engine::Input& in) { in.touchEnded(0, coin); });
    for (int i = 0; i < 30; ++i)
        frame();
    frame([&](engine::Input& in) { in.touchBegan(0, coin); });
    // The pull goes 80 down and between -20 and 20 sideways, in five steps. With four units and
    // five directions a pair comes again only after 20 launches; launch 7 is own3 pulled straight
    // down.
    const engine::Point finger = coin + engine::Point{static_cast<float>(10 * (number % 5) - 20), -80};
    // The finger stays at the same point for 16 frames before it is lifted.
    for (int i = 0; i < 16; ++i)
        frame([&](engine::Input& in) { in.touchMoved(0, finger); });
    frame([&](engine::Input& in) { in.touchEnded(0, finger); });
}

std::vector<Frame> Fight::play(int launches)
{
    // Bounds the loop below, so a launch that never returns to the player still ends and the next
    // one is tried.
    constexpr int kLongest = 3000;
    start();
    layThings();
    for (int launch = 0; launch < launches; ++launch) {
        // Refilled each time, so that no launch depends on what the earlier ones have spent.
        battle().points.restore(SkillPoints::kFull, SkillPoints::kFull);
        bare_.reset();
        launchNext(launch);
        for (int i = 0; i < kLongest && !waitsForPlayer(); ++i) {
            // Two taps in the middle of the view on the way. Each adds two frames that i does not
            // count, so a launch can record up to four more than kLongest here, besides the 50 of
            // launchNext().
            if (i == 20 || i == 50) {
                frame([&](engine::Input& in) { in.touchBegan(0, engine::View::kCentre); });
                frame([&](engine::Input& in) { in.touchEnded(0, engine::View::kCentre); });
            }
            frame();
        }
    }
    return frames_;
}

std::vector<Frame> framesOf(int bodies, int launches)
{
    // Every run plays a fresh battle from the start. Frames are then matched by their number
    // alone, which holds only while a battle goes the same way each time.
    std::vector<std::vector<Frame>> runs;
    for (int run = 0; run < kRuns; ++run)
        runs.push_back(Fight(bodies).play(launches));

    std::vector<Frame> frames = runs.front();
    for (size_t i = 0; i < frames.size(); ++i) {
        const auto middleOf = [&](double Frame::*cost) {
            std::vector<double> costs;
            // at() throws if a run is shorter than the first, so runs that part in length this way
            // are not mixed silently.
            for (const auto& run : runs)
                costs.push_back(run.at(i).*cost);
            return middle(costs);
        };
        // Both middles are taken on their own and may stem from different runs. The isEventful
        // mark is that of the first run.
        frames[i].cost = middleOf(&Frame::cost);
        frames[i].bareStep = middleOf(&Frame::bareStep);
    }
    return frames;
}

// Hands a finished measurement to the library, which wants seconds. With one iteration the loop
// body runs once, and the time spent playing the battles is not reported.
void tell(benchmark::State& state, double microseconds)
{
    for (auto _ : state)
        state.SetIterationTime(microseconds / 1e6);
}

/// In which bodies move, and nothing comes of it.
void quietFrame(benchmark::State& state)
{
    std::vector<double> costs, bareSteps;
    for (const Frame& frame : framesOf(static_cast<int>(state.range(0)), 8)) {
        // A bare step of 0 marks a frame in which the actor did not move; there is nothing to
        // compare it with.
        if (frame.isEventful || frame.bareStep == 0) continue;
        costs.push_back(frame.cost);
        bareSteps.push_back(frame.bareStep);
    }
    tell(state, middle(costs));
    state.counters["bare_step_us"] = middle(bareSteps);
    // The quotient of the two middles, not the middle of the quotients of single frames.
    state.counters["times"] = middle(costs) / middle(bareSteps);
}

void dearestFrame(benchmark::State& state)
{
    const std::vector<Frame> frames = framesOf(static_cast<int>(state.range(0)), 12);
    std::vector<double> costs;
    for (const Frame& frame : frames)
        costs.push_back(frame.cost);
    // The highest of the middles, so a frame has to be dear in most runs to count; one slow run
    // does not show. Eventful and resting frames are included.
    tell(state, std::ranges::max(costs));
}

/// From the server's answer to the first wave. At first no picture or animation is in memory.
void setUp(benchmark::State& state)
{
    const bool isFirst = state.range(0) == 1;
    std::vector<double> costs;
    // One unmeasured battle comes first, so that costs paid once per process fall on no run,
    // whichever case is measured.
    Fight().play(0);
    for (int run = 0; run < kRuns; ++run) {
        if (isFirst) {
            // Emptied before every run and not just once, since each run fills the caches again.
            engine::Textures::removeAll();
            GXSSBinaryLoader::removeBinaryDataCacheAll();
        }
        costs.push_back(Fight().setUp());
    }
    tell(state, middle(costs));
}

/// What is still in use after it, beyond what was after the fifth.
void fiftiethBattle(benchmark::State& state)
{
    // The bytes glibc's allocator has handed out and not got back, in KiB.
    const auto inUse = [] { return static_cast<double>(mallinfo2().uordblks) / 1024; };
    double afterFifth = 0;
    for (int battle = 1; battle <= 50; ++battle) {
        Fight().play(2);
        // The battle before this line is already destroyed, as it was a temporary. Five battles
        // give caches time to fill, so that what they keep is not taken for growth.
        if (battle == 5) afterFifth = inUse();
    }
    // Time means nothing here; only the counter does.
    tell(state, 0);
    state.counters["growth_KiB"] = inUse() - afterFifth;
}

// One iteration, because the repeating is done inside with kRuns or the loop of battles. Manual
// time makes the library take what tell() sets.
#define AS_MEASURED ->Iterations(1)->UseManualTime()
BENCHMARK(quietFrame)->ArgName("bodies")->Arg(12)->Arg(40) AS_MEASURED->Unit(benchmark::kMicrosecond);
BENCHMARK(dearestFrame)->ArgName("bodies")->Arg(12)->Arg(40) AS_MEASURED->Unit(benchmark::kMillisecond);
BENCHMARK(setUp)->ArgName("first")->Arg(1)->Arg(0) AS_MEASURED->Unit(benchmark::kMillisecond);
BENCHMARK(fiftiethBattle) AS_MEASURED;

} // namespace
