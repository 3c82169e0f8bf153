#include "game/core/util/GameUtil.h"

#include "framework/core/time/Clock.h"
#include "framework/platform/GXNotificationManager.h"
#include "game/core/app/AppStep.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserInfo.h"

#include <algorithm>

using Notification::GXNotificationManager;

namespace {

constexpr const char* kStaminaKey = "LocalNotification";
constexpr const char* kFrogKey = "FrogNotification";

const AppStep kLeft(AppMoment::Background, [] { GameUtil::getInstance()->registLocalNotification(); });
const AppStep kBack(AppMoment::Foreground, [] { GameUtil::getInstance()->unregistLocalNotification(); });

/// Somebody who never got beyond the title isn't called back.
bool hasPlayer()
{
    return !PersonalDatabase::getInstance()->getUUID().value_or("").empty();
}

LiteralReader readTexts()
{
    return LiteralReader::createWithFileName("system_config.json");
}

void plan(const char* key, int32_t seconds, const std::string& message)
{
    GXNotificationManager::getInstance().registLocalNotification(gorvanBase::Clock::seconds() + seconds, key,
                                                                 message);
}

void cancel(const char* key)
{
    if (hasPlayer()) GXNotificationManager::getInstance().cancelLocalNotification(key);
}

} // namespace

void GameUtil::updateFullStaminaRecoveryTime(int32_t seconds)
{
    secondsUntilFull_ = seconds;
    setAt_ = gorvanBase::Clock::milliseconds();
}

void GameUtil::updateStaminaRecoveryTime(const UserInfo& user)
{
    updateFullStaminaRecoveryTime(user.staminaFullRecoverSecond);
    unregistLocalNotification();
}

int32_t GameUtil::updateStaminaRecovertyElapsedTime()
{
    // Below 0 when the device's clock was set back.
    return std::max(0, static_cast<int32_t>((gorvanBase::Clock::milliseconds() - setAt_) / 1000));
}

int32_t GameUtil::getRemainingTimeToStaminaRecovery()
{
    return std::max(0, secondsUntilFull_ - updateStaminaRecovertyElapsedTime());
}

void GameUtil::registLocalNotification()
{
    if (secondsUntilFull_ < 0 || !PersonalDatabase::getInstance()->getAppConfig().localNotification) return;
    unregistLocalNotification();
    const int32_t remaining = getRemainingTimeToStaminaRecovery();
    if (remaining == 0 || !hasPlayer()) return;
    const LiteralReader texts = readTexts();
    plan(kStaminaKey, remaining,
         texts ? texts.getString("local_notification_message") : "行動力が全回復したぞッ！");
}

void GameUtil::unregistLocalNotification()
{
    if (secondsUntilFull_ >= 0) cancel(kStaminaKey);
}

void GameUtil::registFrogNotification(int32_t seconds)
{
    unregistFrogNotification();
    if (!PersonalDatabase::getInstance()->getAppConfig().frogNotification) return;
    if (seconds <= 0 || !hasPlayer()) return;
    const LiteralReader texts = readTexts();
    plan(kFrogKey, seconds,
         texts ? texts.getString("frog_notification1") + texts.getString("frog_notification2")
               : "ZNF財団の者です。噴水にカエルが発生しました。");
}

void GameUtil::unregistFrogNotification()
{
    cancel(kFrogKey);
}
