// What the lines of the developers' menu do.

#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/DungeonData.h"
#include "debug/screens/DebugAdvMultiScene.h"
#include "debug/screens/DebugSSD.h"
#include "debug/screens/DebugScene.h"
#include "debug/screens/DivergenceQuestResultScene.h"
#include "debug/screens/chooseFirstBattle.h"
#include "engine/director/director.h"
#include "events/festival/BattleFierceStartConnection.h"
#include "events/festival/FestivalTeam.h"
#include "framework/core/io/Directory.h"
#include "game/core/handover/DebugData.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/SpareKey.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/resources/ResourceDownloader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/MapPlace.h"
#include "tutorial/TutorialScene.h"

#include <algorithm>

using namespace engine;

namespace {

/// A line that opens a screen, with what that finds when it comes.
struct Way {
    // The same number as in DebugScene::Item.
    int tag;
    const char* screen;
    ScreenChange change = ScreenChange::Replace;
    // Called just before the screen is opened, so that the static values it sets are there when
    // the screen starts. Null where nothing has to be set.
    void (*prepare)() = nullptr;
};

/// The lesson ends in this menu.
void returnFromLesson()
{
    TutorialScene::setDebugModeEnable(true);
}

// As a template parameter the lesson becomes part of the function, which leaves a function without
// arguments, as Way::prepare needs. The templates below work the same way.
template <int32_t lesson>
void chooseBattle()
{
    chooseFirstBattle(lesson);
}

// Opens no screen itself: it sets the step of the home lesson, and the entry in kWays names the
// screen that follows.
template <Lessons::Home::Step step>
void teachAtHome()
{
    returnFromLesson();
    Lessons::Home::sCurrentTutorialStep = step;
}

template <Lessons::Unit::State state>
void teachUnits()
{
    returnFromLesson();
    Lessons::Unit::sTutorialState = state;
}

// Chooses the same battle as chooseBattle<kTutorialFling>, but turns on the tutorial's debug mode
// first. That is the difference between tags 39 and 24.
void chooseFirstQuest()
{
    returnFromLesson();
    chooseFirstBattle(kTutorialFling);
}

// DebugSSD empties the file name when it starts, so the name is set again at each tap.
void chooseMovie()
{
    SoundManager::getAudio()->playBGM("promotion_bgm.ogg");
    DebugSSD::sFileName = "tutorial_pv_0002_with_bgm_root.ssd";
}

// Both flags are static and keep their values between visits, so both are written each time: tag 4
// has to clear the lesson that tag 34 may have set.
template <bool withLesson>
void chooseResult()
{
    DivergenceQuestResultScene::setDebugModeEnable(true);
    DivergenceQuestResultScene::setTutorialMode(withLesson);
}

/// The player's first team, as far as there are places.
void chooseFestivalTeam()
{
    FestivalTeam team;
    // Without a first deck the team keeps its default members.
    if (const UserDeckInfo* own = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0))
        for (int place = 0; place < FestivalTeam::kPlaces; ++place)
            if (const UserCardInfo& card = own->members[place].card; card.userCardId != 0)
                team.members[place] = card;
    BattleFierceStartConnection::festivalTeam = team;
}

// Sets part, content and stage map together, so that the three describe one place before
// StageListScene opens.
void chooseFirstStage()
{
    MapPlace::sSetLastPartId(10);
    MapPlace::sSetLastContentId(10001);
    MapPlace::sSetLastStageMapId(100110001);
}

// One entry for each tag that just opens a screen. Those that end with popScene(), such as
// CheatScene and DebugSSD, need Push, so that this menu is still below them to return to. The
// lambdas capture nothing, and so convert to the plain function pointer in Way.
constexpr Way kWays[] = {
    {3, "QuestBridgeDebugScene"},
    {4, "DivergenceQuestResultScene", ScreenChange::Push, chooseResult<false>},
    {5, "DebugAdvScene", ScreenChange::Push},
    {6, "DebugAdvMultiScene"},
    {10, "GameRegulationScene"},
    {11, "ChangeGameRegulationScene"},
    {12, "CheatScene", ScreenChange::Push},
    {13, "FontCheckScene"},
    {14, "ResourceDownloadScene", ScreenChange::Replace,
     [] { ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kEverything); }},
    {15, "ResourcesDownloadAnimationTestScene"},
    {17, "FestivalScene"},
    {18, "FestivalReadyScene"},
    {19, "BattleFierceStartConnection", ScreenChange::Replace, chooseFestivalTeam},
    {20, "ButtonAnimationTestScene"},
    {22, "DebugSSD", ScreenChange::Push, chooseMovie},
    {23, "TutorialSelectUnitScene", ScreenChange::Replace, returnFromLesson},
    {24, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialFling>},
    {25, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialSmash>},
    {26, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialBoss>},
    {27, "MyPageScene", ScreenChange::Replace, teachAtHome<Lessons::Home::kUnit>},
    {28, "MyPageScene", ScreenChange::Replace, teachAtHome<Lessons::Home::kGasha>},
    {30, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialUnitDrop>},
    {31, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialItemDrop>},
    {32, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialSkill>},
    {33, "TutorialQuestInitScene", ScreenChange::Replace, chooseBattle<kTutorialBackAttack>},
    {34, "DivergenceQuestResultScene", ScreenChange::Replace, chooseResult<true>},
    {36, "UnitTutorialScene", ScreenChange::Replace, teachUnits<Lessons::Unit::kTeam>},
    {37, "UnitTutorialScene", ScreenChange::Replace, teachUnits<Lessons::Unit::kLimitBreak>},
    {38, "TutorialScene", ScreenChange::Replace, [] { TutorialScene::setDebugModeEnable(false); }},
    {39, "TutorialQuestInitScene", ScreenChange::Replace, chooseFirstQuest},
    {40, "StageListScene", ScreenChange::Replace, chooseFirstStage},
    {41, "UnitDeckEditScene"},
    {42, "TutorialIntroScene", ScreenChange::Replace, returnFromLesson},
    {43, "PointEventScene"},
    {45, "QuestResultLevelUpTestScene"},
    {53, "TestDeviceInfoScene", ScreenChange::Push},
    {54, "TestUnitBoxMaxPopupQuest1Scene"},
};

