#pragma once

#include "engine/base/callback.h"
#include "engine/input/text_input.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

#include <string>

namespace engine {

/// One line of text that the player edits after a tap on it. Return, a tap elsewhere, disabling or removal
/// ends the editing.
class EditBox : public Layer, public TextReceiver {
public:
    /// `ground` lies behind the text and takes the box's size; as a rule a NineSlice. It may be null.
    static Ref<EditBox> create(Size size, const Ref<Node>& ground, const std::string& font, float fontSize);
    EditBox(const std::string& font, float fontSize);

    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    void setPlaceholder(const std::string& text, Colour colour = {150, 150, 150});
    void setTextColour(Colour colour);
    /// The greatest length in characters; 0 for none.
    void setMaxLength(int characters);
    /// Shows a mark in place of each character.
    void setPassword(bool password);
    /// For a phone's keyboard. Those for digits, addresses and passwords have no full-width signs, so an input
    /// method's become plain ones there.
    void setKeyboard(Keyboard keyboard, ReturnKey returnKey = ReturnKey::Default);

    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);
    bool isEditing() const { return TextInput::get().receiver() == this; }
    /// As a tap on the box does.
    void beginEditing();
    void endEditing() { TextInput::get().end(*this); }

    void onBegan(Callback began) { began_ = std::move(began); }
    void onEnded(Callback ended) { ended_ = std::move(ended); }

    void setContentSize(Size size) override;

    bool touchBegan(Touch* touch) override;
    void touchEnded(Touch* touch) override;

    TextField field() const override;
    void typed(std::string_view text) override;
    void composed(std::string_view unfinished) override;
    void pressed(EditKey key) override;
    void editingEnded() override;

protected:
    bool init() override;
    void stageLeft() override;

private:
    /// Replaces a part of the text; the cursor stands behind it then.
    void replace(size_t first, size_t end, const std::string& fresh);
    void moveCursor(size_t place);
    void show();

    std::string text_, unfinished_, placeholder_;
    size_t place_ = 0; ///< of the cursor, in bytes of the text
    Colour textColour_{27, 22, 54}, placeholderColour_;
    int maxLength_ = 0;
    TextField hints_;
    bool enabled_ = true;
    Ref<Node> ground_;
    Ref<Node> window_; ///< cuts off what is too long
    Ref<Label> label_;
    Ref<Node> cursor_;
    Callback began_, ended_;
};

} // namespace engine
