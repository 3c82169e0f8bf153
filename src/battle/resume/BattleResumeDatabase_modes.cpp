// What is saved beside the field: requests that must not be repeated, the special modes, the background.

#include "battle/resume/BattleResumeDatabase.h"

#include "battle/Battle.h"
#include "battle/modes/Constraints.h"
#include "battle/resume/Rows.h"
#include "battle/store/DungeonData.h"
#include "battle/view/Stage.h"
#include "engine/sprite/sprite.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

using namespace Zyn;
using namespace Zyn::Resume;

namespace Zyn::Resume {

using MapEntry = std::pair<int32_t, int32_t>;

// These layouts give fixed byte offsets that saving and loading share. Moving a field or changing
// the size makes records that are already stored read wrongly. Here a pair takes 8 bytes: the key
// at 0, its value at 4.
static void layOut(Fields& at, MapEntry& entry)
{
    at.size(8);
    at(0, entry.first);
    at(4, entry.second);
}

// The strings `text` and `contentType` have no fixed length and so no place in the 20 bytes.
// `RewardRows` keeps them in rows of their own.
static void layOut(Fields& at, RewardInfo& reward)
{
    at.size(20);
    at(0, reward.contentId);
    at(4, reward.number);
    at(8, reward.ticketType);
    at(12, reward.rarity);
    at(16, reward.onlySupport);
}

// `elements` has bytes 5 to 11 and `types` bytes 13 to 23, so they have room for 7 and 11 flags;
// more would run into `checksType` or past the end. As an example, `elements[2]` lies at byte 5 +
// 2 = 7.
static void layOut(Fields& at, BattleConstraintData::TargetData& target)
{
    // A bit may not be addressable as a `bool`, so it passes through a local one. Storing it back
    // matters when loading; when saving it puts the same value back.
    const auto flags = [&](size_t offset, auto& bits) {
        for (size_t i = 0; i < bits.size(); ++i) {
            bool flag = bits[i];
            at(offset + i, flag);
            bits[i] = flag;
        }
    };
    at.size(24);
    at(0, target.side);
    at(4, target.checksElement);
    flags(5, target.elements);
    at(12, target.checksType);
    flags(13, target.types);
}

// The radius is kept with the point because marks gathered at different saves may have been
// painted with different factors.
static void layOut(Fields& at, BattleResumeDatabase::Paint::Mark& mark)
{
    at.size(12);
    at(0, mark.point.x);
    at(4, mark.point.y);
    at(8, mark.radiusFactor);
}

} // namespace Zyn::Resume

namespace {

// Returns a reference into the shared session, so what the load methods change through it takes
// effect there.
DungeonData::QuestInfo& quest()
{
    return DungeonData::sharedData().getQuestInfo();
}

// --- Lists of rewards

struct RewardRows {
    // One list of rewards takes three rows in sequence: records at `first`, texts at `first` + 1
    // and content types at `first` + 2. The two values of `Row` after each first one must
    // therefore stay reserved for it.
    Row first;
    const char* records;
    const char* texts;
    const char* contentTypes;

