// The bar, the counters and the sights on a unit.

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/input/SkillButton.h"
#include "battle/modes/Constraints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {

using namespace UnitTag;

namespace {

using Gauge = BattleUnitData::GaugeTag;
// slideHpBar rescales the whole set, the caution bar included even while it is hidden, so that it
// has the right length when showHpWarning swaps it in for the normal bar.
constexpr Gauge kGauges[] = {Gauge::kBarTag, Gauge::kCautionBarTag, Gauge::kDamageBarTag,
                             Gauge::kRecoveryBarTag};

/// What lies over the coin.
constexpr int kSkillSignZ = 11;

void setVisible(Node& parent, std::initializer_list<int> tags, bool visible)
{
    for (int tag : tags)
        if (Node* child = parent.child(tag)) child->setVisible(visible);
}

/// They play endlessly, but only while they are seen.
void hideAnimations(Node& parent, std::initializer_list<int> tags)
{
    // The players stay in the tree, hidden and halted, and showOrPlay later wakes them instead of
    // building new ones.
    for (int tag : tags) {
        Node* child = parent.child(tag);
        if (!child) continue;
        child->setVisible(false);
        child->stopUpdate();
    }
}

/// What the states make of an enemy's weak point.
enum class WeakPoint { AsItIs = -1, Shown = 0, Hidden = 1 };

// The state's total power is read as the enum's number: 0 shows the weak point, 1 hides it, and no
// such state leaves it as it is. Any other power matches neither Shown nor Hidden, the two values
// the callers compare with, so it acts like AsItIs.
WeakPoint weakPointMode(const ZynBattleData& unit)
{
    const StateData* state = getActiveWeakPointsShowChangeState(unit);
    return state ? WeakPoint{toInteger<int>(state->mGetTotalPower())} : WeakPoint::AsItIs;
}

} // namespace

// --- Hit points

float UnitView::gaugeScale(int64_t hp) const
{
    const float full = unit_.mSide == kBattleSideId::Own ? 41 : BattleUnitData::kFullBarScale;
    // Without this a maximum of 0 would be a division by zero; such a unit gets an empty bar.
    if (unit_.mMaxHp <= 0) return 0;
    return BattleUnitData::barScale(static_cast<float>(hp) / static_cast<float>(unit_.mMaxHp), full);
}

bool UnitView::isHpSecret() const
{
    return unit_.mSide == kBattleSideId::Own &&
           unit_.battle().constraints.mGetActiveConstraintData_Single(kBattleConstraint::HpHidden);
}

void UnitView::refreshHpBar()
{
    Node* bar = hpBar_;
    if (!bar) return;
    Label* text = bar->child<Label>(Gauge::kHpLabelTag);
    const bool isSecret = isHpSecret();
    // Visibility is touched only when the secrecy changes. Done at each refresh, showing kBarTag
    // and hiding the caution parts would undo what showHpWarning has set.
    if (isSecret != std::exchange(hidesHp_, isSecret)) {
        setVisible(*bar, {Gauge::kDamageBarTag, Gauge::kRecoveryBarTag, Gauge::kBarTag}, !isSecret);
        setVisible(*bar, {Gauge::kCautionBarTag, Gauge::kCautionFrameTag}, false);
    }
    if (isSecret) {
        if (text) text->setText("????");
        return;
    }

    const int64_t now = unit_.damage.checkIndestructibleState(false) ? 0 : unit_.mCurrentHp;
    // A positive mTotalDamage is pending damage, a negative one recovery. With 80 of 100 hit
    // points, 30 gives 50 and -40 gives 120, cut to 100. The inner max keeps the upper bound from
    // falling below 0, since std::clamp is undefined when its bounds are crossed.
    const int64_t after =
        std::clamp<int64_t>(now - unit_.mTotalDamage, 0, std::max<int64_t>(unit_.mMaxHp, 0));
    const auto show = [&](Gauge tag, int64_t hp) {
        if (Node* gauge = bar->child(tag)) gauge->setScaleX(gaugeScale(hp));
    };
    // They lie over each other, so what is about to go shows as damage, and what is to come as recovery.
    show(Gauge::kRecoveryBarTag, unit_.mTotalDamage < 0 ? after : now);
    show(Gauge::kDamageBarTag, now);
    // With 80 hit points and 30 damage, the bar goes to 50 while the damage gauge stays at 80,
    // leaving the stretch from 50 to 80 to show. With 15 recovery, bar and damage gauge stay at 80
    // and the recovery gauge reaches to 95.
    show(Gauge::kBarTag, unit_.mTotalDamage < 0 ? now : after);
    show(Gauge::kCautionBarTag, unit_.mTotalDamage < 0 ? now : after);
    if (text) text->setText(std::to_string(after));
}

