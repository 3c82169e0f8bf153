#include "units/teamedit/UnitDeckEditScene.h"

#include "game/core/handover/Lessons.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/help/HelpImageLayer.h"
#include "quest/map/StageMapData.h"
#include "tests/engine/hand.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "units/list/UnitTableLayer.h"

#include <gmock/gmock.h>

#include <mutex>

using namespace engine;
using testing::ElementsAre;
using testing::StartsWith;
using testing::UnorderedElementsAre;
using Kind = UserDeckData::Kind;
using Method = RequestFront::Method;

namespace {

class Home : public gorvanBase::GXScene<Home> {};
const RegisteredScreen<Home> home("MyPageScene");

constexpr const char* kTeams = R"({"decks": [
    {"deck_id": 11, "deck_name": "first", "card_1": {"user_card_id": 1, "card_id": 1, "main_element": "blue"}},
    {"deck_id": 12, "deck_name": "second", "card_1": {"user_card_id": 2, "card_id": 2, "main_element": "red"}}]})";

constexpr int kPagerTag = 0;

class TeamEditing : public Requests {
protected:
    TeamEditing()
    {
        paths.clear();
        teams = kTeams;
        otherAnswer = "{}";
        UnitCacheController::getUnitCacheController() = {};
        Installation::setAnswers(&answer);
        UserDeckData::sharedUserDeckData() = {};
        personal().update(&UserAction::currentDeckIndex, 0);
        personal().update(&UserAction::isFirstDeckEdit, false);
    }

    static PersonalDatabase& personal() { return *PersonalDatabase::getInstance(); }
    static UnitDeckEditScene& editing() { return *UnitDeckEditScene::thisInstance(); }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const std::scoped_lock lock(mutex);
        paths.push_back(request.path + (request.query.empty() ? "" : "?" + request.query));
        using namespace gorvanBase::Data;
        if (request.method == "POST")
            sent = JsonEnvelope::open(request.body, GX159::GorvanKey(Installation::kNetworkKey)).value_or("");
        const bool asksForTeams = request.path.ends_with("/decks");
        return {.body = asksForTeams ? teams : otherAnswer};
    }

    static void settle()
    {
        ASSERT_TRUE(until([] { return HttpConnectorTable::count() == 0; }));
        for (int frame = 0; frame < 90; ++frame)
            Director::get().step();
    }
    static void open(Kind kind)
    {
        UserDeckData::sharedUserDeckData().kind = kind;
        ScreenRegister::open("UnitDeckEditScene");
        settle();
    }
    /// Taps the button with that picture. It answers after a quarter of a second.
    static void press(const char* picture)
    {
        const Ref<Texture> texture = Textures::find(picture);
        MenuItem* button = nullptr;
        visit(&editing(), [&](Node* node) {
            auto* sprite = as<Sprite>(node);
            if (sprite && sprite->texture() == texture) button = as<MenuItem>(sprite->parent());
        });
        ASSERT_TRUE(button) << picture;
        button->activate();
    }
    static void steps(int frames)
    {
        for (int frame = 0; frame < frames; ++frame)
            Director::get().step();
    }
    static void tap(const char* picture)
    {
        press(picture);
        steps(20);
    }
    /// The units that the open list offers.
    static std::vector<int64_t> listed()
    {
        std::vector<int64_t> ids;
        visit(&editing(), [&](Node* node) {
            if (const auto* table = as<UnitTableLayer>(node))
                for (const UserCardInfo& unit : table->units())
                    ids.push_back(unit.userCardId);
        });
        return ids;
    }

    static inline std::mutex mutex;
    static inline std::vector<std::string> paths;
    static inline std::string teams, otherAnswer;
    static inline std::string sent; ///< the last change

private:
    PlayerFiles files_;
};

} // namespace

TEST_F(TeamEditing, AsksForTheTeamsOfWhoseTurnItIs)
{
    TeamVisit::sSelectTowerBattleStageId = 50001;
    TeamVisit::sOtherUserId = 7;
    personal().updateCurrentTowerBattleDeckIndex(5);
    open(Kind::Normal);
    open(Kind::Normal);
    open(Kind::CharacterBattle);
    open(Kind::TowerBattle);
    EXPECT_EQ(editing().currentDeck().deckId, 11) << "there is no sixth floor";
    open(Kind::OtherPlayer);
    EXPECT_THAT(paths, ElementsAre("/decks", "/decks?event_character_battle=true", "/decks?stage_id=50001",
                                   "/users/7/decks"));
}

