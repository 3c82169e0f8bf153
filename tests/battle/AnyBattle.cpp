/*
 * Plays a battle with no script, one frame at a time. In each frame playOn() first looks for a
 * reason to stop; then it launches a unit if the battle is waiting for one, or lets answer() tap
 * whatever the current step asks for. `tries_` counts the attempts since the last launch: it picks
 * the unit to try and tells when `before` is due. Limits on frames and turns end a battle that no
 * longer moves.
 */
#include "tests/battle/AnyBattle.h"

#include "battle/BattleScene.h"
#include "battle/flow/Lessons.h"
#include "battle/input/Aim.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/PartyChoice.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/director/view.h"
#include "tests/engine/hand.h"

#include <utility>

using namespace engine;
using namespace Zyn;

namespace {

// At sixty frames a second this is about 667 seconds, a little over eleven minutes.
constexpr int kLongestPause = 40000; // frames
constexpr int kMostIdleTurns = 10;
constexpr Point kMiddle = View::kCentre;

// Null when no enemy lives. Of two equally near, the one found first stays.
ZynBattleData* nearestEnemy(const ZynBattleData& unit)
{
    ZynBattleData* nearest = nullptr;
    for (ZynBattleData& other : unit.battle().field.living())
        if (!other.isGadget() && other.getSide() == kBattleSideId::Enemy &&
            (!nearest ||
             distance(other.position(), unit.position()) < distance(nearest->position(), unit.position())))
            nearest = &other;
    return nearest;
}

} // namespace

/// Asked when somebody's action is about to begin.
bool AnyBattle::isDeserted() const
{
    // A team without members is not deserted; that case is left to the other outcomes.
    return gGetPartyMemberNum() > 0 && !battle().field.all().find([](const ZynBattleData& unit) {
        return unit.mSide == kBattleSideId::Own && !unit.isGadget();
    });
}

/// Whether a unit of the team is free to go: no state and no skill holds it down.
bool AnyBattle::couldGo() const
{
    return battle().field.living().find([](const ZynBattleData& unit) { return unit.motion.isOperate(); });
}

bool AnyBattle::launchNext()
{
    Battle& now = battle();
    const auto mayFly = [&](const ZynBattleData& unit) { return now.aim.mayLaunch(unit); };
    // The unit named by the test goes first, but only if it may be launched now.
    ZynBattleData* unit = now.field.ordinary().find(
        [&](const ZynBattleData& one) { return !one.isGadget() && one.card().name == flier && mayFly(one); });
    // Others in turn, since one can lie under another.
    int skipped = tries_++ / 2 % 4;
    // The countdown stands last in the condition, so it moves only for units that could really
    // fly.
    for (ZynBattleData& one : now.field.ordinary())
        if (!unit && one.getSide() == kBattleSideId::Own && !one.isGadget() && mayFly(one) && skipped-- == 0)
            unit = &one;
    if (!unit) return false;

    // `tries_` was raised above, so 1 means the first attempt. It only taps the unit; the second,
    // a frame later, skips as many units and flings it.
    if (switchesCommandsOn && tries_ == 1) {
        Hand::tap(onScreen(unit->position()));
        return false;
    }
    const ZynBattleData* target = now.field.living().find(
        [&](const ZynBattleData& one) { return !one.isGadget() && one.card().name == goal; });
    // A missing goal, or one that is the flier itself, gives way to the nearest enemy.
    if (!target || target == unit) target = nearestEnemy(*unit);
    // A target on the same spot gives no direction to fling in, and there may be no target at all.
    // The unit is then flung at a point 100 above itself.
    const bool isApart = target && distance(target->position(), unit->position()) > 1;
    return fling(*unit, isApart ? target->position() : unit->position() + Point{0, 100});
}

