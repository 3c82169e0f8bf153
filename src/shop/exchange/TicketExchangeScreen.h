#pragma once

#include "shop/exchange/ExchangeScreen.h"

/// The base of the places that take tickets from the gacha, which tells how many the player holds.
class TicketExchangeScreen : public ExchangeScreen {
protected:
    /// `priceAt`: where the middle of a row's price button stands, from the left.
    TicketExchangeScreen(Shop shop, float priceAt, const ExchangeList::Layout& layout = {});

    engine::Ref<engine::Node> createRow(const ExchangeItemRecipe& recipe) override;
    virtual bool canExchange(const ExchangeItemRecipe& recipe) const { return held_ >= recipe.price(); }

private:
    const float priceAt_;
};
