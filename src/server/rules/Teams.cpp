#include "server/rules/Teams.h"

#include "server/rules/Towers.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace server {

using namespace UnitRules;

namespace {

const StoreTables
    tables("teams",
           {
               "CREATE TABLE teams (player INTEGER, place INTEGER, name TEXT, link INTEGER,"
               " PRIMARY KEY (player, place))",
               // Slot 0 holds the member itself.
               "CREATE TABLE team_slots (player INTEGER, place INTEGER, position INTEGER, slot INTEGER,"
               " unit INTEGER, imitated INTEGER, PRIMARY KEY (player, place, position, slot))",
           });

constexpr int64_t kLastOwnPlace = 999;

void loadMembers(Account& account, Team& team)
{
    Rows rows = account.store.rows("SELECT * FROM team_slots WHERE player = ? AND place = ?",
                                   account.player.id, team.place);
    while (rows.next()) {
        Member& member = team.members.at(rows.number("position"));
        const int64_t slot = rows.number("slot");
        (slot == 0 ? member.unit : member.attached.at(slot)) = rows.number("unit");
        member.imitated.at(slot) = rows.number("imitated");
    }
}

std::vector<Team> loadTeamsBetween(Account& account, int64_t first, int64_t last)
{
    std::vector<Team> teams;
    Rows rows =
        account.store.rows("SELECT * FROM teams WHERE player = ? AND place BETWEEN ? AND ? ORDER BY place",
                           account.player.id, first, last);
    while (rows.next())
        teams.push_back(
            {.place = rows.number("place"), .name = rows.text("name"), .link = rows.number("link")});
    for (Team& team : teams)
        loadMembers(account, team);
    return teams;
}

// --- Teams that belong to quests

/// The quest whose team it is; null when the quest is fought with one of the player's own. The requiem tower
/// has a single team.
const Quest* ownerOfTeam(const Quest& quest)
{
    switch (quest.stage->teams()) {
    case Stage::Teams::OnePerRank:
    case Stage::Teams::OnePerFloor: return &quest;
    case Stage::Teams::OneForAll: return &quest.stage->quests.front();
    default: return nullptr;
    }
}

/// Ids of lent units lie beyond those of all others.
constexpr int64_t kFirstLentId = 1'000'000'000'000;

void takeQuestsMembers(const Tables& tables, const Quest& quest, Team& team)
{
    const ValueMediator places = quest.line.getValue("team");
    for (size_t i = 0; i < team.members.size(); ++i) {
        const ValueMediator place = places.getValue(i);
        Member& member = team.members[i];
        member.isClosed = place.getValue("closed").asBoolean();
        const UnitKind* kind = tables.unit(place.getValue("unit").asInteger());
        if (kind)
            member.lent = Unit{.id = kFirstLentId + quest.id * 10 + static_cast<int64_t>(i),
                               .kind = kind,
                               .exp = expOfLevel(whole(place.getValue("level"), 1))};
        if (member.isFixed()) member.unit = 0;
    }
}

Team loadQuestsTeam(Account& account, const Quest& quest)
{
    const std::vector<Team> stored = loadTeamsBetween(account, quest.id, quest.id);
    const bool isForAll = quest.stage->teams() == Stage::Teams::OneForAll;
    Team team = stored.empty() ? Team{.place = quest.id, .name = isForAll ? quest.stage->title : quest.title}
                               : stored.front();
    takeQuestsMembers(account.tables, quest, team);
    for (const int64_t unit : unitsBelow(account, quest))
        takeOut(team, unit);
    team.isLocked = isTowerFloor(quest) && isFloorCleared(account, quest);
    return team;
}

/// What tells a screen which quest the team is for.
void describeQuest(const Team& team, const Quest& quest, Object& described)
{
    if (quest.stage->teams() != Stage::Teams::OnePerRank) {
        described["tower_battle"] = Object{{"quest_id", quest.id}, {"locked", team.isLocked}};
        return;
    }
    described["character_battle"] = Object{
        {"quest_id", quest.id}, {"rank", quest.line.getValue("listing/character_battle_rank").asString()}};
    for (size_t i = 0; i < team.members.size(); ++i)
        if (const Member& member = team.members[i]; member.isFixed()) {
            Json& card = described["card_" + std::to_string(i + 1)];
            if (!card.isObject()) card = Object();
            card.object()["character_battle"] =
                Object{{"enable_card_frame", !member.isClosed}, {"enable_change_card", false}};
        }
}

/// A slot with its units at hand.
struct Slot {
    std::optional<Unit> unit;
    std::optional<Unit> imitated;

