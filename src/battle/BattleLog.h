#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class ZynBattleData;
enum class kBattleState : int;

namespace Zyn {

/// What happened in a battle, a line an event. It is off in the game, where a note costs one test, unless
/// `--log FILE` wants everything. Tests switch it on, compare its lines and print them when they fail.
///
///     battle.log.note("hit", target, "by", attacker, damage);     // "hit ogre by hero 120"
///     battle.log.note("lose", unit, kBattleState::Poison);
///
/// The first word is one of: step, queue, play, drop, hit, heal, gain, lose, death, save. Amounts and reasons
/// come last, so that a test may leave them out.
class BattleLog {
public:
    struct Line {
        std::string text;
        int64_t draws = 0; ///< how many random numbers the battle had drawn by then

        bool operator==(const Line&) const = default;
    };
    using Namer = std::function<std::string(const ZynBattleData&)>;

    /// Begins to take notes, with units called as `namer` says.
    void start(Namer namer) { namer_ = std::move(namer); }
    bool isOn() const { return namer_ != nullptr; }

    /// Words are texts, whole numbers, states, and units by reference or by pointer.
    template <class... Words>
    void note(std::string_view what, const Words&... words)
    {
        if (!isOn()) return;
        std::string text(what);
        ((text += ' ' + word(words)), ...);
        add(std::move(text));
    }

    const std::vector<Line>& lines() const { return lines_; }

private:
    static std::string word(std::string_view text) { return std::string(text); }
    static std::string word(std::integral auto number) { return std::to_string(number); }
    static std::string word(kBattleState state);
    std::string word(const ZynBattleData& unit) const { return namer_(unit); }
    std::string word(const ZynBattleData* unit) const { return unit ? namer_(*unit) : "nobody"; }

    void add(std::string text);

    Namer namer_;
    std::vector<Line> lines_;
};

} // namespace Zyn