    Row row(int place) const { return Row{static_cast<int>(first) + place}; }
    void save(const DungeonData::Rewards& rewards) const;
    DungeonData::Rewards load() const;
};

constexpr RewardRows kCharacterRewards{Row::CharacterRewards, "chara_battle_clear_rewards",
                                       "chara_battle_rewards_text", "chara_battle_rewards_content_type"};
constexpr RewardRows kTowerRewards{Row::TowerRewards, "floor_clear_rewards", "floor_clear_rewards_text",
                                   "floor_clear_rewards_content_type"};
constexpr RewardRows kChallengeRewards{Row::ChallengeRewards, "floor_challenge_rewards",
                                       "floor_challenge_rewards_text",
                                       "floor_challenge_rewards_content_type"};
constexpr RewardRows kExtraQuestRewards{Row::ExtraQuestRewards, "extra_quest_clear_rewards",
                                        "extra_quest_rewards_text", "extra_quest_rewards_content_type"};

// Splits the list into three parallel ones. Position i in the texts and content types belongs to
// record i, so nothing may be left out or sorted in just one of them.
void RewardRows::save(const DungeonData::Rewards& rewards) const
{
    // The pointer to member lets one lambda collect either string.
    const auto column = [&](std::string RewardInfo::*member) {
        std::vector<std::string> all;
        for (const RewardInfo& reward : rewards)
            all.push_back(reward.*member);
        return all;
    };
    writeRecords(row(0), records, rewards);
    writeOne(row(1), texts, column(&RewardInfo::text));
    writeOne(row(2), contentTypes, column(&RewardInfo::contentType));
}

// The records decide how many rewards there are; the strings are then filled in by position.
DungeonData::Rewards RewardRows::load() const
{
    DungeonData::Rewards rewards = readRecords<RewardInfo>(row(0), records);
    const auto column = [&](Row from, const char* name, std::string RewardInfo::*member) {
        const auto all = readOne<std::vector<std::string>>(from, name);
        // Lists of unequal length are tolerated. With three records and two texts, the third
        // reward keeps its initial text; with four texts, the last is ignored.
        for (size_t i = 0; i < std::min(all.size(), rewards.size()); ++i)
            rewards[i].*member = all[i];
    };
    column(row(1), texts, &RewardInfo::text);
    column(row(2), contentTypes, &RewardInfo::contentType);
    return rewards;
}

// --- Limit battle

void wallKeys(Keys& key, BattleResumeDatabase::Walls& walls)
{
    key("limitbattle_wall", walls.places);
    key("limitbattle_variable_wall", walls.type);
}

// Keys inside a map can't be overwritten in place, so the entries go through a vector and the map
// is built again from it. When saving, this gives back the same content.
void mapKey(Keys& key, const char* name, DungeonData::IntMap& map)
{
    std::vector<MapEntry> entries(map.begin(), map.end());
    key.hex(name, entries);
    map = {entries.begin(), entries.end()};
}

// Passed by value for saving, but through `std::ref` for loading, so that the loaded maps arrive
// in the caller's object and not in a copy.
struct LimitBattleMaps {
    DungeonData::IntMap wallTypes;
    DungeonData::IntMap fixedEnemies;

    void operator()(Keys& key)
    {
        mapKey(key, "wallTypes", wallTypes);
        mapKey(key, "fixedEnemies", fixedEnemies);
    }
};

// --- Soul poker

void decimalKey(Keys& key, const char* name, float& number)
{
    // The number is stored as text. It is parsed back just when reading, so saving doesn't replace
    // the live value with its printed form. Text without a number gives 0.
    std::string text = fill("%f", {number});
    key(name, text);
    if (key.reads()) number = std::strtof(text.c_str(), nullptr);
}

// Handles both directions, so a key's name stands in one place for saving and loading. The flags
// of the target go in as one binary record.
void constraintKeys(Keys& key, BattleConstraintData& constraint)
{
    key("master_id", constraint.masterId);
    key("id", constraint.id);
    key("difficulty", constraint.difficulty);
    key("type", constraint.type);
    key("type_param", constraint.typeParam);
    key("merit_type", constraint.meritType);
    key("overlap_type", constraint.overlapType);
    decimalKey(key, "originparam", constraint.originParam);
    decimalKey(key, "param", constraint.param);
    key("turn", constraint.turn);
    key("active", constraint.active);
    key("is_apply_once", constraint.onceOnly);
    key("is_apply_instant", constraint.instantApply);
    key("name", constraint.name);
    key("view_priority", constraint.viewPriority);
    key.hex("target_data", constraint.target);
    // Calls itself for the children, to whatever depth they are nested; a constraint without
    // children ends the descent.
    key.list("children", constraint.children, constraintKeys);
}

// Unlike the binary records of `RewardRows`, these rewards sit inside a larger structure, so
// strings and numbers stay together under named keys.
void rewardKeys(Keys& key, RewardInfo& reward)
{
    key("content_id", reward.contentId);
    key("content_type", reward.contentType);
    key("content_number", reward.number);
    key("rarity", reward.rarity);
    key("text", reward.text);
    key("only_support", reward.onlySupport);
    key("ticket_type", reward.ticketType);
    key("content_kind", reward.contentKind);
}

void chipRewardKeys(Keys& key, SoulPokerRewardInfo& step)
{
    key("chips", step.chips);
    key("loop", step.loop);
    key("loop_interval", step.loopInterval);
    key.list("base_rewards", step.rewards, rewardKeys);
}

// `userCardId` is what `loadSoulPokerInitialInfo` later uses to find the unit that placed the bet.
void betKeys(Keys& key, BetInfo& bet)
{
    key("user_card_id", bet.userCardId);
    key("card_id", bet.cardId);
    key("bet_life_point", bet.bet);
}

// What is known at the start of the quest. The values that change in battle are in `RunningPoker`,
// which uses the same inner name "soul_poker" but another row.
void pokerKeys(Keys& row, StageMapSoulPokerInfo& poker)
{
    Keys key = row.in("soul_poker");
    key("bet_count", poker.betTotal);
    key("medium_boss_count", poker.mediumBossCount);
    key("medium_boss_first_place", poker.mediumBossFirstPlace);
    key("medium_boss_interval", poker.mediumBossInterval);
    key("best_score", poker.bestScore);
    key("enemies_by_difficulties", poker.enemiesByDifficulties);
    key("difficulty_change_rates", poker.successRates);
    key("constraint_strength_thresholds", poker.constraintStrengthThresholds);
    key("constraint_weights", poker.constraintWeights);
    key("constraint_rank_weights", poker.constraintRankWeights);
    key.list("constraints", poker.constraints, constraintKeys);
    key.list("chip_rewards", poker.chipRewards, chipRewardKeys);
    key.list("total_chip_rewards", poker.totalChipRewards, chipRewardKeys);

    // `poker.bets` is not resized here, so the list is read into a vector and copied back as far
    // as both reach. If two bets are read for three places, the third place stays as it was.
    std::vector<BetInfo> bets(poker.bets.begin(), poker.bets.end());
    key.list("bet_chips", bets, betKeys);
    std::copy_n(bets.begin(), std::min(bets.size(), poker.bets.size()), poker.bets.begin());
}

// The changing state comes from two owners: score and rank from the session's poker info, the rest
// from `Constraints`.
struct RunningPoker {
    int32_t score = 0; ///< never taken back: the chips are counted anew
    int32_t rank = 0;
    std::vector<BattleConstraintData> active;
    std::vector<int32_t> standbyIds;
    int32_t standbyIndex = 0;
    int32_t plusPoint = 0;