    bool imitates() const { return unit && unit->imitates(); }
    bool hasImitation() const { return imitates() && imitated && imitated->hasAbility(); }
};

/// The first holds the member itself; those that aren't open are empty.
BySlot<Slot> slotsOf(Account& account, const Member& member)
{
    BySlot<Slot> slots;
    slots[0] = {unitOf(account, member), loadUnit(account, member.imitated[0])};
    for (int slot = 1; slot <= kLastSlot; ++slot)
        if (slots[0].unit && slots[0].unit->isSlotOpen(slot))
            slots[slot] = {loadUnit(account, member.attached[slot]),
                           loadUnit(account, member.imitated[slot])};
    return slots;
}

Object describeAbility(const Unit& unit)
{
    return describe(*unit.kind->ability, unit.rank);
}

/// Null where nothing can be imitated, and ids of 0 where nothing is chosen yet.
Json describeImitation(const Slot& slot)
{
    if (!slot.imitates()) return nullptr;
    if (!slot.hasImitation()) return Object{{"user_card_id", 0}, {"skill_id", 0}};
    return overlaid(describeAbility(*slot.imitated),
                    Object{{"user_card_id", slot.imitated->id},
                           {"parent_skill_id", slot.unit->kind->ability->idAt(slot.unit->rank)}});
}

/// The member with what its slots add to it.
Object describeMember(const BySlot<Slot>& slots)
{
    const Unit& member = *slots[0].unit;
    Object described = describe(member);
    const auto add = [&](const char* name, int64_t amount) {
        described[name] = described[name].getInteger() + amount;
    };
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        const std::optional<Unit>& unit = slots[slot].unit;
        if (!unit) continue;
        const int rate = inheritanceRate(member.slotLevels[slot]);
        add("inherited_hit_point", unit->hitPoint() * rate / 100);
        add("inherited_attack", unit->attack() * rate / 100);
        described["ability_slot_" + std::to_string(slot)].object()["user_card_id"] = unit->id;
        if (!unit->hasAbility()) continue;
        Object ability = describeAbility(*unit);
        add("remaining_charm", -ability["cost"].getInteger());
        described["support_skills"].array().push_back(std::move(ability));
    }
    return described;
}

Object describeForScreens(const BySlot<Slot>& slots)
{
    Array attachments, imitations;
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        if (slots[slot].unit) attachments.push_back(describe(*slots[slot].unit));
        imitations.push_back(describeImitation(slots[slot]));
    }
    return overlaid(describeMember(slots), Object{{"attachments", std::move(attachments)},
                                                  {"imitate_attachments", std::move(imitations)}});
}

Object describeFighter(const BySlot<Slot>& slots)
{
    Object described = describeMember(slots);
    described["hit_point"] = described["inherited_hit_point"];
    described["attack"] = described["inherited_attack"];
    if (slots[0].hasImitation()) described["imitate_support_skill"] = describeImitation(slots[0]);
    for (int slot = 1; slot <= kLastSlot; ++slot)
        if (slots[slot].hasImitation())
            described["attachments_imitate_support_skills"].array().push_back(describeImitation(slots[slot]));
    return described;
}

Object describeHead(Account& account, const Team& team)
{
    return {{"deck_id", team.place}, {"deck_name", team.name}, {"total_cost", costOf(account, team)}};
}

/// Those of the leader, the link unit and the supporter.
Array leaderSkillIds(Account& account, const Team& team, const Unit* supporter)
{
    Array ids;
    if (const auto leader = unitOf(account, team.members[0]); leader && leader->leaderSkill())
        ids.push_back(leader->leaderSkill()->idAt(1));
    if (const auto link = loadUnit(account, team.link); link && link->linkSkill())
        ids.push_back(link->linkSkill()->idAt(link->rank));
    if (supporter && supporter->leaderSkill()) ids.push_back(supporter->leaderSkill()->idAt(1));
    return ids;
}

} // namespace

std::vector<Team> loadTeams(Account& account)
{
    return loadTeamsBetween(account, 1, kLastOwnPlace);
}

int64_t countTeams(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM teams WHERE player = ? AND place BETWEEN 1 AND ?",
                                account.player.id, kLastOwnPlace);
}

void formNewTeams(Account& account)
{
    const std::optional<Team> first = loadTeam(account, 1);
    if (!first) return;
    for (int64_t place = countTeams(account) + 1; place <= account.player.maxTeams(); ++place)
        saveTeam(account, {.place = place,
                           .name = "チーム" + std::to_string(place),
                           .members = {{{first->members[0].unit}}}});
}

std::vector<Team> loadTeams(Account& account, const Stage& stage)
{
    std::vector<Team> teams;
    for (const Quest& quest : stage.quests)
        if (ownerOfTeam(quest) == &quest) teams.push_back(loadQuestsTeam(account, quest));
    return teams;
}

std::vector<Team> loadAllTeams(Account& account)
{
    return loadTeamsBetween(account, 1, std::numeric_limits<int64_t>::max());
}

std::optional<Team> teamFor(Account& account, const Quest& quest, int64_t place)
{
    if (const Quest* owner = ownerOfTeam(quest)) return loadQuestsTeam(account, *owner);
    // Neither a kept copy goes nor the team of another quest, which may have lent members.
    return place >= 1 && place <= kLastOwnPlace ? loadTeam(account, place) : std::nullopt;
}

