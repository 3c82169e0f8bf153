#pragma once

#include "game/ui/layer/BackgroundLayer.h"
#include "quest/map/StageMapInfo.h"

/// The ground behind the screens on the way to a quest. It follows the part that the player has chosen;
/// towers have their own.
namespace QuestBackground {

// Drawn at half the screen's size
constexpr const char* kNormal = "qst_stage_bg_normal.png";
constexpr const char* kSpecial = "qst_stage_bg_spcial.png";
constexpr const char* kTicket = "qst_stage_bg_ticket.png";
constexpr float kScale = 2;
std::string ofChapter(int chapter);

// Drawn at full size
constexpr const char* kAnime = "cmn_bg_qst_4home.png";
constexpr const char* kTower = "tower_BG.png";
constexpr const char* kTechnicalTower =
    "qst_stage_bg_technicaltower.png"; ///< where only some units may enter

/// Behind a stage's quests; null for a stage without any.
engine::Ref<BackgroundLayer> createForQuestList(const StageMapSpotInfo& spot);
/// Behind the choice of supporter and team. A floor of the requiem tower is no `isTowerFloor`.
engine::Ref<BackgroundLayer> createForParty(bool isTowerFloor);

} // namespace QuestBackground
