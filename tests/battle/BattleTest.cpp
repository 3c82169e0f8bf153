#include "tests/battle/BattleTest.h"

#include "battle/BattleDeckScene.h"
#include "battle/BattleScene.h"
#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "engine/base/log.h"
#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "framework/core/util/Random.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/text/fill.h"
#include "tests/engine/hand.h"

#include <cstdlib>
#include <filesystem>

using namespace engine;
using namespace Zyn;

namespace {

constexpr int kMinute = 3600;
constexpr const char* kPlaces[] = {"main_1", "main_2", "supporter", "sub_1", "sub_2"};

/// `object` with the keys of a text.
CXJsonValue::Object with(CXJsonValue::Object object, const std::string& json)
{
    const std::optional<CXJsonValue> more = gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(json);
    EXPECT_TRUE(more) << "this is no JSON object: " << json;
    for (const auto& [key, value] : more.value_or(CXJsonValue()).getObject())
        object[key] = value;
    return object;
}

std::string nameOf(const ZynBattleData& unit)
{
    return unit.isWall()      ? "wall"
           : unit.mGadgetData ? "gadget" + std::to_string(unit.mGadgetData->gadgetId)
                              : unit.card().name;
}

bool begins(const BattleLog::Line& line, const std::string& words)
{
    return (line.text + ' ').starts_with(words + ' ');
}

} // namespace

BattleTest::BattleTest()
{
    // Every picture and animation is missing here; that needn't be said.
    engine::setLog([](const std::string&) {});
    GX_independence_set_writer([](int, const char*, const char*) {});
    forgetBattle();
    quest(R"({"quest_id": 1, "smash_enabled": true, "back_attack_enabled": true, "skill_enabled": true})");
    // Every own unit has the plain smash.
    file("skill_5002001.json", R"({"action_type": 49, "action_rate": 100, "bustup_view": false,
        "smash_effects": [{"attack": {"use_card_value": true, "card_value_mul": 0.5}}]})");
}

void BattleTest::TearDown()
{
    if (HasFailure())
        for (const BattleLog::Line& line : log())
            std::cout << "  " << line.text << "  (" << line.draws << " draws)\n";
    endGame();
    engine::setLog(nullptr);
    GX_independence_set_writer(nullptr);
}

// --- Before the start

CXJsonValue::Object BattleTest::cardOf(const std::string& name, const Unit& unit)
{
    names_.push_back(name);
    const int id = static_cast<int>(names_.size());
    CXJsonValue::Object card = {
        {"card_id", id},
        {"number", id},
        {"name", name},
        {"rarity", 300},
        {"main_element", unit.element},
        {"character", CXJsonValue::Object{{"character_id", id}}},
        {"hit_point", unit.hp},
        {"attack", unit.attack},
        {"reach", unit.reach},
        {"real_reach", unit.reach},
        {"size", 24},
        {"weight", 1},
        {"initial_velocity", 36},
        {"tap_action_range", 60},
        {"life_point", 3},
        {"current_life_point", 3},
        {"level", 1},
    };
    if (!unit.command.empty())
        card["command_skill"] = CXJsonValue::Object{{"skill_id", skill(unit.command)}, {"enabled", true}};
    for (const std::string& ability : unit.abilities)
        card["support_skills"].array().emplace_back(
            CXJsonValue::Object{{"skill_id", skill(ability)}, {"enabled", true}});
    return card;
}

void BattleTest::own(const std::string& name, const Unit& unit)
{
    CXJsonValue::Object card = cardOf(name, unit);
    card["user_card_id"] = 100 + names_.size();
    deck_[kPlaces[ownCells_.size()]] = with(card, unit.more);
    ownCells_.emplace_back(CXJsonValue::Array{unit.cell.column, unit.cell.row});
}

void BattleTest::enemy(const std::string& name, const Unit& unit)
{
    CXJsonValue::Object card = cardOf(name, unit);
    card.merge(CXJsonValue::Object{
        {"enemy_id", 200 + names_.size()},
        {"boss", unit.boss},
        {"weak_point", true},
        {"breakdown_limit", 2},
        {"initial_action_interval", unit.actsAfter + 1},
        {"action_interval", unit.actsEvery},
        {"combo_limit", 1},
        {"propagation_energy", 1},
    });
    waves_.back()["enemies"].array().emplace_back(with(card, unit.more));
    waves_.back()["enemy_positions"].array().emplace_back(
        CXJsonValue::Array{unit.cell.column, unit.cell.row});
}

void BattleTest::nextWave()
{
    waves_.emplace_back();
}

