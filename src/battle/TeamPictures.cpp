#include "battle/TeamPictures.h"

#include "battle/store/DungeonData.h"
#include "battle/store/MasterTables.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"

namespace Zyn {
namespace {

void list(const std::vector<BattleSSData>& animations)
{
    for (const BattleSSData& animation : animations) {
        for (const BattleSSData::ChangeTextureData& change : animation.textures)
            GXSSPlayerKemo::addTextureCacheFromList({change.changeName});
        GXSSPlayerKemo::addTextureCacheListFromSSD(animation.filename);
    }
}

void listSkills(const QuestCardInfo& card)
{
    const auto definition = [&](const SkillInfo& skill) {
        return gAddBattleSkillData(skill.skillId, 0, card.userCardId);
    };
    if (const BattleSkillData* command =
            card.hasCommandSkill ? definition(card.commandSkills.front()) : nullptr) {
        list(command->movementSpriteStudios);
        list(command->attackEffects);
        list(command->moveStartSpriteStudios);
    }
    for (const SkillInfo& skill : card.supportSkills)
        if (const BattleSkillData* ability = definition(skill)) list(ability->attackEffects);
}

} // namespace

void addTextureCacheNameList()
{
    DungeonData& session = DungeonData::sharedData();
    for (const DungeonData::UnitData& unit : session.getDeckData().units) {
        const QuestCardInfo& card = unit.card;
        listSkills(card);
        if (const auto* finish = gAddFinishData(card.finishDirectionId)) list(*finish);
        GXSSPlayerKemo::addTextureCacheFromList(
            {fill("zyn_popup_%d_l.png", {card.number}), fill("zyn_piece_%d.png", {card.number})});
    }
    // An enemy rises from its coin at the first hit.
    for (const DungeonData::BattleData& wave : session.getEnemyBattles())
        for (const DungeonData::UnitData& enemy : wave.enemies)
            GXSSPlayerKemo::addTextureCacheFromList({fill("zyn_popup_%d_l.png", {enemy.card.number})});
}

} // namespace Zyn
