#pragma once

#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/animation/GXSSTextureChangeDataKemo.h"
#include "quest/story/StoryEnd.h"

#include <array>
#include <optional>
#include <string>

/// The ten animations that a story can play at once, in a layer that it doesn't own. What is asked of an
/// empty slot, or of one that doesn't exist, does nothing; where it says so, a slot below 0 means all.
class StoryAnimations {
public:
    /// `goOn` lets the script go on, when an animation that it waits for has ended or given its signal.
    StoryAnimations(engine::Node& layer, engine::Callback goOn);

    struct Play {
        std::string file;
        engine::Point place;
        int slot = 0;
        engine::Point scale{1, 1};
        bool isEndless = false;
        bool stays = false;        ///< on its last frame
        bool hearsSignals = false; ///< "jump:12", "pause:" and "ctrl:" in the animation act
        bool takesTaps = false; ///< the first tap ends all signals, and no tap reaches the message meanwhile
        bool isAwaited = false;
    };
    /// The number of its frames; nothing when the slot is taken or doesn't exist.
    std::optional<int> setSSPlay(const Play& play);

    // For those that are started from now on.
    void setDepth(int depth) { depth_ = depth; }
    void replacePicture(const std::string& from, const std::string& to) { replacements_.mAdd(from, to); }
    void endReplacing() { replacements_ = {}; }

    void setSSMove(int slot, engine::Point offset, float seconds, StoryEnd& end);
    /// Turns by the angle, or to it when it's below 0.
    void SS_Rot(int slot, engine::Point pivot, int angle, float seconds, StoryEnd& end);
    /// Tints one, or all.
    void SS_Int(int slot, engine::Colour colour, float seconds, StoryEnd& end);
    void setSSfadeOut(int slot, float seconds);
    /// Removes one, or all.
    void setSSStop(int slot);
    /// One, or all.
    void setPaused(int slot, bool paused);

    /// The script is to go on at the slot's next signal or end. False when nothing plays there.
    bool await(int slot);
    /// The end of one of them will let the script go on.
    bool isAnyAwaited() const;
    /// While the player skips, nothing that plays is waited for, and what has ended stays in the picture.
    void beginSkipping();
    /// True when the tap is used up here.
    bool takeTap();

private:
    struct Slot {
        Play play;
        engine::Node* layer = nullptr; // what turns
        GXSSPlayerKemo* player = nullptr;
        bool isPlaying = false;
    };

    Slot* find(int slot);
    std::vector<Slot*> oneOrAll(int slot);
    void remove(Slot& slot);
    void callBack_SSFinished(Slot& slot);
    void callBack_SSUserData(Slot& slot, std::string_view text);
    void callBack_SSctrl(const Slot& slot);

    engine::Node& layer_;
    const engine::Callback goOn_;
    std::array<Slot, 10> slots_;
    const Slot* signaller_ = nullptr; // whose signal the script waits for
    int depth_ = 0;
    GXSSTextureChangeDataKemo replacements_;
    bool tapEndsSignals_ = false;
    bool isSkipping_ = false;
};
