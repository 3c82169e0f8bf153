/*
 * Writes small layout files into memory, lets `LayoutReader` build node trees from them and checks
 * what comes out. The fixture replaces the global file source and registers one texture by name,
 * then takes both back when a test ends. During a read, member names go to a `MemberAssigner` and
 * tap names to a `TapResolver`; `Screen` plays both parts and notes what it was asked. The tests
 * cover a good layout, a root with its own loader, and damaged input.
 */
#include "engine/files/files.h"
#include "engine/layout/reader.h"
#include "engine/render/texture.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr const char* kLayout = R"({"type": "Layer", "size": [320, 200], "children": [
  {"type": "Sprite", "tag": 1201, "z": 1, "position": [20, 30], "anchor": [0, 0], "member": "title"},
  {"type": "Label", "tag": 1102, "text": "", "font": "body", "fontSize": 12, "box": [270, 0], "member": "text"},
  {"type": "Mystery", "tag": 5, "wobble": 3},
  {"type": "Menu", "position": [0, 0], "children": [
    {"type": "ImageItem", "tag": 1003, "opacity": 90, "normal": "go.png", "onTap": "pressed"},
    {"type": "ImageItem", "tag": 1004, "onTap": "unknown"}]}]})";

/// One file in memory.
struct OneFile : FileSource {
    std::string text;
    std::optional<Bytes> read(const std::string& name) override
    {
        if (name != "panel.layout") return std::nullopt;
        return Bytes(text.begin(), text.end());
    }
};

struct Screen : MemberAssigner, TapResolver {
    std::vector<std::string> members;
    int taps = 0;
    bool assign(const std::string& name, Node* node) override
    {
        members.push_back(name + " " + std::to_string(node->tag()));
        return true;
    }
    Callback resolve(const std::string& name) override
    {
        // A null callback is the answer for a name the screen doesn't know, as for "unknown" in
        // the layout.
        if (name != "pressed") return nullptr;
        return [this] { ++taps; };
    }
};

class LayoutReaderTest : public testing::Test {
protected:
    LayoutReaderTest()
    {
        write(kLayout);
        // The in-memory source serves no pictures, so "go.png" must already be registered. Four
        // bytes for each of 2 x 2 pixels make the 16.
        Textures::add("go.png", Image(2, 2, Bytes(16)));
    }
    ~LayoutReaderTest() override
    {
        // Source and textures are global and would reach into the next test.
        Files::setSource(nullptr);
        Textures::removeAll();
    }
    static void write(std::string text)
    {
        auto file = std::make_shared<OneFile>();
        file->text = std::move(text);
        Files::setSource(file);
    }
};

} // namespace

TEST_F(LayoutReaderTest, BuildsTheTreeAndBindsMembersAndButtons)
{
    Screen screen;
    const Ref<Node> root = LayoutReader().read("panel.layout", &screen, &screen);
    ASSERT_TRUE(as<Layer>(root.get()));
    EXPECT_EQ(root->contentSize(), (Size{320, 200}));
    EXPECT_EQ(root->child(1201)->position(), (Point{20, 30}));
    EXPECT_EQ(root->child<Label>(1102)->fontSize(), 12);
    EXPECT_TRUE(root->child(5)) << "an unknown type is a plain node";
    EXPECT_THAT(screen.members, ElementsAre("title 1201", "text 1102"));

    // Children stand in drawing order: the sprite's z of 1 puts it last, so the menu, fourth in
    // the text, has index 2.
    Node* menu = root->children()[2];
    EXPECT_EQ(menu->child<MenuItem>(1003)->normalPicture()->opacity(), 90);
    menu->child<MenuItem>(1003)->activate();
    // This item has neither a picture nor a known callback; tapping it must do nothing, so the
    // count stays at 1.
    menu->child<MenuItem>(1004)->activate();
    EXPECT_EQ(screen.taps, 1);
}

TEST_F(LayoutReaderTest, ARootThatCollectsMembersIsAskedFirst)
{
    struct Collector : Layer, MemberAssigner {
        std::vector<Node*> nodes;
        bool assign(const std::string& name, Node* node) override
        {
            // False passes the member on to the screen, which therefore hears of "text" but not of
            // "title".
            if (name == "title") nodes.push_back(node);
            return name == "title";
        }
    };
    struct CollectorLoader : LayerLoader {
        Ref<Node> create() const override { return make<Collector>(); }
    };
    LoaderLibrary library;
    library.add("Collector", std::make_unique<CollectorLoader>());
    library.add("Collector", std::make_unique<NodeLoader>()); // too late
    std::string layout = kLayout;
    // The first "Layer" in the text is the root's type.
    write(layout.replace(layout.find("Layer"), 5, "Collector"));

    Screen screen;
    const Ref<Node> root = LayoutReader(library).read("panel.layout", &screen, &screen);
    EXPECT_THAT(as<Collector>(root.get())->nodes, ElementsAre(root->child(1201)));
    EXPECT_THAT(screen.members, ElementsAre("text 1102"));
}

TEST_F(LayoutReaderTest, GivesNothingForDamagedFiles)
{
    EXPECT_FALSE(LayoutReader().read("missing.layout"));
    const std::string whole = kLayout;
    // Each prefix stops before the closing brace, and length 0 is an empty file.
    for (size_t length = 0; length < whole.size(); length += 41) {
        write(whole.substr(0, length));
        EXPECT_FALSE(LayoutReader().read("panel.layout"));
    }
    // Well-formed JSON whose values have the wrong types still gives a tree.
    write(R"({"type": 3, "size": "big", "children": [1, {"scale": []}]})");
    EXPECT_TRUE(LayoutReader().read("panel.layout"));
}
