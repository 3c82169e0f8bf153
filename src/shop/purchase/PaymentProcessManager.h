#pragma once

#include "engine/base/object.h"
#include "shop/purchase/PaymentBGProcess.h"

#include <deque>
#include <functional>
#include <set>

namespace pym::payment {

/// Looks after all purchases, beyond the life of a screen. It hears the store and passes on what it says to
/// the purchase that the player is making, or else to the one that is being finished in the background.
///
/// What earlier runs have left is finished first, one purchase after another: those in the
/// `TransactionTable`, and those that only the store knows of. A purchase that can't be finished now keeps
/// its record and is tried again after a minute, or sooner: at the next start, the next return to the game or
/// the end of the next purchase. One that the server refuses waits for a start or a return.
class PaymentProcessManager : public engine::Object, private gorvanBase::payment::GXPaymentObserver {
public:
    /// The one of this process of the game.
    static PaymentProcessManager* getInstance();
    PaymentProcessManager();
    ~PaymentProcessManager() override;

    /// The player's purchase, which is kept until it's detached. False while there is another one.
    bool attachPaymentProcess(PaymentProcess* process);
    void detachPaymentProcess(PaymentProcess* process);

    /// Calls back once, with whether the store has told about the products.
    using ProductDetailFetcher = std::function<void(bool loaded)>;
    void requestPaymentDetails(const std::vector<std::string>& productIds, ProductDetailFetcher fetcher);

    /// Takes up the purchases that were written down.
    void restorePaymentProcess();
    /// The player is logged in: from now on purchases are finished in the background.
    void startBGProcess();
    /// The player is back in the game, perhaps from the store.
    void resumeBGProcess();

private:
    /// Who speaks with the store: its answers don't say whom they are for.
    enum class Turn {
        Nobody,
        Check,     ///< of what the store's list holds
        Leftovers, ///< what earlier runs have left, one purchase after another
        Player,
    };

    void didStartLoadingProductList() override;
    void
    didFinishLoadingProductList(const std::vector<gorvanBase::payment::GXPaymentProduct>& products) override;
    void didFailLoadingProductList(int code, const std::string& message) override;
    void didStartPurchaseProduct() override;
    void didFinishPurchaseProduct(const std::string& productId, const std::string& receipt,
                                  const std::string& signature) override;
    void didFailPurchaseProduct(const std::string& productId, int code, const std::string& message) override;
    void didDeferredPurchaseProduct(const std::string& productId) override;
    void didStartLoadingPurchaseList() override;
    void didFinishLoadingPurchaseList(
        const std::vector<gorvanBase::payment::GXPaymentPurchase>& purchases) override;
    void didFailLoadingPurchaseList(int code, const std::string& message) override;
    void didStartConsumePurchase() override;
    void didFinishConsumePurchase(const std::string& productId, const std::string& receipt,
                                  const std::string& signature) override;
    void didFailConsumePurchase(int code, const std::string& message) override;

    // The store has been silent for too long.
    void missProductList();
    void missPurchaseList();
    void missConsumption();
    void stopWaitingForStore();

    /// Whoever has the turn begins at once.
    void pass(Turn turn);
    /// The purchase that has the turn; null: the check, or nobody.
    PaymentProcess* running() const;

    void tryAgain();
    void takeUpAll();
    void endCheck();
    void takeUp(const gorvanBase::payment::GXPaymentPurchase& purchase);
    void postNextProcess();
    void processedBGProcess();

    Turn turn_ = Turn::Nobody;
    std::deque<std::unique_ptr<PaymentBGProcess>> queue_;
    PaymentProcess* attached_ = nullptr;
    ProductDetailFetcher fetcher_;
    std::set<int64_t> refused_; ///< records that the server won't have as long as the player plays on
    bool started_ = false;
    bool leftBehind_ = false; ///< a purchase couldn't be finished or looked for: not again at once
};

} // namespace pym::payment
