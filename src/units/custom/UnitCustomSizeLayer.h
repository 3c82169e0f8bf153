#pragma once

#include "units/custom/UnitCustomBaseLayer.h"

#include <array>

class UnitCustomMedalEditLayer;

/// The tab with the unit's weight and size.
class UnitCustomSizeLayer : public UnitCustomBaseLayer {
public:
    using UnitCustomBaseLayer::UnitCustomBaseLayer;
    void refresh(bool isNew) override;

protected:
    bool init() override;

private:
    static constexpr std::array kTypes = {kCustomWeight, kCustomSize};

    void requestedShowItem(gorvanApp::ui::CXVirtualListView* list, size_t index, engine::Node* node) override;
    void showContents();

    std::array<engine::Weak<UnitCustomMedalEditLayer>, kTypes.size()> editors_; // in the list
};
