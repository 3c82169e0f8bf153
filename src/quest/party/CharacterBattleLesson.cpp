#include "quest/party/CharacterBattleLesson.h"

#include "battle/store/DungeonData.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/StageMapData.h"

namespace {

void explain(engine::Node* screen, const char* first, const char* second)
{
    if (!StageMapData::isCharaBattleTutorialQuest(DungeonData::getCurrentQuestID())) return;
    if (DungeonData::sharedData().getQuestCleared()) return;

    const auto step = [](const char* text, Guide::Entrance entrance) {
        return Guide::Step{{.text = text, .place = {160, 70}, .entrance = entrance, .anchor = Anchor::kFoot}};
    };
    Guide::show(screen, {step(first, Guide::Entrance::Grow), step(second, Guide::Entrance::None)});
}

} // namespace

void CharacterBattleLesson::explainSupporters(engine::Node* screen)
{
    explain(screen, "キャラクターバトルは\n用意された助っ人を連れて行く！\nフレンドは選べないからな！",
            "キャラクターバトルでは\n助っ人のリーダースキルは\nすべて発動するぜ！");
}

void CharacterBattleLesson::explainTeam(engine::Node* screen)
{
    explain(screen, "キャラクターバトルでは\nユニット経験値は獲得できない",
            "Rankクリア報酬を目指して\nバトルに突入だ！");
}
