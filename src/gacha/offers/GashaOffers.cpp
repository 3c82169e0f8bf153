#include "gacha/offers/GashaOffers.h"

#include "gacha/offers/GashaTexts.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

#include <algorithm>
#include <cstdlib>

namespace {

using JSON::FieldReader;

bool isOffered(const GashaInfo& gasha)
{
    return gasha.quantity > 0;
}

/// What a throw of the dice will bring needn't be told.
bool isOffered(const CeeLoInfo& dice)
{
    return dice.id != 0;
}

/// Null when the answer has none, or one without units.
template <class Record, class Reader>
void readOffer(JSON::Value json, std::shared_ptr<const Record>& offer, Reader read)
{
    if (!json.isObject()) return;
    const auto record = std::make_shared<Record>();
    read(json, *record);
    if (isOffered(*record)) offer = record;
}

template <class List, class Record, class Reader>
void readOffers(const List& list, std::vector<std::shared_ptr<const Record>>& offers, Reader read)
{
    for (const JSON::Value json : list) {
        std::shared_ptr<const Record> offer;
        readOffer(json, offer, read);
        if (offer) offers.push_back(offer);
    }
}

void readTickets(JSON::Value list, std::vector<GashaOffers::TicketRow>& rows)
{
    GashaOffers::TicketRow tickets;
    readOffers(list, tickets, GameStruct::createTicketGashaInfo);
    for (const auto& ticket : tickets) {
        if (ticket->plural && ticket->ticketCount <= 1) continue;
        if (rows.empty() || rows.back().size() == 2 || rows.back().front()->series != ticket->series)
            rows.emplace_back();
        GashaOffers::TicketRow& row = rows.back();
        row.insert(ticket->plural ? row.begin() : row.end(), ticket);
    }
}

std::string orElse(std::string text, const char* otherwise)
{
    return text.empty() ? otherwise : text;
}

} // namespace

void CommonTradeTabParameter::Set(JSON::Value json)
{
    const FieldReader read(json);
    read("id", id);
    read("exchange_place", exchangePlace);
    read("exchange_item_num", exchangeItemNum);
    read("entrance_img", entranceImg);
    read("entrance_tab_on_img", entranceTabOnImg);
    read("entrance_tab_off_img", entranceTabOffImg);
}

GashaOffers::GashaOffers(JSON::Value answer)
{
    const auto offered = [&](const char* key) { return answer.getValue(key); };

    readOffers(offered("gasha_payment").getValues(), payments, GameStruct::createGashaPaymentInfo);
    std::vector<Offer<PaymentGashaInfo>> allPacks;
    readOffers(offered("gasha_payment_pack").getValues(), allPacks, GameStruct::createGashaPaymentInfo);
    for (const auto& pack : allPacks)
        packs.insert({pack->priority, pack});
    readOffer(offered("gasha_narrow_payment"), narrow, GameStruct::createGashaPaymentInfo);
    readOffer(offered("gasha_narrow_payment_pack"), narrowPack, GameStruct::createGashaPaymentInfo);
    readOffer(offered("gasha_box"), box, GameStruct::createBoxGashaPackPaymentInfo);
    readOffer(offered("gasha_box_pack"), boxPack, GameStruct::createBoxGashaPackPaymentInfo);
    readOffer(offered("cee_lo"), ceeLo, GameStruct::createCeeLoInfo);
    readOffer(offered("gasha_payment_pack_with_bonus"), beginners,
              GameStruct::createGashaPaymentBeginnersInfo);
    readOffers(offered("gasha_payment_pack_with_bonus_limited_times"), limitedBeginners,
               GameStruct::createGashaPaymentBeginnersLimitedTimeInfo);

    readOffer(offered("gasha_free"), friendSingle, GameStruct::createGashaInfo);
    if (friendSingle) readOffer(offered("gasha_free_pack"), friendMulti, GameStruct::createGashaInfo);
    readOffer(offered("gasha_trial"), trial, GameStruct::createTrialGashaInfo);
    readOffer(offered("gasha_trial_payment"), narrowTrial, GameStruct::createTrialGashaInfo);
    readTickets(offered("gasha_tickets"), tickets);

    for (JSON::Value place : offered("multipurpose_exchange_places"))
        tradePlaces.emplace_back().Set(place);
    for (JSON::Value place : offered("platinum_ring/multipurpose_exchange_place"))
        platinumPlace.Set(place);

    const FieldReader read(answer);
    read("gasha_point", friendPoint);
    read("free_dpoint", freeDPoint);
    read("paid_dpoint", paidDPoint);
    read("gasha_box_count", boxCount);
    read("gasha_box_max_count", boxMaxCount);
    read("gasha_help_enabled", isHelpEnabled);
    read("current_timestamp", currentTimestamp);
    isPlatinumPlaceOpen = JSON::getBool(answer, "platinum_ring/multipurpose_exchange_place_term");
    ringCount = JSON::getInteger32(answer, "glim_rock_ring/quantity");
    platinumRingCount = JSON::getInteger32(answer, "platinum_ring/quantity");
    if (offered("time_attack_point").isObject())
        timeAttackPoint = JSON::getInteger32(answer, "time_attack_point/quantity");
    friendExchangeNextReset = JSON::getInteger64(answer, "friend_point_exchange_reward/next_reset");

    ringImage = orElse(JSON::getString(answer, "glim_rock_ring/button_image"), "gsa_bnr_ring.png");
    platinumRingImage =
        orElse(JSON::getString(answer, "platinum_ring/button_image"), Gasha::Image::kPlatinumRingCommingSoon);
    hiddenTopImage = orElse(JSON::getString(answer, "hidden_top_image"), "chara_zombie_top.png");
    hiddenBottomImage = orElse(JSON::getString(answer, "hidden_bottom_image"), "chara_zombie_bottom.png");

    const JSON::Value recommended = offered("recommend_cards");
    for (const std::string& id : recommended.getKeys()) {
        std::vector<std::string>& files = recommendations[std::atoi(id.c_str())];
        for (JSON::Value file : recommended.getMember(id))
            if (!file.asString().empty()) files.push_back(file.asString());
    }
}

std::vector<GashaOffers::Offer<PaymentGashaBeginnersInfo>> GashaOffers::visibleBeginners() const
{
    std::vector<Offer<PaymentGashaBeginnersInfo>> visible(limitedBeginners.begin(), limitedBeginners.end());
    if (beginners) visible.push_back(beginners);
    std::erase_if(visible, [](const auto& gasha) {
        return !gasha->isAbleByMaxDrawableLimit() && gasha->questExchangeItemNum <= 0;
    });
    return visible;
}

std::vector<PaymentGashaInfoPair> GashaOffers::createPrioritizedGashaInfoList() const
{
    std::vector<PaymentGashaInfoPair> pairs;
    for (const Offer<PaymentGashaInfo>& payment : payments) {
        const auto pack = packs.find(payment->priority);
        pairs.push_back({payment, pack == packs.end() ? nullptr : pack->second});
    }
    if (narrow) pairs.push_back({narrow, narrowPack});
    if (box) pairs.push_back({box, boxPack});
    std::ranges::stable_sort(pairs, {},
                             [](const PaymentGashaInfoPair& pair) { return pair.single->priority; });
    return pairs;
}
