#pragma once

#include "units/list/UnitTableMode.h"
#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"

#include <functional>
#include <vector>

// The modes in which a `UnitTableLayer` has one wide row for each unit.

/// The rows of the growth screens. Their labels are small, and stand at the row's coin.
class UnitTableGrowthRowMode : public UnitTableMode {
public:
    void showMarks(engine::Node& row, const UserCardInfo& unit) const override;
};

/// Each row tells what the unit's next limit break opens.
class UnitTableLimitBreakAbilityListMode : public UnitTableGrowthRowMode {
public:
    static engine::Ref<UnitTableLimitBreakAbilityListMode> create()
    {
        return engine::make<UnitTableLimitBreakAbilityListMode>();
    }

    Layout layout() const override;
    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;
};

/// Each row tells of the unit's break skills.
class UnitTableAntiAreaSkillListMode : public UnitTableGrowthRowMode {
public:
    static engine::Ref<UnitTableAntiAreaSkillListMode> create()
    {
        return engine::make<UnitTableAntiAreaSkillListMode>();
    }
    /// To be said before the list has units. Those that aren't named can't grow.
    void setGrowth(std::vector<AntiAreaSkillGrowth> growth) { growth_ = std::move(growth); }

    Layout layout() const override;
    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;

private:
    std::vector<AntiAreaSkillGrowth> growth_;
};

/// The rows from which a team's member is equipped. A tap goes to the list's tap callback at once; the rows
/// of chosen units are lit.
class UnitTableEquipmentMode : public UnitTableMode {
public:
    /// Says which units are of a kind that a character battle has put into the team: their rows are dull. To
    /// be said before the list has units.
    std::function<bool(const UserCardInfo&)> isCharacterBattleDeckUnit;

    /// Those whose rows are lit, in the order of the list.
    std::vector<int64_t> getActiveAbilityUserCardIds() const;

    void showMarks(engine::Node& row, const UserCardInfo& unit) const override;
    bool answersAtOnce() const override { return true; }
    /// Not while a team holds it that is locked in the tower.
    bool canChoose(const UserCardInfo& unit) const override;

protected:
    bool isDull(const UserCardInfo& unit) const;

private:
    static bool isLockedInTower(const UserCardInfo& unit);
};

/// Link skills.
class UnitTableLinkUnitSelectMode : public UnitTableEquipmentMode {
public:
    static engine::Ref<UnitTableLinkUnitSelectMode> create()
    {
        return engine::make<UnitTableLinkUnitSelectMode>();
    }

    Layout layout() const override;
    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;
};

/// Abilities, which have a cost. Units whose ability isn't open yet can't be chosen.
class UnitTableAbilityMode : public UnitTableEquipmentMode {
public:
    /// What is left to spend: higher costs are red, but on rows that are chosen.
    void setGrayOutMoreAbilityCost(int32_t remainingCost);

    void showMarks(engine::Node& row, const UserCardInfo& unit) const override;
    bool canChoose(const UserCardInfo& unit) const override;

protected:
    static bool isAbilityClosed(const UserCardInfo& unit);

private:
    int32_t remainingCost_ = 0;
};

/// The ability that a slot imitates: the list's selected unit.
class UnitTableAbilityImitateMode : public UnitTableAbilityMode {
public:
    static engine::Ref<UnitTableAbilityImitateMode> create()
    {
        return engine::make<UnitTableAbilityImitateMode>();
    }

    Layout layout() const override;
    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;
    bool canChoose(const UserCardInfo& unit) const override;
};

/// The supporters in a member's slots: each row says which slot its unit is in.
class UnitTableAbilityCollectSelectMode : public UnitTableAbilityMode {
public:
    static engine::Ref<UnitTableAbilityCollectSelectMode> create()
    {
        return engine::make<UnitTableAbilityCollectSelectMode>();
    }
    /// Who is in the slots now, from the first on; an id below 1 is nobody. This mode doesn't look at the
    /// list's selected marks.
    void setSlots(std::vector<int64_t> userCardIds, bool lastIsAssistSlot);

    Layout layout() const override;
    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;
    void showMarks(engine::Node& row, const UserCardInfo& unit) const override;

private:
    bool isChosen(const UserCardInfo& unit) const override { return slotOf(unit) > 0; }
    /// From 1; 0 for none.
    int slotOf(const UserCardInfo& unit) const;
    std::string slotText(int slot) const;

    std::vector<int64_t> slots_;
    bool lastIsAssistSlot_ = false;
};
