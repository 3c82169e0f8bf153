#include "battle/store/PartyChoice.h"

#include "battle/kinds/EffectType.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <algorithm>
#include <set>

namespace {

using UnitData = DungeonData::UnitData;

std::vector<BattleUnitData>& party()
{
    return BattleDeckData::sharedUserDeck().units;
}

std::vector<BattleUnitData>& enemies()
{
    return BattleDeckData::sharedEnemyDeck().units;
}

bool isWaiting(const BattleUnitData& unit)
{
    return unit.state && unit.state->waiting;
}

bool isUsable(const BattleUnitData& unit)
{
    return isWaiting(unit) && unit.state->currentHp > 0;
}

bool isOnField(const BattleUnitData& unit, const UnitsOnField& onField)
{
    return std::ranges::count(onField, &unit) > 0;
}

void heal(UnitData& unit)
{
    unit.currentHp = unit.maxHp;
}

// --- Skills that keep a unit in the reserve

template <class Test>
bool itOrALinkedOne(const BattleSkillData& skill, Test test)
{
    const auto recurse = [&](const BattleSkillData& linked) { return itOrALinkedOne(linked, test); };
    return test(skill) || std::ranges::any_of(skill.addSkills, recurse) ||
           std::ranges::any_of(skill.chainSkills, recurse);
}

/// In how many of a unit's three groups of abilities one passes the test.
template <class Test>
int32_t groupsWith(const BattleUnitData& unit, Test test)
{
    const auto passes = [&](const SkillInfo& info) {
        const BattleSkillData* skill = gAddBattleSkillData(info.skillId, 0, unit.cardKey);
        return skill && test(*skill);
    };
    const QuestCardInfo& card = *unit.card;
    return std::ranges::any_of(card.supportSkills, passes) + passes(card.imitateSupportSkill.skill) +
           std::ranges::any_of(card.attachmentsImitateSupportSkills, passes,
                               &QuestCardInfo::ImitateSkill::skill);
}

int32_t doubleStandbySkills(const BattleUnitData& unit)
{
    return groupsWith(
        unit, [&](const BattleSkillData& skill) { return isDoubleStanby_Single(skill, *unit.state); });
}

bool isInDoubleStandby(const BattleUnitData& unit)
{
    return unit.state->doubleStandby && doubleStandbySkills(unit) > 0;
}

bool hasLastStandbySkill(const BattleUnitData& unit)
{
    return groupsWith(unit, isLastUnitStanbyPop_Single) > 0;
}

// --- Lots

BattleUnitData* drawOneOf(const std::vector<BattleUnitData*>& candidates)
{
    if (candidates.empty()) return nullptr;
    return candidates[static_cast<size_t>(Zyn::getRandom(0, static_cast<int32_t>(candidates.size()) - 1))];
}

/// A weight below 1 counts as 1, but not into the total. Nothing when rounding lets the lot fall behind the
/// last.
std::optional<int64_t> drawByWeight(const RepopWeights& weights)
{
    int32_t total = 0;
    for (const auto& [id, weight] : weights)
        total += weight;
    const auto lot = static_cast<float>(Zyn::getRandom(1, total));

    float share = 0;
    for (const auto& [id, weight] : weights) {
        share += static_cast<float>(std::max(weight, 1)) / static_cast<float>(std::max(total, 1));
        if (lot <= static_cast<float>(total) * share) return id;
    }
    return std::nullopt;
}

// --- Soul poker. All ranks list their enemies in the same order, the medium bosses first.

bool isMediumBossRound(const StageMapSoulPokerInfo& poker, int32_t round)
{
    const int32_t since = round - poker.mediumBossFirstPlace;
    return poker.mediumBossInterval > 0 && since >= 0 && since % poker.mediumBossInterval == 0;
}

bool isValidRepopEnemyIndex(const StageMapSoulPokerInfo& poker, size_t index, bool mediumBossRound)
{
    return std::cmp_less(index, poker.mediumBossCount) == mediumBossRound;
}

std::set<size_t> getCannotRepopEnemyIndexes(const StageMapSoulPokerInfo& poker, const UnitsOnField& onField,
                                            bool mediumBossRound)
{
    std::set<size_t> excluded;
    for (size_t i = 0; i < poker.enemiesByDifficulties.front().size(); ++i)
        if (!isValidRepopEnemyIndex(poker, i, mediumBossRound)) excluded.insert(i);
    for (const RepopWeights& rank : poker.enemiesByDifficulties)
        for (size_t i = 0; i < rank.size(); ++i)
            if (std::ranges::count(onField, rank[i].first, &BattleUnitData::cardKey) > 0) excluded.insert(i);
    return excluded;
}

RepopWeights getCanRepopEnemyWeights(const StageMapSoulPokerInfo& poker, const std::set<size_t>& excluded)
{
    RepopWeights weights;
    if (poker.rank < 0 || poker.rank >= std::ssize(poker.enemiesByDifficulties)) return weights;
    const RepopWeights& rank = poker.enemiesByDifficulties[static_cast<size_t>(poker.rank)];
    for (size_t i = 0; i < rank.size(); ++i)
        if (!excluded.contains(i)) weights.push_back(rank[i]);
    return weights;
}

BattleUnitData* enemyAt(ptrdiff_t place)
{
    return place >= 0 && place < std::ssize(enemies()) ? &enemies()[static_cast<size_t>(place)] : nullptr;
}

} // namespace

