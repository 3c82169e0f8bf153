// Stages, quests and their waves.

#include "server/data/Tables.h"

#include <algorithm>
#include <array>

namespace server {

namespace {

/// What the table "stages" calls a list, and what its stages have unless their lines say otherwise.
struct ListKind {
    const char* name;
    Stage::List list;
    int chapter;
};
constexpr ListKind kLists[] = {
    {"story", Stage::List::Story, 1},       {"side_maps", Stage::List::SideMap, 4},
    {"special", Stage::List::Special, 100}, {"random", Stage::List::Random, 100},
    {"ticket", Stage::List::Ticket, 200},   {"tutorial", Stage::List::Tutorial, 0},
};

constexpr int kQuestIdsPerStage = 100;
constexpr int kEnemyIdsPerWave = 100;
constexpr int64_t kFirstEnemyId = 800'000'000;

/// What a quest's line says, else its stage's, else the table's "rules".
ValueMediator setting(const Tables& tables, const Quest& quest, const char* name)
{
    for (const ValueMediator line : {quest.line, quest.stage->line})
        if (const ValueMediator value = line.getValue(name)) return value;
    return tables.get("stages").getValue("rules").getValue(name);
}

std::string nameOf(const Quest& quest)
{
    return "quest " + std::to_string(quest.id);
}

} // namespace

int64_t Quest::countEnemies(bool areBosses) const
{
    int64_t enemies = 0;
    for (const Wave& wave : waves)
        enemies += std::ranges::count(wave.enemies, areBosses, &Enemy::isBoss);
    return enemies;
}

const UnitKind* Quest::boss() const
{
    for (const Wave& wave : waves)
        if (const auto boss = std::ranges::find(wave.enemies, true, &Enemy::isBoss);
            boss != wave.enemies.end())
            return boss->unit;
    return nullptr;
}

int Quest::cost() const
{
    return stage->list == Stage::List::Ticket ? 0 : stamina;
}

bool Quest::admits(const UnitKind& unit) const
{
    const auto allows = [](const std::vector<std::string>& words, const std::string& word) {
        return words.empty() || std::ranges::count(words, word) > 0;
    };
    return allows(elements, unit.element) && allows(rarities, UnitKind::kRarities.at(unit.rarity)) &&
           allows(groups, unit.group);
}

bool Quest::isLimitBattle() const
{
    return line.getValue("listing/event_limit_battle").asBoolean();
}

bool Quest::isTimeAttack() const
{
    return stage->line.getValue("spot/event_time_attack").asBoolean();
}

bool Quest::isSoulPoker() const
{
    return stage->line.getValue("spot/event_soul_poker").asBoolean();
}

std::vector<std::string> Quest::scenes() const
{
    constexpr std::array kMoments = {std::pair("opening_event", "op"), std::pair("boss_before_event", "boss"),
                                     std::pair("boss_after_event", "end")};
    const ValueMediator file = line.getValue("file");
    std::vector<std::string> names;
    for (const auto& [key, ending] : kMoments)
        if (file.getValue(key).asBoolean())
            names.push_back("quest_" + file.getValue("scenario_id").asNumber() + "_" + ending);
    return names;
}

std::vector<Reward> Quest::possibleDrops() const
{
    std::vector<Reward> all;
    const auto add = [&](const Reward& reward) {
        const Reward one = {reward.type, reward.id};
        if (!std::ranges::count(all, one)) all.push_back(one);
    };
    if (target) add(*target);
    for (const Drop& drop : drops)
        add(drop.reward);
    for (const Wave& wave : waves)
        for (const Enemy& enemy : wave.enemies)
            if (!enemy.isBoss) add({ContentType::kUnit, enemy.unit->number});
    return all;
}

const Quest* Stage::lastQuest() const
{
    const Quest* last = nullptr;
    for (const Quest& quest : quests)
        if (!quest.isExtra) last = &quest;
    return last;
}

void Tables::readStages()
{
    const ValueMediator rules = get("stages").getValue("rules");
    for (const ListKind& list : kLists)
        for (const ValueMediator line : get("stages").getValue(list.name)) {
            const std::string where = "stage " + line.getValue("id").asNumber();
            Stage& stage =
                stages_.emplace_back(Stage{.id = line.getValue("id").asInteger(),
                                           .list = list.list,
                                           .order = static_cast<int>(stages_.size()) + 1,
                                           .title = line.getValue("title").asString(),
                                           .chapter = whole(line.getValue("chapter"), list.chapter),
                                           .difficulty = whole(line.getValue("difficulty"), 1),
                                           .background = whole(line.getValue("background"), 1),
                                           .reward = expectReward(line.getValue("reward"), where),
                                           .line = line});
            for (const ValueMediator quest : line.getValue("quests"))
                stage.quests.push_back(readQuest(stage, quest));
            if (std::ranges::any_of(stage.quests,
                                    [](const Quest& quest) { return quest.target.has_value(); }))
                stage.targetsReward = expectReward(rules.getValue("all_targets"), where);
        }
}

Quest Tables::readQuest(const Stage& stage, ValueMediator line)
{
    Quest quest = {.stage = &stage, .number = static_cast<int>(stage.quests.size()) + 1, .line = line};
    quest.id = line.getValue("id").asInteger(stage.id * kQuestIdsPerStage + quest.number);
    quest.title = setting(*this, quest, "title").asString();
    quest.strength = whole(setting(*this, quest, "strength"));
    quest.stamina = whole(setting(*this, quest, "stamina"));
    quest.after = stage.quests.empty() ? stage.line.getValue("after").asInteger() : stage.quests.back().id;
    quest.isExtra = line.getValue("extra").asBoolean();

    const std::string where = nameOf(quest);
    for (const std::string& name : wordsOf(setting(*this, quest, "waves").asString()))
        quest.waves.push_back(readWave(quest, name));
    expect(!quest.waves.empty() && quest.strength > 0, where, "wave or no strength");

    quest.elements = wordsOf(line.getValue("elements").asString());
    for (const std::string& element : quest.elements)
        expect(bool(get("kinds").getValue("elements").getMember(element)), where, "element " + element);

    quest.rarities = wordsOf(line.getValue("rarities").asString());
    for (const std::string& rarity : quest.rarities)
        expect(std::ranges::count(UnitKind::kRarities, rarity) > 0, where, "rarity " + rarity);
    quest.groups = wordsOf(line.getValue("groups").asString());
    for (const std::string& group : quest.groups)
        expect(std::ranges::any_of(units_, [&](const auto& unit) { return unit.second.group == group; }),
               where, "group " + group);

    quest.target = expectReward(line.getValue("target"), where);
    const ValueMediator drops = setting(*this, quest, "drops");
    for (const std::string& words : drops.getKeys())
        if (const auto drop = reward(words); expect(drop.has_value(), where, "reward " + words))
            quest.drops.push_back({*drop, whole(drops.getMember(words))});
    for (const ValueMediator entry : {setting(*this, quest, "first_clear"), line.getValue("reward")})
        if (const auto reward = expectReward(entry, where)) quest.firstRewards.push_back(*reward);
    for (const ValueMediator entry : line.getValue("prizes"))
        if (const auto reward = expectReward(entry, where)) quest.prizes.push_back(*reward);
    quest.firstTry = expectReward(line.getValue("first_try"), where);
    return quest;
}

Wave Tables::readWave(const Quest& quest, const std::string& name)
{
    const std::string where = nameOf(quest);
    Wave wave = {.number = static_cast<int>(quest.waves.size()) + 1,
                 .line = get("waves").getValue("waves").getMember(name)};
    const ValueMediator lesson = quest.line.getValue("lessons").getValue(wave.number - 1);
    wave.lesson = whole(lesson.getValue("tutorial_id"));
    wave.lessonDrop = expectReward(lesson.getValue("drop"), where);
    expect(bool(wave.line), where, "wave " + name);

    // The stage's sleepers come in turn, and each wave begins with another.
    const ValueMediator sleepers = setting(*this, quest, "sleepers");
    for (const std::string& build : wordsOf(wave.line.getValue("enemies").asString())) {
        const size_t place = wave.enemies.size();
        Enemy enemy = {.id = kFirstEnemyId + wave.number * kEnemyIdsPerWave + static_cast<int64_t>(place) + 1,
                       .build = get("waves").getValue("enemies").getMember(build)};
        enemy.isBoss = enemy.build.getValue("keys/boss").asBoolean();
        const size_t turn = (quest.waves.size() + place) % std::max<size_t>(sleepers.getLength(), 1);
        enemy.unit =
            expectUnit(enemy.isBoss ? setting(*this, quest, "boss") : sleepers.getValue(turn), where);
        if (expect(bool(enemy.build), where, "enemy " + build) && enemy.unit) wave.enemies.push_back(enemy);
    }
    return wave;
}

void Tables::checkStages()
{
    for (const Stage& stage : stages_) {
        const std::string where = "stage " + std::to_string(stage.id);
        if (this->stage(stage.id) != &stage) problems_.push_back(where + " is there twice");
        if (stage.list == Stage::List::Ticket) {
            expect(item(ContentType::kQuestTicket, stage.id), where, "ticket for it");
            expect(!stage.quests.empty(), where, "quest in it");
        }
        for (const ValueMediator source : stage.line.getValue("draws_from"))
            expect(this->stage(source.asInteger()), where, "stage " + source.asNumber());
        const ValueMediator after = stage.line.getValue("after");
        const Quest* before = quest(after.asInteger());
        if (stage.quests.empty()) expectQuest(after, where);
        if (stage.list == Stage::List::Story && before && before != before->stage->lastQuest())
            problems_.push_back(where + " opens before stage " + std::to_string(before->stage->id) +
                                " is cleared");
        for (const Quest& quest : stage.quests) {
            if (this->quest(quest.id) != &quest) problems_.push_back(nameOf(quest) + " is there twice");
            expect(!quest.after || this->quest(quest.after), nameOf(quest),
                   "quest " + std::to_string(quest.after));
            expectLine(get("supporters").getValue("guests"), "guest ", quest.line.getValue("guest"),
                       nameOf(quest));
            for (const ValueMediator place : quest.line.getValue("team"))
                if (const ValueMediator lent = place.getValue("unit")) expectUnit(lent, nameOf(quest));
            expectLine(get("tips").getValue("tips"), "tip ", quest.line.getValue("file/fixed_tips_id"),
                       nameOf(quest), "tips_id");
        }
    }
    expectReward(get("stages").getValue("rules/all_aims"), "the rules of quests");

    const ValueMediator modes = get("modes");
    for (const ValueMediator rank : modes.getValue("limit_battle/ranks"))
        expectReward(rank.getValue("reward"), "limit battle");
    for (const ValueMediator list : modes.getValue("time_attack/borders").getValues())
        for (const ValueMediator border : list)
            for (const ValueMediator reward : border.getValue("rewards"))
                expectReward(reward, "time attack");
    for (const ValueMediator list : modes.getValue("soul_poker/borders").getValues())
        for (const ValueMediator border : list)
            for (const ValueMediator reward : border.getValue("rewards"))
                expectReward(reward, "soul poker");
    for (const ValueMediator aim : modes.getValue("time_attack/aims"))
        for (const ValueMediator unit : aim.getValue("units"))
            expectUnit(unit, "time attack");

    for (const ValueMediator reward : get("fountain").getValue("brings"))
        expectReward(reward, "the fountain");

    const ValueMediator waves = get("waves").getValue("waves");
    for (const std::string& name : waves.getKeys()) {
        const ValueMediator wave = waves.getMember(name);
        const std::string where = "wave " + name;
        const size_t enemies = wordsOf(wave.getValue("enemies").asString()).size();
        expect(static_cast<size_t>(wave.getValue("at_once").asInteger(static_cast<int64_t>(enemies))) <=
                   get("waves").getValue("enemy_cells").getLength(),
               where, "cell for each enemy that begins there");
        expectOnField("zones", wave.getValue("zone"), where);
        expectOnField("gadgets", wave.getValue("leaves"), where);
        for (const ValueMediator item : wave.getValue("keys/items"))
            expectOnField("gadgets", item.getValue("item_id"), where);
        expectSkill(wave.getValue("round_skill"), where);
    }
}

} // namespace server
