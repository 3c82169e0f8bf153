#include "game/core/handover/Lessons.h"

void Lessons::forget()
{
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
}
