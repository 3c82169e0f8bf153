#include "home/missions/MissionTarget.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/UnitRows.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapInfo.h"

namespace {

void openStages(int part)
{
    MapPlace::goToPart(part);
    ScreenRegister::open("StageListScene", ScreenChange::Top);
}

/// The menu of the units lies below, for the way back.
void openOverUnitMenu(UnitRows::Row row)
{
    ScreenRegister::open("UnitMenuScene", ScreenChange::Top);
    UnitRows::open(row);
}

} // namespace

void MissionTarget::open(int32_t destination)
{
    enum { kSpecial = 1, kFusion, kTeam, kLimitBreak, kSideMap, kGacha, kStory };
    enum { kSlots = 8, kBreakSkills, kVariableSlots, kAssistSlot, kItems, kUnitSale, kGifts };
    switch (destination) {
    case kSpecial: return openStages(StagePart::kSpecial);
    case kFusion: return openOverUnitMenu(UnitRows::kFusion);
    case kTeam: return openOverUnitMenu(UnitRows::kTeams);
    case kLimitBreak: return openOverUnitMenu(UnitRows::kLimitBreak);
    case kSideMap: return openStages(StagePart::kAnime4);
    case kGacha: ScreenRegister::open("GashaIndexScene", ScreenChange::Top); return;
    case kStory: return openStages(StagePart::kStory);
    case kSlots: return openOverUnitMenu(UnitRows::kAbilitySlots);
    case kBreakSkills: return openOverUnitMenu(UnitRows::kBreakSkills);
    case kVariableSlots: return openOverUnitMenu(UnitRows::kVariableSlots);
    case kAssistSlot: return openOverUnitMenu(UnitRows::kAssistSlots);
    case kItems: return openOverUnitMenu(UnitRows::kItems);
    case kUnitSale: return openOverUnitMenu(UnitRows::kUnitSale);
    case kGifts: ScreenRegister::open("PresentScene"); return;
    default: return;
    }
}
