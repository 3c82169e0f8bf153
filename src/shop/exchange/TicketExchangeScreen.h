#pragma once

#include "shop/exchange/ExchangeScreen.h"

/// The base of the places that take tickets from the gacha, which tells how many the player holds.
class TicketExchangeScreen : public ExchangeScreen {
protected:
    TicketExchangeScreen(Shop shop, const ExchangeList::Layout& layout);

    engine::Ref<engine::Node> createRow(const ExchangeItemRecipe& recipe) override;
    virtual bool canExchange(const ExchangeItemRecipe& recipe) const { return held_ >= recipe.price(); }
};
