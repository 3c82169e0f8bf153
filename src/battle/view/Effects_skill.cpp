// A skill's list of animations, spread over its targets.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/core/records/PlayerConfigs.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {

namespace {

/// The values of a record's `directionKind`: for whom it is played, and when.
enum Spread {
    // The numbers are compared with those in the records, so they can't be renumbered freely.
    // Their order matters too: hand() treats kChildren to kFlyingGadgets, 2 to 7, as one range.
    kOnce = 0,
    kAllAtOnce = 1,
    kChildren = 2,
    kCostPayers = 3,
    kOneByOne = 4,
    kAtEachStart = 5, ///< with the animation that the target got last
    kAtEachEnd = 6,   ///< after it
    kFlyingGadgets = 7,
    kFirstOnly = 8,
    kAdditionTargetOnly = 9,
    kFriendsAtOnce = 10,
    kCostPayersUnwaited = 11,
};

// Without a unit the place is the origin, which lets the callers pass a null target on.
Point placeOf(const ZynBattleData* unit)
{
    return unit ? unit->body().viewPosition() : Point();
}

/// Plays the records of one list in their order, and keeps the frames by which they follow each other.
class EffectChain {
public:
    // The list, the phase and the parent are kept as references and must outlive the chain. Every
    // target begins with its last animation starting and ending at `frame`, so a record that
    // follows on it has a valid frame from the beginning.
    EffectChain(Battle& battle, int frame, const SkillEffectList& list, SkillEffectPhaseData& phase,
                Node& parent)
        : battle_(battle), list_(list), phase_(phase), parent_(parent), frame_(frame), awaited_(frame),
          attackPos_(placeOf(list.attackBody))
    {
        for (const SSEffectTargetInfo& target : list.targets)
            targets_.push_back({target, frame, frame});
    }

    // The frame handed in with the latest effect that the activation waits for, or the initial
    // frame if there was none.
    int awaited() const { return awaited_; }

    // Sets the frame for one record and picks the way to spread it. The changes to the frames stay
    // for the records after it, so their order in the list counts.
    void play(const BattleSSData& record)
    {
        constexpr int kAfterPushing = -1, kAfterPose = 2;
        record_ = &record;
        // From the first such record on, the rest of the list is kept for after the pushing: the
        // flag isn't reset, and the frames count from 1 again.
        if (record.delayKind == kAfterPushing) {
            waitsForPushing_ = true;
            frame_ = 1;
        }
        // Applies while the move hasn't started. A pose that moves the camera replaces the frame
        // by 80, so the record comes at 140 whatever went before; otherwise it comes 60 frames
        // after `frame_`.
        if (record.noWaitKind == kAfterPose && !battle_.move.started)
            frame_ = (battle_.move.poseMovesCamera ? 80 : frame_) + 60;

        switch (record.directionKind) {
        case kOnce: playWithoutTarget(); break;
        case kAllAtOnce:
        case kFriendsAtOnce:
        case kFirstOnly:
        case kAdditionTargetOnly: playAtOnce(); break;
        case kChildren: playForChildren(); break;
        case kCostPayers:
        case kCostPayersUnwaited: playForCostPayers(); break;
        case kOneByOne:
        case kAtEachStart:
        case kAtEachEnd: playInTurn(); break;
        case kFlyingGadgets: playOnFlyingGadgets(); break;
        default: break;
        }
    }

private:
    // Adds to a target the frames that kAtEachStart and kAtEachEnd go by.
    struct Target : SSEffectTargetInfo {
        int start, end; // frames of its last animation
    };

    /// Null when the record's conditions leave it out.
    GXSSPlayerKemo* create(ZynBattleData* target, int index, int& frame)
    {
        const EffectParam param{.attacker = list_.attackBody,
                                .target = target,
                                .attackPos = attackPos_,
                                .targetPos = placeOf(target),
                                .contactPos = list_.contactPos,
                                .scaleUnit = phase_.victim(),
                                .effectPoint = phase_.effectPoint()};
        // A null target never counts as killed, and the phase isn't asked about it.
        const EffectOccasion occasion{second_, target && phase_.mIsKillTarget(*target), index};
        // The conditions come before the creation, so a record that is left out adds nothing to
        // the parent.
        if (!gCheckCreateEffectCondition(*record_, param, occasion)) return nullptr;
        return &gCreateEffect(battle_, *record_, param, frame, parent_);
    }

    GXSSPlayerKemo* create(size_t index, int& frame)
    {
        // A target without a `second` leaves the one seen last in place, and that also holds for
        // the records that follow.
        if (targets_[index].second) second_ = targets_[index].second;
        return create(targets_[index].target, static_cast<int>(index), frame);
    }