    void operator()(Keys& row)
    {
        Keys key = row.in("soul_poker");
        key("score", score);
        key("rank", rank);
        key.list("active_constraints", active, constraintKeys);
        key("standBy_constraint_ids", standbyIds);
        key("standBy_constraint_ids_num", standbyIndex);
        key("constraint_plus_point", plusPoint);
    }
};

// --- The background

void colourKeys(Keys& key, engine::Colour& colour)
{
    key("backgroundColor_Red", colour.r);
    key("backgroundColor_Green", colour.g);
    key("backgroundColor_Blue", colour.b);
}

} // namespace

// --- Requests

void BattleResumeDatabase::saveSentExecuteFlag(bool sent)
{
    writeOne(Row::SentExecute, "sent_execute", sent);
}

bool BattleResumeDatabase::getSentExecuteFlag()
{
    return readOne<bool>(Row::SentExecute, "sent_execute");
}

void BattleResumeDatabase::saveContinueTransaction(int64_t id, bool isBeingPaid)
{
    // Id and flag are written together, so the flag belongs to that id. Saving with the default
    // argument marks the transaction as not being paid.
    write(Row::ContinueTransaction, [=](Keys& row) mutable {
        row("transaction_id", id);
        row("being_paid", isBeingPaid);
    });
}

int64_t BattleResumeDatabase::getContinueTransaction()
{
    return readOne<int64_t>(Row::ContinueTransaction, "transaction_id");
}

bool BattleResumeDatabase::isContinueBeingPaid()
{
    return readOne<bool>(Row::ContinueTransaction, "being_paid");
}

void BattleResumeDatabase::saveBattleEndRequestKey(const std::string& key, bool givesUp)
{
    // `Keys` also reads into what it is given, so it needs a changeable string. The init-capture
    // makes a non-const copy; capturing `key` itself by value would keep its const.
    write(Row::RequestKey, [saved = key, givesUp](Keys& row) mutable {
        row("battle_end_request_key", saved);
        row("given_up", givesUp);
    });
}

std::string BattleResumeDatabase::loadBattleEndRequestKey()
{
    return readOne<std::string>(Row::RequestKey, "battle_end_request_key");
}

bool BattleResumeDatabase::isGivenUp()
{
    return readOne<bool>(Row::RequestKey, "given_up");
}

// --- Towers, character battles and extra quests

