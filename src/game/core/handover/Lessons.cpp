#include "game/core/handover/Lessons.h"

#include "game/core/app/AppStep.h"

/// One that was cut short would otherwise catch the player who comes next.
static const AppStep forgetLessons(AppMoment::StartOver, [] {
    using namespace Lessons;
    Home::sCurrentTutorialStep = Home::kNone;
    Present::sIsTutorial = false;
    Mission::sbTutorialMode = false;
    GashaIndex::sCurrentTutorialStep = GashaIndex::kNone;
    Gasha::sCurrentTutorialStep = Gasha::kNone;
    QuestStageIndex::sCurrentTutorialStep = QuestStageIndex::kNone;
    QuestDeckSelect::sTutorialSupporterId = QuestDeckSelect::kFirstGuest;
    UnitMenu::sCurrentTutorialStep = UnitMenu::kNone;
    Unit::sTutorialState = Unit::kMenuAndFusion;
    AbilityHelp::abilityHelpAction = AbilityHelp::abilitySlotHelpAction = false;
    UnitDeckEdit::sRequestQuestEditTutorial = false;
});
