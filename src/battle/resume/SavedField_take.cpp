// A running wave becomes records.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Flow.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/TimeMeasure.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "game/core/sound/SoundManager.h"
#include "quest/map/StageMapSoulPokerInfo.h"

namespace Zyn::Resume {

namespace {

int32_t nameOf(const ZynBattleData* unit)
{
    return unit && unit->mUniqueNumber > 0 ? unit->mUniqueNumber : kNone;
}

// --- Units and gadgets

void takeEntry(UnitRecord& saved, const BattleUnitData& entry)
{
    saved.countedKills = entry.countedKills;
    saved.firstActionSwaps = entry.firstActionSwaps;
    const DungeonData::UnitData* record = entry.state;
    if (!record) return;
    // An enemy's record doesn't follow its hit points: one that has come in and gone again is beaten.
    saved.hp = entry.enemy && !record->waiting ? 0 : record->currentHp;
    saved.stackedCount = record->stackedCount;
    saved.areaBreakCount = record->areaBreakCount;
    saved.killCount = record->killCount;
    saved.standbyNumber = record->standbyNumber;
    saved.standbyPop = record->standbyPop;
    saved.usedStandbySkills = record->copyUsedStandbySkills();
    saved.usedDoubleStandbySkills = record->copyUsedDoubleStandbySkills();
    saved.usedLifePoints = record->usedLifePoints;
    saved.skillPointHeals = record->skillPointHeals;
}

/// The body has the place: the node of a unit that makes its entrance is still on its way there.
void takePlace(UnitRecord& saved, const ZynBattleData& unit)
{
    saved.uniqueNumber = unit.mUniqueNumber;
    saved.hp = unit.mGetCurrentHp();
    saved.position = unit.body().viewPosition();
}

void takeCounts(UnitRecord& saved, const ZynBattleData& unit)
{
    constexpr int kMostCovers = 1000;
    const KillCounts& kills = unit.damage.kills;
    saved.killCountRound = kills.round;
    saved.killCountTurn = kills.turn;
    saved.killCountPrevTurn = kills.prevTurn;
    saved.actionKillCountTurn = kills.actionTurn;
    saved.actionKillCountPrevTurn = kills.actionPrevTurn;
    saved.actionKillCountActionEnd = kills.actionEnd;

    saved.backAttackActionFlag = unit.mBackAttackActionFlag;
    saved.backAttackActionFlagTurn = unit.mBackAttackActionFlagTurn;
    saved.throughFlag = unit.mThroughFlag;
    saved.backAttackActionFlagPrevTurn = unit.mBackAttackActionFlagPrevTurn;
    saved.moveStartFlag = unit.mMoveStartFlag;
    saved.turnStartTargetCount = unit.mTurnStartTargetCount;
    saved.lastTurnStartTargetCount = unit.mLastTurnStartTargetCount;
    saved.actionEndMoveCount = unit.mActionEndMoveCount;
    saved.turnEntered = unit.mTurnEntered;
    saved.coverCount = std::min(unit.mCoverCount, kMostCovers);
    saved.cloneNumber = unit.mUnitCloneNumber;
    saved.movementSkillFlag = unit.mMovementSkillFlag;
    saved.repopFlag = unit.mRepopFlag;

    const ZynBattleData* foe = unit.damage.mRevengeTarget;
    saved.linkedUnit = nameOf(foe && foe->isOnField() ? foe : nullptr);

    const UnitSkills& skills = unit.skills;
    saved.oneMoreUsed = skills.mOneMoreUsed;
    saved.skillGaugeNumStorageCS = skills.mSkillGaugeNumStorageCS;
    for (size_t place = 0; const auto& [skillId, count] : skills.mLongTouchedSkillUseCount)
        if (place < saved.longTouchUses.size()) saved.longTouchUses[place++] = {skillId, count};
}

void takeOwnActions(UnitRecord& saved, const ZynBattleData& unit, bool isActor)
{
    const UnitSkills& skills = unit.skills;
    // Between two turns the marks of the last one still stand, but all can go again.
    const bool hasActed = unit.mAutoOperateDone && !unit.battle().flow.isIn({kStepNextRound});
    saved.continuityCount = hasActed ? 0 : skills.mContinuityCount;
    saved.actsOn = isActor && skills.mIsActionContinuity();
    saved.oneMorePending = skills.mOneMorePending;
    saved.secondOneMorePending = skills.mSecondOneMorePending;
}

void takeEnemyActions(UnitRecord& saved, const ZynBattleData& enemy)
{
    const EnemyAiData& ai = enemy.skills.mGetEnemyAiData();
    saved.actionCount = ai.actionCount;
    saved.aiValue = ai.skillCountdown;
    saved.aiSequenceIndex = ai.sequenceIndex;
    saved.directionAngle = enemy.motion.mDirectionAngle;
    saved.useEnemySkillAction = enemy.skills.mUseEnemySkillAction;

    const auto& areas = enemy.skills.areaSystemSkills();
    saved.areaSkillReady = !areas.empty() && areas.front().areaSkill && !enemy.area.mAreaBroken;
}

UnitRecord recordOf(const BattleUnitData& entry, const Field& field, const ZynBattleData* actor)
{
    UnitRecord saved;
    saved.side = numberOf(entry.enemy ? kBattleSideId::Enemy : kBattleSideId::Own);
    takeEntry(saved, entry);

    const ZynBattleData* unit =
        field.all().find([&](const ZynBattleData& one) { return one.mUnitData == &entry; });
    if (unit) {
        takePlace(saved, *unit);
        takeCounts(saved, *unit);
        entry.enemy ? takeEnemyActions(saved, *unit) : takeOwnActions(saved, *unit, unit == actor);
    } else if (!entry.enemy) {
        saved.uniqueNumber = nameOf(field.sMyUnitOnStandBy);
        saved.continuityCount = 1;
    }
    return saved;
}

UnitRecord recordOf(const ZynBattleData& gadget)
{
    const BattleGadgetData& data = *gadget.getGadgetData();
    UnitRecord saved;
    saved.isGadget = true;
    saved.side = numberOf(gadget.mSide);
    takePlace(saved, gadget);
    saved.gadgetFile = data.parentId;
    saved.skillId = data.sourceId;
    saved.gadgetId = data.gadgetId;
    saved.gadgetIndex = data.index;
    saved.attack = gadget.mGetAttack();
    saved.owner = nameOf(gadget.mGadgetOwner);
    saved.linkedUnit = nameOf(gadget.mGadgetParent);

    const GadgetSkillInfo chain = getGadgetSkillInfo(gadget, gadget.mGadgetOwner);
    saved.chainSlot = chain.slot;
    saved.chainIndex = chain.index;
    saved.chainedWithoutSkill = chain.none;
    saved.scaleY = gadget.node().scaleY();
    saved.rotation = gadget.node().rotation();
    return saved;
}

// --- States

struct OwnedSkill {
    int32_t owner;
    const CharacterSkillInfo* skill;
};
using OwnedSkills = std::vector<OwnedSkill>;

/// Everybody's skills, and then the leader skills.
OwnedSkills allSkills(const Battle& battle)
{
    OwnedSkills all;
    for (const ZynBattleData& unit : battle.field.withoutWalls())
        for (const auto& skill : unit.skills.all())
            all.push_back({unit.mUniqueNumber, skill});
    for (int32_t owner = kFirstLeaderSkill; const auto& skill : battle.shared.leaderSkills)
        all.push_back({owner--, skill});
    return all;
}

void findSkillForState(const CharacterSkillInfo* wanted, const OwnedSkills& all, StateResumeData& saved)
{
    for (const auto& [owner, skill] : all) {
        const auto link = std::ranges::find_if(skill->linked, [&](const auto& one) { return one == wanted; });
        if (skill != wanted && link == skill->linked.end()) continue;
        saved.skillId = skill->data().sourceId;
        saved.skillOwner = owner;
        saved.skillLink = skill == wanted ? kNone : static_cast<int32_t>(link - skill->linked.begin());
        return;
    }
}

void findPlayedSkill(const BattleSkillData& played, const OwnedSkills& all, StateResumeData& saved)
{
    const auto isIn = [&](const BattleSkillData& root, int32_t owner) {
        const std::vector<StateSkill> inStates = stateSkillsOf(root);
        const auto found = std::ranges::find(inStates, &played, &StateSkill::data);
        if (found == inStates.end()) return false;
        saved.playedId = played.sourceId;
        saved.playedOwner = owner;
        saved.playedPath = found->path;
        return true;
    };
    for (const auto& [owner, skill] : all)
        if (skill->data().sourceId == played.sourceId && isIn(skill->data(), owner)) return;

    // A state may outlast the unit or gadget that gave it.
    for (const BattleSkillData* root : skillsInFile(played.sourceId))
        if (isIn(*root, kNone)) return;
}

void takeState(SavedField& saved, int32_t holder, const StateData& state, int32_t wait,
               const OwnedSkills& all)
{
    for (const StateData::Source& source : state.sources) {
        StateResumeData record{.holder = holder,
                               .definition = state.definition(),
                               .wait = wait,
                               .turns = source.turns,
                               .giver = nameOf(source.giver),
                               .power = source.power,
                               .cancelMask = source.cancelMask,
                               .overlap = source.overlap,
                               .overwrite = source.overwrite};
        if (source.skill) findSkillForState(source.skill, all, record);
        if (source.skillData) findPlayedSkill(*source.skillData, all, record);
        saved.states.push_back(record);
    }
}

// --- All that one unit carries

void takeSkills(SavedField& saved, const ZynBattleData& unit)
{
    for (const auto& skill : unit.skills.all()) {
        saved.skills.emplace_back().mInit(unit.mUniqueNumber, *skill);
        for (const auto& linked : skill->linked)
            saved.skills.emplace_back().mInit(unit.mUniqueNumber, *linked);
    }
}

void takeAreas(SavedField& saved, const ZynBattleData& unit)
{
    for (const AreaStateData& state : unit.area.all())
        for (AreaStateData::Source source : state.sources) {
            const int32_t giver = nameOf(std::exchange(source.giver, nullptr));
            saved.areaStates.push_back(
                {unit.mUniqueNumber, state.id, state.calcType, state.hidesIcon, giver, source});
        }

    for (const CharacterAreaSystemSkillInfo& skill : unit.skills.areaSystemSkills())
        saved.areaSkills.push_back(
            {.owner = unit.mUniqueNumber,
             .slot = skill.slot,
             .antiAreaSkillId = skill.antiAreaSkill ? skill.antiAreaSkill->antiAreaSkillId : kNone,
             .areaSkillId = skill.areaSkill ? skill.areaSkill->areaSkillId : kNone,
             .index = skill.index,
             .started = skill.resumed});
}

void takeUnits(SavedField& saved, const Battle& battle, const ZynBattleData* actor)
{
    for (const BattleDeckData* deck : {&BattleDeckData::sharedUserDeck(), &BattleDeckData::sharedEnemyDeck()})
        for (int32_t index = 0; const BattleUnitData& entry : deck->units)
            saved.units.emplace_back(recordOf(entry, battle.field, actor)).deckIndex = index++;

    const OwnedSkills skills = allSkills(battle);
    for (const ZynBattleData& unit : battle.field.withoutWalls()) {
        // The unit behind it will be back.
        if (battle.field.unitChanges.mIsRegisterChangeBody(unit)) continue;
        for (const StateData& state : unit.states.all())
            takeState(saved, unit.mUniqueNumber, state, 0, skills);
        for (const IncubationStateData& coming : unit.states.mIncubationStates)
            takeState(saved, unit.mUniqueNumber, coming.state, coming.turns, skills);
        takeSkills(saved, unit);
        takeAreas(saved, unit);
        // The stage puts up its own obstacles again.
        if (unit.getGadgetData() && !unit.isGadgetOf(kCategory::StageGimmick))
            saved.units.push_back(recordOf(unit));
    }
}

// --- The rest

OtherResumeData otherOf(const Battle& battle, const DungeonData& session)
{
    const DungeonData::QuestInfo& quest = session.getQuestInfo();
    return {.turnNumber = battle.turn.mTurnNumber,
            .actionNumber = battle.turn.mActionNumber,
            .firstFillDone = battle.mode.firstFillDone,
            .repopNextTurn = battle.wave.mRepopNextTurn,
            .doubleStandbyCardId = battle.mode.doubleStandbyCardId,
            .skillPoints = battle.points.points(),
            .skillPointsOverMax = battle.points.overMax(),
            .music = SoundManager::getNumBGM(battle.stage.scenery.bgmName),
            .paintFillRate = battle.stage.trail.fillRate,
            .startDialogue = session.mGetPlayedStartDialogueIndex(),
            .finishDialogue = session.mGetPlayedFinishDialogueIndex(),
            .mode = battle.mode.mQuestModeType,
            .targetHasDropped = quest.completeTargetContentId < 0,
            .towerBattle = quest.eventTowerBattle,
            .requiem = quest.requiem,
            .randomQuest = session.randomQuest,
            .playerActionCount = session.getLimitBattlePlayerActionCount(),
            .enemyCount = session.getLimitBattleEnemyCount(),
            .pluralCount = session.getLimitBattlePluralCount(),
            .wallNum = session.getLimitBattleWallNum(),
            .pokerWaitCount = quest.soulPoker ? quest.soulPoker->waitCount : 0,
            .clockFrames = BattleScene_TimeMeasure::getInstance()->frames()};
}

} // namespace

SavedField SavedField::of(Battle& battle, const ZynBattleData* actor)
{
    const DungeonData& session = DungeonData::sharedData();
    SavedField saved{.results = session.getZYNResults(),
                     .other = otherOf(battle, session),
                     .turnActors = battle.turn.getCurrentTurnActionUserCardId()};
    takeUnits(saved, battle, actor);

    for (const auto& skill : battle.shared.sNoParentSkillArray) {
        NoParentSkillResumeData& record = saved.noParentSkills.emplace_back();
        record.mInit(0, *skill);
        record.battleSkillId = skill->data().battleSkillId;
    }
    for (const QuestCardInfo::DropInfo& drop : battle.wave.mDrops)
        saved.dropCards.push_back({drop.rarity});
    for (const QuestCardInfo::DropInfo& drop : battle.wave.mDropsExtra)
        saved.dropItems.push_back(DropItemResumeData::of(drop));
    return saved;
}

} // namespace Zyn::Resume
