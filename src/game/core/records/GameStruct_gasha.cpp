#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/GashaInfo.h"

#include <algorithm>
#include <charconv>

using JSON::FieldReader;

namespace {

/// The numbers of "3,5,10" or "3, 5, 10".
std::vector<int32_t> numbersOf(std::string_view text)
{
    std::vector<int32_t> numbers;
    while (!text.empty()) {
        text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
        const std::string_view piece = text.substr(0, text.find(','));
        int32_t& number = numbers.emplace_back(0);
        std::from_chars(piece.data(), piece.data() + piece.size(), number);
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return numbers;
}

void readPromisedUnits(JSON::Value json, PaymentGashaInfo::PromisedUnits& units)
{
    units = {.hasReachedLimit = JSON::getBool(json, "has_reached_limit")};
    for (JSON::Value card : json.getValue("cards")) {
        units.numbers.push_back(JSON::getInteger32(card, "number"));
        units.labels.push_back(JSON::getString(card, "label"));
    }
}

bool contains(const std::vector<int32_t>& numbers, int32_t number)
{
    return std::ranges::find(numbers, number) != numbers.end();
}

} // namespace

bool PaymentGashaInfo::isPickUpBonusAvailable() const
{
    if (enableDrawNumberCountBonus && !amountNumberCountBonus) return true;
    return !pickUpUnit.numbers.empty() && !pickUpUnit.hasReachedLimit;
}

bool PaymentGashaInfo::isAbleByMaxDrawableLimit() const
{
    // Compared without signs: a limit of -1 is none.
    return !maxDrawableTime ||
           static_cast<uint64_t>(int64_t{drawNumberCountBonus}) < static_cast<uint64_t>(*maxDrawableTime);
}

bool PaymentGashaInfo::isContinuityGashaFree() const
{
    return quantity > 1 && price == 0 && contains(freeBonusCounts, drawNumberCountBonus + 1);
}

bool PaymentGashaInfo::isRequiredEyeCatchBonus() const
{
    return contains(requiredEyeCatchBonusCounts, drawNumberCountBonus + 1);
}

void GameStruct::createGashaBonusResult(JSON::Value json, GashaBonusResult& bonus)
{
    const FieldReader read(json);
    read("content_type", bonus.contentType);
    read("content_id", bonus.contentId);
    read("quantity", bonus.quantity);
    read("text", bonus.text);
}

void GameStruct::createGashaInfo(JSON::Value json, GashaInfo& gasha)
{
    const FieldReader read(json);
    read("id", gasha.id);
    read("name", gasha.name);
    read("workable", gasha.workable);
    read("quantity", gasha.quantity);
    read("non_workable_message", gasha.nonWorkableMessage);
}

void GameStruct::createTicketGashaInfo(JSON::Value json, TicketGashaInfo& gasha)
{
    createGashaInfo(json, gasha);
    const FieldReader read(json);
    read("series", gasha.series);
    read("ticket_count", gasha.ticketCount);
    read("end_at", gasha.endAt);
    read("end_at_timestamp", gasha.endAtTimestamp);
    read("plural", gasha.plural);
}

void GameStruct::createGashaPaymentInfo(JSON::Value json, PaymentGashaInfo& gasha)
{
    createGashaInfo(json, gasha);
    const FieldReader read(json);
    read("magnifying_glass_view_flag", gasha.magnifyingGlassViewFlag);
    read("enable_draw_count_bonus", gasha.enableDrawCountBonus);
    read("can_draw_free", gasha.canDrawFree);
    read("times", gasha.times);
    read("can_invoke_first_time_rarity_bonus", gasha.canInvokeFirstTimeRarityBonus);
    read("enable_draw_number_count_bonus", gasha.enableDrawNumberCountBonus);
    read("can_draw_number_count_bonus", gasha.canDrawNumberCountBonus);
    read("amount_number_count_bonus", gasha.amountNumberCountBonus);
    read("draw_number_count_bonus", gasha.drawNumberCountBonus);
    read("number_count_bonus_description", gasha.numberCountBonusDescription);
    read("number_count_bonus_description_detail", gasha.numberCountBonusDescriptionDetail);
    read("polaroid_effect", gasha.polaroidEffect);
    read("price", gasha.price);
    read("invoked_discount", gasha.invokedDiscount);
    read("enable_draw_rankup_bonus", gasha.enableDrawRankupBonus);
    read("item_bonus_numbers", gasha.itemBonusNumbers);
    gasha.pickUpUnit.numbers.clear();
    gasha.pickUpUnit.labels.clear();
    read("pick_up_unit", gasha.pickUpUnit, readPromisedUnits);
    read("eye_catch_unit", gasha.eyeCatchUnit, readPromisedUnits);
    read("pick_up_bonus_contents_count", gasha.pickUpBonusContentsCount);
    read("rarity_bonus_contents_count", gasha.rarityBonusContentsCount);
    read("eye_catch_bonus_contents_count", gasha.eyeCatchBonusContentsCount);
    read("required_pick_up_bonus_counts", gasha.requiredPickUpBonusCounts);
    read("required_fix_rarity_bonus_counts", gasha.requiredFixRarityBonusCounts);
    read("required_eye_catch_bonus_counts", gasha.requiredEyeCatchBonusText);
    read("end_at", gasha.endAt);
    read("end_at_timestamp", gasha.endAtTimestamp);
    read("priority", gasha.priority);
    read("gasha_bonuses", gasha.gashaBonuses, createGashaBonusResult);
    gasha.requiredEyeCatchBonusCounts = numbersOf(gasha.requiredEyeCatchBonusText);
    gasha.freeBonusCounts = numbersOf(JSON::getString(json, "free_bonus_counts"));

    gasha.maxDrawableTime.reset();
    if (const JSON::Value limit = json.getValue("max_drawable_time"); limit.isNumber())
        gasha.maxDrawableTime = JSON::getInteger64(limit);
}

void GameStruct::createGashaPaymentBeginnersInfo(JSON::Value json, PaymentGashaBeginnersInfo& gasha)
{
    createGashaPaymentInfo(json, gasha);
    gasha.questExchangeItemNum = JSON::getInteger64(json, "quest_exchange_item_num");
}

void GameStruct::createGashaPaymentBeginnersLimitedTimeInfo(JSON::Value json,
                                                            PaymentGashaBeginnersLimitedTimeInfo& gasha)
{
    createGashaPaymentBeginnersInfo(json, gasha);
    const FieldReader read(json);
    read("has_gasha_term_finished", gasha.hasGashaTermFinished);
    read("end_at_gasha_message", gasha.endAtGashaMessage);
    read("end_at_exchange_place_message", gasha.endAtExchangePlaceMessage);
    read("end_at_exchange_place_timestamp", gasha.endAtExchangePlaceTimestamp);
}

void GameStruct::createGashaPaymentBeginnersLimitedTimeInfomations(
    JSON::Value list, std::vector<PaymentGashaBeginnersLimitedTimeInfo>& gashas)
{
    gashas.clear();
    FieldReader::append(list, gashas, createGashaPaymentBeginnersLimitedTimeInfo);
}

void GameStruct::createBoxGashaPackPaymentInfo(JSON::Value json, BoxGashaInfo& gasha)
{
    createGashaPaymentInfo(json, gasha);
    gasha.boxEnough = JSON::getBool(json, "box_enough");
}

void GameStruct::createCeeLoInfo(JSON::Value json, CeeLoInfo& ceeLo)
{
    createGashaPaymentInfo(json, ceeLo);
    const FieldReader read(json);
    read("has_term_finished", ceeLo.hasTermFinished);
    read("end_at_exchange_place", ceeLo.endAtExchangePlace);
    read("quest_exchange_items", ceeLo.questExchangeItems,
         [](JSON::Value json, CeeLoInfo::ExchangeItem& item) {
             item = {JSON::getInteger32(json, "ticket_type"), JSON::getInteger32(json, "quantity")};
         });
}

void GameStruct::createTrialGashaInfo(JSON::Value json, TrialPaymentGashaInfo& gasha)
{
    createGashaInfo(json, gasha);
    const FieldReader read(json);
    read("start_at", gasha.startAt);
    read("end_at", gasha.endAt);
    read("end_at_timestamp", gasha.endAtTimestamp);
    read("next_period_trial", gasha.nextPeriodTrial);
    read("purchased", gasha.purchased);
    read("get_card", gasha.cards, createUserCardInfo);
}
