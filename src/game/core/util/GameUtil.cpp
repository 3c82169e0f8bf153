#include "game/core/util/GameUtil.h"

#include "framework/core/time/Clock.h"
#include "game/core/records/UserInfo.h"

#include <algorithm>

void GameUtil::updateFullStaminaRecoveryTime(int32_t seconds)
{
    secondsUntilFull_ = seconds;
    setAt_ = gorvanBase::Clock::milliseconds();
}

void GameUtil::updateStaminaRecoveryTime(const UserInfo& user)
{
    updateFullStaminaRecoveryTime(user.staminaFullRecoverSecond);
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
