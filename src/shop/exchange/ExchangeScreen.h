#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/dialog/KemoDialog.h"
#include "shop/exchange/ExchangeList.h"

#include <string>
#include <vector>

/// The base of the shops that take a currency of their own: stamps, points, tickets, rings. Such a shop says
/// in a table what it's called and what things cost, asks the server for its offers, and draws its head and
/// its rows:
///
///     StallScene() : ExchangeScreen({.title = "屋台", .question = "%d枚で\n「%s」と交換しますか？"}) {}
///
///     void initScene() override
///     {
///         buildFrame();
///         ask(Method::kGet, "/stall", &StallScene::showStall);
///     }
///     void showStall(JSON::Value answer)
///     {
///         held_ = JSON::getInteger32(answer, "held");
///         readRecipes(answer.getValue("recipes"));
///         showOffers();
///     }
///
/// The rest is done here. A tap on a price asks the player, and then the server, once. What the server has
/// confirmed is counted here: the shop isn't asked for its offers again.
///
/// A shop with other records than recipes puts what all shops know into recipes, and keeps the rest by their
/// ids. It's registered and opened like any other screen; `create` and `thisInstance` are those of the base.
class ExchangeScreen : public gorvanBase::GXScene<ExchangeScreen>,
                       public HttpJsonloaderDelegate<ExchangeScreen> {
protected:
    /// What one shop says. A "%d" is the price or what the player holds, a "%s" the name of the thing.
    struct Shop {
        std::string title{};    ///< of the question
        std::string question{}; ///< "スタンプ%d個で\n「%s」と交換しますか？"
        std::string heldLabel{};
        std::string heldInQuestion = "%d 個";
        std::string caution{}; ///< a warning in the question; may be empty
        std::string held = "%d";
        std::string advice{}; ///< the name of its line in "navigation_text_common.json"
        Refusal::Texts refusals{};
        // What follows the name of a thing that was exchanged.
        std::string unitSent = "がメッセージBOXに送られました。";
        std::string itemGot = "を入手しました";
    };

    // Why the server refuses an exchange.
    static constexpr int32_t kTooLittle = 19000, kNoneLeft = 19001, kIsOver = 19002, kIsGone = 19100;

    explicit ExchangeScreen(Shop shop, const ExchangeList::Layout& layout = {})
        : shop_(std::move(shop)), layout_(layout)
    {
        shop_.refusals.push_back({kNoneLeft, "既に上限数まで交換しています。"});
        shop_.refusals.push_back({kIsOver, "交換期限が過ぎています。"});
    }

    /// Bars, foot bar and ground.
    void buildFrame(const std::string& ground = "myp_bg.png");
    /// An answer that is a list of recipes.
    void readRecipes(JSON::Value answer);
    /// Once the offers are known: head and rows.
    void showOffers();
    /// The same list with what has changed.
    void mRefreshLayer();

    // --- What makes the shop

    /// All that stands above the list, also over rows that pass under it.
    virtual void mShowContent() = 0;
    virtual engine::Ref<engine::Node> createRow(const ExchangeItemRecipe& recipe) = 0;
    /// Whether the offer belongs to the tab that is shown.
    virtual bool IsShowContents(const ExchangeItemRecipe&) const { return true; }
    /// What can still be had comes first; else the server's order stays.
    virtual void mSortRecipes();
    virtual void returnBeforeSceneCallback() { popScene(); }

    // --- An exchange

    /// Asks the player. A row's price button calls it.
    void exchange(int64_t recipeId);
    virtual engine::Ref<KemoDialog> createQuestion(const ExchangeItemRecipe& recipe) const;
    struct Order {
        std::string path;
        Body body; ///< the request key is added
    };
    virtual Order createOrder(const ExchangeItemRecipe& recipe) const;
    /// Counts what it has cost, and what is left of the offer.
    virtual void mAfterExchange(ExchangeItemRecipe& recipe);
    virtual void mDrawToast(const ExchangeItemRecipe& recipe);
    /// The player is told why, and leaves the shop: what it shows is no longer true.
    void httpRefusedCallback(const Refusal& refusal) override;

    // --- Parts for head and rows

    ExchangeList* list() const { return list_; }
    /// What the player holds; it follows each exchange.
    KemoLabelTTF* addHeldLabel(engine::Node* parent, const FontDefinition& looks, engine::Point place,
                               engine::Point anchor);
    engine::Node* addHelpButton(const std::string& picture, engine::Point place, engine::Point anchor,
                                const engine::Callback& tapped);
    /// Opens the unit that is offered. On other things there is no such button, and an image of its own is
    /// only shown.
    void addDetailButton(engine::Node* row, engine::Point place, const ExchangeItemRecipe& recipe,
                         const engine::Ref<engine::Node>& image = nullptr);

    Shop shop_;
    ExchangeList::Layout layout_; ///< may change with the tab
    int32_t held_ = 0;            ///< of what the shop takes
    std::vector<ExchangeItemRecipe> recipes_;

private:
    ExchangeItemRecipe* find(int64_t recipeId);
    void callbackItemDialog();
    void didExchange(JSON::Value answer);
    void mShowUnitDetailLayer(JSON::Value answer);

    int64_t chosenId_ = 0;              // of the recipe that is being exchanged
    ExchangeList* list_ = nullptr;      // child, once the offers are known
    KemoLabelTTF* heldLabel_ = nullptr; // part of the head
};
