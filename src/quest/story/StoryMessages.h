#pragma once

#include "engine/base/callback.h"
#include "quest/story/StoryMask.h"
#include "quest/story/StoryWindow.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

/// What is said in a story: the windows, whose each is, and the one text that is being written, letter by
/// letter. It builds into a layer that it doesn't own.
class StoryMessages {
public:
    /// `goOn` lets the script go on after a message.
    StoryMessages(engine::Node& layer, engine::Callback goOn);

    void linkMsgLayer(int slot, int window);
    /// Null until the character is linked to one.
    StoryWindow* windowOf(int slot) const { return links_[slot]; }
    void setTextSpeed(int frames) { textSpeed_ = frames; }

    /// What follows when a text stands whole.
    enum class Then { WaitForTap, GoOn, Nothing };
    /// With `GoOn` it stays for `ticks` more letters' time. False when the character has no window.
    bool setMessage(int slot, std::string text, Then then, int ticks = 0);
    /// Every frame.
    void updateMessage();
    /// Goes on after a whole text, and makes whole one that is being written.
    void tap();
    /// Hides a character's window; for all, those that aren't tiled.
    void clearMessage(StoryMask character, bool allLit);
    void hideCursor() { cursor_->setVisible(false); }
    /// Only the window of a single speaker is lit.
    void setTalkWin(StoryMask speaker, bool allLit);

private:
    struct Message {
        StoryWindow* window;
        Then then;
        int ticks;
        int length;                // in letters, with the line breaks
        std::vector<int> lineEnds; // letters up to the end of each line, without the breaks
        int shown = 0;
        size_t line = 0; // the one being written
    };

    void revealLine(int letters);
    void revealAll();
    void complete();

    engine::Node& layer_;
    const engine::Callback goOn_;
    std::array<StoryWindow*, StoryWindow::kCount> windows_{};
    std::array<StoryWindow*, StoryMask::kSlots> links_{};
    engine::Node* cursor_;

    std::optional<Message> message_; // while it's being written
    int textSpeed_ = 0;
    int countdown_ = 0;
    bool waitsForTap_ = false;
};