    /// Hands it to the activation; when that waits for it, so does the caller, until `frame`.
    void hand(GXSSPlayerKemo* effect, int frame)
    {
        if (!effect) return;
        // In an overlapping list these kinds go to the overlap effects even when the record says
        // that nobody waits for them.
        const bool overlapsFirst =
            record_->directionKind >= kChildren && record_->directionKind <= kFlyingGadgets;
        // The order of the cases is a ranking: waiting for the pushing beats the record's own wish
        // not to be waited for, and that beats the overlap, save for the kinds above.
        if (waitsForPushing_) {
            phase_.mAddWorldActionEndEffect(effect);
        } else if (record_->noWaitKind == kUnwaited && !(list_.overlaps && overlapsFirst)) {
            // Nobody else takes charge of this effect, so it releases itself at its end.
            effect->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
            effect->setTag(kSelfRemovingTag);
        } else if (list_.overlaps) {
            phase_.mAddOverlapEffect(effect);
        } else {
            // Only this case moves `awaited_`; the others leave the caller's waiting time as it
            // was.
            phase_.mAddEffect(effect);
            awaited_ = frame;
        }
    }

    void playWithoutTarget()
    {
        GXSSPlayerKemo* effect = create(nullptr, 0, frame_);
        if (!effect) return;
        hand(effect, frame_);
        // The targets now follow on this animation's start, not on its end, since its length isn't
        // added. If the conditions left the record out, they keep their old frames.
        for (Target& target : targets_)
            target.start = target.end = frame_;
    }

    // Decides for the kinds of playAtOnce(). kFriendsAtOnce needs both a target and an attacker to
    // compare their sides, and leaves the target out if either is missing.
    bool isMeant(size_t index) const
    {
        const ZynBattleData* target = targets_[index].target;
        switch (record_->directionKind) {
        case kFirstOnly: return index == 0;
        case kAdditionTargetOnly: return target == list_.additionTarget;
        case kFriendsAtOnce:
            return target && list_.attackBody && target->getSide() == list_.attackBody->getSide();
        default: return true;
        }
    }

    void playAtOnce()
    {
        const bool playsOne = isOneOf(record_->directionKind, {kFirstOnly, kAdditionTargetOnly});
        for (size_t i = 0; i < targets_.size(); ++i) {
            // Set for targets that are passed over as well, so that a later kAtEachStart record
            // finds them at this frame. The creation gets the target's own variable, and `frame_`
            // stays the same for the next target.
            targets_[i].start = frame_;
            GXSSPlayerKemo* effect = isMeant(i) ? create(i, targets_[i].start) : nullptr;
            hand(effect, frame_);
            // kFirstOnly stops after the first target even if its conditions failed, while
            // kAdditionTargetOnly goes on until an effect was made.
            if (playsOne && (effect || record_->directionKind == kFirstOnly)) break;
        }
        // The chain goes on from the first target's frame, which the creation was handed by
        // reference.
        if (!targets_.empty()) frame_ = targets_.front().start;
    }

    // The children of one target are numbered from 0 and share their parent's start. Handing in
    // `awaited_` itself means that they don't change how long the caller waits.
    void playForChildren()
    {
        for (Target& parent : targets_) {
            if (parent.second) second_ = parent.second;
            if (!parent.target) continue;
            int index = 0;
            for (ZynBattleData* child : phase_.mGetChildTargetList(*parent.target))
                hand(create(child, index++, parent.start), awaited_);
        }
    }

    // Here the creation gets `frame_` itself, so a change made to it would carry over to the next
    // payer and the next record.
    void playForCostPayers()
    {
        int index = 0;
        for (ZynBattleData* payer : phase_.mGetCostList(list_.skill)) {
            GXSSPlayerKemo* effect = create(payer, index++, frame_);
            hand(effect, frame_);
        }
    }

    // Follows each target's own frames. Take a last animation from 10 to 40 and a new one of 30
    // frames: kAtEachStart plays it at 10 and sets the end to 40, kAtEachEnd plays it at 40 and
    // sets the end to 70.
    void playInTurn()
    {
        const int kind = record_->directionKind;
        for (size_t i = 0; i < targets_.size(); ++i) {
            Target& target = targets_[i];
            if (kind != kAtEachStart) target.start = kind == kOneByOne ? frame_ : target.end;
            GXSSPlayerKemo* effect = create(i, kind == kOneByOne ? frame_ : target.start);
            // A record left out doesn't lengthen the target's time, so the next kAtEachEnd record
            // closes the gap.
            if (!effect) continue;
            // The end is read before it grows, so for kAtEachEnd too the caller is given the frame
            // where the effect begins.
            hand(effect, kind == kOneByOne ? frame_ : kind == kAtEachStart ? target.start : target.end);
            target.end = (kind == kAtEachEnd ? target.end : target.start) + effect->getTotalFrame();
        }
    }

