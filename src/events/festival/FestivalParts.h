#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "events/festival/FestivalInfo.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/label/KemoLabelTTF.h"

// What several layers of the festival show.

/// Counts down to the end of a festival: "27:46:40". It stays at 0.
class FestivalRemainingTimeCountLayer : public engine::Layer {
public:
    /// The text begins at the layer's place and hangs down from it.
    FestivalRemainingTimeCountLayer(uint32_t seconds, float fontSize, engine::Colour colour);

    uint32_t mGetCurrentRemainingTime() const;
    static std::string textFor(uint32_t seconds);

private:
    void mUpdateRemainingTime();

    int64_t end_;         ///< in seconds since 1970
    KemoLabelTTF* label_; // child
};

namespace FestivalParts {

/// A text that begins at its place and hangs down from it.
KemoLabelTTF* write(engine::Node* parent, const std::string& text, float size, engine::Point place,
                    int z = 0);
/// How full the box is: "12/300".
void writeBoxFill(engine::Node* parent, const FestivalInfo& festival, engine::Point place);
/// Stands for the other players, whom the server doesn't name yet.
UserCardInfo createSampleUnit();
engine::Ref<engine::Sprite> createSampleCoin();

} // namespace FestivalParts