// Brings the gauges together at mCurrentHp over two thirds of a second, so the strips for damage
// and recovery close. Pending mTotalDamage plays no part and the label is left alone; mCurrentHp
// must already hold the new value.
void UnitView::slideHpBar()
{
    if (!hpBar_) return;
    for (Gauge tag : kGauges)
        if (Node* gauge = hpBar_->child(tag))
            gauge->run(scaleTo(2 / 3.0f, gaugeScale(unit_.mCurrentHp), gauge->scaleY()));
}

void UnitView::showHpWarning(bool warns)
{
    // Without a caution bar the swap below would hide the normal bar and put nothing in its place.
    // Secret hit points must not be betrayed by a warning either.
    if (!hpBar_ || isHpSecret() || !hpBar_->child(Gauge::kCautionBarTag)) return;
    setVisible(*hpBar_, {Gauge::kCautionBarTag, Gauge::kCautionFrameTag}, warns);
    setVisible(*hpBar_, {Gauge::kBarTag}, !warns);
}

// --- The action count, and what holds a unit up

void UnitView::mUpdateActionIcon()
{
    if (unit_.isGadget() || unit_.isNoFight()) return;
    const Point centre = centreOf(node());

    node().removeChild(kStunRing);
    if (unit_.isActiveState(kBattleState::Stunned))
        playEndlessly(
            node(), "zyn_coin_effect_stun_0001_anime_1.ssd",
            {.at = centre, .z = 2, .tag = kStunRing, .scale = coinScale(unit_.motion.mGetRadius())});

    // The stun ring is rebuilt on each call to fit the present radius. This one has a fixed scale,
    // so a ring already there is kept and its animation does not start over.
    if (!unit_.isActiveState(kBattleState::Slow))
        node().removeChild(kSlowRing);
    else if (!node().child(kSlowRing))
        playEndlessly(node(), "zyn_coin_effect_slow_0001_anime_1.ssd",
                      {.at = centre, .z = 3, .tag = kSlowRing, .scale = 0.78f});

    showActionCount();
    showTurnSign();
}

void UnitView::showActionCount()
{
    constexpr Size kDigit{12, 17};
    Node* icon = node().child(kElementIcon);
    if (!icon) return;
    icon->removeChild(kActionCount);
    if (globals().sDisableEnemyMove) return;

    const bool skillIsNext = unit_.skills.mUseEnemySkillAction;
    // The picture is a strip of digits, each 12 wide, and there is room for one digit: a count of
    // 3 cuts out x from 36 to 48, and a count of 12 shows as 9.
    const auto count = static_cast<float>(std::clamp(unit_.skills.actionCount(), 0, 9));
    const Ref<Sprite> digit = picture(skillIsNext ? "zyn_skillmath.png" : "zyn_atkmath.png", centreOf(*icon));
    digit->setTextureRect({{kDigit.width * count, 0}, kDigit});
    icon->addChild(digit, 6, kActionCount);
    setVisible(*icon, {kIconSpark}, skillIsNext);
}

// At most one sign stands over the unit. A skill that runs as CommandAfterWait comes first, and
// the turns left to a Doomed unit show only when there is no such skill.
void UnitView::showTurnSign()
{
    const auto addSign = [&](const char* name, int turns, const char* font) {
        const Ref<Sprite> sign = picture(name, {centreOf(node()).x, node().contentSize().height + 15});
        const Ref<Label> label = Label::create(fill("あと%dターン", {turns}), font, 28);
        label->setPosition(centreOf(*sign).x, -28);
        sign->addChild(label);
        sign->setScale(0.5f);
        node().addChild(sign, 6, kTurnSign);
    };

    node().removeChild(kTurnSign);
    for (const auto& skill : unit_.skills.all())
        if (skill->runsAs(kActionType::CommandAfterWait))
            return addSign("zyn_newturntest_attack.png", skill->mGetRemainTurnMax(), "TT_NewCezanne-M");
    if (const StateData* doom = unit_.states.mGetActiveState(kBattleState::Doomed))
        addSign("zyn_newturntest_death.png", doom->mGetTurnMin(), "Formal436BT-Regular");
}

