#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <string_view>

namespace engine {

enum class Keyboard { Text, Ascii, Number, Email, Url };
enum class ReturnKey { Default, Done, Send, Search, Go };

/// Keys that change a text or move its cursor.
enum class EditKey : uint8_t { Backspace, Delete, Left, Right, Home, End };

/// What a phone's keyboard should know about the text being edited. A desktop uses the place only.
struct TextField {
    Rect place; ///< in design points; an input method shows its window beside it
    Keyboard keyboard = Keyboard::Text;
    ReturnKey returnKey = ReturnKey::Default;
    bool password = false;
};

/// Takes what is typed while it has the cursor.
class TextReceiver {
public:
    virtual ~TextReceiver() = default;

    virtual TextField field() const = 0;
    virtual void typed(std::string_view text) = 0;
    virtual void composed(std::string_view unfinished) = 0;
    virtual void pressed(EditKey key) = 0;
    /// The cursor is gone: the player pressed Return or Escape, tapped elsewhere, or another box began.
    virtual void editingEnded() = 0;
};

/// Knows which receiver has the cursor; there is one at most. The host asks `receiver()` each frame whether
/// to show its keyboard or input method.
class TextInput {
public:
    static TextInput& get();

    TextReceiver* receiver() const { return receiver_; }
    /// Gives the cursor to `receiver`; the one that had it is told.
    void begin(TextReceiver& receiver);
    /// Takes the cursor away, if `receiver` has it.
    void end(TextReceiver& receiver);

private:
    TextReceiver* receiver_ = nullptr;
};

} // namespace engine
