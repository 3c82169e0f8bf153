#pragma once

#include "engine/sprite/sprite.h"
#include "engine/ui/menu.h"

/// The game's button: a picture, or any other node, that sinks under the finger, springs back, and then does
/// what it says.
///
///     Ref<MenuItemSpriteButton> button =
///         MenuItemSpriteButton::create("cmn_btn_ok.png", bind(this, &GiftScene::tapOk));
///     button->setPosition(160, 60);
///     addChild(MenuSpriteButtonKemo::create({button}));
///
/// From the release to that moment no other button of the game answers, so nothing is done twice and no two
/// things at once. A button that meanwhile leaves the stage, or lies under a dialog, forgets the tap.
class MenuItemSpriteButton : public engine::MenuItem {
public:
    /// What it looks like under the finger.
    enum class AnimKind {
        PushDown,  ///< sinks and darkens
        Bounce,    ///< jumps like rubber
        WhiteFlash ///< the `ColorBlendSpriteKemo`s in it light up
    };

    /// Without an image nobody can see or tap it.
    static engine::Ref<MenuItemSpriteButton> create(const engine::Ref<engine::Node>& image,
                                                    const engine::Callback& tapped = {});
    static engine::Ref<MenuItemSpriteButton> create(const std::string& picture,
                                                    const engine::Callback& tapped = {});

    /// The button becomes as large as the image.
    void mSetImage(const engine::Ref<engine::Node>& image);
    engine::Node* image() const { return normalPicture(); }
    /// Null when the image is something else.
    engine::Sprite* mGetImageAsSprite() const;

    void setAnimKind(AnimKind kind) { kind_ = kind; }
    /// Does what it says right after it has sprung back, instead of a fifth of a second later.
    void setIsRapid(bool isRapid) { isRapid_ = isRapid; }
    bool getIsRapid() const { return isRapid_; }
    /// Called at the release, before anything else happens.
    void mSetActivateStartCallback(const engine::Callback& started) { started_ = started; }

    /// Whether a button was tapped and is about to do what it says.
    static bool isAnyAnswering();

    void selected() override;
    void unselected() override;
    void activate() override;
    void onExit() override;

private:
    void answer();
    void stopAnswering();

    AnimKind kind_ = AnimKind::PushDown;
    bool isRapid_ = false;
    bool wasLocked_ = false;
    engine::Callback started_;
};
