/*
 * Lays the zones of enemy units and gives the player's units the states of the zones they stand
 * in. The first call of mCreateAreaSkillEffect queues the zones in the wave's areaEvents, and
 * later calls begin them one by one, with areaPhase holding back the next while a cut-in runs.
 * After that, mCheckAreaSkillContact compares a unit with the enemy zones and either renews its
 * state or unlocks it. A unit's area holds both the zone it owns and the states it has received,
 * so the other functions here only need the unit to end either.
 */
#include "battle/field/Areas.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Teleports.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Contact.h"
#include "battle/triggers/Death.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

// mUpdateAreaState_BattleEnd removes these outright, while mUpdateAreaState_TurnEnd takes a turn
// off those in the next list. A state in neither list is touched by neither function.
constexpr kAreaState kEndWithAction[] = {kAreaState::ReachDown, kAreaState::Damage, kAreaState::AttackDown};
constexpr kAreaState kLastForTurns[] = {kAreaState::NoSmash, kAreaState::NoCommand, kAreaState::CannotDelay,
                                        kAreaState::NoGaugeGain};

// Zone skills and the skills that resist them share the same motif numbers, which is what lets
// Protection match one to the other.
kAreaState motifOf(const auto& skill)
{
    return static_cast<kAreaState>(skill.motifId);
}

// Only the first area skill of a unit counts as the one behind its zone. The pointer leads into
// the unit's own list, so it should not be kept across changes to that list.
CharacterAreaSystemSkillInfo* areaSkillOf(ZynBattleData& owner)
{
    auto& skills = owner.skills.areaSystemSkills();
    return skills.empty() ? nullptr : &skills.front();
}

// The erasing works on a copy of the list, so the field keeps its gadgets and enemies.
Units playersUnits(const Battle& battle)
{
    Units units = battle.field.withoutWalls().list();
    std::erase_if(units, [](auto* unit) { return unit->isGadget() || unit->mSide != kBattleSideId::Own; });
    return units;
}

// --- Laying a zone

/// The owner lies on its zone, below all other units.
void sinkOntoZone(ZynBattleData& owner)
{
    owner.node().setZ(gGetPieceZ(owner.position().y, &owner));
}

std::vector<std::string> filesOf(const std::vector<BattleSSData>& effects)
{
    std::vector<std::string> files;
    for (const BattleSSData& effect : effects)
        files.push_back(effect.filename);
    return files;
}

std::string firstFileOf(const std::vector<BattleSSData>& effects)
{
    return effects.empty() ? std::string() : effects.front().filename;
}

void mSetSkillArea(ZynBattleData& owner, const BattleAreaSkillData& skill)
{
    const BattleAreaSkillAttackAreaData& shape = skill.attackArea;
    // Any other shape returns before the assignment below, so whatever zone data the owner had
    // stays as it was.
    if (!isOneOf(shape.areaType, {kAreaType::Circle, kAreaType::Border})) return;

    BattleAreaData& zone = owner.area.mArea;
    // This replaces the whole record, and fields not named here fall back to their defaults. It
    // has to come before the size and the sprites are filled in, or they would be lost.
    zone = {.motif = motifOf(skill),
            .areaType = shape.areaType,
            .traceParent = shape.traceParent,
            .activeEffectFile = firstFileOf(skill.areaActiveEffects),
            .autoZOrder = skill.areaAutoZOrder,
            .zOrder = skill.areaZOrder,
            .walls = mSetSkillAreaWallData(shape.wallIndexes, filesOf(skill.areaCreateEffects))};
    // The sprite is handed back after it joins the layer, so one expression can both show and
    // store it.
    const auto show = [&](const Ref<Node>& sprite) {
        constexpr int kBelowUnits = -4001;
        owner.battle().stage.mainLayer().addChild(sprite, zone.autoZOrder ? kBelowUnits : zone.zOrder);
        return sprite;
    };
    if (shape.areaType == kAreaType::Circle) {
        zone.createEffectFile = firstFileOf(skill.areaCreateEffects);
        zone.w = shape.areaTypeW;
        zone.h = shape.areaTypeH;
        zone.sprite = show(owner.area.initBattleArea_Circle(zone.w));
    }
    // A wall without a sprite is skipped, so wallSprites can be shorter than walls and the two
    // must not be matched by index.
    for (const auto& wall : zone.walls)
        if (const Ref<Node> sprite = owner.area.initBattleArea_Wall(wall))
            zone.wallSprites.push_back(show(sprite));
}

