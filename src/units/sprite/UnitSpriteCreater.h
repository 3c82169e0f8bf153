#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <span>
#include <string>

/// Draws a unit as the game's coin: the rarity's metal, the animal's head, the rim, and whatever a list wants
/// to say about it. Made for one unit, changed where a screen needs it, and asked for pictures:
///
///     UnitSpriteCreater creater(unit);
///     creater.pointingType = UnitSpriteCreater::kLevel;
///     creater.displayFlags |= UnitSpriteCreater::kNewMark;
///     addChild(creater.getThumbnail());
class UnitSpriteCreater {
    using Picture = engine::Ref<engine::Sprite>;

public:
    /// What a coin shows beside the unit itself.
    enum DisplayFlag : uint32_t {
        kParams = 0x4,         ///< a block with level, cost and strength below the coin
        kBlendableParam = 0x8, ///< the value above the coin can flash with it
        kGray = 0x10,          ///< it can't be chosen
        kElement = 0x40,
        kNewMark = 0x80,
        kRarityFrame = 0x100,
        kDeckMark = 0x200,
        kEquipedMark = 0x400,
        kCostOver = 0x800,
        kRank = 0x1000,
        kMaxLevel = 0x2000,
        kAntiAreaSkills = 0x4000,
        kSpecialSlot = 0x8000,
        kSpecialSlotLit = 0x10000,
        kSpecialAttack = 0x20000,
        kLinkMark = 0x40000,
        kVariableMark = 0x80000,
        kAssistMark = 0x100000,
    };

    /// The value above the coin; it follows the order of the list.
    enum attributePointingType {
        kNoValue = 0,
        kHitPoint = 2,
        kAttack = 3,
        kCost = 4,
        kSupportCost = 5,
        kTotalStrength = 6,
        kCommandSkillLevel = 10,
        kTapActionRange = 11,
        kReach = 12,
        kSupportSkillLevel = 13,
        kAbilityLevel = 15,
        kAbilitySlotLevel = 16,
        kLevel = 257,
        kUpdatedLevel = 270,
        // Beside the greatest level; red while the unit can still grow.
        kLevelOfMax = 4359,
        kLevelOfMaxPlain = 4360,
        kLevelOfMaxUnlimited = 4361,
    };

    // Where a list finds the parts of a coin.
    enum Tag {
        kCoinTag = 0,
        kArtTag = 1,
        kParamsTag = 2,
        kPlateTag = 4,
        kShineTag = 8,
        kSkillBoxTag = 9,
        kSpecialAttackTag = 10,
        kGrayTag = 99,
        kSelectedTag = 100
    };

    static constexpr engine::Size kCoin{64, 64};
    /// Marks hang so far below the coin's top, where the plate with its level ends.
    static constexpr float kBelowLevel = 12;

    explicit UnitSpriteCreater(const UserCardInfo& unit);
    /// A kind of unit, as it is when it's new.
    explicit UnitSpriteCreater(const CardInfo& card);

    UserCardInfo cardInfo;
    int32_t pointingType = kNoValue;
    uint32_t displayFlags = 0;

    bool has(DisplayFlag flag) const { return displayFlags & flag; }
    void set(DisplayFlag flag, bool on) { displayFlags = on ? displayFlags | flag : displayFlags & ~flag; }
    /// By the unit's specialAbilitySlotStatus.
    void setSpecialAbilitySlotLabel(int status);

    /// The coin with all its marks. Lists leave out the art and add it when the coin comes into sight.
    Picture getThumbnail(bool withCharacter = true) const;
    static bool appendUnitCharacterImage(engine::Node* thumbnail, const UserCardInfo& unit);
    /// The coin as most screens show it: with its level and the mark of its special slot.
    static Picture createLevelThumbnail(const UserCardInfo& unit, uint32_t moreFlags = 0);
    /// The small coin at the corner of a row: without rim and rank.
    Picture getRowThumbnail(bool withCharacter) const;

    /// "coin_m_sr.png"; the size is s, m or l.
    std::string getCoinImageFileName(char size = 'm') const;
    std::string getCharacterImageFineName() const;
    /// "sr" for 300.
    static std::string createRarityStringLowerCase(int32_t rarity);

    // Parts of the coin by themselves
    Picture createCoinImage() const;
    /// Null when the unit has no picture.
    Picture createUnitImage() const;
    Picture createUnitImageWithoutCharacter() const;
    Picture createRarityImage() const;
    engine::Ref<engine::Node> createElementsImage() const;
    /// The value of a type on its plate. Most take turns with the level.
    Picture createParamLabel(int32_t type) const;
    void showRank(engine::Node* target, engine::Size size) const;
    void addAntiAreaSkillIcon(engine::Node* target) const;
    static bool shouldShowSpecialAtkIcon(int32_t eventPointCardType);
    static Picture createSpecialAtkIcon(int32_t eventPointCardType);
    static void setSpecialAbilityShine(engine::Node* target, engine::Point place);

    // Blocks of numbers: UnitSpriteCreater_values.cpp
    Picture getMultiParam() const;
    Picture getParamHpAtk() const;
    /// Level, attack and hit points, with what a limit break adds to those that are given.
    Picture getMultiParamForLimitbreak(int32_t maxLevelBefore = 0, int64_t attackBefore = 0,
                                       int64_t hitPointBefore = 0) const;
    /// The same and the skill's level, with what a fusion will add.
    Picture getMultiParamsLabelForCompConfirm(int32_t moreLevels, int32_t moreSkillLevels) const;
    /// A star for each limit break, filled as far as the unit has come.
    Picture getLimitBreakCountGauge() const;
    /// The same of other, closer stars: "PREFIX_0001.png". Null when there are no such pictures.
    static Picture getLimitBreakCountGauge(const std::string& prefix, int filled, int total,
                                           bool dashForNone);

    // Skills: UnitSpriteCreater_skills.cpp
    /// Which of the icons flash.
    struct Flashing {
        bool supportSkill, slot1, slot2, slot3, specialSlot;
    };
    /// The unit's ability and its slots in a zigzag.
    Picture getSupporterSlot(const Flashing& flashing = {}) const;
    /// The skill and all abilities of a team's member.
    Picture getSkillAbilitySlot(std::span<const UserCardInfo> attached, bool isOwn) const;
    static void setAbilityLockIcon(engine::Node* skillAbilitySlot);
    static constexpr float getAbilityIconScale() { return 0.6f; }
    static constexpr float getDeckAbilityIconScale() { return 0.7f; }
    Picture createSupportSkillCostLabel() const;
    Picture createSupportSkillInfo() const;

    // Sorted lists
    /// What a list shows that is sorted that way.
    static int32_t changeAttributeToSort(int sortType);
    /// The button that names the order. It's lit while a filter hides units.
    static Picture createSortTypeOptionButtonImage(int sortType, bool isFiltered);

    /// From begin to end the pictures of `createSprite` stay loaded: as long as a menu of the units is open,
    /// also when the next one opens before the last has ended.
    static void beginUseCache();
    static void endUseCache();
    /// Null when there's no such picture.
    static Picture createSprite(const std::string& file);

private:
    void addCovers(engine::Node* thumbnail) const;
    void addMarks(engine::Node* thumbnail) const;
    void addCornerMarks(engine::Node* thumbnail) const;
    Picture createCornerMark() const;
    bool isShowLinkSkillIcon() const { return has(kLinkMark) && cardInfo.leaderSkill.isLinkSkill; }
};
