#pragma once

#include "engine/base/callback.h"
#include "game/core/records/UserDeckInfo.h"
#include "game/ui/list/RowButtons.h"
#include "units/sprite/UnitSkillIconCreater.h"

#include <array>

class CommonPopupLayer;

/// The popup with a member's command skill, its own ability, and what is in its slots. Another player's unit
/// is only looked at:
///
///     UnitSkillAbilityPopupLayer::open(this, {.member = {.card = leader, .attachments = attached}});
///
/// In a team of their own the player may choose a slot to fill, or an imitation to change; the `Owner` then
/// hears of it, reads the choice in the static members, and closes the popup.
class UnitSkillAbilityPopupLayer : public engine::Layer, private SinkingRows {
public:
    /// The page of a team. It outlives the popup.
    class Owner {
    public:
        virtual ~Owner() = default;
        virtual bool getIsOwn() const = 0;
        /// The popup is about the member at this place, 1 to 4.
        virtual void setDeckPosition(int position) = 0;
        virtual void abilitySelectButtonCallBack() = 0;
        virtual void abilityImitateButtonCallBack() = 0;
    };

    struct Contents {
        /// The last of the attached units is that of the special or assist slot; their imitations go by slot.
        UserDeckInfo::Member member;
        Owner* owner = nullptr; ///< without one nothing can be chosen
        int deckPosition = 0;
    };

    // The last choice.
    static inline int sSelectedSlot = -1;        ///< 1 to 4
    static inline int sSelectedImitateSlot = -1; ///< 0 is the unit's own ability
    /// The units that were in the slots then; -1 for none.
    static inline std::array<int64_t, sMaxAbilitySlotAmount> sEquipedCardNo{-1, -1, -1, -1};

    /// Shows it in its frame; `closed` is called when that has gone. Of a unit without skills the player is
    /// only told so: then the result is null.
    static UnitSkillAbilityPopupLayer* open(engine::Node* screen, const Contents& contents,
                                            const engine::Callback& closed = {});
    static constexpr float getPopupLayerHeight() { return 355; }
    /// The frame that `open` has put around it.
    CommonPopupLayer* popup() const;

    /// Its position is its middle.
    static engine::Ref<UnitSkillAbilityPopupLayer> create(const Contents& contents);
    explicit UnitSkillAbilityPopupLayer(Contents contents) : contents_(std::move(contents)) {}

    /// For a team that is locked: nothing can be chosen, and the slots show it.
    void mShowLockIcon();

protected:
    bool init() override;

private:
    static constexpr int kSlotTag = 2000; ///< plus the slot: its row
    using Row = engine::Ref<engine::Sprite>;

    const UserCardInfo& unit() const { return contents_.member.card; }
    bool isOwn() const { return !contents_.owner || contents_.owner->getIsOwn(); }
    bool mayChoose() const { return contents_.owner && contents_.owner->getIsOwn() && !isLocked_; }
    const UserCardInfo* unitInSlot(int slot) const;

    void addUnit();
    void addCommandSkill();
    void addOwnAbility();
    void addSlots();
    void addSlot(int slot);
    Row createOpenSlot(int slot);
    Row createLockedSlot(int slot) const;
    Row createAbility(const UserCardInfo& giver, const ImitateUserCardInfo& imitation, int slot);
    void addSlotBadge(engine::Node* row, int slot, bool isLocked) const;

    void chooseSlot(int slot);
    void chooseImitation(int slot);
    /// 0 for a row that can't be chosen.
    int slotOf(const engine::Node* row) const;
    bool sinks(const engine::Node& row) const override { return slotOf(&row) != 0; }
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

    Contents contents_;
    bool isLocked_ = false;
    GXListView* slots_ = nullptr; // child
};
