#pragma once

#include "engine/base/geometry.h"
#include "engine/input/text_input.h"
#include "engine/input/touch.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

/// The one door for what the player does: the host calls it on the frame thread at any time, and the game
/// hears of it at the start of the next frame, in order of arrival.
class Input {
public:
    static Input& get();

    /// `finger` is any number that names the finger until it's lifted. Places are design points, y upward
    /// (`View` turns window pixels into them).
    void touchBegan(int64_t finger, Point at) { add(TouchPhase::Began, {finger, at}); }
    void touchMoved(int64_t finger, Point at) { add(TouchPhase::Moved, {finger, at}); }
    void touchEnded(int64_t finger, Point at) { add(TouchPhase::Ended, {finger, at}); }
    void touchCancelled(int64_t finger) { add(TouchPhase::Cancelled, {finger, {}}); }

    void backKey() { add(Kind::BackKey); }

    /// Finished text, from a key, an input method or the clipboard (UTF-8).
    void text(std::string committed) { add(Kind::Text, std::move(committed)); }
    /// What an input method shows before the player has decided; empty when it's done or given up.
    void composition(std::string unfinished) { add(Kind::Composition, std::move(unfinished)); }
    void editKey(EditKey key) { events_.push_back({.kind = Kind::EditKey, .key = key}); }
    void returnKey() { add(Kind::ReturnKey); }

    /// Hands everything over; the director calls it in the frame's first step.
    void deliver();
    /// Takes every finger off the glass at once, as when the game goes to the background.
    void cancelTouches();

private:
    enum class Kind : uint8_t { Touch, BackKey, Text, Composition, EditKey, ReturnKey };
    struct Event {
        Kind kind;
        TouchPhase phase = TouchPhase::Began;
        FingerEvent finger{};
        std::string text{};
        EditKey key{};
    };

    void add(Kind kind, std::string text = {});
    void add(TouchPhase phase, FingerEvent finger);
    size_t deliverTouches(size_t first);
    static void deliverText(const Event& event);

    std::vector<Event> events_;
    std::vector<Event> delivering_;
    std::vector<FingerEvent> set_;
};

} // namespace engine
