// Every answer to a contact is a record of one at the other, from where both stand.

#include "battle/triggers/Contact.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/flow/Units.h"
#include "battle/kinds/KnownIds.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"

#include <cfloat>

using namespace engine;

namespace Zyn {
namespace {

bool reaches(const ZynBattleData& user, const CharacterSkillInfo& skill, const ZynBattleData& other)
{
    return mCheckAttackArea(&user, other, skill.data().attackArea, skill.data().battleSkillId);
}

/// One of two who touch, and the other.
struct Touch {
    ZynBattleData& self;
    ZynBattleData& other;
    Point at{};

    SkillRecord record(CharacterSkillInfo& skill) const
    {
        return {.attackData = &self,
                .attackBody = &self,
                .skillInfo = &skill,
                .targetInfoList = {{&other}},
                .attackPos = self.body().viewPosition(),
                .targetPos = other.body().viewPosition(),
                .contactPos = at};
    }
    void queue(const SkillRecord& record, int copies = 1) const { self.battle().queue.add(record, copies); }

    bool reaches(const CharacterSkillInfo& skill) const { return Zyn::reaches(self, skill, other); }
    bool areFriends() const { return self.getSide() == other.getSide() && !isNeutral(); }
    bool areEnemies() const { return self.getSide() != other.getSide() && !isNeutral(); }
    bool isNeutral() const { return other.getSide() == kBattleSideId::None; }
    /// They were made for the same side, whoever they fight for.
    bool areAllies() const { return self.mSide == other.mSide; }
    bool passes() const { return other.motion.isBattleTargetThrough(self); }

