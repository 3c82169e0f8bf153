#pragma once

#include "engine/scene/layer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "quest/party/SoulBet.h"

#include <functional>

/// Before a soul poker the player bets soul chips of the team. Each is worth a chip for every enemy that is
/// beaten, so the bet is also the magnification that the popup tells.
class SoulPokerSoulBetPopup : public engine::Layer {
public:
    using Start = std::function<void(const SoulBet::Bets&)>;
    struct Taps {
        Start start;
        engine::Callback recover; ///< called when the popup has closed
    };
    /// It stays open after a start, in case the team may not go.
    static void showInLayer(engine::Node* screen, const UserDeckInfo& team, const Taps& taps);

    SoulPokerSoulBetPopup(const UserDeckInfo& team, const Start& start, const engine::Callback& recover);

private:
    void addTeam();
    void addButtons(const Start& start, const engine::Callback& recover);
    void updateSelectSoulCount(int bet);

    UserDeckInfo team_;
    int bet_ = 0;
    // Children, or below them
    engine::Node* panel_ = nullptr;
    engine::Node* rest_ = nullptr; ///< what the members would keep
    engine::Node* magnification_ = nullptr;
    MenuItemSpriteButton* start_ = nullptr;
};
