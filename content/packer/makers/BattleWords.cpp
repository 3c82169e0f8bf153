/*
 * Checks the JSON text of a skill or a gadget against the battle's own code. Each public function
 * hands problemsOf the reader that the battle has for that kind of file; the keys which that
 * reader leaves untouched are reported first, then the codes that have no name in the battle's
 * enums. Those names are found at compile time, so a new enum value is known here after a rebuild,
 * without a list to keep up.
 */
#include "makers/BattleWords.h"

#include "battle/kinds/ActionType.h"
#include "battle/kinds/AreaType.h"
#include "battle/kinds/BattleState.h"
#include "battle/kinds/Category.h"
#include "battle/kinds/DamageCalc.h"
#include "battle/kinds/EffectType.h"
#include "battle/kinds/MovementType.h"
#include "battle/kinds/TargetCondition.h"
#include "framework/core/json/Tree.h"
#include "game/core/master/BattleMaster.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <utility>

namespace content {

namespace {

/// The compiler writes a value that has no name as "(kActionType)3111".
template <auto kKind>
constexpr bool hasName()
{
    // A named value follows the "= " directly, with no parenthesis. This rests on how GCC and
    // Clang spell __PRETTY_FUNCTION__.
    return std::string_view(__PRETTY_FUNCTION__).find("= (") == std::string_view::npos;
}

template <class Kind>
bool isKnown(int64_t code)
{
    // This must stay above the highest named code, since codes from here on count as unknown.
    constexpr int kEnd = 1000; // the last code is 698
    // The table is filled once for each enum, at compile time, by asking hasName about every code
    // from 0 to 999.
    static constexpr auto kKnown = []<int... kCodes>(std::integer_sequence<int, kCodes...>)
    {
        return std::array<bool, kEnd>{hasName<Kind{kCodes}>()...};
    }
    (std::make_integer_sequence<int, kEnd>());
    return code >= 0 && code < kEnd && kKnown[static_cast<size_t>(code)];
}

struct Family {
    std::string_view key;
    bool (*isKnown)(int64_t code);
    bool inBoosts = true; ///< damage boosts have some numberings of their own
};
constexpr Family kFamilies[] = {
    {"action_type", isKnown<kActionType>, false},
    {"add_state_id", isKnown<kBattleState>},
    {"area_type", isKnown<kAreaType>, false},
    {"category", isKnown<kCategory>},
    {"damage_calc", isKnown<kDamageCalc>},
    {"effect_type", isKnown<kEffectType>, false},
    {"index", isKnown<kBattleState>}, // a smash's state
    {"movement_type", isKnown<kMovementType>},
    {"target_condition", isKnown<kTargetCondition>},
};

// Walks the whole tree. Elements of a list keep isBoost from the list, but each member sets it
// anew, so it holds just for what lies directly in "damage_boost_conditions": an effect_type there
// is passed over, while a category is still checked.
void listUnknownCodes(JSON::Value value, bool isBoost, const std::string& where,
                      std::vector<std::string>& problems)
{
    for (const JSON::Value element : value)
        listUnknownCodes(element, isBoost, where, problems);
    for (const std::string& key : value.getKeys()) {
        const JSON::Value member = value.getMember(key);
        const auto family = std::ranges::find(kFamilies, key, &Family::key);
        // The fallback of -1 lies outside every table, so a member that yields it is reported too.
        if (family != std::end(kFamilies) && (family->inBoosts || !isBoost) &&
            !family->isKnown(member.asInteger(-1)))
            problems.push_back(where + ": the battle knows no " + key + " " +
                               member.asNumber(member.asString()));
        listUnknownCodes(member, key == "damage_boost_conditions", where, problems);
    }
}

std::vector<std::string> problemsOf(const std::string& json, const std::string& where,
                                    void (*read)(JSON::Value json))
{
    std::vector<std::string> problems;
    JSON::Parser parser;
    parser.parse(json);
    for (const std::string& key : gorvanBase::Data::yajlJson::Tree::unreadBy(read, parser.getRoot()))
        problems.push_back(where + ": the battle reads no " + key);
    listUnknownCodes(parser.getRoot(), false, where, problems);
    return problems;
}

} // namespace

std::vector<std::string> problemsOfSkill(const std::string& json, const std::string& where)
{
    // The filled struct is dropped, as only the reading counts. The lambda must capture nothing,
    // or it couldn't become the plain function pointer that problemsOf takes.
    return problemsOf(json, where, [](JSON::Value json) {
        BattleSkillData skill;
        GameStruct::createSkillParameter(json, skill, 0);
    });
}

std::vector<std::string> problemsOfGadget(const std::string& json, const std::string& where)
{
    return problemsOf(json, where, [](JSON::Value json) {
        BattleGadgetData gadget;
        GameStruct::createGadgetInfo(json, gadget, 0, -1, -1);
    });
}

} // namespace content