    bool timeStands() const
    {
        return mCheckBlockSkillStateHushfall(&self) || mCheckBlockSkillStateHushfall(&other);
    }
    /// While time stands still, only a lens works, and only on those who can use one.
    bool worksInTimeStop() const
    {
        return self.isGadgetOf(kCategory::Lens) && other.isActiveState(kBattleState::MirrorTimeStop);
    }
};

void creditTo(SkillRecord& record, ZynBattleData& user)
{
    record.attackData = record.attackBody = &user;
}

bool isAlive(const ZynBattleData* unit)
{
    return unit && !unit->isDead();
}

bool targetsItself(const BattleSkillData& data)
{
    return data.attackArea.areaType == kAreaType::Self;
}

/// Contact skills look one level deep: first all of the unit's running skills, then their running linked
/// ones. `parent` is null for the former.
void forSkillsThenLinked(
    const ZynBattleData& unit, kActionType kind,
    const std::function<void(CharacterSkillInfo&, const CharacterSkillInfo* parent)>& see)
{
    for (const auto& skill : unit.skills.all())
        if (skill->runsAs(kind)) see(*skill, nullptr);
    for (const auto& skill : unit.skills.all())
        for (const auto& linked : skill->linked)
            if (skill->active && linked->runsAs(kind)) see(*linked, skill);
}

void noteForLesson(Battle& battle)
{
    if (globals().sTutorialMode == kTutorialBoss) battle.tutorial.contactSkillFired = true;
}

// --- Skills for a contact with anybody

/// The parameters of a plain contact skill.
enum ContactParam { kOnItself = -1, kStartsAtOther = -3 };

enum class Answer { No, Yes, NoneAtAll };

bool matchesSideAndCategory(const Touch& touch, const BattleSkillData& data, kActionType forAllies,
                            kActionType forOthers)
{
    return !touch.other.isGadget() && data.actionType == (touch.areAllies() ? forAllies : forOthers) &&
           gCheckCharacterCategory(data.actionTypeParam, &touch.other);
}

/// For the skills of a gadget that need the one who summoned it.
bool ownerAllows(const ZynBattleData& gadget, kActionType kind)
{
    if (!gadget.getGadgetData() || !isAlive(gadget.mGadgetOwner)) return false;
    return kind == kActionType::GadgetContactOwnerAlive ||
           (kind == kActionType::GadgetContactOwnerActs && mCheckActiveUnit(gadget.mGadgetOwner));
}

Answer answerOf(const Touch& touch, const CharacterSkillInfo& skill, const CharacterSkillInfo* parent)
{
    const auto when = [](bool holds) { return holds ? Answer::Yes : Answer::No; };
    const BattleSkillData& data = skill.data();
    if (matchesSideAndCategory(touch, data, kActionType::ContactOnFriendCategory,
                               kActionType::ContactOnEnemyCategory))
        return Answer::Yes;
    if (!touch.reaches(skill)) return when(parent && ownerAllows(touch.self, parent->data().actionType));

    switch (data.actionType) {
    case kActionType::Contact:
    case kActionType::ContactQuick:
    case kActionType::ContactWithoutEffect:
    case kActionType::ContactRepeated:
    case kActionType::ContactQuickRepeated: return Answer::Yes;
    case kActionType::ContactWithActor:
        if (&touch.other != touch.self.battle().actor()) return Answer::No;
        if (!touch.timeStands()) return Answer::Yes;
        return touch.self.isGadgetOf(kCategory::Lens) ? when(touch.worksInTimeStop()) : Answer::NoneAtAll;
    case kActionType::GadgetContactForParent:
        return when(touch.self.getGadgetData() && isAlive(touch.self.mGadgetParent));
    default: return when(!parent && ownerAllows(touch.self, data.actionType));
    }
}

/// What a chained gadget does counts as its parent's.
void creditChainParent(SkillRecord& record, ZynBattleData& unit)
{
    ZynBattleData* parent = unit.links.parent();
    if (!parent) return;
    creditTo(record, *parent);
    record.triggerData = &unit;
}

void queueContactSkill(const Touch& touch, CharacterSkillInfo& skill, bool isLinked)
{
    const BattleSkillData& data = skill.data();
    const kActionType kind = data.actionType;
    const bool isPlain = isOneOf(kind, {kActionType::Contact, kActionType::ContactQuick});
    SkillRecord record = touch.record(skill);
    if (isPlain && data.actionTypeParam == kOnItself) record.targetInfoList = {{&touch.self}};
    if ((isPlain || kind == kActionType::ContactQuickRepeated) && data.actionTypeParam == kStartsAtOther) {
        record.attackPos = record.targetPos;
        record.originAtTarget = true;
    }
    if (const BattleGadgetData* gadget = touch.self.getGadgetData()) {
        if (gadget->moveTakeoverFlag) record.userGadgetData = gadget;
        record.showContactEffect = !gadget->moveTakeoverFlag && !gadget->rallyThrough;
    }
    creditChainParent(record, touch.self);
    if (kind == kActionType::GadgetContactForParent && touch.self.mGadgetParent) {
        creditTo(record, *touch.self.mGadgetParent);
        record.attackPos = record.targetPos;
        record.triggerData = &touch.self;
    }

    int copies = 1;
    if (kind == kActionType::ContactRepeated) copies = data.actionTypeParam;
    if (kind == kActionType::ContactQuickRepeated && !isLinked) copies = data.actionTypeParamSub;
    touch.queue(record, copies);
}

/// The skills that only ask who the other is.
void queueCategorySkill(const Touch& touch, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const kActionType kind = data.actionType;
    const bool hitsOther =
        !touch.other.isGadget() &&
        kind == (touch.areAllies() ? kActionType::ContactFriendNotOfCategory
                                   : kActionType::ContactEnemyNotOfCategory) &&
        gCheckCharacterCategoryBitFlag(kLogicalOperationType::Not,
                                       static_cast<uint32_t>(data.actionTypeParam), &touch.other);
    const bool fires = hitsOther ||
                       (kind == kActionType::ContactCategory &&
                        gCheckCharacterCategory(data.actionTypeParam, &touch.other)) ||
                       (kind == kActionType::ContactWithOwner && &touch.other == touch.self.links.parent()) ||
                       matchesSideAndCategory(touch, data, kActionType::ContactFriendCategory,
                                              kActionType::ContactEnemyCategory);
    if (!fires) return;

    SkillRecord record = touch.record(skill);
    if (!hitsOther) record.targetInfoList.clear();
    creditChainParent(record, touch.self);
    touch.queue(record);
}

/// False when no further skill is asked.
bool askContactSkill(const Touch& touch, CharacterSkillInfo& skill, const CharacterSkillInfo* parent)
{
    const Answer answer = answerOf(touch, skill, parent);
    if (answer == Answer::NoneAtAll) return false;
    if (answer == Answer::Yes) queueContactSkill(touch, skill, parent != nullptr);
    queueCategorySkill(touch, skill);
    return true;
}

// --- Skills for a friend

/// The parameters of a skill for a friend's touch.
enum FriendParam { kOnlyByActor = 1, kOfCharacter = -3, kNotOfCharacter = -4, kOfCharacterAsOwner = -5 };

bool actsOnItsSidesTurn(const ZynBattleData& mover, const ZynBattleData& touched)
{
    return mCheckActiveUnit(&mover) && touched.getSide() == touched.battle().action.mActingSide;
}

bool isWantedCharacter(const BattleSkillData& data, const ZynBattleData& other)
{
    const bool isThatOne = other.mCharacterId == data.actionTypeParamSub;
    if (data.actionTypeParam == kNotOfCharacter) return !isThatOne;
    return isThatOne || !isOneOf<int>(data.actionTypeParam, {kOfCharacter, kOfCharacterAsOwner});
}

/// A chase isn't played now: the friend takes it along to its next hit.
void queueOrNoteChase(const Touch& touch, const SkillRecord& record)
{
    if (KnownSkill::isOfFamily(record.skillData().battleSkillId, KnownSkill::kChaseAttack))
        return touch.other.links.mSetChaseAttack(touch.self, record.skillInfo);
    touch.queue(record);
    noteForLesson(touch.self.battle());
}

// --- Skills for an enemy

bool comesAsWanted(const Touch& touch, const BattleSkillData& data)
{
    if (data.actionTypeParam == 1 && touch.other.body().velocity().y >= -FLT_EPSILON) return false;
    if (data.actionTypeParamSub != 1) return true;
    const bool isGadget = touch.self.isGadget();
    if (isGadget && !isAlive(touch.self.mGadgetOwner)) return false;
    const ZynBattleData& above = isGadget ? *touch.self.mGadgetOwner : touch.self;
    return touch.other.body().viewPosition().y < above.body().viewPosition().y;
}

/// For whom a gadget strikes that clings to another; else null.
ZynBattleData* tracedBy(const ZynBattleData& gadget)
{
    if (!gadget.getGadgetData() || !gadget.getGadgetData()->traceParent) return nullptr;
    return gadget.mGadgetParent ? gadget.mGadgetParent : gadget.links.parent();
}

bool replacesBlow(const Touch& hit, const CharacterSkillInfo& skill)
{
    Battle& battle = hit.self.battle();
    const BattleSkillData& data = skill.data();
    switch (data.actionType) {
    case kActionType::HitAsSkill:
    case kActionType::HitAsSkillRepeated: return hit.reaches(skill);
    case kActionType::HitAsSkillInLastWave: return hit.reaches(skill) && mIsLastRound();
    case kActionType::HitAsSkillUpToCombo:
        return battle.actor() && battle.comboCount() <= data.actionTypeParam &&
               (!mGetTargetList(battle, battle.actor(), skill, hit.self.body().viewPosition()).empty() ||
                data.noTarget) &&
               skill.checkSkillTimeCount();
    default: return false;
    }
}

/// True when the skill takes the place of the blow.
bool mSetActiveCharacterContactEnemySkill_Single(const Touch& hit, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess()) return false;
    const BattleSkillData& data = skill.data();
    const bool addsToBackAttack =
        data.actionTypeParam == 1 &&
        isOneOf(data.actionType, {kActionType::HitInPlaceOfBlow, kActionType::HitAsSkill,
                                  kActionType::HitAsSkillInLastWave, kActionType::HitAsSkillRepeated});
    if (addsToBackAttack ? !gCheckBackAttack(&hit.self, hit.other, hit.other.body().viewPosition(),
                                             hit.self.body().viewPosition())
                         : !replacesBlow(hit, skill))
        return false;

