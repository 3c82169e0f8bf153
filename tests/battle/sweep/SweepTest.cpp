// Does each kind work? Every line of the enums takes part in a story, and what happens must differ from
// that of the same story with a number that means nothing. This finds the rule that nobody calls; the tables
// of cases beside it say whether a rule is right.
//
// A new kind that needs more than the first way of its family joins the list of another way, or gets one of
// its own. `SWEEP=0 test_battle --gtest_filter='Sweep.*'` looks for a way for a third of the untold ones (so
// do 1 and 2) among the ways without a list.

#include "battle/field/Field.h"
#include "battle/store/MasterTables.h"
#include "game/core/text/fill.h"
#include "tests/battle/sweep/Kinds.h"
#include "tests/battle/sweep/Story.h"

#include <gmock/gmock.h>

#include <set>
#include <sstream>

using namespace Zyn;

namespace {

// Splits at white space, so the name lists below are plain text with blanks between the names.
// Where a list runs over several literals, each piece but the last must end in a blank: without it
// the last name of one line and the first of the next fuse into one word that matches no kind.
// Repeated names collapse, and an empty text gives an empty set.
std::set<std::string> wordsOf(const std::string& text)
{
    std::istringstream words(text);
    // The empty braces stand for the end-of-stream iterator, so the range runs until no word is
    // left.
    return {std::istream_iterator<std::string>(words), {}};
}

// The fixture of the five tests below. A test fills a list of ways, each a recipe that builds the
// skills of a story from a number, and hands it to expectEachActs. That tells each story once with
// the number that means nothing and again with a real kind, and compares the two. Whatever else
// stands in a recipe is in both stories, so only the kind can make the difference. kind_ and icons
// are shared with the telling and must be set before it.
class Sweep : public Story {
protected:
    /// A way in which a kind can take part.
    struct Way {
        // Whole names with blanks between them, compared exactly: "FieldHpAtLeast" does not catch
        // "FieldHpAtLeastAgain". The list of the first way is not read in an ordinary run, as that
        // way takes whatever no other list names. An empty list also marks a way that the SWEEP
        // search may try.
        std::string kinds; ///< those that show themselves in this way; all others in the first one
        // Called once with the meaningless number and again for each kind told in this way, so it
        // has to put the number in the same spot each time and keep the rest of the story the
        // same.
        std::function<Skills(int kind)> skills;
        bool icons = false; ///< it is enough that an icon shows them
    };

    /// `unused` is a number without a meaning. `untold` are the kinds for which no way is known.
    void expectEachActs(const std::string& family, int unused, const std::vector<Way>& ways,
                        const std::string& untold)
    {
        // The stories without a meaning, one for each way and in the same order, so that plain[i]
        // belongs to ways[i].
        std::vector<std::string> plain;
        for (const Way& way : ways) {
            // Set before the story is told, because a filter such as leavesOut in BattleStates
            // reads kind_ while lines are written. The meaningless number gets the same treatment
            // as a real one, or its own traces would count as a difference.
            kind_ = unused;
            icons = way.icons;
            plain.push_back(tell(way.skills(unused)));
        }
        // Tells the story of one way with the kind's own number and compares it with the plain
        // story of that same way. Comparing across ways would tell nothing, since their other
        // skills differ. It sets kind_ and icons again because the story told before may have left
        // other values there.
        const auto acts = [&](const NamedKind& kind, size_t way) {
            kind_ = kind.number;
            icons = ways[way].icons;
            return differs(ways[way].skills(kind.number), plain[way]);
        };

        // Without the variable every kind is checked; with it the same loop looks for ways and
        // prints them instead.
        const char* part = std::getenv("SWEEP");
        const bool searches = part != nullptr;
        int skipped = 0;
        std::map<size_t, std::string> found;
        // The kinds whose story went as the plain one did. Being a set, it lists them by name in
        // the failure message, whatever their order in the enum.
        std::set<std::string> silent;
        for (const NamedKind& kind : kindsOf(family)) {
            if (kind.name == "None") continue;
            size_t way = 0;
            if (searches) {
                // The count goes up only for untold kinds, because the left side of the || ends
                // the test for all others. With SWEEP=1 the untold ones at places 1, 4, 7 and so
                // on are tried. The values 0, 1 and 2 together cover them all, so three runs can
                // go side by side; 3 or more picks none.
                if (!wordsOf(untold).contains(kind.name) || skipped++ % 3 != std::atoi(part)) continue;
                // Passes over ways that have a list and stops at the first of the rest in which
                // the kind acts. If there is none, way ends up as ways.size(), so the last number
                // printed gathers the kinds for which nothing was found.
                while (way < ways.size() && (!ways[way].kinds.empty() || !acts(kind, way)))
                    ++way;
                found[way] += " " + kind.name;
                continue;
            }
            // Starts at 1 because the first way is the fallback. A name that stands in two lists
            // is told in the later one, since the loop does not stop at a match.
            for (size_t i = 1; i < ways.size(); ++i)
                if (wordsOf(ways[i].kinds).contains(kind.name)) way = i;
            // Untold kinds are passed over before any story is told, even if a way lists them as
            // well. So a kind that gets a way must also leave the untold list, or it goes on
            // unchecked.
            if (wordsOf(untold).contains(kind.name) || acts(kind, way)) continue;
            silent.insert(kind.name);
        }
        // Filled only in a search; an ordinary run prints nothing here. The number is the index of
        // the way in the test's list, counted from 0.
        for (const auto& [way, kinds] : found)
            std::cout << family << " " << way << ":" << kinds << "\n";
        // In a search silent stays empty, so that run passes and its result is what was printed.
        EXPECT_THAT(silent, testing::IsEmpty()) << "nothing comes of these";
    }

