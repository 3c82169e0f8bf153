#pragma once

#include "units/list/UnitTableLayer.h"
#include "units/teamedit/DeckEditList.h"

/// All units, for a place in the team. A tap sends one of them in at once; or the player puts all four
/// members together and then decides. The button at the title changes between the two, and the choice is
/// kept.
class DeckMemberList : public DeckEditList {
public:
    explicit DeckMemberList(UnitDeckEditScene& screen) : DeckEditList(screen) {}

    void show() override;
    bool mayLeave() override;
    void leave() override;

private:
    enum EditType { kOneByOne = 0, kBulk = 1 }; // stored on the device

    bool needsModeChangeButton() const;
    bool isBulk() const { return bulk_; }

    // The list
    void createUnitTableForDeckUnit();
    void listUnits();
    void addUnsetButtonIfCanUnset();
    void grayOutSupportUnits();
    void grayOutThoseWhoCannotJoin();
    std::vector<int64_t> membersInOrder() const;
    void sortTypeChangedCallback();

    // The bars
    void showBars();
    void showCost(int32_t cost);
    void showModeChangeButton();
    void didTapModeChangeButton();
    void createBottomView();

    // One unit at a time
    void changeDeckCard(const UserCardInfo& unit);
    void leaveUnitButton();

    // All at once
    void unitTapBulkEditCallback(const UserCardInfo& unit);
    std::string bulkEditWarning() const;
    bool hasEditInBulkEdit() const;
    void tapBottomOk();
    void requestBulkEdit();

    UnitTableLayer* list_ = nullptr; // child
    engine::Ref<UnitTableDeckUnitBulkEditMode> bulk_;
    bool isSorted_ = false;
};
