#include "engine/director/view.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr FontDefinition::Shadow kShadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2};

/// How many of the player's diamonds were paid for, and how many were given.
class DiamondHistoryScene : public gorvanBase::GXScene<DiamondHistoryScene>,
                            public HttpJsonloaderDelegate<DiamondHistoryScene> {
    static constexpr int kFrameTag = 1;

    void initScene() override
    {
        MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
        MainFrame::showTitle(this, "ダイヤ内訳");
        MainFrame::showBareFoot(this)->showBackButton(bind(this, [] { popScene(); }));
    }

    /// Also after a visit to the shop.
    void onShown() override
    {
        ask(Method::kGet, "/dpoint/user_point_details/android", &DiamondHistoryScene::mCreateFrame);
    }

    void mCreateFrame(JSON::Value answer)
    {
        const auto texts = JSON::parseFile("diamond_history.json");
        const auto text = [&](const char* key) {
            return texts ? JSON::getString(texts->getRoot(), key) : std::string();
        };
        removeChild(kFrameTag);
        Sprite* frame = put(this, "dia_breakdown_bg.png", {View::kCentre.x, View::kDesign.height - 80},
                            Anchor::kTop, 0, kFrameTag);

        constexpr float kWidth = View::kDesign.width - 50;
        const auto write = [&](const std::string& line, FontDefinition looks, Point place) {
            looks.shadow = kShadow;
            put(frame, KemoLabelTTF::create(line, looks), place);
        };
        const auto writeCount = [&](const char* format, const char* key, Point place) {
            write(fill(format, {JSON::getInteger32(answer, key)}), {.font = "TT_NewCezanne-B", .size = 14},
                  place);
        };
        write(text("top"), {.size = 13, .box = {kWidth, 0}}, {165, 220});
        writeCount("%d個", "free_point", {165, 153});
        writeCount("%d\b個", "paid_point", {165, 93});
        write(text("bottom"), {.size = 12, .box = {kWidth, 0}, .colour = {255, 105, 0}}, {165, 50});
    }
};

const RegisteredScreen<DiamondHistoryScene> registered("DiamondHistoryScene");

} // namespace
