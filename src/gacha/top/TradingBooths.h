#pragma once

#include "engine/scene/node.h"
#include "gacha/offers/GashaOffers.h"

/// The doors to the shops in which rings, tickets and points are spent: rows for the gacha's lists, and the
/// ways that other rows lead there. Each leaves in `ExchangeVisit` what its shop reads.
namespace TradingBooths {

engine::Ref<engine::Node> createPlatinumRing(const GashaOffers& offers);
engine::Ref<engine::Node> createGlimrockRing(const GashaOffers& offers);
engine::Ref<engine::Node> createTimeAttack(const GashaOffers& offers);
engine::Ref<engine::Node> createCommon(const CommonTradeTabParameter& place);

void openFriendPoint(int friendPoints);
/// The SSR that beginners choose; without a `term` there's no hurry.
void openSsrExchangePlace(const PaymentGashaBeginnersInfo& gasha, const std::string& term);
void openCeeLoExchangePlace(const CeeLoInfo& ceeLo);

} // namespace TradingBooths
