#pragma once

// The words in which every trigger is written. A dispatcher says who is asked; a rule says whether one skill
// fires. Both stand in the file of their moment:
//
//     Then atTurnEnd(Trigger& trigger, CharacterSkillInfo& skill)
//     {
//         if (!skill.mCheckSuccess() || !holds(skill.data())) return Then::Linked;
//         return trigger.fire(skill) ? Then::Linked : Then::SkipLinked;
//     }
//     for (ZynBattleData& unit : battle.field.present()) queued |= ask(unit, atTurnEnd);
//
// A trigger only queues. Where a moment differs, use the smaller words.

#include "battle/play/SkillRecord.h"

#include <functional>
#include <optional>

namespace Zyn {

class Battle;

/// Rolls the chances of skills, and clears them at its end. Rolls don't nest: each draws, and each end
/// clears.
class Rolled {
public:
    explicit Rolled(ZynBattleData& unit);
    /// Everybody on the field, and the leader skills.
    explicit Rolled(Battle& battle);
    /// One of the lists of `SharedSkills`.
    explicit Rolled(const Skills& skills);
    Rolled(const Rolled&) = delete;
    ~Rolled();

private:
    ZynBattleData* unit_ = nullptr;
    Battle* battle_ = nullptr;
    const Skills* skills_ = nullptr;
};

/// How a record differs from the usual: one, at the trigger's place, without targets of its own, at the back.
struct Queueing {
    int copies = 1;
    std::optional<engine::Point> at;
    engine::Point towards;
    Units targets;
    bool front = false;
    bool showContactEffect = false;
    bool isEnd = false; ///< shows the end of its skill, which nothing may hold back
};

/// Whether a skill fires, and how often: `return {combo >= 5, param};`, or only the condition.
struct Firing {
    Firing(bool holds, int copies = 1) : holds(holds), copies(copies) {}
    explicit operator bool() const { return holds; }

    bool holds;
    int copies; ///< less than one counts as one
};

/// For whom skills are asked, and from where.
class Trigger {
public:
    /// From where its body stands.
    explicit Trigger(ZynBattleData& unit);
    /// For skills that have no user.
    explicit Trigger(Battle& battle) : battle(battle) {}

    Battle& battle;
    ZynBattleData* unit = nullptr;
    ZynBattleData* body = nullptr; ///< whose body searches and strikes
    engine::Point position;
    Units found; ///< by the last search

    /// Searches the skill's area, which may draw. Also true for a skill that needs no target.
    bool findsTarget(const CharacterSkillInfo& skill);
    /// Gives the record, the last of several, for what else it should carry.
    SkillRecord& queue(CharacterSkillInfo& skill, const Queueing& how = {});
    /// `findsTarget`, then `queue`.
    bool fire(CharacterSkillInfo& skill, const Queueing& how = {});
    bool hasQueued() const { return queued_; }

private:
    bool queued_ = false;
};

/// What a rule wants after it has seen a skill.
enum class Then { Linked, SkipLinked, Stop };
using Rule = std::function<Then(Trigger&, CharacterSkillInfo&)>;

/// Shows the rule each skill, then its linked ones. False when the rule has stopped the walk.
bool walk(Trigger& trigger, const Skills& skills, const Rule& rule);
/// For a rule that never leaves linked skills out.
void visit(const Skills& skills, const std::function<void(CharacterSkillInfo&)>& see);
/// Rolls and walks the unit's skills; true when something was queued. Nobody is asked while the player aims.
bool ask(ZynBattleData& unit, const Rule& rule);
/// The same for one of the lists of `SharedSkills`.
bool ask(Battle& battle, const Skills& skills, const Rule& rule);

/// A started instance of a skill that no unit holds: that of a state's source, or one that shows its end.
engine::Ref<CharacterSkillInfo> fromSource(const BattleSkillData& data, const ZynBattleData* owner = nullptr);
/// The same for one that counts as a command, and whose linked skills need no roll.
engine::Ref<CharacterSkillInfo> commandFromSource(const BattleSkillData& data, const ZynBattleData* owner);

/// Of the two time types that count nothing but uses: they are gone.
bool isSpent(const CharacterSkillInfo& skill);
/// False for an ability while the unit's abilities are sealed.
bool isAllowed(const ZynBattleData& unit, const CharacterSkillInfo& skill);
/// A unit that is neither beaten nor a gadget or a bystander.
bool isFighter(const ZynBattleData& unit);
/// How many can take a turn, by the side for which they fight. Who is beaten in this action still counts;
/// `Field::living` leaves it out.
struct Headcount {
    explicit Headcount(const Battle& battle);

    int own = 0; ///< the player's
    int others = 0;
};

/// For a state that a skill's parameter names.
bool hasState(const ZynBattleData& unit, int state);
bool hasStateFrom(const ZynBattleData& unit, int state, const ZynBattleData& giver);

} // namespace Zyn
