#include "quest/party/PartyFrame.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/StageMapData.h"

using namespace engine;

bool PartyFrame::isSoulChipLesson()
{
    return StageMapData::isSoulChipTutorialStage(MapPlace::sGetLastContentId());
}

void PartyFrame::addGround(Node* screen)
{
    const DungeonData::QuestInfo& quest = DungeonData::sharedData().getQuestInfo();
    screen->addChild(QuestBackground::createForParty(quest.eventTowerBattle && !quest.requiem), 0);
}

Node* PartyFrame::addQuestTitle(Node* screen, int z)
{
    constexpr FontDefinition kTitle{.font = "TT_TelopMin-B", .size = 16};
    Node* plate = put(screen, "quest_bg_title.png", View::kCentre + Point{0, 158}, Anchor::kCentre, z);
    put(plate, KemoLabelTTF::create(DungeonData::getSelectedQuestTitle(), kTitle), {2, 9}, Anchor::kLowerLeft)
        ->shortenWidth(17 * kTitle.size);
    TouchInterceptLayer::cover(plate);
    UIAnimation::slidIn(plate);
    return plate;
}

void PartyFrame::moveBarsOut(gorvanBase::GXSceneBaseLayer* screen)
{
    UIAnimation::rollUp(MainFrame::title(screen));
    UIAnimation::shrink(MainFrame::foot(screen));
}