TEST_F(TeamEditing, WhoHasClimbedTheRequiemTowerIsLockedHoweverTheNumberIsWritten)
{
    UserDeckData& kept = UserDeckData::sharedUserDeckData();
    StageMapData::sharedData().setHttpResponseSpecial(
        JSON::parse(R"({"stage_map": {"spots": [{"stage_id": 50002, "status": 11, "deck_type": 4}]}})")
            ->getRoot());
    TeamVisit::sSelectTowerBattleStageId = 50002;
    personal().update(&UserAction::currentDeckIndex, 1);
    otherAnswer = R"({"locked_card_numbers": [45, 46.0]})";
    open(Kind::TowerBattle);
    EXPECT_TRUE(until([&] { return kept.isRequiemLocked(45); }));
    EXPECT_TRUE(kept.isRequiemLocked(46));
    EXPECT_EQ(personal().userAction().currentDeckIndex, 1) << "the player's own choice is another matter";
}

TEST_F(TeamEditing, ARefusedChangeIsToldAndTheTeamsAreReadAnew)
{
    open(Kind::Normal);
    otherAnswer = R"({"errors": {"code": 5, "message": "だめ"}})";
    editing().changeDeck(Method::kPost, "/reset", {});
    settle();
    ASSERT_TRUE(notices.size() == 1 && notices[0]);
    EXPECT_EQ(notices[0]->notice.message, "だめ");
    EXPECT_THAT(paths, ElementsAre("/decks", "/decks/11/reset"));
    notices[0]->answer(0);
    settle();
    EXPECT_THAT(paths, ElementsAre("/decks", "/decks/11/reset", "/decks"));
    EXPECT_EQ(ScreenRegister::runningName(), "UnitDeckEditScene");
}

TEST_F(TeamEditing, SomeRefusalsLeadHomeAndShowTheirCode)
{
    open(Kind::Normal);
    otherAnswer = R"({"errors": {"code": 24001, "message": "イベント終了 %d 100%"}})";
    editing().changeDeck(Method::kPost, "/reset", {});
    settle();
    ASSERT_TRUE(notices.size() == 1 && notices[0]);
    EXPECT_EQ(notices[0]->notice.message, "イベント終了 24001 100%");
    notices[0]->answer(0);
    settle();
    EXPECT_EQ(ScreenRegister::runningName(), "MyPageScene");
    EXPECT_TRUE(UserDeckData::sharedUserDeckData().getUpdateNeeded());
}

TEST_F(TeamEditing, WhoStandsWhereTheAutomaticTeamHasNobodyLeaves)
{
    GameStruct::sCurrentUserReservdword.maxCost = 52;
    otherAnswer = R"({"user_cards": [{"user_card_id": 2, "cost": 16, "attack": 9, "hit_point": 9},
                                     {"user_card_id": 3, "cost": 16, "attack": 8, "hit_point": 8},
                                     {"user_card_id": 4, "cost": 11, "attack": 7, "hit_point": 7},
                                     {"user_card_id": 5, "attack": 8, "character": {"is_frog": true}}]})";
    paintPictures({"unit_deck_menu_bt_off.png", "unit_deck_menu_auto.png"});
    open(Kind::Normal);
    tap("unit_deck_menu_bt_off.png");
    tap("unit_deck_menu_auto.png");
    ASSERT_EQ(notices.size(), 1u);
    notices[0]->answer(Notice::kYes);
    settle();
    EXPECT_THAT(sent, StartsWith(R"({"deck":{"card_1":2,"card_2":3,"card_3":null,"card_4":null})"));
}

