#include "game/ui/bar/HeaderData.h"

#include "engine/base/immortal.h"
#include "framework/core/time/Clock.h"
#include "game/core/util/GameUtil.h"
#include "game/core/util/UtilFunc.h"

#include <limits>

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

void HeaderData::initData(const UserInfo& user)
{
    if (!user.nickname.empty()) nickname = user.nickname;
    level = user.level;
    maxMoney = user.maxMoney;
    maxCost = user.maxCost;
    cardCount = user.cardCount;
    cardCapacity = user.cardCapacity;
    keptDeckCount = user.maxUserKeptDeckCount;
    keptDeckCapacity = user.maxUserKeptDeckCapacity;
    tutorialQuestFlag = user.tuteeTutorialQuest;
    expInLevel_ = user.exp - user.minExp;
    expSpan_ = user.maxExp - user.minExp;
    point_ = user.dpoint;
    money_ = user.currentMoney;
    stamina_ = user.stamina;
    maxStamina_ = user.maxStamina;
    recoverySeconds_ = user.staminaRecoverySecond;
    fullRecoverySeconds_ = user.staminaFullRecoverSecond;
    questTickets_ = user.questTickets;
    GameUtil::getInstance()->updateStaminaRecoveryTime(user);
}

void HeaderData::setupUserInfo(UserInfo& user) const
{
    user.nickname = nickname;
    user.level = level;
    user.maxMoney = maxMoney;
    user.maxCost = maxCost;
    user.cardCount = cardCount;
    user.cardCapacity = cardCapacity;
    user.tuteeTutorialQuest = tutorialQuestFlag;
    user.dpoint = point_;
    user.currentMoney = money_;
    user.stamina = stamina_;
    user.maxStamina = maxStamina_;
    user.staminaRecoverySecond = recoverySeconds_;
    user.staminaFullRecoverSecond = fullRecoverySeconds_;
    user.questTickets = questTickets_;
}

// Experience
// -------------------------------------------------------------------------------------------------

float HeaderData::getExpRatio() const
{
    if (expInLevel_ <= 0) return 0;
    return static_cast<float>(expInLevel_) / static_cast<float>(expSpan_);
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
    return point_ = balance(point_, points);
}

void HeaderData::setMoney(int32_t money)
{
    money_ = std::max(0, money);
}

int32_t HeaderData::addMoney(int32_t money)
{
    return money_ = balance(money_, money);
}

std::string HeaderData::getMoneyCommaSeparate() const
{
    std::string text = std::to_string(money_);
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
    const int32_t each = recoverySeconds_;
    if (each <= 0 || stamina_ >= maxStamina_) return stamina_;

    // The point that was on its way had already been waited for when the server told the stamina.
    const int32_t waitedBefore = (each - fullRecoverySeconds_ % each) % each;
    const int32_t waited = GameUtil::getInstance()->updateStaminaRecovertyElapsedTime() + waitedBefore;
    const int32_t now = stamina_ + waited / each;
    if (now >= maxStamina_) {
        staminaRecoveryAll(false);
        return maxStamina_;
    }
    if (untilNext) *untilNext = convertTime(each - waited % each);
    return now;
}

float HeaderData::getStaminaPercent()
{
    if (maxStamina_ <= 0) return 0;
    return static_cast<float>(getCurrentStamina()) / static_cast<float>(maxStamina_) * 100;
}

int32_t HeaderData::addStamina(int32_t points)
{
    const int32_t before = getCurrentStamina();
    if (before >= maxStamina_) {
        const int32_t missing = maxStamina_ - before - points;
        fullRecoverySeconds_ = std::max(0, missing * recoverySeconds_);
    } else {
        const int32_t elapsed = GameUtil::getInstance()->updateStaminaRecovertyElapsedTime();
        const int32_t remaining = std::max(0, fullRecoverySeconds_ - elapsed);
        fullRecoverySeconds_ = std::max(0, remaining - points * recoverySeconds_);
    }
    stamina_ = std::max(0, before + points);
    GameUtil::getInstance()->updateFullStaminaRecoveryTime(fullRecoverySeconds_);
    return stamina_;
}

void HeaderData::staminaRecoveryAll(bool overflow)
{
    stamina_ = overflow ? std::min(stamina_ + maxStamina_, 2 * maxStamina_) : maxStamina_;
    fullRecoverySeconds_ = 0;
    GameUtil::getInstance()->updateFullStaminaRecoveryTime(0);
}

// Quest tickets
// ----------------------------------------------------------------------------------------------

const QuestTicketInfo* HeaderData::getUserQuestTicket(int stageId) const
{
    const auto found = std::ranges::find(questTickets_, stageId, &QuestTicketInfo::stageId);
    return found == questTickets_.end() ? nullptr : &*found;
}

bool HeaderData::isCurrentTicketExpired(const std::string& time)
{
    const std::optional<int64_t> end = UtilFunc::parseTime(time, "%Y-%m-%d %H:%M:%S");
    return !end || *end < gorvanBase::Clock::seconds();
}

int HeaderData::getUserQuestTicketsCount() const
{
    int count = 0;
    for (const QuestTicketInfo& ticket : questTickets_)
        if (ticket.expiration.empty() || !isCurrentTicketExpired(ticket.expiration)) count += ticket.quantity;
    return count;
}

bool HeaderData::hasTicketInPeriod() const
{
    constexpr int kForAPeriod = 2;
    return std::ranges::any_of(questTickets_, [](const QuestTicketInfo& ticket) {
        return ticket.ticketType == kForAPeriod && !ticket.lastValidPeriod.empty() &&
               !isCurrentTicketExpired(ticket.lastValidPeriod);
    });
}
