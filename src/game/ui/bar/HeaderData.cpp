#include "game/ui/bar/HeaderData.h"

#include "engine/base/immortal.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/GameStruct.h"
#include "game/core/util/GameUtil.h"
#include "game/core/util/UtilFunc.h"

#include <limits>
#include <optional>

namespace {

/// What is owned after a change of it: never less than nothing.
int32_t balance(int32_t owned, int32_t change)
{
    constexpr int64_t kMost = std::numeric_limits<int32_t>::max();
    return static_cast<int32_t>(std::clamp<int64_t>(int64_t{owned} + change, 0, kMost));
}

} // namespace

HeaderData& HeaderData::getData()
{
    static HeaderData& data = engine::immortal<HeaderData>();
    return data;
}

bool HeaderData::takeCurrentUser(JSON::Value answer)
{
    const JSON::Value json = answer.getMember("current_user");
    if (!json.isObject()) return false;
    UserInfo user;
    GameStruct::createUserInfo(json, user);
    getData().initData(user);
    ++getData().takenCount_;
    return true;
}

void HeaderData::initData(const UserInfo& user)
{
    std::string nickname = user.nickname.empty() ? user_.nickname : user.nickname;
    user_ = user;
    user_.nickname = std::move(nickname);
    GameUtil::getInstance()->updateStaminaRecoveryTime(user);
}

void HeaderData::setupUserInfo(UserInfo& user)
{
    addStamina(0); // or a record that comes back here would lose what has recovered meanwhile
    user.dpoint = user_.dpoint;
    user.currentMoney = user_.currentMoney;
    user.maxMoney = user_.maxMoney;
    user.level = user_.level;
    user.stamina = user_.stamina;
    user.maxStamina = user_.maxStamina;
    user.staminaRecoverySecond = user_.staminaRecoverySecond;
    user.staminaFullRecoverSecond = user_.staminaFullRecoverSecond;
    user.cardCount = user_.cardCount;
    user.cardCapacity = user_.cardCapacity;
    user.maxCost = user_.maxCost;
    user.nickname = user_.nickname;
    user.tuteeTutorialQuest = user_.tuteeTutorialQuest;
    user.questTickets = user_.questTickets;
}

// Experience
// -------------------------------------------------------------------------------------------------

float HeaderData::getExpRatio() const
{
    if (getExpInLevel() <= 0) return 0;
    return static_cast<float>(getExpInLevel()) / static_cast<float>(getExpSpan());
}

int HeaderData::getExpMeterNum() const
{
    constexpr int kFull = 9;
    const float ratio = getExpRatio();
    for (int i = 0; i <= kFull; ++i)
        if (static_cast<float>(i) / kFull >= ratio) return i;
    return -1;
}

// Money
// ------------------------------------------------------------------------------------------------------

int32_t HeaderData::addPoint(int32_t points)
{
    return user_.dpoint = balance(user_.dpoint, points);
}

void HeaderData::setMoney(int32_t money)
{
    user_.currentMoney = std::max(0, money);
}

int32_t HeaderData::addMoney(int32_t money)
{
    return user_.currentMoney = balance(user_.currentMoney, money);
}

std::string HeaderData::getMoneyCommaSeparate() const
{
    std::string text = std::to_string(user_.currentMoney);
    for (size_t i = text.size(); i > 3;)
        text.insert(i -= 3, 1, ',');
    return text;
}

// Stamina
// ----------------------------------------------------------------------------------------------------

std::string HeaderData::Time::getFormat() const
{
    if (hours > 0) return fill("あと %d:%02d:%02d", {hours, minutes, seconds});
    if (minutes > 0) return fill("あと%d分%02d秒", {minutes, seconds});
    if (seconds > 0) return fill("あと%d秒", {seconds});
    return {};
}

HeaderData::Time HeaderData::convertTime(int seconds)
{
    return {seconds / 3600, seconds % 3600 / 60, seconds % 60};
}

