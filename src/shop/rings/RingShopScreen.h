#pragma once

#include "shop/exchange/ExchangeScreen.h"

#include <map>

/// The base of the two shops that take rings. Both have a head with the rings that the player holds and a
/// help button, and offer units on rows that tell how strong they can become.
class RingShopScreen : public ExchangeScreen {
public:
    void initScene() override;

protected:
    /// A text on a unit's row. Its place counts from the corner of the row that the anchor names.
    struct Writing {
        FontDefinition looks;
        engine::Point anchor;
        engine::Point place;
    };
    struct UnitRow {
        Writing title, attack, hitPoints, skill, explanation;
    };
    struct Rings {
        std::string offers{}; ///< where the server tells of them
        std::string ground{};
        std::string plate{}; ///< on which stands how many rings the player holds
        FontDefinition number{};
        float roomBehindNumber = 0;
        std::string helpButton{};
        UnitRow row{};
    };
    RingShopScreen(Shop shop, Rings rings, const ExchangeList::Layout& layout);

    static constexpr float kHeadFoot = 382;

    /// What only these shops say of an offer.
    struct RingExchageItemInfo {
        int32_t perMonth = 0; ///< how often the player may have it; 0 for any number of times
        std::string title;    ///< of a unit's row
        std::string picture;  ///< on which the row is written
        CardInfo unit;
    };
    const RingExchageItemInfo& itemOf(const ExchangeItemRecipe& recipe) const { return items_.at(recipe.id); }

    void httpExchageItems(JSON::Value answer);
    void mShowContent() override;
    /// They keep the server's order.
    void mSortRecipes() override {}
    Order createOrder(const ExchangeItemRecipe& recipe) const override;
    void returnBeforeSceneCallback() override;

    /// All but the price.
    engine::Ref<engine::Sprite> createUnitRow(const ExchangeItemRecipe& recipe);
    struct Price {
        std::string picture;
        FontDefinition caption;
        float captionFoot;
        engine::Point anchor;
        float scale = 1;
    };
    /// The picture has no grey twin: it's darkened when the player has too few rings.
    void addPrice(engine::Node* row, engine::Point place, const Price& price,
                  const ExchangeItemRecipe& recipe);
    bool isAffordable(const ExchangeItemRecipe& recipe) const { return held_ >= recipe.price(); }
    static std::string priceText(const ExchangeItemRecipe& recipe);

private:
    void showShop(JSON::Value answer);
    void readItem(JSON::Value json);
    void mShowHelp();

    const Rings rings_;
    std::map<int64_t, RingExchageItemInfo> items_; // by the ids of their recipes
    std::string headPicture_;
    int32_t helpId_ = 0;
    int32_t helpCategoryId_ = 0;
    engine::Weak<GXSceneBaseLayer> previous_; ///< which the player comes from
};
