#include "shop/purchase/PaymentBGProcess.h"

#include "shop/purchase/XWPaymentCompletionHandler.h"

namespace pym::payment {

namespace {

PaymentState firstState(RecordState state)
{
    switch (state) {
    case RecordState::ReceiptStored: return PaymentState::TransactionUpdateSuccess;
    case RecordState::SuccessReported: return PaymentState::RequestPurchases;
    case RecordState::Cancelled: return PaymentState::TransactionUpdateCancel;
    case RecordState::Failed: return PaymentState::TransactionUpdateError;
    case RecordState::Consumed: return PaymentState::ValidateReceipt;
    default: return PaymentState::Idle;
    }
}

} // namespace

std::unique_ptr<PaymentBGProcess> PaymentBGProcess::restore(const TransactionRecord& record)
{
    const PaymentState first = firstState(record.state);
    if (first == PaymentState::Idle || record.isReceiptLost()) return nullptr;
    return std::unique_ptr<PaymentBGProcess>(new PaymentBGProcess(record, first));
}

bool PaymentBGProcess::needsStore() const
{
    using enum PaymentState;
    return state() != TransactionUpdateCancel && state() != TransactionUpdateError &&
           state() != ValidateReceipt;
}

void PaymentBGProcess::didNotFindPurchase()
{
    // With a receipt in hand it was consumed, and the game ended before it heard of that.
    if (record().hasReceipt()) {
        setRecordState(RecordState::Consumed);
        return enter(PaymentState::ValidateReceipt);
    }
    setRecordState(RecordState::Failed);
    reportError(FailCause::StoreFailed, {-2, "Not found purchase(internal eror)."});
}

void PaymentBGProcess::showResult(PaymentResult result)
{
    enter(PaymentState::End);
    // Without the server's word its record stays, for another try: the player is told after that one.
    const bool isSettled =
        result == PaymentResult::Success ? isCredited() : !TransactionTable::has(record().id);
    if (isSettled) XWPaymentCompletionHandler::handleCompletion(result);
}

} // namespace pym::payment
