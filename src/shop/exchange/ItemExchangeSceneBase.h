#pragma once

#include "shop/exchange/ExchangeScreen.h"

/// The base of the places that take one kind of item from the quests: a large picture with what the player
/// holds, a help button, tabs, and the offers.
class ItemExchangeSceneBase : public ExchangeScreen {
public:
    void initScene() override;

protected:
    struct Place {
        int32_t number = 0; ///< among the server's exchange places
        std::string picture{};
        std::string price{}; ///< on a button: "スタンプ%d個で交換"
        ExchangeList::PriceButton button{};
        std::string helpButton{};
        engine::Point helpPlace{}; ///< upper left corner of its button
        std::string help{};
    };
    ItemExchangeSceneBase(Shop shop, Place place);

    /// Of what the player holds: whether the place takes it.
    virtual bool takes(JSON::Value item) const = 0;
    virtual void mShowTab() = 0;

    /// Asks what the player holds, then for the offers.
    void requestOffers();
    void mShowContent() override;
    engine::Ref<engine::Node> createRow(const ExchangeItemRecipe& recipe) override;

    Place place_;

private:
    void readHeld(JSON::Value items);
    void showRecipes(JSON::Value recipes);
    void addPrice(engine::Node* row, const ExchangeItemRecipe& recipe);
    void mHelpMenuCallback();
};