int32_t HeaderData::getCurrentStamina(Time* untilNext)
{
    const int32_t each = user_.staminaRecoverySecond;
    if (each <= 0 || user_.stamina >= user_.maxStamina) return user_.stamina;

    // The point that was on its way had already been waited for when the server told the stamina.
    const int32_t waitedBefore = (each - user_.staminaFullRecoverSecond % each) % each;
    const int32_t waited = GameUtil::getInstance()->updateStaminaRecovertyElapsedTime() + waitedBefore;
    const int32_t now = user_.stamina + waited / each;
    if (now >= user_.maxStamina) {
        staminaRecoveryAll(false);
        return user_.maxStamina;
    }
    if (untilNext) *untilNext = convertTime(each - waited % each);
    return now;
}

float HeaderData::getStaminaPercent()
{
    if (user_.maxStamina <= 0) return 0;
    return static_cast<float>(getCurrentStamina()) / static_cast<float>(user_.maxStamina) * 100;
}

int32_t HeaderData::addStamina(int32_t points)
{
    const int32_t before = getCurrentStamina();
    if (before >= user_.maxStamina) {
        const int32_t missing = user_.maxStamina - before - points;
        user_.staminaFullRecoverSecond = std::max(0, missing * user_.staminaRecoverySecond);
    } else {
        const int32_t elapsed = GameUtil::getInstance()->updateStaminaRecovertyElapsedTime();
        const int32_t remaining = std::max(0, user_.staminaFullRecoverSecond - elapsed);
        user_.staminaFullRecoverSecond = std::max(0, remaining - points * user_.staminaRecoverySecond);
    }
    user_.stamina = std::max(0, before + points);
    GameUtil::getInstance()->updateFullStaminaRecoveryTime(user_.staminaFullRecoverSecond);
    return user_.stamina;
}

void HeaderData::staminaRecoveryAll(bool overflow)
{
    user_.stamina =
        overflow ? std::min(getCurrentStamina() + user_.maxStamina, 2 * user_.maxStamina) : user_.maxStamina;
    user_.staminaFullRecoverSecond = 0;
    GameUtil::getInstance()->updateFullStaminaRecoveryTime(0);
}

// Quest tickets
// ----------------------------------------------------------------------------------------------

HeaderData::Ticket HeaderData::judgeTicket(const QuestTicketInfo* ticket)
{
    if (!ticket) return Ticket::Expired;
    if (!ticket->expiration.empty() && isCurrentTicketExpired(ticket->expiration)) return Ticket::Expired;
    const bool isForAPeriod = ticket->ticketType == QuestTicketInfo::kForAPeriod;
    if (isForAPeriod && !isCurrentTicketExpired(ticket->lastValidPeriod)) return Ticket::Open;
    if (ticket->quantity >= 1) return Ticket::Spend;
    return isForAPeriod ? Ticket::TimeIsUp : Ticket::NoneLeft;
}

const QuestTicketInfo* HeaderData::getUserQuestTicket(int stageId) const
{
    const QuestTicketInfo* best = nullptr;
    for (const QuestTicketInfo& ticket : user_.questTickets)
        if (ticket.stageId == stageId && (!best || judgeTicket(best) < judgeTicket(&ticket))) best = &ticket;
    return best;
}

void HeaderData::spendQuestTicket(int stageId)
{
    const QuestTicketInfo* best = getUserQuestTicket(stageId);
    for (QuestTicketInfo& ticket : user_.questTickets)
        if (&ticket == best && ticket.quantity > 0) --ticket.quantity;
}

bool HeaderData::isCurrentTicketExpired(const std::string& time)
{
    const std::optional<int64_t> end = UtilFunc::parseTime(time, "%Y-%m-%d %H:%M:%S");
    return !end || *end < gorvanBase::Clock::seconds();
}

int HeaderData::getUserQuestTicketsCount() const
{
    int count = 0;
    for (const QuestTicketInfo& ticket : user_.questTickets)
        if (ticket.expiration.empty() || !isCurrentTicketExpired(ticket.expiration)) count += ticket.quantity;
    return count;
}

bool HeaderData::hasTicketInPeriod() const
{
    return std::ranges::any_of(user_.questTickets, [](const QuestTicketInfo& ticket) {
        return ticket.ticketType == QuestTicketInfo::kForAPeriod && !ticket.lastValidPeriod.empty() &&
               !isCurrentTicketExpired(ticket.lastValidPeriod);
    });
}
