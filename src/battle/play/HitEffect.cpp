#include "battle/play/HitEffect.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Geometry.h"
#include "battle/field/Teleports.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"

using engine::Point;

namespace Zyn {
namespace {

constexpr float kBlink = 1.0f / 12;
constexpr float kSmashPromptSeconds = 1;
constexpr int kCutInZ = 10000;
constexpr int kCutInTag = 12;

/// A hit with what it will do to its target. That only decides the show; the damage is booked by the caller.
struct Blow : ShownHit {
    Blow(const ShownHit& hit, bool back) : ShownHit(hit), back(back) {}

    Battle& battle = target.battle();
    bool back;
    bool byPlayer = attacker.getSide() == kBattleSideId::Own;
    int64_t damage = expectedDamage();
    int64_t hpLeft = target.mGetCurrentHp() - target.mTotalDamage;
    bool lethal = hpLeft > 0 && damage >= hpLeft;

    int64_t expectedDamage() const
    {
        CalcDamageOption same = option;
        const auto whole = static_cast<double>(attacker.damage.calcDamage(nullptr, &target, same));
        const int64_t uncovered = toInteger(whole * (1 - battle.queue.phase.mGetCoverRate(target)));
        return target.damage.areaSkillCutDamage(&attacker, uncovered, nullptr);
    }
    /// Who is beaten already has no turn left that a hit from behind could delay.
    bool promptsSmash() const { return back && hpLeft > 0; }
    float shareOf(int64_t hp) const
    {
        return static_cast<float>(hp) / static_cast<float>(target.mGetMaxHp());
    }
};

/// A hit from behind that the enemy survives delays its turn.
bool breaksDown(const Blow& blow)
{
    return blow.byPlayer && blow.back && !blow.lethal && blow.hpLeft > 0 && !globals().sDisableEnemyMove &&
           blow.target.skills.mChangeActionCount(kActionCountChangeMode::Increase, 1, &blow.attacker);
}

void creditBreakdown(const ZynBattleData& attacker)
{
    DungeonData::ZYNResult* round = DungeonData::sharedData().getLastZYNBattle();
    if (auto* member = round ? round->getMemberResult(attacker.mUserCardId) : nullptr)
        ++member->backAttackCount;
}

bool deservesWholeShow(const Blow& blow)
{
    const BattleGlobals& shows = globals();
    const int combo = blow.battle.comboCount();
    if (!shows.mShowSkillEffect && !shows.mShowSkillEffectOnlyFirst && !shows.mShowSkillEffectOnlyFinish)
        return false;
    if (shows.mShowSkillEffectOnlyFirst && combo > 1) return false;
    if (shows.mShowSkillEffectOnlyFinish && !blow.lethal) return false;
    return shows.mShowSkillEffectCycle <= 1 || combo % shows.mShowSkillEffectCycle == 0;
}

// --- The quick effect

/// The screen flashes for a heavy blow at an enemy, and when an own unit falls below half.
void showHurt(const Blow& blow)
{
    if (blow.hpLeft <= 0) return;
    Stage::Flash flash{.in = kBlink, .hold = 2 * kBlink, .out = kBlink, .opacity = 127};
    if (const float share = blow.shareOf(blow.damage); blow.byPlayer && share > 0.3f) {
        flash.opacity = toInteger<int>(std::min(share, 0.7f) * 255);
        blow.battle.stage.mSetWhiteFlashInOut(flash);
    } else if (!blow.byPlayer && blow.shareOf(blow.hpLeft) >= 0.5f &&
               blow.shareOf(blow.hpLeft - blow.damage) < 0.5f) {
        blow.battle.stage.mSetRedFlashInOut(flash);
    } else {
        blow.target.view.setColorInOut(0, flash.in, flash.hold, flash.out, {255, 102, 102}, false);
    }
}

/// It's turned to the side from which the blow came.
void playImpact(const Blow& blow, const std::string& file, const Showing& how)
{
    const Point way = blow.attacker.position() - blow.target.position();
    playOnce(blow.battle.stage.mainLayer(), file, how)
        .setRotation(90 - std::atan2(way.y, way.x) * kDegreesPerRadian);
}

void showNormalHit(const Blow& blow)
{
    const int combo = blow.battle.comboCount();
    const float scale = std::min(0.7f + static_cast<float>(combo - combo / 3) * 0.1f, 1.5f);
    playImpact(blow, "zyn_etc_normal_hit_01.ssd", {.at = blow.target.position(), .scale = scale});
    blow.battle.queue.attackEnd.seconds = globals().mHideSkillEffectStopTick;
}

void showNewCountdown(const Blow& blow, Point place, float scale)
{
    engine::Node& layer = blow.battle.stage.mainLayer();
    const Point corner = place - Point{22, 28};
    const int count = std::min(blow.target.skills.actionCount(), 9);
    playOnce(layer, fill("zyn_system_breakdown_count_%04d_anime_1.ssd", {count}),
             {.at = corner, .z = kHitZ, .scale = scale})
        .setAnchor(0, 0.5f);
    playOnce(layer, "zyn_system_breakdown_count_effect_0001_anime_1.ssd",
             {.at = corner, .z = kHitZ - 1, .scale = scale})
        .setAnchor(0, 0.5f);
}

/// The battle holds for a second, in which a tap smashes.
void showBackHit(const Blow& blow, bool brokeDown)
{
    const Point place = blow.target.body().viewPosition();
    const float scale = UnitView::coinScale(blow.target.motion.mGetRadius());
    if (brokeDown) showNewCountdown(blow, place, scale);
    mShowTaptelop(blow.battle, "zyn_ui_taptelop_bd.png");
    playImpact(blow, "zyn_system_breakdown_effect_0001_anime_1.ssd",
               {.at = place, .z = kHitZ, .scale = scale});
    blow.battle.queue.attackEnd.seconds = kSmashPromptSeconds;
}

void endQuickEffect(Battle& battle)
{
    mCallBackCriticalEffectEnd(battle, battle.queue.phase);
    battle.queue.phase.marks.noFade = true;
}

// --- The whole show

/// `hero` gets the credit: the attacker, or the unit whose gadget it is.
void playWholeShow(const Blow& blow, ZynBattleData& hero, bool byGadget)
{
    Stage& stage = blow.battle.stage;
    SkillEffectPhaseData& phase = blow.battle.queue.phase;
    const Stage::CameraMove camera = stage.mMoveCamera(blow.targetPos);
    phase.setEffectDelay(seconds(camera.frames + 20));
    const Stage::Flash flash{.in = kBlink, .hold = kBlink, .out = kBlink, .opacity = 178};
    if (blow.byPlayer)
        stage.mSetWhiteFlashInOut(flash);
    else
        stage.mSetRedFlashInOut(flash);
    const int delay =
        mSetPopupEvent(hero, {&blow.target}, blow.delay + toInteger<int>(camera.wait), byGadget);

    if (blow.back) {
        SoundManager::getAudio()->playSE(SOUND_SE::kBackAttack);
        playEndlessly(stage.mainLayer(), "zyn_back_attack_flash_0001_anime_1.ssd",
                      {.at = sGetMiddlePoint(blow.attacker.position(), blow.target.position()),
                       .z = kHitZ,
                       .tag = kBackAttackFlashTag});
    }
    if (blow.target.mSide == kBattleSideId::Enemy)
        mSetResultEffect_Attack(hero, stage.screen(), delay, kCutInTag);
    if (blow.target.mSide == kBattleSideId::Own) mSetResultEffect_Attacked(blow.target, stage.screen(), 0);
    mAddFinishEffect(hero, &blow.target, blow.contactPos, delay, camera.frames);
    showBigHitAtEnd(blow.target);
    phase.mSetCallBackEnd(mCallBackCriticalEffectEnd);
    blow.battle.queue.attackEnd.seconds = kBlink;
}

GXSSTextureChangeDataKemo withNamePlate(const ZynBattleData& unit)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("cmn_charaname_dummy.png", fill("cmn_charaname_%06d.png", {unit.mCharacterId}));
    return change;
}

} // namespace

