#include "gacha/draw/TrialNarrowGashaScene.h"

#include "engine/director/view.h"
#include "framework/ui/CXScrollView.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;
using gorvanApp::ui::CXScrollView;

namespace {

const RegisteredScreen<TrialNarrowGashaScene> registered("TrialNarrowGashaScene");

} // namespace

void TrialNarrowGashaScene::mShowContent()
{
    constexpr float kAbove = 60, kBelow = 110;
    const Ref<Sprite> frame = Sprite::createOrEmpty("gasha_frame_select_compensation_result.png");
    const Ref<Node> wallet = createWallet();
    const float height = kAbove + frame->contentSize().height + wallet->contentSize().height + kBelow;

    const Ref<CXScrollView> view = CXScrollView::create(View::kDesign, {View::kDesign.width, height});
    UtilFunc::setScrollViewConfiguration(view);
    put(view->getContainer(), frame, {160, height - kAbove}, Anchor::kTop);
    put(view->getContainer(), wallet, {160, height - kAbove - frame->contentSize().height}, Anchor::kTop);
    fillFrame({.node = frame.get(),
               .questionY = 90,
               .sparkleY = 220,
               .mostUnits = std::numeric_limits<size_t>::max()});
    view->buildScrollView();
    addChild(view, 0, kContentTag);
}

Ref<Node> TrialNarrowGashaScene::createWallet()
{
    constexpr FontDefinition kCount{.size = 13};
    constexpr float kWidth = 40;
    const Ref<Sprite> wallet = Sprite::createOrEmpty("great_wealth_gasha_diaexpression.png");
    put(wallet, KemoLabelTTF::create(std::to_string(TrialVisit::msPaidDPoint), kCount), {150, 46},
        Anchor::kLowerRight)
        ->shortenWidth(kWidth);
    put(wallet, KemoLabelTTF::create(std::to_string(TrialVisit::msFreeDPoint), kCount), {302, 46},
        Anchor::kLowerRight)
        ->shortenWidth(kWidth);
    put(wallet, KemoLabelTTF::create("※有償ダイヤのみで入手できます", {.size = 10}), {160, 11},
        Anchor::kFoot);
    return wallet;
}

void TrialNarrowGashaScene::refreshOffer(JSON::Value answer)
{
    TrialVisit::msFreeDPoint = JSON::getInteger32(answer, "free_dpoint");
    TrialVisit::msPaidDPoint = JSON::getInteger32(answer, "paid_dpoint");
    TrialGashaScene::refreshOffer(answer);
}

const TrialGashaScene::Words& TrialNarrowGashaScene::words() const
{
    static constexpr Words kWords = {
        "有償ダイヤ限定！お試し3連ガシャ", "有償ダイヤを15個使用してユニットを取得しますか?",
        "有償ダイヤを15個使用してユニットを入手しますか?", "所有有償ダイヤ： ", "有償ダイヤが足りません"};
    return kWords;
}

void TrialNarrowGashaScene::reloadScene()
{
    TrialVisit::msPaidDPoint = diamonds_ - TrialVisit::msFreeDPoint;
    replaceScene<TrialNarrowGashaScene>();
}
