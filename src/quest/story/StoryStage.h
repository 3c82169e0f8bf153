#pragma once

#include "engine/sprite/sprite.h"
#include "quest/story/StoryEnd.h"
#include "quest/story/StoryMask.h"

#include <array>
#include <string>

/// What a story shows behind its texts: two backgrounds, nine places for characters, a title, and a colour
/// over all. It builds them into a layer that it doesn't own. A picture that is missing is an empty one, and
/// what is asked of a background or slot without a picture does nothing.
class StoryStage {
public:
    explicit StoryStage(engine::Node& layer);

    /// Size and direction of a picture.
    struct Pose {
        int percent = 100;
        bool flip = false;
    };
    enum ShakeKind { kVertical, kHorizontal, kRandom };
    struct Shake {
        int count = 0; ///< 0 is endless, and always vertical
        int amplitude = 0;
        int speed = 0; ///< a move lasts so many fiftieths of a second
        int kind = kVertical;
    };

    // --- Backgrounds: 0 hangs from the top, behind everybody; 1 stands on the foot, before the back row

    /// The pose counts only when it replaces a picture, and then stays for later ones.
    void bgSet(int which, const std::string& picture, Pose pose, float seconds, StoryEnd& end);
    engine::Sprite* background(int which) const { return backgrounds_[which].picture; }

    // --- Characters

    void charaSet(int slot, const std::string& picture, Pose pose, float seconds, StoryEnd& end);
    void charaCrossFadeSet(int slot, const std::string& picture, float seconds, StoryEnd& end);
    engine::Sprite* character(int slot) const { return slots_[slot].picture; }
    /// A slot without a picture keeps the tint for its next one. With `isOwn` it's what `setTalk` brings
    /// back.
    void fadeTintChara(int slot, engine::Colour colour, float seconds, bool isOwn, StoryEnd& end);
    /// Those who don't speak stand in the shade.
    void setTalk(StoryMask speakers);

    /// The place that the slot is sent to by its next picture, by `setPositionCharaExe` and after a shake.
    void setPositionChara(int slot, engine::Point fromHome);
    void setPositionCharaExe(int slot);
    void setMoveChara(int slot, engine::Point offset, bool goesHome, float seconds, StoryEnd& end);
    /// `side` 1 is the left one.
    void setSideIn(int slot, int side, float seconds, StoryEnd& end);
    void setSideOut(int slot, int side, float seconds, StoryEnd& end);
    void setJump(int slot, int jumps, int height, int seconds, StoryEnd& end);
    void stopJump(int slot);
    void mSetAnchorPoint(int slot, engine::Point anchor);
    /// In front of the others of its row.
    void setZOrderChara(int slot);

    void setShake(int slot, const Shake& shake, StoryEnd& end);
    void stopShake(int slot);

    // --- All at once

    void setShakeAll(const Shake& shake, StoryEnd& end);
    void stopShakeAll();
    /// The characters take their own time.
    void fadeAll(int opacity, float seconds, float secondsOfCharacters, StoryEnd& end);
    void fadeTintAll(engine::Colour colour, float seconds, StoryEnd& end);
    /// Takes away the pictures that the mask names, with both backgrounds where it names both.
    void removePictures(StoryMask mask);

    void colorOutEffect(engine::Colour colour, float seconds, StoryEnd& end);
    void colorInEffect(engine::Colour colour, float seconds, StoryEnd& end);
    void titleSet(const std::string& picture);
    void setTitleVisible(bool visible);

private:
    struct Background {
        engine::Node* view = nullptr;
        engine::Weak<engine::Sprite> picture;
    };
    struct Slot {
        engine::Node* container = nullptr;
        engine::Weak<engine::Sprite> picture;
        engine::Point position, home;
        engine::Point anchor{0.5f, 0};
        engine::Colour tint;
        engine::Ref<engine::Action> pendingTint;
    };

    engine::Node& layer_;
    std::array<Background, 2> backgrounds_;
    std::array<Slot, StoryMask::kSlots> slots_;
    engine::Node* veil_;
    engine::Weak<engine::Sprite> title_;
};
