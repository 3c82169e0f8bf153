#include "quest/party/QuestDeckSelectScene.h"

#include "battle/store/DungeonData.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "quest/party/SoulBet.h"
#include "quest/party/SoulPokerSoulRecoveryPopup.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

#include <mutex>

using namespace engine;
using testing::HasSubstr;

namespace {

class Editing : public gorvanBase::GXScene<Editing> {};
const RegisteredScreen<Editing> editing("UnitDeckEditScene");

constexpr int kStage = 500, kQuest = 50002;
constexpr const char* kTeams = R"({"decks": [
    {"deck_name": "first", "card_1": {"user_card_id": 11, "card_id": 1, "main_element": "blue", "main_element_number": 4,
                                      "life_point": 3, "recover_life_point_money": 500}},
    {"deck_name": "leaderless"},
    {"deck_name": "floor", "tower_battle": {"quest_id": 50002}, "card_1": {"user_card_id": 12, "card_id": 2}}]})";

class TeamChoice : public Requests {
protected:
    TeamChoice()
    {
        paths.clear();
        Installation::setAnswers(&answer);
        UserDeckData::sharedUserDeckData() = {};
        HeaderData::getData().initData({});
        DungeonData::deleteData();
        DungeonData::setCurrentQuestID(kQuest);
        quest().stageId = kStage;
        StageMapData::deleteData();
        MapPlace::sSetLastPartId(StagePart::kSpecial);
        MapPlace::sSetLastContentId(kStage);
        QuestChoice::sSetLastQuestId(kQuest);
        personal().update(&UserAction::isFirstDeckEdit, false);
    }

    static DungeonData::QuestInfo& quest() { return DungeonData::sharedData().getQuestInfo(); }
    static PersonalDatabase& personal() { return *PersonalDatabase::getInstance(); }
    static QuestDeckSelectScene& choice() { return *QuestDeckSelectScene::thisInstance(); }

    /// A special stage whose only quest has these keys.
    static std::string stageWith(const char* keys)
    {
        return fill(
            R"({"stage_map": {"spots": [{"stage_id": %d, "status": 11, "quests": [{"quest_id": %d, %s}]}]}})",
            {kStage, kQuest, keys});
    }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const std::scoped_lock lock(mutex);
        paths.push_back(request.path);
        if (request.path.starts_with("/decks")) return {.body = kTeams};
        if (request.path == StageMapData::kSpecialPath) return {.body = stageWith(R"("locked": true)")};
        return {.body = otherAnswer};
    }

    static void settle()
    {
        ASSERT_TRUE(until([] { return HttpConnectorTable::count() == 0; }));
        for (int frame = 0; frame < 60; ++frame)
            Director::get().step();
    }
    static void open()
    {
        ScreenRegister::open("QuestDeckSelectScene");
        settle();
    }
    /// What the dialog over the screen says.
    static std::string told()
    {
        std::string texts;
        if (Node* dialog = choice().child(KemoDialog::kPlace))
            visit(dialog, [&](Node* node) { texts += as<Label>(node) ? as<Label>(node)->text() : ""; });
        return texts;
    }

    static inline std::mutex mutex;
    static inline std::vector<std::string> paths;
    static inline std::string otherAnswer = "{}";

private:
    PlayerFiles files_;
};

} // namespace

TEST_F(TeamChoice, AsksForTeamsOnlyWhenThoseKeptAreOfAnotherKind)
{
    open();
    open();
    EXPECT_EQ(paths.size(), 1u);
    quest().eventTowerBattle = true;
    open();
    EXPECT_EQ(paths.size(), 2u);
    quest().eventTowerBattle = false;
    open();
    EXPECT_EQ(paths.size(), 3u);
}

TEST_F(TeamChoice, StartsWithTheTeamThatItShows)
{
    const struct {
        const char* name;
        bool isTower, isRequiem;
        int storedIndex, team;
    } cases[] = {
        {"the one chosen last", false, false, 1, 2},
        {"that one is gone", false, false, 7, 3},
        {"the floor's, wherever it stands", true, false, 0, 3},
        {"the requiem has one for all floors", true, true, 1, 1},
    };
    for (const auto& one : cases) {
        quest().eventTowerBattle = one.isTower;
        quest().requiem = one.isRequiem;
        quest().towerFloor = "9";
        DungeonData::sharedData().getDeckData().units.clear();
        personal().update(&UserAction::currentDeckIndex, one.storedIndex);
        open();
        choice().mGotoQuestButtonCallback();
        EXPECT_EQ(DungeonData::getCurrentDeckIndex(), one.team) << one.name;
        EXPECT_EQ(DungeonData::sharedData().getDeckData().units.size(), 5u) << one.name;
    }
}

