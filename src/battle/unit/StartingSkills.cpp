#include "battle/unit/StartingSkills.h"

#include "battle/Battle.h"
#include "battle/kinds/KnownIds.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

namespace Zyn {

namespace {

/// The last two digits of a skill's id are its level.
constexpr int kLevels = 100;

struct Ability {
    const BattleSkillData* data = nullptr;
    bool special = false;
};

std::vector<Ability> collectAbilities(const DungeonData::CardInfo& card, int64_t key)
{
    std::vector<Ability> abilities;
    const auto collect = [&](const SkillInfo& info) {
        if (const BattleSkillData* data = gAddBattleSkillData(info.skillId, 0, key))
            abilities.push_back({data, info.special});
    };
    std::ranges::for_each(card.supportSkills, collect);
    collect(card.imitateSupportSkill.skill);
    for (const auto& imitated : card.attachmentsImitateSupportSkills)
        collect(imitated.skill);
    return abilities;
}

// --- Abilities that rewrite others. Their parameter names the skill, their second one what they replace.

void replace(BattleSkillData& target, const BattleSkillData& rewriter)
{
    enum Replaces { kDamageRate = 1, kStates = 2, kDamageBoosts = 3, kChance = 4 };
    switch (rewriter.actionTypeParamSub) {
    case kDamageRate: target.damageRate = rewriter.damageRate; break;
    case kStates: target.addStateList = rewriter.addStateList; break;
    case kDamageBoosts: target.damageBoostConditions = rewriter.damageBoostConditions; break;
    case kChance: target.actionRate = rewriter.actionRate; break;
    default: break;
    }
}

/// The skill with that id among those chained to `skill`, at any depth.
BattleSkillData* findChained(BattleSkillData& skill, int id)
{
    for (BattleSkillData& chained : skill.chainSkills) {
        if (chained.battleSkillId == id) return &chained;
        if (BattleSkillData* deeper = findChained(chained, id)) return deeper;
    }
    return nullptr;
}

/// The id that a skill has in its file, which all its levels share.
int idInFile(const BattleSkillData& skill)
{
    const auto file = gGetBattleSkillDataJSONValue(skill.battleSkillId);
    return file ? JSON::getInteger32(file->getRoot(), "battle_skill_id") : skill.battleSkillId;
}

void applyRewriter(const BattleSkillData& rewriter, std::vector<Ability>& abilities, int64_t key)
{
    for (Ability& ability : abilities) {
        BattleSkillData copy = *ability.data;
        const int id = rewriter.actionTypeParam;
        BattleSkillData* target = idInFile(copy) == id ? &copy : findChained(copy, id);
        if (!target) continue;

        replace(*target, rewriter);
        gGetServerDebugBattleSkillData(copy.battleSkillId, key); // other units keep the skill as it was
        if (const BattleSkillData* own = gUpdateBattleSkillData(copy, key)) ability.data = own;
    }
}

void rewriteBy(const BattleSkillData& skill, std::vector<Ability>& abilities, int64_t key)
{
    if (skill.actionType == kActionType::SetUpRewriteSkill && skill.effectType == kEffectType::RewriteSkill)
        applyRewriter(skill, abilities, key);
    for (const BattleSkillData& chained : skill.chainSkills)
        rewriteBy(chained, abilities, key);
}

void updateBattleSkillDataBySkillEffect(std::vector<Ability>& abilities, int64_t key)
{
    for (const Ability& ability : std::vector(abilities))
        rewriteBy(*ability.data, abilities, key);
}

// --- Adding

void addCommands(ZynBattleData& unit, int& index)
{
    for (int slot = 0; slot < std::ssize(unit.card().commandSkills); ++slot)
        if (const BattleSkillData* data = unit.mUnitData->getCommandSkillData(slot))
            unit.skills.mAddSkill(data, kSkillSlot::Command, index++);
}

void addAbilities(ZynBattleData& unit, int& index)
{
    const int64_t key = unit.mUnitData->cardKey;
    std::vector<Ability> abilities = collectAbilities(unit.card(), key);
    updateBattleSkillDataBySkillEffect(abilities, key);

    for (const auto& [data, special] : abilities) {
        unit.skills.mAddSkill(data, kSkillSlot::Support, index++, special);
        if (data->smashChainSkillId <= 0) continue;
        const int atSameLevel = data->smashChainSkillId / kLevels * kLevels + data->battleSkillId % kLevels;
        if (const BattleSkillData* companion = gAddBattleSkillData(atSameLevel, 0, key))
            unit.skills.mAddSkill(companion, kSkillSlot::Standard, index++);
    }
}

void addAreaSkills(ZynBattleData& unit)
{
    const DungeonData::CardInfo& card = unit.card();
    if (unit.mSide == kBattleSideId::Own) {
        for (int slot = 0; slot < std::ssize(card.antiAreaSkills); ++slot)
            if (const BattleAntiAreaSkillData* data = unit.mUnitData->getAntiAreaSkillData(slot))
                unit.skills.mAddAreaSystemSkill(nullptr, data, kSkillSlot::AntiArea, slot);
    } else if (card.hasAreaSkill && !unit.area.mAreaBroken) {
        if (const BattleAreaSkillData* data = gAddBattleAreaSkillData(card.areaSkillId))
            unit.skills.mAddAreaSystemSkill(data, nullptr, kSkillSlot::Area, 0);
    }
}

void addRoundSkills(ZynBattleData& unit, int& index)
{
    for (const auto& skill : unit.battle().shared.roundSkillArray) {
        const BattleSkillData& data = skill->data();
        if (data.actionType != kActionType::SetUpGiveSkills || !isForSide(data.attackArea, unit.mSide))
            continue;
        for (const auto* handedOut : {&data.chainSkills, &data.addSkills})
            for (const BattleSkillData& gift : *handedOut)
                unit.skills.mAddSkill(&gift, kSkillSlot::Round, index++);
    }
}

} // namespace

void addStartingSkills(ZynBattleData& unit)
{
    int index = 0;
    addCommands(unit, index);
    if (unit.mSide == kBattleSideId::Own)
        if (const BattleSkillData* smash = gAddBattleSkillData(KnownSkill::kStandardSmash))
            unit.skills.mAddSkill(smash, kSkillSlot::Standard, index++);
    addAbilities(unit, index);
    addAreaSkills(unit);
    addRoundSkills(unit, index);
}

} // namespace Zyn
