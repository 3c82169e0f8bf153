// A unit's picture rises from its coin while a skill plays, and sinks back at its end.

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/field/Teleports.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

namespace Zyn {
namespace {

constexpr float kFaceFade = 0.05f;
constexpr engine::Colour kHurt{255, 102, 102};

/// The values of `mBustupEffect`.
enum BustupSetting { kAll = 0, kOnlyTargets = 1, kUsual = 2, kNone = 3 };
/// A finishing animation that shows the units itself does without their pop-ups.
enum FinishPopupKind { kWithoutUser = 1, kWithoutTargets = 2, kWithoutBoth = 3 };

bool showsUsers()
{
    return globals().mBustupEffect == kAll || globals().mBustupEffect == kUsual;
}

bool finishDoesWithout(const ZynBattleData& unit, FinishPopupKind kind)
{
    return std::ranges::any_of(unit.view.mGetFinishSSData(), [=](const BattleSSData& animation) {
        return animation.finishPopupKind == kind || animation.finishPopupKind == kWithoutBoth;
    });
}

/// Gives the frames of its rise, whether it is shown or not.
int popUp(ZynBattleData& unit, PhaseShow& phase, int delay, bool shown, engine::Colour tint = {})
{
    const engine::Ref<GXSSPlayerKemo> rise = mCreateStartPop(unit), sink = mCreateEndPop(unit);
    unit.view.mSetFadeOutFace(kFaceFade);
    if (!shown) return rise->getTotalFrame();

    const engine::Point place = unit.body().viewPosition();
    for (const auto& half : {rise, sink}) {
        half->setPosition(place);
        half->mSetPosTraceNode(&unit.node());
        unit.battle().stage.mainLayer().addChild(half, gGetPopupZ(place.y));
    }
    rise->setColour(tint);
    if (delay > 0) rise->setDelayPlayByFrame(delay);
    phase.mAddEffect(rise);
    phase.mAddEndEffect(sink);
    return rise->getTotalFrame();
}

bool hasFace(const ZynBattleData& unit)
{
    return !unit.isWall() && !unit.isGadget();
}

void showFacesAgain(ZynBattleData* user, const SkillEffectPhaseData& phase)
{
    if (user) user->view.mSetFadeInFace(kFaceFade);
    for (ZynBattleData* target : phase.mGetTargetList())
        if (hasFace(*target)) target->view.mSetFadeInFace(kFaceFade);
}

void mCallBackPopupEnd(Battle&, SkillEffectPhaseData& phase)
{
    showFacesAgain(phase.mGetAttackData(), phase);
}

void mCallBackPopupEnd_MoveGadget(Battle& battle, SkillEffectPhaseData& phase)
{
    showFacesAgain(battle.actor(), phase);
}

} // namespace

void mSetPopupEvent(ZynBattleData& unit)
{
    SkillEffectPhaseData& phase = unit.battle().queue.phase;
    popUp(unit, phase, 0, showsUsers());
    if (!phase.mIsRegisteredCallBack(mCallBackPopupEnd)) phase.mSetCallBackEnd(mCallBackPopupEnd);
}

int mSetAreaSkillPopupEvent(ZynBattleData& unit, int delay)
{
    if (globals().mBustupEffect == kNone) return delay;
    AreaSkillEffectPhaseData& phase = unit.battle().queue.areaPhase;
    phase.atEnd = [&unit] { unit.view.mSetFadeInFace(kFaceFade); };
    return delay + popUp(unit, phase, delay, showsUsers());
}

int mSetPopupEvent(ZynBattleData& unit, const Units& targets, int delay, bool byMovingGadget)
{
    if (globals().mBustupEffect == kNone) return delay;
    SkillEffectPhaseData& phase = unit.battle().queue.phase;
    const int frames = finishDoesWithout(unit, kWithoutUser) ? 0 : popUp(unit, phase, delay, showsUsers());
    if (!finishDoesWithout(unit, kWithoutTargets))
        for (ZynBattleData* target : targets)
            if (hasFace(*target) && !target->view.showsPiece())
                popUp(*target, phase, delay, true, target == &unit ? engine::kWhite : kHurt);
    phase.mSetCallBackEnd(byMovingGadget ? mCallBackPopupEnd_MoveGadget : mCallBackPopupEnd);
    return delay + frames;
}

} // namespace Zyn
