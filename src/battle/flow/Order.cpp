#include "battle/flow/Order.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Movement.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/ContactRules.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/OrderBar.h"
#include "battle/view/UnitView.h"

#include <algorithm>
#include <ranges>

namespace Zyn {
namespace {

using enum kBattleSideId;

constexpr OrderData kPlayerEntry{.side = Own, .freeChoice = true};

constexpr std::initializer_list<kBattleState> kStatesThatStopCountdown = {
    kBattleState::Frozen, kBattleState::Brittle, kBattleState::Buried, kBattleState::CountStopped};
/// Under these an enemy's countdown stays at 1.
constexpr std::initializer_list<kBattleState> kStatesThatHoldBack = {
    kBattleState::BoundCountHeld, kBattleState::CountHeld, kBattleState::BoundCountHeld2,
    kBattleState::PhasedCountHeld, kBattleState::BoundCountHeld3};
/// Gadgets whose animation goes with them.
constexpr int kAnimatedGadgets[] = {20121, 20125, 30025, 30031};

bool canAct(const ZynBattleData* unit)
{
    return unit && unit->isOnField() && isValidActiveCharacter(*unit);
}

/// An own unit that a skill holds down would be aimed for ever.
bool canBeLaunched(const ZynBattleData* unit)
{
    return canAct(unit) &&
           (unit->isActiveState(kBattleState::ChangedSides) || !unit->motion.isSkillMoveDisabled());
}

bool isFreeToAct(const ZynBattleData& unit)
{
    if (unit.motion.isSkillMoveDisabled()) return false;
    return unit.isActiveState(kBattleState::ChangedSides) ||
           (!unit.mAutoOperateDone && !unit.states.hasAny(kStatesThatSkipTurn));
}

Units actorsOf(Battle& battle, kBattleSideId side)
{
    Units units;
    for (ZynBattleData& unit : battle.field.all())
        if (unit.mSide == side && isValidActiveCharacter(unit)) units.push_back(&unit);
    return units;
}

/// An own unit that the enemies have won over has no countdown.
bool isDue(const ZynBattleData& unit)
{
    return unit.mSide == Own || unit.skills.actionCount() <= 0;
}

void allowAnotherAction(ZynBattleData& unit)
{
    unit.skills.resetContinuityTurn();
    if (!unit.isActiveState(kBattleState::ChangedSides)) unit.mAutoOperateDone = false;
}

// --- The enemies' countdown

/// How much faster the constraints make every enemy count.
int hasteOfConstraints(const Battle& battle)
{
    int haste = 0;
    for (const BattleConstraintData* constraint :
         battle.constraints.mGetActiveConstraintData(kBattleConstraint::EnemiesCountFaster))
        haste = toInteger<int>(haste + constraint->param);
    return haste;
}

/// The skills of an enemy whose count runs upward fire when it has come far enough.
void fireCountSkills(ZynBattleData& enemy)
{
    Battle& battle = enemy.battle();
    for (const auto& skill : Skills(enemy.skills.all())) {
        const BattleSkillData& data = skill->data();
        if (skill->useCounter <= 0 || data.actionType != kActionType::ActionCountReached) continue;
        if (enemy.skills.actionCount() < data.actionTypeParam || !Trigger(enemy).fire(*skill)) continue;
        PopContactEvent(battle);
        battle.queue.phase.mFinal();
    }
}

void countDown(ZynBattleData& enemy, int haste)
{
    const auto whole = [&](kBattleState state) { return toInteger<int>(enemy.states.power(state)); };
    const auto lower = [&](int by) { enemy.skills.mChangeActionCount(kActionCountChangeMode::Decrease, by); };
    const int extra = whole(kBattleState::CountsMore) + whole(kBattleState::CountsMore2);
    const double pace =
        enemy.isActiveState(kBattleState::CountsFaster) ? enemy.states.power(kBattleState::CountsFaster) : 1;

    if (enemy.states.hasAny(kStatesThatHoldBack)) {
        const int count = enemy.skills.actionCount();
        if (count <= 1) return;
        if (extra + toInteger<int>(pace) >= count) return lower(count - 1);
    }
    lower(toInteger<int>(pace + haste + extra));
    if (mIsActionCountReverse(&enemy)) fireCountSkills(enemy);
}

} // namespace

kBattleSideId Order::mGetActiveSideId() const
{
    return mOrderList.empty() ? None : mOrderList.front().side;
}

bool Order::mCheckLimitBattleInsertOrderTable(const ZynBattleData& unit) const
{
    return std::ranges::find(mOrderList, &unit, &OrderData::unit) != mOrderList.end();
}

bool Order::mayGo(const ZynBattleData& unit) const
{
    const bool isFree = isFreeChoice();
    if ((!isFree || battle_.action.isExtraOperation()) && &unit != battle_.actor()) return false;
    // An enemy that was won over goes in the action that it was given, whatever its states say.
    const bool isWonOver = unit.mSide == Enemy && unit.getSide() == Own && !isFree;
    return unit.skills.mIsActionContinuity() && (isWonOver || unit.motion.isOperate());
}

bool Order::mCheckCurrentTurnFirstActionUnit(const ZynBattleData& unit) const
{
    return unit.mUserCardId == battle_.turn.mGetCurrentTurnFirstActionUserCardId() &&
           !battle_.action.mOneMoreAction;
}

bool Order::nextIsInserted() const
{
    return mOrderList.size() > 1 && std::next(mOrderList.begin())->inserted;
}

// --- Filling the table

void Order::mCreateEnemyOrderTable()
{
    for (ZynBattleData* unit : battle_.field.oldestFirst())
        if (unit->mSide == Enemy && !unit->isGadget() && !unit->isNoFight()) mEnemyOrder.push_back(unit);
}

void Order::pruneEnemyOrder()
{
    // One that is only turned into something else comes back, and keeps its place.
    std::erase_if(mEnemyOrder, [](const ZynBattleData* enemy) { return !enemy->isOnField(); });
}

void Order::mCreateOrderTable(bool buildsViews)
{
    if (!mOrderList.empty()) return;
    pruneEnemyOrder();

    OrderBar& bar = battle_.orderBar;
    const bool addsPortraits = buildsViews && bar.mPlayerOrderViews.empty();
    const Units team = actorsOf(battle_, Own);
    std::vector<BattleUnitData>& members = BattleDeckData::sharedUserDeck().units;
    for (BattleUnitData& member : members) {
        const auto found = std::ranges::find(team, member.cardKey, &ZynBattleData::mUserCardId);
        ZynBattleData* unit = found == team.end() ? nullptr : *found;
        const bool hasEnough = globals().sTutorialMode == kTutorialFling && mOrderList.size() == 1;
        if (unit && !hasEnough) mOrderList.push_back(kPlayerEntry);
        if (addsPortraits) bar.addPlayer(unit, &member);
    }
    if (members.empty()) {
        for (ZynBattleData* unit : team) {
            mOrderList.push_back(kPlayerEntry);
            if (addsPortraits) bar.addPlayer(unit, nullptr);
        }
    }

    if (bar.mEnemyOrderViews.empty())
        for (ZynBattleData* enemy : mEnemyOrder)
            bar.addEnemy(*enemy, static_cast<int>(bar.mEnemyOrderViews.size()));
    if (buildsViews && globals().sResumed) insertActionsOfWonOver();
}

void Order::beginTurn()
{
    std::list<OrderData> given = std::exchange(mOrderList, {});
    // A further choice is one of those that all have now.
    std::erase_if(given, [](const OrderData& entry) { return !entry.inserted; });
    mCreateOrderTable(false);
    mOrderList.splice(mOrderList.begin(), given);
    insertActionsOfWonOver();
    prepareInserted();
    ++idleTurns_;
}

void Order::insertActionsOfWonOver()
{
    for (ZynBattleData& unit : battle_.field.all()) {
        if (unit.isGadget() || unit.isNoFight() || mCheckLimitBattleInsertOrderTable(unit)) continue;
        for (const StateData& state : unit.states.all()) {
            if (state.definition().type != kBattleStateType::SideChange) continue;
            const bool waitsForActor = battle_.action.mOneMoreAction && !mOrderList.empty();
            mOrderList.insert(std::next(mOrderList.begin(), waitsForActor ? 1 : 0),
                              {.side = unit.getSide(), .unit = &unit, .inserted = true});
        }
    }
}

void Order::mInsertEnemyOrder()
{
    const QuestMode& mode = battle_.mode;
    pruneEnemyOrder();
    const bool playerGoesFirst = !mode.hasWalls() && battle_.action.mOneMoreAction;
    for (auto enemy = mEnemyOrder.rbegin(); enemy != mEnemyOrder.rend(); ++enemy) {
        ZynBattleData& unit = **enemy;
        if (playerGoesFirst || !canAct(&unit) || unit.skills.actionCount() != 0) continue;
        if (!globals().sResumed) unit.skills.resetContinuityTurn();
        if (mode.mNeedsCheckOverlapInsertTableByQuestModeType() && mCheckLimitBattleInsertOrderTable(unit))
            continue;
        mOrderList.push_front({.side = Enemy, .unit = &unit});
    }
    if (mode.mNeedsSaveOnInsertEnemyOrderByQuestModeType()) battle_.flow.mSaveBattleResumeData();
}

void Order::mInsertPlayerOrder(ZynBattleData& unit)
{
    if (!isValidActiveCharacter(unit) || unit.getSide() != Own || !battle_.turn.allowsExtraActions()) return;
    allowAnotherAction(unit);
    mOrderList.push_back(kPlayerEntry);
    BattleResumeDatabase::getInstance()->saveUnitData(battle_);
}

void Order::mReSelectionTarget(ZynBattleData& unit)
{
    if (!isValidActiveCharacter(unit) || !battle_.turn.allowsExtraActions()) return;
    allowAnotherAction(unit);
    BattleResumeDatabase::getInstance()->saveUnitData(battle_);
}

void Order::mUpdateOrderTable()
{
    int choices = 0;
    for (const ZynBattleData& unit : battle_.field.all())
        if (isValidActiveCharacter(unit) && unit.getSide() == Own && isFreeToAct(unit)) ++choices;

    // A team that is held for ever passes in the end, as a stunned one does, and the enemies count on.
    if (choices > 0)
        idleTurns_ = 0;
    else if (idleTurns_ > TurnMoment::kMostWithoutPlayer)
        choices = 1;

    const OrderData* front = mOrderList.empty() ? nullptr : &mOrderList.front();
    std::erase_if(mOrderList, [&](const OrderData& entry) {
        const bool stays = entry.freeChoice    ? choices-- > 0
                           : entry.side == Own ? canBeLaunched(entry.unit)
                                               : canAct(entry.unit) && isDue(*entry.unit);
        if (!stays && entry.prepared) entry.unit->skills.mClearInsertAction();
        return !stays;
    });
    if (!mOrderList.empty() && &mOrderList.front() != front) prepareInserted();
}

void Order::prepareInserted()
{
    if (mOrderList.empty()) return;
    OrderData& next = mOrderList.front();
    if (!next.inserted || next.prepared || !next.unit || !next.unit->isOnField()) return;
    next.unit->skills.mSetInsertAction();
    next.prepared = true;
}

// --- From one action to the next

void Order::mSetNextOrder()
{
    if (mOrderList.empty()) return battle_.flow.changeStep(kStepTurnEnd);
    const OrderData entry = mOrderList.front();
    ++battle_.turn.actionsAlone;
    turnStartProcess(entry);
    mUpdateStateIcon(battle_);
    if (entry.side != Enemy) return startPlayerAction(entry);

    battle_.aim.mSetOperateIconVisible(false, false);
    battle_.enemy.enemyTurn();
    battle_.flow.changeStep(kStepBattle);
}

void Order::turnStartProcess(const OrderData& entry)
{
    battle_.action.resetAllCounts();
    battle_.move.moving = battle_.move.started = false;
    if (entry.side == Enemy) setActor(*entry.unit);
}

void Order::startPlayerAction(const OrderData& entry)
{
    Aim& aim = battle_.aim;
    // One who can't be launched has lost its extra action, and keeps nobody else from acting.
    const ZynBattleData* actor = battle_.actor();
    if (!actor || !actor->motion.isOperate() || !actor->skills.mIsActionContinuity())
        battle_.action.mOneMoreAction = battle_.action.mActionContinued = false;
    aim.mSetOperateIconVisible(true, true);
    if (!entry.freeChoice) {
        returnStrays(battle_); // a finger has to reach it, wherever a skill has put it
        aim.mSetOperateIconVisible(false, true);
        aim.mSetOperateCharacter(*entry.unit);
        return battle_.flow.changeStep(kStepOperate);
    }

    const auto first = [&](auto holds) {
        return battle_.field.all().find([&](const ZynBattleData& unit) {
            return isValidActiveCharacter(unit) && unit.getSide() == Own && holds(unit);
        });
    };
    if (!first([](const ZynBattleData& unit) {
            return unit.motion.isOperate() && unit.skills.mIsActionContinuity();
        })) {
        aim.mSetAutoOperateCharacter();
        return battle_.flow.changeStep(kStepOperate);
    }
    if (ZynBattleData* restless = first([](const ZynBattleData& unit) {
            return unit.isActiveState(kBattleState::MovesByItself) && unit.motion.isOperate(true);
        }))
        return battle_.enemy.mSetAutoMoveCharacter(*restless);
    battle_.flow.changeStep(kStepWaitOperate);
}

void Order::advance()
{
    if (mOrderList.empty()) return;
    const OrderData done = mOrderList.front();
    mOrderList.pop_front();
    if (globals().sDisableEnemyMove) return;

    const bool insertedFollows = !mOrderList.empty() && mOrderList.front().inserted &&
                                 mOrderList.front().unit && mOrderList.front().unit->isOnField();
    if (done.prepared) done.unit->skills.mClearInsertAction();
    if (done.side == Own && !insertedFollows) {
        const int haste = hasteOfConstraints(battle_);
        for (ZynBattleData& unit : battle_.field.living())
            if (unit.getSide() == Enemy && !unit.states.hasAny(kStatesThatStopCountdown))
                countDown(unit, haste);
        if (battle_.mode.mNeedsInsertEnemyOrderOnBattleEndByQuestModeType()) mInsertEnemyOrder();
    }
    prepareInserted();
}

bool Order::mUpdatePlayerActionCount()
{
    if (!battle_.action.once(Once::PlayerActionCount)) return false;
    const bool playerHasActed =
        mOrderList.empty() ? battle_.actor() != nullptr : mGetActiveSideId() == Own && !nextIsInserted();
    if (!playerHasActed) return false;

    for (ZynBattleData& unit : battle_.field.present()) {
        const BattleGadgetData* gadget = unit.getGadgetData();
        if (gadget && gadget->autoClashFlagPlayerActionEnd && wearGadget(unit) &&
            isOneOf(gadget->gadgetId, kAnimatedGadgets))
            unit.view.mSetVisibleGXSSPlayer(0, false);
        unit.states.mDecState(kCountType::PlayerAction);
        unit.skills.mDecSkillPlayerActionCount();
    }
    return PopContactEvent(battle_);
}

void Order::mUpdateSomeoneActionCount()
{
    if (!battle_.action.once(Once::SomeoneActionCount) || nextIsInserted()) return;
    for (ZynBattleData& unit : battle_.field.ordinary())
        unit.skills.mDecSkillSomeoneActionCount();
}

} // namespace Zyn
