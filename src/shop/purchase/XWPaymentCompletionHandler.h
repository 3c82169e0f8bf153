#pragma once

#include "shop/purchase/PaymentProcess.h"

/// Tells the player how a purchase ended that was finished in the background.
struct XWPaymentCompletionHandler {
    static void handleCompletion(pym::payment::PaymentResult result);
};
