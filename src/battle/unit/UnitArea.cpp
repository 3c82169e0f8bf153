#include "battle/unit/UnitArea.h"

#include "battle/NotYet.h"
#include "engine/sprite/sprite.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

const AreaStateData* UnitArea::mGetActiveAreaState(kAreaState state) const
{
    const auto found = std::ranges::find(mAreaStates, state, &AreaStateData::id);
    return found != mAreaStates.end() ? &*found : nullptr;
}

Ref<Node> UnitArea::initBattleArea_Circle(float radius) const
{
    return notYet<Ref<Node>>({});
}

Ref<Node> UnitArea::initBattleArea_Wall(const BattleAreaData::AreaSkillWallData& wall) const
{
    return notYet<Ref<Node>>({});
}

void UnitArea::updateTraceAreaPos()
{
    notYet();
}

bool UnitArea::checkContactArea_Circle(const ZynBattleData& other) const
{
    return notYet<bool>({});
}

bool UnitArea::checkContactArea_Wall(const ZynBattleData& other) const
{
    return notYet<bool>({});
}

void UnitArea::breakAreaEffect()
{
    notYet();
}

void UnitArea::deleteAreaSkill()
{
    notYet();
}

bool UnitArea::useAreaSkillPreProcess(CharacterAreaSystemSkillInfo& skill)
{
    return notYet<bool>({});
}

void UnitArea::cancelAreaSkill(CharacterAreaSystemSkillInfo& skill)
{
    notYet();
}

bool UnitArea::mSetAreaState(kAreaState state, const AreaStateData::Source& grant,
                             AreaStateData::kCalcType calcType, bool hidesIcon)
{
    return notYet<bool>({});
}

void UnitArea::mSetAreaState(const AreaStateData& saved)
{
    notYet();
}

void UnitArea::mUnlockAreaStateUpdate(kAreaState state, const ZynBattleData* giver)
{
    notYet();
}

void UnitArea::mReduceAreaStateTurn(kAreaState state)
{
    notYet();
}

void UnitArea::mRemoveAreaState(kAreaState state)
{
    notYet();
}

void UnitArea::mRemoveAreaState(kAreaState state, const ZynBattleData* giver)
{
    notYet();
}

bool UnitArea::movementAreaActiveEffect(ZynBattleData& owner)
{
    return notYet<bool>({});
}

bool UnitArea::movementAntiAreaActiveEffect(ZynBattleData& owner, const std::string& effectFile)
{
    return notYet<bool>({});
}

void UnitArea::cancelAreaActiveEffect(kAreaState state)
{
    notYet();
}

void UnitArea::cancelAreaActiveEffect(const ZynBattleData& owner)
{
    notYet();
}

void UnitArea::cancelAntiAreaActiveEffect(const ZynBattleData& owner)
{
    notYet();
}

void UnitArea::cancelAreaActiveEffectForce()
{
    notYet();
}

void UnitArea::cancelAntiAreaActiveEffectForce()
{
    notYet();
}

std::vector<Ref<Sprite>> UnitArea::mGetAreaStateSpriteList() const
{
    return notYet<std::vector<Ref<Sprite>>>({});
}

Skills UnitArea::getMultCounterFieldSkillId() const
{
    return notYet<Skills>({});
}

CharacterSkillInfo* UnitArea::getCounterFieldSubSkillId() const
{
    return notYet<CharacterSkillInfo*>({});
}

void UnitArea::cancelCounterField()
{
    notYet();
}

} // namespace Zyn