void mMovementAreaSkill(ZynBattleData& owner, CharacterAreaSystemSkillInfo& skill)
{
    // The owner's area may refuse the skill, and then no zone is laid and the owner is not moved
    // down.
    if (!owner.area.useAreaSkillPreProcess(skill)) return;
    mSetSkillArea(owner, *skill.areaSkill);
    sinkOntoZone(owner);
}

/// True when it has queued one.
bool mCreateAreaSkillEffect_Single(ZynBattleData& owner, CharacterAreaSystemSkillInfo& skill)
{
    if (!skill.active || owner.area.mAreaBroken) return false;
    // The event keeps the addresses of the unit and the skill, so both must stay where they are
    // until it is taken from the queue.
    owner.battle().wave.areaEvents.push_back({&owner, &skill});
    return true;
}

bool queueZones(Battle& battle)
{
    bool queued = false;
    for (ZynBattleData& unit : battle.field.ordinary()) {
        // An enemy that already owns a zone is passed over, so it does not queue a second one.
        if (unit.mSide != kBattleSideId::Enemy || unit.area.ownsArea()) continue;
        for (CharacterAreaSystemSkillInfo& skill : unit.skills.areaSystemSkills())
            queued |= mCreateAreaSkillEffect_Single(unit, skill);
    }
    return queued;
}

/// Begins the next that waits; true when all are through.
bool popAreaSkillEffectEvent_Single(Battle& battle)
{
    AreaSkillEffectPhaseData& phase = battle.queue.areaPhase;
    std::list<AreaEvent>& waiting = battle.wave.areaEvents;
    // While the last zone's wait is running nothing is taken from the queue, and false tells the
    // caller to come back.
    if (phase.mIsRunning()) return false;
    if (waiting.empty()) return true;

    // The pair is copied out first, because pop_front destroys the element it came from.
    const auto [owner, skill] = waiting.front();
    waiting.pop_front();
    phase.mFinal();
    phase.mInit();
    // A zone of a saved battle is simply there again.
    if (!skill->resumed) {
        owner->view.runActionRotSkillCoin();
        // The length of the cut-in goes into the popup, and the frames that come back become the
        // wait before the next zone.
        const int frames =
            mSetAreaSkillPopupEvent(*owner, mSetAreaSkillCommonCutin(skill->areaSkill, *owner, 0));
        phase.mSetWaitTime(seconds(frames));
    }
    // The zone is laid in this same call, not after the wait, so it is already there while the
    // popup plays.
    mMovementAreaSkill(*owner, *skill);
    // The last zone still has to wait out its cut-in; only if the phase is not running is all
    // finished at once.
    return waiting.empty() && !phase.mIsRunning();
}

// --- Entering and leaving one

/// What a unit's skills make of one sort of zone.
struct Protection {
    bool breaks = false;
    bool refusesState = false;
    bool hidesIcon = false;
    // Among the skills against this motif, the one with the highest resistStateParam decides how
    // far a grant is softened and which effect is shown. It stays null if the unit has none.
    const BattleAntiAreaSkillData* strongest = nullptr;

    Protection(ZynBattleData& unit, kAreaState motif)
    {
        constexpr int kBreaksAnyZone = 8;
        for (const CharacterAreaSystemSkillInfo& held : unit.skills.areaSystemSkills()) {
            const BattleAntiAreaSkillData* skill = held.antiAreaSkill;
            if (!skill) continue;
            // This comes before the motif test because such a skill works on every sort of zone. A
            // param of 2 allows a break at counts 0 and 1, and then no more.
            if (skill->motifId == kBreaksAnyZone && !unit.isDead() && unit.record())
                breaks |= unit.record()->areaBreakCount < skill->resistStateParam;
            if (motifOf(*skill) != motif) continue;
            refusesState |= skill->invalidState;
            hidesIcon |= skill->disableStateIcon;
            // On a tie the skill found first is kept.
            if (!strongest || skill->resistStateParam > strongest->resistStateParam) strongest = skill;
        }
    }

