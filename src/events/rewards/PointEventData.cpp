/*
 * Turns the server's answer about a point event into records, keeps count of what the player has
 * chosen, and builds the body of the request that receives it. `PointEventData::read` fills the
 * event and then the rewards; the choice lives in each reward's `selectCount`, and the points left
 * over in the event's `remainingUserPoint`. Whatever changes the one must bring the other up to
 * date. Both kinds of request, for an exchange and for receiving, go through `receiveBody`.
 */
#include "events/rewards/PointEventData.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "units/custom/UnitCustomDataModel.h"

#include <algorithm>

using gorvanApp::util::CXJsonValue;

void tRewardInfo::parser(JSON::Value json)
{
    const JSON::FieldReader read(json);
    read("id", id);
    read("reward_type", rewardType);
    read("point", point);
    read("loop_point", loopPoint);
    read("max_loop_point", maxLoopPoint);
    read("need_point", needPoint);
    read("content_type", contentType);
    read("content_kind", contentKind);
    read("content_id", contentId);
    read("quantity", quantity);
    read("received_count", receivedCount);
    read("max_received_count", maxReceivedCount);
    read("text", text);
    read("description", description);
    read("number", number);
    read("rarity", rarity);
    read("only_support", onlySupport);
    read("receive_status", receiveStatus);
    read("pick_up_content", pickUpContent);
    read("campaign_only", campaignOnly);
    read("ticket_type", ticketType);
    // `isUnit` looks at `contentType`, so this has to come after that field has been read.
    if (isUnit()) read("card_info", cardInfo, GameStruct::createUserCardInfo);
}

GiftUtil::Gift tRewardInfo::gift() const
{
    return {.contentType = contentType,
            .contentId = contentId,
            .number = number,
            .rarity = rarity,
            .onlySupport = onlySupport,
            .ticketType = ticketType,
            .honorNumber = contentKind};
}

int64_t tRewardInfo::timesAt(int64_t points) const
{
    // The first time is at `point`, and each full `loopPoint` beyond it adds one. With 100 and 50,
    // 220 points give 120 / 50 + 1 = 3. Without a loop, or with too few points, the answer is 1,
    // so it doesn't tell whether the reward has been earned.
    return loopPoint > 0 && points >= point ? (points - point) / loopPoint + 1 : 1;
}

void tPointEventInfo::parser(JSON::Value json)
{
    const JSON::FieldReader read(json);
    read("point_event_id", pointEventId);
    read("user_event_point", userEventPoint);
    read("point_type", pointType);
    read("tutee", tutee);
    read("within_stage_period", withinStagePeriod);
    read("background_images_for_total", backgroundImagesForTotal);
    read("background_images_for_user", backgroundImagesForUser);
    read("message_for_total", messageForTotal);
    read("message_for_user", messageForUser);
    read("hide_info_for_total", hideInfoForTotal);
    read("has_twitter", hasTwitter);
    read("has_line", hasLine);
    read("user_point_number_only", userPointNumberOnly);
    read("total_point_number_only", totalPointNumberOnly);
    read("first_transaction", firstTransaction);
    read("show_first_help", showFirstHelp);
    read("effect_gogogo_ssd", effectGogogoSsd);
    read("effect_gogogo_hide_ssd", effectGogogoHideSsd);
    read("event_start_at", eventStartAt);
    read("event_end_at", eventEndAt);
    read("event_total_end_at", eventTotalEndAt);
    read("reward_expire_at", rewardExpireAt);
    read("personal_point_name", personalPointName);
    read("total_point_name", totalPointName);
    read("effective_card_help_text", effectiveCardHelpText);
    read("effect_type", effectType);
    read("total_event_point_goal", totalEventPointGoal);
    // The key depends on `pointType`, which must therefore be read earlier.
    read(pointType == kCustom ? "user_total_event_point" : "total_event_point", totalEventPoint);
    read("effective_cards", effectiveCards, [](JSON::Value card, tEffectiveCardInfo& info) {
        // The common reader fills the inherited card fields; the bonus belongs to the event alone
        // and is read separately.
        GameStruct::createCardInfo(card, info);
        info.eventPointBonusPoint = JSON::getInteger32(card, "event_point_bonus_point");
    });
    remainingUserPoint = userEventPoint;
}