void BattleResumeDatabase::saveRewardsData(const DungeonData& session)
{
    // Tower and character battle exclude each other here, with the tower taking precedence. An
    // extra quest is checked separately and may come on top of either.
    if (session.getEventTowerBattle()) {
        kTowerRewards.save(session.getTowerClearRewards());
        kChallengeRewards.save(session.getFloorChallengeRewards());
    } else if (session.getEventCharacterBattle()) {
        kCharacterRewards.save(session.getCharacterClearRewards());
    }
    if (session.getEventExtraQuest()) kExtraQuestRewards.save(session.getExtraQuestClearRewards());
}

void BattleResumeDatabase::loadRewardsData(DungeonData& session)
{
    // Mirrors the conditions of `saveRewardsData`. The session must already know what kind of
    // battle it is, since these flags decide which rows are read.
    if (session.getEventTowerBattle()) {
        session.setTowerClearRewards(kTowerRewards.load());
        session.setFloorChallengeRewards(kChallengeRewards.load());
    } else if (session.getEventCharacterBattle()) {
        session.setCharacterClearRewards(kCharacterRewards.load());
    }
    if (session.getEventExtraQuest()) session.setExtraQuestClearRewards(kExtraQuestRewards.load());
}

// --- Limit battle

std::vector<int64_t> BattleResumeDatabase::getLimitBattleRepopUnits()
{
    return readOne<std::vector<int64_t>>(Row::RepopUnits, "limitbattle_repop_unit");
}

void BattleResumeDatabase::saveLimitBattleRepopUnitData(const std::vector<int64_t>& enemyIds)
{
    // An empty list isn't written, so the row keeps the enemies saved before.
    if (createActionSaveData() && !enemyIds.empty())
        writeOne(Row::RepopUnits, "limitbattle_repop_unit", enemyIds);
}

BattleResumeDatabase::Walls BattleResumeDatabase::getLimitBattleWalls()
{
    Walls walls;
    read(Row::Walls, [&](Keys& key) { wallKeys(key, walls); });
    // The type describes the first wall, so without places it means nothing and is reset to 0 as
    // well.
    return walls.places.empty() ? Walls() : walls;
}

void BattleResumeDatabase::saveLimitBattleWallData(const Walls& walls)
{
    // Walls without places are written too, in contrast to the repop units. That is how an earlier
    // save gets replaced once no wall is left.
    if (createActionSaveData())
        write(Row::Walls, [saved = walls](Keys& key) mutable { wallKeys(key, saved); });
}

void BattleResumeDatabase::saveLimitBattleMapData()
{
    const DungeonData& session = DungeonData::sharedData();
    write(Row::LimitBattleMaps,
          LimitBattleMaps{session.getLimitBattleWallTypes(), session.getLimitBattleFixedEnemyIds()});
}

void BattleResumeDatabase::doResumeLimitBattleData()
{
    // The result of `read` isn't checked: if nothing was read, the session's two maps are replaced
    // with empty ones.
    LimitBattleMaps maps;
    read(Row::LimitBattleMaps, std::ref(maps));
    DungeonData::sharedData().setLimitBattleWallTypes(maps.wallTypes);
    DungeonData::sharedData().setLimitBattleFixedEnemyIds(maps.fixedEnemies);
}

// --- Soul poker

void BattleResumeDatabase::saveSoulPokerInitialInfo()
{
    // `pokerKeys` works on the live session object, even for saving, so it has to leave the values
    // there as it found them.
    if (const auto& poker = quest().soulPoker)
        write(Row::SoulPokerStart, [&](Keys& key) { pokerKeys(key, *poker); });
}

void BattleResumeDatabase::loadSoulPokerInitialInfo()
{
    const auto& poker = quest().soulPoker;
    // Without poker info or a saved row it stops here, before the event flag is set and life is
    // taken from the deck.
    if (!poker || !read(Row::SoulPokerStart, [&](Keys& key) { pokerKeys(key, *poker); })) return;
    quest().eventSoulPoker = true;

    // The saved answer was given before the bet was paid.
    for (DungeonData::UnitData& unit : DungeonData::sharedData().getDeckData().units) {
        // A unit with 5000 life points and a bet of 1200 goes on with 3800; one without a bet
        // keeps its life. The subtraction isn't remembered, so this may run just once for a deck
        // built from the saved answer.
        const auto bet = std::ranges::find(poker->bets, unit.card.userCardId, &BetInfo::userCardId);
        if (bet != poker->bets.end()) unit.card.currentLifePoint -= bet->bet;
    }
}

