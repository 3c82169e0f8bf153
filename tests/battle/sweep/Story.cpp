#include "tests/battle/sweep/Story.h"

#include "battle/BattleScene.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/UnitDamage.h"
#include "battle/view/StateIcons.h"
#include "engine/base/log.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"

using namespace Zyn;

namespace {

std::string lookOf(const engine::Node& node)
{
    const engine::Colour colour = node.colour();
    std::string look = fill("%d %d %d %d %d %.2f %.0f;", {node.tag(), node.opacity(), colour.r, colour.g,
                                                          colour.b, node.scaleX(), node.rotation()});
    if (const auto* label = engine::as<const engine::Label>(&node)) look += label->text();
    for (const engine::Node* child : node.children())
        if (child->isVisible()) look += lookOf(*child);
    return look;
}

} // namespace

std::string Story::fileOf(int skill)
{
    return fill("skill_%07d.json", {skill});
}

Story::Story() : ability_(skill("{}")), command_(skill("{}")), leaders_(leaderSkill("{}"))
{
    // No file of that kind is there, and each one that is asked for is noted.
    engine::setLog([this](const std::string& line) {
        if (looks) told_ += line + "\n";
    });
    file("skill_5002001.json", R"({"battle_skill_id": 5002001, "action_type": 49, "action_rate": 100,
        "effect_type": 1, "smash_effects": [{"attack": {"use_card_value": true, "card_value_mul": 0.5}}]})");
    const std::string ability = fill(R"("support_skills": [{"skill_id": %d, "enabled": true}])", {ability_});
    const std::string all = "{" + ability + "}";
    const std::string heros =
        "{" + ability +
        fill(R"(, "level": 5, "command_skill": {"skill_id": %d, "enabled": true}})", {command_});
    own("hero", {.hp = 3000, .cell = {6, 4}, .more = heros});
    own("friend", {.hp = 3000, .cell = {10, 8}, .element = "blue", .more = all});
    own("guest", {.hp = 3000, .cell = {14, 4}, .element = "green", .more = all});
    own("third", {.hp = 3000, .cell = {3, 10}, .more = all});
    own("reserve", {.hp = 3000, .cell = {10, 4}, .more = all});
    enemy("ogre", {.hp = 3000, .cell = {10, 14}, .actsAfter = 1, .actsEvery = 3, .more = all});
    enemy("imp", {.hp = 3000, .cell = {15, 12}, .actsAfter = 3, .element = "white", .more = all});
    enemy("boss", {.hp = 3000,
                   .cell = {5, 18},
                   .actsAfter = 2,
                   .element = "blue",
                   .boss = true,
                   .more = "{" + ability + R"(, "area_skill_id": 1})"});
    enemy("late", {.hp = 3000, .cell = {15, 20}, .element = "green", .more = all});
    wave(R"({"enemy_limit": 3})");
    nextWave();
    enemy("last", {.hp = 3000, .cell = {10, 14}, .actsAfter = 1, .more = all});
}

bool Story::isThere(const std::string& name) const
{
    return battle().field.living().find(
        [&](const ZynBattleData& one) { return !one.isGadget() && one.card().name == name; });
}

void Story::happens(int launch)
{
    goal.clear();
    switch (launch) {
    case 0:
        battle().points.restore(1000, 1000);
        flier = "hero";
        if (callsCommand) tap(flier);
        break;
    case 1:
        flier = "friend";
        goal = "hero";
        if (isThere("hero")) hurt("hero", 1500, "ogre");
        break;
    case 2:
        flier = "guest";
        if (isThere("third")) hurt("third", 100000, "ogre");
        break;
    case 3:
        if (isThere("imp")) hurt("imp", 100000, "guest");
        break;
    case 6:
        for (const char* name : {"ogre", "boss", "late"})
            if (isThere(name)) hurt(name, 100000, "friend");
        break;
    default: flier.clear(); break;
    }
}

void Story::noteField()
{
    told_ += fieldOf(battle());
    if (!looks) return;
    for (ZynBattleData& unit : battle().field.withoutWalls())
        if (!unit.isGadget())
            for (const std::string& icon : stateIconKeys(unit))
                told_ += unit.card().name + " " + icon + "\n";
}

void Story::noteScreen()
{
    const std::string look = lookOf(battle().screen);
    told_ += fill("looks like %d\n", {static_cast<int64_t>(std::hash<std::string>()(look))});
}

bool Story::goesOn()
{
    constexpr int kBetweenLooks = 10; // frames
    atFrame();
    if (BattleScene::thisInstance() && std::exchange(wave_, battle().id()) != battle().id()) atWave();
    if (looks && ++frame_ % kBetweenLooks == 0 && BattleScene::thisInstance()) noteScreen();
    const Lines& lines = log();
    for (; linesTold_ < lines.size(); ++linesTold_) {
        const std::string& text = lines[linesTold_].text;
        if (!leavesOut(text)) told_ += text + "\n";
    }
    return isLogKept() || !plain_ || plain_->starts_with(told_);
}

void Story::begin(const Skills& skills)
{
    file(fileOf(ability_), skills.everybodys);
    file(fileOf(command_), skills.command);
    file(fileOf(leaders_), skills.leaders);
    open();
}

std::string Story::tell(const Skills& skills)
{
    begin(skills);
    told_.clear();
    linesTold_ = 0;
    frame_ = 0;
    bool first = true;
    const Outcome outcome = playOn(9, [&](int launch) {
        if (std::exchange(first, false)) skills.atStart();
        noteField();
        happens(launch);
    });
    told_ += fill("outcome %d\n", {static_cast<int>(outcome)});
    return told_;
}

bool Story::differs(const Skills& skills, const std::string& plain)
{
    plain_ = &plain;
    const bool same = tell(skills) == plain;
    plain_ = nullptr;
    return !same;
}
