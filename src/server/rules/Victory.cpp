#include "server/rules/Victory.h"

#include "server/rules/Deeds.h"
#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"
#include "server/rules/Supporters.h"
#include "server/rules/Teams.h"
#include "server/rules/Tickets.h"
#include "server/rules/Towers.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace server {

namespace {

/// The game counts the aims of a quest by ids of their own.
constexpr int64_t kAimIdsPerQuest = 10;
constexpr int kClearCondition = 1;
constexpr int kNotMet = 10, kMet = 20;
constexpr int kHardestDifficulty = 3;

ValueMediator rulesOf(const Tables& tables)
{
    return tables.get("stages").getValue("rules");
}

/// What the steps of a victory share.
struct Victory {
    Account& account;
    const Challenge& challenge;
    const Quest& quest;
    ValueMediator report;
    Progress progress;
    Object result;

    /// What the quest pays of something that goes by its stamina.
    int64_t earned(const char* name) const
    {
        return quest.stamina *
               rulesOf(account.tables).getValue("for_each_stamina").getValue(name).asInteger();
    }
    void append(const char* list, Json entry) { result[list].array().push_back(std::move(entry)); }
    void hook(const char* command, const std::string& argument)
    {
        append("hook_commands", Object{{"command", command}, {"argument", argument}});
    }
    /// Gives it and returns how the result shows it.
    Object award(const Reward& reward)
    {
        const bool waits = give(account, reward).waiting > 0;
        return overlaid(describe(account.tables, reward), Object{{"present_box", waits}});
    }
    /// The same, for what the game says is in the gift box.
    Object send(const Reward& reward)
    {
        sendGift(account, reward, "クエストの ごほうび", quest.title);
        return overlaid(describe(account.tables, reward), Object{{"present_box", true}});
    }
};

constexpr int64_t kMostWoken = 99; ///< where the game's own counts stop

/// How many enemies each unit has woken, by its id.
std::map<int64_t, int64_t> wokenBy(ValueMediator report)
{
    std::map<int64_t, int64_t> woken;
    for (const ValueMediator battle : report.getValue("result/battles"))
        for (const ValueMediator member : battle.getValue("members"))
            woken[member.getValue("user_card_id").asInteger()] +=
                std::clamp<int64_t>(member.getValue("kill_count").asInteger(), 0, kMostWoken);
    return woken;
}

/// Whoever woke the most enemies, which may be the supporter. Among equals the team's first.
int64_t findMostValuable(const Victory& victory)
{
    std::map<int64_t, int64_t> woken = wokenBy(victory.report);
    std::vector<int64_t> fighters = victory.challenge.members;
    if (const auto supporter = findSupporter(victory.account, victory.challenge.supporter))
        fighters.push_back(supporter->unit.id);
    return fighters.empty() ? 0 : std::ranges::max(fighters, {}, [&](int64_t id) { return woken[id]; });
}

/// What the friendship with the supporter adds.
int64_t withBonus(const Victory& victory, int64_t amount)
{
    const auto friendship = findFriendship(victory.account, victory.challenge.supporter);
    return friendship ? std::llround(static_cast<double>(amount) * (1 + friendship->bonus())) : amount;
}

void growMembers(Victory& victory)
{
    const int64_t best = findMostValuable(victory);
    const bool isCharacterBattle = victory.quest.stage->teams() == Stage::Teams::OnePerRank;
    Object units;
    for (const int64_t id : victory.challenge.members) {
        const std::optional<Unit> before = loadUnit(victory.account, id);
        if (!before) continue;
        Unit unit = *before;
        if (!isCharacterBattle) { // which pays its player alone
            unit.gainExp(withBonus(victory, victory.earned(id == best ? "mvp_exp" : "unit_exp")));
            unit.gainCommandExp(victory.earned("command_exp"));
            saveUnit(victory.account, unit);
        }
        units[std::to_string(id)] = Object{
            {"number", unit.kind->number}, {"mvp", id == best}, {"changes", describeChanges(*before, unit)}};
    }
    victory.result["units"] = std::move(units);
}

void payPlayer(Victory& victory)
{
    const Stage& stage = *victory.quest.stage;
    const int64_t exp = victory.earned(stage.list == Stage::List::Story ? "story_rank_exp" : "rank_exp");
    const int64_t money =
        withBonus(victory, victory.earned("coins") * stage.line.getValue("coins_factor").asInteger(1));
    const int64_t bonus = victory.quest.line.getValue("gold_bonus").asInteger();
    victory.account.player.gainExp(exp);
    formNewTeams(victory.account);
    give(victory.account, {ContentType::kMoney, 0, money + bonus});
    victory.result["exp"] = exp;
    victory.result["money"] = money;
    victory.result["constant_bonus_money"] = bonus;
    if (const auto supporter = findSupporter(victory.account, victory.challenge.supporter))
        give(victory.account, {ContentType::kFriendPoint, 0, supporter->friendPoints});
    noteQuestWith(victory.account, victory.challenge.supporter);
}

/// True when the quest's target is among it.
bool collectLoot(Victory& victory)
{
    std::set<int64_t> beaten;
    for (const ValueMediator battle : victory.report.getValue("result/battles"))
        for (const ValueMediator enemy : battle.getValue("enemies"))
            beaten.insert(enemy.getValue("enemy_id").asInteger());
    bool hasTarget = false;
    for (const Challenge::Loot& loot : victory.challenge.loot) {
        if (!beaten.contains(loot.enemy)) continue;
        hasTarget |= loot.isTarget;
        victory.append("drops", describe(victory.account.tables, loot.reward));
        for (const Arrival& arrival : give(victory.account, loot.reward).units)
            victory.append("cards", describe(arrival));
    }
    return hasTarget;
}

void noteDeeds(const Victory& victory)
{
    noteDeed(victory.account, Deed::WinQuest);
    const Stage::List list = victory.quest.stage->list;
    if (list == Stage::List::Special || list == Stage::List::Ticket) // the game lists both together
        noteDeed(victory.account, Deed::WinSpecialQuest);
    if (list == Stage::List::SideMap) noteDeed(victory.account, Deed::WinSideQuest);
    const int64_t sleepers = countWokenSleepers(victory.quest, victory.report);
    noteDeed(victory.account, Deed::WakeEnemy, sleepers + victory.quest.countEnemies(true));
    noteDeed(victory.account, Deed::WakeSleeper, sleepers);
}

/// The game reports each aim that was met as an object with the aim's type for a key.
int64_t reportedAims(const Victory& victory)
{
    const ValueMediator aims = rulesOf(victory.account.tables).getValue("aims");
    int64_t met = 0;
    for (size_t i = 0; i < aims.getLength(); ++i)
        for (const ValueMediator counts : victory.report.getValue("quest_reward_condition_count"))
            if (counts.getMember(aims.getValue(i).getValue("condition_type").asNumber()).asInteger() > 0)
                met |= int64_t{1} << i;
    return met;
}

/// The stage that follows on the same map; null after a map's last.
const Stage* stageAfter(const Tables& tables, const Quest& quest)
{
    const Stage& stage = *quest.stage;
    for (const Stage& next : tables.stages())
        if (next.line.getValue("after").asInteger() == quest.id && next.list == stage.list &&
            next.chapter == stage.chapter && next.difficulty == stage.difficulty &&
            whole(next.line.getValue("section")) == whole(stage.line.getValue("section")))
            return &next;
    return nullptr;
}

/// What the guide says when the player is back at the map.
void advise(Victory& victory, ValueMediator line)
{
    if (const ValueMediator advice = line.getValue("advice"))
        victory.hook("halvorth_advice", advice.asString());
}

/// The screens act on the first hook, so what leads away from the stage comes last.
void announceWhatOpens(Victory& victory)
{
    const Quest& quest = victory.quest;
    const Stage& stage = *quest.stage;
    if (const auto next = std::ranges::find(stage.quests, quest.id, &Quest::after);
        next != stage.quests.end())
        victory.hook(next->isExtra ? "open_extra_quest" : "open_next_quest", std::to_string(next->id));
    advise(victory, quest.line);
    if (&quest != stage.lastQuest()) return;
    if (const Stage* next = stageAfter(victory.account.tables, quest))
        victory.hook("open_next_stage", std::to_string(next->id));
    else
        victory.hook(stage.difficulty == kHardestDifficulty ? "ultimate_clear" : "complete_stage",
                     std::to_string(stage.id));
    advise(victory, stage.line);
}

void rewardFirstClear(Victory& victory)
{
    const Stage& stage = *victory.quest.stage;
    for (const Reward& reward : victory.quest.firstRewards)
        victory.append("rewards", victory.send(reward));
    if (stage.reward && &victory.quest == stage.lastQuest()) {
        // Of what a tower's top pays, the game always says that it waits in the gift box.
        const bool isTower = isTowerFloor(victory.quest) || isRequiemTower(stage);
        victory.result["stage_clear_reward"] =
            isTower ? victory.send(*stage.reward) : victory.award(*stage.reward);
    }
    announceWhatOpens(victory);
}

/// Notes the clear, and gives what comes once.
void recordClear(Victory& victory, bool droppedTarget)
{
    const Quest& quest = victory.quest;
    Progress& progress = victory.progress;
    const bool hadAims = progress.hasAllAims(quest), hadTargets = progress.hasAllTargets(*quest.stage);
    const QuestRecord before = progress.record(quest);
    progress.save(
        quest, {before.clears + 1, before.aims | reportedAims(victory), before.hasTarget || droppedTarget});

    if (before.clears == 0) rewardFirstClear(victory);
    const Tables& tables = victory.account.tables;
    if (const auto reward = tables.reward(rulesOf(tables).getValue("all_aims"));
        reward && !hadAims && progress.hasAllAims(quest))
        victory.append("rewards", victory.send(*reward));
    if (!hadTargets && progress.hasAllTargets(*quest.stage))
        victory.result["complete_reward"] = victory.award(*quest.stage->targetsReward);
    victory.result["quest_rewards"] = describeAims(tables, quest, progress.record(quest));
}

Object describeCondition(int64_t id, bool isMet)
{
    return {{"quest_reward_condition_id", id},
            {"status", isMet ? kMet : kNotMet},
            {"target_count", 1},
            {"current_count", isMet ? 1 : 0},
            {"condition_clear_count", isMet ? 1 : 0}};
}

Object describeMission(const Tables& tables, int64_t id, Array conditions, const std::vector<Reward>& rewards)
{
    Array contents;
    for (const Reward& reward : rewards)
        contents.push_back(describe(tables, reward));
    return {{"quest_reward_id", id},
            {"quest_reward_conditions", std::move(conditions)},
            {"quest_reward_contents", std::move(contents)}};
}

} // namespace