void AnyBattle::answer(int frame)
{
    Battle& now = battle();
    switch (now.flow.getStep()) {
    case kStepBattle:
        // The chosen frames of the move are tapped, and besides them every 20th frame while a
        // lesson or the smash prompt waits for a tap.
        if (std::ranges::count(taps, now.move.mMoveFrame) > 0 ||
            ((lessonWaitsForTap(now) || now.queue.attackEnd.smashPrompt) && frame % 20 == 0))
            Hand::tap(kMiddle);
        return;
    case kStepLongTouchTarget:
    case kStepSkillTarget:
        if (frame % 20 == 0) {
            const auto& candidates = now.action.mTargetSelect.candidates;
            Hand::tap(candidates.empty() ? kMiddle : onScreen(candidates.front()->position()));
        }
        return;
    case kStepSkillPoint:
        // All around its user, since some places are taken.
        if (frame % 10 == 0 && now.action.mTargetSelect.userBody) {
            // Walks a grid of 9 by 9 places, 20 apart, with a tap every ten frames: place 0 is
            // (-80, -80) from the user, place 40 its own spot, place 80 (80, 80).
            const int place = frame / 10 % 81;
            Hand::tap(onScreen(now.action.mTargetSelect.userBody->position()) +
                      Point{(place % 9 - 4) * 20.0f, (place / 9 - 4) * 20.0f});
        }
        return;
    case kStepExtraOperate:
        if (frame % 20 == 0)
            Hand::drag(kMiddle, kMiddle + Point{40, 60}, 4), Hand::up(kMiddle + Point{40, 60});
        return;
    case kStepInfoWindow:
    case kStepReinforceInfo:
        if (frame % 20 == 0) Hand::tap({160, View::kDesign.height - 10});
        return;
    // No taps here. In the two operate steps playOn() launches a unit as soon as phases and
    // blocking effects are over.
    case kStepWaitOperate:
    case kStepOperate:
    case kStepRepop:
    case kStepIntro: return;
    default:
        if (frame % 20 == 0) Hand::tap(kMiddle);
        return;
    }
}

AnyBattle::Outcome AnyBattle::playOn(int launches, const std::function<void(int)>& before)
{
    int launched = 0, turn = 1, lastTurn = 1, idleTurns = 0;
    for (int pause = 0; pause < kLongestPause; ++pause) {
        if (!goesOn()) return Outcome::Played;
        // All of the team can be held down, and the turns pass without it.
        if (BattleScene::thisInstance() && battle().turn.mTurnNumber > turn + kMostIdleTurns)
            return idleTurns < kMostIdleTurns ? Outcome::Played : Outcome::Idle;
        // Once the scene is gone there is no battle left to ask, and the end counts as won.
        if (!BattleScene::thisInstance()) return Outcome::Won;
        Battle& now = battle();
        if (now.flow.loseMenuShown) return Outcome::Lost;
        if (now.flow.isIn({kStepOrder})) {
            if (isDeserted()) return Outcome::Deserted;
            // The step can last several frames; exchanging the stored turn number makes each turn
            // count once. couldGo() adds 1 or 0.
            if (std::exchange(lastTurn, now.turn.mTurnNumber) != now.turn.mTurnNumber) idleTurns += couldGo();
        }
        if (now.flow.isIn({kStepQuestResult}) || (now.wave.mWaveWon && mIsLastRound())) return Outcome::Won;
        const bool waits = now.flow.isIn({kStepWaitOperate, kStepOperate}) && !now.queue.phase.mIsActive() &&
                           !now.stage.hasBlockingEffects() && !now.wave.mWaveWon;
        if (waits) {
            // Tested only while the battle waits, so the last flight has run its course before the
            // play ends.
            if (launched == launches) return Outcome::Played;
            // launchNext() raises `tries_` on each attempt, so `before` runs once per launch,
            // however many attempts that takes.
            if (tries_ == 0) before(launched);
            if (launchNext()) {
                ++launched;
                // A launch starts all the limits anew, and the next one begins with the first
                // candidate again.
                pause = tries_ = idleTurns = 0;
                turn = battle().turn.mTurnNumber;
            }
        } else {
            answer(pause);
        }
        frames(1);
    }
    return Outcome::Stuck;
}
