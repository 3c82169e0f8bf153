#include "game/core/json/FieldReader.h"
#include "game/core/net/HttpConnector.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/SupporterInfo.h"
#include "game/core/records/UserInfo.h"

using JSON::FieldReader;

UserInfo GameStruct::sCurrentUserReservdword;

void GameStruct::createUserInfo(JSON::Value json, UserInfo& user)
{
    readUserInfo(FieldReader{json}, user);
    if (&user != &sCurrentUserReservdword) sCurrentUserReservdword = user;
}

void GameStruct::readUserInfo(const FieldReader& read, UserInfo& user)
{
    read("user_id", user.userId);
    read("nickname", user.nickname);
    read("level", user.level);
    read("exp", user.exp);
    read("min_exp", user.minExp);
    read("max_exp", user.maxExp);
    read("stamina", user.stamina);
    read("max_stamina", user.maxStamina);
    read("attack", user.attack);
    read("max_attack", user.maxAttack);
    read("max_cost", user.maxCost);
    read("stamina_full_recover_second", user.staminaFullRecoverSecond);
    read("stamina_recovery_second", user.staminaRecoverySecond);
    read("attack_recovery_second", user.attackRecoverySecond);
    read("dpoint", user.dpoint);
    read("dpoint_paid", user.dpointPaid);
    read("current_money", user.currentMoney);
    read("max_money", user.maxMoney);
    read("card_count", user.cardCount);
    read("card_capacity", user.cardCapacity);
    read("max_card_capacity", user.maxCardCapacity);
    read("max_user_kept_deck_count", user.maxUserKeptDeckCount);
    read("max_user_kept_deck_capacity", user.maxUserKeptDeckCapacity);
    read("tutee", user.tutee);
    read("tutee_tutorial_quest", user.tuteeTutorialQuest);
    read("total_login", user.totalLogin);
    read("disable_payment", user.disablePayment);
    read("refund_id", user.refundId);
    read("service_closed", user.serviceClosed);
    read("quest_tickets", user.questTickets, createQuestTicketInfo);
    user.isLoaded = true;
}

void GameStruct::createQuestTicketInfo(JSON::Value json, QuestTicketInfo& ticket)
{
    const FieldReader read(json);
    read("quest_ticket_id", ticket.questTicketId);
    read("stage_id", ticket.stageId);
    read("card_number", ticket.cardNumber);
    read("limit", ticket.limit);
    read("expiration", ticket.expiration);
    read("expiration_string", ticket.expirationString);
    read("ticket_type", ticket.ticketType);
    read("ticket_image_type", ticket.ticketImageType);
    read("quantity", ticket.quantity);
    read("last_valid_period", ticket.lastValidPeriod);
}

void GameStruct::createSupporterInfo(JSON::Value json, SupporterInfo& supporter, bool favorite)
{
    const FieldReader read(json);
    read("user_id", supporter.userId);
    read("nickname", supporter.nickname);
    read("level", supporter.level);
    read("add_point", supporter.addPoint);
    read("friendly", supporter.friendly);
    read("enable_leader_skill", supporter.enableLeaderSkill);
    read("supporter_id", supporter.supporterId);
    read("icon_number", supporter.iconNumber);
    read("supporter_deck_id", supporter.supporterDeckId);
    read("honor", supporter.honor, HonorInfo::createHonorInfo);
    supporter.favorite = favorite;

    const JSON::Value card = json.getValue("card");
    createUserCardInfo(card, supporter.card);
    const FieldReader readCard(card);
    readCard("image_file_s1", supporter.imageFileS1);
    readCard("image_file_l1", supporter.imageFileL1);
    setSpecialAbilitySlotData(card, supporter.attachmentSlotSpecialFlags,
                              supporter.card.specialAbilitySlotStatus);

    // The unit's own support skill comes first, then those of the units attached to it.
    if (supporter.card.support_skill_status() == UserCardInfo::kSupportSkillEnabled)
        supporter.supportSkillIds.push_back(supporter.card.supportSkill.skillId);
    for (JSON::Value id : json.getValue("attachment_support_skill_ids"))
        supporter.supportSkillIds.push_back(JSON::getInteger32(id));
    for (JSON::Value id : json.getValue("attachment_user_card_ids"))
        supporter.attachedUserCardIds.push_back(JSON::getInteger64(id));

    if (json.getValue("gold_badge_count")) createFriendship(json, supporter);
}

void GameStruct::createFriendship(JSON::Value json, Friendship& friendship)
{
    const FieldReader read(json);
    read("gold_badge_count", friendship.goldBadgeCount);
    read("silver_badge_count", friendship.silverBadgeCount);
    read("to_fellow_rank", friendship.toFellowRank);
    read("from_fellow_rank", friendship.fromFellowRank);
    read("from_fellow_quest_count", friendship.fromFellowQuestCount);
    read("to_fellow_quest_count", friendship.toFellowQuestCount);
    read("fellow_rankup_quest_count", friendship.fellowRankupQuestCount);
    read("fellow_min_quest_count", friendship.fellowMinQuestCount);
    read("gold_bonus", friendship.goldBonus);
    read("exp_bonus", friendship.expBonus);
    read("status_bonus", friendship.statusBonus);
}

float Friendship::rankUpPercent() const
{
    const int64_t span = int64_t{fellowRankupQuestCount} - fellowMinQuestCount;
    if (fellowRankupQuestCount < 1 || span <= 0) return 100;
    const int64_t done = int64_t{toFellowQuestCount} - fellowMinQuestCount;
    return 100 * static_cast<float>(done) / static_cast<float>(span);
}

bool HonorInfo::createHonorInfo(JSON::Value json, HonorInfo& honor)
{
    const FieldReader read(json);
    read("id", honor.id);
    read("frame_type", honor.frameType);
    read("title", honor.title);
    return true;
}

HonorInfo GetParsedHonorInfo(JSON::Value json)
{
    HonorInfo honor;
    HonorInfo::createHonorInfo(json, honor);
    return honor;
}

HonorInfo GetParsedHonorInfo(const HttpConnector& connector)
{
    return GetParsedHonorInfo(connector.answer());
}
