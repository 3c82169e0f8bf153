#pragma once

// The sets of codes that several rules test.

#include "battle/kinds/BattleState.h"
#include "battle/kinds/Category.h"
#include "battle/kinds/EffectType.h"

/// Gadgets that nothing counts as items on the field.
inline constexpr kCategory kUncountedGadgets[] = {kCategory::IronBall, kCategory::LaunchedCopy,
                                                  kCategory::IronBall2, kCategory::Ember};

/// The effects that heal, cure or seal, and so are no attack.
inline constexpr kEffectType kHarmlessEffects[] = {kEffectType::Heal,
                                                   kEffectType::FixedHeal,
                                                   kEffectType::CureAll,
                                                   kEffectType::CureSome,
                                                   kEffectType::RemoveStatesOfSkill,
                                                   kEffectType::RestoreHp,
                                                   kEffectType::RemoveAllStates,
                                                   kEffectType::SealAbilities,
                                                   kEffectType::SealMarkedAbilities};

/// In the order in which they turn a hit into a strong one.
inline constexpr kBattleState kOpenToElementsStates[] = {kBattleState::Frozen, kBattleState::Brittle,
                                                         kBattleState::OpenToAllElements,
                                                         kBattleState::OpenToAllElements2};
/// In the order in which they are asked.
inline constexpr kBattleState kFixedAttackStates[] = {
    kBattleState::AttackFixed, kBattleState::AttackFixedFirmly, kBattleState::AttackFixed2};
inline constexpr kBattleState kFixedDefenceStates[] = {kBattleState::DefenceFixed,
                                                       kBattleState::DefenceFixed2};
inline constexpr kBattleState kCloneStates[] = {kBattleState::Clones, kBattleState::ClonesOfTheFallen,
                                                kBattleState::StrikingClones, kBattleState::Clones2};
inline constexpr kBattleState kWeakPointStates[] = {
    kBattleState::BackTurned, kBattleState::WeakPointChange, kBattleState::WeakPointChange2,
    kBattleState::ShellWeakPointChange, kBattleState::BackTurned2};
/// Those that add to an enemy's action count.
inline constexpr kBattleState kDelayStates[] = {kBattleState::Delayed, kBattleState::Delayed2,
                                                kBattleState::Delayed3};