    SkillRecord record = hit.record(skill);
    if (targetsItself(data)) record.targetInfoList.clear();
    const bool repeats = data.actionType == kActionType::HitAsSkillRepeated;
    record.showContactEffect = !repeats;
    hit.queue(record, repeats ? data.actionTypeParam : 1);
    return !addsToBackAttack;
}

// --- Skills for a wall

bool isWantedWall(const ZynBattleData& wall, const CharacterSkillInfo& skill)
{
    const BattleAttackAreaData& area = skill.data().attackArea;
    switch (area.targetCondition) {
    case kTargetCondition::OneWall: return wall.mCharacterType == wallNamedBy(area.targetConditionParam);
    case kTargetCondition::TopOrBottomWall: return isOneOf<int>(wall.mCharacterType, {kTopWall, kBottomWall});
    case kTargetCondition::OppositeWall:
        return mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(&wall, skill);
    default: return true;
    }
}

bool mCheckContactFieldSkill_Single(const Touch& touch, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess()) return false;
    ZynBattleData& mover = touch.self;
    const Battle& battle = mover.battle();
    const BattleSkillData& data = skill.data();
    const auto actorMeetsWall = [&] { return &mover == battle.actor() && isWantedWall(touch.other, skill); };
    const auto findsTarget = [&] { return mIsSuccessSkillAboutTarget(mover, skill); };
    switch (data.actionType) {
    case kActionType::WallContact: return actorMeetsWall() && findsTarget();
    case kActionType::WallContactWithUses:
        return actorMeetsWall() && skill.checkSkillTimeCount() && findsTarget();
    case kActionType::WallContactInState:
        return actorMeetsWall() && hasState(mover, data.actionTypeParam) && findsTarget();
    case kActionType::WallContactOfAnyMove:
        return mIsSuccessContactFieldSkillMoveBoth(mover, skill) && findsTarget();
    case kActionType::GadgetWallContact:
        return mover.getGadgetData() && mover.mSide == kBattleSideId::Own && mover.mGadgetOwner &&
               mover.mGadgetOwner == battle.actor() &&
               mover.getGadgetData()->gadgetId == data.actionTypeParam &&
               (data.actionTypeParamSub <= 0 || battle.comboCount() <= data.actionTypeParamSub);
    default: return false;
    }
}