void UnitView::showActionCountRaised()
{
    if (Node* icon = node().child(kElementIcon))
        playOnce(*icon, "zyn_ui_turn_secondhand_0001_action_0001_leftrot.ssd",
                 {.at = centreOf(*icon), .z = 7});
}

void UnitView::showActionCountLowered()
{
    Node* icon = node().child(kElementIcon);
    if (!icon) return;
    const Point centre = centreOf(*icon);
    playOnce(*icon, "zyn_ui_turn_secondhand_0001_action_0002_rightrot.ssd", {.at = centre, .z = 5})
        .setStep(2);
    playOnce(*icon, "zyn_system_breakdown_count_effect_0001_anime_1.ssd", {.at = centre, .z = 7});
    // The count is part of the file name: at 3 it is zyn_system_breakdown_count_0003_anime_1.ssd.
    playOnce(*icon, fill("zyn_system_breakdown_count_%04d_anime_1.ssd", {unit_.skills.actionCount()}),
             {.at = centre, .z = 7});
}

// --- Who can be launched

void UnitView::mUpdateOperateIcon(bool clear, bool show, bool done)
{
    node().removeChild(kAimRing);
    if (done) node().removeChildren(kSkillReadySight);
    if (unit_.isGadget() || unit_.isNoFight() || showsPiece_ || unit_.mAutoOperateDone || done) return;
    if (unit_.mSide != kBattleSideId::Own && !clear) return;

    if (clear) {
        node().removeChildren(kSkillReady);
        node().removeChild(kSkillReadyExtra);
        return;
    }
    if (show && !unit_.isActiveState(kBattleState::Petrified)) {
        node().removeChild(kSkillReadyExtra);
        // Returning here matters: the last line of the function would take down the
        // kSkillReadySight that announceSkill puts up.
        if (mIsMovementButtonSkill(unit_)) return announceSkill();
        if (!unit_.skills.onStandbySkill())
            playEndlessly(node(), "zyn_system_player_sight_ring_0001_anime_1.ssd", onCoin(0, kAimRing));
        else if (!node().child(kSkillReady))
            showSkillGlow(0);
    }
    node().removeChildren(kSkillReadySight);
}

void UnitView::announceSkill()
{
    // kSkillReadySight doubles as the mark that the announcement was made, so repeated refreshes
    // do not start it again.
    if (node().child(kSkillReadySight)) return;
    node().removeChildren(kSkillReady);
    const int wait =
        playOnce(node(), "zyn_system_skill_startmotion_0001_anime_1.ssd", onCoin(kSkillSignZ, kSkillReady))
            .getTotalFrame();
    showSkillGlow(wait);
    playEndlessly(node(), "zyn_system_skill_startmotion_sight_0001_anime_1.ssd",
                  onCoin(kSkillSignZ, kSkillReadySight, wait));

    // It shares its tag with the sight, so one removeChildren call takes both. It is hidden first
    // and shown by a delayed action, to appear when the opening animation is over.
    const Ref<Sprite> sign = picture("zyn_skillstanby.png", coin_->position() + Point{0, 26});
    sign->setVisible(false);
    sign->run(sequence({delay(seconds(wait)), show()}));
    node().addChild(sign, 0, kSkillReadySight);
}

void UnitView::showSkillGlow(int wait)
{
    // Both animations carry the tag kSkillReady, as does the opening in announceSkill; taking them
    // down therefore needs removeChildren, not removeChild.
    const Showing how = onCoin(kSkillSignZ, kSkillReady, wait);
    playOnce(node(), "zyn_system_skill_startmotion_0002_anime_1.ssd", how);
    playEndlessly(node(), "zyn_system_skill_startmotion_0003_anime_1.ssd", how);
}

void UnitView::mRefreshUnitIcon()
{
    // This comes first because mUpdateOperateIcon returns early while mAutoOperateDone is set.
    unit_.mAutoOperateDone = false;
    mUpdateOperateIcon(false, true);
    mUpdateActionIcon();
}

void UnitView::mSetTargetIconVisible(bool visible)
{
    if (!visible)
        node().removeChild(kStandbyTarget);
    else if (!node().child(kStandbyTarget))
        playEndlessly(node(), "zyn_coin_effect_standby_target_0001_anime_1.ssd", onCoin(1, kStandbyTarget));
}

