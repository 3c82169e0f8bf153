#include "home/menu/UserInfoLayer.h"

#include "engine/files/files.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Layout : FileSource {
    std::optional<Bytes> read(const std::string&) override
    {
        constexpr std::string_view kPlaces = R"({"type": "LytCustomLayer", "children": [
            {"type": "Sprite", "tag": 1001, "member": "CodeObject", "size": [72, 72]},
            {"type": "Sprite", "tag": 1002, "member": "CodeObject", "size": [186, 34]}]})";
        return Bytes(kPlaces.begin(), kPlaces.end());
    }
};

} // namespace

TEST(UserInfoLayer, HidesThePicturesThatOnlyKeepAPlace)
{
    Files::setSource(std::make_shared<Layout>());
    const Ref<UserInfoLayer> card = UserInfoLayer::create({}, {});
    for (const int place : {1001, 1002})
        EXPECT_EQ(card->getSpriteByTag(place)->opacity(), 0);
    Files::setSource(nullptr);
}