void BattleResumeDatabase::saveSoulPokerMutableInfo(const Constraints& constraints)
{
    const auto& poker = quest().soulPoker;
    if (!poker) return;
    // Takes a full snapshot, so the saved state doesn't depend on earlier saves.
    write(Row::SoulPokerRunning, RunningPoker{.score = poker->score,
                                              .rank = poker->rank,
                                              .active = {constraints.mActiveConstraints.begin(),
                                                         constraints.mActiveConstraints.end()},
                                              .standbyIds = constraints.mStandbyConstraintIds,
                                              .standbyIndex = constraints.mStandbyConstraintIndex,
                                              .plusPoint = constraints.mConstraintPlusPoint});
}

void BattleResumeDatabase::loadSoulPokerMutableInfo(Constraints& constraints)
{
    RunningPoker saved;
    // If nothing can be read, `constraints` and the rank stay as the caller has set them up.
    if (!quest().soulPoker || !read(Row::SoulPokerRunning, std::ref(saved))) return;
    quest().soulPoker->rank = saved.rank;
    constraints.mActiveConstraints.assign(saved.active.begin(), saved.active.end());
    constraints.mStandbyConstraintIndex = saved.standbyIndex;
    constraints.mConstraintPlusPoint = saved.plusPoint;
    // An empty saved list leaves the present standby ids in place, whereas the values above are
    // overwritten in any case.
    if (!saved.standbyIds.empty()) constraints.mStandbyConstraintIds = saved.standbyIds;
}

// --- Time attack

void BattleResumeDatabase::saveTimeAttackInfo()
{
    // The best time is stored under the key "best_score"; `loadTimeAttackInfo` has to use the same
    // name.
    if (const auto& race = quest().timeAttack)
        write(Row::TimeAttack, [&](Keys& row) { row.in("time_attack")("best_score", race->bestTime); });
}

void BattleResumeDatabase::loadTimeAttackInfo()
{
    const auto& race = quest().timeAttack;
    // The event flag is set after a successful read, so a quest without time attack info or
    // without a saved row stays unmarked.
    if (race &&
        read(Row::TimeAttack, [&](Keys& row) { row.in("time_attack")("best_score", race->bestTime); }))
        quest().eventTimeAttack = true;
}

// --- The background

void BattleResumeDatabase::saveBackground(const Battle& battle)
{
    writeOne(Row::BackgroundName, "background_name", battle.stage.scenery.changedBackground);
    writeOne(Row::BackgroundFlip, "background_flip", battle.stage.background().flipX());
    write(Row::BackgroundColour, [&](Keys& key) { colourKeys(key, battle.stage.backgroundColour); });

    PaintedTrail& trail = battle.stage.trail;
    // With a trail that isn't drawn, neither `paint_` nor its row is touched.
    if (!trail.isDrawn) return;
    // Takes the points out of the trail, so the next save adds just the newer ones. `paint_` keeps
    // growing and is written whole: after 3 points and then 2 more, the row holds 5 marks.
    for (engine::Point point : std::exchange(trail.points, {}))
        paint_.marks.push_back({point, trail.radiusFactor});
    writeRecords(Row::Paint, "background_effect", paint_.marks);
}

std::string BattleResumeDatabase::getBackgroundName()
{
    return readOne<std::string>(Row::BackgroundName, "background_name");
}

bool BattleResumeDatabase::getBackgroundFlip()
{
    return readOne<bool>(Row::BackgroundFlip, "background_flip");
}

engine::Colour BattleResumeDatabase::getBackgroundColor()
{
    // White stands in when no colour is saved.
    engine::Colour colour = engine::kWhite;
    read(Row::BackgroundColour, [&](Keys& key) { colourKeys(key, colour); });
    return colour;
}

void BattleResumeDatabase::loadBackgroundEffect(float fillRate)
{
    // The loaded marks become the start of the list that `saveBackground` appends to, so paint
    // from before the resume survives later saves. The fill rate isn't part of this row and comes
    // from the caller.
    paint_ = {readRecords<Paint::Mark>(Row::Paint, "background_effect"), fillRate};
}

void BattleResumeDatabase::clearBackgroundEffect()
{
    // Row and memory must be emptied together. If `paint_` kept its marks, the next save of a
    // drawn trail would write them back.
    empty(Row::Paint);
    paint_ = {};
}
