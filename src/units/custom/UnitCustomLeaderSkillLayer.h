#pragma once

#include "units/custom/UnitCustomBaseLayer.h"

class ColorBlendSpriteKemo;

/// The tab on which a link skill takes the place of the unit's leader skill.
class UnitCustomLeaderSkillLayer : public UnitCustomBaseLayer {
public:
    using UnitCustomBaseLayer::UnitCustomBaseLayer;
    void refresh(bool isNew) override;

protected:
    bool init() override;

private:
    using List = gorvanApp::ui::CXVirtualListView;

    void requestedShowItem(List* list, size_t index, engine::Node* node) override;
    void itemTouchSelected(List* list, gorvanApp::ui::CXVirtualListViewEventArgs* args) override;
    void showContents();
    void showCost();
    void refuse(size_t index, const char* text, const char* otherwise);

    std::vector<UnitCustomLeaderSkill> rows_;                  ///< the leader skills, then the link skills
    std::vector<engine::Weak<ColorBlendSpriteKemo>> rowNodes_; // in the list
    engine::Weak<engine::Node> panel_;                         // child: what stands over the list
    engine::Weak<engine::Node> cost_;                          // below the panel
};
