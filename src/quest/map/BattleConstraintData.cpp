#include "quest/map/BattleConstraintData.h"

#include "framework/core/util/toInteger.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace {

constexpr const char* kElementKeys[] = {"element_red",   "element_blue", "element_green", "element_white",
                                        "element_black", "element_gold", "element_silver"};
constexpr const char* kTypeKeys[] = {"type_vampire",    "type_ripple",       "type_lumen_user",
                                     "type_harrowgate", "type_bellamont",    "type_obelith_men",
                                     "type_gang",       "type_dunmoor_team", "type_hushwing_team"};

using Target = BattleConstraintData::TargetData;

/// In the order in which a sentence lists them.
constexpr std::pair<Target::Element, const char*> kElementNames[] = {
    {Target::kRed, "赤"},   {Target::kGreen, "緑"}, {Target::kBlue, "青"},  {Target::kWhite, "白"},
    {Target::kBlack, "黒"}, {Target::kGold, "金"},  {Target::kSilver, "銀"}};

/// The kinds that go by the combo. Their texts name it before the parameter.
constexpr int32_t kKindsWithCombo[] = {7, 24, 25, 29, 30, 32, 33};

float joined(float param, const BattleConstraintData& child)
{
    switch (child.overlapType) {
    case BattleConstraintData::kProduct: return param == 0 ? child.param : param * child.param;
    case BattleConstraintData::kMaximum: return std::max(param, child.param);
    case BattleConstraintData::kMinimum: return std::min(param, child.param);
    case BattleConstraintData::kReplace: return child.param;
    default: return param + child.param;
    }
}

template <size_t count>
void readFlags(JSON::Value json, const char* const (&keys)[count], std::bitset<count>& flags)
{
    for (size_t i = 0; i < count; ++i)
        flags[i] = JSON::getBool(json, keys[i]);
}

} // namespace

void BattleConstraintData::read(JSON::Value json, BattleConstraintData& constraint)
{
    const JSON::FieldReader read(json);
    read("constraint_master_id", constraint.masterId);
    read("constraint_id", constraint.id);
    read("constraint_difficulty", constraint.difficulty);
    read("constraint_effect_type", constraint.type);
    read("constraint_effect_type_param", constraint.typeParam);
    read("constraint_merit", constraint.meritType);
    read("constraint_overlap_type", constraint.overlapType);
    read("constraint_param", constraint.originParam);
    constraint.param = constraint.originParam;
    read("constraint_turn", constraint.turn);
    read("constraint_once_only", constraint.onceOnly);
    read("constraint_instant_apply", constraint.instantApply);
    read("constraint_view_priority", constraint.viewPriority);

    TargetData& target = constraint.target;
    read("constraint_target_side", target.side);
    read("constraint_target_element_check", target.checksElement);
    readFlags(json.getValue("constraint_target_element"), kElementKeys, target.elements);
    read("constraint_target_type_check", target.checksType);
    readFlags(json.getValue("constraint_target_type"), kTypeKeys, target.types);
}

void BattleConstraintData::UpdateConstraintParam()
{
    param = originParam;
    for (const BattleConstraintData& child : children)
        if (child.active && child.param > 0) param = joined(param, child);
}

void BattleConstraintData::DecreaseTurn(int32_t turns)
{
    if (turn <= 0) return;
    turn = std::max(turn - turns, 0);
    if (turn == 0) active = false;
}

bool BattleConstraintData::CheckSameConstraint(const BattleConstraintData* other) const
{
    if (!other) return false;
    if (masterId == other->masterId) return true;
    const TargetData& theirs = other->target;
    return type == other->type && typeParam == other->typeParam && target.side == theirs.side &&
           target.checksElement == theirs.checksElement && target.checksType == theirs.checksType &&
           CheckSameElement(theirs) && CheckSameType(theirs);
}

bool BattleConstraintData::CheckSameElement(const TargetData& other) const
{
    return (!target.checksElement && !other.checksElement) || target.elements == other.elements;
}

bool BattleConstraintData::CheckSameType(const TargetData& other) const
{
    return (!target.checksType && !other.checksType) || target.types == other.types;
}

std::string BattleConstraintData::GetConstraintTargetNameData(const LiteralReader* texts)
{
    return GetConstraintTurnName() + GetTargetElementName() + GetTargetTypeName() + GetEffectName(texts);
}

std::string BattleConstraintData::GetConstraintTurnName() const
{
    return turn > 0 ? fill("%dターンの間", {turn}) : "";
}

std::string BattleConstraintData::GetTargetElementName() const
{
    if (!target.checksElement || target.elements.all()) return {};
    if (target.elements.count() == TargetData::kElements - 1)
        return GetTargetElementNameParts(false) + "属性以外の";
    return GetTargetElementNameParts(true) + "属性の";
}

std::string BattleConstraintData::GetTargetElementNameParts(bool selected) const
{
    std::string names;
    for (const auto& [element, word] : kElementNames)
        if (target.elements[element] == selected) names += word;
    return names;
}

std::string BattleConstraintData::GetTargetTypeName() const
{
    if (!target.checksType) return {};
    std::string names;
    for (size_t group = 0; group < target.types.size(); ++group)
        if (target.types[group]) names += CharacterGroups::nameOf(group);
    return names + "は、";
}

std::string BattleConstraintData::GetEffectName(const LiteralReader* texts)
{
    if (!texts) return name;
    const auto kind = static_cast<int32_t>(type);
    name = texts->getString(fill("constraint_%d", {kind}));
    if (param == 0) return name;

    const int amount = toInteger<int>(param);
    name = std::ranges::count(kKindsWithCombo, kind) > 0 ? fill(name, {typeParam, amount})
                                                         : fill(name, {amount});
    return name;
}
