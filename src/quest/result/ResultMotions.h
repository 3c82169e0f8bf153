#pragma once

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/scene/layer.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

/// How the things of a quest's result come and go, and the type in which they are written. All pages come
/// from the right and leave to the left.
namespace ResultMotions {

inline constexpr const char* kNumberFont = "Formal436BT-Regular";
inline constexpr engine::Colour kOrange{255, 127, 0}, kYellow{255, 255, 0}, kGray{166, 166, 166};
inline constexpr FontDefinition::Shadow kDeepShadow{.offset = {2, -2}, .blur = 2};
inline constexpr engine::Point kOneScreen{320, 0};

/// An animation, with other pictures in the place of its own.
struct Film {
    std::string file;
    engine::Point place = engine::View::kCentre;
    int z = 0;
    GXSSTextureChangeDataKemo change{};
};
GXSSPlayerKemo* playOnce(engine::Node* parent, const Film& film);
GXSSPlayerKemo* playForever(engine::Node* parent, const Film& film);
GXSSTextureChangeDataKemo replacing(std::initializer_list<std::pair<std::string, std::string>> pictures);

engine::Ref<engine::Action> glideTo(float seconds, engine::Point place);
/// To where it stands now.
void slideIn(engine::Node* node, float wait = 0);
// These two remove the node; null does nothing.
void slideOut(engine::Node* node, float seconds, float wait = 0);
void fadeAway(engine::Node* node, float seconds);
/// Unseen until then.
void fadeInAfter(engine::Node* node, float wait, float seconds = 0.5f);
/// Calls back unless the node is gone by then.
void later(engine::Node* node, float seconds, const engine::Callback& then);

/// Slowly darkens all that lies below `z`.
engine::Node* darken(engine::Node* parent, int opacity, int z);

/// What a unit says, wrapped.
engine::Ref<KemoLabelTTF> createSerif(const std::string& line, float width,
                                      FontDefinition::Shadow shadow = kDeepShadow);

} // namespace ResultMotions
