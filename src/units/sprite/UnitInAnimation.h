#pragma once

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/records/UserCardInfo.h"

/// Puts a unit, and numbers, into an animation in the place of its placeholders:
///
///     addChild(UnitInAnimation(unit).number("unit_rank_dummy_%02d.png", 4, "unit_rank_%s.png", rank)
///                                   .play("unit_rank_up.ssd"));
class UnitInAnimation : public GXSSTextureChangeDataKemo {
public:
    struct Placeholders {
        std::string coin, art, frame; ///< an empty one is left out
    };
    static inline const Placeholders kUsual{"coin_l_dummy.png", "unit_dummy.png", "frame_dummy.png"};
    static inline const Placeholders kNumbered{"coin_l_dummy_0001.png", "unit_dummy_0001.png",
                                               "frame_dummy_0001.png"};
    /// The frame that a growth leaves.
    static inline const Placeholders kAfter{.frame = "frame_dummy_after.png"};

    UnitInAnimation() = default;
    explicit UnitInAnimation(const UserCardInfo& shown, const Placeholders& places = kUsual)
    {
        unit(shown, places);
    }

    UnitInAnimation& unit(const UserCardInfo& shown, const Placeholders& places);

    enum class Zero { Digit, Blank };
    /// `placeholder` has a place for the numbers 1 to `places`, which count from the last digit; `digit` one
    /// for the digit, "%s". Places before the first digit stay empty. A value too long for them is shown as
    /// the highest that they can hold.
    UnitInAnimation& number(const std::string& placeholder, int places, const std::string& digit,
                            int64_t value, Zero zero = Zero::Digit);

    /// One line of what a unit has gained: a number before and after, and the rise. `name` says which: "lv",
    /// "hp", "atk", "reach", "range" or "maxlv".
    UnitInAnimation& growth(const std::string& name, int64_t before, int64_t after);

    /// Endlessly with 0.
    engine::Ref<GXSSPlayerKemo> play(const std::string& animation, int times = 1) const
    {
        return GXSSPlayerKemo::create(animation, times, this);
    }
};