    /// False when nothing is left of the grant.
    bool soften(AreaStateData::Source& grant) const
    {
        // A param of 30 turns a power of 50 into 35 for the first type, and 100 or more leaves a
        // power of 0 that is still granted. For the second, a param of 2 cuts 3 turns to 1, and if
        // no turn is left the grant is dropped.
        enum ResistType { kLessPower = 1, kFewerTurns = 2 };
        if (!strongest) return true;
        if (strongest->resistType == kLessPower)
            grant.power *= std::max(0.0f, asFloat(100 - strongest->resistStateParam) / 100);
        if (strongest->resistType != kFewerTurns) return true;
        grant.turns -= strongest->resistStateParam;
        return grant.turns > 0;
    }
};

void breakZone(ZynBattleData& owner, ZynBattleData& breaker)
{
    // The breaker must have a record; Protection sets breaks only for units that do. Raising the
    // count uses up one of the breaks its skill allows.
    ++breaker.record()->areaBreakCount;
    // The states go first, while the owner's mArea still tells which motif to remove. Naming the
    // owner as giver limits the removal to this zone.
    for (ZynBattleData* unit : playersUnits(owner.battle()))
        if (!unit->isNoFight()) unit->area.mRemoveAreaState(owner.area.mArea.motif, &owner);
    owner.area.breakAreaEffect();
    mMovementSkill_AreaContact(breaker);
}

void grantZoneState(ZynBattleData& owner, ZynBattleData& unit, const Protection& protection)
{
    const CharacterAreaSystemSkillInfo* held = areaSkillOf(owner);
    const BattleAreaSkillData* skill = held ? held->areaSkill : nullptr;
    if (!skill || skill->addAreaStateList.empty()) return;

    // Only the first state in the skill's list is granted.
    const BattleAreaSkillState& entry = skill->addAreaStateList.front();
    // The grant is a local copy, so softening it for one unit leaves the skill's data intact for
    // the next.
    AreaStateData::Source grant{.turns = entry.addAreaStateTurn,
                                .giver = &owner,
                                .power = asFloat(entry.addAreaStateParam),
                                .cancel = entry.addAreaStateCancel,
                                .iconNumber = skill->iconNumber,
                                .refreshOnly = entry.addAreaStateOverlap,
                                .overwrite = entry.addAreaStateOverwrite};
    if (!protection.soften(grant)) return;

    Battle& battle = unit.battle();
    const auto calcType = static_cast<AreaStateData::kCalcType>(entry.addAreaStateCalcType);
    // The state is set whether or not anyone is acting, because that call is evaluated first. The
    // actor only matters for the death skills, which are checked at once when the call reports
    // true.
    if (unit.area.mSetAreaState(motifOf(*skill), grant, calcType, protection.hidesIcon) && battle.actor())
        mSetDeathOfOhtersSkill_Immediately(battle, {battle.actor()});
}

/// In every frame that the unit is inside.
void BeginContact_Main_AreaContact(ZynBattleData& owner, ZynBattleData& unit)
{
    // Built afresh on each contact, so a break count that has risen since the last frame is taken
    // into account.
    const Protection protection(unit, owner.area.mArea.motif);
    // Breaking ends the contact here, so the breaker does not receive a state from the zone it has
    // just broken.
    if (protection.breaks) return breakZone(owner, unit);
    // Refusing the state does not skip the rest: the unit still gets the entry effect and its
    // contact skills.
    if (!protection.refusesState) grantZoneState(owner, unit, protection);

    const bool hasEntered =
        protection.strongest
            ? unit.area.movementAntiAreaActiveEffect(owner, protection.strongest->effectFilename)
            : unit.area.movementAreaActiveEffect(owner);
    // Contact skills wait for the effect call to report an entry, so they do not run again in each
    // frame spent inside.
    if (hasEntered) mMovementSkill_AreaContact(unit);
}

void EndContact_Main_AreaContact(ZynBattleData& owner, ZynBattleData& unit)
{
    const kAreaState motif = owner.area.mArea.motif;
    unit.area.cancelAreaActiveEffect(owner);
    if (Protection(unit, motif).strongest) unit.area.cancelAntiAreaActiveEffect(owner);
    // Leaving does not remove the state; it only unlocks its update for this owner.
    unit.area.mUnlockAreaStateUpdate(motif, &owner);
}

