// A quest from its start to its end. "start" checks and rolls, "execute" takes the price, "finish" pays.

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Battles.h"
#include "server/rules/Rewards.h"
#include "server/rules/Supporters.h"
#include "server/rules/Teams.h"
#include "server/rules/Tickets.h"
#include "server/rules/Victory.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kCannotStart = 2001;
constexpr int kCannotPay = 2002;

Answer withFeatures(QuestFeature::Step QuestFeature::*step, Call& call, const Challenge& challenge,
                    Answer answer)
{
    for (const QuestFeature& feature : RegisteredQuestFeature::all())
        if (feature.*step && answer.isSuccess()) (feature.*step)(call, challenge, answer);
    // Last, because a feature may have given or taken something.
    if (answer.isSuccess()) answer.body.object()["user"] = currentUser(call);
    return answer;
}

/// Why the player can't enter the quest; null when they can.
const char* whyNotOpen(Call& call, const Progress& progress, const Challenge& challenge)
{
    const Quest& quest = *challenge.quest;
    if (challenge.isDrawn ? loadLottery(call).quest != &quest : !progress.isOpen(quest))
        return "いまは このクエストに はいれません。"; // some close again when the day ends
    if (quest.stage->list == Stage::List::Ticket && !canEnter(call, *quest.stage))
        return "チケットが ありません。";
    if (call.player.staminaNow() < challenge.stamina) return "行動力が たりません。";
    if (countUnits(call) > call.player.unitCapacity) return "ユニットの 数が BOXの 上限を こえています。";
    return nullptr;
}

/// Why the team can't go; null when it can.
const char* whyNotFit(Call& call, const Quest& quest, const Team& team, const Unit* supporter)
{
    if (quest.line.getValue("brings_team").asBoolean()) return nullptr; // nobody of the player's goes
    if (!unitOf(call, team.members[0])) return "チームに リーダーが いません。";
    if (hasCostLimit(call, team) && costOf(call, team) > call.player.maxTeamCost())
        return "チームの コストが 上限を こえています。";
    std::vector<Unit> fighters = membersOf(call, team);
    if (supporter) fighters.push_back(*supporter);
    if (!std::ranges::all_of(fighters, [&](const Unit& unit) { return quest.admits(*unit.kind); }))
        return "条件に あわない ユニットが います。";
    return nullptr;
}

Object describeForBattle(const Tables& tables, const Challenge& challenge, const QuestRecord& record)
{
    const Quest& quest = *challenge.quest;
    Object described =
        overlaid(describe(tables, quest), Object{{"cost", challenge.stamina},
                                                 {"smash_enabled", true},
                                                 {"back_attack_enabled", true},
                                                 {"skill_enabled", true},
                                                 {"quest_rewards", describeAims(tables, quest, record)}});
    if (quest.target && !record.hasTarget) {
        described["complete_target_content_type"] = quest.target->type;
        described["complete_target_content_id"] = quest.target->id;
    }
    return overlaid(std::move(described), copyOf(quest.line.getValue("start")));
}

/// Whoever isn't there any more stays at home, and the team goes alone. Some quests name the only one who
/// comes.
std::optional<Supporter> companionFor(Call& call, const Quest& quest)
{
    std::optional<Supporter> chosen = findSupporter(call, call.body.getValue("supporter_id").asInteger());
    const ValueMediator named = quest.line.getValue("guest");
    if (chosen && named && chosen->id != named.asInteger()) return std::nullopt;
    return chosen;
}

Answer start(Call& call)
{
    const Quest* quest = call.tables.quest(call.numbers[0]);
    if (!quest) return notFound();
    const std::optional<Team> team = teamFor(call, *quest, call.body.getValue("deck_order").asInteger());
    if (!team) return fail(kCannotStart, "チームが みつかりません。");
    const std::optional<Supporter> supporter = companionFor(call, *quest);
    const Unit* guest = supporter ? &supporter->unit : nullptr;

    const Progress progress(call);
    Challenge challenge = {.quest = quest,
                           .supporter = supporter ? supporter->id : 0,
                           .stamina = progress.staminaPrice(*quest),
                           .isDrawn = call.body.getValue("random_quest_flag").asBoolean()};
    if (const char* why = whyNotOpen(call, progress, challenge)) return fail(kCannotStart, why);
    if (const char* why = whyNotFit(call, *quest, *team, guest)) return fail(kCannotStart, why);
    for (const Unit& member : membersOf(call, *team))
        challenge.members.push_back(member.id);
    challenge.loot = rollLoot(call, *quest);
    begin(call, challenge);

    const QuestRecord record = progress.record(*quest);
    return withFeatures(&QuestFeature::start, call, challenge,
                        Object{{"challenge_id", challenge.id},
                               {"quest", describeForBattle(call.tables, challenge, record)},
                               {"decks", Array{describeForBattle(call, *team, guest)}},
                               {"battles", describeBattles(call.tables, challenge, record.clears == 0)}});
}