void UnitView::mCleanupTutorialIcon()
{
    node().removeChild(kTutorialIcon);
}

void UnitView::mClearSkillIcon()
{
    node().removeChild(kSkillIcon);
}

void UnitView::mSetStackSkillIconVisible(bool visible)
{
    setVisible(node(), {kSupportMode, kStackedSkill, kAttackArea, kExtraAttackArea, kTurnSign}, visible);
    setAttackAreaVisible(visible);
}

// --- An enemy's sights

void UnitView::showOrPlay(int tag, const char* file, int z)
{
    // A missing animation is created, a hidden one is shown and set going again, and one in view
    // is left alone so that it does not jump back to its start.
    Node* shown = node().child(tag);
    if (!shown) {
        playEndlessly(node(), file, onCoin(z, tag));
    } else if (!shown->isVisible()) {
        shown->setVisible(true);
        shown->startUpdate();
    }
}

// Hidden is not considered: a unit with a weak point of its own gives true even while a state
// hides it. setTargetSight and showDirection therefore hide the marks afterwards.
bool UnitView::showsWeakPoint() const
{
    return !unit_.mNoWeakPoint || weakPointMode(unit_) == WeakPoint::Shown;
}

void UnitView::setTargetSight()
{
    if (unit_.mSide != kBattleSideId::Enemy) return;
    showOrPlay(kSight, "zyn_system_target_sight_0001_anime_1.ssd", coin_->z() + 2);
    showOrPlay(kInnerSight, "zyn_system_target_sight_0002_anime_1.ssd", coin_->z() + 2);

    // While time stands still, only the one who stopped it can lay a weak point open.
    const StateData* change = getActiveWeakPointsShowChangeState(unit_);
    const bool isFrozenOut = unit_.mNoWeakPoint && mCheckBlockSkillStateHushfallActiveBody(unit_.battle()) &&
                             !(change && change->mGetStateFromWorldVorn());
    if (showsWeakPoint()) mShowEnemyTargetSight();
    // Hiding comes after showing, since showsWeakPoint does not rule out Hidden. In the other
    // order the marks would come back.
    if (weakPointMode(unit_) == WeakPoint::Hidden || isFrozenOut) mHideEnemyTargetSight();

    if (!unit_.skills.mUseEnemySkillAction) return;
    // The start animation plays a single time and stays. hideTargetSight removes it once
    // mUseEnemySkillAction is off, and the next skill then plays it afresh.
    if (!node().child(kEnemySkillStart))
        playAndStay(node(), "zyn_system_skill_startmotion_enemy_0002_anime_1.ssd",
                    onCoin(kSkillSignZ, kEnemySkillStart));
    setVisible(node(), {kEnemySkillStart}, true);
    showOrPlay(kEnemySkillReady, "zyn_system_skill_startmotion_enemy_0003_anime_1.ssd", kSkillSignZ);
}

void UnitView::hideTargetSight(bool withWeakPoint)
{
    hideAnimations(node(), {kSight, kInnerSight});
    if (withWeakPoint) mHideEnemyTargetSight();
    if (unit_.skills.mUseEnemySkillAction) return;
    node().removeChild(kEnemySkillStart);
    node().removeChild(kEnemySkillReady);
}

void UnitView::mShowEnemyTargetSight()
{
    showOrPlay(kWeakPointCrack, "zyn_system_target_sight_weekpoint_crack_0001_anime_1.ssd", coin_->z() + 1);
    showOrPlay(kWeakPointSight, "zyn_system_target_sight_weekpoint_sight_0001_anime_1.ssd", coin_->z() + 1);
    mRotateEnemyTargetSight(static_cast<float>(unit_.motion.mDirectionAngle));
}

void UnitView::mHideEnemyTargetSight()
{
    hideAnimations(node(), {kWeakPointCrack, kWeakPointSight});
}

void UnitView::mScaleEnemyTargetSight()
{
    scaleWithCoin({kWeakPointCrack, kWeakPointSight});
}

void UnitView::mRotateEnemyTargetSight(float degrees)
{
    // An angle of 0 points along +y and 90 along +x. At 90 degrees with a radius of 40, the marks
    // lie 37 from the coin's position along +x, 3 inside its edge.
    const Point outwards{std::sin(radians(degrees)), std::cos(radians(degrees))};
    for (int tag : {kWeakPointCrack, kWeakPointSight})
        if (Node* mark = node().child(tag))
            mark->setPosition(coin_->position() + outwards * (unit_.motion.mGetRadius() - 3));
}

