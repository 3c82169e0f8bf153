#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/MapInfo.h"
#include "game/core/records/RewardInfo.h"

#include <vector>

struct BoxGashaInfo;
struct CeeLoInfo;
struct Friendship;
struct GashaBonusResult;
struct GashaInfo;
struct ImitateUserCardInfo;
struct PaymentGashaBeginnersInfo;
struct PaymentGashaBeginnersLimitedTimeInfo;
struct PaymentGashaInfo;
struct QuestTicketInfo;
struct SupporterInfo;
struct TicketGashaInfo;
struct TrialPaymentGashaInfo;
struct UserDeckInfo;
struct UserInfo;

namespace JSON {
class FieldReader;
}

/// Reads the objects of an answer into the game's records.
///
///     UserInfo user;
///     GameStruct::createUserInfo(connector.answer().getValue("current_user"), user);
///
/// No answer fails: what is missing or of another kind than expected reads as 0, false or empty. Times stay
/// as the server sends them.
namespace GameStruct {

/// The player as read last; isn't loaded before the first answer that tells.
extern UserInfo sCurrentUserReservdword;

void createUserInfo(JSON::Value json, UserInfo& user);
/// Only that: the player as read last stays.
void readUserInfo(const JSON::FieldReader& read, UserInfo& user);
void createQuestTicketInfo(JSON::Value json, QuestTicketInfo& ticket);

/// False, and hardly anything is read, for a unit that stays out of its character battle, or when this is no
/// unit.
bool createUserCardInfo(JSON::Value json, UserCardInfo& card);
void createCardInfo(JSON::Value json, CardInfo& card);
void createCharacterInfo(JSON::Value json, CharacterInfo& character);
void createAbilitySlotInfo(JSON::Value json, AbilitySlotInfo& slot);
void createLeaderSkillInfo(JSON::Value json, SkillInfo& skill);
void createLinkSkillInfo(JSON::Value json, SkillInfo& skill);
/// A unit's link skill, or else its leader skill.
void createLeaderSkillOrLinkSkillInfo(JSON::Value unit, SkillInfo& skill);
// The levels of these two stand beside them in the unit.
void createCommandSkillInfo(JSON::Value unit, JSON::Value json, SkillInfo& skill);
void createSupportSkillInfo(JSON::Value unit, JSON::Value json, SkillInfo& skill);

/// `favorite` is told by the list that the supporter stands in.
void createSupporterInfo(JSON::Value json, SupporterInfo& supporter, bool favorite = false);
/// Stands in the object of a friend.
void createFriendship(JSON::Value json, Friendship& friendship);
void setSpecialAbilitySlotData(JSON::Value unit, std::vector<bool>& specialFlags, int32_t& status);

// Add the units that are attached to a unit.
void createAttachments(JSON::Value unit, std::vector<UserCardInfo>& attachments);
void createImitateAttachments(JSON::Value unit, std::vector<ImitateUserCardInfo>& attachments);
void createImitateUserCardInfo(JSON::Value json, ImitateUserCardInfo& card);

void createUserDeckInfo(JSON::Value json, UserDeckInfo& deck);
/// A team that the player has put aside.
void createSavedDeckInfo(JSON::Value json, UserDeckInfo& deck);

// The stage map and the home screen.
void createEvent(JSON::Value json, MapInfo::Event& event);
void createStageInfo(JSON::Value json, MapInfo::StageInfo& stage);
void createNotice(JSON::Value json, MapInfo::Notice& notice);
void createBannerInfo(JSON::Value json, BannerInfo& banner);

// Missions, bingo and exchanges.
void createRewardInfo(JSON::Value json, RewardInfo& reward);
void createBingoInfo(JSON::Value json, BingoInfo& bingo, size_t rows, size_t columns);
void createBingoRewardInfo(JSON::Value json, BingoInfo::BingoRewardInfo& reward);
void createDailyMissionInfo(JSON::Value json, DailyMissionInfo& mission);
void createDailyMissionInfomations(JSON::Value answer, std::vector<DailyMissionInfo>& missions);
void createDailyMissionRewardInfo(JSON::Value json, DailyMissionInfo::DailyMissionRewardInfo& reward);
void createDailyMissionRewardInfomations(JSON::Value answer,
                                         std::vector<DailyMissionInfo::DailyMissionRewardInfo>& rewards);
void createExchangeRecipe(JSON::Value json, ExchangeItemRecipe& recipe);

// The gacha.
void createGashaBonusResult(JSON::Value json, GashaBonusResult& bonus);
void createGashaInfo(JSON::Value json, GashaInfo& gasha);
void createTicketGashaInfo(JSON::Value json, TicketGashaInfo& gasha);
void createGashaPaymentInfo(JSON::Value json, PaymentGashaInfo& gasha);
void createGashaPaymentBeginnersInfo(JSON::Value json, PaymentGashaBeginnersInfo& gasha);
void createGashaPaymentBeginnersLimitedTimeInfo(JSON::Value json,
                                                PaymentGashaBeginnersLimitedTimeInfo& gasha);
void createGashaPaymentBeginnersLimitedTimeInfomations(
    JSON::Value list, std::vector<PaymentGashaBeginnersLimitedTimeInfo>& gashas);
void createBoxGashaPackPaymentInfo(JSON::Value json, BoxGashaInfo& gasha);
void createCeeLoInfo(JSON::Value json, CeeLoInfo& ceeLo);
void createTrialGashaInfo(JSON::Value json, TrialPaymentGashaInfo& gasha);

} // namespace GameStruct