void BattleTest::quest(const std::string& json)
{
    quest_ = with(quest_, json);
}

void BattleTest::wave(const std::string& json)
{
    waves_.back() = with(waves_.back(), json);
}

int BattleTest::leaderSkill(const std::string& json)
{
    const int id = skill(json);
    deck_["leader_skill_ids"].array().emplace_back(id);
    return id;
}

int BattleTest::skill(const std::string& json)
{
    const int id = 9000001 + 100 * skills_++; // the last two digits are the level
    file(fill("skill_%07d.json", {id}), *CXJsonValue(with({{"action_rate", 100}}, json)).serialize());
    return id;
}

void BattleTest::file(const std::string& name, std::string content)
{
    files_.add(name, std::move(content));
}

std::string BattleTest::answer() const
{
    CXJsonValue::Array waves;
    for (CXJsonValue::Object wave : waves_) {
        wave.merge(CXJsonValue::Object{
            {"number", waves.size() + 1}, {"unit_limit", 4}, {"battle_positions", ownCells_}});
        waves.emplace_back(wave);
    }
    return *CXJsonValue(CXJsonValue::Object{{"challenge_id", 1},
                                            {"quest", quest_},
                                            {"decks", CXJsonValue::Array{deck_}},
                                            {"battles", waves}})
                .serialize();
}

void BattleTest::open(uint64_t seed)
{
    endGame();
    log_.clear();
    gorvanBase::Random::setSeed(seed);

    const std::optional<JSON::Parser> parsed = JSON::parse(answer());
    DungeonData& session = DungeonData::sharedData();
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    saved.clearData();
    session.setData(parsed->getRoot(), true);
    saved.saveSentExecuteFlag(true);
    session.addZYNBattle(1);
    showFirstWave();
}

void BattleTest::start(uint64_t seed)
{
    open(seed);
    untilPlayersTurn();
}

void BattleTest::restart()
{
    endGame();
    BattleResumeDatabase::getInstance()->startResume();
    if (!BattleDeckScene::thisInstance()) return showFirstWave();
    until([] { return BattleScene::thisInstance() != nullptr; });
}

void BattleTest::showFirstWave()
{
    Director::get().push(BattleDeckScene::scene());
    until([] { return BattleScene::thisInstance() != nullptr; });
}

void BattleTest::endGame()
{
    watch();
    // A report that fails late would put its notice over the next battle.
    HttpConnectorTable::clearConnectorAll();
    Director::get().endNow();
    engine::Object::destroyParked();
    forgetBattle();
}

// --- Playing

void BattleTest::watch()
{
    const BattleScene* scene = BattleScene::thisInstance();
    if (Battle* before = watched_) {
        const Lines& lines = before->log.lines();
        const auto news = lines.begin() + static_cast<ptrdiff_t>(std::exchange(linesTaken_, lines.size()));
        log_.insert(log_.end(), news, lines.end());
        if (isLogKept()) {
            for (const BattleLog::Line& line : std::ranges::subrange(news, lines.end()))
                kept_ << line.text << " (" << line.draws << ")\n";
            if (std::any_of(news, lines.end(), [](const auto& line) { return begins(line, "step"); }))
                kept_ << fieldOf(*before);
        }
    }
    if (!scene) return;

    Battle& now = scene->battle();
    if (&now != watched_.get()) {
        watched_ = &now;
        linesTaken_ = 0;
        seen_.clear();
        now.log.start(nameOf);
    }
    for (ZynBattleData& unit : now.field.withoutWalls())
        if (unit.mUnitData) seen_[unit.card().name] = &unit;
}

void BattleTest::frames(int count)
{
    for (int i = 0; i < count; ++i) {
        // Between two waves there is a frame without a battle.
        do
            Director::get().step();
        while (BattleDeckScene::thisInstance());
        watch();
    }
}

void BattleTest::until(const std::function<bool()>& happened)
{
    for (int frame = 0; !happened(); ++frame) {
        if (frame == kMinute) {
            ADD_FAILURE() << "it didn't happen; the battle is at "
                          << (watched_ ? watched_->flow.holder() : "its end");
            throw testing::AssertionException(
                testing::TestPartResult(testing::TestPartResult::kFatalFailure, __FILE__, __LINE__, "stuck"));
        }
        frames(1);
    }
}

void BattleTest::until(kStep step)
{
    until([&] { return battle().flow.getStep() == step; });
}

