#pragma once

#include "shop/purchase/PaymentProcess.h"

#include <memory>

namespace pym::payment {

/// Finishes a purchase that was cut off, without the player; a message of the system tells them how it ended.
class PaymentBGProcess : public PaymentProcess {
public:
    /// Goes on where the record says. Null when there's nothing to be done about it.
    static std::unique_ptr<PaymentBGProcess> restore(const TransactionRecord& record);

    /// Whether the store still has to be asked about the purchase.
    bool needsStore() const;

private:
    using PaymentProcess::PaymentProcess;

    void didNotFindPurchase() override;
    void showResult(PaymentResult result) override;
};

} // namespace pym::payment