int64_t tPointEventInfo::getRestPoint() const
{
    // Points may go past the goal: with a goal of 1000 and 1200 collected the rest is 0, not -200.
    return std::max<int64_t>(totalEventPointGoal - totalEventPoint, 0);
}

void PointEventData::read(JSON::Value answer)
{
    event.parser(answer);
    if (event.pointType == tPointEventInfo::kCustom)
        UnitCustomDataModel::getInstance()->setEnergy(JSON::getInteger32(answer, "custom_energy"));
    // The entries are appended, so the old ones have to go first. Their `selectCount` goes with
    // them, and pointers or references to them are no longer valid.
    rewards.clear();
    JSON::FieldReader::append(answer.getValue("point_event_rewards"), rewards,
                              [](JSON::Value json, tRewardInfo& reward) { reward.parser(json); });
}

bool PointEventData::readAgain(JSON::Value answer)
{
    // Compared before anything is overwritten, so after false the old event, rewards and choice
    // are still whole.
    if (JSON::getInteger32(answer, "point_event_id") != event.pointEventId) return false;
    read(answer);
    return true;
}

/// What all have earned counts for what is there for all; where a unit is built, the total is the player's
/// own.
int64_t PointEventData::timesDue(const tRewardInfo& reward) const
{
    const bool countsTotal =
        reward.rewardType == tRewardInfo::kTotal || event.pointType == tPointEventInfo::kCustom;
    return reward.timesAt(countsTotal ? event.totalEventPoint : event.userEventPoint);
}

void PointEventData::updateRewardSelectCount(int32_t rewardId, int32_t count)
{
    // Counted afresh from all rewards rather than adjusted, so repeated calls can't add up an
    // error. With 1000 points and two chosen at 300 each, 400 remain. Nothing is capped here: the
    // rest turns negative when the choice costs more than the player has.
    event.remainingUserPoint = event.userEventPoint;
    for (tRewardInfo& reward : rewards) {
        if (reward.id == rewardId) reward.selectCount = count;
        event.remainingUserPoint -= reward.selectCount * reward.point;
    }
}

void PointEventData::resetRewardSelectedCount()
{
    for (tRewardInfo& reward : rewards)
        reward.selectCount = 0;
    event.remainingUserPoint = event.userEventPoint;
}

int64_t PointEventData::selectedCount() const
{
    int64_t count = 0;
    for (const tRewardInfo& reward : rewards)
        count += std::max(reward.selectCount, 0);
    return count;
}

PointEventData::Body PointEventData::exchangeBody() const
{
    std::vector<Wanted> wanted;
    // Rewards that weren't chosen are left out; with no choice at all the list in the request is
    // empty.
    for (const tRewardInfo& reward : rewards)
        if (reward.selectCount > 0) wanted.push_back({reward.id, reward.selectCount});
    return receiveBody(wanted);
}

PointEventData::Body PointEventData::receiveBody(const std::vector<Wanted>& wanted) const
{
    // Each entry is a pair of id and count, such as [[12, 3], [15, 1]].
    CXJsonValue::Array pairs;
    for (const Wanted& reward : wanted)
        pairs.push_back(CXJsonValue::Array{reward.rewardId, reward.count});
    return {{"point_event_id", event.pointEventId}, {"point_event_reward_ids_with_counts", std::move(pairs)}};
}

int64_t PointEventData::countOf(const std::vector<Wanted>& wanted)
{
    int64_t count = 0;
    for (const Wanted& reward : wanted)
        count += reward.count;
    return count;
}

const tRewardInfo* PointEventData::startReward() const
{
    const auto first = std::ranges::find(rewards, tRewardInfo::kCampaignStart, &tRewardInfo::rewardType);
    // The pointer leads into `rewards` and holds only until the next `read`.
    return first == rewards.end() ? nullptr : &*first;
}

std::vector<PointEventData::Wanted> PointEventData::startRewards() const
{
    std::vector<Wanted> gifts;
    for (const tRewardInfo& reward : rewards)
        if (reward.rewardType == tRewardInfo::kCampaignStart) gifts.push_back({reward.id, 1});
    // One of each, whatever the points say.
    return gifts;
}
