#include "quest/rewards/DropIcons.h"

#include "battle/store/DungeonData.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestChoice.h"
#include "quest/rewards/QuestRewardFileNameCreater.h"

using namespace engine;
using namespace QuestRewardFileNameCreater;

Ref<Sprite> DropIcons::createUnit(const ItemBase& unit, bool onlySupport, const UnitLayout& layout)
{
    const UnitFiles files = mGetDropItemFileName_quests_unit(unit);
    Ref<Sprite> icon = Sprite::create();
    put(icon, mGetUnitBaseFileName(unit.rarity, onlySupport), {0, layout.coinLift})
        ->setScale(layout.coinScale);
    put(icon, files.piece, {0, layout.pieceLift})->setScale(layout.pieceScale);
    put(icon, files.frame, layout.rarityPlace)->setScale(layout.rarityScale);
    return icon;
}

Ref<Sprite> DropIcons::createPlaceholder(const DropCompTargetInfo& target)
{
    return Sprite::createOrEmpty(isUnit(target) ? "qst_complete_item_unknown_unit.png"
                                                : "qst_complete_item_unknown_item.png");
}

std::string DropIcons::pictureOf(const DropCompTargetInfo& target)
{
    const std::string& type = target.contentType;
    if (type == "LimitBreaker") return mGetDropItemFileName_quests_limitBreakItem(target);
    if (type == "AntiAreaSkillGrowItem") return mGetDropItemFileName_quests_antiAreaSkillGrowItem(target);
    if (type == "GiftItem::Wildcard") return mGetDropItemFileName_quests_wildcard(target);
    return mGetDropItemFileName_quests_others(target);
}

bool DropIcons::isRevealed(const StageMapSpotInfo& spot, size_t index)
{
    return spot.quests[index].dropTarget.dropped &&
           QuestChoice::sGetDropTarget(spot.quests.size() - 1 - index) != 0;
}

bool DropIcons::isTreasureNew()
{
    const StageClearRewardInfo& earned = DungeonData::sharedData().getResultData().completeReward;
    return earned.contentId != 0 && !earned.name.empty();
}
