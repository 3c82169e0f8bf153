#pragma once

#include "engine/scene/node.h"
#include "framework/ui/CXVirtualListView.h"
#include "game/core/records/UserDeckInfo.h"

#include <array>

class UnitTableLayer;

/// How a `UnitTableLayer` looks: where its cells lie, what stands in them, and which marks are seen. These
/// modes are grids of coins; those with wide rows are in `UnitTableRowModes.h`.
///
///     list->setTableMode(UnitTableLimitBreakGridMode::create(true));
class UnitTableMode : public engine::Object {
public:
    struct Layout {
        size_t columns = 4;
        engine::Size cell{64, 64};
        engine::Size gaps{12, 34};
        gorvanBase::ui::Margins margins{.top = 96, .left = 13};
        float hanging = 34;  ///< so far do the marks reach below a cell
        float shorterBy = 0; ///< than the screen, at the top
    };
    virtual Layout layout() const { return {}; }

    /// A unit's cell without its marks: its coin, if the mode has nothing else. Null leaves the cell
    /// empty.
    virtual engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit);
    /// Brings the marks up to date; called for a new cell, and whenever they may have changed.
    virtual void showMarks(engine::Node& coin, const UserCardInfo& unit) const;
    /// With true a tap is told at once, without a popup, and the flash comes afterwards.
    virtual bool answersAtOnce() const { return false; }
    /// Whether a tap on the unit counts. The others are grey. Who is chosen can always be let go.
    virtual bool canChoose(const UserCardInfo& unit) const;

protected:
    /// It is selected in the list.
    virtual bool isChosen(const UserCardInfo& unit) const;
    /// The list that has this mode. Only for what the list itself calls.
    UnitTableLayer& table() const;
    /// The coin of all grids, with the value that the list is sorted by and these of `UnitSpriteCreater`'s
    /// flags.
    engine::Ref<engine::Node> createListUnitSprite(const UserCardInfo& unit, uint32_t flags) const;
    /// Break skills, and whether the unit costs too much.
    uint32_t usualFlags(const UserCardInfo& unit) const;
    /// To be called when the mode's own marks have changed.
    void marksChanged() const;

private:
    friend class UnitTableLayer;

    engine::Weak<engine::Node> table_;
};

/// Coins with all labels, and a tick on those that are selected.
class UnitTableNormalMode : public UnitTableMode {
public:
    static engine::Ref<UnitTableNormalMode> create() { return engine::make<UnitTableNormalMode>(); }

    void showMarks(engine::Node& coin, const UserCardInfo& unit) const override;
};

/// Picks the four members of a team in one go: each has its number over its coin.
class UnitTableDeckUnitBulkEditMode : public UnitTableMode {
public:
    /// The leader first; 0 where nobody stands.
    using Members = std::array<int64_t, UserDeckInfo::kMembers>;

    static engine::Ref<UnitTableDeckUnitBulkEditMode> create(const UserDeckInfo& team)
    {
        return engine::make<UnitTableDeckUnitBulkEditMode>(team);
    }
    explicit UnitTableDeckUnitBulkEditMode(const UserDeckInfo& team);

    /// A member leaves its place empty; another unit takes the first empty one, if there is one.
    void updateSelectedMark(const UserCardInfo& unit);
    const Members& members() const { return members_; }
    int32_t totalCost() const { return totalCost_; }
    /// -1 when all places are taken.
    int getDeckEmptyIndex() const { return placeOf(0); }
    bool isContainEditDeck(int64_t userCardId) const { return placeOf(userCardId) >= 0; }

    Layout layout() const override { return {.gaps = {12, 32}}; }
    void showMarks(engine::Node& coin, const UserCardInfo& unit) const override;

private:
    bool isChosen(const UserCardInfo& unit) const override { return isContainEditDeck(unit.userCardId); }
    int placeOf(int64_t userCardId) const;

    Members members_{};
    int32_t totalCost_ = 0;
};

/// The grids of the growth screens stand a little higher.
class UnitTableGrowthGridMode : public UnitTableMode {
public:
    Layout layout() const override { return {.margins = {.top = 93, .left = 13}}; }
};

/// Plain coins, for variable and assist slots.
class UnitTableVariableGridMode : public UnitTableGrowthGridMode {
public:
    static engine::Ref<UnitTableVariableGridMode> create()
    {
        return engine::make<UnitTableVariableGridMode>();
    }

    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;
};

class UnitTableLimitBreakGridMode : public UnitTableGrowthGridMode {
public:
    /// `showsMaxLevel`: levels read "12/40".
    static engine::Ref<UnitTableLimitBreakGridMode> create(bool showsMaxLevel = false)
    {
        return engine::make<UnitTableLimitBreakGridMode>(showsMaxLevel);
    }
    explicit UnitTableLimitBreakGridMode(bool showsMaxLevel) : showsMaxLevel_(showsMaxLevel) {}

    engine::Ref<engine::Node> createUnitSprite(const UserCardInfo& unit) override;

private:
    bool showsMaxLevel_;
};

class UnitTableAntiAreaSkillGridMode : public UnitTableGrowthGridMode {
public:
    static engine::Ref<UnitTableAntiAreaSkillGridMode> create()
    {
        return engine::make<UnitTableAntiAreaSkillGridMode>();
    }
};
