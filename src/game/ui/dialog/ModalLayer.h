#pragma once

#include "engine/base/callback.h"
#include "engine/render/group_layer.h"
#include "framework/ui/GXInteractionControl.h"
#include "framework/ui/KeypadInteractionControl.h"
#include "framework/ui/Observable.h"

/// What lies over a screen and has to be answered first. Dialogs, popups and overlays derive from it:
///
///     void StampCard::show(Node* screen)
///     {
///         takeInput(screen);
///         screen->addChild(this, 50);
///         springUp(bind(this, &StampCard::opened));
///     }
///     void StampCard::tapClose() { shrinkAway(bind(this, [this] { remove(); })); }
///
/// While it has the input, nothing drawn below it takes a touch or hears the back key, neither what was there
/// nor what comes meanwhile. Everything is given back as it was, in whatever order several of these end, and
/// also when one goes away with its screen.
class ModalLayer : public engine::GroupLayer, public gorvanBase::Covering {
public:
    /// Used up, so that the screen doesn't leave under it.
    bool backKey() override { return true; }
    void update(float seconds) override;
    void onExit() override;
    bool coversWhatIsBelow() const override { return locked_; }

protected:
    /// How it comes and goes.
    struct Motion {
        float startScale, fadeInSeconds;
        float endScale, shrinkSeconds;
    };
    static constexpr Motion kDialogMotion{
        .startScale = 0.2f, .fadeInSeconds = 0.4f, .endScale = 0.7f, .shrinkSeconds = 0.18f};
    static constexpr int kShade = 145;
    static constexpr int kDarkShade = 200;

    explicit ModalLayer(const Motion& motion);

    static constexpr int kNobody = gorvanBase::InteractionControl::kNobody;

    /// To be called before it's added to the screen. Takes the touches of `parent` and of all below it, but
    /// for layers with the tag, and the back key from all below `keyRoot`, which is `parent` when it's null.
    void takeInput(engine::Node* parent, int touchableTag = kNobody, engine::Node* keyRoot = nullptr);
    void giveTouchesBack();
    void giveBackKeyBack();
    /// Also locks what has come, or was switched on, since. Once a frame this happens by itself.
    void keepLocked();

    void springUp(const engine::Callback& opened);
    void shrinkAway(const engine::Callback& closed);
    /// Darkens everything behind it.
    void castShade(int darkness, int z, int tag);

private:
    void letGoOfThoseAbove();
    void lockAgain(engine::Layer& layer);
    void checkWhetherRemoved();
    bool isDrawnBelow(const engine::Node* node) const;

    Motion motion_;
    gorvanBase::GXInteractionControl<ModalLayer> touches_;
    KeypadInteractionControl<ModalLayer> keys_;
    engine::Weak<engine::Node> locked_; ///< the parent whose tree it has locked now
    int touchableTag_ = 0;
    uint64_t lastSeen_ = 0; ///< the stage order up to which all layers are known
};
