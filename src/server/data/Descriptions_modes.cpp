// What the files of the quests with rules of their own say beside the usual.

#include "server/data/Descriptions.h"

namespace server {

namespace {

Array describeAll(const Tables& tables, const std::vector<Reward>& rewards)
{
    Array described;
    for (const Reward& reward : rewards) {
        Object one = describe(tables, reward);
        one["only_suppport"] = one["only_support"]; // so an extra quest reads it
        described.push_back(std::move(one));
    }
    return described;
}

/// The ranks are numbered from "1". A quest may have `walls` of its own.
Object describeRanks(const Tables& tables, const Quest& quest)
{
    const ValueMediator walls = quest.line.getValue("walls");
    Object ranks;
    for (const ValueMediator rank : tables.get("modes").getValue("limit_battle/ranks")) {
        Json described = copyOf(rank);
        if (const auto reward = tables.reward(rank.getValue("reward")))
            described.object()["reward"] = describe(tables, *reward);
        if (walls) described.object()["wall_types"] = copyOf(walls);
        ranks[std::to_string(ranks.size() + 1)] = std::move(described);
    }
    return ranks;
}

/// Those whom only blue walls call, with their weights.
Array describeNewcomers(const Quest& quest)
{
    Array newcomers;
    for (const Wave& wave : quest.waves)
        for (const Enemy& enemy : wave.enemies)
            if (const int64_t weight = enemy.build.getValue("behind_blue_walls").asInteger())
                newcomers.push_back(Array{enemy.id, weight});
    return newcomers;
}

Object describeTimeBorders(const Tables& tables)
{
    Object lists;
    const ValueMediator borders = tables.get("modes").getValue("time_attack/borders");
    for (const std::string& name : borders.getKeys())
        for (const ValueMediator border : borders.getMember(name))
            lists[name].array().push_back(describeTimeBorder(tables, border));
    return lists;
}

/// The rules of the cards stand in a table of their own.
Object describeSoulPoker(const Tables& tables)
{
    const ValueMediator poker = tables.get("modes").getValue("soul_poker");
    Object described = overlaid(std::move(copyOf(tables.get("constraints").getValue("file")).object()),
                                copyOf(poker.getValue("file")));
    const ValueMediator borders = poker.getValue("borders");
    for (const std::string& name : borders.getKeys())
        for (const ValueMediator border : borders.getMember(name))
            described[name].array().push_back(describeChipBorder(tables, border));
    return described;
}

} // namespace

Object describeChipBorder(const Tables& tables, ValueMediator border)
{
    const int64_t interval = border.getValue("again_every").asInteger();
    Array rewards;
    for (const ValueMediator entry : border.getValue("rewards"))
        if (const auto reward = tables.reward(entry))
            rewards.push_back(overlaid(describe(tables, *reward),
                                       Object{{"loop", interval > 0}, {"loop_interval", interval}}));
    return {{"chips", border.getValue("chips").asInteger()}, {"reward", std::move(rewards)}};
}

Object describeTimeBorder(const Tables& tables, ValueMediator border)
{
    Array rewards;
    for (const ValueMediator entry : border.getValue("rewards"))
        if (const auto reward = tables.reward(entry)) rewards.push_back(describe(tables, *reward));
    return {{"time", millisecondsOf(border)}, {"reward", std::move(rewards)}};
}

Object describeMode(const Tables& tables, const Quest& quest)
{
    Object described;
    if (quest.isLimitBattle()) {
        described = std::move(copyOf(tables.get("modes").getValue("limit_battle/quest")).object());
        described["limit_battle"] = describeRanks(tables, quest);
        described["limit_battle_special_fixed_enemy_ids"] = describeNewcomers(quest);
    }
    if (quest.isTimeAttack()) described["time_attack"] = describeTimeBorders(tables);
    if (quest.isSoulPoker()) described["soul_poker"] = describeSoulPoker(tables);
    const bool isTower =
        quest.stage->teams() == Stage::Teams::OnePerFloor || quest.stage->teams() == Stage::Teams::OneForAll;
    if (isTower) // its page shows who waits at the top
        described["boss_image_number"] = quest.stage->line.getValue("boss").asInteger();
    if (!quest.prizes.empty() && !isTower) { // a tower's page reads them in the stage map
        // The game looks for either of them only where there are ranks, if no single one.
        described["limit_battle"].object();
        described[quest.isExtra ? "extra_quest" : "character_battle"] =
            Object{{"rewards", describeAll(tables, quest.prizes)}};
    }
    return described;
}

} // namespace server
