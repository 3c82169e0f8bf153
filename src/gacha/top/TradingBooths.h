#pragma once

#include "framework/ui/GXListView.h"
#include "gacha/offers/GashaOffers.h"

/// The doors to the shops in which rings, tickets and points are spent. Each leaves in `ExchangeVisit` what
/// its shop reads.
namespace TradingBooths {

// Rows of the gacha's lists
void showPlatinumRingTradingBooth(GXListView* list, const GashaOffers& offers);
void showGlimrockRingTradingBooth(GXListView* list, const GashaOffers& offers);
void showTimeAttackTradingBooth(GXListView* list, const GashaOffers& offers);
void showCommonTradingBooth(GXListView* list, const CommonTradeTabParameter& place);

// Ways from the rows of draws
void mFriendPointCallback(const GashaOffers& offers);
/// The SSR that beginners choose; without a `term` there's no hurry.
void moveToSsrExchangePlace(const PaymentGashaBeginnersInfo& gasha, const std::string& term);
void didTapCeeLoExchangePlace(const CeeLoInfo& ceeLo);

} // namespace TradingBooths
