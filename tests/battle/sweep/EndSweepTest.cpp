// What a skill gives ends with it and leaves no trace, and outlives a restart as it was.

#include "battle/damage/CalcDamage.h"
#include "battle/flow/Order.h"
#include "battle/input/Aim.h"
#include "battle/play/SharedSkills.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/StateIcons.h"
#include "battle/view/UnitView.h"
#include "engine/files/files.h"
#include "game/core/text/fill.h"
#include "tests/battle/SkillTest.h"
#include "tests/battle/sweep/Kinds.h"
#include "tests/battle/sweep/RandomSkills.h"
#include "tests/battle/sweep/Story.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <set>

using namespace Zyn;

namespace {

std::string nameOf(const ZynBattleData* unit)
{
    if (!unit) return "nobody";
    const BattleGadgetData* gadget = unit->getGadgetData();
    return gadget ? fill("gadget %d", {gadget->gadgetId}) : unit->card().name;
}

/// What one sees of a node, but for what moves by itself: bars, signs, icons that take turns, and effects.
std::string lookOf(const engine::Node& node)
{
    using namespace UnitTag;
    std::string look = fill("%d %.2f", {node.tag(), node.scaleX()});
    if (const auto* sprite = engine::as<const engine::Sprite>(&node); sprite && sprite->texture())
        look += " " + sprite->texture()->name();
    for (const engine::Node* part : node.children())
        if (part->isVisible() && !isOneOf(part->tag(), {+engine::kNoTag, +kSkillReady, +kSkillReadySight,
                                                        +kHpBar, +kStateIcon, +kAreaStateIcon}))
            look += " (" + lookOf(*part) + ")";
    return look;
}

std::string traceOf(const Skills& skills)
{
    std::string text;
    for (const auto& skill : skills)
        if (skill->active)
            text +=
                fill(" %d/%d [%d %d %d%s]", {skill->data().sourceId, skill->data().sourceIndex, skill->remain,
                                             skill->useCounter, skill->ownActions, traceOf(skill->linked)});
    return text;
}

std::string traceOf(const StateData& state)
{
    std::string text;
    for (const StateData::Source& source : state.sources) {
        const bool skillRuns = source.giver && source.giver->skills.mGetActiveSkill(source.skill);
        text += fill(" %d [%d %.2f by %s%s]", {numberOf(state.id()), source.turns, source.power,
                                               nameOf(source.giver), skillRuns ? ", whose skill runs" : ""});
    }
    return text;
}

/// What the rules can tell of a unit, and what one sees of it.
std::string traceOf(ZynBattleData& unit)
{
    const int actions = unit.mAutoOperateDone                  ? 0
                        : unit.getSide() == kBattleSideId::Own ? unit.skills.mContinuityCount
                                                               : unit.skills.actionCount();
    std::string text = fill("%s hp %d %d of %d side %d element %d radius %.2f density %.2f clones %d",
                            {nameOf(&unit), unit.mCurrentHp, unit.mTotalDamage, unit.mMaxHp,
                             numberOf(unit.getSide()), numberOf(getElement(unit)), unit.motion.mGetRadius(),
                             unit.motion.mGetDensity(), unit.mUnitCloneNumber});
    text += fill(" actions %d groups ", {actions});
    for (size_t group = 0; group < CharacterGroups().size(); ++group)
        text += unit.states.mGetAttribute()[group] ? "1" : "0";
    if (unit.battle().aim.mayLaunch(unit)) text += " may fly";
    if (unit.isGadget()) text += " of " + nameOf(unit.mGadgetOwner) + " on " + nameOf(unit.mGadgetParent);
    for (ZynBattleData& other : unit.battle().field.living())
        if (!unit.isGadget() && !other.isGadget() && other.getSide() != unit.getSide()) {
            CalcDamageOption option;
            text +=
                fill(" hits %s for %d", {nameOf(&other), unit.damage.calcDamage(nullptr, &other, option)});
        }
    text += "\n  skills" + traceOf(unit.skills.all()) + "\n  states";
    for (const StateData& state : unit.states.all())
        text += traceOf(state);
    for (const std::string& icon : stateIconKeys(unit))
        text += " " + icon;
    return text + "\n  looks " + lookOf(unit.view.coin()) + " " + lookOf(unit.node()) + "\n";
}

/// A restart may change the order of the units.
std::string traceOf(const Battle& battle)
{
    std::multiset<std::string> units;
    for (ZynBattleData& unit : battle.field.living())
        units.insert(traceOf(unit));
    std::string text = "leaders" + traceOf(battle.shared.leaderSkills) + "\n";
    for (const std::string& unit : units)
        text += unit;
    return text;
}

/// Every picture is there, so that one sees which.
struct AnyPicture : engine::FileSource {
    std::optional<engine::Bytes> read(const std::string& name) override
    {
        if (!name.ends_with(".png")) return std::nullopt;
        return engine::Image(1, 1, {255, 255, 255, 255}).png();
    }
};

class EndSweep : public SkillTest {
protected:
    /// How a state ends that both have from the hero's skill, for one turn.
    struct Way {
        const char* name;
        std::function<void(ZynBattleData&, kBattleState)> end;
        std::set<std::string> actForGood; ///< these states may leave something
        bool isHeld = false;              ///< both have it from another, too, who gave it before
    };

