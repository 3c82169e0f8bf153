#include "home/missions/MissionTarget.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapInfo.h"

namespace {

void openStages(int part)
{
    MapPlace::goToPart(part);
    ScreenRegister::open("StageListScene", ScreenChange::Top);
}

/// The menu of the units lies below, for the way back.
void openOverUnitMenu(const char* screen)
{
    ScreenRegister::open("UnitMenuScene", ScreenChange::Top);
    ScreenRegister::open(screen, ScreenChange::Push);
}

/// A first visit begins with the lesson.
void openOrTeach(const char* screen, bool isFirstVisit, Lessons::Unit::State lesson)
{
    if (!isFirstVisit) return openOverUnitMenu(screen);
    Lessons::Unit::sTutorialState = lesson;
    openOverUnitMenu("UnitTutorialScene");
}

void openTeamEditing()
{
    UserDeckData::sharedUserDeckData().kind = UserDeckData::Kind::Normal;
    openOrTeach("UnitDeckEditScene", PersonalDatabase::getInstance()->userAction().isFirstDeckEdit,
                Lessons::Unit::kTeam);
}

} // namespace

void MissionTarget::open(int32_t destination)
{
    enum { kSpecial = 1, kFusion, kTeam, kLimitBreak, kSideMap, kGacha, kStory };
    switch (destination) {
    case kSpecial: return openStages(StagePart::kSpecial);
    case kFusion: return openOverUnitMenu("UnitCompScene");
    case kTeam: return openTeamEditing();
    case kLimitBreak:
        return openOrTeach("UnitLimitScene",
                           PersonalDatabase::getInstance()->userAction().isFirstUnitLimitVisit,
                           Lessons::Unit::kLimitBreak);
    case kSideMap: return openStages(StagePart::kAnime4);
    case kGacha: ScreenRegister::open("GashaIndexScene", ScreenChange::Top); return;
    case kStory: return openStages(StagePart::kStory);
    default: return;
    }
}
