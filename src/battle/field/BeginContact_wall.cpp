// Somebody meets a wall.

#include "battle/Battle.h"
#include "battle/field/ContactUnderway.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/kinds/KnownIds.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/ContactRules.h"
#include "battle/play/HitEffect.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Contact.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"

#include <algorithm>

namespace Zyn {
namespace {

bool passesWalls(const ZynBattleData& mover)
{
    const ZynBattleData* parent = mover.links.parent();
    return isWallThrough(mover) || (parent && isWallThroughChildGadgetByBattleState(*parent)) ||
           mover.motion.isMoveGadgetWallThrough();
}

/// Some flying gadgets bounce so many times, and leave the field at the next wall.
bool leavesAfterItsBounces(ZynBattleData& mover)
{
    const BattleGadgetData* data = mover.getGadgetData();
    if (!data || !data->moveTakeoverFlag || !data->moveWallPassingFlag) return false;
    if (mover.damage.mGadgetWallPassingNum >= data->moveWallPassingNum) return true;
    mover.damage.mAddGadgetWallPassingNum();
    return false;
}

bool standsStill(const ZynBattleData& mover)
{
    constexpr float kLeastSpeed = 0.001f;
    const b2Vec2 speed = b2Abs(mover.body().velocity());
    return speed.x <= kLeastSpeed && speed.y <= kLeastSpeed;
}

/// One who is in the wall already is sent back without a hit.
bool isTurnedBack(ZynBattleData& mover)
{
    // The physics stops every body a little way into the wall, and that is an honest hit.
    constexpr float kHonestDepth = 0.5f;
    const Body body = mover.body();
    const BorderBounce bounce = sReflectVelocityAtFieldBorder(body.position(), body.velocity(),
                                                              body.radius() * kPointsPerMetre - kHonestDepth);
    if (bounce.changed) body.setVelocity(bounce.velocity);
    return bounce.atBorder;
}

bool canHitReinforceWall(const ContactUnderway& contact, const ZynBattleData& mover)
{
    if (!contact.battle.mode.mIsRepopWallBattleByQuestModeType() || &mover != contact.actor) return false;
    return !contact.battle.move.commandSkillUsed ||
           std::ranges::none_of(KnownSkill::kSpareLimitWalls,
                                [&](int id) { return mover.skills.mGetActiveSkill(id); });
}

void showWallHit(const ContactUnderway& contact, const ZynBattleData& mover)
{
    if (mover.isActiveState(kBattleState::SilentAtWalls) || contact.points.empty()) return;
    // Its points lie on the border itself, which the calling walls don't reach.
    const b2Vec2 place = mover.body().position();
    bool callsEnemies = canHitReinforceWall(contact, mover) &&
                        contact.battle.mode.mCheckLimitBattleWallCollision({place.x, place.y});
    for (engine::Point point : contact.points) {
        playOnce(contact.battle.stage.mainLayer(),
                 std::exchange(callsEnemies, false) ? "zyn_system_limitbattle_wallhit_anime.ssd"
                                                    : "zyn_effect_wallhit_anime_1.ssd",
                 {.at = point, .z = kHitZ});
    }
}

bool isSafeFromCounterFields(const ZynBattleData& mover)
{
    if (mover.motion.isBattleThrough()) return true;
    if (mGetActiveStateInvalidCounter(mover, true) || mGetActiveStateInvalidCounterAll(mover, true, false))
        return true;
    if (mover.states.hasAny({kBattleState::NoWallAnswer, kBattleState::NoWallAnswer2}) &&
        !mover.isActiveState(kBattleState::WallContactSkillAlways))
        return true;
    return mover.getGadgetData() && mover.getGadgetData()->counterInvalidFlag;
}

/// One who has charged the walls answers the mover's touch.
struct CounterField {
    const ContactUnderway& contact;
    ZynBattleData& owner;
    ZynBattleData& mover;
    ZynBattleData& wall;

    void answer(CharacterSkillInfo& skill) const;

