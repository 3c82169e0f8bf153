#pragma once

#include <cstdint>

// The families of codes in the battle's data files. A file may hold any number; battle/kinds names those
// that mean something.
enum class kActionType : int32_t;
enum class kAreaType : int32_t;
enum class kBattleState : int32_t;
enum class kCategory : int32_t;
enum class kDamageCalc : int32_t;
enum class kEffectType : int32_t;
enum class kMovementType : int32_t;
enum class kTargetCondition : int32_t;
