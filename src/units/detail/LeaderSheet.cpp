#include "units/detail/LeaderSheet.h"

#include "battle/store/QuestCardInfo.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;
using namespace UnitLooks;

namespace {

/// By the number of abilities.
constexpr LeaderSheet::Extent kExtents[] = {{61, 399}, {61, 399}, {41, 419}, {31, 419}, {21, 439}, {21, 439}};
constexpr size_t kMostAbilities = std::size(kExtents) - 1;

constexpr float kMiddle = View::kCentre.x;
constexpr float kLeftEdge = 16;
constexpr const char* kTextFont = "TT_NewCezanne-M";
constexpr const char* kTitleFont = "TT_TelopMin-B";
constexpr Colour kInherited{255, 127, 0};

KemoLabelTTF* write(Node* ground, const Ref<KemoLabelTTF>& label, Point place)
{
    return put(ground, label, place, Anchor::kLowerLeft);
}

} // namespace

std::span<const int32_t> LeaderSheet::shownAbilities() const
{
    return abilities.first(std::min(abilities.size(), kMostAbilities));
}

LeaderSheet::Extent LeaderSheet::extent() const
{
    return kExtents[shownAbilities().size()];
}

void LeaderSheet::showOn(Node* popup) const
{
    const float top = extent().top + raised;
    showPlayer(popup, top);
    showUnit(popup, top);
    showLeaderSkill(popup, top);
    showBreakSkills(popup, top);
    showAbilities(popup, top);
}

void LeaderSheet::showPlayer(Node* popup, float top) const
{
    Node* plate = put(popup, "quest_friend_bg_0002_.png", {kMiddle, top - 15});
    write(plate, KemoLabelTTF::create(nickname, kBoldFont, 14), {13, 6})->shortenWidth(130);
    write(plate, number(std::to_string(level), 14), {179, 4});
    put(plate, friendIcon, {235, 2}, Anchor::kLowerLeft);
}

void LeaderSheet::showUnit(Node* popup, float top) const
{
    put(popup, UnitSpriteCreater::createLevelThumbnail(unit, UnitSpriteCreater::kSpecialAttack),
        {kMiddle - 112, top - 68});

    Node* block = put(popup, "cmn_status_bg_0001_2.png", {kMiddle + 34, top - 35}, Anchor::kTop);
    write(block, KemoLabelTTF::create(unit.name, kTitleFont, 14), {16, 54})->shortenWidth(190);
    write(block, number(std::to_string(unit.attack), 12), {47, 32});
    write(block, number(fill("(%lld)", {unit.inheritedAttack}), 12, kInherited), {44, 20});
    write(block, number(std::to_string(unit.hitPoint), 12), {145, 32});
    write(block, number(fill("(%lld)", {unit.inheritedHitPoint}), 12, kInherited), {142, 20});
}

void LeaderSheet::showLeaderSkill(Node* popup, float top) const
{
    Node* ground = put(popup, "cmn_friend_skill_bg_0001.png", {kLeftEdge, top - 120}, Anchor::kUpperLeft);
    const SkillInfo& skill = unit.leaderSkill;
    const bool works = noLeaderSkill.empty();
    const std::string name = skill.isPresent() ? skill.getName() : "なし";
    if (works) write(ground, KemoLabelTTF::create(name, kTextFont, 12), {83, 22})->shortenWidth(198);
    write(ground, KemoLabelTTF::create(works ? skill.getExponent() : noLeaderSkill, kTextFont, 11), {7, 5})
        ->shortenWidth(274);
}

void LeaderSheet::showBreakSkills(Node* popup, float top) const
{
    Node* ground = put(popup, "cmn_friend_antiskill_bg_0001.png", {kLeftEdge, top - 165}, Anchor::kUpperLeft);
    float x = 18;
    for (const int32_t skillId : {unit.antiAreaSkillId1, unit.antiAreaSkillId2}) {
        const AntiAreaSkillInfo skill(skillId);
        if (skillId == 0 || !skill.valid) continue;
        put(ground, UnitAntiAreaSkillIconCreater::createIcon(skill), {x, 16})->setScale(0.8f);
        put(ground, KemoLabelTTF::create(skill.name, kTextFont, 11), {x + 15, 16}, Anchor::kLeft)
            ->shortenWidth(110);
        x += 139;
    }
}

bool LeaderSheet::isSpecialRow(size_t row) const
{
    constexpr size_t kLastSlot = 3;
    const auto isSpecial = [&](size_t slot) { return slot < specialSlots.size() && specialSlots[slot]; };
    // The first row is the unit's own ability, and empty slots have no row.
    const bool isLast = row + 1 == abilities.size();
    return (row >= 1 && isSpecial(row - 1)) || (isLast && isSpecial(kLastSlot));
}

void LeaderSheet::showAbilities(Node* popup, float top) const
{
    const std::span<const int32_t> shown = shownAbilities();
    if (shown.empty()) return;
    put(popup, "cmn_status_ttl_ability.png", {kLeftEdge, top - 210}, Anchor::kUpperLeft);
    for (size_t row = 0; row < shown.size(); ++row) {
        Node* ground = put(popup, isSpecialRow(row) ? "cmn_status_bg_special.png" : "cmn_status_bg_0011.png",
                           {kLeftEdge, top - 225 - rowHeight * static_cast<float>(row)}, Anchor::kUpperLeft);
        if (Node* icon = put(ground, SkillDisplayInfo{shown[row]}.getSkillIcon(unit.mainElement), {7, 25},
                             Anchor::kUpperLeft))
            icon->setScale(iconScale);
        if (const std::optional<JSON::Parser> file = SkillInfo::skillJson(shown[row]))
            ground->addChild(textAt(JSON::getString(file->getRoot(), "name"),
                                    {.font = kTitleFont, .size = abilityLetters}, {34, 20}));
    }
}
