#include "shop/purchase/GXPaymentDispatcher.h"

#include "framework/core/java/ShellCall.h"

#include <functional>
#include <ranges>

namespace gorvanBase::payment {

namespace {

constexpr const char* kNoStoreText = "can not connect JNI.";
/// The game makes one request at a time and tells them apart by their kind.
constexpr int64_t kRequest = 0;
constexpr int32_t kQuantity = 1;

jobject connectBridge()
{
    ShellCall call("GXPaymentBridge", "getBridge", "()Ljp/co/corvex/gorvan/lib/GXPaymentBridge;");
    jobject bridge = nullptr;
    return call.run(bridge) && bridge ? call.env()->NewGlobalRef(bridge) : nullptr;
}

/// The shell answers on any thread. Its answers are taken in their order, on the frame thread.
void answer(std::function<void(GXPaymentDispatcher&, GXPaymentObserver&)> take)
{
    postToFrameThread([take = std::move(take)] {
        GXPaymentDispatcher& dispatcher = *GXPaymentDispatcher::getInstance();
        if (GXPaymentObserver* observer = dispatcher.observer()) take(dispatcher, *observer);
    });
}

} // namespace

GXPaymentDispatcher::GXPaymentDispatcher() : bridge_(connectBridge()) {}

bool GXPaymentDispatcher::isAvailablePayment() const
{
    return askShell<bool>(bridge_, "isAvailablePayment", "()Z").value_or(false);
}

void GXPaymentDispatcher::requestPaymentDetails(const std::vector<std::string>& productIds)
{
    products_.clear();
    if (!observer_) return;
    observer_->didStartLoadingProductList();
    if (!callShell(bridge_, "requestPaymentDetails", "([Ljava/lang/String;)V", productIds))
        observer_->didFailLoadingProductList(kNoStore, kNoStoreText);
}

void GXPaymentDispatcher::requestPayment(const std::string& productId)
{
    if (!observer_) return;
    observer_->didStartPurchaseProduct();
    if (!callShell(bridge_, "requestPayment", "(JLjava/lang/String;I)V", kRequest, productId, kQuantity))
        observer_->didFailPurchaseProduct(productId, kNoStore, kNoStoreText);
}

void GXPaymentDispatcher::requestPurchases()
{
    if (!observer_) return;
    purchases_.clear();
    observer_->didStartLoadingPurchaseList();
    if (!callShell(bridge_, "requestPurchases", "()V"))
        observer_->didFailLoadingPurchaseList(kNoStore, kNoStoreText);
}

void GXPaymentDispatcher::consumePurchase(const GXPaymentPurchase& purchase)
{
    if (!observer_) return;
    observer_->didStartConsumePurchase();
    if (purchase.token.empty())
        observer_->didFailConsumePurchase(kNoToken, "can not read purchase token.");
    else if (!callShell(bridge_, "consumePurchase", "(JLjava/lang/String;)V", kRequest, purchase.token))
        observer_->didFailConsumePurchase(kNoStore, kNoStoreText);
}

void GXPaymentDispatcher::didFinishLoadingProductList()
{
    const auto products = std::views::values(products_);
    observer_->didFinishLoadingProductList({products.begin(), products.end()});
}

void GXPaymentDispatcher::didFinishLoadingPurchaseList()
{
    observer_->didFinishLoadingPurchaseList(purchases_);
}

} // namespace gorvanBase::payment

using gorvanBase::payment::answer;
using gorvanBase::payment::GXPaymentDispatcher;
using gorvanBase::payment::GXPaymentObserver;
using gorvanBase::payment::GXPaymentProduct;
using gorvanBase::payment::GXPaymentPurchase;

#define SHELL_CALLBACK(name)                                                                                 \
    extern "C" JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXPaymentBridge_nativeCallbackFuncFor##name

SHELL_CALLBACK(LoadProduct)
(JNIEnv* env, jclass, jstring id, jint valid, jstring currency, jfloat price, jstring priceText,
 jstring shownPrice, jstring title, jstring description)
{
    const GXPaymentProduct product{
        fromJava(env, id),       fromJava(env, title),     fromJava(env, description), price,
        fromJava(env, currency), fromJava(env, priceText), fromJava(env, shownPrice),  valid == 1};
    answer([product](GXPaymentDispatcher& dispatcher, auto&) { dispatcher.addProduct(product); });
}

SHELL_CALLBACK(DidFinishLoadingProductList)(JNIEnv*, jclass)
{
    answer([](GXPaymentDispatcher& dispatcher, auto&) { dispatcher.didFinishLoadingProductList(); });
}

SHELL_CALLBACK(DidFailLoadingProductList)(JNIEnv* env, jclass, jint code, jstring text)
{
    answer([code, message = fromJava(env, text)](auto&, GXPaymentObserver& observer) {
        observer.didFailLoadingProductList(code, message);
    });
}

SHELL_CALLBACK(DidFinishPurchaseProduct)
(JNIEnv* env, jclass, jlong, jstring id, jstring data, jstring sign)
{
    answer([product = fromJava(env, id), receipt = fromJava(env, data),
            signature = fromJava(env, sign)](auto&, GXPaymentObserver& observer) {
        observer.didFinishPurchaseProduct(product, receipt, signature);
    });
}

SHELL_CALLBACK(DidFailPurchaseProduct)(JNIEnv* env, jclass, jlong, jstring id, jint code, jstring text)
{
    answer([product = fromJava(env, id), code, message = fromJava(env, text)](auto&,
                                                                              GXPaymentObserver& observer) {
        observer.didFailPurchaseProduct(product, code, message);
    });
}

SHELL_CALLBACK(LoadPurchase)(JNIEnv* env, jclass, jstring id, jstring token, jstring sign)
{
    answer([purchase = GXPaymentPurchase{fromJava(env, id), fromJava(env, token), fromJava(env, sign)}](
               GXPaymentDispatcher& dispatcher, auto&) { dispatcher.addPurchase(purchase); });
}

SHELL_CALLBACK(DidFinishLoadingPurchaseList)(JNIEnv*, jclass)
{
    answer([](GXPaymentDispatcher& dispatcher, auto&) { dispatcher.didFinishLoadingPurchaseList(); });
}

SHELL_CALLBACK(DidFailLoadingPurchaseList)(JNIEnv* env, jclass, jint code, jstring text)
{
    answer([code, message = fromJava(env, text)](auto&, GXPaymentObserver& observer) {
        observer.didFailLoadingPurchaseList(code, message);
    });
}

SHELL_CALLBACK(DidFinishConsumePurchase)
(JNIEnv* env, jclass, jlong, jstring id, jstring data, jstring sign)
{
    answer([product = fromJava(env, id), receipt = fromJava(env, data),
            signature = fromJava(env, sign)](auto&, GXPaymentObserver& observer) {
        observer.didFinishConsumePurchase(product, receipt, signature);
    });
}

SHELL_CALLBACK(DidFailConsumePurchase)(JNIEnv* env, jclass, jlong, jint code, jstring text)
{
    answer([code, message = fromJava(env, text)](auto&, GXPaymentObserver& observer) {
        observer.didFailConsumePurchase(code, message);
    });
}
