/*
 * Prints three sizes from the top of the screen down, with a line for the name and one for the
 * numbers. The first and the last are the same design size; the middle one is asked from the view.
 */
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

/// How large the game takes its window to be.
class TestDeviceInfoScene : public gorvanBase::GXScene<TestDeviceInfoScene> {
    void initScene() override
    {
        float y = View::kDesign.height;
        // y drops by 15 before a label is placed, so the first line sits 15 below the upper edge
        // and the six lines take 90.
        for (const auto& [name, size] :
             {std::pair("WinSize", View::kDesign), std::pair("FrameSize", View::get().window()),
              std::pair("DesignResolutionSize", View::kDesign)})
            for (const std::string& line :
                 {std::string(name), fill("width:%f, height:%f", {size.width, size.height})})
                put(this, Label::create(line, "TT_NewCezanne-M", 10), {0, y -= 15}, Anchor::kLowerLeft);
        addChild(GlobalFooter::create(this, FooterView::kNone), MainFrame::kBarsZ, MainFrame::kFooterTag);
    }
};

const RegisteredScreen<TestDeviceInfoScene> registered("TestDeviceInfoScene");

} // namespace
