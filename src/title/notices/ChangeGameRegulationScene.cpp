#include "title/notices/ChangeGameRegulationScene.h"

#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "title/notices/RegulationScene.h"
#include "title/notices/TermsPopup.h"

using namespace engine;

static const RegisteredScreen<ChangeGameRegulationScene> registered("ChangeGameRegulationScene");

void ChangeGameRegulationScene::initScene()
{
    const auto popup = make<TermsPopup>(View::kDesign.height - 165);
    popup->addText("≪利用規約変更のお知らせ≫");
    popup->skip(30);
    popup->addText("今般、本サービスの規約を一部変更いたしました。");
    popup->skip(10);
    popup->addText("本サービスのご利用を継続される前に、変更後の規約を必ずご確認ください。");
    popup->skip(10);
    popup->addButton("kiyaku_btn_0001.png", bind(this, [] { pushScene<RegulationScene>(); }));
    popup->skip(10);
    popup->addButton("cmn_btn_ok.png", bind(this, [] { ScreenRegister::open("MyPageScene"); }));
    addChild(popup);
}
