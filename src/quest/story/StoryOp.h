#pragma once

#include <string_view>

/// The commands of a story script. The game reads them and the packer writes them.
///
/// A script is a length and a stream of commands: each its number, then its operands. Numbers are 16 bits,
/// little-endian and signed; a text is its length and its bytes. Times are ticks of 1/30 s. "Old" commands
/// are of scripts that named characters in a way that is gone: they act on the first background at most.
enum class StoryOp {
    End = -1,
    Stop,            ///< until something that was started earlier has ended
    Image,           ///< mask, picture, percent, flip, time; no picture removes it
    Message,         ///< character, text; waits for a tap
    ClearMessage,    ///< character
    Shake,           ///< mask, count, amplitude, speed, kind; count 0 is endless
    StopShake,       ///< mask
    OldFadeIn,       ///< mask
    FadeOut,         ///< mask, time
    Scale,           ///< character, x, y, two unused, time
    OldQuickSideOut, ///< mask, side
    ColourOut,       ///< red, green, blue, time
    ColourIn,        ///< the same
    Talk,            ///< mask of those who are lit
    Sound,           ///< file
    Music,           ///< file; none stops it
    Wait,            ///< time
    Block,           ///< what follows runs together
    EndBlock,        ///< waits for the longest of it
    OldName,         ///< text
    OldJump,         ///< mask, jumps, height, seconds
    OldStopJump,     ///< mask
    OldRemove,       ///< mask
    OldImage,        ///< mask, picture
    OldSideIn,       ///< mask, side, time
    OldSideOut,      ///< the same
    ToFront,         ///< mask
    KeepPlace,       ///< mask, x and y from its home
    KeepHome,        ///< mask
    GoToPlace,       ///< mask
    Tint,            ///< mask, red, green, blue, time
    Move,            ///< mask, x, y, time, home
    TextStyle,       ///< character, tenths of a point, red, green, blue
    Nothing,
    Play,            ///< file, x, y, slot, loop, percent x and y, flip; loop 0 is endless, below 0 stays
    Title,           ///< picture
    RemoveAnimation, ///< slot; below 0 all
    ShowTitle,       ///< flag
    LinkWindow,      ///< character, window
    PlaceWindow,     ///< character, x, y, and percent of width and height or columns and rows
    PlayToTap,       ///< file, x, y, slot, percent x and y, flip; the first tap ends all signals
    Anchor,          ///< mask, hundredths x and y
    LightAll,        ///< flag
    SkipTarget,      ///< as PlayToTap; played only when the player skips
    ShowSkip,        ///< flag
    AutoMessage,     ///< character, letters' times to stay, text
    TextSpeed,       ///< frames between two letters
    AnimationDepth,  ///< 1 behind the characters, 2 between them, else in front
    MessageAndGo,    ///< character, text
    Replace,         ///< an animation's picture, and the one in its place
    EndReplace,
    Fade, ///< mask, opacity, time
    StopMusic,
    Name,             ///< character, text
    ShowName,         ///< character, flag
    PlaceText,        ///< character, x, y
    PlayWithSignals,  ///< as Play, and the animation's "jump:", "pause:" and "ctrl:" act
    MoveAnimation,    ///< slot, x, y, time
    CrossFade,        ///< mask, picture, time
    FadeOutAnimation, ///< slot, time
    PauseAnimation,   ///< slot
    ResumeAnimation,  ///< slot
    TintAnimation,    ///< slot, red, green, blue, time
    AwaitAnimation,   ///< slot
    TurnAnimation,    ///< slot, pivot x and y, angle, time
    CancelBlock,      ///< leaves the block without waiting
};

struct StoryOpForm {
    std::string_view name;     ///< in the scripts' sources
    std::string_view operands; ///< w for a number, s for a text
};

/// From `StoryOp::End` on.
inline constexpr StoryOpForm kStoryOpForms[] = {
    {"end", ""},
    {"stop", ""},
    {"image", "wswww"},
    {"message", "ws"},
    {"clear-message", "w"},
    {"shake", "wwwww"},
    {"stop-shake", "w"},
    {"old-fade-in", "w"},
    {"fade-out", "ww"},
    {"scale", "wwwwww"},
    {"old-quick-side-out", "ww"},
    {"colour-out", "wwww"},
    {"colour-in", "wwww"},
    {"talk", "w"},
    {"sound", "s"},
    {"music", "s"},
    {"wait", "w"},
    {"block", ""},
    {"end-block", ""},
    {"old-name", "s"},
    {"old-jump", "wwww"},
    {"old-stop-jump", "w"},
    {"old-remove", "w"},
    {"old-image", "ws"},
    {"old-side-in", "www"},
    {"old-side-out", "www"},
    {"to-front", "w"},
    {"keep-place", "www"},
    {"keep-home", "w"},
    {"go-to-place", "w"},
    {"tint", "wwwww"},
    {"move", "wwwww"},
    {"text-style", "wwwww"},
    {"nothing", ""},
    {"play", "swwwwwww"},
    {"title", "s"},
    {"remove-animation", "w"},
    {"show-title", "w"},
    {"link-window", "ww"},
    {"place-window", "wwwww"},
    {"play-to-tap", "swwwwww"},
    {"anchor", "www"},
    {"light-all", "w"},
    {"skip-target", "swwwwww"},
    {"show-skip", "w"},
    {"auto-message", "wws"},
    {"text-speed", "w"},
    {"animation-depth", "w"},
    {"message-and-go", "ws"},
    {"replace", "ss"},
    {"end-replace", ""},
    {"fade", "www"},
    {"stop-music", ""},
    {"name", "ws"},
    {"show-name", "ww"},
    {"place-text", "www"},
    {"play-with-signals", "swwwwwww"},
    {"move-animation", "wwww"},
    {"cross-fade", "wsw"},
    {"fade-out-animation", "ww"},
    {"pause-animation", "w"},
    {"resume-animation", "w"},
    {"tint-animation", "wwwww"},
    {"await-animation", "w"},
    {"turn-animation", "wwwww"},
    {"cancel-block", ""},
};
static_assert(std::size(kStoryOpForms) == static_cast<int>(StoryOp::CancelBlock) + 2);

inline constexpr int kLongestStoryText = 255; ///< bytes
