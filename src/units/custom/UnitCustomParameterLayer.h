#pragma once

#include "units/custom/UnitCustomBaseLayer.h"

#include <array>

class UnitCustomParameterEditLayer;

/// The tab with the five numbers, and the way to take all their steps back.
class UnitCustomParameterLayer : public UnitCustomBaseLayer {
public:
    using UnitCustomBaseLayer::UnitCustomBaseLayer;
    void refresh(bool isNew) override;

protected:
    bool init() override;

private:
    /// In the order of the list.
    static constexpr std::array kTypes = {kCustomAttack, kCustomReach, kCustomHitPoint, kCustomRange,
                                          kCustomCharm};

    void requestedShowItem(gorvanApp::ui::CXVirtualListView* list, size_t index, engine::Node* node) override;
    void showContents();
    void showInit();

    std::array<engine::Weak<UnitCustomParameterEditLayer>, kTypes.size()> editors_; // in the list
    engine::Weak<engine::Node> initPanel_;                                          // child
};