    // Plays the record once for each own gadget that has the takeover flag and isn't of the two
    // excluded categories.
    void playOnFlyingGadgets()
    {
        for (const ZynBattleData& gadget : battle_.field.gadgets()) {
            const BattleGadgetData* data = gadget.getGadgetData();
            if (gadget.mSide != kBattleSideId::Own || !data || !data->moveTakeoverFlag) continue;
            if (isOneOf(data->category, {kCategory::LaunchedCopy, kCategory::IronBall2})) continue;
            // create() reads the attacker's place from this field, which is how the gadget's
            // position reaches the effect.
            attackPos_ = gadget.position();
            playWithoutTarget();
        }
    }

    Battle& battle_;
    const SkillEffectList& list_;
    SkillEffectPhaseData& phase_;
    Node& parent_;
    std::vector<Target> targets_;
    const BattleSSData* record_ = nullptr;
    const ZynBattleData* second_ = nullptr;
    int frame_;
    int awaited_;
    Point attackPos_;
    bool waitsForPushing_ = false;
};

} // namespace

// Plays the list for the end or the attack and returns the frame up to which the activation waits.
// Without a skill that is `frame`, unchanged.
int gSetSkillAttackEffect(Battle& battle, int frame, const SkillEffectList& list, SkillEffectPhaseData& phase,
                          Node& parent)
{
    if (!list.skill) return frame;
    EffectChain chain(battle, frame, list, phase, parent);
    for (const BattleSSData& record :
         list.isEndList ? list.skill->data().endSpriteStudios : list.skill->data().attackEffects)
        chain.play(record);
    return chain.awaited();
}

int mSetSkillAttackEffect(Battle& battle, Point point, int delay)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    const CharacterSkillInfo* skill = phase.mGetSkillData();
    // With effects at their minimum, skills of these types play nothing, and the delay goes back
    // as it came.
    if (skill && globals().sBattleEffectSetting == AppConfig::kEffectsMinimum &&
        mIsEffectOffActionType(*skill))
        return delay;
    const SkillEffectList list{.skill = skill,
                               .attackBody = phase.mGetAttackBody(),
                               .targets = phase.effectTargets(),
                               .contactPos = point,
                               .additionTarget = battle.action.additionTarget};
    return gSetSkillAttackEffect(battle, delay, list, phase, battle.stage.mainLayer());
}

// Starts at frame 0 with the unit itself as the attacker. The awaited frame is dropped, as nothing
// is chained to it here.
void mAddSkillEndEffect(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    SkillEffectPhaseData& phase = battle.queue.phase;
    const SkillEffectList list{
        .skill = &skill, .attackBody = &unit, .targets = phase.effectTargets(), .isEndList = true};
    gSetSkillAttackEffect(battle, 0, list, phase, battle.stage.mainLayer());
}

void mAddFinishEffect(ZynBattleData& unit, ZynBattleData* target, Point point, int delay, int cameraFrames)
{
    constexpr int kStaysOnScreen = 3;
    Battle& battle = unit.battle();
    SkillEffectPhaseData& phase = battle.queue.phase;
    // Comes before the effects are added, since they are handed to this phase.
    phase.ensureActive();
    phase.mSetWaitTime(1);

    // Grows by a fifth with each further combo and stops at 2: a count of 1 gives 1, 3 gives 1.44,
    // and 5 would give 2.07 and is cut to 2.
    const float withCombo = std::min(std::pow(1.2f, static_cast<float>(battle.comboCount() - 1)), 2.0f);
    const EffectParam param{.attacker = &unit,
                            .target = target,
                            .attackPos = placeOf(&unit),
                            .targetPos = placeOf(target),
                            .contactPos = point,
                            .step = globals().mBoostEffect ? withCombo : 0.75f};
    // The finish records are created without the conditions that an EffectChain checks.
    for (const BattleSSData& record : unit.view.mGetFinishSSData()) {
        GXSSPlayerKemo& effect = gCreateEffect(battle, record, param, delay, battle.stage.mainLayer());
        phase.mAddEffect(&effect);
        // Moves against the camera's offset over the frames of its movement, so that the effect
        // keeps its place on the screen. With 0 frames there is no movement to make up for.
        if (record.position == kStaysOnScreen && cameraFrames != 0)
            effect.run(moveBy(seconds(cameraFrames), -battle.stage.cameraOffset()));
    }
}

// Goes down through the linked skills, and theirs in turn, so the links mustn't lead back to a
// skill already visited.
void mRemoveSkillEffect_PieceDivide(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    unit.view.mRemoveSkillEffect_PieceDivide(skill);
    for (const auto& linked : skill.linked)
        mRemoveSkillEffect_PieceDivide(unit, *linked);
}

void mChangeCharacterImageCallBack(SkillEffectPhaseData& phase)
{
    // The phase may have lost its attacker or its skill by the time this is called; then the piece
    // keeps its image.
    if (phase.mGetAttackData() && phase.mGetSkillData())
        phase.mGetAttackData()->view.mChangePiece(*phase.mGetSkillData(), phase.mGetTargetList());
}

} // namespace Zyn
