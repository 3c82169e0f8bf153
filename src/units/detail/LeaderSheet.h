#pragma once

#include "engine/scene/node.h"
#include "game/core/records/UserCardInfo.h"

#include <span>
#include <string>
#include <vector>

/// All about the unit that leads another player's team: the player, its numbers, and all its skills. The
/// popups that show it put it on their `PopupFrame`:
///
///     const LeaderSheet::Extent extent = sheet.extent();
///     addChild(PopupFrame::create({.top = extent.top, .height = extent.middleHeight()}));
///     sheet.showOn(this);
struct LeaderSheet {
    std::string nickname;
    int32_t level = 0; ///< of the player
    const char* friendIcon = "";
    const UserCardInfo& unit;
    /// Its own ability and then the attached ones. More than five aren't shown.
    std::span<const int32_t> abilities;
    const std::vector<bool>& specialSlots; ///< which slots are special
    std::string noLeaderSkill{};           ///< why its leader skill doesn't work; empty when it does

    // How the popups differ
    float raised = 0;
    float rowHeight = 24;
    float iconScale = 0.7f;
    float abilityLetters = 11;

    /// Where the ends of the frame lie: more abilities need more room.
    struct Extent {
        float foot, top;
        float middleHeight() const { return top - foot - 33; }
    };
    Extent extent() const;

    void showOn(engine::Node* popup) const;

    /// Whether that row of abilities, from 0, stands for a special slot.
    bool isSpecialRow(size_t row) const;

private:
    std::span<const int32_t> shownAbilities() const;
    // Each part hangs from `top`.
    void showPlayer(engine::Node* popup, float top) const;
    void showUnit(engine::Node* popup, float top) const;
    void showLeaderSkill(engine::Node* popup, float top) const;
    void showBreakSkills(engine::Node* popup, float top) const;
    void showAbilities(engine::Node* popup, float top) const;
};
