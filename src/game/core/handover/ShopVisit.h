#pragma once

/// What is left for `ShopScene` by whoever opens it.
struct ShopVisit {
    /// The player needs diamonds to go on with a battle: the shop begins with the question of age, and offers
    /// nothing else. The shop clears it.
    static inline bool sShowAgeDialogDirectly = false;
    static void setShowAgeDialogDirectly(bool directly) { sShowAgeDialogDirectly = directly; }
};
