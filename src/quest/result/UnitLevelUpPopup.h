#pragma once

#include "engine/scene/node.h"
#include "quest/result/GrowthUnits.h"

/// A unit has reached a new level: its numbers before and after, a line of its own, and what it's close to.
class UnitLevelUpPopup : public engine::Node {
public:
    /// Darkens the screen, and slides in.
    explicit UnitLevelUpPopup(const GrowthUnits::Unit& unit);
    /// Fades, and removes itself.
    void close();

private:
    void showNumbers(const GrowthUnits::Unit& unit);
    /// False when there is nothing to tell.
    bool showNextRelease(const GrowthUnits::Unit& unit);
    void showNextOpenSlot(int missingLevels);
    void showNextSupportSkill(const GrowthUnits::Unit& unit, int missingLevels);
    void write(const std::string& text, float size, engine::Point place, float room = 320);

    // Children
    engine::Node* shade_;
    engine::Node* card_;
};