    bool isMoverIn(int sideMask) const
    {
        return hasSide(convertToActualSide(sideMask, owner.getSide() == kBattleSideId::Enemy),
                       mover.getSide());
    }
    bool watchesMover(const BattleSkillData& data) const;
    bool watchesWall(const CharacterSkillInfo& skill) const;
    void strikeMover(CharacterSkillInfo& skill, int copies = 1) const;
    void burstAtWall(CharacterSkillInfo& skill, int copies = 1) const;
    bool findsTargetAtWall(const CharacterSkillInfo& skill) const;
    void trap(CharacterSkillInfo& skill) const;
};

bool takesWhomItTouches(const CharacterSkillInfo& skill)
{
    return skill.data().attackArea.areaType == kAreaType::Contact;
}

bool CounterField::watchesMover(const BattleSkillData& data) const
{
    if (data.actionType != kActionType::CounterFieldForSides) return mover.getSide() != owner.getSide();
    const bool namesSides = data.actionTypeParam >= 1 && data.actionTypeParam <= 255;
    return isMoverIn(namesSides ? data.actionTypeParam : data.attackArea.targetSide);
}

bool CounterField::watchesWall(const CharacterSkillInfo& skill) const
{
    const BattleAttackAreaData& area = skill.data().attackArea;
    switch (area.targetCondition) {
    case kTargetCondition::OneWall: return wall.mCharacterType == wallNamedBy(area.targetConditionParam);
    case kTargetCondition::TopOrBottomWall:
        return wall.mCharacterType == kTopWall || wall.mCharacterType == kBottomWall;
    case kTargetCondition::OppositeWall:
        return mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(&wall, skill);
    default: return true;
    }
}

void CounterField::strikeMover(CharacterSkillInfo& skill, int copies) const
{
    SkillRecord record{.attackData = &owner,
                       .attackBody = &owner,
                       .skillInfo = &skill,
                       .attackPos = owner.body().viewPosition(),
                       .targetPos = mover.body().viewPosition(),
                       .contactPos = contact.point(),
                       .showContactEffect = false};
    const BattleSkillData& data = skill.data();
    if (data.actionType != kActionType::CounterFieldForSides || isMoverIn(data.attackArea.targetSide))
        record.mAddAttackedInfo(mover, &wall);
    contact.battle.queue.add(record, copies);
}

void CounterField::burstAtWall(CharacterSkillInfo& skill, int copies) const
{
    SkillRecord record{.attackData = &owner,
                       .attackBody = &owner,
                       .skillInfo = &skill,
                       .attackPos = contact.point(),
                       .fieldContactPos = contact.point(),
                       .useFieldContactPos = true,
                       .showContactEffect = false};
    if (takesWhomItTouches(skill)) record.mAddAttackedInfo(mover, &wall);
    contact.battle.queue.add(record, copies);
}

bool CounterField::findsTargetAtWall(const CharacterSkillInfo& skill) const
{
    return !mGetTargetList(contact.battle, &owner, skill, contact.point()).empty();
}

/// It may hold the mover fast, and has a second skill follow.
void CounterField::trap(CharacterSkillInfo& skill) const
{
    if (skill.data().actionTypeParamSub == 1) stopBySkill(mover);
    if (findsTargetAtWall(skill) || takesWhomItTouches(skill)) burstAtWall(skill);

    CharacterSkillInfo* second = owner.area.getCounterFieldSubSkillId();
    if (second && (findsTargetAtWall(*second) || takesWhomItTouches(*second)))
        burstAtWall(*second, second->data().actionType == kActionType::CounterFieldFollowUp
                                 ? second->data().actionTypeParam
                                 : 1);
    contact.battle.action.mCountData.markCommandSkill();
}

void CounterField::answer(CharacterSkillInfo& skill) const
{
    const BattleSkillData& data = skill.data();
    if (!watchesMover(data) || !watchesWall(skill)) return;
    switch (data.actionType) {
    case kActionType::CounterFieldAtWall:
        if (checkWallSkillContactError(skill, mover) || !findsTargetAtWall(skill)) break;
        burstAtWall(skill);
        contact.battle.action.mCountData.markCommandSkill();
        break;
    case kActionType::CounterFieldOnState:
        if (mover.isActiveState(static_cast<kBattleState>(data.actionTypeParam))) strikeMover(skill);
        break;
    case kActionType::CounterFieldWithFollowUp:
        if (!checkWallSkillContactError(skill, mover)) trap(skill);
        break;
    case kActionType::CounterFieldInArea:
        if (mCheckAttackArea(&owner, mover, data.attackArea, data.battleSkillId)) strikeMover(skill);
        break;
    case kActionType::CounterFieldInOwnMove:
        if (&owner == contact.actor) strikeMover(skill);
        break;
    case kActionType::CounterFieldOnActor:
        if (mover.mSide != owner.mSide && &mover == contact.actor) burstAtWall(skill);
        break;
    case kActionType::CounterFieldRepeated:
        if (data.actionTypeParam > 0) strikeMover(skill, data.actionTypeParam);
        break;
    default: strikeMover(skill);
    }
}

void askCounterFields(const ContactUnderway& contact, ZynBattleData& mover, ZynBattleData& wall)
{
    if (isSafeFromCounterFields(mover)) return;
    for (ZynBattleData& owner : contact.battle.field.present()) {
        if (&owner == &mover) continue;
        for (const auto& skill : owner.area.getMultCounterFieldSkillId())
            CounterField{contact, owner, mover, wall}.answer(*skill);
    }
}

} // namespace

void touchWall(ContactUnderway& contact, ZynBattleData& mover, ZynBattleData& wall)
{
    if (mover.isWall()) return;
    if (passesWalls(mover) || leavesAfterItsBounces(mover)) return contact.disable();
    if (standsStill(mover) || isTurnedBack(mover)) return;

    mover.damage.mAddWallContactCount();
    showWallHit(contact, mover);
    mCheckContactFieldSkill(mover, wall, contact.point());
    askCounterFields(contact, mover, wall);
    mSetContactWallState(mover, wall, contact.point());
}

} // namespace Zyn
