// Own units and enemies come onto the field.

#include "battle/unit/UnitSetup.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Units.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/store/PartyChoice.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/StartingSkills.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>
#include <box2d/b2_circle_shape.h>

using engine::Point;

namespace Zyn {

namespace {

using Cells = std::vector<Point>; // column and row

// --- One unit

bool mayEnter(const BattleUnitData& entry)
{
    const DungeonData::UnitData* record = entry.state;
    if (!record || record->currentHp < 1) return false;
    if (entry.enemy) return true;
    return record->waiting &&
           !(globals().sIsLimitBreak && entry.card->currentLifePoint <= globals().sRetryCount);
}

bool wasSaved(const BattleUnitData& entry)
{
    return globals().sResumed && entry.resume.side != 0;
}

bool wasOnField(const BattleUnitData& entry)
{
    return wasSaved(entry) && entry.resume.uniqueNumber != -1 && entry.resume.position != Point();
}

void takeValues(ZynBattleData& unit, BattleUnitData& entry)
{
    const DungeonData::CardInfo& card = *entry.card;
    entry.element = kElement{UtilFunc::getConvertStringElement(card.mainElement)};

    unit.mUnitData = &entry;
    unit.mSide = entry.enemy ? kBattleSideId::Enemy : kBattleSideId::Own;
    unit.mElement = entry.element;
    unit.mCharacterType = entry.characterType;
    unit.mCharacterId = entry.characterId;
    unit.mCardNumber = card.number;
    unit.mCardId = card.cardId;
    unit.mEnemyId = card.enemyId;
    unit.mUserCardId = card.userCardId;
    unit.mIsBoss = card.boss;
    unit.mIsSupporter = entry.state->supporter;
    unit.mIsLeader = entry.state->leader;
    unit.mIsStandby = entry.state->standby;

    unit.mMaxHp = entry.hitPoint;
    unit.mCurrentHp = entry.state->currentHp;
    unit.mAttack = entry.attack;
    unit.mDefense = card.defense;
    unit.mLifePoint = card.currentLifePoint;
    unit.mThroughShot = card.throughShot;
    unit.mTapActionRange = card.tapActionRange;
    unit.mBreakdownLimit = card.breakdownLimit;
    unit.mNoWeakPoint = !card.weakPoint || globals().sDisableBackAttack;
    unit.mDrops = entry.drops;
    if (entry.enemy) {
        unit.mComboLimit = card.comboLimit;
        unit.mContactVelocityRate = card.propagationEnergy;
    }

    unit.motion.mRadius = static_cast<float>(card.size);
    unit.motion.mDensity = static_cast<float>(card.weight);
    unit.motion.mMoveTick = static_cast<float>(card.realReach);
    unit.motion.mInitialVelocity = card.initialVelocity;
}

/// After the first wave, units come in from beyond their place; the first boss has an entrance of its own.
void placeNode(ZynBattleData& unit, Point place, bool listed)
{
    constexpr float kRunUp = 300;
    Point position = physicsToView(place);
    if (!listed && (DungeonData::sharedData().getNowRoundNumber() > 1 || globals().isTutorial())) {
        if (unit.mIsBoss && !std::exchange(globals().sBossMaked, true))
            unit.node().setVisible(false);
        else
            position.y += unit.mSide == kBattleSideId::Enemy ? kRunUp : -kRunUp;
    }
    unit.node().setPosition(position);
    unit.battle().stage.mainLayer().addChild(&unit.node(), gGetPieceZ(place.y));
}

void number(ZynBattleData& unit)
{
    unit.mUniqueNumber = globals().sNextUniqueNumber++;
    unit.mTurnEntered = unit.battle().turn.mTurnNumber;
    if (unit.mSide == kBattleSideId::Enemy)
        unit.skills.mUseEnemySkillAction =
            mIsUseEnemySkillAction(unit.mUnitData, unit.skills.mGetEnemyAiData());
}

void restoreEnemy(ZynBattleData& enemy, const UnitResumeData& saved)
{
    EnemyAiData& ai = enemy.skills.mGetEnemyAiData();
    const bool isInSequence =
        saved.aiSequenceIndex >= 0 && saved.aiSequenceIndex < std::ssize(enemy.card().sequence);
    ai.sequenceIndex = isInSequence ? saved.aiSequenceIndex : 0;
    if (!enemy.skills.mIsValidEnemyAiSequence()) ai.skillCountdown = saved.aiValue;
    enemy.skills.mChangeActionCount(kActionCountChangeMode::SetWithoutEffect, saved.actionCount);
    enemy.skills.mUseEnemySkillAction = saved.useEnemySkillAction;
    enemy.area.mAreaBroken = enemy.card().hasAreaSkill && !saved.areaSkillReady;
    enemy.motion.mSetDirectionAngle(saved.directionAngle);
    if (!enemy.mNoWeakPoint) enemy.view.setTargetSight();
}

void numberAgain(ZynBattleData& unit, const UnitResumeData& saved)
{
    unit.mUniqueNumber = saved.uniqueNumber;
    globals().sNextUniqueNumber = std::max(globals().sNextUniqueNumber, saved.uniqueNumber + 1);
}

void restore(ZynBattleData& unit, const UnitResumeData& saved)
{
    numberAgain(unit, saved);
    unit.mTurnEntered = saved.turnEntered;
    unit.mRepopFlag = saved.repopFlag;

    unit.damage.kills = {saved.killCountRound,          saved.killCountTurn,
                         saved.killCountPrevTurn,       saved.actionKillCountTurn,
                         saved.actionKillCountPrevTurn, saved.actionKillCountActionEnd};
    unit.mBackAttackActionFlag = saved.backAttackActionFlag;
    unit.mBackAttackActionFlagTurn = saved.backAttackActionFlagTurn;
    unit.mThroughFlag = saved.throughFlag;
    unit.mBackAttackActionFlagPrevTurn = saved.backAttackActionFlagPrevTurn;
    unit.mMoveStartFlag = saved.moveStartFlag;
    unit.mTurnStartTargetCount = saved.turnStartTargetCount;
    unit.mLastTurnStartTargetCount = saved.lastTurnStartTargetCount;
    unit.mActionEndMoveCount = saved.actionEndMoveCount;
    unit.mCoverCount += saved.coverCount;
    unit.mUnitCloneNumber = saved.cloneNumber;
    unit.mMovementSkillFlag = saved.movementSkillFlag;

    UnitSkills& skills = unit.skills;
    skills.mOneMoreUsed = saved.oneMoreUsed;
    skills.mSkillGaugeNumStorageCS = saved.skillGaugeNumStorageCS;
    for (const auto& [skillId, count] : saved.longTouchUses)
        if (skillId != 0) skills.mSetLongTouchedSkillUseCount(skillId, count);

    if (unit.mSide == kBattleSideId::Enemy) return restoreEnemy(unit, saved);
    skills.mContinuityCount = saved.continuityCount;
    skills.mOneMorePending = saved.oneMorePending;
    skills.mSecondOneMorePending = saved.secondOneMorePending;
    unit.mAutoOperateDone = saved.continuityCount < 1;
}

std::vector<std::string> readLines(const std::optional<JSON::Parser>& file, const char* key)
{
    std::vector<std::string> lines;
    if (file)
        for (JSON::Value line : file->getRoot().getValue(key))
            lines.push_back(JSON::getString(line));
    if (lines.empty()) lines.emplace_back();
    return lines;
}

void readTexts(ZynBattleData& unit)
{
    const auto lines = JSON::parseFile(fill("character_serif_%06d.json", {unit.mCharacterId}));
    unit.mOffenseSerifs = readLines(lines, "offense_serifs");
    unit.mDefenseSerifs = readLines(lines, "defense_serifs");
    if (const auto profile = JSON::parseFile(fill("character_profile_%04d.json", {unit.mCharacterId})))
        unit.mProfileText = JSON::getString(profile->getRoot(), "profile");
}

/// Whether a leader skill's area means this unit, as far as side and element go.
bool concerns(const BattleAttackAreaData& area, const ZynBattleData& unit)
{
    const kElement only = elementOfTargets(area);
    if (only != kElement{} && only != unit.mElement) return false;
    return isForSide(area, unit.mSide);
}

void readGroups(ZynBattleData& unit)
{
    CharacterGroups groups;
    if (const auto file = JSON::parseFile(fill("attribute_%05d.json", {unit.mCharacterId})))
        groups.read(file->getRoot());

    for (const auto& skill : unit.battle().shared.leaderSkills) {
        const BattleSkillData& data = skill->data();
        if (data.actionType != kActionType::SetUpJoinGroup || !concerns(data.attackArea, unit)) continue;
        if (const auto group = UnitAttribute::groupOf(data.actionTypeParam)) groups.set(*group);
    }
    unit.states.mAttribute.setGroups(groups);
}

void startActionCount(ZynBattleData& enemy)
{
    EnemyAiData& ai = enemy.skills.mGetEnemyAiData();
    ai.aiType = enemy.card().aiType;
    if (globals().sDisableEnemyMove) return;

    ai.baseActionCount = enemy.card().actionInterval;
    if (wasOnField(*enemy.mUnitData)) return;
    enemy.skills.mChangeActionCount(kActionCountChangeMode::SetWithoutEffect,
                                    enemy.card().initialActionInterval);
    enemy.skills.mChangeActionCount(kActionCountChangeMode::Decrease, 1);
}

// --- A side

/// A lesson has its own line-up.
struct LineUp {
    Cells cells;
    int count = 0;
};

LineUp ownLineUp(const DungeonData::BattleData& wave)
{
    const Cells kFirstQuest = {{10, 8}, {17, 8}, {3, 8}};
    switch (globals().sTutorialMode) {
    case kTutorialFling: return {kFirstQuest, 1};
    case kTutorialSmash:
    case kTutorialBoss: return {kFirstQuest, 3};
    case kTutorialSoulChip: return {{{10, 8}, {3, 4}, {10, 4}, {17, 4}}, 4};
    default: return {wave.battlePositions, globals().isTutorial() ? 4 : wave.unitLimit};
    }
}

Cells enemyCells(const DungeonData::BattleData& wave)
{
    switch (globals().sTutorialMode) {
    case kTutorialFling: return {{4, 18}, {16, 18}};
    case kTutorialSmash: return {{12, 16}, {8, 16}, {10, 19}};
    case kTutorialBoss: return {{6, 18}, {10, 21}, {14, 18}};
    case kTutorialSoulChip: return {{10, 18}, {5, 18}, {15, 18}};
    default: return wave.enemyPositions;
    }
}

/// One for whom the wave names no cell gets a free place near the middle.
Point startPlace(const Battle& battle, const BattleUnitData& entry, const Cells& cells, size_t index)
{
    if (index < cells.size())
        return getFieldPosition(toInteger<int>(cells[index].x), toInteger<int>(cells[index].y));
    const Point middle{kFieldSize.width / 2, kFieldSize.height / 2};
    const b2CircleShape coin = circleShape(static_cast<float>(entry.card->size) / kPointsPerMetre);
    return viewToPhysics(gGetFreePos(battle.field, coin, middle).value_or(middle));
}

/// The ids up to the first 0.
std::vector<int32_t> usedSkills(const DungeonData::UnitData::UsedSkills& saved)
{
    return {saved.begin(), std::ranges::find(saved, 0)};
}

void restoreRecord(BattleUnitData& entry)
{
    const UnitResumeData& saved = entry.resume;
    DungeonData::UnitData& record = *entry.state;
    record.currentHp = saved.hp;
    record.stackedCount = saved.stackedCount;
    record.areaBreakCount = saved.areaBreakCount;
    record.killCount = saved.killCount;
    record.standbyNumber = saved.standbyNumber;
    record.standbyPop = saved.standbyPop;
    record.usedStandbySkills = usedSkills(saved.usedStandbySkills);
    record.usedDoubleStandbySkills = usedSkills(saved.usedDoubleStandbySkills);
    record.usedLifePoints = saved.usedLifePoints;
    record.skillPointHeals = saved.skillPointHeals;
    entry.countedKills = saved.countedKills;
    entry.firstActionSwaps = saved.firstActionSwaps;
}

/// Links the team to the quest's records. Between two waves, the living get a tenth of their hit points back.
void prepareTeam(std::vector<BattleUnitData>& team, DungeonData& session)
{
    std::vector<DungeonData::UnitData>& records = session.getDeckData().units;
    auto& results = session.getLastZYNBattle()->members;
    results.resize(team.size());

    const int mode = globals().sTutorialMode;
    const size_t kept = mode == kTutorialFling                            ? 1
                        : mode == kTutorialSmash || mode == kTutorialBoss ? 3
                                                                          : team.size();
    while (team.size() > std::min(kept, records.size()))
        team.pop_back();

    for (size_t i = 0; i < team.size(); ++i) {
        DungeonData::UnitData& record = records[i];
        team[i].state = &record;
        if (record.currentHp > 0)
            record.currentHp = std::min(record.currentHp + record.maxHp / 10, record.maxHp);
        record.usedStandbySkills.clear();
        record.usedDoubleStandbySkills.clear();
        if (wasSaved(team[i])) restoreRecord(team[i]);
        results[i].userCardId = record.card.userCardId;
        results[i].hitPoint = record.currentHp;
    }
}

void enlist(Battle& battle, BattleUnitData& entry, Point place, bool atRandom)
{
    ZynBattleData* unit = initUnit(battle, entry, place, {0, 0}, false);
    if (!unit) return;
    unit->mIsRepop = atRandom;
    battle.field.sMyUnitsOnField.push_back(unit);
}

void placeTeam(Battle& battle, const LineUp& lineUp, bool atRandom)
{
    const Units& placed = battle.field.sMyUnitsOnField;
    UnitsOnField taken;
    while (std::ssize(placed) < lineUp.count) {
        BattleUnitData* entry = gGetFreePartyMemberData(taken, Reserve::LineUp);
        if (!entry) break;
        taken.push_back(entry);
        enlist(battle, *entry,
               atRandom ? randomPlace(battle, *entry, {320, 480})
                        : startPlace(battle, *entry, lineUp.cells, placed.size()),
               atRandom);
    }
}

void placeSavedTeam(Battle& battle, std::vector<BattleUnitData>& team)
{
    for (BattleUnitData& entry : team)
        if (wasOnField(entry)) enlist(battle, entry, viewToPhysics(entry.resume.position), false);
    countHasDoubleStandBySkillUnit(listUpUnitInBattle(battle, kBattleSideId::Own), true);
}

/// Those who wait off the field need a unit too: some of their skills act from there.
void seatReserve(Battle& battle)
{
    Field& field = battle.field;
    field.sMyUnitOnStandBy = field.sMyUnitOnStandByOut = nullptr;
    field.sMyUnitsOnDoubleStandBy.clear();

    UnitsOnField taken = listUpUnitInBattle(battle, kBattleSideId::Own);
    while (BattleUnitData* entry = gGetFreePartyMemberData(taken, Reserve::Everybody)) {
        taken.push_back(entry);
        if (!entry->state->doubleStandby && field.sMyUnitOnStandBy) continue;

        ZynBattleData& unit = field.create();
        takeValues(unit, *entry);
        readTexts(unit);
        readGroups(unit);
        if (entry->state->doubleStandby) {
            field.sMyUnitsOnDoubleStandBy[unit.mUserCardId] = &unit;
        } else {
            field.sMyUnitOnStandBy = &unit;
            wasSaved(*entry) ? numberAgain(unit, entry->resume) : number(unit);
        }
    }
}

int enemiesAtOnce(const DungeonData::BattleData& wave)
{
    if (wave.initialEnemyLimit >= 1) return wave.initialEnemyLimit;
    return wave.enemyLimit >= 1 ? wave.enemyLimit : static_cast<int>(wave.enemies.size());
}

void prepareEnemy(BattleUnitData& entry, DungeonData::UnitData& record, size_t index)
{
    if (globals().sTutorialMode == kTutorialBoss)
        record.card.initialActionInterval = index == 0 ? 3 : index == 1 ? 1 : 4;
    entry.state = &record;
    if (wasSaved(entry)) restoreRecord(entry);
    record.waiting = !wasSaved(entry) || record.currentHp > 0;
}

bool isInStock(const BattleUnitData& entry)
{
    return entry.state && entry.state->waiting && entry.state->currentHp > 0;
}

const std::vector<BattleUnitData>& deckOf(kBattleSideId side)
{
    static const std::vector<BattleUnitData> kNobody;
    if (!globals().isDeckBattle() || side == kBattleSideId::None) return kNobody;
    return (side == kBattleSideId::Own ? BattleDeckData::sharedUserDeck() : BattleDeckData::sharedEnemyDeck())
        .units;
}

/// The wave to be set up; null outside a quest.
DungeonData::BattleData* questWave()
{
    return globals().isDeckBattle() ? DungeonData::sharedData().getCurrentZYNBattle() : nullptr;
}

} // namespace

Point randomPlace(const Battle& battle, const BattleUnitData& entry, engine::Size area)
{
    const int size = entry.card->size;
    const int x = size * getRandom(1, quotient(static_cast<int>(area.width), size) - 2);
    const int y = size * getRandom(1, quotient(static_cast<int>(area.height), size) - 2);
    const b2CircleShape coin = circleShape(static_cast<float>(size) / kPointsPerMetre);
    return viewToPhysics(mGetRepopPos(battle, {static_cast<float>(x), static_cast<float>(y)}, coin, false));
}

ZynBattleData* initUnit(Battle& battle, BattleUnitData& entry, Point place, b2Vec2 velocity, bool listed)
{
    if (entry.enemy && entry.state) entry.state->waiting = false;
    if (!mayEnter(entry)) return nullptr;
    entry.state->standbyPop = false;

    ZynBattleData& unit = battle.field.create();
    takeValues(unit, entry);
    unit.view.buildUnit();
    placeNode(unit, place, listed);
    if (wasOnField(entry))
        restore(unit, entry.resume);
    else
        number(unit);
    readTexts(unit);
    readGroups(unit);
    unit.view.refreshHpBar();
    addStartingSkills(unit);
    if (entry.enemy) startActionCount(unit);
    entry.resume = {}; // should it come in once more, it is a newcomer
    unit.view.mUpdateOperateIcon(false, false);
    unit.view.mUpdateActionIcon();

    battle.field.addB2Body(unit, b2_dynamicBody, velocity, place, unit.motion.mRadius, unit.motion.mDensity);
    if (entry.enemy)
        battle.field.sEnemyUnitsOnField.push_back(&unit);
    else if (listed)
        battle.field.sMyUnitsOnField.push_back(&unit);
    gAddFinishData(entry.card->finishDirectionId);
    return &unit;
}

int initMyCharacters(Battle& battle, bool atRandom)
{
    battle.field.sMyUnitsOnField.clear();
    if (globals().mGameMode == kGameModePlain) getDefaultPosition(kBattleSideId::Own);
    const DungeonData::BattleData* wave = questWave();
    if (!wave) return 0;

    std::vector<BattleUnitData>& team = BattleDeckData::sharedUserDeck().units;
    prepareTeam(team, DungeonData::sharedData());
    if (std::ranges::any_of(team, wasSaved))
        placeSavedTeam(battle, team);
    else
        placeTeam(battle, ownLineUp(*wave), atRandom);
    seatReserve(battle);
    return static_cast<int>(battle.field.sMyUnitsOnField.size());
}

int initEnemies(Battle& battle, bool isLimitBattle)
{
    battle.field.sEnemyUnitsOnField.clear();
    if (globals().mGameMode == kGameModePlain) getDefaultPosition(kBattleSideId::Enemy);
    DungeonData::BattleData* wave = questWave();
    if (!wave) return 0;

    DungeonData& session = DungeonData::sharedData();
    std::vector<BattleUnitData>& enemies = BattleDeckData::sharedEnemyDeck().units;
    auto& results = session.getLastZYNBattle()->enemies;
    results.resize(enemies.size());
    globals().sBossMaked = false;

    const Cells cells = enemyCells(*wave);
    const size_t boss = enemies.size() - 1 - session.getQuestInfo().limitBattleSpecialFixedEnemyIds.size();
    for (size_t i = 0; i < std::min(enemies.size(), wave->enemies.size()); ++i) {
        BattleUnitData& entry = enemies[i];
        prepareEnemy(entry, wave->enemies[i], i);
        results[i].enemyId = entry.card->enemyId;
        if (isLimitBattle && i == boss) entry.card->boss = true;

        if (wasOnField(entry))
            initUnit(battle, entry, viewToPhysics(entry.resume.position), {0, 0}, false);
        else if (!wasSaved(entry) && std::cmp_less(i, enemiesAtOnce(*wave)))
            initUnit(battle, entry, startPlace(battle, entry, cells, i), {0, 0}, false);
    }
    return static_cast<int>(battle.field.sEnemyUnitsOnField.size());
}

void reviveTeamRecords()
{
    for (BattleUnitData& entry : BattleDeckData::sharedUserDeck().units) {
        entry.resume = {};
        if (!entry.state) continue;
        entry.state->waiting = true;
        entry.state->currentHp = entry.state->maxHp;
    }
}

void rebornMyCharacters(Battle& battle)
{
    for (ZynBattleData* unit : battle.field.sMyUnitsOnField) {
        unit->view.leave();
        battle.field.removeBody(*unit);
    }
    reviveTeamRecords();
    initMyCharacters(battle, false);
    for (ZynBattleData* unit : battle.field.sMyUnitsOnField)
        unit->mIsRepop = true;
}

void rebornEnemies(Battle& battle)
{
    initEnemies(battle, false);
}

std::array<Point, 3> getDefaultPosition(kBattleSideId side)
{
    using Three = std::array<Point, 3>;
    constexpr Three kLineUps[] = {
        {{{10, 6}, {6, 6}, {14, 6}}},  {{{10, 4}, {4, 8}, {16, 8}}},   {{{10, 8}, {4, 4}, {16, 4}}},
        {{{10, 10}, {8, 4}, {12, 4}}}, {{{10, 2}, {2, 10}, {18, 10}}}, {{{11, 6}, {9, 10}, {11, 2}}},
    };
    if (!globals().isTutorial()) return kLineUps[getRandom(1, 6) - 1];
    if (side == kBattleSideId::Own) return kLineUps[0];
    if (globals().sTutorialMode == kTutorialFling) return {{{12, 6}, {8, 6}, {0, 0}}};
    return {{{15, 6}, {7, 6}, {11, 2}}};
}

// --- Who is still to come

int getStockUnitCount(kBattleSideId side)
{
    return static_cast<int>(std::ranges::count_if(deckOf(side), [](const BattleUnitData& entry) {
        return isInStock(entry) || (entry.enemy && !entry.state);
    }));
}

bool hasStockUnit(kBattleSideId side)
{
    if (side == kBattleSideId::Own && globals().sIsLimitBreak) return false;
    return std::ranges::any_of(deckOf(side), isInStock);
}

bool hasNextMyCharacters()
{
    const int retries = globals().sRetryCount;
    if (globals().mGameMode == kGameModePlain) return retries < 2;
    return std::ranges::any_of(deckOf(kBattleSideId::Own), [&](const BattleUnitData& entry) {
        return entry.card->currentLifePoint > retries + 1;
    });
}

} // namespace Zyn
