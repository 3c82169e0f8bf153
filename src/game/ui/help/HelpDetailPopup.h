#pragma once

#include "game/ui/dialog/CommonPopupLayer.h"

#include <string>

/// A text to read, in the framed popup. It scrolls when it's long.
class HelpDetailLayer : public engine::Layer {
public:
    static engine::Ref<HelpDetailLayer> create() { return engine::make<HelpDetailLayer>(); }

    /// The text can be given once.
    void mShowContent(const std::string& body);
    /// With some room below the last line.
    float getBodyHeight() const { return bodyHeight_; }

private:
    float bodyHeight_ = 0;
};

/// Shows a help text over any screen:
///
///     HelpDetailPopup::mShowContents(this, "フレンドポイント", text);
struct HelpDetailPopup {
    static constexpr float kGreatestHeight = 330;

    static engine::Ref<CommonPopupLayer> mShowContents(engine::Node* parent, const std::string& title,
                                                       const std::string& body,
                                                       const engine::Callback& closed = {});
};
