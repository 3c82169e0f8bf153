#include "engine/files/files.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/layout/KemoMenuItemImage.h"
#include "game/ui/layout/LytBaseLayer.h"
#include "tests/game/ui/Pictures.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr char kProfile[] = R"({"type": "LytCustomLayer", "size": [300, 200], "children": [
  {"type": "KemoLabelTTF", "tag": 1101, "text": "ゆうき", "member": "CodeObject"},
  {"type": "Sprite", "tag": 1201, "image": "edit.png", "position": [20, 30], "member": "CodeObject"},
  {"type": "Sprite", "tag": 1201, "member": "CodeObject"},
  {"type": "Sprite", "tag": 1202, "member": "somebody"},
  {"type": "GXSSPlayerKemo", "tag": 1301, "member": "CodeObject"},
  {"type": "Menu", "position": [0, 0], "children": [
    {"type": "KemoMenuItemImage", "tag": 1, "normal": "edit.png", "onTap": "buttonPressed", "member": "CodeObject"},
    {"type": "KemoMenuItemImage", "tag": 2, "normal": "edit.png", "onTap": "other", "member": "CodeObject"}]}]})";

struct Layouts : FileSource {
    std::optional<Bytes> read(const std::string& name) override
    {
        const std::string text = name == "profile.ccbi" ? kProfile : R"({"type": "Layer"})";
        return Bytes(text.begin(), text.end());
    }
};

struct Profile : LytBaseLayer {
    std::vector<int> setupButtonTagList() override { return {1, 99}; }
};

class LayoutLayer : public testing::Test, public LytBaseLayerDelegate {
protected:
    LayoutLayer()
    {
        paintPictures({"edit.png"});
        Files::setSource(std::make_shared<Layouts>());
        profile->setDelegate(this);
    }
    ~LayoutLayer() override { Files::setSource(nullptr); }
    void callbackButtonPressdLyt(int tag, Node* sender) override { pressed.push_back(sender ? tag : -1); }

    std::vector<int> pressed;
    Ref<Profile> profile = make<Profile>();
};

TEST_F(LayoutLayer, HandsItsPartsToTheCode)
{
    ASSERT_TRUE(profile->initialize("profile.ccbi"));
    EXPECT_EQ(profile->contentSize(), (Size{300, 200}));
    EXPECT_EQ(profile->getLabelByTag(1101)->text(), "ゆうき");
    EXPECT_TRUE(as<GXSSPlayerKemo>(profile->getNodeByTag(1301)));
    EXPECT_EQ(profile->getSpriteByTag(1201)->position(), (Point{20, 30})) << "the first of two";
    EXPECT_FALSE(profile->getNodeByTag(1202)) << "it's for somebody else";
    EXPECT_FALSE(profile->getSpriteByTag(1101));
}

TEST_F(LayoutLayer, TellsOfTheButtonsThatAreForTheCode)
{
    profile->initialize("profile.ccbi");
    for (int tag : {1, 2})
        as<MenuItem>(profile->getNodeByTag(tag))->activate();
    EXPECT_EQ(pressed, std::vector{1});
    EXPECT_TRUE(as<MenuItem>(profile->getNodeByTag(1))->selectedPicture());
    EXPECT_FALSE(as<MenuItem>(profile->getNodeByTag(2))->selectedPicture());
}

TEST_F(LayoutLayer, MakesAButtonOfASprite)
{
    profile->initialize("profile.ccbi");
    int taps = 0;
    const Ref<MenuItemSpriteButton> button = profile->setupMenuItemSpriteButton([&] { ++taps; }, 1201, 7);
    EXPECT_EQ(button->position(), (Point{20, 30}));
    EXPECT_EQ(button->tag(), 7);
    button->activate();
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(profile->setupMenuItemSpriteButton({}, 4711, 7));
}

TEST_F(LayoutLayer, StaysEmptyWithoutALayoutOfTheGame)
{
    for (const char* file : {"other.ccbi", "missing.txt"}) {
        EXPECT_FALSE(profile->initialize(file));
        EXPECT_TRUE(profile->children().empty());
        EXPECT_FALSE(profile->getNodeByTag(1101));
    }
}

} // namespace
