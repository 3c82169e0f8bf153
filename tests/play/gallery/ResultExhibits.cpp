// The results of all kinds of quests, one after the other: whichever exit is taken leads to the next.

#include "engine/director/director.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"
#include "quest/result/DivergenceQuestResultLayer.h"
#include "tests/play/gallery/Exhibits.h"

using namespace engine;

namespace {

using Session = DungeonData;

const RewardInfo kGold{.contentType = "GiftItem::Money", .text = "ゴールド x3000"};
const RewardInfo kStone{.contentId = 2, .contentType = "LimitBreaker", .text = "めざめの石 x2"};
const RewardInfo kUnit{.contentType = "Card", .number = 12, .rarity = 400, .text = "あおい りゅう"};
const RewardInfo kHonour{.contentType = "Honor", .number = 3, .text = "まつりの たつじん"};

// The number doubles as the card's id and its character's id, so cards that should count as
// different within a quest need different numbers. Name, level and values are the same for each
// card.
QuestCardInfo card(int32_t number, int32_t rarity, const char* element)
{
    return {.userCardId = number,
            .number = number,
            .name = "キツネ",
            .rarity = rarity,
            .mainElement = element,
            .characterId = number,
            .level = 12,
            .rank = 3,
            .hitPoint = 2400,
            .attack = 1350,
            .reach = 6,
            .tapActionRange = 4};
}

// Adds the unit to the deck and to the result in one go, so that both lists keep the same order
// and result.units[n] belongs to the n-th call, counted from 0.
void addMember(Session& session, const QuestCardInfo& unit, Session::Change<int32_t> level, int32_t exp)
{
    session.getDeckData().units.push_back({.card = unit});
    // Each level spans 500 points, and the unit starts 100 into its old level. Levels {11, 12}
    // with exp 200 go from 5600 to 6200, with the new level reaching from 6000 to 6500. Keep exp
    // below 500, or the total passes the end of the level; when the level stays the same, less
    // than 100 would make the total fall.
    const int32_t start = level.after * 500;
    session.getResultData().units.push_back({.userCardId = unit.userCardId,
                                             .number = unit.number,
                                             .level = level,
                                             .exp = {level.before * 500 + 100, start + exp},
                                             .hitPointWithBonus = {1980, 2104},
                                             .attackWithBonus = {1204, 1290},
                                             .levelUpNeedExp = {level.before * 500 + 500, start + 500},
                                             .currentLevelStartExp = {level.before * 500, start}});
}

void addDiamonds(Session& session)
{
    StageClearRewardInfo& reward = session.getResultData().stageClearReward;
    reward.contentId = 1;
    reward.quantity = 5;
    reward.presentBox = true;
}

// Puts as many cases as possible into one result: members that rise by one level, by two and not
// at all, several kinds of drops, and a new card beside a known one.
void everything(Session& session)
{
    QuestCardInfo fox = card(2, 300, "red");
    fox.supportSkill = {.skillId = 4001001, .iconNumber = 1, .name = "きつねび の まもり"};
    fox.limitBreakBonus = "enabled_support_skill";
    fox.maxLevel = 15;
    addMember(session, fox, {11, 12}, 200);
    addMember(session, card(9, 200, "blue"), {7, 9}, 50);
    addMember(session, card(18, 400, "green"), {20, 20}, 400);
    addMember(session, card(25, 100, "black"), {30, 30}, 100);

    Session::ResultData& result = session.getResultData();
    // The indexes below follow the order of the addMember() calls above, so a member added in
    // between would shift them.
    result.units[0].mvp = true;
    result.units[2].commandSkillLevel = {1, 2};
    // Both thresholds become 15000, so the span between the start of the level and the next one is
    // zero.
    result.units[3].levelUpNeedExp = result.units[3].currentLevelStartExp;
    result.exp = 240;
    result.money = 12'340;
    result.constantBonusMoney = 500;
    // These values continue the ones that showNext() sets beforehand: 900 points plus the 240 of
    // result.exp make 1140, which passes the old limit of 1000 and brings level 8.
    session.getUserData() = {.exp = 1140,
                             .minExp = 1000,
                             .maxExp = 1400,
                             .level = 8,
                             .maxStamina = 21,
                             .maxFellow = 11,
                             .maxCost = 999,
                             .deckCount = 4};
    // The ids run 1, 2, 3 for the first type and 1, 2 for the second.
    for (int32_t i = 0; i < 5; ++i)
        result.drops.push_back(
            {.contentId = i % 3 + 1, .contentType = i < 3 ? "LimitBreaker" : "AntiAreaSkillGrowItem"});
    result.drops.push_back({.cardNumber = 61, .contentType = "QuestTicket", .ticketType = 1});
    // Six drops are in the list by now, so this appends two equal cards.
    result.drops.resize(8, {.contentType = "Card"});

    Session::ResultCardData known{.autoCompositionTimes = 3, .card = fox};
    // Rank and hit points each gain a digit on the way, from 3 to 13 and from 9990 to 10400, which
    // tries the room for the wider number.
    known.changes[Session::kRank] = {3, 13};
    known.changes[Session::kAttackWithBonus] = {1200, 1350};
    known.changes[Session::kHitPointWithBonus] = {9990, 10'400};
    known.changes[Session::kSupportSkillLevel] = known.changes[Session::kLinkSkillLevel] = {1, 2};
    known.changes[Session::kLifePoint] = {5, 7};
    result.cards = {{.newCard = true, .card = card(32, 400, "gold")}, known};
    addDiamonds(session);
}

// A single member who stays at level 1 and moves from 600 to 750 points, with one drop, one card
// and the tutorial switched on.
void firstQuest(Session& session)
{
    addMember(session, card(9, 200, "blue"), {1, 1}, 250);
    session.getResultData().units[0].mvp = true;
    session.getResultData().drops = {{.contentId = 1, .contentType = "LimitBreaker"}};
    session.getResultData().cards = {{.card = card(1, 100, "red")}};
    session.setResultTutorial(true);
}

// Also the base of lostLimitBattle(), which overwrites some of what is set here.
void limitBattle(Session& session)
{
    Session::QuestInfo& quest = session.getQuestInfo();
    quest.limitBattleBossPlace = quest.limitBattleEnemyCount = 9;
    quest.limitBattle = {.reward = kStone, .currentRank = "D", .nextRank = "C"};
    session.setLimitBattlePlayerActionCount(14);
    session.getResultData().limitBattleCleared = true;
}

void characterBattle(Session& session)
{
    session.setEventCharacterBattle(true);
    session.setCharacterBattleRank("E");
    session.getQuestInfo().descriptionBgId = 1;
    session.setCharacterClearRewards({kUnit, kHonour});
    addDiamonds(session);
}

void tower(Session& session)
{
    session.setEventTowerBattle(true);
    session.setTowerBattleFloor("3");
    session.setTowerClearRewards({kGold});
}

void soulPoker(Session& session)
{
    const auto poker = std::make_shared<StageMapSoulPokerInfo>();
    poker->score = 42;
    // The score of 42 is above the first number of each row, 40 being the highest. The last two
    // rows set the flag and carry a 5, the first two do not.
    poker->wonTotalChipRewards = {{10, false, 0, {kGold, kStone}},
                                  {30, false, 0, {kUnit}},
                                  {35, true, 5, {kGold}},
                                  {40, true, 5, {kGold}}};
    session.getQuestInfo().eventSoulPoker = true;
    session.setSoulPokerInfo(poker);
}

void timeAttack(Session& session)
{
    session.getQuestInfo().eventTimeAttack = true;
    // The new time is lower than the best one, and the limit of 90000 lies between them, so it is
    // met by this run and was not by the earlier best.
    session.setTimeAttackInfo(
        std::make_shared<StageMapTimeAttackInfo>(StageMapTimeAttackInfo{.bestTime = 95'120,
                                                                        .newTime = 83'450,
                                                                        .timeRewards = {{90'000, {kStone}}},
                                                                        .missionRewards = {{0, {kHonour}}}}));
}

void events(Session& session)
{
    // One answer holds all three events, each under its own key, and its root goes to all three
    // setters.
    const auto answer = JSON::parse(R"({
        "result": {"event_point": 120},
        "point_event": {"id": 1, "title": "ちょうちん あつめ", "user_event_point": 4800, "total_event_point": 1250000,
                        "has_twitter": true, "has_line": true},
        "defeat_count_event": {"name": "ねぼすけ おこし", "defeat_count": 6, "user_defeat_count": 120,
                               "total_defeat_count": 98000},
        "ranking_event": {"name": "なつまつり ランキング", "ranking_point": 300, "total_ranking_point": 5200}})");
    session.setResultPointEvent(answer->getRoot());
    session.setResultDefeatEvent(answer->getRoot());
    session.setResultRankingEvent(answer->getRoot());
}

// The drops start out empty, so resize() makes 26 equal ones, far more than the eight in
// everything().
void extraQuestWithManyDrops(Session& session)
{
    QuestCardInfo fox = card(2, 300, "red");
    fox.supportSkill.skillId = 4001001;
    fox.limitBreakBonus = "open_slot";
    fox.maxLevel = 30;
    addMember(session, fox, {27, 28}, 100);
    session.getResultData().drops.resize(26, {.contentId = 2, .contentType = "LimitBreaker"});
    session.getResultData().cards = {{.autoCompositionTimes = 1, .card = fox}};
    session.setEventExtraQuest(true);
    session.setExtraQuestClearRewards({kGold});
}

// The text stops inside "point_event", and the braces that close it and the whole answer come
// after keys. So keys must be empty or start with a comma, as in endOfTheRoad().
void setPointEvent(Session& session, const std::string& keys)
{
    const auto answer = JSON::parse(R"({"result": {"event_point": 120, "event_point_by_card": 40},
        "point_event": {"id": 1, "title": "ちょうちん あつめ", "user_event_point": 4800)" +
                                    keys + "}}");
    session.setResultPointEvent(answer->getRoot());
}

void lostLimitBattle(Session& session)
{
    // This has to come first, since it sets limitBattleCleared to true.
    limitBattle(session);
    session.getQuestInfo().limitBattleBestScore = 14;
    session.getResultData().limitBattleCleared = false;
}

void endOfTheRoad(Session& session)
{
    session.setEventTowerBattle(true);
    // One chained assignment sets all three flags, two of them in the result and one in the
    // quest's info.
    session.getQuestInfo().requiem = session.getResultData().lastFloor = session.getResultData().clearEffect =
        true;
    setPointEvent(session, R"(, "point_type": 3, "total_event_point": 900, "total_event_point_goal": 5000)");
}

// The opposite of timeAttack(): the new time is higher than the best one, and there are no
// rewards.
void slowTimeAttack(Session& session)
{
    session.getQuestInfo().eventTimeAttack = true;
    session.setTimeAttackInfo(std::make_shared<StageMapTimeAttackInfo>(
        StageMapTimeAttackInfo{.bestTime = 45'120, .newTime = 83'450}));
    setPointEvent(session, "");
}

void givenUp(Session& session)
{
    // Needs a battle to exist, which showNext() sees to with initZYNBattle() before it calls the
    // quest.
    session.getLastZYNBattle()->finished = false;
}

void lostPoker(Session& session)
{
    soulPoker(session);
    givenUp(session);
}

void lesson(Session&)
{
    // This value is static and not part of the session, so deleting the session is no way to reset
    // it. Standing last in kQuests keeps it from the quests before it.
    MapPlace::sSetLastContentId(90001);
}

// The results appear in this order. Each function gets a fresh session and sets just what its own
// case needs.
constexpr void (*kQuests[])(Session&) = {everything,      firstQuest,   limitBattle,
                                         characterBattle, tower,        soulPoker,
                                         timeAttack,      events,       extraQuestWithManyDrops,
                                         lostLimitBattle, endOfTheRoad, slowTimeAttack,
                                         givenUp,         lostPoker,    lesson};

// Walks through kQuests with one result layer at a time over a fixed background; next_ remembers
// the place.
class ResultScene : public gorvanBase::GXScene<ResultScene> {
public:
    void initScene() override
    {
        put(this, "cmn_bg_0002.png", {160, 240});
        showNext();
    }

private:
    void showNext()
    {
        // On the first call result_ is empty and there is nothing to remove.
        if (result_) result_->remove();
        // Has to be checked before kQuests is indexed below. After the last result the scene
        // closes itself.
        if (next_ == std::size(kQuests)) return popScene();

        const Session::UserData before{.exp = 900,
                                       .minExp = 700,
                                       .maxExp = 1000,
                                       .level = 7,
                                       .maxStamina = 20,
                                       .maxFellow = 10,
                                       .deckCount = 3};
        SupporterInfo supporter;
        supporter.card = card(14, 300, "white").toUserCard();
        // The old session goes before the new one is fetched, so that no flags or rewards of the
        // last quest show up in this one.
        Session::deleteData();
        Session& session = Session::sharedData();
        session.initZYNBattle();
        session.getUserData() = before;
        session.setSupporterInfo(supporter);
        Session::setSelectedQuestTitle("きんぎょ沼の ぬし");
        // Advances next_ in the same step, so the next call takes the following quest.
        kQuests[next_++](session);

        // The exits do not call showNext() directly, because it removes the very layer whose
        // callback is still running. The call is put off with a delay of 0 instead.
        const Callback next = bind(this, [this] { after<&ResultScene::showNext>(0); });
        // The first four callbacks lead on to the next result, the last two do nothing.
        const auto result = DivergenceQuestResultLayer::create({next, next, next, next, [] {}, [] {}});
        // The same values went into the session above, so a quest that leaves the user data alone
        // shows no change.
        result->setBeforeUserData(before);
        result->setScene(this);
        addChild(result);
        result_ = result;
    }

    size_t next_ = 0;
    // Weak, as the scene's children own the layer and it may be gone before the next call.
    Weak<Node> result_;
};

} // namespace

std::vector<Exhibit> resultExhibits()
{
    return {{"results", [](Node*) { Director::get().push(ResultScene::scene()); }}};
}
