#include "game/core/handover/HomeState.h"

#include "game/core/app/AppStep.h"

/// Tomorrow there is something new to see.
static const AppStep forgetLogin(AppMoment::StartOver, [] { HomeState::sUserLogin = false; });

void HomeState::updateMissionState(JSON::Value answer)
{
    const JSON::Value mission = answer.getValue("mission");
    sMissionInformation = JSON::getString(mission, "mission_information");
    if (mission.isObject()) sReceivableMissionCount = JSON::getInteger32(mission, "receivable_count");
}