void mPushWallContactSkillPhaseStack(const Touch& touch, CharacterSkillInfo& skill)
{
    SkillRecord record = touch.record(skill);
    record.showPopup = record.showContactEffect = false;
    record.targetInfoList.clear();
    if (!targetsItself(skill.data())) record.mAddAttackedInfo(touch.self, &touch.other);
    touch.queue(record);
}

// --- Skills of those who watch a gadget being touched

bool standsStill(const ZynBattleData& unit)
{
    return &unit != unit.battle().actor() && mCheckBlockSkillStateHushfallActiveBody(unit.battle());
}

Units watchersOf(const Touch& touch, bool allies)
{
    Units watchers;
    if (standsStill(touch.self)) return watchers;
    for (ZynBattleData& unit : touch.self.battle().field.all())
        if (&unit != &touch.self && &unit != &touch.other && !unit.mExclusion &&
            (unit.mSide == touch.self.mSide) == allies)
            watchers.push_back(&unit);
    return watchers;
}

/// The one who touched, else the gadget, else null.
ZynBattleData* targetOfWatcher(const ZynBattleData& watcher, const Touch& touch,
                               const CharacterSkillInfo& skill)
{
    for (ZynBattleData* candidate : {&touch.self, &touch.other})
        if (reaches(watcher, skill, *candidate)) return candidate;
    return nullptr;
}

bool forbidsAnswers(const ZynBattleData& gadget)
{
    return gadget.getGadgetData() && gadget.getGadgetData()->counterInvalidFlag;
}

// --- States

using Source = StateData::Source;

/// The parameters of a state's skill for a friend's touch.
enum FriendStateParam { kNeedsFight = -1, kNeedsFightOrGauge = -2 };

