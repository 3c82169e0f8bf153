#pragma once

#include "engine/base/callback.h"
#include "engine/render/group_layer.h"
#include "engine/sprite/sprite.h"
#include "game/core/records/PlayerConfigs.h"

#include <vector>

/// The dial beside the option button of unit lists, with up to ten filters that the player has put together.
/// A finger turns it; the filter that comes to rest at the mark is the list's. A tap on the mark switches it
/// off and on.
///
/// It lives in a `BottomNavibarLayer`, which opens it.
class CustomFilterLayer : public engine::GroupLayer {
public:
    static constexpr int kSlots = 10;
    static constexpr float kSlotAngle = 360.0f / kSlots;

    /// `chosen` gets the filter's icon and the filter: void chosen(Node* icon, CustomFilterConfigData*
    /// filter). One without conditions shows all units.
    static engine::Ref<CustomFilterLayer> create(int sceneTag, const engine::Callback& chosen);
    CustomFilterLayer(int sceneTag, const engine::Callback& chosen) : sceneTag_(sceneTag), chosen_(chosen) {}

    /// What stands for a filter, here and where it is made.
    static engine::Ref<engine::Sprite> makeIcon(const CustomFilterConfigData& filter);

    /// Where its wheel takes touches, on the screen, but for the option button that lies in it.
    void setTouchArea(const engine::Rect& wide, const engine::Rect& button);
    /// Not while the list moves.
    void setTouchAccepted(bool accepted) { touchAccepted_ = accepted; }
    /// The finger is meant for the wheel, also while that takes none.
    bool covers(engine::Point finger) const;

    /// Lets it apply the filter in that slot from now on. The last slot is that of the newest filter.
    void switchOn(int slot);
    int lastSlot() const { return std::max(0, static_cast<int>(filters_.size()) - 1); }
    /// A light over the dial.
    void shine();

    /// Brings a slot to the mark.
    void showSlot(int slot) { setBaseFrameRotation(-kSlotAngle * static_cast<float>(slot)); }
    void setBaseFrameRotation(float degrees);
    int slotAtMark() const;
    /// Tells the list of the filter at the mark, without the player's doing.
    void applyCustomFilter() { choose(Choice::Restored); }

    std::string_view purposeAt(engine::Point finger) const override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    enum Tag { kFrameTag = 0, kCoverTag = 1, kGlowTag = 2, kFirstIconTag = 100 };
    /// How the filter at the mark got there.
    enum class Choice { Restored, Turned, Tapped };

    void createCommonLayout();
    void createElementsLayout();
    void showStoredChoice();

    bool takes(engine::Point finger) const;
    void follow(const engine::Touch& touch);
    void snap();
    void choose(Choice choice);

    const int sceneTag_;
    const engine::Callback chosen_;
    std::vector<CustomFilterConfigData> filters_;
    engine::Node* frame_ = nullptr; // child
    engine::Rect wideArea_, buttonArea_;
    bool touchAccepted_ = false;
    bool isTap_ = false;       ///< the finger landed on the mark and hasn't left it
    float sinceLastClick_ = 0; // degrees
};