    /// To everybody, by itself or by another.
    void giveAll(int state, float power, bool byOther, const std::string& skillJson = {}, int turns = 3)
    {
        // The skill is written to its file first, because the next line loads it from there by the
        // same number, given_.
        file(fileOf(given_), skillJson);
        // Without a skill text the state gets no skill data at all, which is what most of the ways
        // want.
        const BattleSkillData* played = skillJson.empty() ? nullptr : gAddBattleSkillData(given_);
        for (ZynBattleData& one : battle().field.ordinary()) {
            // Picks a giver that is not the unit itself: hero gets the state from ogre and the
            // rest of its side from hero, while on the other side ogre gets it from friend and the
            // rest from ogre. So most units have a giver on their own side. It is looked up even
            // when byOther is false, and then not used.
            ZynBattleData* other = one.mSide == kBattleSideId::Own
                                       ? &unit(one.card().name == "hero" ? "ogre" : "hero")
                                       : &unit(one.card().name == "ogre" ? "friend" : "ogre");
            one.states.mSetState(
                kBattleState{state},
                {.turns = turns, .giver = byOther ? other : &one, .power = power, .skillData = played});
        }
    }
    // Gives a state that some kinds ask for, so that a condition about a state has something to
    // find.
    void markAll() { giveAll(numberOf(kBattleState::BattleEndMark), 1, false); }

    // The number that the current story is about, real or meaningless. A filter that captures this
    // sees the value of the moment, so one filter serves all stories of a test.
    int kind_ = 0;
};

// --- Skills as their files have them

constexpr const char* kEverybody = R"({"area_type": 0, "target_side": 6})";
constexpr const char* kItself = R"({"area_type": 6, "target_side": 2})";

/// With its own keys after a comma.
std::string skillOf(int actionType, const std::string& more)
{
    // The further keys go straight behind the 100, so they must bring their own leading comma:
    // skillOf(68, R"(, "cost": 10)") gives {"action_type": 68, "action_rate": 100, "cost": 10}.
    // The result is a whole object that can itself be put into a chain_skills list.
    return fill(R"({"action_type": %d, "action_rate": 100%s})", {actionType, more});
}

/// Costs everybody 70 hit points, up to nine times.
std::string blast(int actionType, int param, int sub, const std::string& more = {})
{
    // The amount does not hang on attack, defence or the kind, so a difference between two stories
    // means that the skill went off at another time, more or less often, or not at all. Extra keys
    // come last, after the area.
    return skillOf(actionType,
                   fill(R"(, "action_type_param": %d, "action_type_param_sub": %d, "effect_type": 1,
        "damage_calc": 16, "damage_rate": 70, "time_type": 3, "use_count": 9, "attack_area": %s%s)",
                        {param, sub, kEverybody, more}));
}

/// Changes a hit.
std::string change(int actionType, int param, int sub, kEffectType effect)
{
    // Has no area and no amount of its own, unlike blast: it shows only through the hits of
    // others, whose damage it alters. The rate is the same 0.5 for every effect passed in.
    return skillOf(actionType,
                   fill(R"(, "action_type_param": %d, "action_type_param_sub": %d, "effect_type": %d,
        "damage_rate": 0.5)",
                        {param, sub, numberOf(effect)}));
}

