#pragma once

#include "engine/sprite/free_quad.h"

namespace Zyn {

/// A picture that is stretched between any four corners.
class AreaView : public engine::FreeQuad {
public:
    /// Null when there is no such picture.
    static engine::Ref<AreaView> create(const std::string& picture)
    {
        return engine::make<AreaView>(picture);
    }
    /// An empty one.
    static engine::Ref<AreaView> create() { return engine::make<AreaView>(); }
    using FreeQuad::FreeQuad;

    /// In the node's own space: lower left, lower right, upper left, upper right.
    void mSetVertex(const engine::Quad& corners) { setCorners(corners); }
};

} // namespace Zyn
