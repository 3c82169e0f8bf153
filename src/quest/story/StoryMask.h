#pragma once

#include <array>
#include <optional>
#include <vector>

/// How a script names backgrounds and characters: as a sum of flags.
struct StoryMask {
    static constexpr int kSlots = 9;
    static constexpr int kBackgroundA = 1, kBackgroundB = 2, kAll = 2047;
    /// The slots of the flags 4, 8, 16 and so on. The last two stand off the screen and only narrate.
    static constexpr std::array kSlotOfFlag = {2, 3, 4, 5, 0, 1, 6, 7, 8};
    static constexpr int kFirstFlag = 4, kFlagsOfMasks = 7;

    int flags = 0;

    bool isAll() const { return flags == kAll; }
    bool has(int flag) const { return flags & flag; }
    /// One background at most: 0 is A, 1 is B.
    std::optional<int> background() const
    {
        return has(kBackgroundA) ? std::optional(0) : has(kBackgroundB) ? std::optional(1) : std::nullopt;
    }
    std::vector<int> slots() const
    {
        std::vector<int> chosen;
        for (int i = 0; i < kFlagsOfMasks; ++i)
            if (has(kFirstFlag << i)) chosen.push_back(kSlotOfFlag[i]);
        return chosen;
    }
    int firstSlot() const { return slots().empty() ? 0 : slots().front(); }
    /// Where exactly one character is meant, who may also be a narrator.
    int onlySlot() const
    {
        for (int i = 0; i < kSlots; ++i)
            if (flags == kFirstFlag << i) return kSlotOfFlag[i];
        return kSlotOfFlag[0];
    }
};
