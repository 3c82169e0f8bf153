#include "home/bonus/LimitedLoginBonusLayer.h"

#include "engine/files/files.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct EmptyLayouts : FileSource {
    std::optional<Bytes> read(const std::string&) override
    {
        constexpr std::string_view kLayout = R"({"type": "LytCustomLayer"})";
        return Bytes(kLayout.begin(), kLayout.end());
    }
};

} // namespace

TEST(LimitedLoginBonusLayer, IsNotThereWithoutTheLabelsOfItsLayout)
{
    Files::setSource(std::make_shared<EmptyLayouts>());
    EXPECT_FALSE(LimitedLoginBonusLayer::create({}));
    Files::setSource(nullptr);
}
