#pragma once

namespace gorvanBase::payment {

/// The store's own dialog for reviews. Android has none: there `execReview` opens the game's page in the
/// store.
struct GXStoreReview {
    static bool is_support_store_review_alert() { return false; }
    static void show_store_review_alert() {}
};

} // namespace gorvanBase::payment
