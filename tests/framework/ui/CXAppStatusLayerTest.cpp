#include "framework/ui/CXAppStatusLayer.h"

#include "engine/files/files.h"
#include "tests/engine/picture.h"
#include "tests/engine/stage.h"
#include "tests/support/Headless.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <gmock/gmock.h>

using namespace engine;
using gorvanApp::ui::CXAppStatusLayer;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class CXAppStatusLayerTest : public StageTest {
protected:
    CXAppStatusLayerTest()
    {
        Files::setFolder(folder_.path());
        stripes(8, 8, {kPaper}).save(folder_ / "letters.png");
        std::ofstream(folder_ / "letters.fnt") << "common lineHeight=20 base=16\n"
                                                  "page id=0 file=\"letters.png\"\n"
                                                  "char id=97 x=0 y=0 width=8 height=8 xadvance=8\n";
    }

    /// What is seen, from the top.
    std::vector<std::string> texts(Node* layer) const
    {
        std::vector<BitmapLabel*> labels;
        for (Node* child : layer->children())
            if (auto* label = as<BitmapLabel>(child)) labels.push_back(label);
        std::ranges::sort(labels, std::greater(), [](Node* label) { return label->position().y; });
        std::vector<std::string> texts;
        for (const BitmapLabel* label : labels)
            texts.push_back(label->text());
        return texts;
    }

    Headless screen_{320, 480};
    TemporaryFolder folder_;
};

} // namespace

TEST_F(CXAppStatusLayerTest, ShowsFiguresAboveTheLastLines)
{
    const auto layer = CXAppStatusLayer::create("letters.fnt", 2);
    ASSERT_TRUE(layer);
    scene->addChild(layer);
    layer->setVisibleMemoryInfo(false);
    for (const char* line : {"a", "aa", "aaa"})
        layer->addLog(CXAppStatusLayer::GREEN, line);
    frames(1);
    EXPECT_THAT(texts(layer), ElementsAre(StartsWith("texcache count="), StartsWith("fps="),
                                          "U:000:000 V:000:000 D:000:000 O:000:000", "aa", "aaa"));
    layer->clearLog();
    layer->setVisibleFpsInfo(false);
    frames(1);
    EXPECT_THAT(texts(layer), ElementsAre(StartsWith("texcache"), StartsWith("U:"), "", ""));
}

TEST_F(CXAppStatusLayerTest, NeedsItsFont)
{
    EXPECT_EQ(CXAppStatusLayer::create("missing.fnt", 2), nullptr);
}
