#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserDeckInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

/// Draws the wide rows that tell of an ability or a link skill: icon, name, what it does, and its cost. Rows
/// of lists have the unit's small coin and name over their upper edge.
///
///     list->addItem(UnitAbilitySpriteCreater::createAbility(unit));
struct UnitAbilitySpriteCreater {
    using Row = engine::Ref<engine::Sprite>;
    using Text = engine::Ref<KemoLabelTTF>;

    static constexpr int kCoinTag = 5;
    static constexpr float kDescriptionWidth = 190;
    static constexpr engine::Point getIconPosition() { return {40, 29}; }

    // An ability by itself
    static Row createAbilityList(const std::string& element, const SkillInfo& skill,
                                 const ImitateUserCardInfo& imitation = {});
    /// The unit's own, be it in its own place or in the slot of another.
    static Row createAbility(const UserCardInfo& unit);
    /// The same, with a button to be put in the icon's place; it tells what it imitates, if anything.
    static Row createAbilityWithoutIcon(const UserCardInfo& unit, const ImitateUserCardInfo& imitation);
    static Row createNoEquipmentList(const UserCardInfo& unit, int slot, bool isOwn);
    /// In grey: what a limit break will open.
    static Row createAbilityLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                  float width = kDescriptionWidth);
    /// The same with a lock.
    static Row createAbilitySlotLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                      float width);

    // The list for a limit break makes its rows in two steps: the second when they come into sight.
    static Row createAbilityForLimitBreakUnitSelect(const UserCardInfo& unit);
    static void appendAbilityDetailForLimitBreakUnitSelect(engine::Node* row, const UserCardInfo& unit);

    // The lists of a team. A row's tag is the unit's in `UserCardIdMap`. The list finds two hidden parts by
    // their tags: the row lit up, and its cost in red.
    static Row createAbilityForEquipment(const UserCardInfo& unit, int highlightTag, int costTag,
                                         bool greyed = false, bool ignoresTeamLock = false);
    static Row createAbilityForImitate(const UserCardInfo& unit, int highlightTag, int costTag, bool greyed)
    {
        return createAbilityForEquipment(unit, highlightTag, costTag, greyed, true);
    }
    static Row createLinkSkillForEquipment(const UserCardInfo& unit, int highlightTag, bool locked);

    // Parts of a row, each at its place
    static Text createAbilityName(const std::string& text, engine::Colour colour = engine::kWhite,
                                  engine::Point place = {60, 60});
    static Text createAbilityDescription(const std::string& text, engine::Colour colour = engine::kWhite,
                                         float width = kDescriptionWidth);
    static Text createAbilityCost(const std::string& text);
    static Row createAbilityCondition();
    static Row createCharacterNameWithBg(const UserCardInfo& unit, engine::Point textPlace = {33, 14});
    static Row createCharacterLevel(const UserCardInfo& unit);
    static Text createLinkSkillName(const std::string& text);
    static Text createLinkSkillDescription(const std::string& text);
    static Row createAbilityBg(const UserCardInfo& unit, bool coloured);
    static Row createUnitThumbnail(const UserCardInfo& unit, bool withArt, bool showsElement, bool showsLink);
    static void setShadowTo(engine::Label* label);

    /// What a limit break must be for the ability, which is place 0, or for a slot to open.
    static std::string conditionOf(int slot);
    static std::string lockedSlotName();
};
