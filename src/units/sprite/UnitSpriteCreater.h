#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <string>

/// Draws a unit as the game's coin: the rarity's metal, the animal's head, the rim, and whatever a list wants
/// to say about it. Made for one unit, changed where a screen needs it, and asked for pictures:
///
///     UnitSpriteCreater creater(unit);
///     creater.pointingType = UnitSpriteCreater::kLevel;
///     creater.displayFlags |= UnitSpriteCreater::kNewMark;
///     addChild(creater.getThumbnail());
class UnitSpriteCreater {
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
    enum Tag { kCoinTag = 0, kArtTag = 1, kParamsTag = 2, kPlateTag = 4, kGrayTag = 99, kSelectedTag = 100 };

    static constexpr engine::Size kCoin{64, 64};

    explicit UnitSpriteCreater(const UserCardInfo& unit);
    /// A kind of unit, as it is when it's new.
    explicit UnitSpriteCreater(const CardInfo& card);

    UserCardInfo cardInfo;
    int32_t pointingType = kNoValue;
    uint32_t displayFlags = 0;

    bool has(DisplayFlag flag) const { return displayFlags & flag; }
    /// By the unit's specialAbilitySlotStatus.
    void setSpecialAbilitySlotLabel(int status);

    /// The coin with all its marks. Lists leave out the art and add it when the coin comes into sight.
    engine::Ref<engine::Sprite> getThumbnail(bool withCharacter = true) const;
    static bool appendUnitCharacterImage(engine::Node* thumbnail, const UserCardInfo& unit);

    /// "coin_m_sr.png"; the size is s, m or l.
    std::string getCoinImageFileName(char size = 'm') const;
    std::string getCharacterImageFineName() const;

    // Parts of the coin by themselves
    engine::Ref<engine::Sprite> createUnitImage() const;
    engine::Ref<engine::Sprite> createUnitImageWithoutCharacter() const;
    engine::Ref<engine::Sprite> createRarityImage() const;
    engine::Ref<engine::Node> createElementsImage() const;
    /// The value of a type on its plate. Most take turns with the level.
    engine::Ref<engine::Sprite> createParamLabel(int32_t type) const;
    void showRank(engine::Node* target, engine::Size size) const;

    // Blocks of numbers
    engine::Ref<engine::Sprite> getMultiParam() const;
    engine::Ref<engine::Sprite> getParamHpAtk() const;
    /// A star for each limit break, filled as far as the unit has come.
    engine::Ref<engine::Sprite> getLimitBreakCountGauge() const;

    /// What a list shows that is sorted that way.
    static int32_t changeAttributeToSort(int sortType);

private:
    engine::Ref<engine::Sprite> createCornerMark() const;
    void addMarks(engine::Node* thumbnail) const;
    bool isLinkUnit() const { return has(kLinkMark) && cardInfo.leaderSkill.isLinkSkill; }
};
