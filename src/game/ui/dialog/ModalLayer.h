#pragma once

#include "engine/base/callback.h"
#include "engine/render/group_layer.h"
#include "framework/ui/GXInteractionControl.h"
#include "framework/ui/KeypadInteractionControl.h"

/// What lies over a screen and has to be answered first. Dialogs, popups and overlays derive from it:
///
///     class StampCard : public ModalLayer {
///         void build() { …; addChild(menu_); }
///         void show(Node* screen) { takeInput(screen, screen); screen->addChild(this, 50);
///         springUp(bind(…)); } void tapClose() { shrinkAway(bind(this, &StampCard::closed)); } void closed()
///         { giveInputBack(); remove(); }
///     };
///
/// While it has the input, nothing drawn below it takes a touch or hears the back key, neither what was there
/// nor what comes meanwhile. Everything is given back as it was, in whatever order several of these end, and
/// also when one goes away with its screen.
class ModalLayer : public engine::GroupLayer {
public:
    void update(float seconds) override;
    void onExit() override;

protected:
    /// How it comes and goes.
    struct Motion {
        float startScale, fadeInSeconds;
        float endScale, shrinkSeconds;
    };
    static constexpr int kShade = 145;
    static constexpr int kDarkShade = 200;

    explicit ModalLayer(const Motion& motion);

    /// To be called before it's added to the screen. Takes the touches of `parent` and of all below it, but
    /// for layers with the tag, and the back key from all below `keyRoot`.
    void takeInput(engine::Node* parent, int touchableTag, engine::Node* keyRoot);
    void giveTouchesBack();
    void giveBackKeyBack() { keys_.mLoadKeypadInteraction(); }
    /// Also locks what has come, or was switched on, since. Once a frame this happens by itself.
    void keepLocked();

    void springUp(const engine::Callback& opened);
    void shrinkAway(const engine::Callback& closed);
    /// Darkens everything behind it.
    void castShade(int darkness, int z, int tag);

private:
    void lockAgain(engine::Layer& layer);
    void checkWhetherRemoved();
    bool isDrawnBelow(const engine::Node* node) const;

    Motion motion_;
    gorvanBase::GXInteractionControl<ModalLayer> touches_;
    KeypadInteractionControl<ModalLayer> keys_;
    engine::Weak<engine::Node> locked_; ///< the parent whose tree it has locked
    int touchableTag_ = 0;
    uint64_t lastSeen_ = 0; ///< the stage order up to which all layers are known
};
