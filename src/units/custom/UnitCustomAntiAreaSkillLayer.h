#pragma once

#include "units/custom/UnitCustomBaseLayer.h"

class ColorBlendSpriteKemo;

/// The tab on which break skills are put into the unit's two slots. A skill has the level of its slot.
class UnitCustomAntiAreaSkillLayer : public UnitCustomBaseLayer {
public:
    using UnitCustomBaseLayer::UnitCustomBaseLayer;
    void refresh(bool isNew) override;

    /// What's in the slot, or will be: the id of the skill's first level. 0 for an empty one.
    static int32_t skillIn(const UnitCustomDataModel& model, int slot);

protected:
    bool init() override;

private:
    using List = gorvanApp::ui::CXVirtualListView;
    static constexpr int kSlots = 2;

    void requestedShowItem(List* list, size_t index, engine::Node* node) override;
    void itemTouchSelected(List* list, gorvanApp::ui::CXVirtualListViewEventArgs* args) override;
    void showContents();
    void showSlots();
    void showSlot(int slot);
    void tapSlot(int slot);
    void refuse(size_t index, const char* text, const char* otherwise);

    int currentSlot_ = 0;
    std::vector<engine::Weak<ColorBlendSpriteKemo>> rowNodes_; // in the list
    engine::Weak<engine::Node> panel_;                         // child
};
