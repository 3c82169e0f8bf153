#pragma once

#include "engine/scene/layer.h"

struct HonorInfo;

/// The plate with a player's honorary title, as large as its frame.
class HonorLayer : public engine::Layer {
public:
    static engine::Ref<HonorLayer> create(const HonorInfo& honor) { return engine::make<HonorLayer>(honor); }
    explicit HonorLayer(const HonorInfo& honor);
};
