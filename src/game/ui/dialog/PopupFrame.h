#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

#include <string>

class MenuSpriteButtonKemo;

/// The frame of a popup: an upper end with the title, a middle of any height, and a lower end with room for a
/// button. It stands where its looks say, in points of the screen. A popup of its own is this in a
/// `ModalLayer`:
///
///     Ref<PopupFrame> frame = PopupFrame::create({.top = 400, .height = 300, .title = "フレンド詳細"});
///     addChild(frame);
///     addChild(frame->createCloseMenu(bind(this, &FriendPopup::close)), 1);
class PopupFrame : public engine::Node {
public:
    struct Looks {
        float top;    ///< of the middle; the upper end stands on it
        float height; ///< of the middle
        std::string title{};
        std::string titleImage{}; ///< a picture in place of the upper end
    };
    static constexpr const char* kCloseButtonImage = "cmn_close_btn.png";

    static engine::Ref<PopupFrame> create(const Looks& looks) { return engine::make<PopupFrame>(looks); }
    explicit PopupFrame(const Looks& looks);

    /// The button on the lower end. It's for the popup to add, before its content.
    engine::Ref<MenuSpriteButtonKemo> createCloseMenu(const engine::Callback& tapped,
                                                      const std::string& picture = kCloseButtonImage) const;

private:
    float foot_; // of the middle
};
