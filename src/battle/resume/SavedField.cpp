// Where each value of a saved wave lies. A change here needs a new version of the start row.

#include "battle/resume/SavedField.h"

#include "battle/store/MasterTables.h"

namespace Zyn::Resume {

using Round = DungeonData::ZYNResult;

static void layOutDeckUnit(Fields& at, UnitResumeData& unit)
{
    at.as<int16_t>(32, unit.stackedCount);
    at.as<int16_t>(34, unit.areaBreakCount);
    at.as<int16_t>(36, unit.killCount);
    at(38, unit.killCountRound);
    at(40, unit.killCountTurn);
    at(42, unit.killCountPrevTurn);
    at(44, unit.actionKillCountTurn);
    at(46, unit.actionKillCountPrevTurn);
    at(48, unit.actionKillCountActionEnd);
    at(50, unit.backAttackActionFlag);
    at(51, unit.backAttackActionFlagTurn);
    at(52, unit.throughFlag);
    at(53, unit.backAttackActionFlagPrevTurn);
    at(54, unit.moveStartFlag);
    at(56, unit.standbyNumber);
    at(60, unit.standbyPop);
    at.each(64, unit.usedStandbySkills);
    at.each(84, unit.usedDoubleStandbySkills);
    at(104, unit.usedLifePoints);
    at(108, unit.skillPointHeals);
    at(112, unit.linkedUnit);
    for (size_t offset = 116; auto& uses : unit.longTouchUses) {
        at(offset, uses.skillId);
        at(offset + 4, uses.count);
        offset += 8;
    }
    at(156, unit.skillGaugeNumStorageCS);
    at(160, unit.turnEntered);
    at(164, unit.turnStartTargetCount);
    at(168, unit.lastTurnStartTargetCount);
    at(172, unit.actionEndMoveCount);
    at(176, unit.coverCount);
    at(180, unit.countedKills);
    at(184, unit.firstActionSwaps);
    at(188, unit.cloneNumber);
    at(192, unit.movementSkillFlag);
    at(196, unit.continuityCount);
    at(200, unit.actsOn);
    at(201, unit.oneMoreUsed);
    at(202, unit.oneMorePending);
    at(203, unit.secondOneMorePending);
    at(204, unit.actionCount);
    at(208, unit.directionAngle);
    at(212, unit.aiValue);
    at(216, unit.repopFlag);
    at(220, unit.aiSequenceIndex);
    at(224, unit.useEnemySkillAction);
    at(225, unit.areaSkillReady);
}

static void layOut(Fields& at, UnitRecord& unit)
{
    at.size(280);
    at(0, unit.side);
    at(4, unit.isGadget);
    at(8, unit.deckIndex);
    at(12, unit.uniqueNumber);
    at(16, unit.hp);
    at(24, unit.position.x);
    at(28, unit.position.y);
    layOutDeckUnit(at, unit);
    at(232, unit.gadgetFile);
    at(236, unit.skillId);
    at(240, unit.gadgetId);
    at(244, unit.gadgetIndex);
    at(248, unit.attack);
    at(256, unit.owner);
    at.as<int32_t>(260, unit.chainSlot);
    at(264, unit.chainIndex);
    at(268, unit.chainedWithoutSkill);
    at(272, unit.scaleY);
    at(276, unit.rotation);
}

static void layOut(Fields& at, StateResumeData& state)
{
    at.size(84);
    at(0, state.holder);
    at(4, state.definition.id);
    at(8, state.definition.countType);
    at(12, state.definition.actionKind);
    at(16, state.definition.combine);
    at(20, state.definition.appliesAtOnce);
    at(21, state.definition.giverActs);
    at(24, state.definition.type);
    at(28, state.turns);
    at(32, state.wait);
    at(36, state.giver);
    at(40, state.power);
    at(44, state.cancelMask);
    at(48, state.overlap);
    at(49, state.overwrite);
    at(52, state.skillId);
    at(56, state.skillLink);
    at(60, state.skillOwner);
    at(64, state.playedId);
    at(68, state.playedOwner);
    at(72, state.playedPath.group);
    at(76, state.playedPath.index);
    at(80, state.playedPath.boost);
}

static void layOutSkill(Fields& at, SkillResumeData& skill)
{
    SkillProgress& progress = skill.progress;
    at(0, skill.owner);
    at(4, skill.sourceType);
    at(8, skill.sourceId);
    at(12, skill.sourceIndex);
    at(16, progress.usesLeft);
    at(20, progress.remain);
    at(24, progress.useCounter);
    at(28, progress.ownActions);
    at(32, progress.playerActions);
    at(36, progress.anyActions);
    at(40, progress.recastTurns);
    at(44, progress.damageTaken);
    at(48, progress.active);
    at(49, progress.firstActionEnded);
    at(50, progress.success);
    at(51, progress.turnEndSkillDone);
    at(52, progress.incubation.turns);
    at(56, progress.liveCount);
    at(60, progress.contactedCount);
    at(64, progress.incubation.actions);
    at(68, progress.incubation.sideActions);
    at(72, progress.seal.turns);
    at(76, progress.seal.actions);
    at(80, progress.seal.sideActions);
    at(84, progress.turnEndCount);
    at(88, progress.roundUsedCount);
}

static void layOut(Fields& at, SkillResumeData& skill)
{
    at.size(92);
    layOutSkill(at, skill);
}

static void layOut(Fields& at, NoParentSkillResumeData& skill)
{
    at.size(96);
    layOutSkill(at, skill);
    at(92, skill.battleSkillId);
}

static void layOut(Fields& at, AreaStateResumeData& state)
{
    at.size(40);
    at(0, state.holder);
    at(4, state.id);
    at(8, state.calcType);
    at(12, state.hidesIcon);
    at(16, state.source.turns);
    at(20, state.giver);
    at(24, state.source.power);
    at(28, state.source.cancel);
    at(32, state.source.iconNumber);
    at(36, state.source.refreshOnly);
    at(37, state.source.overwrite);
}

static void layOut(Fields& at, AreaSkillResumeData& skill)
{
    at.size(24);
    at(0, skill.owner);
    at.as<int32_t>(4, skill.slot);
    at(8, skill.antiAreaSkillId);
    at(12, skill.areaSkillId);
    at(16, skill.index);
    at(20, skill.started);
}

static void layOut(Fields& at, DropCardResumeData& drop)
{
    at.size(4);
    at(0, drop.rarity);
}

static void layOut(Fields& at, DropItemResumeData& drop)
{
    at.size(12);
    at(0, drop.contentId);
    at(4, drop.kind);
    at(8, drop.ticketType);
}

static void layOut(Fields& at, Round& round)
{
    at.size(24);
    at(0, round.battleNumber);
    at(4, round.comboMax);
    at(8, round.damage);
    at(12, round.damageFromEnemy);
    at(16, round.finished);
    at(20, round.continueCount);
}

static void layOut(Fields& at, Round::MemberResult& member)
{
    at.size(40);
    at(0, member.userCardId);
    at(8, member.hitPoint);
    at(16, member.hurtPoint);
    at(20, member.impairedPoint);
    at(24, member.actionCount);
    at(28, member.skillCount);
    at(32, member.backAttackCount);
    at(36, member.killCount);
}

static void layOut(Fields& at, Round::EnemyResult& enemy)
{
    at.size(40);
    at(0, enemy.enemyId);
    at(8, enemy.attackCount);
    at(16, enemy.finishUserCardId);
    at(24, enemy.finishBackAttack);
    at(25, enemy.finishSmash);
    at(26, enemy.finishNormal);
    at(27, enemy.finishSkill);
    at(28, enemy.finishOther);
    at(32, enemy.finishTurn);
}

static void layOut(Fields& at, OtherResumeData& other)
{
    at.size(104);
    at(0, other.turnNumber);
    at(4, other.actionNumber);
    at(8, other.skillPoints);
    at(12, other.skillPointsOverMax);
    at(16, other.targetHasDropped);
    at(20, other.roundStartMode);
    at(24, other.seed);
    at(28, other.playerActionCount);
    at(32, other.enemyCount);
    at.as<uint8_t>(36, other.mode);
    at(40, other.pluralCount);
    at(44, other.wallNum);
    at(48, other.towerBattle);
    at(49, other.randomQuest);
    at(56, other.clockFrames);
    at(64, other.doubleStandbyCardId);
    at(72, other.music);
    at(76, other.paintFillRate);
    at(80, other.turnStart);
    at(81, other.afterRepop);
    at(84, other.startDialogue);
    at(88, other.finishDialogue);
    at(92, other.firstFillDone);
    at(93, other.repopNextTurn);
    at(96, other.pokerWaitCount);
    at(100, other.requiem);
}

static void layOut(Fields& at, int64_t& userCardId)
{
    at.size(8);
    at(0, userCardId);
}

static void roundKeys(Keys& key, Round& round)
{
    key.hex("common", round);
    key.hex("members", round.members);
    key.hex("enemies", round.enemies);
}

void SavedField::keys(Keys& key)
{
    key.hex("units", units);
    key.hex("states", states);
    key.hex("skills", skills);
    key.hex("no_parent_skills", noParentSkills);
    key.hex("area_states", areaStates);
    key.hex("area_skills", areaSkills);
    key.hex("drop_cards", dropCards);
    key.hex("drop_items", dropItems);
    key.list("results", results, roundKeys);
    key.hex("other", other);
    key.hex("turn_action_user_card_id", turnActors);
}

// --- Skills

void SkillResumeData::mInit(int32_t ownerNumber, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    *this = {ownerNumber, data.sourceType, data.sourceId, data.sourceIndex, skill};
}

bool SkillResumeData::names(const BattleSkillData& data) const
{
    return data.sourceType == sourceType && data.sourceId == sourceId && data.sourceIndex == sourceIndex;
}

/// A skill, all that are chained and added to it, and those of its gadgets, at any depth, each before its
/// own.
static void listFamily(const BattleSkillData& skill, std::vector<const BattleSkillData*>& family)
{
    family.push_back(&skill);
    for (const auto* linked : {&skill.chainSkills, &skill.addSkills})
        for (const BattleSkillData& other : *linked)
            listFamily(other, family);
    for (const BattleSkillGadget& placed : skill.gadgetData)
        for (const BattleSkillData& other : placed.gadget.skills)
            listFamily(other, family);
}

std::vector<const BattleSkillData*> skillsInFile(int32_t id)
{
    std::vector<const BattleSkillData*> family;
    if (const BattleSkillData* root = id >= 1 ? gAddBattleSkillData(id) : nullptr) listFamily(*root, family);
    if (const BattleGadgetData* gadget =
            id < 0 ? gAddGadgetData(static_cast<int32_t>(-int64_t{id})) : nullptr)
        for (const BattleSkillData& skill : gadget->skills)
            listFamily(skill, family);
    return family;
}

static void listStateSkills(const std::vector<BattleSkillState>& states, int32_t boost,
                            std::vector<StateSkill>& found)
{
    constexpr int32_t kDeeper = StateSkillPath::kDeeper;
    for (int32_t group = 0; const BattleSkillState& state : states) {
        for (int32_t index = 0; const BattleSkillData& skill : state.skills) {
            found.push_back({&skill, state.addStateId, {group, index++, boost}});
            for (const BattleSkillState& inner : skill.addStateList)
                for (int32_t place = kDeeper; const BattleSkillData& deeper : inner.skills)
                    found.push_back({&deeper, inner.addStateId, {group * kDeeper, place++, kNone}});
        }
        ++group;
    }
}

std::vector<StateSkill> stateSkillsOf(const BattleSkillData& skill)
{
    std::vector<StateSkill> found;
    listStateSkills(skill.addStateList, kNone, found);
    for (int32_t boost = 0; const BattleSkillDamageBoost& condition : skill.damageBoostConditions)
        listStateSkills(condition.stateList, boost++, found);
    for (const auto* linked : {&skill.addSkills, &skill.chainSkills})
        for (const BattleSkillData& other : *linked)
            listStateSkills(other.addStateList, kNone, found);
    return found;
}

// --- Drops

/// By kind, from 1. The first stands for all that aren't named.
constexpr std::string_view kDropTypes[] = {"LimitBreaker", "QuestTicket", "AntiAreaSkillGrowItem",
                                           "QuestExchangeItem", "AbilitySlotAssistNizer"};

DropItemResumeData DropItemResumeData::of(const QuestCardInfo::DropInfo& drop)
{
    const auto type = std::ranges::find(kDropTypes, drop.contentType);
    return {.contentId = drop.contentId,
            .kind = type == std::end(kDropTypes) ? 1 : static_cast<int32_t>(type - kDropTypes) + 1,
            .ticketType = drop.contentType == "QuestTicket" ? drop.ticketType : 0};
}

QuestCardInfo::DropInfo DropItemResumeData::drop() const
{
    const bool isKnown = kind >= 1 && kind <= std::ssize(kDropTypes);
    return {.contentType = std::string(kDropTypes[isKnown ? kind - 1 : 0]),
            .contentId = contentId,
            .ticketType = ticketType};
}

} // namespace Zyn::Resume
