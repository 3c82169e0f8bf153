#pragma once

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/scene/layer.h"

#include <gtest/gtest.h>

namespace engine {

/// A running scene without a window. Tests go on frame by frame.
class StageTest : public testing::Test {
protected:
    StageTest()
    {
        director.push(scene);
        frames(1);
    }
    /// All that a test has built dies here, while the members of its fixture still live.
    void TearDown() override
    {
        scene = nullptr;
        director.endNow();
    }

    void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            director.step();
    }
    /// A new child of the scene.
    Ref<Node> node()
    {
        Ref<Node> node = Node::create();
        scene->addChild(node);
        return node;
    }
    /// A callback that counts its calls.
    static Callback count(int& calls)
    {
        return [&calls] { ++calls; };
    }

    Director& director = Director::get();
    Ref<Scene> scene = Scene::create();
};

} // namespace engine
