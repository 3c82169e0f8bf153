#pragma once

#include "battle/store/DungeonData.h"
#include "engine/base/geometry.h"

#include <optional>
#include <string>

namespace Zyn {

class Battle;

/// A wave's music and the floor on which it is fought. Skills may change both, and a resumed battle has them
/// as they were left.
class Scenery {
public:
    explicit Scenery(Battle& battle) : battle_(battle) {}

    void initSetBgm(const DungeonData::BattleData* wave, bool bossOnField);
    /// By its place in the game's list of music.
    void mSetBGMChange(int index);
    /// The file that plays.
    std::string bgmName;

    /// The name of a background's blurred twin; nothing for a name without extension.
    static std::optional<std::string> getFoundationName(const std::string& name);
    void mChangeStageBg(const std::string& file, const engine::Rect& rect, float scale);
    void mResetStageBg(int fadeFrames, int delayFrames);
    /// The units forget that their skills have changed the background.
    void mCancelStateChangeBG();
    std::string changedBackground; ///< empty while the stage's own is shown
    int64_t backgroundOwner = 0;   ///< the user card that has changed it

private:
    Battle& battle_;
};

} // namespace Zyn
