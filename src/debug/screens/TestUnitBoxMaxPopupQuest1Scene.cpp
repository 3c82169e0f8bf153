/*
 * Builds a framed screen with a back button and opens the popup of a full box when its button is
 * tapped, with the fixed number 1000. Nothing pops up by itself at the start.
 */
#include "debug/screens/PopupButton.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/dialog/QuestUnitMaxPopupLayer.h"
#include "game/ui/layer/MainFrame.h"

namespace {

/// The popup that tells of a full unit box.
class TestUnitBoxMaxPopupQuest1Scene : public gorvanBase::GXScene<TestUnitBoxMaxPopupQuest1Scene> {
    void initScene() override
    {
        MainFrame::addBars(this, FooterView::kNone);
        MainFrame::showTitle(this, "");
        MainFrame::showBareFoot(this)->showBackButton(
            engine::bind(this, [] { ScreenRegister::open("DebugScene"); }));
        // One layer above the bars, so that they don't cover the button.
        addChild(createPopupButton(
                     engine::bind(this, [this] { QuestUnitMaxPopupLayer::showOverfull(this, 1000); })),
                 MainFrame::kBarsZ + 1);
    }
};

const RegisteredScreen<TestUnitBoxMaxPopupQuest1Scene> registered("TestUnitBoxMaxPopupQuest1Scene");

} // namespace