bool hasCostLimit(const Account& account, const Team& team)
{
    const Quest* quest = account.tables.quest(team.place);
    return !quest || quest->stage->teams() != Stage::Teams::OnePerRank;
}

std::optional<Team> loadTeam(Account& account, int64_t place)
{
    if (const Quest* quest = account.tables.quest(place); quest && ownerOfTeam(*quest) == quest)
        return loadQuestsTeam(account, *quest);
    const std::vector<Team> found = loadTeamsBetween(account, place, place);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

void saveTeam(Account& account, const Team& team)
{
    const int64_t player = account.player.id;
    account.store.run("INSERT OR REPLACE INTO teams VALUES (?, ?, ?, ?)", player, team.place, team.name,
                      team.link);
    account.store.run("DELETE FROM team_slots WHERE player = ? AND place = ?", player, team.place);
    for (size_t position = 0; position < team.members.size(); ++position) {
        const Member& member = team.members[position];
        for (int slot = 0; slot <= kLastSlot && member.unit; ++slot)
            if (const int64_t unit = slot == 0 ? member.unit : member.attached[slot])
                account.store.run("INSERT INTO team_slots VALUES (?, ?, ?, ?, ?, ?)", player, team.place,
                                  position, slot, unit, member.imitated[slot]);
    }
}

std::set<int64_t> idsIn(const Team& team)
{
    std::set<int64_t> ids = {team.link};
    for (const Member& member : team.members) {
        ids.insert(member.unit);
        ids.insert(member.attached.begin(), member.attached.end());
        ids.insert(member.imitated.begin(), member.imitated.end());
    }
    ids.erase(0);
    return ids;
}

Member takeOut(Team& team, int64_t unit)
{
    Member taken = {.unit = unit};
    for (Member& member : team.members) {
        if (member.unit == unit) taken = std::exchange(member, Member());
        std::ranges::replace(member.attached, unit, 0);
        std::ranges::replace(member.imitated, unit, 0);
    }
    if (team.link == unit) team.link = 0;
    return taken;
}

std::set<int64_t> unitsBelow(Account& account, const Quest& floor)
{
    std::set<int64_t> ids;
    for (const Quest& below : floor.stage->quests)
        if (below.number < floor.number && isTowerFloor(below) && isFloorCleared(account, below))
            for (const Team& team : loadTeamsBetween(account, below.id, below.id))
                ids.merge(idsIn(team));
    return ids;
}

std::set<int64_t> unitsInUse(Account& account)
{
    std::set<int64_t> ids;
    for (const Team& team : loadAllTeams(account))
        ids.merge(idsIn(team));
    return ids;
}

std::optional<Unit> unitOf(Account& account, const Member& member)
{
    return member.lent ? member.lent : loadUnit(account, member.unit);
}

std::vector<Unit> membersOf(Account& account, const Team& team)
{
    std::vector<Unit> units;
    for (const Member& member : team.members)
        if (const std::optional<Unit> unit = unitOf(account, member)) units.push_back(*unit);
    return units;
}

int64_t costOf(Account& account, const Team& team)
{
    int64_t cost = 0;
    for (const Unit& unit : membersOf(account, team))
        cost += unit.cost();
    return cost;
}

Object describe(Account& account, const Team& team)
{
    Object described = describeHead(account, team);
    described["locked"] = false;
    for (size_t i = 0; i < team.members.size(); ++i) {
        const BySlot<Slot> slots = slotsOf(account, team.members[i]);
        const std::string key = "card_" + std::to_string(i + 1);
        described[key] = slots[0].unit ? Json(describeForScreens(slots)) : Json(nullptr);
        described["imitate_" + key] = describeImitation(slots[0]);
    }
    if (Json& leader = described["card_1"]; leader.isObject()) leader = asLeader(std::move(leader.object()));
    if (const std::optional<Unit> link = loadUnit(account, team.link))
        described["link_skill_card"] = describe(*link);
    if (const Quest* quest = account.tables.quest(team.place)) describeQuest(team, *quest, described);
    return described;
}

Object describeForBattle(Account& account, const Team& team, const Unit* supporter)
{
    // With a supporter on the field, the last member waits until somebody falls.
    constexpr const char* kPlaces[] = {"main_1", "main_2", "sub_1", "sub_2"};
    Object described = describeHead(account, team);
    for (size_t i = 0; i < team.members.size(); ++i)
        if (const BySlot<Slot> slots = slotsOf(account, team.members[i]); slots[0].unit)
            described[kPlaces[i]] = describeFighter(slots);
    if (supporter) described["supporter"] = describe(*supporter);
    described["leader_skill_ids"] = leaderSkillIds(account, team, supporter);
    return described;
}

} // namespace server
