#include "title/notices/GameRegulationScene.h"

#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "title/notices/RegulationScene.h"
#include "title/notices/TermsPopup.h"

using namespace engine;

static const RegisteredScreen<GameRegulationScene> registered("GameRegulationScene");

void GameRegulationScene::initScene()
{
    constexpr Colour kRed{255, 0, 0};
    const auto popup = make<TermsPopup>(View::kDesign.height - 145);
    popup->addText("本サービスは、規約に同意して利用を開始してください。");
    popup->skip(10);
    popup->addText("また、未成年の方は、親権者の同意が必要です。");
    popup->skip(10);
    popup->addText("※ないようがわからないかたはおうちのひとにがめんをみせてください。");
    popup->skip(10);
    popup->addButton("kiyaku_btn_0001.png", bind(this, [] { pushScene<RegulationScene>(); }));
    popup->skip(10);
    popup->addCentredText("規約に同意の上", kRed);
    popup->addCentredText("本サービスの利用を開始する。", kRed);
    popup->skip(20);
    popup->addButton("kiyaku_btn_0002.png", bind(this, [] { ScreenRegister::open("TopScene"); }));
    addChild(popup);
}
