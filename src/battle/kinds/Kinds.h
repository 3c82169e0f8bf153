#pragma once

// Every family of codes at once, for the rules that use most of them.
#include "battle/kinds/ActionType.h"
#include "battle/kinds/AreaState.h"
#include "battle/kinds/AreaType.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/BattleConstraint.h"
#include "battle/kinds/BattleState.h"
#include "battle/kinds/Category.h"
#include "battle/kinds/DamageCalc.h"
#include "battle/kinds/EffectType.h"
#include "battle/kinds/MovementType.h"
#include "battle/kinds/Numbers.h"
#include "battle/kinds/Sets.h"
#include "battle/kinds/TargetCondition.h"
