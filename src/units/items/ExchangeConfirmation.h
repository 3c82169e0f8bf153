#pragma once

#include "game/ui/dialog/KemoDialog.h"
#include "units/items/ItemExchange.h"

/// Asks before items are exchanged, and says what the player has of both before and after it.
namespace ExchangeConfirmation {

engine::Ref<KemoDialog> create(const ExchangeItemCommonInfo& target, const ExchangeSourceItemInfo& material,
                               int count);

} // namespace ExchangeConfirmation