// Here the kind is the action type, which says when a skill goes off. The helpers below differ in
// who carries the skill: everybody, the leaders, a command, a link below a command, a state or a
// gadget. Their last arguments fill action_type_param and its sub, which many kinds compare with
// something in the battle, so the right numbers are what makes such a kind go off.
TEST_F(Sweep, ActionTypes)
{
    // Copied into the ways that need it. A way without it begins with nobody marked.
    const auto start = [this] { markAll(); };
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int param, int sub, const char* more = "") {
        // The inner function copies what it needs (=) because the stories are told later, in
        // expectEachActs, when the arguments of this call are gone. For a const char* only the
        // pointer is copied, so callers must pass literals and not the text of a temporary string.
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = blast(kind, param, sub, more), .atStart = start};
                        }});
    };
    // For kinds that go off at a hit. They are told with an effect that alters the hit, as a blast
    // of their own would not show that the hit was changed.
    const auto changing = [&](const char* kinds, int param, kEffectType effect) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = change(kind, param, 0, effect), .atStart = start};
                        }});
    };
    const auto leader = [&](const char* kinds, int param, int sub) {
        ways.push_back({kinds, [=](int kind) { return Skills{.leaders = blast(kind, param, sub)}; }});
    };
    constexpr const char* kCommand = R"(, "movement_type": 0, "cost": 10)";
    const auto command = [&](const char* kinds, int param) {
        ways.push_back({kinds, [=](int kind) { return Skills{.command = blast(kind, param, 0, kCommand)}; }});
    };
    // The kind hangs below a command of type 31 or another parent. The command and its blow are in
    // the plain story too, so the kind has to add or change something beyond them. The link itself
    // carries no movement type or cost; those belong to the command above it.
    const auto link = [&](const char* kinds, int param, int sub, int parent = 31) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.command = blast(parent, 0, 0,
                                                           kCommand + fill(R"(, "chain_skills": [%s])",
                                                                           {blast(kind, param, sub)})),
                                          .atStart = start};
                        }});
    };
    // The kind is the action type of the skill that a state plays. Everybody has the state in the
    // plain story as well, with a skill of type 9999, so having the state does not count as
    // acting.
    const auto ofState = [&](const char* kinds, kBattleState state) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.atStart = [=, this] {
                                giveAll(numberOf(state), 1, false, blast(kind, 0, 0));
                            }};
                        }});
    };
    // Everybody sets up three gadgets, and the kind belongs to a skill of the gadget, not of the
    // unit. The extra keys land inside the gadget object right behind its attack and so need a
    // leading comma.
    const auto ofGadget = [&](const char* kinds, int param, const char* more) {
        ways.push_back(
            {kinds, [=](int kind) {
                 return Skills{
                     .everybodys = skillOf(
                         68,
                         fill(
                             R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
                "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
                "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9, "attack": 5%s, "skills": [%s]}}])",
                             {kItself, more, blast(kind, param, 0)}))};
             }});
    };
    // Must be the first way pushed, since its place in the list makes it the one for all kinds
    // that are not named below.
    ability("", 0, 0);
    ability("HitInPlaceOfBlow TurnStartWithCharacter TurnStartOfTurn FriendCombo AnyMoveStartWithFriends "
            "OpponentActionEndComboBelow ActionEndWithinTurns OwnStatusWithinTurns "
            "ContactFriendNotOfCategory ContactEnemyNotOfCategory MoveStartFromPlace "
            "RoundStartElementsAtLeast RoundStartUpToWave AfterActionKillsReached TurnStartElementsAtMost "
            "AdditionBetweenCombos CounterFieldRepeated AdditionAtComboSteps",
            1, 1);
    ability("RepopElementsAtMost AdditionUpToCombo RoundStartChipsAtMost", 3, 3);
    ability("ChaseSmash TurnEndHpAtMost", 50, 50);
    // These get 537 as their parameter, the same number that the skill called marks further down
    // hands out as a state.
    ability(
        "CounterHpBelow RoundStartHpAtMost CounterFieldOnState BeforeActionEndHpAtMost MarkedActorActionEnd "
        "AnyActionEndInOwnState TurnEndInState OwnStatusInState AnyStatusInState BeforeActionEndMarkedDying "
        "RepopInAreaInState BeforeActionEndInState SideActionEndInOwnState MoveStartHpAtMost",
        537, 0);
    ability("WhileOneMore DeathAsGhost DeathAsUndead Sacrifice MoveStartOnStandbyUnnamed", 0, 0,
            R"(, "movement_type": 2)");
    ability("AdditionAtCombo", 1, 1, R"(, "movement_type": 2)");
    ability("WhileInState FieldHpAtMost", 537, 0, R"(, "movement_type": 2)");
    ability("FieldOutnumbered FieldHpAtLeast FieldGaugeAtLeast FieldGaugeAtMost FieldBossPresent "
            "FieldGaugeAtMostLive FieldGaugeAtLeastLive FieldNotMoreUnits FieldGaugeAtMostLasting "
            "FieldHpAtLeastAgain FieldHpAtLeastAgainChained FieldFriendsAtLeast",
            0, 0, R"(, "movement_type": 1)");
    ability("FieldFriendsAtMost FieldElementsExactly FieldFriendsExactly", 1, 1, R"(, "movement_type": 1)");
    ability("FieldFriendInNeed FieldHpAtMostAgain", 50, 50, R"(, "movement_type": 1)");
    // From here the kinds are told by a stronger or weaker hit. AttackBoost serves those that look
    // at the attacker's hit and DamageCut those that look at the one who is hit; the parameter
    // changes from group to group.
    changing("HitInRevenge HitWithActionType FirstHit HitColour HitOfElement CommandHitOnCategory "
             "HitUpToCombo CommandHit PlainHit FirstHitFromBehind DefendInOwnMove HitOnCategory HitAtCombo "
             "HitBySize HitEnemyElementsExactly HitOwnElementsExactly",
             0, kEffectType::AttackBoost);
    changing("HitAfterKillsLastTurn HitAfterKillsThisWave HitAfterOwnKillsLastTurn", 1,
             kEffectType::AttackBoost);
    changing(
        "HitFromCombo HitFromCombo2 ChaseCharacterPlainHit HitEnemyElementsAtLeast HitOwnElementsAtLeast", 5,
        kEffectType::AttackBoost);
    changing("ContactCategory FinalDeathOfEnemyCategory ContactEnemyCategory ContactOnFriendCategory "
             "ContactOnEnemyCategory ContactFriendCategory",
             9, kEffectType::AttackBoost);
    changing("Always DefendFromCombo DefendStrongHit DefendSmash DefendGaugeAtLeast", 0,
             kEffectType::DamageCut);
    changing("DefendUpToCombo", 1, kEffectType::DamageCut);
    changing("DefendCategory", 11, kEffectType::DamageCut);
    changing("DefendAnyCategory DefendAllCategories", 512, kEffectType::DamageCut);
    leader("DeathOfOwnUnit DeathBeforeRevival", 0, 0);
    leader("TurnStartForCharacter TurnStartBetweenTurns", 1, 1);
    command("CommandAtOnce CommandChooseUnit TapCommand TapCommandChooseUnit Smash TapCommandChoosePlace "
            "TapCommandNoCombo TapCommandChooseUnitNoCombo TapCommandFree TapCommandChooseUnitFree "
            "TapCommandHpAtMost TapCommandWhenReadyFree TapCommandInLastWave ActionEndCommandUnused",
            0);
    link("AdditionCommandHit ChaseCommand BeforeDamagingCommand ChaseCommandRepeated BeforeCommand "
         "ChaseCommandAnyTarget ChaseCommandNoCombo ChaseCommandPerTurn TapLinkFromTap TapLinkFirstTaps "
         "AdditionToCommandRepeated TapLinkOtherwise TapLinkOnLongCount ChaseCommandCountingTargets "
         "ChaseCommandWithRing ChaseCommandRewind TapLinkFromTapRepeated TapLinkPerFriend "
         "ChaseCommandWithoutState",
         0, 0);
    link("TapLinkUpToTap TapLinkAtTap TapLinkUpToTapRepeated TapLinkAtTapRepeated TapLinkLeft "
         "TapLinkIfAffordable",
         1, 1);
    link("TapLinkInThird", 50, 50);
    link("ChaseChosenUnit ChaseChosenUnitWithRing", 1, 1, 32);
    ofState("StateBeforeMove", kBattleState::BeforeMoveSkill);
    ofState("StateAtTurnStart", kBattleState::TurnStartSkill);
    ofState("StateAtEnemyMoveTap", kBattleState::EnemyMoveTapSkill);
    ofState("ThrowAtSmash Throw", kBattleState::ActionEndSkill);
    ofGadget("GadgetAtEnemyMoveStop EnemyTouchesGadgetOnce FriendTouchesGadget EnemyTouchesGadget", 0, "");
    ofGadget("GadgetContactOwnerActs TouchedByEnemyActor TouchedByEnemyOfOthers GadgetContactOwnerAlive "
             "GadgetAtOwnerMoveStart GadgetAtEnemyMoveStart TouchedByEnemy TouchedByEnemyNoCombo "
             "TouchedByEnemyFromAbove",
             0, R"(, "body_type": 2, "battle_flag": true)");
    ability("AdditionEveryCombo FinalDeathOfCharacter", 4, 5);
    ability("LongTouchForGauge LongTouchForHp", 0, 20);
    ability("RoundStartMaxHpAtMost", 5000, 0);
    // What they wait for comes from a skill of all.
    const auto beside = [&](const char* kinds, int param, int sub, const std::string& other) {
        ways.push_back({kinds, [=](int kind) {
                            // The outer skill has type 9999, the number without a meaning, so it
                            // only holds the two chained ones. The first of them brings about what
                            // the kind waits for, the second is the kind. The first is in the
                            // plain story too and so cancels out.
                            return Skills{.everybodys = skillOf(9999, fill(R"(, "chain_skills": [%s, %s])",
                                                                           {other, blast(kind, param, sub)})),
                                          .atStart = start};
                        }});
    };
    // Gives 200 to everybody, more than the 70 that one blast costs.
    const std::string heal =
        skillOf(68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                         {kEverybody}));
    const std::string evades =
        skillOf(18, fill(R"(, "effect_type": 5, "rally_through": 2, "attack_area": %s)", {kEverybody}));
    // Gadgets with a single hit point, where ofGadget gives its own 9, so that breaking them takes
    // little.
    const std::string things = skillOf(
        68,
        fill(
            R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 1}}])",
            {kItself}));
    // Puts state 537 on everybody during the battle, not before it. The way that uses it passes
    // the same 537 as the kind's parameter, and the two must stay equal.
    const std::string marks = skillOf(
        1,
        fill(
            R"(, "attack_area": %s, "add_state_list": [{"add_state_id": 537, "add_state_turn": 3, "add_state_immediately_apply": true}])",
            {kEverybody}));
    beside("HealedToAtLeast RoundStartOneOf Healed", 0, 0, heal);
    beside("HealedAcross", 60, 0, heal);
    beside("TurnStartOnlyElements RoundStartOnlyElements", 5, 0, evades);
    beside("GadgetContactBreak", 0, 0, things);
    beside("DeathOfMarkedEnemy FinalDeathOfMarkedEnemy InterruptMarkedAttacker WallContactInState", 537, 0,
           marks);
    // Each wants a situation of its own.
    const auto way = [&](const char* kinds, std::function<Skills(int)> skills) {
        ways.push_back({kinds, std::move(skills)});
    };
    // Gives the key with its leading comma, so it can be added to other keys or nested: a blast
    // with chained(blast(...)) has one link below it, and that link can have its own.
    const auto chained = [](const std::string& skill) { return fill(R"(, "chain_skills": [%s])", {skill}); };
    // Wounds units of both camps before the story begins, with an enemy named as the cause each
    // time, so that the blows to come can bring the deaths these kinds wait for. It takes the
    // place of start, so nobody is marked in these stories.
    const auto frail = [this] {
        for (const char* name : {"ogre", "imp"})
            hurt(name, 2990, "hero");
        hurt("third", 2990, "ogre");
    };
    const auto dying = [&](const char* kinds, int param, const char* more = "") {
        way(kinds,
            [=](int kind) { return Skills{.everybodys = blast(kind, param, 0, more), .atStart = frail}; });
    };
    dying("DeathOnOwnSide DeathOfFriendRevive DeathOfFriendReviveOnce", 0);
    dying("DeathOfCategory DeathOfFriendCategory", 9);
    dying("DeathOfVictim", 0, R"(, "movement_type": 0)");
    ability("WaveWonWithinTurns", 99, 0);
    ability("RoundStartElementsExactly", 3, 1);
    ability("GaugeFallsTo", 9999, 537);
    link("TapLinkInState", 3, 0);
    // The link has a price of its own, 5, besides the 10 of the command above it.
    way("TapLinkForCost", [=](int kind) {
        return Skills{.command = blast(31, 0, 0, kCommand + chained(blast(kind, 3, 0, R"(, "cost": 5)")))};
    });
    // Three levels: the command, the kind below it, and a plain blast below the kind. The lowest
    // one gives the kind something to pass on or repeat, which a kind that only steers its own
    // links needs in order to show.
    way("TapLinkPerTarget ChaseCommandOneOf", [=](int kind) {
        return Skills{.command =
                          blast(31, 0, 0, kCommand + chained(blast(kind, 3, 0, chained(blast(1, 0, 0)))))};
    });
    // The kind is an ability of all beside an ordinary command, and it may show itself by what
    // becomes of that command.
    way("BanCommands InterruptCommand", [=](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0), .command = blast(31, 0, 0, kCommand)};
    });
    // The kind hangs below an ability of a given type, not below a command. The parent's extra
    // keys come before the chain list, so they too start with a comma.
    const auto below = [&](const char* kinds, int parent, const char* parentsKeys = "") {
        way(kinds, [=](int kind) {
            return Skills{.everybodys = blast(parent, 0, 0, parentsKeys + chained(blast(kind, 0, 1)))};
        });
    };
    below("AfterTeleportWhenHit", 129);
    below("AdditionSmash AdditionSmashPerFriend SmashShape", 49);
    below("SmashChain", 49, R"(, "smash_effects": [{"smashadditionchainskill": true}])");
    way("WhileOneMoreWithoutState WhileMoreActionsWithoutState", [=, this](int kind) {
        return Skills{
            .everybodys = blast(33, 0, 0, chained(blast(kind, 0, 0, R"(, "movement_type": 2)"))),
            .atStart = [=, this] { giveAll(numberOf(kBattleState::OneMoreAfterBackAttack), 1, false); }};
    });
    // The link heals its owner by 200, so the healing comes from within the story and the kind is
    // the skill above it.
    way("FriendHealed", [=](int kind) {
        const std::string healsItself = skillOf(
            68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                     {kItself}));
        return Skills{.everybodys = blast(kind, 0, 0, chained(healsItself))};
    });
    way("EnemyMoveStartCancel",
        [=](int kind) { return Skills{.leaders = blast(9999, 0, 0, chained(blast(kind, 0, 0)))}; });
    // Built with skillOf because blast fixes the effect type at 1 and this kind needs another. The
    // next way does the same for the same reason.
    way("EvadeWithinTurns", [=](int kind) {
        return Skills{.leaders = skillOf(kind, fill(R"(, "action_type_param": 99, "effect_type": 103,
            "damage_rate": 100, "attack_area": %s)",
                                                    {kEverybody}))};
    });
    way("CoverInState AfterCover", [=](int kind) {
        return Skills{.everybodys = skillOf(kind, fill(R"(, "action_type_param": 537, "effect_type": 7,
            "attack_area": %s)",
                                                       {kEverybody})),
                      .atStart = start};
    });
    // 77 is the gadget_id that ofGadget writes into its gadgets, so the kind's parameter names the
    // very gadget that carries it. Change both together.
    ofGadget("GadgetWallContact", 77, R"(, "body_type": 2, "battle_flag": true)");
    way("AdditionPerClone", [=, this](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0),
                      .atStart = [this] { giveAll(numberOf(kBattleState::Clones), 3, false); }};
    });
    // 9999 goes through all the ways above as the action type of the plain stories. It must stay a
    // number that no kind has, or the kinds would be compared with a working one.
    expectEachActs(
        "ActionType", 9999, ways,
        "CommandAfterWait InterruptAfterBackAttack SacrificeForVampire SetUpGiveSkills "
        "BeforeLastActionEnd BeforeLastActionEndNoCombo OpponentActionEndByCombo "
        "GadgetContactBreakInArea AdditionOnReadyEnemy GadgetKilledNoCombo LaterStop TimeStopBegins "
        "TurnEndWithoutOwner StateTapAfterSmashChange LifePoint ActionEndAfterEvasion "
        "RoundStartAlsoResumed WaitTapEnd SmashChangeTapUpToTap LongTouchTarget BanEnemyCommands "
        "LifePointWhenLow RepopCancelsEnemies OthersLifePoint InReserveEnemyRepop TapLinkPerGadget "
        "RoundStartOnlyWithCharm InReserveFriendRepop CommandOnStandby HitOfUnit HitInOwnAction "
        "ContactWithOwner TurnStartWithCategory GadgetDeath ChaseCommandInLastWave RoundStartWithCharm "
        "AfterTeleport StateSkillRepeated StateTapUpToTap FieldDuel RoundStartAsComeback "
        "AdditionSmashPrompt GadgetContactBreakInState InterruptEnemyCommand LifePointRejected "
        "RoundStartLeaderWithCharm OpponentActionEndUntouchable CheaperCommandAsLeader "
        "GadgetKilledInState GadgetContactForParent DefendUpToDamage DeathOfCharacter SetUpJoinGroup "
        "PlaceMasterGadget BeforeLastActionEndRepeated DeathFading CounterFieldFollowUp GadgetKilled "
        "WithFurtherSmash AfterPlaceSwap ChaseCommandAboveTargets AdditionSmashPrompt2 SetUpRewriteSkill "
        "FieldFavouriteSupporter SmashChangeTapAtTap LastDeathRewind AreaBroken LongTouchTargetStoring "
        "EnemyMoveTapRewind EnemyFallsOnGadget TapLinkRight AdditionAtTarget AdditionSmashPerGadget "
        "RoundStartSpareCost OwnGadgetBroken ActionEndPerEvasion");
}

