#pragma once

#include "game/core/screen/GXSceneBaseScene.h"

/// What the choice of a supporter and that of a team have in common.
namespace PartyFrame {

/// Stands where the leader skill of a stranger's unit would.
constexpr const char* kNoLeaderSkill = "助っ人がフレンドになるとリーダースキルが発動ッ！";

/// The quest is the lesson on soul chips, from which there is no way back.
bool isSoulChipLesson();

void addGround(engine::Node* screen);
/// The plate with the quest's name slides in.
engine::Node* addQuestTitle(engine::Node* screen, int z);
/// Title and foot bar leave.
void moveBarsOut(gorvanBase::GXSceneBaseLayer* screen);

} // namespace PartyFrame