void UnitView::scaleWithCoin(std::initializer_list<int> tags)
{
    // All children are gone through because several may share a tag. The cast leaves out plain
    // sprites, such as the sign from announceSkill, which keep their size.
    for (Node* child : node().children())
        if (as<GXSSPlayerKemo>(child) && isOneOf(child->tag(), tags)) child->setScale(coin_->scale());
}

void UnitView::fitToRadius(float radius)
{
    coin_->setScale(coinScale(radius));
    if (unit_.mSide == kBattleSideId::Own)
        return scaleWithCoin({kSkillReady, kSkillReadySight, kFirstAura, kSecondAura});
    scaleWithCoin({kSight, kInnerSight});
    if (showsWeakPoint()) mScaleEnemyTargetSight();
    // The marks' distance from the centre depends on the radius, so they are placed again after a
    // change of size.
    showDirection(false);
}

// --- Where it faces

void UnitView::showDirection(bool sightOnly)
{
    const auto degrees = static_cast<float>(unit_.motion.mDirectionAngle);
    if (showsWeakPoint()) mRotateEnemyTargetSight(degrees);
    if (weakPointMode(unit_) == WeakPoint::Hidden) mHideEnemyTargetSight();
    if (sightOnly) return;

    if (!node().child(kDirectionArrow)) {
        const bool isEnemy = unit_.mSide == kBattleSideId::Enemy;
        const Ref<Sprite> arrow = picture(isEnemy ? "zyn_arrow_enemy.png" : "zyn_arrow_berserk.png",
                                          centreOf(node()), {0.5f, 1.6f});
        // The arrow is made unseen and only turned to its angle; mRotateDirectionAngle is what
        // shows it.
        arrow->setVisible(false);
        node().addChild(arrow, 13, kDirectionArrow);
    }
    node().child(kDirectionArrow)->setRotation(degrees);
}

void UnitView::mRotateDirectionAngle()
{
    Node* arrow = node().child(kDirectionArrow);
    if (!arrow) return;
    setCharBustup(1, false);

    // It swings past its goal, and the further the nearer it was.
    const auto goal = static_cast<float>(unit_.motion.mDirectionAngle);
    // remainder gives the shortest way, from -180 to 180: from 350 to 10 the difference is -340
    // and the way is 20.
    const float way = std::remainder(goal - arrow->rotation(), 360.0f);
    // A way of 20 swings 40 and comes back 20; a way of 10 swings 100 and comes back 90.
    const float beyond = std::abs(way) >= 20 ? 20 : 90;
    arrow->setVisible(true);
    arrow->run(sequence(
        {delay(0.5f), rotateBy(0.5f, way < 0 ? way - beyond : way + beyond), rotateTo(1 / 6.0f, goal)}));
}

void UnitView::mHideDirectionAngle()
{
    setVisible(node(), {kDirectionArrow}, false);
}

void UnitView::mRemoveDirectionAngle()
{
    node().removeChild(kDirectionArrow);
}

// Lines up the parts by adding up their frames, and returns how long they take, in seconds.
// Delayed and turning, with a pose of 60 frames and no skill on standby, that is 80 + 60 + 30 + 10
// + 80 = 260 frames.
float UnitView::appealNext(bool delayed, bool turns)
{
    constexpr int kCameraFrames = 80;
    constexpr int kTurnFrames = 80;
    const char* pose = unit_.getSide() == kBattleSideId::Enemy
                           ? "zyn_system_target_premotion_0001_anime_1.ssd"
                           : "zyn_common_0001_member_action_anime.ssd";
    int frames = delayed ? kCameraFrames : 0;
    frames += playOnce(node(), pose, onCoin(8, kNoTag, frames)).getTotalFrame();
    if (turns) {
        frames += 30;
        after(seconds(frames), [this] { mRotateDirectionAngle(); });
    }
    // With a turn, this starts together with it, since the frames of the turn itself are added
    // only in the result.
    if (unit_.skills.onStandbySkill())
        frames += playOnce(node(), "zyn_system_skill_startmotion_enemy_0004_anime_1.ssd",
                           onCoin(kSkillSignZ, kNoTag, frames))
                      .getTotalFrame();
    return seconds(frames + 10 + (turns ? kTurnFrames : 0));
}

} // namespace Zyn