bool dealOrdinaryDamageEffectProcess(const ShownHit& hit)
{
    const Blow blow(hit, gCheckBackAttack(&hit.attacker, hit.target, hit.targetPos, hit.contactPos));
    if (blow.byPlayer && blow.lethal)
        (blow.back ? hit.target.mBeatenFromBehind : hit.target.mBeatenByBlow) = true;
    const bool brokeDown = breaksDown(blow);
    if (brokeDown) creditBreakdown(hit.attacker);

    const bool willRiseAgain =
        hit.target.states.hasAny({kBattleState::QuickHitEffects, kBattleState::Indestructible});
    if (hit.force || (deservesWholeShow(blow) && !willRiseAgain)) {
        playWholeShow(blow, hit.attacker, false);
        return true;
    }
    showHurt(blow);
    if (blow.promptsSmash()) {
        showBackHit(blow, brokeDown);
        blow.battle.queue.attackEnd.smashPrompt = true;
        blow.battle.queue.attackEnd.promptTarget = &hit.target;
    } else {
        showNormalHit(blow);
    }
    endQuickEffect(blow.battle);
    return false;
}

bool dealOrdinaryDamageEffectProcess_MoveGadget(const ShownHit& hit, ZynBattleData* actor, bool normalHit,
                                                bool fullAllowed)
{
    const Blow blow(hit, hit.option.isBackAttack);
    const bool brokeDown = breaksDown(blow);
    if (hit.force || deservesWholeShow(blow)) {
        if (fullAllowed) playWholeShow(blow, actor ? *actor : hit.attacker, true);
        return fullAllowed;
    }
    showHurt(blow);
    if (blow.promptsSmash()) {
        showBackHit(blow, brokeDown);
        blow.battle.queue.attackEnd.gadgetPrompt = true;
    } else if (normalHit) {
        showNormalHit(blow);
    }
    endQuickEffect(blow.battle);
    return false;
}