/// A state of the first kind doesn't act on one who has the second.
constexpr std::pair<kBattleState, kBattleState> kBlockedBy[] = {
    {kBattleState::FriendContactPairSecond, kBattleState::FriendContactPair},
    {kBattleState::AllyContactPairSecond, kBattleState::AllyContactPair},
    {kBattleState::AllyContactPairSecond2, kBattleState::AllyContactPair2},
    {kBattleState::AllyContactPairSecond3, kBattleState::AllyContactPair3}};

SkillRecord recordOfState(const Touch& touch, const StateData& state, const Source& source, bool giverActs)
{
    SkillRecord record = touch.record(*fromSource(*source.skillData));
    if (giverActs && source.giver && source.giver->isOnField()) record.attackData = source.giver;
    record.stateOrigin = {&touch.self, state.id(), source.serial};
    record.showBustup = false;
    return record;
}

bool actsOnFriend(const Touch& touch, const StateData& state)
{
    for (const auto& [blocked, blocker] : kBlockedBy)
        if (state.id() == blocked && touch.other.isActiveState(blocker)) return false;
    switch (state.definition().actionKind) {
    case kActionKind::FriendContact: return touch.areFriends();
    case kActionKind::FriendContactWhileAlive:
        return touch.areFriends() && !(touch.self.isDead() && touch.other.isDead());
    case kActionKind::AllyContact: return touch.areAllies();
    default: return false;
    }
}

bool actsOnFriend(const Touch& touch, const BattleSkillData& data)
{
    const BattleGadgetData* gadget = touch.other.getGadgetData();
    if (data.gadgetBreak && gadget && gadget->notBreakFlag) return false;
    if (isOneOf(data.battleSkillId, KnownSkill::kNeedLivingFriends) &&
        !mCheckContactFriendState(&touch.other))
        return false;
    if (data.actionType != kActionType::TouchedByFriend) return true;
    if (data.actionTypeParam == kNeedsFight) return mCheckContactFriendState(&touch.other);
    return data.actionTypeParam != kNeedsFightOrGauge ||
           mCheckContactFriendStateEnemyAllDeathAndGaugeMax(&touch.self, &touch.other);
}

void queueThrow(const Touch& touch, Point to)
{
    SkillRecord record = touch.record(*touch.self.skills.mGetThrowSkill());
    record.targetPos = to;
    record.showContactEffect = false;
    touch.queue(record);
}

} // namespace

void mSetContactSkill(ZynBattleData& unit, ZynBattleData& other, Point at)
{
    const Touch touch{unit, other, at};
    if (touch.isNeutral() || touch.passes()) return;
    for (const auto& skill : unit.skills.all()) {
        if (!skill->active) continue;
        if (!askContactSkill(touch, *skill, nullptr)) return;
        for (const auto& linked : skill->linked)
            if (linked->active && !askContactSkill(touch, *linked, skill)) return;
    }
}

void mSetContactFriendSkill(ZynBattleData& unit, ZynBattleData& other, kActionType kind, Point at)
{
    const Touch touch{unit, other, at};
    if (!touch.areFriends() || (touch.timeStands() && !touch.worksInTimeStop())) return;
    forSkillsThenLinked(unit, kind, [&](CharacterSkillInfo& skill, const CharacterSkillInfo* parent) {
        const BattleSkillData& data = (parent ? *parent : skill).data();
        if (!touch.reaches(skill)) return;
        if (data.actionTypeParam == kOnlyByActor && !actsOnItsSidesTurn(other, unit)) return;

        SkillRecord record = touch.record(skill);
        if (!parent && kind == kActionType::TouchedByFriend) {
            if (!isWantedCharacter(data, other)) return;
            if (data.actionTypeParam == kOfCharacterAsOwner && unit.isGadget() && unit.mGadgetOwner) {
                creditTo(record, *unit.mGadgetOwner);
                if (targetsItself(data)) record.targetInfoList = {{unit.mGadgetOwner}};
            }
        }
        queueOrNoteChase(touch, record);
    });
}

