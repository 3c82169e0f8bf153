#pragma once

#include "engine/scene/layer.h"

#include <string>
#include <vector>

namespace ZynTest {

/// Loads pictures one after the other, and shows how long each has taken. A tap removes it.
///
///     Ref<ZynTest::TextureTest> test = ZynTest::TextureTest::create();
///     test->mSetTextureName("zyn_stage_0005.png");
///     if (test->mRun()) addChild(test);
class TextureTest : public engine::Layer {
public:
    static engine::Ref<TextureTest> create() { return engine::make<TextureTest>(); }

    void mSetTextureName(const std::string& picture) { pictures_.push_back(picture); }
    /// False, and nothing is shown, without a picture.
    bool mRun();

    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch*) override { remove(); }

protected:
    bool init() override;

private:
    std::vector<std::string> pictures_;
};

} // namespace ZynTest
