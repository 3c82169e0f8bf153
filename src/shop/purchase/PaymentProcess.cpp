#include "shop/purchase/PaymentProcess.h"

#include "framework/core/json/CXJsonValue.h"
#include "game/core/json/JSON.h"
#include "game/core/platform/Attribution.h"

#include <algorithm>

using gorvanApp::util::CXJsonValue;
using gorvanBase::payment::GXPaymentDispatcher;
using gorvanBase::payment::GXPaymentProduct;
using gorvanBase::payment::GXPaymentPurchase;
using XWPaymentServer::Verdict;

namespace pym::payment {

namespace {

/// The event "purchase" in the account of the service.
constexpr const char* kPurchaseEvent = "t5vemh";

GXPaymentDispatcher& store()
{
    return *GXPaymentDispatcher::getInstance();
}

/// What the server can ask the store about, as long as the store hasn't given its receipt.
std::string provisionalReceipt(const GXPaymentPurchase& purchase)
{
    const CXJsonValue::Object receipt{{"productId", purchase.productIdentifier},
                                      {"purchaseToken", purchase.token}};
    return CXJsonValue(receipt).serialize().value_or("");
}

/// The player will pay at a shop's counter, and the store gives another receipt then.
bool isStillToBePaid(const std::string& receipt)
{
    const std::optional<JSON::Parser> json = JSON::parse(receipt);
    return json && JSON::getInteger32(json->getRoot(), "purchaseState") != 0;
}

/// Most receipts are JSON, in which a token's "/" may be written as "\/".
bool isReceiptOf(const GXPaymentPurchase& purchase, const std::string& receipt)
{
    const std::optional<JSON::Parser> json = JSON::parse(receipt);
    const std::string token = json ? JSON::getString(json->getRoot(), "purchaseToken") : "";
    return token.empty() ? receipt.find(purchase.token) != std::string::npos : token == purchase.token;
}

} // namespace

bool PaymentProcess::start(const std::string& productId, int32_t pointId)
{
    if (state_ != PaymentState::Idle) return false;
    record_.productId = productId;
    record_.pointId = pointId;
    if (productId.empty() || !store().isAvailablePayment()) {
        fail(FailCause::NotForSale);
        return false;
    }
    enter(PaymentState::Start);
    return true;
}

bool PaymentProcess::proceed()
{
    step();
    return state_ != PaymentState::Idle;
}

void PaymentProcess::step()
{
    using enum PaymentState;
    switch (state_) {
    case Start: return processStart();
    case TransactionStart: return processTransactionStart();
    case RequestPayment: enter(RequestPaymentWait); return store().requestPayment(record_.productId);
    case TransactionUpdateSuccess: return processTransactionUpdateSuccess();
    case TransactionUpdateCancel: return processTransactionUpdateCancel();
    case TransactionUpdateError: return processTransactionUpdateError();
    case TransactionUpdateDeferred: return processTransactionUpdateDeferred();
    case RequestPurchases: enter(PurchasesWait); return store().requestPurchases();
    case ConsumePurchase: return processConsumePurchase();
    case ValidateReceipt: return processValidateReceipt();
    case Success: return showResult(PaymentResult::Success);
    case Fail: return showResult(PaymentResult::Failed);
    case Cancel: return showResult(PaymentResult::Cancelled);
    case End: return enter(Idle);
    default: return; // it waits
    }
}

void PaymentProcess::fail(FailCause cause)
{
    failCause_ = cause;
    enter(PaymentState::Fail);
}

void PaymentProcess::reportError(FailCause cause, const PaymentErrorNote& error)
{
    failCause_ = cause;
    error_ = error;
    enter(PaymentState::TransactionUpdateError);
}

void PaymentProcess::setRecordState(RecordState state)
{
    record_.state = state;
    TransactionTable::setState(record_.id, state);
}

void PaymentProcess::showResult(PaymentResult result)
{
    enter(PaymentState::PopUpWait);
    ui_->requestShowPaymentResultPopUp(result, failCause_, isCredited_);
}

void PaymentProcess::replyShowPopUp()
{
    if (state_ == PaymentState::PopUpWait) enter(PaymentState::End);
}

// --- What is bought

void PaymentProcess::processStart()
{
    if (!mayRun_) return;
    enter(PaymentState::PaymentDetailsWait);
    store().requestPaymentDetails({record_.productId});
}

void PaymentProcess::didFinishLoadingProductList(const std::vector<GXPaymentProduct>& products)
{
    if (state_ != PaymentState::PaymentDetailsWait) return;
    const auto product = std::ranges::find_if(products, [this](const GXPaymentProduct& one) {
        return one.isValid && one.productIdentifier == record_.productId;
    });
    if (product == products.end()) return fail(FailCause::NotForSale);
    record_.price = product->price;
    record_.priceString = product->priceString;
    record_.displayPrice = product->displayPrice;
    record_.currencyCode = product->currencyCode;
    enter(PaymentState::TransactionStart);
}

void PaymentProcess::didFailLoadingProductList(int, const std::string&)
{
    if (state_ == PaymentState::PaymentDetailsWait) fail(FailCause::StoreFailed);
}

void PaymentProcess::processTransactionStart()
{
    enter(PaymentState::TransactionStartWait);
    connection_ = XWPaymentServer::startTransaction(
        record_.pointId, [this](bool ok, const XWPaymentServer::Transaction& transaction) {
            replyStartTransaction(ok, transaction);
        });
}

void PaymentProcess::replyStartTransaction(bool ok, const XWPaymentServer::Transaction& transaction)
{
    if (!ok) return fail(FailCause::TransactionRefused);
    if (transaction.deferred) return fail(FailCause::AwaitsApproval);
    if (transaction.id == TransactionRecord::kNoTransaction) return fail(FailCause::NoTransaction);

    record_.transactionId = transaction.id;
    record_.id = TransactionTable::add(record_);
    if (record_.id == 0)
        return reportError(FailCause::NotSaved, {-1, "Fail to save transaction(internal error)."});
    enter(PaymentState::RequestPayment);
}

// --- The store charges

void PaymentProcess::didStartPurchaseProduct()
{
    startUpdatePending_ = true;
    connection_ = XWPaymentServer::updateTransactionStart(record_, [this](Verdict) {
        startUpdatePending_ = false;
        if (state_ == PaymentState::TransactionUpdateStartWait) enter(afterStartUpdate_);
    });
}

/// The server hears in the right order what has happened.
void PaymentProcess::didAnswerPayment(PaymentState next)
{
    afterStartUpdate_ = next;
    enter(startUpdatePending_ ? PaymentState::TransactionUpdateStartWait : next);
}

void PaymentProcess::didFinishPurchaseProduct(const std::string& productId, const std::string& receipt,
                                              const std::string& signature)
{
    if (state_ != PaymentState::RequestPaymentWait || productId != record_.productId) return;
    if (isStillToBePaid(receipt)) return didDeferredPurchaseProduct(productId);
    record_.receipt = receipt;
    record_.signature = signature;
    record_.state = RecordState::ReceiptStored;
    TransactionTable::storeReceipt(record_);
    didAnswerPayment(PaymentState::TransactionUpdateSuccess);
    Attribution::trackPurchase(
        kPurchaseEvent, {record_.price, record_.currencyCode, record_.transactionId, record_.productId});
}

void PaymentProcess::didFailPurchaseProduct(const std::string&, int code, const std::string& message)
{
    if (state_ != PaymentState::RequestPaymentWait) return;
    if (code == GXPaymentDispatcher::kCancelled) {
        setRecordState(RecordState::Cancelled);
        return didAnswerPayment(PaymentState::TransactionUpdateCancel);
    }
    setRecordState(RecordState::Failed);
    reportError(FailCause::StoreFailed, {code, message});
    didAnswerPayment(PaymentState::TransactionUpdateError);
}

void PaymentProcess::stopWaitingForStore()
{
    if (state_ == PaymentState::RequestPaymentWait) enter(PaymentState::End);
}

void PaymentProcess::didDeferredPurchaseProduct(const std::string& productId)
{
    if (state_ == PaymentState::RequestPaymentWait && productId == record_.productId)
        didAnswerPayment(PaymentState::TransactionUpdateDeferred);
}

// --- The server is told how it went

void PaymentProcess::processTransactionUpdateSuccess()
{
    enter(PaymentState::TransactionUpdateSuccessWait);
    connection_ = XWPaymentServer::updateTransactionSuccess(record_, [this](Verdict verdict) {
        if (verdict == Verdict::Accepted) setRecordState(RecordState::SuccessReported);
        enter(PaymentState::RequestPurchases);
    });
}

void PaymentProcess::processTransactionUpdateCancel()
{
    enter(PaymentState::TransactionUpdateCancelWait);
    connection_ = XWPaymentServer::updateTransactionCancel(record_, [this](Verdict verdict) {
        takeLastVerdict(verdict);
        enter(PaymentState::Cancel);
    });
}

void PaymentProcess::processTransactionUpdateError()
{
    enter(PaymentState::TransactionUpdateErrorWait);
    std::string error;
    if (error_.code != 0) {
        const CXJsonValue::Object note{{"error_code", error_.code}, {"error_message", error_.message}};
        error = CXJsonValue(note).serialize().value_or("");
    }
    connection_ = XWPaymentServer::updateTransactionError(record_, error, [this](Verdict verdict) {
        // A transaction that the server doesn't know can't be reported later either.
        const bool isKnown = record_.transactionId != TransactionRecord::kNoTransaction;
        takeLastVerdict(isKnown ? verdict : Verdict::Accepted);
        enter(PaymentState::Fail);
    });
}

void PaymentProcess::processTransactionUpdateDeferred()
{
    enter(PaymentState::TransactionUpdateDeferredWait);
    connection_ =
        XWPaymentServer::updateTransactionDeferred(record_, [this](Verdict) { enter(PaymentState::End); });
}

/// What the server says to the request that ends the purchase decides what becomes of its record.
void PaymentProcess::takeLastVerdict(Verdict verdict)
{
    isRefused_ = verdict == Verdict::Refused;
    if (verdict == Verdict::Accepted) TransactionTable::remove(record_.id);
}

// --- The receipt becomes diamonds

void PaymentProcess::didFinishLoadingPurchaseList(const std::vector<GXPaymentPurchase>& purchases)
{
    if (state_ != PaymentState::PurchasesWait) return;
    // Another one of the same product has a receipt of its own, which would be lost.
    const auto found = std::ranges::find_if(purchases, [this](const GXPaymentPurchase& one) {
        return one.productIdentifier == record_.productId &&
               (!record_.hasReceipt() || isReceiptOf(one, *record_.receipt));
    });
    if (found == purchases.end()) return didNotFindPurchase();
    purchase_ = *found;
    enter(PaymentState::ConsumePurchase);
}

void PaymentProcess::didFailLoadingPurchaseList(int, const std::string&)
{
    if (state_ == PaymentState::PurchasesWait) enter(PaymentState::Success);
}

void PaymentProcess::didNotFindPurchase()
{
    enter(PaymentState::Success);
}

void PaymentProcess::processConsumePurchase()
{
    // The store forgets the purchase now, so the record must know enough to finish it.
    TransactionRecord known = record_;
    if (!known.hasReceipt()) {
        known.receipt = provisionalReceipt(purchase_);
        known.signature = purchase_.signature;
    }
    if (!TransactionTable::storeReceipt(known)) return enter(PaymentState::Success);
    enter(PaymentState::ConsumePurchaseWait);
    store().consumePurchase(purchase_);
}

void PaymentProcess::didFinishConsumePurchase(const std::string&, const std::string& receipt,
                                              const std::string& signature)
{
    // A late answer may be about an earlier purchase.
    if (state_ != PaymentState::ConsumePurchaseWait || !isReceiptOf(purchase_, receipt)) return;
    if (!record_.hasReceipt() || record_.receipt == provisionalReceipt(purchase_)) {
        record_.receipt = receipt;
        record_.signature = signature;
    }
    record_.state = RecordState::Consumed;
    TransactionTable::storeReceipt(record_);
    enter(PaymentState::ValidateReceipt);
}

void PaymentProcess::didFailConsumePurchase(int, const std::string&)
{
    if (state_ == PaymentState::ConsumePurchaseWait) enter(PaymentState::Success);
}

void PaymentProcess::processValidateReceipt()
{
    enter(PaymentState::ValidateReceiptWait);
    connection_ = XWPaymentServer::validateReceipt(record_, [this](Verdict verdict) {
        isCredited_ = verdict == Verdict::Accepted;
        takeLastVerdict(verdict);
        enter(PaymentState::Success);
    });
}

} // namespace pym::payment