void BattleTest::untilPlayersTurn()
{
    until([&] {
        const Battle& now = battle();
        const bool waits = now.flow.isIn({kStepWaitOperate, kStepOperate}) && !now.queue.phase.mIsActive();
        return (waits && !now.stage.hasBlockingEffects()) || now.wave.mWaveWon || now.flow.loseMenuShown;
    });
}

void BattleTest::launch(const std::string& name, const std::string& target)
{
    launch(name, unit(target).position());
}

void BattleTest::launch(const std::string& name, Point goalOnField)
{
    ASSERT_TRUE(fling(unit(name), goalOnField)) << name << " can't be picked";
}

bool BattleTest::fling(const ZynBattleData& unit, Point goalOnField)
{
    constexpr float kPull = 80;
    const Point heading = viewToPhysics(goalOnField - unit.position());
    const Point pull = -heading * (kPull / heading.length());

    const Point coin = onScreen(unit.position());
    Hand::down(coin);
    if (!battle().isAiming()) {
        Hand::up(coin);
        return false;
    }
    Hand::move(coin + pull);
    frames(18);
    Hand::up(coin + pull);
    watch();
    return true;
}

void BattleTest::pass(const std::string& name)
{
    ZynBattleData& passer = unit(name);
    const Point place = passer.position();
    launch(name, place + Point{0, 1});
    placeUnit(passer, place);
    passer.body().stop();
    untilPlayersTurn();
}

void BattleTest::tap(const std::string& name)
{
    Hand::tap(name.empty() ? View::kCentre : onScreen(unit(name).position()));
    watch();
}

void BattleTest::give(const std::string& name, kBattleState state, const std::string& skillJson, float power,
                      const std::string& giver)
{
    const BattleSkillData* played = skillJson.empty() ? nullptr : gAddBattleSkillData(skill(skillJson));
    unit(name).states.mSetState(state, {.turns = StateData::kForEver,
                                        .giver = &unit(giver.empty() ? name : giver),
                                        .power = power,
                                        .skillData = played});
}

void BattleTest::learn(const std::string& name, const std::string& skillJson)
{
    UnitSkills& skills = unit(name).skills;
    skills.mAddSkill(gAddBattleSkillData(skill(skillJson)), kSkillSlot::Support,
                     static_cast<int>(skills.all().size()));
}

void BattleTest::hurt(const std::string& name, int64_t damage, const std::string& attacker)
{
    unit(name).damage.dealDamage({.damage = damage, .attacker = &unit(attacker)}, {}, false);
}

// --- Looking

Battle& BattleTest::battle() const
{
    return BattleScene::thisInstance()->battle();
}

ZynBattleData& BattleTest::unit(const std::string& name)
{
    watch();
    return *seen_.at(name);
}

Point BattleTest::onScreen(Point onField)
{
    return onField + Stage::kRestPosition;
}

const BattleTest::Lines& BattleTest::log()
{
    watch();
    return log_;
}

testing::AssertionResult BattleTest::logged(const std::vector<std::string>& beginnings)
{
    auto line = log().begin();
    for (const std::string& words : beginnings) {
        line =
            std::find_if(line, log_.cend(), [&](const BattleLog::Line& each) { return begins(each, words); });
        if (line++ == log_.cend())
            return testing::AssertionFailure() << "\"" << words << "\" isn't in its place";
    }
    return testing::AssertionSuccess();
}

int BattleTest::timesLogged(const std::string& beginning)
{
    return static_cast<int>(
        std::ranges::count_if(log(), [&](const BattleLog::Line& line) { return begins(line, beginning); }));
}

void BattleTest::forgetLog()
{
    watch();
    log_.clear();
}

std::ofstream BattleTest::logFile()
{
    const char* folder = std::getenv("BATTLE_LOGS");
    if (!folder) return {};
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string name = fill("%s.%s.log", {test.test_suite_name(), test.name()});
    std::ranges::replace(name, '/', '-');
    return std::ofstream(std::filesystem::path(folder) / name);
}

std::string BattleTest::fieldOf(const Battle& battle)
{
    std::string text = fill("gauge %d combo %d chips %d\n", {battle.points.points(), battle.comboCount(),
                                                             battle.constraints.mConstraintPlusPoint});
    for (const ZynBattleData& unit : battle.field.withoutWalls()) {
        const EnemyAiData& ai = unit.skills.mGetEnemyAiData();
        text += fill("%s at %.2f %.2f hp %d damage %d counts %d %d %d\n",
                     {nameOf(unit), unit.position().x, unit.position().y, unit.mCurrentHp, unit.mTotalDamage,
                      ai.actionCount, ai.skillCountdown, unit.skills.mContinuityCount});
    }
    return text;
}