// --- The player's party

int32_t gGetPartyMemberMax()
{
    return static_cast<int32_t>(std::ranges::count_if(party(), isWaiting));
}

int32_t gGetPartyMemberNum()
{
    return static_cast<int32_t>(std::ranges::count_if(party(), isUsable));
}

int32_t gGetStandbyNumberMax()
{
    int32_t last = -1;
    for (const BattleUnitData& unit : party())
        if (isWaiting(unit)) last = std::max(last, unit.state->standbyNumber);
    return last;
}

void gResetStandbyNumber()
{
    std::vector<UnitData*> queue;
    for (const BattleUnitData& unit : party())
        if (isWaiting(unit) && unit.state->standbyNumber > 0) queue.push_back(unit.state);
    if (queue.empty()) return;

    const int32_t first = std::ranges::min(queue, {}, &UnitData::standbyNumber)->standbyNumber;
    for (UnitData* unit : queue)
        unit->standbyNumber -= first - 1;
}

bool isCheckUsedDoubleStandBySkill_Single(const BattleSkillData& skill, const UnitData& unit)
{
    return skill.effectType == kEffectType::SecondReserve &&
           std::ranges::count(unit.usedDoubleStandbySkills, skill.battleSkillId) < skill.movementUseMax;
}

bool isDoubleStanby_Single(const BattleSkillData& skill, const UnitData& unit)
{
    return itOrALinkedOne(
        skill, [&](const BattleSkillData& one) { return isCheckUsedDoubleStandBySkill_Single(one, unit); });
}

bool isLastUnitStanbyPop_Single(const BattleSkillData& skill)
{
    return itOrALinkedOne(
        skill, [](const BattleSkillData& one) { return one.effectType == kEffectType::ComesLast; });
}

int32_t countHasDoubleStandBySkillUnit(const UnitsOnField& onField, bool mark)
{
    int32_t count = 0;
    for (const BattleUnitData& unit : party()) {
        if (!isUsable(unit) || isOnField(unit, onField)) continue;
        const int32_t skills = doubleStandbySkills(unit);
        if (mark && skills > 0) unit.state->doubleStandby = true;
        count += skills;
    }
    return count;
}

int32_t countAliveUnitWithoutDoubleStandbyUnit()
{
    const auto counts = [](const BattleUnitData& unit) { return isUsable(unit) && !isInDoubleStandby(unit); };
    return static_cast<int32_t>(std::ranges::count_if(party(), counts));
}

BattleUnitData* gGetFreePartyMemberData(const UnitsOnField& onField, Reserve who)
{
    const bool holdsBack = who != Reserve::Everybody;
    const bool linesUp = who == Reserve::LineUp;
    const DungeonData::BattleData* wave = DungeonData::sharedData().getCurrentZYNBattle();
    const int32_t doubles = countHasDoubleStandBySkillUnit(onField, linesUp);
    const int32_t places = (wave ? wave->unitLimit : 0) - doubles;
    const bool isCrowded = places < countAliveUnitWithoutDoubleStandbyUnit();
    const bool holdsDoublesBack = holdsBack && doubles > 0 && (std::ssize(onField) >= places || linesUp);

    // The walk ends at the first unit that has never left the field; those that have are chosen by their
    // queue.
    BattleUnitData* chosen = nullptr;
    bool sawDouble = false;
    bool sawReturned = false;
    for (BattleUnitData& unit : party()) {
        if (!isUsable(unit) || isOnField(unit, onField)) continue;
        const UnitData& state = *unit.state;
        const bool inReserve = state.standby || state.standbyPop;

        if (!chosen || state.standbyNumber < chosen->state->standbyNumber) chosen = &unit;
        if (holdsDoublesBack && isInDoubleStandby(unit)) {
            chosen = nullptr;
            sawDouble = true;
        }
        if (sawDouble && inReserve && isCrowded) chosen = nullptr;

        if (state.standbyPop && (linesUp || !holdsBack)) {
            sawReturned |= linesUp;
            continue;
        }
        if (holdsBack && inReserve && !sawReturned && gGetPartyMemberNum() > 1 && hasLastStandbySkill(unit)) {
            chosen = nullptr;
            continue;
        }
        sawReturned |= state.standbyPop;
        if (chosen) break;
    }
    // Who waits for one another mustn't leave the field empty for ever.
    if (!chosen && who == Reserve::Ready && onField.empty())
        return gGetFreePartyMemberData(onField, Reserve::Everybody);
    return chosen;
}

