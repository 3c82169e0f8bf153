#pragma once

#include "units/teamedit/AbilityBar.h"
#include "units/teamedit/AbilitySlotChoice.h"

/// Shows how a member's ability slots are being filled: the slots over the list of units, and below it what
/// comes of them, with the button that decides. A tap on a slot makes it the current one.
class UnitSupportCollectSelectorLayer : public AbilityBar {
public:
    UnitSupportCollectSelectorLayer(const AbilitySlotChoice& choice, const engine::Callback& decided);

    AbilitySlotChoice& choice() { return choice_; }
    const AbilitySlotChoice& choice() const { return choice_; }
    /// Brings the panel up to date with the choice.
    void refresh();

    /// The player has tapped an open slot; it is the current one.
    void setUpdateCallback(const engine::Callback& updated) { updated_ = updated; }

private:
    enum Tag { kSlotsTag = 1, kParamTag = 2 };

    void showAbilitySlots();
    void showParam();
    engine::Ref<engine::Sprite> createAbilitySlot(int slot) const;
    void createAbilitySlotLvAndLogo(int slot);
    void pushedAbilitySlotButtonCallback(int slot);

    AbilitySlotChoice choice_;
    engine::Callback updated_;
    engine::Sprite* strip_;          // child
    engine::Node* marker_ = nullptr; // child of the strip; over the current slot
};
