/*
 * Fills a session with invented results so the result pages can run without a battle. setDebugInfo
 * overwrites the session's user data, result and supporter as well as the caller's `before`, and
 * returns the team separately. The won cards and the supporter are drawn from one small table,
 * read through getUnitDummyData.
 */
#include "quest/result/DebugResult.h"

namespace DebugResult {

namespace {

struct Dummy {
    int32_t number, rarity;
    const char* name;
    const char* ability = "";
    const char* description = "";
};
constexpr Dummy kDummies[] = {
    {79, 200, "ダミー1"},
    {79, 200, "ダミー2", "攻撃力バフ", "場に出た瞬間、味方全体の攻撃力が若干上がる"},
    {79, 200, "ダミー3", "挑発", "一定範囲内にいる敵の注目を集める"},
    {1, 200, "ダミー4"},
    {74, 200, "ダミー5"},
    {184, 100, "ダミー6"},
};

DungeonData::ResultData dummyResult()
{
    DungeonData::ResultData result;
    result.money = 2;
    result.stageClearReward.contentType = "GiftItem::FreeDiamond";
    result.drops = {{.contentId = 40, .contentType = "LimitBreaker"},
                    {.contentId = 41, .contentType = "LimitBreaker"},
                    {.cardNumber = 1, .contentType = "QuestTicket", .ticketType = 2}};
    for (int i = 0; i < 5; ++i) {
        QuestCardInfo card = getUnitDummyData(kLastDummy);
        // The cardIds run from 6 to 10 while userCardId stays 6 for all five; only the first
        // counts as new.
        card.cardId += i;
        card.rarity = 400;
        result.cards.push_back({.newCard = i == 0, .card = card});
    }
    return result;
}

std::vector<GrowthUnits::Unit> dummyTeam()
{
    std::vector<GrowthUnits::Unit> units;
    for (const int32_t number : {20, 2, 22, 23}) {
        GrowthUnits::Unit& unit = units.emplace_back();
        // All four units share this id, so it can't be used to tell them apart.
        unit.userCardId = 3229;
        unit.number = unit.characterId = number;
        unit.exp = {10, 10};
        unit.levelUpNeedExp = {614, 614};
        unit.currentLevelStartExp = {553, 553};
        unit.rarity = 300;
        unit.serifs = GrowthUnits::serifsOf(3001);
    }
    // Taken only after the loop: emplace_back may move the units and leave an earlier reference
    // dangling.
    GrowthUnits::Unit& mvp = units[0];
    mvp.mvp = true;
    mvp.level = {30, 30};
    mvp.limitBreakBonus = "open_slot";
    mvp.supportSkill.name = kDummies[1].ability;
    mvp.hitPointWithBonus = {1200, 1250};
    mvp.attackWithBonus = {800, 830};
    units[2].level = {1, 1};
    units[2].rarity = 100;
    return units;
}

} // namespace

std::vector<GrowthUnits::Unit> setDebugInfo(DungeonData& session, DungeonData::UserData& before)
{
    session.initZYNBattle();
    before = {.maxExp = 120, .level = 10, .maxStamina = 20, .stamina = 20, .maxFellow = 10, .deckCount = 3};
    session.getUserData() = before;
    // `before` keeps level 10, so the two records differ by one level and the result has a
    // level-up to show.
    session.getUserData().level = 11;
    session.getResultData() = dummyResult();
    session.setSupporterInfo(getSupportUnitDummyData());
    return dummyTeam();
}

QuestCardInfo getUnitDummyData(kDummyUnitNumber number)
{
    // The number has to lie between 1 and 6, the rows of the table; kSupporterDummy, 4, reads
    // kDummies[3].
    const Dummy& dummy = kDummies[number - kFirstDummy];
    QuestCardInfo card;
    card.userCardId = card.cardId = number;
    card.number = card.characterId = dummy.number;
    card.name = dummy.name;
    card.rarity = dummy.rarity;
    card.mainElement = "red";
    card.level = 1;
    card.hitPoint = 1000;
    card.attack = 500;
    card.supportSkill.name = dummy.ability;
    card.supportSkill.description = dummy.description;
    return card;
}

SupporterInfo getSupportUnitDummyData()
{
    SupporterInfo supporter;
    supporter.card = getUnitDummyData(kSupporterDummy).toUserCard();
    return supporter;
}

} // namespace DebugResult
