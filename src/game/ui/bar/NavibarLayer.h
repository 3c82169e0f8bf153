#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

/// The title bar below the global header:
///
///     Ref<NavibarLayer> title = NavibarLayer::create();
///     title->showTitle("プレゼント");
///     UIAnimation::rollDown(title);
///     addChild(title, 1, kTitleTag);
class NavibarLayer : public engine::Layer {
public:
    static engine::Ref<NavibarLayer> create() { return engine::make<NavibarLayer>(); }
    /// Of the bar itself.
    engine::Size getSize() const { return child(kGroundTag)->contentSize(); }

    // Each takes the place of what was shown before.
    void showTitle(const std::string& text, float size = 16);
    /// A line of explanation below the bar.
    void showSubtext(const std::string& text, engine::Colour colour = engine::kWhite);
    void removeSubtext() { removeChild(kSubtextTag); }
    /// `tag` is the button's.
    void showHelpButton(const engine::Callback& tapped, int tag);

protected:
    bool init() override;

private:
    enum Tag { kGroundTag = 0, kSubtextTag = 1, kTitleTag = 2, kHelpTag = 3 };

    void showHeader();
};