TEST_F(TeamEditing, WhatIsSlowToOpenFindsThatTheTeamIsBeingEdited)
{
    paintPictures({"unit_deck_menu_bt_off.png", "unit_ui_team_btn_save.png",
                   "link_skill_team_set_button_blue.png"});
    open(Kind::Normal);
    tap("unit_deck_menu_bt_off.png");
    tap("unit_ui_team_btn_save.png"); // without its animation nothing keeps the player from going on
    tap("link_skill_team_set_button_blue.png");
    settle();
    EXPECT_FALSE(editing().child<GXPager>(kPagerTag));
    EXPECT_EQ(std::ranges::count(paths, "/user_kept_decks"), 0);
}

TEST_F(TeamEditing, WhoTurnsThePageAfterATapDoesNotEditTheNextTeam)
{
    paintPictures({"link_skill_team_set_button_blue.png"});
    open(Kind::Normal);
    press("link_skill_team_set_button_blue.png");
    steps(10);
    editing().child<GXPager>(kPagerTag)->setPageIndex(1, true);
    steps(20);
    settle();
    EXPECT_TRUE(editing().child<GXPager>(kPagerTag));
}

/// The variable slot takes units of other elements, and after a reset the first slot is the current one.
TEST_F(TeamEditing, EmptiedSlotsAreFilledFromTheFirstWithUnitsThatFitIt)
{
    constexpr const char* kSlots = R"({"inheritance_rate": 10})";
    otherAnswer = R"({"variable_ability_white_list": [3], "user_cards": [
        {"user_card_id": 2, "number": 2, "main_element_number": 7, "support_skill": {"skill_id": 4001001}},
        {"user_card_id": 3, "number": 3, "main_element_number": 5, "support_skill": {"skill_id": 4001001}}]})";
    teams = fill(R"({"decks": [{"deck_id": 11, "card_1": {"user_card_id": 1, "card_id": 1,
                     "main_element_number": 7, "is_variable_changed": true, "limit_break_count": 4,
                     "limit_break_max_count": 4,
                     "ability_slot_1": %s, "ability_slot_2": %s, "ability_slot_3": %s}}]})",
                 {kSlots, kSlots, kSlots});
    paintPictures({"unit_btn_abilityreset.png"});
    open(Kind::Normal);
    UnitSkillAbilityPopupLayer::sSelectedSlot = 3;
    static_cast<UnitSkillAbilityPopupLayer::Owner&>(editing()).abilitySelectButtonCallBack();
    settle();
    EXPECT_THAT(listed(), UnorderedElementsAre(2, 3));
    tap("unit_btn_abilityreset.png");
    EXPECT_THAT(listed(), ElementsAre(2));
}

TEST_F(TeamEditing, AnotherPlayersTeamsAreOnlyLookedAt)
{
    TeamVisit::sOtherUserId = 7;
    for (const auto& [kind, remembered] : {std::pair(Kind::OtherPlayer, 0), std::pair(Kind::Normal, 1)}) {
        open(kind);
        Hand::drag({290, 240}, {30, 240}, 6);
        Hand::up({30, 240});
        settle();
        EXPECT_EQ(editing().currentDeck().deckId, 12);
        EXPECT_EQ(personal().userAction().currentDeckIndex, remembered);
    }
}

TEST_F(TeamEditing, TheFirstLookAtACharacterBattlesTeamIsALesson)
{
    personal().update(&UserAction::isFirstCharacterBattleDeckEdit, true);
    open(Kind::CharacterBattle);
    for (int step = 0; step < 2; ++step) {
        EXPECT_TRUE(personal().userAction().isFirstCharacterBattleDeckEdit);
        Hand::tap({160, 240});
        settle();
    }
    EXPECT_FALSE(personal().userAction().isFirstCharacterBattleDeckEdit);
}

TEST_F(TeamEditing, ExplainsSlotsForAbilitiesOnceWhenTheFirstHaveOpened)
{
    const auto explains = [] {
        open(Kind::Normal);
        return editing().child<HelpImageLayer>(HelpImageLayer::kPlace) != nullptr;
    };
    personal().update(&UserAction::isAbilitySlotHelp, true);
    EXPECT_FALSE(explains()) << "nobody has slots yet";
    Lessons::AbilityHelp::abilitySlotHelpAction = true;
    EXPECT_TRUE(explains());
    EXPECT_FALSE(explains());
    EXPECT_FALSE(personal().userAction().isAbilitySlotHelp);
}
