#include "units/custom/UnitCustomDataModel.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

#include <algorithm>
#include <cstdlib>

namespace {

/// The server counts the weight's steps from the lightest.
constexpr int32_t kLightest = 10;

constexpr kUnitCustomParameterType kNumbers[] = {kCustomAttack, kCustomHitPoint, kCustomCharm, kCustomReach,
                                                 kCustomRange};

bool goesBothWays(kUnitCustomParameterType type)
{
    return type == kCustomWeight || type == kCustomSize;
}

UnitCustomParameter readParameter(JSON::Value json)
{
    UnitCustomParameter parameter;
    parameter.type = static_cast<kUnitCustomParameterType>(JSON::getInteger32(json, "type"));
    const JSON::FieldReader read(json);
    read("growth_values", parameter.growthValues);
    read("costs", parameter.costs);
    read("growth_count", parameter.growthCount);
    read("growth_count_max", parameter.growthCountMax);
    read("next_limit_break_amounts", parameter.nextLimitBreakAmounts);
    read("limit_break_count", parameter.limitBreakCount);
    read("status_limit", parameter.statusLimit);
    if (parameter.type == kCustomWeight) parameter.growthCount -= kLightest;
    return parameter;
}

kSkillCustomizeStatus readStatus(JSON::Value json)
{
    return static_cast<kSkillCustomizeStatus>(JSON::getInteger32(json, "status"));
}

/// The sum of so many values from `first` on; there may be fewer.
int32_t sum(const std::vector<int32_t>& values, int32_t first, int32_t count)
{
    int32_t sum = 0;
    for (int32_t i = std::max(first, 0); i < first + count && i < std::ssize(values); ++i)
        sum += values[static_cast<size_t>(i)];
    return sum;
}

/// How a break skill is told to be in that slot.
kSkillCustomizeStatus equippedIn(int slot)
{
    return slot == 0 ? kSkillEquipped : kSkillEquippedSecond;
}

} // namespace

// --- Reading

void UnitCustomDataModel::setup(JSON::Value answer)
{
    reset();
    setupCommonData(answer);
    if (const JSON::Value unit = answer.getValue("customize_card_info")) {
        info_.cardInfo = {};
        GameStruct::createUserCardInfo(unit, info_.cardInfo);
    }
    info_.energy = JSON::getInteger32(answer, "energy");
    info_.parameters.clear();
    for (JSON::Value parameter : answer.getValue("parameters"))
        info_.parameters.push_back(readParameter(parameter));
    setupLeaderLinkSkills(answer);
    setupAntiAreaSkills(answer);
}

void UnitCustomDataModel::setupForLimitBreak(JSON::Value answer, kUnitCustomParameterType type)
{
    for (JSON::Value json : answer.getValue("parameters")) {
        if (JSON::getInteger32(json, "type") != type) continue;
        if (UnitCustomParameter* parameter = find(type)) *parameter = readParameter(json);
        break;
    }
    setupCommonData(answer);
}

void UnitCustomDataModel::setupCommonData(JSON::Value answer)
{
    info_.disableInitializeStatus = JSON::getInteger32(answer, "disable_initialize_status");
    info_.limitBreakItemCount = JSON::getInteger32(answer, "limit_break_item_count");
}

void UnitCustomDataModel::setupLeaderLinkSkills(JSON::Value answer)
{
    info_.leaderSkills.clear();
    info_.linkSkills.clear();
    const auto read = [&](const char* key, auto readSkill, std::vector<UnitCustomLeaderSkill>& skills) {
        for (JSON::Value json : answer.getValue(key)) {
            UnitCustomLeaderSkill& skill = skills.emplace_back();
            skill.status = readStatus(json);
            skill.cost = JSON::getInteger32(json, "cost");
            readSkill(json.getValue("info"), skill.info);
        }
    };
    read("leader_skill", GameStruct::createLeaderSkillInfo, info_.leaderSkills);
    read("link_skill", GameStruct::createLinkSkillInfo, info_.linkSkills);
}

void UnitCustomDataModel::setupAntiAreaSkills(JSON::Value answer)
{
    info_.antiAreaSkills.clear();
    for (JSON::Value json : answer.getValue("anti_area_skill"))
        info_.antiAreaSkills.push_back({readStatus(json), JSON::getInteger32(json, "id")});
    std::ranges::stable_partition(info_.antiAreaSkills, [](const UnitCustomAntiAreaSkill& skill) {
        return skill.status != kSkillNotOwned;
    });
    const JSON::FieldReader read(answer);
    read("anti_area_skill_cost", info_.antiAreaSkillCost);
    read("anti_area_skill_slot_levels", info_.antiAreaSkillSlotLevels);
}

void UnitCustomDataModel::reset()
{
    for (UnitCustomParameter& parameter : info_.parameters)
        parameter.selectCount = 0;
    info_.selectedLinkSkillId = 0;
    info_.selectedAntiAreaSkillIds = {};
}

// --- Energy

int32_t UnitCustomDataModel::calcDisplayEnergy(int32_t energy)
{
    constexpr int32_t kMostShown = 99'999'999;
    return std::min(energy, kMostShown);
}

int32_t UnitCustomDataModel::getTotalCost() const
{
    int32_t cost = 0;
    for (const UnitCustomParameter& parameter : info_.parameters)
        cost += getCost(parameter.type);
    if (const UnitCustomLeaderSkill* skill = selectedLinkSkill()) cost += skill->cost;
    for (int32_t id : info_.selectedAntiAreaSkillIds)
        if (id > 0) cost += info_.antiAreaSkillCost;
    return cost;
}

// --- Parameters

UnitCustomParameter* UnitCustomDataModel::find(kUnitCustomParameterType type)
{
    const auto found = std::ranges::find(info_.parameters, type, &UnitCustomParameter::type);
    return found == info_.parameters.end() ? nullptr : &*found;
}

