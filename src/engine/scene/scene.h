#pragma once

#include "engine/scene/node.h"

namespace engine {

/// The root of a screen's tree, as large as the design area. The `Director` shows one at a time.
class Scene : public Node {
public:
    static Ref<Scene> create() { return make<Scene>(); }
    Scene();
};

} // namespace engine