int64_t countWokenSleepers(const Quest& quest, ValueMediator report)
{
    const int64_t sleepers = quest.countEnemies(false); // all are awake at the end
    if (!quest.isLimitBattle() && !quest.isSoulPoker()) return sleepers;
    int64_t woken = -quest.countEnemies(true);
    for (const auto& [unit, count] : wokenBy(report))
        woken += count;
    return std::max(sleepers, std::min(woken, kMostWoken));
}

Object win(Account& account, const Challenge& challenge, ValueMediator report)
{
    Victory victory = {account, challenge, *challenge.quest, report, Progress(account), {}};
    growMembers(victory);
    payPlayer(victory);
    const bool droppedTarget = collectLoot(victory);
    noteDeeds(victory);
    // A win of the lottery's quest doesn't count for its own stage, which may not have come so far.
    if (challenge.isDrawn) {
        Lottery lottery = loadLottery(account);
        lottery.quest = nullptr;
        saveLottery(account, lottery);
    } else {
        recordClear(victory, droppedTarget);
    }
    return victory.result;
}

Array describeAims(const Tables& tables, const Quest& quest, const QuestRecord& record)
{
    const int64_t firstId = quest.id * kAimIdsPerQuest;
    const Object clear = overlaid(
        describeCondition(firstId, record.clears > 0),
        Object{{"condition_type", kClearCondition}, {"human_readable_condition", "クリアする"}});
    Array aims;
    for (const ValueMediator aim : rulesOf(tables).getValue("aims")) {
        const auto place = static_cast<int64_t>(aims.size());
        aims.push_back(
            overlaid(describeCondition(firstId + 1 + place, (record.aims >> place) & 1), copyOf(aim)));
    }
    Array missions = {describeMission(tables, firstId, {clear}, quest.firstRewards)};
    if (const auto reward = tables.reward(rulesOf(tables).getValue("all_aims")))
        missions.push_back(describeMission(tables, firstId + 1, std::move(aims), {*reward}));
    return missions;
}

} // namespace server