void BeginContact_Main_CheckAreaContact(ZynBattleData& owner, ZynBattleData& unit)
{
    const UnitArea& zone = owner.area;
    // An owner without a zone triggers neither an entry nor an exit.
    if (!zone.ownsArea()) return;
    const bool isInside = zone.mArea.areaType == kAreaType::Circle ? zone.checkContactArea_Circle(unit)
                                                                   : zone.checkContactArea_Wall(unit);
    // The exit runs on every check while the unit is outside, even if it was never in, so it must
    // bear repeating. It also runs for a dead owner, whereas being inside a dead owner's zone does
    // nothing.
    if (!isInside)
        EndContact_Main_AreaContact(owner, unit);
    else if (!owner.isDead())
        BeginContact_Main_AreaContact(owner, unit);
}

} // namespace

bool mCreateAreaSkillEffect(Battle& battle, float seconds)
{
    AreaSkillEffectPhaseData& phase = battle.queue.areaPhase;
    // The exchange lets the queue be filled only once for as long as zonesAsked stays set. This
    // first call begins no zone; it just tells whether any are waiting.
    if (!std::exchange(battle.wave.zonesAsked, true)) {
        phase.mSetActive();
        return queueZones(battle);
    }
    if (!phase.mIsActive()) return false;
    // The time is advanced before the queue is asked, so a wait that ends in this frame lets the
    // next zone begin in the same call.
    phase.mUpdate(seconds);
    // True means that zones are still being laid and the caller should call again in the next
    // frame.
    if (!popAreaSkillEffectEvent_Single(battle)) return true;
    phase.mFinal();
    return false;
}

void mCheckAreaSkillContact(ZynBattleData& unit)
{
    if (unit.isGadget() || unit.isNoFight() || isCheckNonDisplayStateField(unit) ||
        unit.mSide != kBattleSideId::Own)
        return;
    // An untouchable owner is passed over entirely, so its zone causes neither an entry nor an
    // exit while that state lasts.
    for (ZynBattleData& owner : unit.battle().field.all())
        if (owner.mSide == kBattleSideId::Enemy && !owner.isGadget() && !owner.isNoFight() &&
            !owner.isActiveState(kBattleState::Untouchable))
            BeginContact_Main_CheckAreaContact(owner, unit);
}

void mUpdateAreaState_BattleEnd(Battle& battle)
{
    for (ZynBattleData* unit : playersUnits(battle)) {
        for (kAreaState state : kEndWithAction)
            unit->area.mRemoveAreaState(state);
        unit->area.cancelAreaActiveEffectForce();
        unit->area.cancelAntiAreaActiveEffectForce();
    }
    ZynBattleData* actor = battle.actor();
    // The depth on the zone is worked out from the owner's y position, so an enemy that has just
    // acted is put back in its place.
    if (actor && actor->mSide == kBattleSideId::Enemy && actor->area.ownsArea()) sinkOntoZone(*actor);
}

void mUpdateAreaState_TurnEnd(Battle& battle)
{
    // Only the player's units are counted down; a zone lying on the field loses no turns here.
    for (ZynBattleData* unit : playersUnits(battle))
        for (kAreaState state : kLastForTurns)
            unit->area.mReduceAreaStateTurn(state);
}

void mRemoveCharacterAreaState(ZynBattleData& unit)
{
    // The player's units lose the states they have received, while units of other sides lose the
    // zone they own, if there is one.
    if (unit.mSide == kBattleSideId::Own) return unit.area.mRemoveAllAreaState();
    if (CharacterAreaSystemSkillInfo* skill = areaSkillOf(unit); skill && unit.area.ownsArea())
        mRemoveAreaSkill(unit, *skill);
}

void mRemoveAreaSkill(ZynBattleData& unit, CharacterAreaSystemSkillInfo& skill)
{
    // Unlike breakZone, this raises no break count and takes no states from the player's units
    // itself.
    unit.area.cancelAreaSkill(skill);
}

} // namespace Zyn
