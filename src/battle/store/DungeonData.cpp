#include "battle/store/DungeonData.h"

#include "battle/store/BattleDeckData.h"
#include "battle/store/MasterTables.h"
#include "engine/base/immortal.h"
#include "framework/core/util/toInteger.h"

#include <algorithm>

namespace {

std::unique_ptr<DungeonData>& session()
{
    static auto& one = engine::immortal<std::unique_ptr<DungeonData>>();
    return one;
}

template <class Record, class Key>
Record* findBy(std::vector<Record>& records, Key Record::*member, Key key)
{
    const auto found = std::ranges::find(records, key, member);
    return found == records.end() ? nullptr : &*found;
}

void addWrapping(int32_t& total, int64_t amount)
{
    total = static_cast<int32_t>(static_cast<uint32_t>(total) + static_cast<uint32_t>(amount));
}

double recoveryRate(int32_t level)
{
    return std::max(0.25 + level * 0.05, 0.1);
}

} // namespace

DungeonData& DungeonData::sharedData()
{
    if (!session()) session() = std::make_unique<DungeonData>();
    return *session();
}

void DungeonData::deleteData()
{
    BattleDeckData::sharedUserDeck().clearDeckData();
    BattleDeckData::sharedEnemyDeck().clearDeckData();
    session().reset();
    gFinalBattleSkillData();
}

DungeonData::Choice& DungeonData::choice()
{
    static Choice& one = engine::immortal<Choice>();
    return one;
}

// --- Rounds

DungeonData::ZYNResult::EnemyResult* DungeonData::ZYNResult::getEnemyResult(int64_t enemyId)
{
    return findBy(enemies, &EnemyResult::enemyId, enemyId);
}

DungeonData::ZYNResult::MemberResult* DungeonData::ZYNResult::getMemberResult(int64_t userCardId)
{
    return findBy(members, &MemberResult::userCardId, userCardId);
}

void DungeonData::addZYNBattle(int32_t battleNumber)
{
    rounds_.emplace_back().battleNumber = battleNumber;
}

void DungeonData::initZYNBattle()
{
    if (rounds_.empty()) addZYNBattle(0);
}

DungeonData::ZYNResult* DungeonData::getZYNbattle(int32_t battleNumber)
{
    return findBy(rounds_, &ZYNResult::battleNumber, battleNumber);
}

DungeonData::BattleData* DungeonData::getEnemyBattle(int32_t battleNumber)
{
    return findBy(waves_, &BattleData::number, battleNumber);
}

DungeonData::BattleData* DungeonData::getCurrentZYNBattle()
{
    return rounds_.empty() ? nullptr : getEnemyBattle(rounds_.back().battleNumber);
}

DungeonData::BattleData* DungeonData::getNextZYNBattle()
{
    if (isLastZYNBattle()) return nullptr;
    const int32_t last = rounds_.empty() ? 0 : rounds_.back().battleNumber;
    BattleData* next = nullptr;
    for (BattleData& wave : waves_)
        if (wave.number > last && (!next || wave.number < next->number)) next = &wave;
    return next;
}

void DungeonData::addZYNDamage(int64_t damage)
{
    if (ZYNResult* round = getLastZYNBattle()) addWrapping(round->damage, damage);
}

void DungeonData::addZYNDamageFromEnemy(int64_t damage)
{
    if (ZYNResult* round = getLastZYNBattle()) addWrapping(round->damageFromEnemy, damage);
}

void DungeonData::updateZYNComboMax(int32_t combo)
{
    if (ZYNResult* round = getLastZYNBattle()) round->comboMax = std::max(round->comboMax, combo);
}

// --- Between waves

float DungeonData::percentage(int64_t value, int64_t full)
{
    if (value == 0 || full == 0) return 0;
    return value >= full ? 100 : static_cast<float>(value) / static_cast<float>(full) * 100;
}

void DungeonData::recoverSkillCount(int32_t level)
{
    skillCount_ = toInteger<int32_t>(skillCount_ + maxSkillCount_ * recoveryRate(level));
}

void DungeonData::recoverHitPoint(int32_t level)
{
    for (UnitData& unit : deck_.units) {
        if (unit.currentHp < 1) {
            unit.currentHp = 0;
            continue;
        }
        const double healed =
            static_cast<double>(unit.currentHp) + static_cast<double>(unit.maxHp) * recoveryRate(level);
        unit.currentHp = std::min(std::max<int64_t>(toInteger(healed), 0), unit.maxHp);
    }
}

void DungeonData::reviveUnit(int32_t level)
{
    for (UnitData& unit : deck_.units)
        if (unit.currentHp < 1)
            unit.currentHp = toInteger(static_cast<double>(unit.maxHp) * recoveryRate(level));
}
