#pragma once

#include "game/ui/dialog/ModalLayer.h"

/// Tells the player of rings that a sale or a growth has brought.
///
///     RingGotMessageLayer::open(this, rings, "リングを獲得しました。",
///                               {.close = bind(this, &UnitSellScene::reopen),
///                                .exchange = bind(this, &UnitSellScene::goRingExchangeScene)});
///
/// It stays until it's closed, also while the shop covers the screen.
class RingGotMessageLayer : public ModalLayer {
public:
    struct Buttons {
        engine::Callback close;
        engine::Callback exchange; ///< to the shop that takes rings
    };

    /// Without rings there's nothing to tell, and it closes at once.
    static void open(engine::Node* screen, int32_t rings, const std::string& message, const Buttons& buttons);

    explicit RingGotMessageLayer(engine::Callback closed) : ModalLayer({}), closed_(std::move(closed)) {}

    bool backKey() override;

private:
    static constexpr int kMenuTag = 1;

    void show(int32_t rings, const std::string& message);
    void addButtons(const engine::Callback& exchange);
    void enableButtons();
    void close();

    const engine::Callback closed_;
};
