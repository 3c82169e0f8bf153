#pragma once

#include "game/core/net/Fresh.h"

/// The stage map and the supporters, for the screens that list stages and quests. Each call keeps what it
/// hears, and then goes on:
///
///     Fresh::stageMap(*this, part, &StageListScene::didFinishRequestStageMap);
namespace Fresh {

// These two go on at once when all is up to date.
void stageMap(RequestFront& screen, int part, const ScreenCall<>& then);
void supporters(RequestFront& screen, const ScreenCall<>& then);

// These ask in any case.
/// The list that the part belongs to; after the special stages also the random quest.
void requestStageMap(RequestFront& screen, int part, const ScreenCall<>& then);
/// One special stage, or all of them when the server says that more has changed.
void requestSpecialStage(RequestFront& screen, int stageId, const ScreenCall<>& then);
void requestRandomQuestInfo(RequestFront& screen, const ScreenCall<>& then);
void requestAnimeMaps(RequestFront& screen, const ScreenCall<>& then);

} // namespace Fresh
