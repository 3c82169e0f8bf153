#pragma once

#include "engine/scene/layer.h"

/// What the guide says on the way to the first character battle, until that has been won. On the way to any
/// other quest these do nothing.
namespace CharacterBattleLesson {

void explainSupporters(engine::Node* screen);
void explainTeam(engine::Node* screen);

} // namespace CharacterBattleLesson
