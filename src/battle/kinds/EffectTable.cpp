#include "battle/kinds/EffectTable.h"

BattleEffectData gGetBattleEffectData(kEffectType effect)
{
    using enum kEffectType;
    switch (effect) {
    case Damage:
    case Damage2:
    case NeutralDamage:
    case NeutralDamage2:
    case NeutralFrontDamage:
    case NeutralPiercingDamage:
    case NeutralPiercingDamage2:
    case PiercingDamage2:
    case TimeStopDamage:
        return {.hasAmount = true, .isDamage = true, .isBoosted = true, .bringsSubSkills = true};
    case FullyPiercingDamage:
    case PiercingDamage:
    case SkillPiercingDamage:
    case TimeStopPiercingDamage:
    case UncutDamage:
    case UncutDefendedDamage:
    case UndefendedDamage: return {.hasAmount = true, .isBoosted = true, .bringsSubSkills = true};
    case PureDamage:
    case PureDamage2:
    case SparingDamage: return {.hasAmount = true, .isPure = true, .bringsSubSkills = true};
    case FixedHeal:
    case Heal: return {.hasAmount = true, .isBoosted = true};
    case LostHpDamage:
    case SetHp:
    case SetHp2:
    case UnboostedDamage:
    case UnboostedDefendedDamage: return {.hasAmount = true};
    default: return {};
    }
}
