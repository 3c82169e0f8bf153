#pragma once

#include "game/core/Singleton.h"

#include <jni.h>

#include <map>
#include <string>
#include <vector>

namespace gorvanBase::payment {

/// Something that the store sells, in the store's words.
struct GXPaymentProduct {
    std::string productIdentifier;
    std::string localizedTitle;
    std::string localizedDescription;
    float price = 0;
    std::string currencyCode; ///< "JPY"
    std::string priceString;
    std::string displayPrice;
    bool isValid = false; ///< false for one that the store doesn't know
};

/// Something that the player has paid for. The store keeps it until it's consumed. Most stores sell no second
/// one before that, and some list it already while the money is still to come.
struct GXPaymentPurchase {
    std::string productIdentifier;
    std::string token; ///< by which the store knows the purchase
    std::string signature;
};

/// Hears what the store has to say, on the frame thread. Some of it comes while the question is being asked.
class GXPaymentObserver {
public:
    virtual ~GXPaymentObserver() = default;

    virtual void didStartLoadingProductList() {}
    virtual void didFinishLoadingProductList(const std::vector<GXPaymentProduct>& products) {}
    virtual void didFailLoadingProductList(int code, const std::string& message) {}

    virtual void didStartPurchaseProduct() {}
    virtual void didFinishPurchaseProduct(const std::string& productId, const std::string& receipt,
                                          const std::string& signature)
    {
    }
    virtual void didFailPurchaseProduct(const std::string& productId, int code, const std::string& message) {}
    /// Somebody else has to agree first. No store that the game is sold in says so yet.
    virtual void didDeferredPurchaseProduct(const std::string& productId) {}

    virtual void didStartLoadingPurchaseList() {}
    virtual void didFinishLoadingPurchaseList(const std::vector<GXPaymentPurchase>& purchases) {}
    virtual void didFailLoadingPurchaseList(int code, const std::string& message) {}

    virtual void didStartConsumePurchase() {}
    virtual void didFinishConsumePurchase(const std::string& productId, const std::string& receipt,
                                          const std::string& signature)
    {
    }
    virtual void didFailConsumePurchase(int code, const std::string& message) {}
};

/// The way to the store, through the shell. The observer hears of each question before the store does. The
/// answer is one call of it; without a store that is a failure, at once, and a broken one may never answer.
class GXPaymentDispatcher : public Singleton<GXPaymentDispatcher> {
public:
    /// The player closed the store's page.
    static constexpr int kCancelled = -1005;
    static constexpr int kNoStore = -1;
    static constexpr int kNoToken = -2;

    GXPaymentDispatcher();

    /// The observer isn't kept alive; there is one at a time.
    void setPaymentObserver(GXPaymentObserver* observer) { observer_ = observer; }
    GXPaymentObserver* observer() const { return observer_; }

    bool isAvailablePayment() const;
    void requestPaymentDetails(const std::vector<std::string>& productIds);
    /// Lets the player pay for one of them.
    void requestPayment(const std::string& productId);
    /// Asks for all that is paid for and not consumed.
    void requestPurchases();
    void consumePurchase(const GXPaymentPurchase& purchase);

    // For the shell's answers: a list comes piece by piece.
    void addProduct(const GXPaymentProduct& product) { products_[product.productIdentifier] = product; }
    void addPurchase(const GXPaymentPurchase& purchase) { purchases_.push_back(purchase); }
    void didFinishLoadingProductList();
    void didFinishLoadingPurchaseList();

private:
    jobject bridge_; ///< the shell's half, a global reference; null without a store
    GXPaymentObserver* observer_ = nullptr;
    std::map<std::string, GXPaymentProduct> products_;
    std::vector<GXPaymentPurchase> purchases_;
};

} // namespace gorvanBase::payment
