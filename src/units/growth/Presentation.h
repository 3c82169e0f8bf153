#pragma once

#include "engine/scene/layer.h"
#include "framework/animation/GXSSPlayerKemo.h"

/// Shows how a unit has grown: animations that follow one another, taps anywhere between them, and one end.
///
///     void Fusion::start() { play("fusion.ssd", &unit_, bind(this, &Fusion::waitForTap)); }
///     void Fusion::waitForTap() { addFullScreenButton(bind(this, &Fusion::endExecute), NextMark::Shown); }
class Presentation : public engine::Layer {
public:
    void setCallbak(engine::Callback ended) { ended_ = std::move(ended); }
    /// Tells the owner, who removes it. Only the first call does.
    void endExecute();
    /// Does what a tap anywhere does.
    bool backKey() override;

    /// The mark that asks for a tap.
    static engine::Ref<GXSSPlayerKemo> tapNavigationIcon();

protected:
    /// Ends, and the menus' music goes on.
    void endWithMusic();

    static constexpr int kButtonZ = 10;

    /// Once, in the middle of the screen. `ended` is called also when the file is missing.
    GXSSPlayerKemo* play(const std::string& animation, const GXSSTextureChangeDataKemo* change = nullptr,
                         const engine::Callback& ended = {});

    /// One line of what the unit has gained: "STEM_0002_anime_1.ssd" for a rise of two digits, 0000 for none.
    /// `name` is that of `UnitInAnimation::growth`. Null when there are more digits than the line has room
    /// for.
    GXSSPlayerKemo* playGrowth(const std::string& stem, const std::string& name, int mostDigits,
                               int64_t before, int64_t after);
    /// The unit's soul chips, the new ones last: "STEM_0001_anime_1.ssd" to 0003. Gives the last one; null
    /// without any.
    GXSSPlayerKemo* playSoulChips(const std::string& stem, int64_t before, int64_t after);
    /// The plate on which a growth ends slides in at the foot; then `next` writes on it, above `kPlateZ`.
    void showStatusArea(const engine::Callback& next);
    static constexpr int kPlateZ = 2;

    enum class NextMark { None, Shown };
    /// Takes the place of the one before it.
    void addFullScreenButton(const engine::Callback& tapped, NextMark mark);
    void removeFullScreenButton();

private:
    engine::Callback ended_;
    engine::Weak<engine::Node> button_;
    engine::Callback tapped_; ///< the button's
};