TEST_F(TeamChoice, ATeamThatBreaksTheRegulationStays)
{
    StageMapData::sharedData().setHttpResponseSpecial(
        JSON::parse(stageWith(R"("color_regulation_ids": [5])"))->getRoot());
    open();
    choice().mGotoQuestButtonCallback();
    EXPECT_THAT(told(), HasSubstr("・属性"));
    EXPECT_TRUE(DungeonData::sharedData().getDeckData().units.empty());
}

TEST_F(TeamChoice, GoesOnlyWhereATicketOpensTheStageAndSpendsNoneWhileItIsOpen)
{
    constexpr const char *kPast = "2001-01-01 00:00:00", *kFuture = "2099-01-01 00:00:00";
    const struct {
        const char* name;
        QuestTicketInfo ticket;
        const char* told;
        bool goes, spends;
    } cases[] = {
        {"closed", {.ticketType = 2, .quantity = 2, .lastValidPeriod = kPast}, "", true, true},
        {"open", {.ticketType = 2, .quantity = 2, .lastValidPeriod = kFuture}, "", true, false},
        {"time is up", {.ticketType = 2, .lastValidPeriod = kPast}, "開放時間を", false, false},
        {"spent", {.ticketType = 1}, "持っていない", false, false},
        {"too old", {.expiration = kPast, .quantity = 2}, "使用期限を", false, false},
    };
    MapPlace::sSetLastPartId(StagePart::kTicket);
    for (const auto& one : cases) {
        UserInfo user{.questTickets = {one.ticket}};
        user.questTickets[0].stageId = kStage;
        HeaderData::getData().initData(user);
        DungeonData::sharedData().getDeckData().units.clear();
        open();
        choice().mGotoQuestButtonCallback();
        EXPECT_THAT(told(), HasSubstr(one.told)) << one.name;
        EXPECT_EQ(!DungeonData::sharedData().getDeckData().units.empty(), one.goes) << one.name;
        EXPECT_EQ(QuestChoice::sUseTicket, one.spends) << one.name;
        EXPECT_EQ(HeaderData::getData().getUserQuestTicket(kStage)->quantity,
                  one.ticket.quantity - one.spends)
            << one.name;
    }
}

TEST_F(TeamChoice, IsBuiltAnewAfterTheEditing)
{
    open();
    MenuItem* edit = nullptr;
    visit(MainFrame::foot(&choice()), [&](Node* node) {
        if (MenuItem* button = as<MenuItem>(node); button && button->position().x > 160) edit = button;
    });
    ASSERT_NE(edit, nullptr);
    edit->activate();
    settle();
    ASSERT_EQ(ScreenRegister::runningName(), "UnitDeckEditScene");

    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    Editing::popScene();
    settle();
    settle();
    EXPECT_EQ(ScreenRegister::runningName(), "QuestDeckSelectScene");
    EXPECT_EQ(paths.size(), 2u);
}

TEST_F(TeamChoice, AFloorThatTheEditingHasClosedOrLeftWithoutALeaderCannotBePlayed)
{
    quest().eventTowerBattle = true;
    personal().update(&UserAction::isTowerBattleIndexFromQuest, true);
    open();
    EXPECT_THAT(told(), HasSubstr("未解放状態"));
    EXPECT_FALSE(personal().userAction().isTowerBattleIndexFromQuest);

    UserDeckData::sharedUserDeckData().setDecksData(
        JSON::parse(R"({"decks": [{"tower_battle": {"quest_id": 50002}}]})")->getRoot());
    personal().update(&UserAction::isTowerBattleIndexFromQuest, true);
    open();
    EXPECT_THAT(told(), HasSubstr("リーダーユニットが設定されていません"));
}

TEST_F(TeamChoice, OnlyTheUnitWhoseSoulChipsWereBoughtShowsThem)
{
    UserDeckData::sharedUserDeckData().setDecksData(
        JSON::parse(R"({"decks": [{"card_1": {"user_card_id": 11, "card_id": 1},
                                   "card_2": {"user_card_id": 12, "card_id": 1, "life_point": 3,
                                              "recover_life_point_money": 500,
                                              "full_recover_life_point_money": 1000}}]})")
            ->getRoot());
    UserDeckData::sharedUserDeckData().setUpdateNeeded(false);
    open();
    choice().showChips({.userCardId = 12, .count = 2, .nextPrice = 500});
    const auto& members = choice().getCurrentDeckInfo()->members;
    EXPECT_EQ(members[0].card.currentLifePoint, 0) << "its double";
    EXPECT_EQ(members[1].card.currentLifePoint, 2);
    EXPECT_EQ(members[1].card.recoverLifePointMoney, 500);
    EXPECT_EQ(members[1].card.fullRecoverLifePointMoney, 500)
        << "the server takes no other price for the rest";
}