void mSetContactFriendSkill_UnrelatedSkillTargetSide(ZynBattleData& unit, ZynBattleData& other,
                                                     kActionType kind, Point at)
{
    const Touch touch{unit, other, at};
    if (!touch.areFriends() || touch.timeStands()) return;
    forSkillsThenLinked(unit, kind, [&](CharacterSkillInfo& skill, const CharacterSkillInfo* parent) {
        const BattleSkillData& data = (parent ? *parent : skill).data();
        const bool actorTouches =
            !parent && kind == kActionType::FriendContactAnywhere
                ? !other.isGadget() && !other.isWall() && actsOnItsSidesTurn(unit, other)
                : actsOnItsSidesTurn(other, unit);
        if (data.actionTypeParam == kOnlyByActor && !actorTouches) return;

        SkillRecord record = touch.record(skill);
        if (!(data.attackArea.targetSide & kFriends)) record.targetInfoList.clear();
        queueOrNoteChase(touch, record);
    });
}

void mSetContactFriendComboSkill(ZynBattleData& unit, ZynBattleData& other, Point at)
{
    const Touch touch{unit, other, at};
    if (!touch.areFriends() || other.isGadget()) return;
    const int contacts = ++unit.battle().action.mCountData.friendContacts;
    unit.skills.mSetSkillMovement_StartMoveSkill(kActionType::FriendCombo);
    forSkillsThenLinked(unit, kActionType::FriendCombo,
                        [&](CharacterSkillInfo& skill, const CharacterSkillInfo*) {
                            if (touch.reaches(skill) && skill.data().actionTypeParam == contacts)
                                touch.queue(touch.record(skill));
                        });
}

void mSetContactEnemySkill(ZynBattleData& unit, ZynBattleData& other, kActionType kind, Point at)
{
    const Touch touch{unit, other, at};
    if (!touch.areEnemies() || other.isDead()) return;
    forSkillsThenLinked(unit, kind, [&](CharacterSkillInfo& skill, const CharacterSkillInfo* parent) {
        if (!touch.reaches(skill)) return;
        SkillRecord record = touch.record(skill);
        if (!parent) {
            if (mGetActiveStateInvalidCounter(other, true)) return;
            if (kind == kActionType::TouchedByEnemyFromAbove && !comesAsWanted(touch, skill.data())) return;
            if (ZynBattleData* traced = tracedBy(unit); traced && kind != kActionType::TouchedByEnemyOfOthers)
                creditTo(record, *traced);
            noteForLesson(unit.battle());
        }
        touch.queue(record);
    });
}

bool mSetActiveCharacterContactEnemySkill(ZynBattleData& attacker, ZynBattleData& attacked)
{
    if (!isUseSkillCondition(attacked, false)) return false;
    const Rolled rolled(attacker);
    bool replaced = false;
    visit(unsealedSkills(attacker), [&](CharacterSkillInfo& skill) {
        replaced |= mSetActiveCharacterContactEnemySkill_Single({attacker, attacked}, skill);
    });
    return replaced;
}

bool mIsSuccessSkillAboutTarget(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    return data.attackArea.areaType == kAreaType::Contact || data.noTarget ||
           Trigger(unit).findsTarget(skill);
}

void mCheckContactFieldSkill(ZynBattleData& mover, ZynBattleData& wall, Point at)
{
    const Rolled rolled(mover);
    if (!isUseSkillCondition(mover, true)) return;
    const Touch touch{mover, wall, at};
    visit(mover.skills.all(), [&](CharacterSkillInfo& skill) {
        if (mCheckContactFieldSkill_Single(touch, skill)) mPushWallContactSkillPhaseStack(touch, skill);
    });
}

void mCheckFriendContactGadgetSkill(ZynBattleData& toucher, ZynBattleData& gadget, Point at)
{
    if (forbidsAnswers(gadget)) return;
    const Touch touch{toucher, gadget, at};
    for (ZynBattleData* watcher : watchersOf(touch, true)) {
        for (const auto& skill : mGetFriendContactGadgetSkill(*watcher)) {
            ZynBattleData* target = targetOfWatcher(*watcher, touch, *skill);
            if (!target) continue;
            SkillRecord& record =
                Trigger(*watcher).queue(*skill, {.at = toucher.body().viewPosition(), .targets = {target}});
            record.targetPos = target->position();
            record.contactPos = at;
        }
    }
}