/// Strikes all enemies at a tap.
const std::string kStrikes = skillOf(31, R"(, "movement_type": 0, "cost": 20, "effect_type": 1,
    "attack_area": {"area_type": 0, "target_side": 4})");

// Here the kind is a state that everybody gets at the start, and in most ways the units also
// strike with a command. A state mostly shows by changing something else, so many ways add what it
// works on: a cut to pierce, a counter to prevent, a healing to forbid.
TEST_F(Sweep, BattleStates)
{
    // That it is there says nothing yet.
    leavesOut = [this](const std::string& line) {
        // Drops the lines that tell of the state itself coming or going; otherwise every state
        // would differ from the plain story by its number alone. The blank before the number keeps
        // kind 20 from matching a line that ends in 120. Lines about other states stay, so a state
        // that brings or removes another one still counts as acting.
        return (line.starts_with("gain") || line.starts_with("lose")) && line.ends_with(fill(" %d", {kind_}));
    };
    std::vector<Way> ways;
    // The text of the skill is copied into the way although it comes by reference, so a temporary
    // string is fine here.
    const auto given = [&](const char* kinds, float power, bool byOther, const std::string& itsSkill = {}) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.command = kStrikes,
                                          .atStart = [=, this] { giveAll(kind, power, byOther, itsSkill); }};
                        }});
    };
    // Beside an ability of all, and another state that all have.
    const auto beside = [&](const char* kinds, float power, const std::string& ability,
                            kBattleState other = {}, float othersPower = 0,
                            const std::string& othersSkill = {}) {
        // The other state is given first and by each unit to itself, the kind after it and by
        // another unit. The zero value of kBattleState means that there is no other state. The
        // plain story has the ability and the other state too, so only their meeting with the kind
        // can make a difference.
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = ability, .command = kStrikes, .atStart = [=, this] {
                                              if (other != kBattleState{})
                                                  giveAll(numberOf(other), othersPower, false, othersSkill);
                                              giveAll(kind, power, true);
                                          }};
                        }});
    };
    given("", 2.0f, false);
    given("RevivesByFriend", 2.0f, true);
    given("GaugeLimit", 0.5f, false);
    given("ExtraElements ExtraElements2", 30.0f, false);
    given("FacesAside FacesAside2", 500.0f, false);
    given("ReachUpPerMissingHp", -1.0f, false);
    const std::string wounds = blast(0, 0, 0);
    // States that play a skill: everybody gets one that costs all 70, and the story changes as
    // soon as the state plays it. Without this skill they would have no skill data.
    given("FriendContactSkill DeathSkill5 WallContactSkill ChasesPlainHits FriendContactSkill4 DeathSkill "
          "DeathSkill4 ActionEndSkill FriendContactSkillWhileAlive FriendContactPairSecond WallContactSkill2 "
          "AllyContactPair WallContactSkillAlways AllyContactPair2 OwnDrainSkill FriendContactSkill3 "
          "EnemyContactSkillOfGiver DeathSkill3 FriendContactPair FinalDeathSkill DrainSkill SmashSkill "
          "AllyContactPairSecond3 SmashSkillOnUnits FriendContactSkill2 Counters PossessionEnds DeathSkill2 "
          "BeforeActionEndSkill AllyContactPairSecond ForcesNextTurn AllyContactPairSecond2 AllyContactPair3",
          1, false, wounds);
    const std::string counters = blast(17, 0, 0);
    // Everybody has an ability of type 17 beside the strikes of the command, so there are answers
    // for these states to hold back.
    beside(
        "NotCountered2 NeverCountered NeverCounteredWide NeverCounteredWide3 NotCounteredWide2 "
        "ChaseNotCountered NeverCounteredWide4 NeverCounteredWide6 NeverCounteredWide7 TimeStopNotCountered "
        "CannotCounter ChaseNeverCountered NotCountered3 TimeStopNotCounteredWide NeverCounteredWide8 "
        "NotCountered NotCounteredWide NeverCounteredWide2 NeverCounteredWide5 NeverCountered2",
        1, counters);
    beside(
        "AttackUpPerKnife GaugeGainPerKnife", 1,
        skillOf(
            68,
            fill(
                R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1, "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}],
        "gadget": {"gadget_id": 77, "category": 6, "w": 16, "h": 16, "hit_point": 50, "attack": 5, "skills": [%s]}}])",
                {kItself, blast(1, 0, 0)})));
    // Everybody first gets ReviveOnce with a skill that belongs to it, so that a state against
    // revival or healing has something to stop. The "{}" is an ability without any keys.
    beside("DispelsRevivals NoRevival FallsWhenAlone NeverHealed2 NoHealing NeverHealed NoRevivalByOthers "
           "NoRevival2",
           1, "{}", kBattleState::ReviveOnce, 1,
           skillOf(37, fill(R"(, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5, "attack_area": %s)",
                            {kItself})));
    // The same state twice, first from oneself and then from another, as a single helping of it
    // would not do. The plain story has the first one only.
    beside("Clones", 1, "{}", kBattleState::Clones, 1);
    // A cut of 0.5 gives these states something to pass through; with no cut in the battle the
    // hits would come out the same.
    beside("IgnoresCuts3 PiercesAll IgnoresCuts CutsVoid IgnoresCuts2 PiercesAll2", 1, "{}",
           kBattleState::DamageCut, 0.5);
    beside("PlainHitsPierce DefenceReversed IgnoresDefence DefenceBroken DefenceReversed2 PlainHitsPierce2",
           1, "{}", kBattleState::DefenceUp, 30);
    beside("EndsTimeStop", 1, "{}", kBattleState::TimeStop, 1);
    beside("NoAttackBoosts", 2, "{}", kBattleState::AttackTimes, 2);
    // The ability puts state 16 on everybody for two turns, and the kind gets 16 as its power. The
    // two numbers belong together and must be changed together.
    beside(
        "BlocksState ShellBond DebuffProof PoisonDamageTaken SharedFate Bond HpShareDamageTaken Bond2", 16,
        blast(
            68, 0, 0,
            R"(, "add_state_list": [{"add_state_id": 16, "add_state_turn": 2, "add_state_param": 0.1, "add_state_immediately_apply": true}])"));
    beside("BoundNoKnockBack PhasedNoKnockBack NoKnockBack BoundNoKnockBack2 BoundNoKnockBack3", 1,
           blast(68, 0, 0, R"(, "knock_back_power": 60)"));
    given("GadgetAttackUp AttackUpPerSpentCharm SmashUnstoppable3 CannotBeEvaded AttackUpPerAttack "
          "AttackUpPerUsedChip CounterIcon RevivalIcon2 DamageCutPerEnemyCommand IconOnly3 DefenceTimes "
          "Doomed AttackUpPerLastKill TormentIcon DrainIcon IconOnly Paralysed2 ReachUpPerMarkedTarget "
          "IconOnly2 AttackUpPerAbilityLevel ParalysisIcon ReachUpPerRippleUser SmashUnstoppable "
          "StrikingClones AttackUpPerBottle DamageTakenByCount SmashUnstoppable2 CanRewind AttackUpIcon "
          "AttackUpPerCharmStep AttackTimesPerEnemyCommand AttackUpPerSpareCost DrawnFirst AttackUpPerMaxHp3 "
          "IconOnly4 Paralysed AttackUpPerCharm ReachUpPerCharm ValuesShown Paralysed3 EnemyMoveTapSkill "
          "ClonesOfTheFallen FreeCommandWhenAlone RevivalIcon AttackUpPerGiverCharm ReachUpPerUsedChip "
          "SmashRangeUpPerClone AttackUpPerGiverAttack CharmStep Clones2 CounterIcon2 AttackUpIcon2",
          1, false);
    // Must follow directly on the given above, since it marks whichever way was pushed last. Only
    // that way is told with icons, as expectEachActs sets the flag anew for each way; with it on
    // everywhere, states that do nothing but show an icon would pass unnoticed.
    ways.back().icons = true;
    // Like beside, but each unit gives the state to itself, there is no second state, and the way
    // chooses its own command in place of the strikes at all enemies.
    const auto among = [&](const char* kinds, float power, const std::string& ability,
                           const std::string& command = "{}") {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = ability, .command = command, .atStart = [=, this] {
                                              giveAll(kind, power, false);
                                          }};
                        }});
    };
    constexpr const char* kCommand = R"(, "movement_type": 0, "cost": 10)";
    // The command has a link below it, so the state can show by what happens to that link.
    among("NoTapLinks", 1, "{}",
          blast(31, 0, 0, kCommand + fill(R"(, "chain_skills": [%s])", {blast(209, 0, 0)})));
    among("CommandDespiteBan", 1, blast(163, 0, 0), blast(31, 0, 0, kCommand));
    among("NoBackAttackAnswer", 1, blast(307, 0, 0));
    among("BoundInPlace BoundInPlace2 BoundInPlace3 PhasedInPlace", 1, blast(353, 0, 0));
    // The amount comes from the Combo calculation and not from a fixed number, so a changed count
    // shows in the damage.
    among("ComboTimes ComboCountsDown", 2,
          skillOf(55, fill(R"(, "effect_type": 1, "damage_calc": %d, "damage_rate": 0.5, "attack_area": %s)",
                           {numberOf(kDamageCalc::Combo), kEverybody})));
    among(
        "PassesGadgets", 1,
        skillOf(68, fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 1, "body_type": 2, "battle_flag": true}}])",
                         {kItself})));
    // Everybody is forbidden healing first and then gets the kind, while an ability heals 200.
    // Healing that comes through after all is the difference.
    beside("HealingAllowed", 1,
           skillOf(68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                            {kEverybody})),
           kBattleState::NoHealing, 1);
    beside("EndsPhasing", 1, "{}", kBattleState::PhasedHeavy, 1);
    beside("RestoresGaugeGain", 1, "{}", kBattleState::GaugeGainDown, 1);
    // 200 is the state without a meaning. It is really given to everybody in the plain stories, so
    // the field has to bear a state it does not know.
    expectEachActs(
        "BattleState", 200, ways,
        "NoWallAnswer JoinsGroup FadesMusicOut QuickHitEffects PhasedOut AttackUpPerLastMarkedTarget "
        "Translucent KeepsSmash2 TapSkillsOpen TurnStartSkill StopsChains NearestSkipsFellows Appearing "
        "NoSacrifice ShellHits ComboSmashLimit ReachUpPerHarrowgate NoTrail RevivalSpent HasAnswered "
        "TapSkillsAfter HitsAllGadgets OneMoreAfterSmash GaugeForLostClone PetrifiedMark "
        "AlwaysBreaksGadgets Aura ReachDownPerPullStep HiddenAsItem ChargeLostWithCharm GadgetsAtTargets "
        "SilentAtWalls IndestructibleIcon Paralysed4 Aura3 Aura5 BeforeMoveSkill BreaksNoGadgets "
        "RestoresBackground ActsInTimeStop DollCoin PassesObstacles RestoresCoin Thaws "
        "SmashHitsFromBehindInLastWave HidesAreaAtActionEnd ExtraOneMore ShowsAura GaugeSmashLimit "
        "KillCountShown PickedForHealing ResetsCombo AttackUpPerHarrowgate ItemCoin HealsForGauge "
        "OtherCoin RevivalByOthersAllowed AttackUpPerClone HidesArea OtherCoin2 AttackUpPerPullStep "
        "OtherFace2 Translucent2 DarkSmashRing BattleEndMark PetrifiedMark2 ValuesShown2 "
        "AttackUpPerClone2 PetrifiedMark3 NoWallAnswer2 Dispels FadesMusicIn RefreshesWeakPoints "
        "AttackUpPerMarkedTarget GadgetDamageTaken OtherFace FadingHitMarks KeepsSmash ResistsTimeStop "
        "FadingHitMarks2 OneMoreWithoutSmash PaysForAbilities Faded SecondArrow ShowsReinforcements "
        "Faded2 AdditionDone LaunchesCopy MimicsActor TimeStopEndsAtDeath UndeadCoin Permeating "
        "UsedSmashChange HitsAllGadgets2 SmashBeforeTaps Aura2 AttackUpPerLumenUser PaintsField "
        "ActionEndCharge DropsPiecesAtActionEnd ReachUpPerGangMember AttackUpPerGangMember OtherCoin3 "
        "NoLeaderRescue AlwaysStopSkills Aura4 BackFromReserve MarkForActions");
}