// --- The enemies

BattleUnitData* gGetFreePartyMemberData_Enemy(const UnitsOnField& onField)
{
    for (BattleUnitData& unit : enemies())
        if (isUsable(unit) && !isOnField(unit, onField)) return &unit;
    return nullptr;
}

BattleUnitData* gGetDeadPartyMemberData_Enemy(const UnitsOnField& onField)
{
    std::vector<BattleUnitData*> beaten;
    for (BattleUnitData& unit : enemies()) {
        if (!unit.state || unit.state->waiting || unit.card->boss || isOnField(unit, onField)) continue;
        heal(*unit.state);
        beaten.push_back(&unit);
    }
    return drawOneOf(beaten);
}

BattleUnitData* gGetFreePartyMemberData_EnemyLimitBattle(const UnitsOnField& onField,
                                                         const LimitBattleDraw& draw)
{
    for (const BattleUnitData& unit : enemies()) {
        if (!unit.state) continue;
        unit.state->waiting = false;
        heal(*unit.state);
    }

    const ptrdiff_t bossPlace = std::ssize(enemies()) - std::ssize(draw.fixedEnemyWeights) - 1;
    BattleUnitData* const boss = enemyAt(bossPlace);
    BattleUnitData* const mediumBoss = enemyAt(bossPlace - 1);
    if (draw.bossDue && !draw.bossAppeared) return boss;
    if (draw.mediumBossDue) return mediumBoss;

    std::vector<BattleUnitData*> candidates;
    std::map<int64_t, int32_t> weights;
    for (BattleUnitData& unit : enemies()) {
        if (&unit == boss || (&unit == mediumBoss && draw.mediumBossPlace > 0) || isOnField(unit, onField))
            continue;
        const auto weight = draw.fixedEnemyWeights.find(static_cast<int32_t>(unit.cardKey));
        const bool isFixed = weight != draw.fixedEnemyWeights.end();
        if (!draw.fixedEnemyWeights.empty() && isFixed != draw.fixed) continue;
        if (isFixed) weights.emplace(unit.cardKey, weight->second);
        candidates.push_back(&unit);
    }
    if (weights.empty()) return drawOneOf(candidates);

    const std::optional<int64_t> id = drawByWeight({weights.begin(), weights.end()});
    return id ? *std::ranges::find(candidates, *id, &BattleUnitData::cardKey) : nullptr;
}

BattleUnitData* gGetFreePartyMemberData_EnemySoulPoker(const UnitsOnField& onField, int32_t round)
{
    const StageMapSoulPokerInfo* poker = DungeonData::sharedData().getQuestInfo().soulPoker.get();
    if (!poker || poker->enemiesByDifficulties.empty()) return nullptr;

    const bool mediumBossRound = isMediumBossRound(*poker, round);
    std::set<size_t> excluded = getCannotRepopEnemyIndexes(*poker, onField, mediumBossRound);
    if (mediumBossRound && excluded.size() == poker->enemiesByDifficulties.front().size())
        excluded = getCannotRepopEnemyIndexes(*poker, onField, false);

    BattleUnitData* unit = getRepopEnemyInfo(getRepopEnemyId(getCanRepopEnemyWeights(*poker, excluded)));
    if (!unit || !unit->state) return nullptr;
    unit->state->waiting = false;
    heal(*unit->state);
    return unit;
}

int64_t getRepopEnemyId(const RepopWeights& weights)
{
    return drawByWeight(weights).value_or(weights.empty() ? 0 : weights.back().first);
}

BattleUnitData* getRepopEnemyInfo(int64_t enemyId)
{
    const auto found = std::ranges::find(enemies(), enemyId, &BattleUnitData::cardKey);
    return found == enemies().end() ? nullptr : &*found;
}
