#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

#include <string>

/// What the two screens about the terms look like: a popup with texts and buttons, each below the one before.
class TermsPopup : public engine::Layer {
public:
    /// `y` is the foot of the first text.
    explicit TermsPopup(float y);

    /// Goes on so far below what was added last.
    void skip(float points) { y_ -= points; }
    void addText(const std::string& text);
    void addCentredText(const std::string& text, engine::Colour colour);
    /// Its place is the button's middle.
    void addButton(const std::string& picture, const engine::Callback& tapped);

private:
    void add(const std::string& text, engine::Align align, engine::Colour colour);

    float y_;
};