/// At the launch, the action's end, a tap, a death or always.
std::string effect(int type, int calc, int param, double rate, int actionType, const std::string& area,
                   const std::string& more = {})
{
    // The area is a whole JSON object and goes in without quotes. The rate is written with two
    // decimals, so 0.5 becomes 0.50 and anything finer is lost. Each of the first four arguments
    // can carry the kind under test, which is how the tests below share this one function.
    return skillOf(actionType, fill(R"(, "effect_type": %d, "damage_calc": %d, "damage_calc_param": %d,
        "damage_rate": %.2f, "time_type": 3, "use_count": 5, "attack_area": %s%s)",
                                    {type, calc, param, rate, area, more}));
}

// Here the kind is the effect type, and the action type is a known one that brings it about. The
// first way uses a fixed amount of 70 on everybody; the others change the moment, the rate or the
// target, or add something for the effect to work on.
TEST_F(Sweep, EffectTypes)
{
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int actionType, int calc, int param, double rate,
                             const char* area, const char* more = "") {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys =
                                              effect(kind, calc, param, rate, actionType, area, more)};
                        }});
    };
    ability("", 68, 16, 0, 70, kEverybody);
    // A share of 0.5 on oneself in place of the 70 of the first way, as these effects take a rate
    // and not an amount.
    ability("AttackBoost DamageBoost ReachBoost SizeBoost", 68, 0, 0, 0.5, kItself);
    ability("RestorePlace RestoreGauge", 55, 0, 0, 0.5, kItself);
    ability("DamageBlock DamageCut", 0, 0, 0, 0.5, kEverybody);
    ability("RemoveOwnState ShowPieceWhenUsable PraiseBanner", 37, 13, 0, 0.5, kItself,
            R"(, "movement_type": 2)");
    ability("NoComboEffect CutInWithTarget ChangeActionCount Attract GiveStates Wait SetActionCount", 1, 0, 0,
            0.5, kEverybody);
    ability("GaugeGainByTarget", 33, 0, 0, 500, kEverybody);
    ability("SmashRangeBoost", 0, 0, 0, 1, kItself, R"(, "smash_range_add": 80)");
    // With another skill of all, or a state that all have.
    const auto beside = [&](const char* kinds, const std::string& other, int actionType, int param,
                            double rate, const char* more = "") {
        // The same holder of type 9999 as in ActionTypes, with the helper skill before the kind.
        // That number is an action type and has nothing to do with 999, the effect type without a
        // meaning in this test.
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = skillOf(
                                              9999, fill(R"(, "chain_skills": [%s, %s])",
                                                         {other, effect(kind, 0, param, rate, actionType,
                                                                        kEverybody, more)}))};
                        }});
    };
    // Everybody has a state from the start that the effect is to work on. It is in the plain story
    // as well, so its own influence cancels out.
    const auto under = [&](const char* kinds, kBattleState state, float power, int actionType, int param) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = effect(kind, 0, param, 0.5, actionType, kEverybody),
                                          .atStart = [=, this] { giveAll(numberOf(state), power, false); }};
                        }});
    };
    const std::string things =
        skillOf(68, fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
        "gadget": {"gadget_id": 77, "category": 6, "w": 16, "h": 16, "hit_point": 9, "body_type": 2}}])",
                         {kItself}));
    // 77 is the gadget_id in things, and the next line passes its category, 6. An effect that
    // looks for a gadget finds these only as long as the numbers agree.
    beside("BreakGadget BreakOwnGadget", things, 55, 77, 1);
    beside("BreakGadgetCategory BreakOwnGadgetCategory", things, 55, 6, 1);
    // The first skill heals 200 and the kind changes healing, so it shows in the amount that
    // arrives.
    beside("HealBoost HealTakenBoost", effect(2, 16, 0, 200, 68, kEverybody), 0, 0, 3,
           R"(, "overlap_skill_flag": true)");
    under("DefenceBoost TargetDefenceChange IgnoreDefence VoidDefence", kBattleState::DefenceUp, 30, 0, 0);
    under("FirstHitPierces", kBattleState::DefenceUp, 30, 46, 0);
    under("CountStateDown", kBattleState::ShellHits, 3, 55, 366);
    // The effect belongs to a command that costs 10. Further keys come after the cost and so begin
    // with a comma.
    const auto command = [&](const char* kinds, int actionType, const std::string& more) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.command = effect(kind, 0, 1, 1, actionType, kEverybody,
                                                            R"(, "movement_type": 0, "cost": 10)" + more)};
                        }});
    };
    command("CheaperCommand", 31, "");
    // One set of keys serves all five: gadgets for those that place them and a chained blast for
    // those that chase. A kind need use only one of the two to differ from the plain story.
    command("GadgetAtPlace TeleportToPlace TeleportTargets ChaseAtPlace GadgetAndChaseAtPlace", 97,
            fill(R"(, "chain_skills": [%s], "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 0}], "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9}}])",
                 {blast(69, 0, 0)}));
    expectEachActs(
        "EffectType", 999, ways,
        "DropBoost ReachOfNight Summon HideOwnGadget StopOwnGadget LaunchOwnGadget TurnBySlide "
        "RefreshElements CutIn HidePiece RemoveClones LaunchGadget NoteHp AttackBoostAgainstNight "
        "DebuffProof IconOnly LeaveSkills Support ReplaceSmashGadgets ShowPiece Return ClearReadySigns "
        "SecondReserve SetStoredGauge CheaperCommandByLostHp VictoryBanner AttackOfNight ShowDescription "
        "Vanish RewriteSkill TeleportOnTap SaveGauge Evade ChangeMusic TargetBanner SetSmashCount");
}