void mCheckEnemyContactGadgetSkill(ZynBattleData& toucher, ZynBattleData& gadget, Point at)
{
    const Touch touch{toucher, gadget, at};
    for (ZynBattleData* watcher : watchersOf(touch, false)) {
        const bool isBarred = forbidsAnswers(gadget) && watcher != gadget.links.parent();
        for (const auto& skill : mGetEnemyContactGadgetSkill(*watcher, gadget, toucher.body())) {
            if (isBarred && !targetsItself(skill->data())) continue;
            ZynBattleData* target = targetOfWatcher(*watcher, touch, *skill);
            if (!target) continue;
            Trigger(*watcher).queue(*skill, {.at = at, .targets = {target}}).contactPos = at;
            watcher->skills.mSetEnemyContactGadgetSkillIds(skill->data().battleSkillId);
        }
    }
}

void mSetContactFriendState(ZynBattleData& unit, ZynBattleData& other, Point at)
{
    const Touch touch{unit, other, at};
    if (touch.isNeutral() || touch.passes()) return;
    for (const StateData& state : unit.states.all()) {
        if (!actsOnFriend(touch, state)) continue;
        for (const Source& source : state.sources) {
            if (!source.skillData || !actsOnFriend(touch, *source.skillData)) continue;
            SkillRecord record = recordOfState(touch, state, source, true);
            if (targetsItself(*source.skillData)) {
                record.targetInfoList.clear();
                record.targetPos = {};
            }
            touch.queue(record);
        }
    }
}

void mSetContactEnemyState(ZynBattleData& unit, ZynBattleData& other, Point at)
{
    const Touch touch{unit, other, at};
    if (!touch.areEnemies() || touch.passes()) return;
    for (const StateData& state : unit.states.all()) {
        if (state.definition().actionKind != kActionKind::EnemyContact) continue;
        for (const Source& source : state.sources)
            if (source.skillData && (!other.isGadget() || source.skillData->gadgetBreak))
                touch.queue(recordOfState(touch, state, source, state.definition().giverActs));
    }
}

void mSetContactWallState(ZynBattleData& mover, ZynBattleData& wall, Point at)
{
    const Touch touch{mover, wall, at};
    if (touch.passes() || mover.isWall() || !wall.isWall() ||
        mGetActiveStateInvalidCounterAll(mover, true, false))
        return;
    if (mover.states.hasAny({kBattleState::NoWallAnswer, kBattleState::NoWallAnswer2}) &&
        !mover.isActiveState(kBattleState::WallContactSkillAlways))
        return;

    for (const StateData& state : mover.states.all()) {
        if (state.definition().actionKind != kActionKind::WallContact) continue;
        for (const Source& source : state.sources) {
            if (!source.skillData) continue;
            SkillRecord record = recordOfState(touch, state, source, true);
            record.targetInfoList = {{&mover}};
            record.targetPos = at;
            touch.queue(record);
        }
    }
}

bool mCheckContactThrowAction(ZynBattleData& unit, ZynBattleData& other)
{
    if (!unit.skills.isKnifeThrow() || !other.skills.mGetActiveSkill(KnownSkill::kComesBackWhenThrown) ||
        !mGetNearTargetAroundFromNearBody(&unit, unit.body().viewPosition()))
        return false;
    queueThrow({unit, other}, other.position());
    return true;
}

bool mSetThrowGadget(ZynBattleData& unit, ZynBattleData& gadget)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (standsStill(unit) || !unit.skills.isKnifeThrow() || !data || !data->throwFlag) return false;
    queueThrow({unit, gadget}, unit.body().viewPosition());
    return true;
}

void mMovementSkill_AreaContact(ZynBattleData& unit)
{
    if (unit.battle().isAiming()) return;
    Trigger trigger(unit);
    for (const auto& skill : unit.skills.all()) {
        const BattleSkillData& data = skill->data();
        if (data.actionType == kActionType::AreaBroken &&
            (data.movementType != kMovementType::FromStart || skill->active) &&
            (data.timeType != TimeType::kUses || skill->useCounter > 0))
            trigger.queue(*skill, {.showContactEffect = true}).contactPos = trigger.position;
    }
}

} // namespace Zyn
