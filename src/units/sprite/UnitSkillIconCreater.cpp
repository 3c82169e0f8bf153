#include "units/sprite/UnitSkillIconCreater.h"

#include "engine/action/actions.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

#include <algorithm>

using namespace engine;
using Icon = UnitSkillIconCreater::Icon;
using UnitLooks::blendable;

namespace {

struct EmptySlot {
    const char *others, *inTeam, *own;
};
/// In the order of the types.
constexpr EmptySlot kEmptySlots[] = {
    {"ability_normal.png", "unit_skillicon_0003.png", "unit_skillicon_0000.png"},
    {"ability_special.png", "unit_special_skillicon_0003.png", "unit_special_skillicon_0000.png"},
    {"cmn_skillicon_base_variable.png", "ability_variable_equiped.png", "ability_variable_plus.png"},
    {"cmn_skillicon_base_assist.png", "ability_assist_equiped.png", "ability_assist_plus.png"},
};

constexpr int kVariableSlot = 3;
constexpr int kFlashTag = -100;

/// A few units copy in a way of their own.
const char* imitationPictureOf(int32_t unitNumber)
{
    switch (unitNumber) {
    case 824:
    case 6086: return "cmn_skillicon_mr_active.png";
    case 6151: return "cmn_skillicon_arrow_active.png";
    case 6260: return "cmn_skillicon_tessor_active.png";
    default: return "cmn_skillicon_imitate_active.png";
    }
}

Icon lockOn(const char* ground)
{
    Icon icon = blendable(ground);
    icon->addChild(blendable("unit_skillicon_locked.png", middleOf(icon)));
    return icon;
}

} // namespace

// Skills
// ----------------------------------------------------------------------------------------------------

Icon UnitSkillIconCreater::createBaseElementSkillIcon(const std::string& element) const
{
    Icon base = blendable(fill("cmn_skillicon_base_%s.png", {element}));
    return base->texture() ? base : createEmptySlotSkillIcon();
}

Icon UnitSkillIconCreater::createOnElement(const std::string& picture, const std::string& element) const
{
    Icon base = createBaseElementSkillIcon(element);
    base->setOpacity(opacity);
    Icon sign = blendable(picture, middleOf(base));
    if (!sign->texture()) return base;
    sign->setOpacity(opacity);
    base->addChild(sign);
    if (flash) {
        setWhiteFlashAnime(base);
        setWhiteFlashAnime(sign);
    }
    return base;
}

Icon UnitSkillIconCreater::createSkillIcon(int32_t iconNumber, const std::string& element) const
{
    return createOnElement(
        iconNumber != 0 ? fill("cmn_skillicon_%04d.png", {iconNumber}) : "unit_skillicon_0001.png", element);
}

Icon UnitSkillIconCreater::createCommandSkillIcon(const UserCardInfo& unit) const
{
    return unit.commandSkill.isPresent() ? createSkillIcon(unit.commandSkill, unit.mainElement) : nullptr;
}

Icon UnitSkillIconCreater::createSupportSkillIcon(const UserCardInfo& unit) const
{
    if (!unit.supportSkill.isPresent()) return nullptr;
    return unit.supportSkill.enabled ? createSupportSkillIconIgnoreSupportSkillStatus(unit)
                                     : createLockedSkillIcon();
}

Icon UnitSkillIconCreater::createSupportSkillIconIgnoreSupportSkillStatus(const UserCardInfo& unit) const
{
    return createSkillIcon(unit.supportSkill, unit.mainElement);
}

Icon UnitSkillIconCreater::createAddonSupportSkillIconWithImitate(const UserCardInfo& unit,
                                                                  bool imitated) const
{
    return imitated ? createOnElement(imitationPictureOf(unit.number), unit.mainElement)
                    : createSupportSkillIconIgnoreSupportSkillStatus(unit);
}

Ref<Sprite> SkillDisplayInfo::getSkillIcon(const std::string& element) const
{
    const auto file = SkillInfo::skillJson(skillId);
    return UnitSkillIconCreater().createSkillIcon(
        file ? JSON::getInteger32(file->getRoot(), "icon_number") : 0, element);
}

void UnitSkillIconCreater::setWhiteFlashAnime(Sprite* sprite)
{
    constexpr float kSeconds = 1;
    constexpr ColorBlendSpriteKemo::ColorInfo kLit{kWhite, 0.3f};
    auto* flashing = as<ColorBlendSpriteKemo>(sprite);
    if (!flashing) return;
    const ColorBlendSpriteKemo::ColorInfo plain{sprite->blendColour(), sprite->blendRatio()};
    const auto blend = [flashing](const auto& from, const auto& to) {
        return call(bind(flashing, [=] { flashing->setBlendColorAnim(from, to, kSeconds); }));
    };
    flashing->stopAction(kFlashTag);
    flashing->run(
        forever(sequence({blend(plain, kLit), delay(kSeconds), blend(kLit, plain), delay(kSeconds)})),
        kFlashTag);
}

// Slots
// ----------------------------------------------------------------------------------------------------

