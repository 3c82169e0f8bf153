#pragma once

#include "battle/kinds/EffectType.h"
#include "tests/battle/sweep/Story.h"

#include <functional>
#include <string>
#include <vector>

/// Does each kind work? Every line of the enums takes part in a story, and what happens must differ from
/// that of the same story with a number that means nothing. This finds the rule that nobody calls; the tables
/// of cases beside it say whether a rule is right.
///
/// A new kind that needs more than the first way of its family joins the list of another way, or gets one of
/// its own. `SWEEP=0 test_battle --gtest_filter='*Sweep.*'` looks for a way for a third of the untold ones
/// (so do 1 and 2) among all ways.
class Sweep : public Story {
protected:
    /// A way in which a kind can take part.
    struct Way {
        std::string kinds; ///< those that show themselves in this way; all others in the first one
        std::function<Skills(int kind)> skills;
        bool looks = false; ///< it is enough that one sees or hears them
    };

    static size_t wayOf(const std::string& kind, const std::vector<Way>& ways);
    /// `unused` are numbers without a meaning, or for one; no story may go as with any of them. `untold` are
    /// the kinds for which no way is known.
    void expectEachActs(const std::string& family, const std::vector<int>& unused,
                        const std::vector<Way>& ways, const std::string& untold);

    /// To everybody, by itself or by another.
    void giveAll(int state, float power, bool byOther, const std::string& skillJson = {}, int turns = 3);
    void markAll();
    /// Everybody belongs to all groups of characters.
    void joinAll();

    int kind_ = 0;
};

// --- Skills as their files have them

inline constexpr const char* kEverybody = R"({"area_type": 0, "target_side": 6})";
inline constexpr const char* kItself = R"({"area_type": 6, "target_side": 2})";

/// With its own keys after a comma.
std::string skillOf(int actionType, const std::string& more);
/// Costs everybody 70 hit points, up to nine times.
std::string blast(int actionType, int param, int sub, const std::string& more = {});
/// Changes a hit.
std::string change(int actionType, int param, int sub, kEffectType effect);