TEST_F(TeamChoice, TellsWhyNoSoulChipsWereBought)
{
    const struct {
        const char *answer, *told;
        int gold;
    } cases[] = {
        {R"({"errors": {"code": 13002}})", "不足Gold：500", 0},
        {R"({"errors": {"code": 13001}})", "既に全回復しています", 0},
        {R"({"other": 1})", "処理結果取得エラー", 0},
        {R"({"recovery_result": {"current_money": 70}})", "", 70},
    };
    for (const auto& one : cases) {
        open();
        const auto answer = JSON::parse(one.answer);
        if (const auto refusal = Refusal::in(answer->getRoot()))
            SoulChipRecovery::tellRefusal(choice(), *refusal, 500);
        else
            SoulChipRecovery::takeResult(choice(), answer->getRoot().getValue("recovery_result"), "");
        EXPECT_THAT(told(), HasSubstr(one.told));
        EXPECT_EQ(HeaderData::getData().getMoney(), one.gold);
    }
    EXPECT_TRUE(UserDeckData::sharedUserDeckData().getUpdateNeeded());
}

TEST_F(TeamChoice, RecoversWhoLacksSoulChipsEvenWithoutThePictureThatMarksThem)
{
    UserDeckInfo team;
    for (const int chips : {1, 3})
        team.members[chips / 2].card = {
            .cardId = 1, .lifePoint = 3, .currentLifePoint = chips, .fullRecoverLifePointMoney = 500};
    EXPECT_EQ(make<SoulPokerSoulRecoveryPopup>(team, SoulPokerSoulRecoveryPopup::Recover())->total(), 500);
}

TEST_F(TeamChoice, PaysForTheSoulChipsOfThoseThatThePlayerPicks)
{
    UserDeckInfo team;
    for (const int id : {1, 2, 3, 4})
        team.members[id - 1].card = {.userCardId = id,
                                     .cardId = 1,
                                     .lifePoint = 4,
                                     .currentLifePoint = id,
                                     .fullRecoverLifePointMoney = 100 * id};
    HeaderData::getData().initData({.currentMoney = 500});
    const auto popup = make<SoulPokerSoulRecoveryPopup>(team, SoulPokerSoulRecoveryPopup::Recover());
    std::vector<MenuItem*> buttons;
    visit(popup, [&](Node* node) {
        if (auto* button = as<MenuItem>(node)) buttons.push_back(button);
    });
    ASSERT_EQ(buttons.size(), 5u);
    const MenuItem* recover = buttons.back();
    const auto body = [&] {
        return gorvanApp::util::CXJsonValue(popup->mSoulChipRecoveryJsonData()).serialize().value_or("");
    };
    EXPECT_FALSE(recover->isEnabled()) << "600 are too much";
    EXPECT_FALSE(buttons[3]->isEnabled()) << "it lacks none";
    buttons[1]->activate();
    EXPECT_TRUE(recover->isEnabled());
    EXPECT_EQ(body(), R"({"total_recover_life_point_money":400,"user_card_ids":[1,3]})");
    buttons[0]->activate();
    buttons[2]->activate();
    EXPECT_FALSE(recover->isEnabled()) << "nobody is left";
}

TEST(SoulBets, AreSplitByTheMembersChips)
{
    const struct {
        const char* name;
        std::array<int, 4> chips;
        int bet;
        std::array<int, 4> shares;
    } kCases[] = {
        {"what is missing comes from the richest", {10, 5, 3, 2}, 7, {4, 2, 1, 0}},
        {"everything", {3, 0, 2, 1}, 6, {3, 0, 2, 1}},
        {"equals give in their order", {3, 3, 3, 3}, 2, {1, 1, 0, 0}},
        {"nobody has any", {0, 0, 0, 0}, 0, {0, 0, 0, 0}},
    };
    for (const auto& c : kCases) {
        UserDeckInfo team;
        for (size_t i = 0; i < team.members.size(); ++i)
            team.members[i].card.currentLifePoint = c.chips[i];
        const SoulBet::Bets bets = SoulBet::computeSoulChipBet(team, c.bet);
        for (size_t i = 0; i < bets.size(); ++i)
            EXPECT_EQ(bets[i].bet, c.shares[i]) << c.name << ", member " << i;
    }
}
