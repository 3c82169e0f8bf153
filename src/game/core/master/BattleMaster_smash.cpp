/*
 * Reads what a smash changes from one JSON object into a SmashEffect: plain flags first, then the
 * changes, largely driven by tables that pair a key with a member, and last the states. The effect
 * isn't cleared here, so a skipped factor leaves what was there, 1 in a fresh effect. comboup
 * steers how each "mul" is read and must be filled before the changes.
 */
#include "game/core/json/FieldReader.h"
#include "game/core/master/BattleMaster.h"

#include <cmath>

using JSON::FieldReader;
using SmashEffect = BattleSkillData::SmashEffect;

namespace {

enum class Add { Whole, Real };

/// A factor of 0, or none, changes nothing; but an effect that counts every blow takes what is written.
bool readMul(JSON::Value json, const SmashEffect& effect, float& mul)
{
    const auto written = static_cast<float>(JSON::getNumber(json, "mul"));
    // A mul of 0 gives false and leaves the field alone; with comboup it gives true and stores 0.
    // The test runs on the float, so a number too small for one, such as 1e-50, counts as 0.
    if (written == 0 && !effect.comboup) return false;
    mul = written;
    return true;
}

// Whole cuts towards zero: 2.7 becomes 2 and -2.7 becomes -2, while Real keeps the fraction.
// Unlike mul, add is stored even when it's 0.
void readChange(JSON::Value json, const SmashEffect& effect, Add kind, SmashEffect::Change& change)
{
    const double add = JSON::getNumber(json, "add");
    change.add = kind == Add::Whole ? std::trunc(add) : add;
    readMul(json, effect, change.mul);
}

void readUnless0(JSON::Value json, const char* key, float& field)
{
    const auto written = static_cast<float>(JSON::getNumber(json, key));
    if (written != 0) field = written;
}

void readCardChange(JSON::Value json, const SmashEffect& effect, SmashEffect::CardChange& change)
{
    readChange(json, effect, Add::Whole, change);
    change.useCardValue = JSON::getBool(json, "use_card_value");
    readUnless0(json, "card_value_mul", change.cardValueMul);
}

void readAttack(JSON::Value json, SmashEffect& effect)
{
    // Has to come first, since it sets useCardValue outright and would undo the |= below.
    readCardChange(json, effect, effect.attack);
    effect.attack.useCardValue |= JSON::getBool(json, "use_card_attack");
    // Two keys feed one field, and this later one wins unless it's 0: card_value_mul 1.5 with
    // card_attack_mul 2 gives 2, with card_attack_mul 0 it stays 1.5.
    readUnless0(json, "card_attack_mul", effect.attack.cardValueMul);
    readUnless0(json, "card_value_mul_smashnum", effect.attack.cardValueMulSmashnum);
    const auto most = static_cast<float>(JSON::getNumber(json, "attack_card_value_mul_max"));
    if (most > 0) effect.attack.cardValueMulMax = most;
}

void readState(JSON::Value json, SmashEffect::SmashEffectStateInfo& state)
{
    const FieldReader read(json);
    read("index", state.index);
    read("turn", state.turn);
    read("param", state.param);
}

// Both readers work on the same object; the three keys below are looked at for enemies only.
void readEnemyState(JSON::Value json, SmashEffect::SmashEffectStateInfo& state)
{
    readState(json, state);
    const FieldReader read(json);
    read("overlap", state.overlap);
    read("overwrite", state.overwrite);
    read("skill_cancel", state.skillCancel);
}

} // namespace

void GameStruct::createSmashEffect(JSON::Value json, SmashEffect& effect)
{
    const FieldReader read(json);
    read("comboup", effect.comboup);
    read("selfhprate", effect.selfhprate);
    read("selfhpratereverse", effect.selfhpratereverse);
    read("itemcount", effect.itemcount);
    read("itemcount_max", effect.itemcountMax);
    read("enemycount", effect.enemycount);
    read("totaldamagerate", effect.totaldamagerate);
    read("smashadditionchainskill", effect.smashadditionchainskill);
    read("comboreset", effect.comboreset);
    read("showknockbackeffects", effect.showknockbackeffects);
    read("force_kind_relation", effect.forceKindRelation);

    // Has no row in the table below, because attack is an AttackChange and a pointer to a
    // CardChange member can't point to it.
    readAttack(json.getValue("attack"), effect);
    constexpr std::pair<const char*, SmashEffect::CardChange SmashEffect::*> kCardChanges[] = {
        {"defense_self", &SmashEffect::defenseSelf},
        {"defense_other", &SmashEffect::defenseOther},
        {"defense_enemy", &SmashEffect::defenseEnemy},
        {"gadget_attack", &SmashEffect::gadgetAttack},
    };
    for (const auto& [key, change] : kCardChanges)
        readCardChange(json.getValue(key), effect, effect.*change);

    struct Entry {
        const char* key;
        SmashEffect::Change SmashEffect::*change;
        Add kind;
    };
    // The attack and reach buffs keep the fraction of their add; the other rows lose it.
    constexpr Entry kChanges[] = {
        {"attack_buff_self", &SmashEffect::attackBuffSelf, Add::Real},
        {"attack_buff_other", &SmashEffect::attackBuffOther, Add::Real},
        {"attack_buff_enemy", &SmashEffect::attackBuffEnemy, Add::Real},
        {"reach_buff_self", &SmashEffect::reachBuffSelf, Add::Real},
        {"reach_buff_other", &SmashEffect::reachBuffOther, Add::Real},
        {"reach_buff_enemy", &SmashEffect::reachBuffEnemy, Add::Real},
        {"heal_self", &SmashEffect::healSelf, Add::Whole},
        {"heal_other", &SmashEffect::healOther, Add::Whole},
        {"heal_enemy", &SmashEffect::healEnemy, Add::Whole},
        {"density_self", &SmashEffect::densitySelf, Add::Whole},
        {"density_other", &SmashEffect::densityOther, Add::Whole},
        {"density_enemy", &SmashEffect::densityEnemy, Add::Whole},
        {"range", &SmashEffect::range, Add::Whole},
        {"knockback", &SmashEffect::knockback, Add::Whole},
        {"drain", &SmashEffect::drain, Add::Whole},
        {"friend_attack", &SmashEffect::friendAttack, Add::Whole},
        {"breakdown", &SmashEffect::breakdown, Add::Whole},
    };
    for (const auto& [key, change, kind] : kChanges)
        readChange(json.getValue(key), effect, kind, effect.*change);

    const JSON::Value gauge = json.getValue("skillgauge");
    effect.skillgauge.add = std::trunc(JSON::getNumber(gauge, "add"));
    effect.skillgauge.hitAdd = static_cast<float>(JSON::getNumber(gauge, "hit_add"));
    // In a fresh effect mul is 1 both when 1 is written and when it's skipped; usesMul tells the
    // two apart.
    effect.skillgauge.usesMul = readMul(gauge, effect, effect.skillgauge.mul);

    read("set_state_self", effect.setStateSelf, readState);
    read("set_state_other", effect.setStateOther, readState);
    read("set_state_enemy", effect.setStateEnemy, readEnemyState);
}