UnitSkillIconCreater::SlotType UnitSkillIconCreater::slotTypeOf(const UserCardInfo& unit, int slot)
{
    if (slot >= sMaxAbilitySlotAmount) return unit.isAssistAbilitySlotChanged ? kAssist : kSpecial;
    const bool isVariable = slot == kVariableSlot && unit.isVariableChanged &&
                            VariableSystemFlag::getEnableFlag(kVariableFlagShowSlot);
    return isVariable ? kVariable : kNormal;
}

bool UnitSkillIconCreater::isSlotOpen(const UserCardInfo& unit, int slot)
{
    if (slot == sMaxAbilitySlotAmount)
        return unit.isAssistAbilitySlotChanged ||
               unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen;
    return slot >= 1 && slot < unit.limitBreakCount;
}

int UnitSkillIconCreater::openSlotsOf(const UserCardInfo& unit)
{
    return unit.supportLimit - (unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen ? 1 : 0);
}

const char* UnitSkillIconCreater::getEmptySlotIconName(SlotType type) const
{
    const EmptySlot& pictures = kEmptySlots[type];
    if (!isOwn) return pictures.others;
    return deckEditMode ? pictures.inTeam : pictures.own;
}

Icon UnitSkillIconCreater::createEmptySlotSkillIcon(SlotType type) const
{
    Icon icon = blendable(getEmptySlotIconName(type));
    if (flash) setWhiteFlashAnime(icon);
    return icon;
}

Icon UnitSkillIconCreater::createEmptySlotSkillIcon(const UserCardInfo& unit, int slot) const
{
    return createEmptySlotSkillIcon(slotTypeOf(unit, slot));
}

Icon UnitSkillIconCreater::createLockedSkillIcon()
{
    return lockOn("unit_skillicon_0002.png");
}

Icon UnitSkillIconCreater::createLockedSpecialSkillIcon()
{
    return lockOn("unit_special_skillicon_0002.png");
}

Icon UnitSkillIconCreater::createAddonSupportSkillIcon(const UserCardInfo& unit, Units attached,
                                                       int slot) const
{
    if (slot > openSlotsOf(unit)) return slot < unit.limitBreakMaxCount ? createLockedSkillIcon() : nullptr;
    const UserCardInfo* inSlot = unit.unitInSlot(slot, attached);
    return inSlot ? createSupportSkillIconIgnoreSupportSkillStatus(*inSlot)
                  : createEmptySlotSkillIcon(unit, slot);
}

Icon UnitSkillIconCreater::createAddonSupportSpecialSkillIcon(const UserCardInfo& unit, Units attached,
                                                              int slot) const
{
    // The unit in the last slot is the last of those attached.
    const UserCardInfo* last = attached.empty() ? nullptr : unit.unitInSlot(slot, attached.last(1));
    const auto lastIcon = [&](SlotType type) {
        return last ? createSupportSkillIconIgnoreSupportSkillStatus(*last) : createEmptySlotSkillIcon(type);
    };
    const bool isLastSlot = slot == sMaxAbilitySlotAmount;
    switch (unit.specialAbilitySlotStatus) {
    case UserCardInfo::kSpecialSlotLocked:
        if (isLastSlot) return createLockedSpecialSkillIcon();
        break;
    case UserCardInfo::kSpecialSlotOpen:
        if (const AbilitySlotInfo* info = unit.abilitySlot(slot);
            unit.abilitySlots.empty() || (info && info->special))
            return lastIcon(kSpecial);
        break;
    case UserCardInfo::kNoSpecialSlot:
        if (unit.isAssistAbilitySlotChanged && isLastSlot) return lastIcon(kAssist);
        break;
    default: break;
    }
    return createAddonSupportSkillIcon(unit, attached, slot);
}

// The command skill
// ----------------------------------------------------------------------------------------------------

Ref<KemoLabelTTF> UnitSkillIconCreater::createCommandSkillRuby(const UserCardInfo& unit, const char* font,
                                                               float size)
{
    const std::string ruby = unit.commandSkill.getRuby();
    if (ruby.empty()) return nullptr;
    return UnitLooks::textAt(ruby, {.font = font, .size = size, .vertical = VerticalAlign::Bottom}, {});
}

Icon UnitSkillIconCreater::createCommandSkillGauge(const UserCardInfo& unit)
{
    constexpr int kCostOfASegment = 10, kSegments = 12;
    const int segments = std::clamp(unit.commandSkill.getCost() / kCostOfASegment, 0, kSegments);
    return Sprite::createOrEmpty(fill("unit_gauge_skillcost_%04d.png", {segments}));
}

Icon UnitSkillIconCreater::createCommandSkillExpGauge(const UserCardInfo& unit)
{
    constexpr float kFull = 81;
    const SkillInfo& skill = unit.commandSkill;
    Icon gauge = Sprite::createOrEmpty("unit_gauge_spskill.png");
    gauge->setAnchor(Anchor::kLeft);
    gauge->setScaleX(calcGaugeScale(skill.exp, skill.currentLevelStartExp, skill.levelUpNeedExp, kFull));
    return gauge;
}

float UnitSkillIconCreater::calcGaugeScale(int32_t exp, int32_t start, int32_t end, float fullWidth)
{
    if (start == end || exp == 0) return 0;
    const double share = (double(exp) - start) / (double(end) - start);
    return fullWidth * static_cast<float>(std::clamp(share, 0.0, 1.0));
}