/// The one that the request names, if it's for the quest of the path.
std::optional<Challenge> namedChallenge(Call& call)
{
    std::optional<Challenge> challenge = findChallenge(call, call.body.getValue("challenge_id").asInteger());
    return challenge && challenge->quest->id == call.numbers[0] ? challenge : std::nullopt;
}

/// A game that was killed before the answer came asks again, without a request key.
Answer execute(Call& call)
{
    const std::optional<Challenge> challenge = namedChallenge(call);
    if (!challenge) return challengeIsGone();
    if (!pay(call, *challenge)) return fail(kCannotPay, "行動力か チケットが たりません。");
    return withFeatures(&QuestFeature::execute, call, *challenge, Object());
}

Answer finish(Call& call)
{
    const std::optional<Challenge> challenge = namedChallenge(call);
    if (!challenge || !challenge->isPaid) return challengeIsGone();
    endChallenge(call);
    Object result = win(call, *challenge, call.body.getValue("quest"));
    return withFeatures(&QuestFeature::finish, call, *challenge,
                        Object{{"result", std::move(result)}, {"reload_stage_map", true}});
}

/// Nothing is given, so a challenge that is gone is given up like any other.
Answer retire(Call& call)
{
    const std::optional<Challenge> challenge = namedChallenge(call);
    if (!challenge) return Object{{"user", currentUser(call)}};
    endChallenge(call);
    return withFeatures(&QuestFeature::retire, call, *challenge, Object());
}

/// Why the player can't go on with a quest in which the game has ended; null when they can. One that isn't
/// "running" only waits for its payment or its result, and may do so for any time.
const char* whyNotGoOn(const Call& call, const Challenge* challenge)
{
    if (!call.body.getValue("is_readable").asBoolean(true)) return "ゲームが 新しくなったため、";
    if (challenge && !challenge->quest) return "クエストが おわったため、";
    if (!call.body.getValue("is_running").asBoolean()) return nullptr;
    if (!challenge || !challenge->isPaid) return "サーバーに 記録が ないため、";
    return canResume(*challenge) ? nullptr : "はじめてから 1日が すぎたため、";
}

/// If the quest can't go on, the player hears why and gets back what it has cost.
Answer resume(Call& call)
{
    const std::optional<Challenge> challenge =
        findInterrupted(call, call.body.getValue("challenge_id").asInteger());
    const char* why = whyNotGoOn(call, challenge ? &*challenge : nullptr);
    if (!why) return Object{{"is_over", false}};

    const std::string message = std::string(why) + "\n中断クエストは 再開できません。";
    if (!challenge || !challenge->isPaid) return Object{{"is_over", true}, {"message", message}};
    giveBack(call, *challenge);
    // A ticket or a stake doesn't come back: only the quest could tell that it took one.
    if (!challenge->quest)
        return Object{{"is_over", true},
                      {"message", message + "\nつかった 行動力と ダイヤは お返しします。"}};
    return withFeatures(&QuestFeature::giveBack, call, *challenge,
                        Object{{"is_over", true}, {"message", message + "\nつかったものは お返しします。"}});
}

/// What a quest can bring. Asked for a chapter's reward, it's what the first clear of its last quest brings.
Answer rewards(Call& call)
{
    const Quest* quest = call.tables.quest(call.numbers[0]);
    if (!quest) return notFound();
    Array aims = describeAims(call.tables, *quest, Progress(call).record(*quest));
    if (call.optionText("chapter_clear_reward_flag") == "true") aims.resize(1);
    Object answer = describeDrops(call.tables, *quest);
    answer["quest_rewards"] = std::move(aims);
    for (const QuestFeature& feature : RegisteredQuestFeature::all())
        if (feature.listRewards) feature.listRewards(call, *quest, answer);
    return answer;
}

const Routes routes = {
    {"POST", "/quests/#/start", start},   {"POST", "/quests/#/execute", execute},
    {"POST", "/quests/#/finish", finish}, {"POST", "/quests/#/retire", retire},
    {"POST", "/quests/resume", resume},   {"GET", "/quests/#/rewards", rewards},
};

} // namespace

} // namespace server