// Here the kind is the way an amount is worked out, while the effect that uses it stays the same.
// A calculation shows if its result differs from that of the number 999, so one that happens to
// give the same amount in this story would count as silent.
TEST_F(Sweep, DamageCalcs)
{
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int type, int actionType, int param, double rate) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys =
                                              effect(type, kind, param, rate, actionType, kEverybody)};
                        }});
    };
    // A rate of 0.5 goes with calculations that multiply some value of the battle; a calculation
    // that yields steps needs larger numbers, as the next way has.
    ability("", 1, 68, 0, 0.5);
    ability("MaxHpSteps", 1, 68, 100, 70);
    ability("Combo ComboCapped", 1, 55, 0, 0.5);
    // These go through effect type 8 at action type 0 instead of a blow of effect type 1.
    ability("StoredAmount FriendContacts MoveDone OwnGadgets BlowsSinceCommand TargetMissingHp FriendList "
            "NearerActionHigher GadgetsCapped Gadgets MissingHp ComboSinceCommand OwnKillsLastTurn "
            "RandomCorrection TargetHpShare TurnsStayed Clones SizeDifference TargetLevel EnemyContacts "
            "KillsLastTurn MoveLeft TargetGadgets SoapBalls CountedTargets LaterActionHigher MissingHpLeft "
            "GaugeAtLaunchPlain",
            8, 0, 0, 0.5);
    ability("MoveLeftAtLeast ActorAttack", 1, 17, 0, 0.5);
    expectEachActs(
        "DamageCalc", 999, ways,
        "Newcomers NearCentre RateFallsWithCombo ShareOfGauge ComboBeforeReset OwnLevel ShareOfTargetMaxHp "
        "Deaths FallenMembers Charm Attack FallsWithDistance OwnMaxHpOrOne OwnerAttack SpareCost");
}

