// The towers. The team that has cleared a floor is locked; to change it, the player gives the floor up. The
// requiem tower has one team, and those of it who have cleared an area rest.

#include "server/rules/Towers.h"

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"
#include "server/rules/Teams.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kCannotStart = 2001;
constexpr int kCannotMoveBack = 15001;

// --- In the list of stages

void listClimb(Call& call, const Stage& tower, Object& spot)
{
    const Climb climb = loadClimb(call, tower);
    const Quest& area = areaOf(climb, tower);
    const auto last = static_cast<int64_t>(tower.quests.size());
    spot["requiem_tower_battle"] = Object{{"current_floor", area.number},
                                          {"best_floor", climb.best},
                                          {"last_floor", last},
                                          {"all_clear", climb.best == last},
                                          {"floor_interval_archive", areaInterval(tower)}};
    // The game knows of the area before the player, and of no other.
    std::erase_if(spot["quests"].array(),
                  [&](Json& listing) { return listing.object()["quest_id"].getInteger() != area.id; });
}

void listStage(Call& call, const Stage& stage, Object& spot)
{
    if (isRequiemTower(stage)) listClimb(call, stage, spot);
}

void listQuest(Call& call, const Quest& quest, Object& listing)
{
    if (isTowerFloor(quest)) {
        listing["cleared"] = isFloorCleared(call, quest);
        listing["not_continue"] = isFloorClearedUnaided(call, quest);
        listing["challenge_reward_received"] = hasTried(call, quest);
        if (!isFloorOpen(call, quest)) listing["locked"] = true;
    }
    // There is no way on from the end.
    if (isRequiemTower(*quest.stage))
        listing["not_continue"] = loadClimb(call, *quest.stage).area > quest.number;

    // The page has room for one reward of each kind.
    Object rewards;
    if (!quest.prizes.empty()) rewards["floor_clear_rewards"] = describe(call.tables, quest.prizes.front());
    if (quest.firstTry) rewards["floor_challenge_rewards"] = describe(call.tables, *quest.firstTry);
    if (!rewards.empty()) listing["tower_battle_rewards"] = std::move(rewards);
}

// --- In battle

void start(Call& call, const Challenge& challenge, Answer& answer)
{
    const Quest& quest = *challenge.quest;
    if (isTowerFloor(quest) && !isFloorOpen(call, quest))
        answer = fail(kCannotStart, "このフロアは まだ ひらいていません。");
    if (isRequiemTower(*quest.stage) && loadClimb(call, *quest.stage).area != quest.number)
        answer = fail(kCannotStart, "いまは このエリアに はいれません。");
}

void execute(Call& call, const Challenge& challenge, Answer&)
{
    const Quest& quest = *challenge.quest;
    if (quest.firstTry && beginFirstTry(call, quest))
        sendGift(call, *quest.firstTry, quest.title + " はじめての ちょうせん");
}

/// The team is free for others.
void sendToRest(Call& call, const Quest& area)
{
    std::optional<Team> team = teamFor(call, area, 0);
    if (!team) return;
    std::set<int64_t> resting;
    for (const Unit& unit : membersOf(call, *team))
        resting.insert(unit.kind->number);
    saveResting(call, *area.stage, resting);
    saveTeam(call, {.place = team->place, .name = team->name});
}

void finish(Call& call, const Challenge& challenge, Answer& answer)
{
    const Quest& quest = *challenge.quest;
    if (isTowerFloor(quest)) clearFloor(call, quest, challenge.diamonds == 0);
    if (!isRequiemTower(*quest.stage)) return;

    Climb climb = loadClimb(call, *quest.stage);
    climb.area = quest.number + 1;
    climb.best = std::max<int64_t>(climb.best, quest.number);
    saveClimb(call, *quest.stage, climb);
    sendToRest(call, quest);
    const bool isLast = &quest == &quest.stage->quests.back();
    answer.body.object()["result"].object()["requiem_tower_battle"] =
        Object{{"last_floor", isLast}, {"clear_effect", isLast}};
}

/// The game's list of floors doesn't know yet that the first try has been paid for.
void retire(Call&, const Challenge& challenge, Answer& answer)
{
    if (challenge.quest->firstTry) answer.body.object()["reload_stage_map"] = true;
}

// --- Between battles

Answer unlock(Call& call)
{
    const Quest* floor = call.tables.quest(call.numbers[0]);
    if (!floor || !isTowerFloor(*floor)) return notFound();
    giveUpFrom(call, *floor);
    return Object{{"deck", describe(call, *loadTeam(call, floor->id))}};
}

/// Null when the id is that of no requiem tower.
const Stage* requiemTower(Call& call, int64_t id)
{
    const Stage* stage = call.tables.stage(id);
    return stage && isRequiemTower(*stage) ? stage : nullptr;
}

Answer whoRests(Call& call)
{
    const Stage* tower = requiemTower(call, call.option("stage_id"));
    if (!tower) return notFound();
    Array numbers;
    for (const int64_t number : loadResting(call, *tower))
        numbers.push_back(number);
    return Object{{"locked_card_numbers", std::move(numbers)}};
}

Answer mayMoveBack(Call& call)
{
    const Stage* tower = requiemTower(call, call.body.getValue("stage_id").asInteger());
    if (!tower) return notFound();
    return Object{{"remaining_reset_count", loadClimb(call, *tower).mayMoveBack() ? 1 : 0}};
}

Answer moveBack(Call& call)
{
    const Stage* tower = requiemTower(call, call.body.getValue("stage_id").asInteger());
    if (!tower) return notFound();
    Climb climb = loadClimb(call, *tower);
    const int64_t area = call.body.getValue("reset_floor").asInteger();
    if (!climb.mayMoveBack()) return fail(kCannotMoveBack, "こんしゅうは もう いどうしました。");
    if (!climb.canReturnTo(area, *tower)) return fail(kCannotMoveBack, "そのエリアには もどれません。");
    climb.area = area;
    climb.movedBackAt = Calendar::now();
    saveClimb(call, *tower, climb);
    saveResting(call, *tower, {});
    return Object{{"current_floor", area}};
}

const RegisteredQuestFeature feature({.listStage = listStage,
                                      .listQuest = listQuest,
                                      .start = start,
                                      .execute = execute,
                                      .finish = finish,
                                      .retire = retire});
const Routes routes = {
    {"PUT", "/decks/#/unlock", unlock},
    {"GET", "/user_requiem_tower_battle_lock", whoRests},
    {"POST", "/user_requiem_tower_battle_progresses/reset_confirm", mayMoveBack},
    {"POST", "/user_requiem_tower_battle_progresses/reset", moveBack},
};

} // namespace

} // namespace server
