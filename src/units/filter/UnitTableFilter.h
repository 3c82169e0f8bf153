#pragma once

#include "game/core/Singleton.h"
#include "game/core/records/UserCardInfo.h"

#include <map>
#include <set>
#include <span>

/// What the player wants to see in the lists of units. There's one for the whole game, and it is that of the
/// list that was opened last. It takes nothing out of a list: who doesn't pass stands at its end, and is
/// grey.
///
///     auto* filter = UnitTableFilter::getInstance();
///     filter->initUnitFilter(UnitTableFilter::kSale);
///     filter->onFilterFlag(UnitTableFilter::flag(UnitTableFilter::kFrog));
///     filter->executeFilter(units);          // sets `passesFilter`
class UnitTableFilter : public Singleton<UnitTableFilter> {
public:
    /// The lists of units. Each keeps its order and its filter, but for those that share the common one.
    enum Context {
        kImitation = 0, ///< whose ability a slot imitates
        kUnits = 1,     ///< the unit list, team members, and the base of a fusion
        kLimitBreak = 2,
        kFusionMaterials = 3,
        kBreakSkills = 4,
        kSale = 5,
        kTutorial = 6,
        kTowerMembers = 7,
        kAutoSale = 8, ///< no list, but a filter of the sale
        kSupporters = 9,
        kLinkUnits = 10,
        kBulkSelection = 11,
        kVariableSlot = 12,
        kGoldSupporters = 13, ///< of a unit with a variable ability
        kSilverSupporters = 14,
        kAssistSlot = 15,
        kCommon = 16, ///< as kUnits
    };

    /// What a unit can have. Their numbers are stored on the device.
    enum Bit {
        kBlack = 1,
        kGreen = 2,
        kBlue = 3,
        kRed = 4,
        kFavorite = 5,
        kFrog = 6,
        kLastLevel = 7,
        kAbilityReleased = 8,
        kEquipped = 9, ///< only stored
        kGrowing = 10,
        kGoldFrog = 11, ///< for the automatic sale, which looks itself
        kNormal = 12,   ///< the same
        kAffordable = 13,
        kBreakSkill1 = 14, ///< the first of eight kinds
        kRarityR = 22,
        kRaritySR = 23,
        kRaritySSR = 24,
        kSpecialSlot = 25,
        kLinkSkill = 26,
        kOnlySupport = 27,
        kPart1 = 28, ///< of the story; up to the fourth they follow
        kPartAll = 32,
        kWhite = 33,
        kVampire = 34,
        kObelithMen = 35,
        kRipple = 36,
        kLumenUser = 37,
        kHarrowgate = 38,
        kBellamont = 39,
        kGold = 40,
        kSilver = 41,
        kPart5 = 42,
        kGang = 46,
        kDunmoorTeam = 47,
        kHushwingTeam = 48,
        kVariable = 49,
        kAssist = 50,
    };
    static constexpr uint64_t flag(int bit) { return uint64_t{1} << bit; }

    // Titles of the popups in which the filter is set
    static constexpr const char* kFilterTitleImage1 = "unit_sort_title01.png";
    static constexpr const char* kFilterTitleImage2 = "unit_sort_title02.png";
    static constexpr const char* kSortTitleImage1 = "unit_sort_title03.png";
    static constexpr const char* kSortTitleImage2 = "unit_sort_title04.png";
    static constexpr const char* kFrameImage = "unit_sort_title05.png";
    static constexpr const char* kFilterAutoSellTitleImage = "unit_bulksale_title01.png";

    /// Takes up what the player has set for that list.
    void initUnitFilter(int context);
    bool saveFilterType(int context) const;

    void onFilterFlag(uint64_t flags) { flags_ |= flags; }
    void offFilterFlag(uint64_t flags) { flags_ &= ~flags; }
    void offFilterAllFlag() { flags_ = 0; }
    /// Only of those that the list offers.
    uint64_t activeFlags() const { return flags_ & offered_; }
    bool isFilter(uint64_t flags) const { return activeFlags() & flags; }
    bool isActiveFilter() const { return activeFlags(); }

    /// Of one kind (element, rarity, part, …) any will do; the kinds must all be met. But who looks for
    /// favourites or frogs alone finds them in every part and group.
    bool isFilterCard(const UserCardInfo& unit);
    void executeFilter(std::span<UserCardInfo> units);

    using Ids = std::set<int64_t>;
    // For the lists that fill a team's slots: what a supporter may cost, and who is chosen already.
    void setRemainingCost(int32_t cost) { remainingCost_ = cost; }
    void setCollected(Ids userCardIds) { collected_ = std::move(userCardIds); }
    /// For the list in which break skills are learnt: who can grow.
    void setGrowing(Ids userCardIds) { growing_ = std::move(userCardIds); }

private:
    uint64_t traitsOf(const UserCardInfo& unit);
    uint64_t groupsOf(int32_t characterId);

    uint64_t flags_ = 0;
    uint64_t offered_ = 0; ///< by the list
    int32_t remainingCost_ = 0;
    Ids collected_, growing_;
    std::map<int32_t, uint64_t> groups_; ///< by character, as far as the open list has asked for them
};