const UnitCustomParameter* UnitCustomDataModel::getParameter(kUnitCustomParameterType type) const
{
    return const_cast<UnitCustomDataModel*>(this)->find(type);
}

int64_t UnitCustomDataModel::getCurrentStatusValue(kUnitCustomParameterType type) const
{
    const UserCardInfo& unit = info_.cardInfo;
    switch (type) {
    case kCustomAttack: return unit.attack;
    case kCustomHitPoint: return unit.hitPoint;
    case kCustomCharm: return unit.charm;
    case kCustomReach: return unit.reach;
    case kCustomRange: return unit.tapActionRange;
    default: return 0;
    }
}

int32_t UnitCustomDataModel::getGrowthValue(kUnitCustomParameterType type, int32_t steps) const
{
    const UnitCustomParameter* parameter = getParameter(type);
    return parameter ? sum(parameter->growthValues, parameter->growthCount, steps) : 0;
}

int32_t UnitCustomDataModel::getGrowthValue(kUnitCustomParameterType type) const
{
    const UnitCustomParameter* parameter = getParameter(type);
    return parameter ? getGrowthValue(type, parameter->selectCount) : 0;
}

int32_t UnitCustomDataModel::getCost(kUnitCustomParameterType type) const
{
    const UnitCustomParameter* parameter = getParameter(type);
    if (!parameter) return 0;
    // In both directions each step costs the same.
    if (goesBothWays(type)) return sum(parameter->costs, 0, 1) * std::abs(parameter->selectCount);
    return sum(parameter->costs, parameter->growthCount, parameter->selectCount);
}

bool UnitCustomDataModel::isLimitGrowth(kUnitCustomParameterType type) const
{
    const UnitCustomParameter* parameter = getParameter(type);
    return parameter && parameter->growthCount >= parameter->growthCountMax;
}

bool UnitCustomDataModel::isStatusLimit(kUnitCustomParameterType type) const
{
    const UnitCustomParameter* parameter = getParameter(type);
    return parameter && getCurrentStatusValue(type) + getGrowthValue(type) >= parameter->statusLimit;
}

void UnitCustomDataModel::updateSelectCount(kUnitCustomParameterType type, int32_t count)
{
    UnitCustomParameter* parameter = find(type);
    if (!parameter) return;
    if (goesBothWays(type) || (count >= 0 && count <= parameter->growthCountMax))
        parameter->selectCount = count;
}

bool UnitCustomDataModel::hasGrowthUnitParameter() const
{
    return std::ranges::any_of(kNumbers, [this](kUnitCustomParameterType type) {
        const UnitCustomParameter* parameter = getParameter(type);
        return parameter && (parameter->growthCount != 0 || parameter->limitBreakCount != 0);
    });
}

// --- Leader and link skills

bool UnitCustomDataModel::isEquipLeaderSkill() const
{
    return std::ranges::any_of(info_.leaderSkills, [this](const UnitCustomLeaderSkill& skill) {
        return skill.info.skillId == info_.cardInfo.leaderSkill.skillId;
    });
}

bool UnitCustomDataModel::isOpenLinkSkill() const
{
    return std::ranges::any_of(
        info_.linkSkills, [](const UnitCustomLeaderSkill& skill) { return skill.status != kSkillNotOwned; });
}

void UnitCustomDataModel::updateSkillId(int32_t skillId)
{
    info_.selectedLinkSkillId = skillId == info_.cardInfo.leaderSkill.skillId ? 0 : skillId;
}

int32_t UnitCustomDataModel::getLinkSkillCost() const
{
    return info_.linkSkills.empty() ? 0 : info_.linkSkills.front().cost;
}

const UnitCustomLeaderSkill* UnitCustomDataModel::selectedLinkSkill() const
{
    if (info_.selectedLinkSkillId <= 0) return nullptr;
    for (const UnitCustomLeaderSkill& skill : info_.linkSkills)
        if (skill.info.skillId == info_.selectedLinkSkillId) return &skill;
    return nullptr;
}

SkillInfo UnitCustomDataModel::getSelectingSkillInfo() const
{
    const UnitCustomLeaderSkill* skill = selectedLinkSkill();
    return skill ? skill->info : SkillInfo();
}

// --- Break skills

void UnitCustomDataModel::updateAntiAreaSkill(int slot, int32_t id)
{
    if (slot != 0 && slot != 1) return;
    const auto found = std::ranges::find(info_.antiAreaSkills, id, &UnitCustomAntiAreaSkill::id);
    const bool isThere = found != info_.antiAreaSkills.end() && found->status == equippedIn(slot);
    info_.selectedAntiAreaSkillIds[static_cast<size_t>(slot)] = isThere ? 0 : id;
}

int32_t UnitCustomDataModel::getNeedsCost(int slot, int32_t id) const
{
    if (id == 0) return 0;
    const auto there =
        std::ranges::find(info_.antiAreaSkills, equippedIn(slot), &UnitCustomAntiAreaSkill::status);
    return there != info_.antiAreaSkills.end() && there->id == id ? 0 : info_.antiAreaSkillCost;
}

int32_t UnitCustomDataModel::getPreviewAntiAreaSkillId(int slot) const
{
    const int32_t id = info_.selectedAntiAreaSkillIds.at(static_cast<size_t>(slot));
    return id == 0 ? 0 : slotLevel(slot) + id - 1;
}

int32_t UnitCustomDataModel::slotLevel(int slot) const
{
    const auto& levels = info_.antiAreaSkillSlotLevels;
    return slot >= 0 && slot < std::ssize(levels) ? levels[static_cast<size_t>(slot)] : 1;
}
