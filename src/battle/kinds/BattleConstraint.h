#pragma once

#include <cstdint>

/// A rule that a soul poker deals out.
enum class kBattleConstraint : int32_t {
    None = 0,
    Heal = 1, ///< type param: percent; 0: all
    GaugeUp = 2,
    Evasion = 3,
    Items = 4,
    DivideHp = 5,
    DamagePerComboWithoutKill = 6,
    DamageUpToCombo = 7, ///< type param: combo
    NoHealing = 8,
    AttackDivided = 9,
    HpShareDamageDivided = 10,
    NoHpShareDamage = 11,
    ReachDivided = 12,
    GaugeGainDivided = 13,
    GaugeLimit = 14,
    NoOneMore = 15,
    NoDelay = 16,
    EnemiesCountFaster = 17,
    NoCommands = 18,
    EnemySkillsHidden = 19,
    HpHidden = 20,
    ResetTurn = 21,
    NoGaugeGain = 22,
    NoAttackBoosts = 23,
    DamageFromCombo = 24,    ///< type param: combo
    GaugeDownFromCombo = 25, ///< type param: combo
    RemoveAttackBuffs = 26,
    RemoveReachBuffs = 27,
    ChipsDown = 28,
    ChipsDownFromCombo = 29, ///< type param: combo
    ChipsDownUpToCombo = 30, ///< type param: combo
    ChipsUp = 31,
    ChipsUpFromCombo = 32, ///< type param: combo
    ChipsUpUpToCombo = 33, ///< type param: combo
    EndAll = 34,
    AttackTimes = 35,
    ShowsNext = 36,
};