// Here the kind is the shape of the area. The blow costs a fixed 70 whoever it meets, so the
// stories differ only by who is hit and how often.
TEST_F(Sweep, AreaTypes)
{
    std::vector<Way> ways;
    const auto reach = [&](const char* kinds, int actionType, int w, int h, int side) {
        ways.push_back(
            {kinds, [=](int kind) {
                 return Skills{
                     .everybodys = effect(
                         1, 16, 0, 70, actionType,
                         fill(R"({"area_type": %d, "area_type_w": %d, "area_type_h": %d, "target_side": %d})",
                              {kind, w, h, side}))};
             }});
    };
    reach("", 68, 200, 200, 6);
    // Narrow and very long, 2 by 5000, where the first way has 200 by 200. For these shapes the
    // size decides whether they meet other units than the plain story does.
    reach("RandomMarkedFirst FieldDiagonals Random Star ColouredStar Zigzag", 68, 2, 5000, 6);
    reach("CrossAtFieldCentre", 55, 200, 200, 6);
    reach("CircleByMaxHp", 1, 90, 90, 6);
    expectEachActs("AreaType", 999, ways, "Everywhere2 Everywhere Everywhere3 Everywhere4");
}

// Here the kind is a condition on the targets. The area takes in everybody, as kEverybody does, so
// whoever is left out is left out by the condition. All are marked at the start, so a condition
// about a state can turn units away.
TEST_F(Sweep, TargetConditions)
{
    std::vector<Way> ways;
    const auto whom = [&](const char* kinds, int actionType, int param) {
        ways.push_back(
            {kinds, [=, this](int kind) {
                 return Skills{
                     .everybodys = effect(
                         1, 16, 0, 70, actionType,
                         fill(
                             R"({"area_type": 0, "target_side": 6, "target_condition": %d, "target_condition_param": %d})",
                             {kind, param})),
                     .atStart = [this] { markAll(); }};
             }});
    };
    whom("", 68, 0);
    whom("CountAtLeast", 68, 1);
    whom("NotInState", 68, 537);
    whom("NotYetHit OneWall", 6, 0);
    // The untold ones here include conditions about walls, for which the ways above have no story.
    expectEachActs("TargetCondition", 999, ways, "TopOrBottomWall OppositeWall Visible Any WallContacts");
}

} // namespace
