// Records become a running wave again. One whose unit or definition isn't there any more is skipped.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/LineGadgets.h"
#include "battle/kinds/KnownIds.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SharedSkills.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TimeMeasure.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/sound/SoundNames.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <ranges>

namespace Zyn::Resume {

namespace {

ZynBattleData* unitOrGadget(const Battle& battle, int32_t number)
{
    return battle.field.withoutWalls().find(
        [&](const ZynBattleData& unit) { return unit.mUniqueNumber == number; });
}

ZynBattleData* unitNamed(const Battle& battle, int32_t number)
{
    ZynBattleData* unit = unitOrGadget(battle, number);
    return unit && !unit->isGadget() ? unit : nullptr;
}

/// Null past the end.
template <class Element>
const Element* elementAt(const std::vector<Element>& list, int32_t index)
{
    return index >= 0 && index < std::ssize(list) ? &list[static_cast<size_t>(index)] : nullptr;
}

// --- Gadgets

/// Whether another gadget at the same place of a list may stand in for the saved one.
bool isResumeGadgetData(int32_t savedId, const BattleGadgetData& candidate)
{
    return candidate.gadgetId == savedId || !isOneOf(savedId, KnownGadget::kResumedOnlyAsThemselves);
}

const BattleGadgetData* definitionOf(const UnitRecord& gadget)
{
    if (gadget.gadgetFile >= 1) return gAddGadgetData(gadget.gadgetFile);

    std::vector<const BattleSkillData*> skills = skillsInFile(gadget.skillId);
    for (const BattleSkillData* skill : std::vector(skills))
        for (const StateSkill& played : stateSkillsOf(*skill))
            skills.push_back(played.data);

    const BattleGadgetData* standIn = nullptr;
    for (const BattleSkillData* skill : skills) {
        const BattleSkillGadget* placed = elementAt(skill->gadgetData, gadget.gadgetIndex);
        if (!placed) continue;
        if (placed->gadget.gadgetId == gadget.gadgetId) return &placed->gadget;
        if (!standIn && isResumeGadgetData(gadget.gadgetId, placed->gadget)) standIn = &placed->gadget;
    }
    return standIn;
}

void restoreGadgets(Battle& battle, const std::vector<UnitRecord>& records)
{
    DungeonData& session = DungeonData::sharedData();
    session.clearFieldGadgetData();
    // Lines are numbered anew, and must not take the number of a gadget that comes after them.
    int32_t& nextNumber = globals().sNextUniqueNumberGadget;
    for (const UnitRecord& saved : records)
        nextNumber = std::max(nextNumber, saved.uniqueNumber + 1);

    // The newest was saved first. What is drawn by lot goes by their order.
    for (const UnitRecord& saved : records | std::views::reverse) {
        const BattleGadgetData* data = saved.isGadget ? definitionOf(saved) : nullptr;
        if (!data) continue;
        ZynBattleData* owner = unitNamed(battle, saved.owner);
        if (KnownSkill::isOfFamily(saved.skillId, KnownSkill::kLineGadget)) {
            if (owner) layLine(stretchOfLine(saved.position, saved.rotation, saved.scaleY), *data, *owner);
            continue;
        }
        const ZynBattleData* followed = unitNamed(battle, saved.linkedUnit);
        const auto followedCard = followed ? &followed->card() : nullptr;
        session.addFieldGadgetData(
            {.ownerCard = owner ? &owner->card() : nullptr,
             .followedCard = saved.linkedUnit == kNone ? std::nullopt : std::optional(followedCard),
             .gadget = data,
             .side = kBattleSideId{saved.side},
             .hp = saved.hp,
             .attack = saved.attack,
             .position = saved.position,
             .skillType = saved.chainSlot,
             .skillIndex = saved.chainIndex,
             .noSkill = saved.chainedWithoutSkill,
             .uniqueNumber = saved.uniqueNumber});
    }
    initGadgets(battle);
}

// --- Areas

void doResumeAreaSkill(const Battle& battle, const std::vector<AreaSkillResumeData>& records)
{
    for (const AreaSkillResumeData& saved : records)
        if (ZynBattleData* unit = unitNamed(battle, saved.owner))
            for (CharacterAreaSystemSkillInfo& skill : unit->skills.areaSystemSkills())
                skill.mSetForResume(saved.started);
}

void doResumeAreaState(const Battle& battle, const std::vector<AreaStateResumeData>& records)
{
    for (const AreaStateResumeData& saved : records) {
        ZynBattleData* holder = unitNamed(battle, saved.holder);
        if (!holder) continue;
        const AreaStateData* known = holder->area.mGetActiveAreaState(saved.id);
        AreaStateData state = known ? *known
                                    : AreaStateData{.id = saved.id,
                                                    .calcType = AreaStateData::kCalcType{saved.calcType},
                                                    .hidesIcon = saved.hidesIcon};
        AreaStateData::Source& source = state.sources.emplace_back(saved.source);
        source.giver = unitNamed(battle, saved.giver);
        source.locked = true; // it has acted on this contact already
        holder->area.mSetAreaState(state);
    }
}

// --- Skills

void restoreOwnSkill(ZynBattleData& unit, CharacterSkillInfo& skill, const SkillResumeData& saved)
{
    skill.mSetForResume(saved.progress);
    skill.linked.clear(); // their records follow
    if (skill.active && !skill.data().changePiece.empty()) unit.view.mChangePiece(skill, {});
}

void restoreLinkedSkill(ZynBattleData& unit, CharacterSkillInfo& root, const SkillResumeData& saved)
{
    const bool isAdded = saved.sourceType == BattleSkillData::AddSkill;
    const BattleSkillData* data =
        elementAt(isAdded ? root.data().addSkills : root.data().chainSkills, saved.sourceIndex);
    if (!data || !saved.names(*data)) return;

    // What is chained to a linked skill isn't saved: it starts anew.
    CharacterSkillInfo& skill = root.link(*data, root.slot());
    skill.mSetForResume(saved.progress);
    if (!skill.active) skill.linked.clear();
    if (!isAdded) return;

    if (data->viewAttackArea)
        unit.view.mSetSkillAttackAreaEffect(skill);
    else if (data->removeAttackArea)
        unit.view.mRemoveSkillAttackAreaEffect(root);
    if (skill.active) unit.view.mSetSkillEffect_PieceDivide(skill);
}

/// Once a skill's linked skills are back, since some areas consist of theirs.
void showAreaAgain(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    const auto decidesForIt = [](const BattleSkillData& added) {
        return added.viewAttackArea || added.removeAttackArea;
    };
    if (std::ranges::none_of(skill.data().addSkills, decidesForIt)) unit.skills.showAttackArea(skill);
}

/// A unit may have the same skill twice, so each takes only one record.
void doResumeSkill(ZynBattleData& unit, const std::vector<SkillResumeData>& records)
{
    Skills waiting = unit.skills.all(), started;
    CharacterSkillInfo* root = nullptr;
    for (const SkillResumeData& saved : records) {
        if (saved.owner != unit.mUniqueNumber) continue;
        const auto own =
            std::ranges::find_if(waiting, [&](const auto& skill) { return saved.names(skill->data()); });
        if (own != waiting.end()) {
            root = *own;
            if (!root->active && saved.progress.active) started.push_back(root);
            waiting.erase(own);
            restoreOwnSkill(unit, *root, saved);
        } else if (root) {
            restoreLinkedSkill(unit, *root, saved);
        }
    }
    for (const auto& skill : started) {
        showAreaAgain(unit, *skill);
        // Those that come and go with a condition never had any.
        if (!BattleSkillData::isMovementTypeFieldConditionGroup(skill->data().movementType, true))
            unit.view.mSetSkillEffect_PieceDivide(*skill);
    }
}

void doResumeNoParentSkill(SharedSkills& shared, const std::vector<NoParentSkillResumeData>& records)
{
    for (const NoParentSkillResumeData& saved : records) {
        const std::vector<const BattleSkillData*> family = skillsInFile(saved.sourceId);
        // The skills of one file need not have ids of their own.
        const auto data = std::ranges::find_if(family, [&](const BattleSkillData* skill) {
            return skill->battleSkillId == saved.battleSkillId && saved.names(*skill);
        });
        if (data == family.end()) continue;
        shared.addNoParentSkill(**data);
        shared.sNoParentSkillArray.back()->mSetForResume(saved.progress);
    }
}

// --- States

/// Those of a unit, or the one leader skill, that come from that file.
Skills skillsOf(const Battle& battle, int32_t owner, int32_t sourceId)
{
    Skills skills;
    if (const ZynBattleData* unit = unitOrGadget(battle, owner))
        skills = unit->skills.all();
    else if (const auto* leader = elementAt(battle.shared.leaderSkills, kFirstLeaderSkill - owner))
        skills = {*leader};
    std::erase_if(skills, [&](const auto& skill) { return skill->data().sourceId != sourceId; });
    return skills;
}

engine::Ref<CharacterSkillInfo> givingSkill(const Battle& battle, const StateResumeData& saved)
{
    for (const auto& skill : skillsOf(battle, saved.skillOwner, saved.skillId)) {
        if (saved.skillLink < 0) return skill;
        if (const auto* linked = elementAt(skill->linked, saved.skillLink)) return *linked;
    }
    return nullptr;
}

const BattleSkillData* playedSkill(const Battle& battle, const StateResumeData& saved)
{
    if (saved.playedPath == StateSkillPath{}) return nullptr;
    std::vector<const BattleSkillData*> roots;
    for (const auto& skill : skillsOf(battle, saved.playedOwner, saved.playedId))
        roots.push_back(&skill->data());
    std::ranges::copy(skillsInFile(saved.playedId), std::back_inserter(roots));

    // Where several have that path, the state tells which is meant.
    const BattleSkillData* first = nullptr;
    for (const BattleSkillData* root : roots)
        for (const StateSkill& skill : stateSkillsOf(*root)) {
            if (skill.path != saved.playedPath) continue;
            if (skill.state == saved.definition.id) return skill.data;
            if (!first) first = skill.data;
        }
    return first;
}

StateData::Source sourceOf(const Battle& battle, const StateResumeData& saved)
{
    ZynBattleData* reserve = battle.field.sMyUnitOnStandBy;
    return {.turns = saved.turns,
            .giver = reserve && reserve->mUniqueNumber == saved.giver ? reserve
                                                                      : unitOrGadget(battle, saved.giver),
            .power = saved.power,
            .skillData = playedSkill(battle, saved),
            .cancelMask = saved.cancelMask,
            .overlap = saved.overlap,
            .overwrite = saved.overwrite,
            .skill = givingSkill(battle, saved)};
}

/// The sources of one state stand side by side.
void doResumeState(const Battle& battle, const std::vector<StateResumeData>& records)
{
    for (auto next = records.begin(); next != records.end();) {
        const StateResumeData& first = *next;
        const auto isSameState = [&](const StateResumeData& other) {
            return other.holder == first.holder && other.definition.id == first.definition.id &&
                   other.wait == first.wait;
        };
        StateData state(first.definition.id);
        for (; next != records.end() && isSameState(*next); ++next)
            state.sources.push_back(sourceOf(battle, *next));

        ZynBattleData* holder = unitOrGadget(battle, first.holder);
        if (!holder) continue;
        if (first.wait > 0)
            holder->states.mIncubationStates.push_back({state, first.wait});
        else
            holder->states.restore(state);
    }
}

// --- The rest

void restoreDrops(WaveMoment& wave, const SavedField& saved)
{
    wave.mDrops.clear();
    for (const DropCardResumeData& card : saved.dropCards)
        wave.mDrops.push_back({.contentType = "Card", .rarity = card.rarity});
    wave.mDropsExtra.clear();
    for (const DropItemResumeData& item : saved.dropItems)
        wave.mDropsExtra.push_back(item.drop());
}

void restoreOther(Battle& battle, const OtherResumeData& other)
{
    battle.turn.mTurnNumber = other.turnNumber;
    battle.turn.mActionNumber = other.actionNumber;
    battle.wave.mRepopNextTurn = other.repopNextTurn;
    battle.mode.firstFillDone = other.firstFillDone;
    battle.mode.doubleStandbyCardId = other.doubleStandbyCardId;
    battle.stage.scenery.bgmName = soundFile(SOUND_BGM{other.music});

    BattleGlobals& all = globals();
    all.sRoundStartMode = other.roundStartMode;
    all.sIsTurnStart = other.turnStart;
    all.sIsLimitBattleRepopSkillEffectTriggerd = other.afterRepop;
    BattleScene_TimeMeasure::getInstance()->setFrames(other.clockFrames);
}

} // namespace

void SavedField::restoreSession(DungeonData& session) const
{
    for (const UnitRecord& saved : units) {
        const bool isEnemy = saved.side == numberOf(kBattleSideId::Enemy);
        auto& deck = (isEnemy ? BattleDeckData::sharedEnemyDeck() : BattleDeckData::sharedUserDeck()).units;
        if (!saved.isGadget && elementAt(deck, saved.deckIndex))
            deck[static_cast<size_t>(saved.deckIndex)].resume = saved;
    }
    std::vector<DungeonData::ZYNResult>& rounds = session.getZYNResults();
    std::copy_n(results.begin(), std::min(results.size(), rounds.size()), rounds.begin());

    session.setSkillCount(other.skillPoints);
    session.setSkillCountOverMax(other.skillPointsOverMax);
    session.mSetPlayedStartDialogueIndex(other.startDialogue);
    session.mSetPlayedFinishDialogueIndex(other.finishDialogue);
    session.setLimitBattlePlayerActionCount(other.playerActionCount);
    session.setLimitBattleEnemyCount(other.enemyCount);
    session.setLimitBattlePluralCount(other.pluralCount);
    session.setLimitBattleWallNum(other.wallNum);
    session.randomQuest = other.randomQuest;

    DungeonData::QuestInfo& quest = session.getQuestInfo();
    quest.eventTowerBattle = other.towerBattle;
    quest.requiem = other.requiem;
    if (other.targetHasDropped) quest.completeTargetContentId = -1;
    if (quest.soulPoker) quest.soulPoker->waitCount = other.pokerWaitCount;
}

ZynBattleData* SavedField::restoreField(Battle& battle) const
{
    restoreGadgets(battle, units);
    doResumeAreaSkill(battle, areaSkills);
    doResumeAreaState(battle, areaStates);
    for (ZynBattleData& unit : battle.field.withoutWalls())
        doResumeSkill(unit, skills);
    doResumeNoParentSkill(battle.shared, noParentSkills);
    doResumeState(battle, states);
    restoreDrops(battle.wave, *this);
    restoreOther(battle, other);
    battle.turn.mTurnFirstActors = turnActors;

    ZynBattleData* actor = nullptr;
    for (const UnitRecord& saved : units) {
        ZynBattleData* unit = unitNamed(battle, saved.uniqueNumber);
        if (!unit) continue;
        unit->damage.mRevengeTarget = unitNamed(battle, saved.linkedUnit);
        if (saved.actsOn && !actor) actor = unit;
    }
    return actor;
}

} // namespace Zyn::Resume
