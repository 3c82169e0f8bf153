#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "engine/ui/menu.h"
#include "game/core/records/UserDeckData.h"

/// The bar over the pages of teams: which one is seen, what it's called, and what it costs. Each text takes
/// the place of the one before.
class UnitDeckButtonsLayer : public engine::Layer {
public:
    explicit UnitDeckButtonsLayer(UserDeckData::Kind kind);

    /// The button that changes the name, and the arrow that pulls down the list of all teams. A tap on the
    /// name does what the arrow does.
    void showTitleMenu(const engine::Callback& editName, const engine::Callback& toggleSelector);
    /// Does what a tap on the arrow does.
    void resetToggleMenu();
    /// Only turns the arrow back.
    void unselectedToogleMenu();

    void showDeckName(const std::string& text);
    /// The team of a character battle is known by its rank.
    void showCharacterBattleDeckName(const std::string& rank);
    void showTeamName(const std::string& text);
    void showCost(const std::string& text);

private:
    enum Tag { kCostTag = 1, kDeckNameTag = 2, kTeamNameTag = 3, kEditTag = 4, kToggleTag = 5 };

    UserDeckData::Kind kind_;
    engine::ToggleItem* toggle_ = nullptr; // child
};
