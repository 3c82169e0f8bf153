#pragma once

#include "battle/store/QuestCardInfo.h"
#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

/// Whether a unit's break skill can be grown now.
struct AntiAreaSkillGrowth {
    int64_t userCardId = 0;
    bool canGrow = false; ///< its row has no lock
};

/// Draws the wide rows that tell of a break skill. Those of a list have the unit's coin, its name and the
/// skill's level over their upper edge; two skills of one unit take turns in one row.
struct UnitAntiAreaSkillSpriteCreater {
    using Row = engine::Ref<engine::Sprite>;
    using Text = engine::Ref<KemoLabelTTF>;

    static constexpr int kCoinTag = 5;
    static constexpr engine::Point getIconPosition() { return {24, 36}; }

    /// A skill by itself.
    static Row createAntiAreaSkill(int32_t skillId, bool withoutLock);

    // The list makes its rows in two steps: the second when they come into sight.
    static Row createAntiAreaSkillUnitSelect(const UserCardInfo& unit);
    static void appendcreateAntiAreaSkillDetailUnitSelect(engine::Node* row, const UserCardInfo& unit,
                                                          const AntiAreaSkillGrowth& growth);

    // Abilities and messages in the measures of these rows
    static Row createAbilityList(const std::string& element, const SkillInfo& skill);
    static Row createAbility(const UserCardInfo& unit);
    static Row createAbilityLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                  float width = 190);
    static Row createAbilitySlotLimitBreakMessageList(const std::string& name, const std::string& explanation,
                                                      float width);

    // Parts of a row, each at its place
    static Row createAbilityBg(bool off);
    static Row createUnitThumbnail(const UserCardInfo& unit, bool withArt);
    static void createSkillHeader(engine::Node* row, const UserCardInfo& unit,
                                  const AntiAreaSkillInfo& skill);
    static void createSkillDetail(engine::Node* row, const AntiAreaSkillInfo& skill, bool withoutLock);
    static Text createAbilityName(const std::string& text, engine::Colour colour = engine::kWhite);
    static Text createAbilityDescription(const std::string& text, engine::Colour colour, float width);
    static Row createLockIcon();
};