void mSetResultEffect_Attack(ZynBattleData& unit, engine::Node& parent, int delay, int tag)
{
    GXSSTextureChangeDataKemo change = withNamePlate(unit);
    change.mAdd("zyn_system_quietus_char_0000.png", fill("zyn_popup_%d_l.png", {unit.mCardNumber}));
    GXSSPlayerKemo& cutIn = playAndStay(parent, "zyn_system_quietus_0001_gekiha_cutin_root.ssd",
                                        {.at = engine::View::kCentre - parent.position(),
                                         .z = kCutInZ,
                                         .tag = tag,
                                         .delay = delay,
                                         .change = &change});
    cutIn.setCallbackForUserdata(mShowQuietusMessageCallBack(unit));
    unit.battle().queue.phase.mAddEffect(&cutIn);
}

int mSetResultEffect_Attacked(ZynBattleData& unit, engine::Node& parent, int delay)
{
    GXSSTextureChangeDataKemo change = withNamePlate(unit);
    change.mAdd("zyn_system_quietus_retire_0001_cutin_0001.png",
                fill("zyn_cutin_def_%04d.png", {unit.mCharacterId}));
    GXSSPlayerKemo& cutIn =
        playOnce(parent, "zyn_system_quietus_retire_0001_anime_1.ssd",
                 {.at = kFieldCenter, .z = kCutInZ, .tag = kCutInTag, .delay = delay, .change = &change});
    cutIn.setCallbackForUserdata(mShowRetireMessageCallBack(unit));
    return delay + cutIn.getTotalFrame() + 20;
}

void showBigHitAtEnd(ZynBattleData& target)
{
    GXSSPlayerKemo& burst = playOnce(target.battle().stage.mainLayer(), "zyn_effect_bighit_anime_1.ssd",
                                     {.at = target.body().viewPosition(), .z = kHitZ});
    burst.mSetPosTraceNode(&target.node());
    target.battle().queue.phase.mAddEndEffect(&burst);
}

void mCallBackCriticalEffectEnd(Battle& battle, SkillEffectPhaseData&)
{
    battle.stage.mSetShakeRunAction(1);
}

} // namespace Zyn
