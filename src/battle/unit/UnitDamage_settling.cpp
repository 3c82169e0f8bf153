// Taking booked damage from the hit points: kills, results, drops.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/modes/Constraints.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {
namespace {

/// When a drop comes.
enum kDropTiming { kDropAtDeath = 1, kDropFromBehind = 2 };

bool isOwn(const ZynBattleData& unit)
{
    return unit.getSide() == kBattleSideId::Own;
}

/// A gadget's deeds count for its owner.
int64_t memberKeyOf(const ZynBattleData& unit)
{
    return unit.mUserCardId != 0 ? unit.mUserCardId : unit.mGadgetOwnerUserCardId;
}

DungeonData::ZYNResult::MemberResult* memberResult(int64_t userCardId)
{
    DungeonData::ZYNResult* round = DungeonData::sharedData().getLastZYNBattle();
    return round ? round->getMemberResult(userCardId) : nullptr;
}

void addWrapping(int32_t& total, int64_t amount)
{
    total = static_cast<int32_t>(total + amount);
}

/// Also of one that the enemies have won over: the reserve would send it again, as if it hadn't been hurt.
void recordHp(const ZynBattleData& unit, int64_t hp)
{
    if (unit.mSide != kBattleSideId::Own || !unit.record()) return;
    unit.record()->currentHp = hp;
    if (auto* result = memberResult(unit.mUserCardId)) result->hitPoint = hp;
}

/// Walls and skills bring an enemy back, but the server pays for each only once.
bool wasBeatenBefore(const ZynBattleData& enemy)
{
    DungeonData::ZYNResult* round = DungeonData::sharedData().getLastZYNBattle();
    const auto* result = round ? round->getEnemyResult(enemy.mEnemyId) : nullptr;
    return result && result->finishTurn != DungeonData::ZYNResult::EnemyResult().finishTurn;
}

void recordKiller(const ZynBattleData& victim, const ZynBattleData& killer)
{
    DungeonData::ZYNResult* round = DungeonData::sharedData().getLastZYNBattle();
    auto* enemy = round ? round->getEnemyResult(victim.mEnemyId) : nullptr;
    if (!enemy) return;
    enemy->finishUserCardId = memberKeyOf(killer);
    if (auto* member = memberResult(enemy->finishUserCardId)) ++member->killCount;
}

void recordHit(const ZynBattleData& victim, const DamageStackData& hit)
{
    if (hit.attacker && isOwn(*hit.attacker))
        if (auto* result = memberResult(memberKeyOf(*hit.attacker)))
            addWrapping(result->hurtPoint, hit.damage);
    if (isOwn(victim))
        if (auto* result = memberResult(victim.mUserCardId)) addWrapping(result->impairedPoint, hit.damage);
}

/// Queues the owner's skills that wait for this gadget to break; true when there was one.
bool queueBreakSkills(ZynBattleData& owner, const Skills& skills, int gadgetId)
{
    bool queued = false;
    for (const auto& skill : skills) {
        if (skill->data().actionType == kActionType::OwnGadgetBroken &&
            skill->data().actionTypeParam == gadgetId) {
            owner.battle().queue.addSkillEffectPhaseStack(&owner, &owner, skill, owner.position());
            queued = true;
        }
        queued |= queueBreakSkills(owner, skill->linked, gadgetId);
    }
    return queued;
}

void breakGadget(ZynBattleData& gadget)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data) return;
    if (data->moveTakeoverFlag && gadget.view.hasCoin()) {
        gadget.node().removeChild(UnitTag::kAttackArea);
        gadget.view.coin().remove();
    }

    ZynBattleData* owner = gadget.battle().field.living().find(
        [&](const ZynBattleData& unit) { return &unit == gadget.mGadgetOwner; });
    if (owner && queueBreakSkills(*owner, owner->skills.all(), data->gadgetId))
        PopContactEvent(gadget.battle());
}

} // namespace

int64_t UnitDamage::processDamage(const ZynBattleData* actor)
{
    const int64_t damage = std::exchange(unit_.mTotalDamage, 0);
    mOneMoreKill = false;
    // Not who takes no damage, was healed in time, or has fallen before.
    creditHits(actor, unit_.mCurrentHp > 0 && damage >= unit_.mCurrentHp);
    if (damage != 0 || unit_.mGetCurrentHp() < 1) takeDamage(damage);
    mDamageStack.clear();

    if (mStunAmount != 0) {
        unit_.states.mSetState(kBattleState::Stunned, {.turns = 1});
        unit_.view.mSetStunEffect(std::exchange(mStunAmount, 0));
    }
    unit_.states.applyResultStates();
    checkIndestructibleState(true);
    unit_.view.mUpdateActionIcon();
    return damage;
}

void UnitDamage::creditHits(const ZynBattleData* actor, bool isBeaten)
{
    int64_t sum = 0;
    bool skillSeen = false, credited = false;
    for (const DamageStackData& hit : mDamageStack) {
        sum += hit.damage;
        const bool bySkill = hit.skill && !(hit.attacker && isActiveSmashSkill(*hit.attacker, hit.skill));
        if (!isBeaten || sum < unit_.mGetCurrentHp()) {
            skillSeen |= bySkill;
        } else {
            mKilledByPlayerSkill |= (bySkill || skillSeen) && hit.attacker && isOwn(*hit.attacker);
            if (!std::exchange(credited, true) && hit.attacker) creditKill(hit, actor);
        }

        if (hit.damage <= 0) continue;
        if (hit.attacker && !hit.attacker->isGadget()) mRevengeTarget = hit.attacker;
        recordHit(unit_, hit);
    }
}

