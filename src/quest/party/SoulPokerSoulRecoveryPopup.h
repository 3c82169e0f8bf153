#pragma once

#include "engine/scene/layer.h"
#include "game/core/net/RequestFront.h"
#include "game/core/records/UserDeckInfo.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <functional>

/// Before a soul poker the player buys soul chips back with gold. All members that lack some are picked until
/// the player lets one go.
class SoulPokerSoulRecoveryPopup : public engine::Layer {
public:
    /// Asks the player, and the server.
    using Recover = std::function<void(SoulPokerSoulRecoveryPopup&)>;

    /// `closed` is called when the popup has gone.
    static void showInLayer(engine::Node* screen, const UserDeckInfo& team, const Recover& recover,
                            const engine::Callback& closed);

    SoulPokerSoulRecoveryPopup(const UserDeckInfo& team, const Recover& recover);

    /// The price for all who are picked, and the request for them.
    int total() const;
    RequestFront::Body mSoulChipRecoveryJsonData() const;
    /// The team has recovered.
    void updateSoulChipInformation(const UserDeckInfo& team);
    void close();

private:
    struct Unit {
        int64_t id = 0;
        int price = 0;
        bool isPicked = false;
        engine::Node* mark = nullptr; ///< on its coin, seen while it's picked; null without its picture
    };

    void addUnit(const UserCardInfo& card, float x, engine::Node* menu);
    void mCallbackUnitButton(size_t index);
    void updateMenuButtons();

    std::vector<Unit> units_;
    // Children, or below them
    engine::Node* panel_ = nullptr;
    engine::Node* team_ = nullptr;
    KemoLabelTTF* price_ = nullptr;
    engine::Node* shortage_ = nullptr;
    MenuItemSpriteButton* recover_ = nullptr;
};