    EndSweep() { engine::Files::setSource(std::make_shared<AnyPicture>()); }
    ~EndSweep() override
    {
        engine::Files::setSource(nullptr);
        engine::Textures::removeAll();
    }

    /// One of each side. Another one can always go, or the turn would pass.
    void forBoth(const std::function<void(ZynBattleData&)>& act)
    {
        act(unit("hero"));
        act(unit("ogre"));
    }
    void begin()
    {
        start();
        skill_ = &learnt("hero", "{}");
        skill_->mMovementEnd(true);
    }
    bool leavesTrace(kBattleState state, float power, const Way& way);

    CharacterSkillInfo* skill_ = nullptr;
};

bool EndSweep::leavesTrace(kBattleState state, float power, const Way& way)
{
    constexpr int kUntilPicturesAreUpToDate = 2;
    const auto give = [&](const StateData::Source& source) {
        forBoth([&](ZynBattleData& one) { one.states.mSetState(StateData(state, source)); });
    };
    if (way.isHeld) give({.turns = 9, .giver = &unit("imp"), .power = power});
    frames(kUntilPicturesAreUpToDate);
    const std::string before = traceOf(battle());

    skill_->mSetMovement();
    give({.turns = 1,
          .giver = &unit("hero"),
          .power = power,
          .cancelMask = CancelOn::kSkillEnds,
          .skill = skill_});
    forBoth([&](ZynBattleData& one) { way.end(one, state); });
    skill_->mMovementEnd(true);
    frames(kUntilPicturesAreUpToDate);
    const std::string after = traceOf(battle());
    forBoth([&](ZynBattleData& one) { one.states.mRemoveStateImmediately(state); });
    return after != before;
}

TEST_F(EndSweep, AStateThatEndsLeavesNoTrace)
{
    const auto endWithSkill = [&](ZynBattleData&, kBattleState) { unit("hero").skills.end(*skill_); };
    const Way kWays[] = {
        {"by time",
         [](ZynBattleData& one, kBattleState state) {
             one.states.mDecState(gGetBattleStateData(state).countType);
         },
         {"OneMoreAction", "ChangesElement", "Doomed", "FallsWhenAlone"}},
        {"at once",
         [](ZynBattleData& one, kBattleState state) { one.states.mRemoveStateImmediately(state); },
         {"OneMoreAction", "ChangesElement"}},
        {"with its skill", endWithSkill, {"OneMoreAction", "ChangesElement"}},
        {"with its skill, but not the other's",
         endWithSkill,
         {"StrikingClones", "ReviveOnce", "RevivesPossessed", "AttackFixed", "DefenceFixed",
          "AttackFixedFirmly", "AttackFixed2"},
         true},
    };
    for (const Way& way : kWays) {
        for (float power : {0.0f, 1.0f}) {
            begin();
            std::string traces;
            for (const NamedKind& kind : kindsOf("BattleState")) {
                if (kind.name == "None" || way.actForGood.contains(kind.name)) continue;
                if (!leavesTrace(kBattleState{kind.number}, power, way)) continue;
                traces += " " + kind.name;
                begin();
            }
            EXPECT_EQ(traces, "") << way.name << ", with a power of " << power;
        }
    }
}

class LeftBattle : public Story {
protected:
    /// Of all that isn't saved these battles meet what is chained to a linked skill, an extra action that
    /// waits, and a unit that is turned into something else.
    bool isSavedWhole() const
    {
        const auto hasDeepLinks = [](const auto& skill) {
            return std::ranges::any_of(skill->linked,
                                       [](const auto& linked) { return !linked->linked.empty(); });
        };
        return battle().order.isFreeChoice() &&
               !battle().field.withoutWalls().find([&](const ZynBattleData& one) {
                   return one.mExclusion || std::ranges::any_of(one.skills.all(), hasDeepLinks);
               });
    }
};

TEST_F(LeftBattle, StandsInEachTurnAsIfItHadNotBeenLeft)
{
    constexpr int kBattles = 100, kTurnsToCompare = kBattles * 4;
    switchesCommandsOn = true;
    int compared = 0;
    for (uint32_t seed = 1; seed <= kBattles; ++seed) {
        RandomSkills random(seed);
        const std::string ability = random.skill(), command = random.skill(true), leaders = random.skill();
        begin({.everybodys = ability, .command = command, .leaders = leaders});
        playOn(8, [&](int) {
            constexpr int kUntilEffectsHavePassed = 60;
            if (!isSavedWhole()) return;
            ++compared;
            frames(kUntilEffectsHavePassed);
            const std::string before = traceOf(battle());
            restart();
            untilPlayersTurn();
            frames(kUntilEffectsHavePassed);
            EXPECT_EQ(traceOf(battle()), before) << "seed " << seed << "\n"
                                                 << ability << "\n"
                                                 << command << "\n"
                                                 << leaders;
        });
    }
    EXPECT_GT(compared, kTurnsToCompare);
}

} // namespace
