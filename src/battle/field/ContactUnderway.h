#pragma once

// What the files of BeginContact share.

#include "battle/field/BeginContact.h"
#include "battle/kinds/BattleState.h"

#include <array>

namespace Zyn {

struct SkillEffectPhaseStackData;

/// Two that have begun to touch, while it is decided what that means.
struct ContactUnderway {
    /// One of the two, and the other.
    struct Facing {
        ZynBattleData& self;
        ZynBattleData& other;
    };

    ContactUnderway(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b);

    Battle& battle;
    b2Contact& physics;
    ZynBattleData& a;
    ZynBattleData& b;
    ZynBattleData* actor; ///< may be neither of the two
    /// Counts only where nothing was decided about the two before. To set its `disable` does less than
    /// `disable()`.
    ContactData decision;
    /// Where they touch, in the view: none, one or two points.
    std::vector<engine::Point> points;

    engine::Point point() const { return points.empty() ? engine::Point() : points.front(); }
    /// First as `a` sees it, then as `b` does.
    std::array<Facing, 2> bothWays() const { return {Facing{a, b}, Facing{b, a}}; }
    bool involves(const ZynBattleData* unit) const { return unit == &a || unit == &b; }
    ZynBattleData& otherThan(const ZynBattleData& unit) const { return &unit == &a ? b : a; }
    bool eitherHas(kBattleState state) const;
    bool hasGadget() const;
    bool sidesDiffer() const;
    /// They differ, and neither is neutral.
    bool areOpponents() const;

    /// The two pass through each other. For this step that counts also where something was decided about them
    /// before, which `decision.disable = true` alone doesn't do.
    void disable();
    /// Queues a record of `user` at `target`, from where both stand.
    SkillEffectPhaseStackData& queue(ZynBattleData& user, CharacterSkillInfo* skill,
                                     ZynBattleData& target) const;
};

/// Let the two pass where their skills and states say so.
void BeginContact_CheckContactThrough(ContactUnderway& contact);
void BeginContact_CheckGadgetThrough(ContactUnderway& contact);
/// A friend has touched a gadget that only lies about.
void BeginContact_NoFightObject(ContactUnderway& contact);
/// Whether it is a gadget that lets this friend through.
bool letsFriendThrough(const ZynBattleData& gadget, const ZynBattleData& other);

/// All that happens when somebody meets a wall.
void touchWall(ContactUnderway& contact, ZynBattleData& mover, ZynBattleData& wall);
/// The same for two of whom neither is a wall.
void touchEachOther(ContactUnderway& contact);

} // namespace Zyn
