#pragma once

#include "shop/purchase/GXPaymentDispatcher.h"
#include "shop/purchase/TransactionTable.h"
#include "shop/purchase/XWPaymentServer.h"

namespace pym::payment {

/// How a purchase ended, as the player is told.
enum class PaymentResult { Success, Failed, Cancelled };

/// Why it failed. The log names the number.
enum class FailCause {
    None = 0,
    TransactionRefused = 1,
    NotForSale = 2,
    NoTransaction = 3,
    AwaitsApproval = 4, ///< a parent has to agree to an earlier one first
    NotSaved = 5,
    StoreFailed = 6,
};

/// Where a purchase stands. From a state that waits, an answer of the store or the server leads on; each
/// other one is a step of `proceed`.
enum class PaymentState {
    Idle,
    Start, ///< waits until older purchases are finished
    PaymentDetailsWait,
    TransactionStart,
    TransactionStartWait,
    RequestPayment,
    RequestPaymentWait,         ///< the player is on the store's page
    TransactionUpdateStartWait, ///< the store was faster than the server
    TransactionUpdateSuccess,
    TransactionUpdateSuccessWait,
    TransactionUpdateCancel,
    TransactionUpdateCancelWait,
    TransactionUpdateError,
    TransactionUpdateErrorWait,
    TransactionUpdateDeferred,
    TransactionUpdateDeferredWait,
    RequestPurchases,
    PurchasesWait,
    ConsumePurchase,
    ConsumePurchaseWait,
    ValidateReceipt,
    ValidateReceiptWait,
    Success,
    Fail,
    Cancel,
    PopUpWait, ///< the player reads how it ended
    End,
};

/// Tells the player how a purchase ended.
class PaymentUI {
public:
    virtual ~PaymentUI() = default;
    /// To be answered with `replyShowPopUp` when the player has read it. A success that isn't credited was
    /// paid for, and the server will credit it later.
    virtual void requestShowPaymentResultPopUp(PaymentResult result, FailCause cause, bool isCredited) = 0;
};

/// One purchase of diamonds. The server opens a transaction, the store charges the player and consumes the
/// purchase, and the server credits the diamonds for the store's receipt.
///
/// What mustn't be lost is in the `TransactionTable` before the next step begins. So a purchase may end at
/// any moment, together with the game: a `PaymentBGProcess` finishes it.
class PaymentProcess : public gorvanBase::payment::GXPaymentObserver {
public:
    explicit PaymentProcess(PaymentUI& ui) : ui_(&ui) {}

    /// False when there is nothing to buy or no store; the player is told so all the same.
    bool start(const std::string& productId, int32_t pointId);
    /// Older purchases are finished.
    void letRun() { mayRun_ = true; }
    /// One step, in every frame. False: it has ended.
    bool proceed();
    void replyShowPopUp();
    /// The player is back from the store, which doesn't tell what they did there. The purchase ends without a
    /// word; what was paid for stands in the store's list.
    void stopWaitingForStore();

    PaymentState state() const { return state_; }
    /// The server won't have the receipt, or the report of how it ended. The record stays.
    bool isRefused() const { return isRefused_; }
    const TransactionRecord& record() const { return record_; }

    void
    didFinishLoadingProductList(const std::vector<gorvanBase::payment::GXPaymentProduct>& products) override;
    void didFailLoadingProductList(int code, const std::string& message) override;
    void didStartPurchaseProduct() override;
    void didFinishPurchaseProduct(const std::string& productId, const std::string& receipt,
                                  const std::string& signature) override;
    void didFailPurchaseProduct(const std::string& productId, int code, const std::string& message) override;
    void didDeferredPurchaseProduct(const std::string& productId) override;
    void didFinishLoadingPurchaseList(
        const std::vector<gorvanBase::payment::GXPaymentPurchase>& purchases) override;
    void didFailLoadingPurchaseList(int code, const std::string& message) override;
    void didFinishConsumePurchase(const std::string& productId, const std::string& receipt,
                                  const std::string& signature) override;
    void didFailConsumePurchase(int code, const std::string& message) override;

protected:
    /// What the server is told of an error; nothing without a code.
    struct PaymentErrorNote {
        int code = 0;
        std::string message;
    };

    /// One that was begun earlier.
    PaymentProcess(const TransactionRecord& record, PaymentState state) : record_(record), state_(state) {}

    void enter(PaymentState state) { state_ = state; }
    void fail(FailCause cause);
    void reportError(FailCause cause, const PaymentErrorNote& error);
    void setRecordState(RecordState state);
    bool isCredited() const { return isCredited_; }

    /// The store doesn't list what the player has paid for.
    virtual void didNotFindPurchase();
    virtual void showResult(PaymentResult result);

private:
    void step();
    void processStart();
    void processTransactionStart();
    void replyStartTransaction(bool ok, const XWPaymentServer::Transaction& transaction);
    void processTransactionUpdateSuccess();
    void processTransactionUpdateCancel();
    void processTransactionUpdateError();
    void processTransactionUpdateDeferred();
    void processConsumePurchase();
    void processValidateReceipt();
    void didAnswerPayment(PaymentState next);
    void takeLastVerdict(XWPaymentServer::Verdict verdict);

    PaymentUI* ui_ = nullptr;
    TransactionRecord record_;
    PaymentState state_ = PaymentState::Idle;
    bool mayRun_ = false;
    XWPaymentServer::Connection connection_; ///< the last request to the server
    bool startUpdatePending_ = false;        ///< the server is being told that the store was asked
    PaymentState afterStartUpdate_ = PaymentState::Idle;
    gorvanBase::payment::GXPaymentPurchase purchase_; ///< to be consumed
    PaymentErrorNote error_;
    FailCause failCause_ = FailCause::None;
    bool isCredited_ = false;
    bool isRefused_ = false;
};

} // namespace pym::payment
