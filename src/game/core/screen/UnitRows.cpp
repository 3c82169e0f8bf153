/*
 * Opens the screen behind a row of the unit menu, always as a push, so that a pop leads back. Some
 * rows go to the tutorial screen instead while the player's record marks the visit as the first;
 * that flag is only read here.
 */
#include "game/core/screen/UnitRows.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"

using Kind = UserDeckData::Kind;

namespace {

/// A lesson can't go on while a filter lets nobody pass.
void push(const char* screen)
{
    // Done before `open`, because that builds the new screen at once.
    PersonalDatabase::getInstance()->resetFilter();
    ScreenRegister::open(screen, ScreenChange::Push);
}

void pushOrTeach(const char* screen, bool UserAction::*isFirst, Lessons::Unit::State lesson)
{
    if (!(PersonalDatabase::getInstance()->userAction().*isFirst)) return push(screen);
    // The push hands no data over, so the lesson is stored first.
    Lessons::Unit::sTutorialState = lesson;
    push("UnitTutorialScene");
}

} // namespace

void UnitRows::open(int row)
{
    switch (row) {
    case kUnitList: return push("UnitListScene");
    case kItems: return push("LimitBreakerListScene");
    case kFusion: return push("UnitCompScene");
    case kLimitBreak:
        return pushOrTeach("UnitLimitScene", &UserAction::isFirstUnitLimitVisit, Lessons::Unit::kLimitBreak);
    case kAbilitySlots:
        return pushOrTeach("AbilitySlotLvUpScene", &UserAction::isFirstAbilitySlotLvUp,
                           Lessons::Unit::kAbilitySlot);
    case kTeams: return openTeams(Kind::Normal);
    case kCharacterBattle: return openTeams(Kind::CharacterBattle);
    case kUnitSale: return push("UnitSellScene");
    case kBreakSkills: return push("UnitAntiSkillScene");
    case kVariableSlots: return push("UnitVariableScene");
    case kAssistSlots: return push("UnitAASScene");
    // An unknown row does nothing.
    default: return;
    }
}

void UnitRows::openTeams(Kind kind)
{
    // Both kinds of teams share one screen, so the kind has to be stored before it's built. Only
    // normal teams have a lesson.
    UserDeckData::sharedUserDeckData().kind = kind;
    if (kind != Kind::Normal) return push("UnitDeckEditScene");
    pushOrTeach("UnitDeckEditScene", &UserAction::isFirstDeckEdit, Lessons::Unit::kTeam);
}
