#include "quest/map/FreshStageMap.h"

#include "framework/core/time/Clock.h"
#include "game/core/config/DateLineData.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"

namespace {

using Method = RequestFront::Method;
using Reader = void (StageMapData::*)(JSON::Value);

void askForStages(RequestFront& screen, const char* path, Reader read, const ScreenCall<>& then,
                  const RequestFront::Options& options = {})
{
    const auto keep = [read, then](RequestFront& screen, JSON::Value answer) {
        DateLineData::sharedData().setForceReturnTime(answer);
        (StageMapData::sharedData().*read)(answer);
        then(screen);
    };
    screen.ask(Method::kGet, path, keep, options);
}

/// A list stays marked for reloading until it has come.
ScreenCall<> markingLoaded(int part, const ScreenCall<>& then)
{
    return [part, then](RequestFront& screen) {
        StageMapData::sSetReloadFlag(false, part);
        StageMapData::sharedData().setStatus(StageMapData::kLoaded);
        then(screen);
    };
}

} // namespace

void Fresh::stageMap(RequestFront& screen, int part, const ScreenCall<>& then)
{
    if (PersonalDatabase::getInstance()->userAction().randomQuestEndAt < gorvanBase::Clock::seconds())
        StageMapData::sSetReloadRandomFlag(true);

    if (StageMapData::sharedData().getStatus() == StageMapData::kNotLoaded ||
        StageMapData::sGetReloadFlag(part))
        return requestStageMap(screen, part, then);
    if (StageMapData::sGetReloadRandomFlag()) return requestRandomQuestInfo(screen, then);
    then(screen);
}

void Fresh::supporters(RequestFront& screen, const ScreenCall<>& then)
{
    QuestSupportersData& supporters = QuestSupportersData::sharedData();
    if (supporters.getStatus() == QuestSupportersData::kLoaded) return then(screen);
    screen.ask(Method::kGet, QuestSupportersData::HOST_SUPPORTERS,
               [&supporters, then](RequestFront& screen, JSON::Value answer) {
                   supporters.setHttpResponse(answer);
                   supporters.setStatus(QuestSupportersData::kLoaded);
                   then(screen);
               });
}

void Fresh::requestStageMap(RequestFront& screen, int part, const ScreenCall<>& then)
{
    const ScreenCall<> loaded = markingLoaded(part, then);
    switch (part) {
    case StagePart::kSpecial:
        return askForStages(screen, StageMapData::kSpecialPath, &StageMapData::setHttpResponseSpecial,
                            [loaded](RequestFront& screen) { requestRandomQuestInfo(screen, loaded); });
    case StagePart::kTicket:
        return askForStages(screen, StageMapData::kTicketPath, &StageMapData::setHttpResponseTicket, loaded);
    default:
        return askForStages(screen, StageMapData::kStoryPath, &StageMapData::setHttpResponseBulkCopy, loaded);
    }
}

void Fresh::requestSpecialStage(RequestFront& screen, int stageId, const ScreenCall<>& then)
{
    // One stage can only be renewed in a list that is there.
    if (!StageMapData::sharedData().mGetStageMapSpotInfo(StagePart::kSpecial, stageId))
        return requestStageMap(screen, StagePart::kSpecial, then);
    screen.ask(Method::kGet, fill("/stage_maps/%d", {stageId}),
               [then](RequestFront& screen, JSON::Value answer) {
                   DateLineData::sharedData().setForceReturnTime(answer);
                   if (JSON::getBool(answer, "reacquire") || JSON::getBool(answer, "deleted"))
                       return requestStageMap(screen, StagePart::kSpecial, then);
                   StageMapData::sharedData().setHttpResponseSingle(answer);
                   markingLoaded(StagePart::kSpecial, then)(screen);
               });
}

void Fresh::requestRandomQuestInfo(RequestFront& screen, const ScreenCall<>& then)
{
    const auto drawn = [then](RequestFront& screen) {
        StageMapData::sSetReloadRandomFlag(false);
        then(screen);
    };
    // All other stages can be played without it.
    const auto refused = [then](RequestFront& screen, const Refusal&) { then(screen); };
    askForStages(screen, StageMapData::kRandomPath, &StageMapData::setHttpResponseRandom, drawn,
                 {.refused = refused});
}

void Fresh::requestAnimeMaps(RequestFront& screen, const ScreenCall<>& then)
{
    askForStages(screen, StageMapData::kAnimeMapsPath, &StageMapData::setHttpResponseAnimeSPMap, then);
}
