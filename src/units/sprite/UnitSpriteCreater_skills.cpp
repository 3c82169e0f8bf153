// The skills and abilities beside a unit's coin.

#include "units/sprite/UnitSpriteCreater.h"

#include "game/ui/layer/put.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"

using namespace engine;
using UnitLooks::blendable;

namespace {

// The scale is set once put has given something back, so callers hand over a creater's result
// without checking it themselves.
void putIcon(Node* parent, const Ref<Sprite>& icon, Point place, float scale)
{
    if (put(parent, icon, place)) icon->setScale(scale);
}

} // namespace

// The icons are children of the plate and move with it; without the plate's picture nothing is
// added.
void UnitSpriteCreater::addAntiAreaSkillIcon(Node* target) const
{
    constexpr Point kLast{52, 8}, kBefore{35, 8};
    Sprite* plate = put(target, createSprite("unit_bg_brakeskill_icon.png"), {32, -21}, Anchor::kCentre, 101);
    if (!plate) return;
    const auto add = [&](int32_t id, Point place) {
        if (id > 0)
            putIcon(plate, UnitAntiAreaSkillIconCreater::createIcon(AntiAreaSkillInfo(id)), place, 0.53f);
    };
    // A single skill takes the last place. With two, the first moves from 52 to 35 and leaves the
    // last place to the second.
    add(cardInfo.antiAreaSkillId1, cardInfo.antiAreaSkillId2 > 0 ? kBefore : kLast);
    add(cardInfo.antiAreaSkillId2, kLast);
}

// Builds a strip of icons 16 apart that step between 5 and -5 in height. Each is made with its own
// member of `flashing`, so the slots flash independently.
Ref<Sprite> UnitSpriteCreater::getSupporterSlot(const Flashing& flashing) const
{
    using Icons = UnitSkillIconCreater;
    Ref<Sprite> strip = Sprite::create();
    const auto add = [&](const Ref<Sprite>& icon, Point place) {
        putIcon(strip, icon, place, getAbilityIconScale());
    };
    add(Icons{.flash = flashing.supportSkill}.createSupportSkillIcon(cardInfo), {-26, 5});
    add(Icons{.flash = flashing.slot1}.createAddonSupportSkillIcon(cardInfo, {}, 1), {-10, -5});
    add(Icons{.flash = flashing.slot2}.createAddonSupportSkillIcon(cardInfo, {}, 2), {6, 5});
    add(Icons{.flash = flashing.slot3}.createAddonSupportSkillIcon(cardInfo, {}, 3), {22, -5});
    if (cardInfo.specialAbilitySlotStatus != UserCardInfo::kNoSpecialSlot)
        add(Icons{.flash = flashing.specialSlot}.createAddonSupportSpecialSkillIcon(cardInfo, {}, 4),
            {38, 5});
    return strip;
}

Ref<Sprite> UnitSpriteCreater::getSkillAbilitySlot(std::span<const UserCardInfo> attached, bool isOwn) const
{
    // Offsets from the middle for slots 1 to 4. The support skill has the upper left corner, which
    // is why no slot is there.
    constexpr Point kSlots[sMaxAbilitySlotAmount] = {
        {-18.5f, -10.5f}, {18.5f, 10.5f}, {18.5f, -10.5f}, {0, -21}};
    Ref<Sprite> box = blendable("unit_skill_box_special.png");
    box->setTag(kSkillBoxTag);
    // Dividing by 1.8 sets the middle a little above half the height: 50 for a box 90 high.
    const Point middle{box->contentSize().width / 2, box->contentSize().height / 1.8f};
    const auto add = [&](const Ref<Sprite>& icon, Point offset) {
        putIcon(box, icon, middle + offset, getDeckAbilityIconScale());
    };
    const UnitSkillIconCreater icons{.isOwn = isOwn, .deckEditMode = true};
    add(icons.createCommandSkillIcon(cardInfo), {});
    add(icons.createSupportSkillIcon(cardInfo), {-18.5f, 10.5f});
    // Slots count from 1, their places from 0. The last slot is drawn just for units with an extra
    // slot.
    for (int slot = 1; slot <= sMaxAbilitySlotAmount; ++slot)
        if (slot < sMaxAbilitySlotAmount || cardInfo.hasExtraSlot())
            add(icons.createAddonSupportSpecialSkillIcon(cardInfo, attached, slot), kSlots[slot - 1]);
    return box;
}

void UnitSpriteCreater::setAbilityLockIcon(Node* skillAbilitySlot)
{
    put(skillAbilitySlot, blendable("unit_skill_box_lock.png"), {}, Anchor::kLowerLeft);
}

// A unit without a support skill still gets its plate, with a dash for the cost. The result is
// null when the plate can't be made, so callers have to check.
Ref<Sprite> UnitSpriteCreater::createSupportSkillCostLabel() const
{
    const SkillInfo& skill = cardInfo.supportSkill;
    Ref<Sprite> plate = createSprite("unit_supportcost.png");
    if (!plate) return nullptr;
    put(plate, KemoLabelTTF::create(skill.isPresent() ? std::to_string(skill.getCost()) : "-", {.size = 11}),
        middleOf(plate) - Point{0, 3});
    return plate;
}

// Without a support skill the name's line says there is none and the text below stays empty. As
// with the cost label, no plate means null.
Ref<Sprite> UnitSpriteCreater::createSupportSkillInfo() const
{
    const SkillInfo& skill = cardInfo.supportSkill;
    Ref<Sprite> plate = createSprite("unit_support_bg.png");
    if (!plate) return nullptr;
    put(plate, KemoLabelTTF::create(skill.isPresent() ? skill.getName() : "なし", {.size = 11}), {3, 52},
        Anchor::kLeft);
    plate->addChild(UnitLooks::textAt(skill.isPresent() ? skill.getExponent() : "",
                                      {.size = 11, .box = {220, 40}, .vertical = VerticalAlign::Top},
                                      {3, 40}));
    return plate;
}