// Opens the battle screen only if a battle was saved, and then calls startResume() before it.
// Without one the player lands on MyPageScene.
void resumeBattle()
{
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    const bool hasBattle = saved.hasResumeData();
    if (hasBattle) saved.startResume();
    ScreenRegister::open(hasBattle ? "BattleDeckScene" : "MyPageScene");
}

} // namespace

// Handles the taps of all the menus. Tags listed in kWays open a screen and are done; what is left
// goes to the switch, where an unknown tag does nothing. A new line that merely opens a screen
// needs an entry in kWays and one in a menu's table.
void DebugScene::menuCallback(int tag)
{
    // Cleared at every tap, whichever line it was, so that no earlier preview carries over into
    // what is opened next.
    gGetDebugData().isStoryPreview = false;
    DungeonData::sharedData();

    // Searches by the tag member alone. Tag 22, for example, finds the entry of DebugSSD:
    // chooseMovie() sets the file name, and then the screen is pushed. A tag in kWays never
    // reaches the switch below.
    if (const auto way = std::ranges::find(kWays, tag, &Way::tag); way != std::end(kWays)) {
        if (way->prepare) way->prepare();
        ScreenRegister::open(way->screen, way->change);
        return;
    }
    switch (tag) {
    case 1: return showSubMenu(kQuestMenu);
    case 2: return resetNewQuests();
    // The mode goes round from one scenario to one chapter to all and back. The scene is replaced
    // by a new one because the line's text, which names the mode, is made only when the list is
    // built.
    case 7: DebugAdvMultiScene::agingModeChange(); return replaceScene<DebugScene>();
    case 16: return showSubMenu(kFestivalMenu);
    case 21: return showSubMenu(kTutorialMenu);
    case 44: return resumeBattle();
    case 46:
        KemoDialog::createDialogOK("初回チュートリアルの\nリセットをしました")->mShowDialog(this);
        PersonalDatabase::getInstance()->resetFirstActionTutee();
        return;
    case 47:
        // The method is handed to confirm() instead of being called here, because what it removes
        // can't be brought back.
        return confirm("ローカルDBを削除しますか？", "ローカルDB削除", &DebugScene::removeDatabaseConfirm);
    case 48:
        return confirm("魂チップ説明機能をリセットしますか？", "魂チップ説明リセット",
                       &DebugScene::resetSoulChipInformation);
    case 55: return Resource::ResourceDownloader::removeAllResource();
    // Opened anew for the same reason as with tag 7: the line shows ON or OFF.
    case 56: gGetDebugData().retries = !gGetDebugData().retries; return replaceScene<DebugScene>();
    default: return;
    }
}

void DebugScene::resetNewQuests()
{
    AnyPurposeQuestDatabase::clear();
    KemoDialog::createDialogOKWithTitle("done.", "stage list tutorial")->mShowDialog(this);
}

/// The game can't go on without its records. The next start begins with a new player.
void DebugScene::removeDatabaseConfirm()
{
    // The spare key goes along with the directory of the database, and the director is told to end
    // only after both removals.
    SpareKey::remove();
    gorvanBase::IO::Directory::remove(DatabaseConnector::path());
    Director::get().end();
}

void DebugScene::resetSoulChipInformation()
{
    // Stored before the dialog is made, so the message speaks of something already done.
    AnyPurposeQuestDatabase::saveSoulChipTutorial(0);
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("魂チップ説明機能をリセットしました。");
    dialog->mSetGrayOut(false);
    dialog->mShowDialog(this);
}
