#include "units/box/UnitMenuScene.h"

#include "game/core/handover/Lessons.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/HeaderData.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

using namespace engine;
using Kind = UserDeckData::Kind;

namespace {

struct Teams : gorvanBase::GXScene<Teams> {};
struct Lesson : gorvanBase::GXScene<Lesson> {};
const RegisteredScreen<Teams> teams("UnitDeckEditScene");
const RegisteredScreen<Lesson> lesson("UnitTutorialScene");

class UnitMenu : public StageTest {
protected:
    UnitMenu()
    {
        for (const char* row : {"0001", "cb", "tb_id1", "tb_id2", "0003", "0004"})
            paintPictures({("unit_btn_top_" + std::string(row) + ".png").c_str()}, 266, 61);
        UserInfo player;
        HeaderData::getData().initData(player);
        open();
    }
    void open()
    {
        director.replaceAll(UnitMenuScene::scene());
        frames(90);
    }
    bool has(int row) const { return list()->getItemByTag(row); }
    GXListView* list() const
    {
        GXListView* found = nullptr;
        engine::visit(UnitMenuScene::thisInstance(), [&](Node* node) {
            if (auto* list = as<GXListView>(node)) found = list;
        });
        return found;
    }
    /// What is on stage afterwards.
    std::string_view tap(int row)
    {
        Hand::tap(list()->getItemByTag(row)->toWorld({100, 30}));
        frames(60);
        return ScreenRegister::runningName();
    }

    PlayerFiles files;
    MemoryAssets periods{
        MemoryAssets::Files{{"character_battle_period.json", R"({"start_at": 0, "end_at": 4000000000})"},
                            {"tower_battle_period.json",
                             R"([{"start_at": 0, "end_at": 1, "stage_id": 7, "difficulty": 1},
             {"start_at": 0, "end_at": 4000000000, "stage_id": 8, "difficulty": 1},
             {"start_at": 0, "end_at": 4000000000, "stage_id": 9, "difficulty": 2}])"}}};
};

} // namespace

TEST_F(UnitMenu, EachTeamOfAnEventIsEditedByItsOwnRow)
{
    PersonalDatabase::getInstance()->update(&UserAction::unitFilterType, 6);
    EXPECT_EQ(tap(21), "UnitDeckEditScene");
    EXPECT_EQ(UserDeckData::sharedUserDeckData().kind, Kind::TowerBattle);
    EXPECT_EQ(TeamVisit::sSelectTowerBattleStageId, 9);
    EXPECT_EQ(PersonalDatabase::getInstance()->userAction().unitFilterType, 0u);
    EXPECT_FALSE(has(22));

    open();
    EXPECT_EQ(tap(10), "UnitDeckEditScene");
    EXPECT_EQ(UserDeckData::sharedUserDeckData().kind, Kind::CharacterBattle);
}

TEST_F(UnitMenu, TheLessonLeadsToTheTeamsAlone)
{
    Lessons::UnitMenu::sCurrentTutorialStep = Lessons::UnitMenu::kPointAtTeams;
    open();
    EXPECT_EQ(tap(10), "UnitMenuScene");
    EXPECT_EQ(tap(9), "UnitTutorialScene");
    EXPECT_EQ(Lessons::Unit::sTutorialState, Lessons::Unit::kTeam);
    EXPECT_EQ(Lessons::UnitMenu::sCurrentTutorialStep, Lessons::UnitMenu::kNone);
}

TEST_F(UnitMenu, EventsWaitForTheFirstStage)
{
    UserInfo beginner;
    beginner.tuteeTutorialQuest = true;
    HeaderData::getData().initData(beginner);
    open();
    EXPECT_TRUE(has(9));
    EXPECT_FALSE(has(10));
    EXPECT_FALSE(has(20));
}
