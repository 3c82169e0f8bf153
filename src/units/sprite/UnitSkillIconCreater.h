#pragma once

#include "game/core/records/UserCardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

#include <span>

/// A unit has its own ability and so many slots for those of other units. The last is the special or the
/// assist slot.
inline constexpr int sMaxAbilitySlotAmount = 4;

/// Draws the small icons of a unit's skills and of the slots for its abilities:
///
///     addChild(UnitSkillIconCreater{.flash = true}.createSupportSkillIcon(unit));
///
/// An icon is null where the unit has nothing to show there. Slots count from 1; `attached` are the units
/// that a team has put into them.
struct UnitSkillIconCreater {
    using Icon = engine::Ref<engine::Sprite>;
    using Units = std::span<const UserCardInfo>;
    enum SlotType { kNormal = 0, kSpecial = 1, kVariable = 2, kAssist = 3 };

    bool isOwn = true; ///< empty slots of other players invite to nothing
    bool flash = false;
    uint8_t opacity = 255;
    bool deckEditMode = false;

    // A skill on the ground of an element
    Icon createSkillIcon(int32_t iconNumber, const std::string& element) const;
    Icon createSkillIcon(const SkillInfo& skill, const std::string& element) const
    {
        return createSkillIcon(skill.iconNumber, element);
    }
    Icon createBaseElementSkillIcon(const std::string& element) const;
    Icon createCommandSkillIcon(const UserCardInfo& unit) const;
    /// Locked until the unit may use it.
    Icon createSupportSkillIcon(const UserCardInfo& unit) const;
    Icon createSupportSkillIconIgnoreSupportSkillStatus(const UserCardInfo& unit) const;
    /// For a unit whose ability copies another's; `imitated` once it does.
    Icon createAddonSupportSkillIconWithImitate(const UserCardInfo& unit, bool imitated) const;

    // Slots
    /// An ordinary slot: its ability, or empty, or locked.
    Icon createAddonSupportSkillIcon(const UserCardInfo& unit, Units attached, int slot) const;
    /// Any slot, also the special and the assist one.
    Icon createAddonSupportSpecialSkillIcon(const UserCardInfo& unit, Units attached, int slot) const;
    Icon createEmptySlotSkillIcon(SlotType type = kNormal) const;
    Icon createEmptySlotSkillIcon(const UserCardInfo& unit, int slot) const;
    const char* getEmptySlotIconName(SlotType type) const;
    static Icon createLockedSkillIcon();
    static Icon createLockedSpecialSkillIcon();

    static SlotType slotTypeOf(const UserCardInfo& unit, int slot);
    /// Whether another unit can be put into it.
    static bool isSlotOpen(const UserCardInfo& unit, int slot);
    /// How many ordinary slots are open.
    static int openSlotsOf(const UserCardInfo& unit);

    // The command skill
    /// How its name is read; null when nobody says.
    static engine::Ref<KemoLabelTTF> createCommandSkillRuby(const UserCardInfo& unit, const char* font,
                                                            float size);
    static Icon createCommandSkillGauge(const UserCardInfo& unit); ///< its cost
    static Icon createCommandSkillExpGauge(const UserCardInfo& unit);
    /// How much of `fullWidth` the experience has filled between the level's start and its end.
    static float calcGaugeScale(int32_t exp, int32_t start, int32_t end, float fullWidth);

    static void setWhiteFlashAnime(engine::Sprite* sprite);

private:
    Icon createOnElement(const std::string& picture, const std::string& element) const;
};

/// A skill of which only the id is known.
struct SkillDisplayInfo {
    int32_t skillId = 0;

    engine::Ref<engine::Sprite> getSkillIcon(const std::string& element) const;
};