void UnitDamage::creditKill(const DamageStackData& hit, const ZynBattleData* actor)
{
    ZynBattleData& killer = *hit.attacker;
    if (DungeonData::UnitData* record = killer.record()) countUp(record->killCount);
    if (!unit_.isGadget() &&
        !(hit.skill && hit.skill->data().damageCalc == kDamageCalc::TargetMaxHpUncounted)) {
        countUp(killer.damage.kills.round);
        countUp(killer.damage.kills.turn);
        if (&killer == actor) countUp(killer.damage.kills.actionTurn);
        killer.damage.mKilledThisAction = true;
    }
    recordKiller(unit_, killer);
    mOneMoreKill = !globals().sDisableOneMore && isOwn(killer) && !unit_.isGadget();
}

void UnitDamage::takeDamage(int64_t damage)
{
    const bool stood = unit_.mCurrentHp > 0;
    unit_.mCurrentHp = std::max<int64_t>(std::min(unit_.mCurrentHp - damage, unit_.mMaxHp), 0);
    if (damage > 0) unit_.states.dealDamageCheckState(false);
    for (const auto& skill : unit_.skills.all()) {
        if (!skill->active) continue;
        addWrapping(skill->damageTaken, damage);
        for (const auto& linked : skill->linked)
            addWrapping(linked->damageTaken, damage);
    }

    const bool isEnemy = unit_.getSide() == kBattleSideId::Enemy;
    if (isOwn(unit_)) DungeonData::sharedData().addZYNDamageFromEnemy(damage);
    if (isEnemy) DungeonData::sharedData().addZYNDamage(damage);
    recordHp(unit_, unit_.mCurrentHp);

    if (unit_.mCurrentHp > 0) return unit_.view.slideHpBar();
    unit_.mDeadFlag = true;
    if (unit_.isGadget() && stood) breakGadget(unit_);
    if (isEnemy) decideDrops();
}

void UnitDamage::decideDrops()
{
    mDropList.clear();
    if (globals().isTutorial()) return decideLessonDrop();

    const auto drop = std::ranges::find_if(unit_.mDrops, [&](const QuestCardInfo::DropInfo& drop) {
        return drop.timingKind == kDropAtDeath ||
               (drop.timingKind == kDropFromBehind && unit_.mBeatenFromBehind);
    });
    if (drop != unit_.mDrops.end() && !wasBeatenBefore(unit_)) mDropList.push_back(*drop);

    if (!unit_.record()) return;
    mDropItemList.clear();
    float raised = 0;
    for (const DamageStackData& hit : mDamageStack)
        raised += hit.dropRate;
    for (const QuestCardInfo::DropItemInfo& item : unit_.card().dropItems) {
        if (item.timingKind != kDropAtDeath) continue;
        if (static_cast<float>(getRandom(0, 99)) < static_cast<float>(item.prospect) + raised)
            return mDropItemList.push_back(item);
    }
}

/// The last enemy of two lessons leaves what the lesson is about.
void UnitDamage::decideLessonDrop()
{
    const int lesson = globals().sTutorialMode;
    if (lesson != kTutorialUnitDrop && lesson != kTutorialItemDrop) return;
    Units& enemies = unit_.battle().field.sEnemyUnitsOnField;
    std::erase(enemies, &unit_);
    if (!enemies.empty()) return;
    if (lesson == kTutorialUnitDrop)
        mDropList.push_back({.contentType = "Card", .mainElement = "white", .rarity = 100});
    else
        mDropList.push_back({.contentType = "LimitBreak", .contentId = 1});
}

bool UnitDamage::checkIndestructibleState(bool apply)
{
    if (!unit_.isActiveState(kBattleState::Indestructible)) return false;
    if (!apply) return true;
    mKilledByPlayerSkill = unit_.mDeadFlag = false;
    unit_.mSetCurrentHp(1);
    // For the quest it has fallen.
    if (DungeonData::sharedData().getLastZYNBattle()) recordHp(unit_, 0);
    return true;
}

void UnitDamage::setEmergencyEffect()
{
    if (unit_.isGadget() || unit_.isWall()) return;
    UnitView& view = unit_.view;
    if (unit_.isActiveState(kBattleState::Indestructible)) return view.stopColorInOut();

    const float share = unit_.mGetCurrentHpRate();
    const bool critical = share < 0.3f;
    if (critical)
        view.setColorInOut(0.5f, 0.083333336f, 0.16666667f, 0.083333336f, {255, 76, 76}, true);
    else if (share < 0.5f)
        view.setColorInOut(0.5f, 0.16666667f, 0.33333334f, 0.16666667f, {255, 127, 127}, true);
    else
        view.stopColorInOut();

    if (unit_.getSide() == kBattleSideId::Enemy ||
        !unit_.battle().constraints.mGetActiveConstraintData_Single(kBattleConstraint::HpHidden))
        view.showHpWarning(critical);
}

} // namespace Zyn
