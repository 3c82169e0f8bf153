#include "events/festival/FestivalScene.h"

#include "engine/director/view.h"
#include "events/festival/BattleFierceStartConnection.h"
#include "events/festival/FestivalBattleIDSearchLayer.h"
#include "events/festival/FestivalReadyScene.h"
#include "events/festival/FestivalReliefRequestDetailLayer.h"
#include "events/festival/FestivalVornBoxDetailLayer.h"
#include "framework/core/codec/TextCodec.h"
#include "framework/ui/GXListView.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;

namespace {

const RegisteredScreen<FestivalScene> registered("FestivalScene");

constexpr const char* kTitle = "復活祭リスト";
constexpr Point kMiddle = View::kCentre;
constexpr float kTop = View::kDesign.height;
constexpr float kTabY = kTop - 90;

/// Shows how a festival looks that waits for relief.
const FestivalInfo kWaitingFestival{.festivalId = 999999,
                                    .title = "dummy_title",
                                    .summary = "これは救援待ちデバッグ用ダミーデータです",
                                    .code = "dummy",
                                    .remainingTime = 100'000'000,
                                    .boxItemCount = 999,
                                    .boxMaxCount = 999,
                                    .isInactive = true};

} // namespace

void FestivalScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kFestival1, FooterView::kNone);
    MainFrame::showTitle(this, kTitle);
    MainFrame::showFoot(this, "common", "festival", bind(this, &FestivalScene::mCallBackBackButton));
    mCreateTabMenuLayer();
    mCreateBattleIDSearchLayer();
    ask(Method::kGet, "/festivals", &FestivalScene::mUpdateFestivalsInfo);
}

void FestivalScene::mCreateTabMenuLayer()
{
    const auto tab = [](const std::string& name, float x) {
        return TabBar::Tab{name + "_0001.png", name + "_0002.png", {kMiddle.x + x, kTabY}};
    };
    const Ref<Layer> tabs = Layer::create();
    put(tabs, "cmn_tab_bg.png", {kMiddle.x, kTabY});
    tabs->addChild(TabBar::create({tab("festival_tab_request", -50), tab("festival_tab_battleid", 50)}, mode_,
                                  [this](int chosen) {
                                      mode_ = chosen;
                                      showMode();
                                  }));
    UIAnimation::grow(tabs);
    addChild(tabs, MainFrame::kNavibarZ, kTabsTag); // the list passes below them
}

void FestivalScene::mCreateBattleIDSearchLayer()
{
    const auto search = make<FestivalBattleIDSearchLayer>(FestivalBattleIDSearchLayer::Callbacks{
        [this](const std::string& code) { mConnectFestivalSearch(code); },
        [this](const FestivalInfo& festival, uint32_t seconds) { mShowFestivalDetail(festival, seconds); }});
    search->setVisible(false);
    addChild(search);
    search_ = search;
}

/// Only the chosen one is seen, and nothing of it all below a festival's detail.
void FestivalScene::showMode()
{
    const bool isCovered = child(kDetailTag);
    child(kTabsTag)->setVisible(!isCovered);
    if (Node* requests = child(kRequestsTag)) requests->setVisible(mode_ == kRequests && !isCovered);
    search_->setVisible(mode_ == kBattleID && !isCovered);
}

// --- The list

void FestivalScene::mUpdateFestivalsInfo(JSON::Value answer)
{
    for (const JSON::Value festival : answer.getValue("festivals"))
        festivals_.emplace_back().read(festival);
    festivals_.push_back(kWaitingFestival);
    mCreateReliefRequestListLayer();
    showMode();
}

void FestivalScene::mCreateReliefRequestListLayer()
{
    const Ref<GXListView> list = GXListView::create({0, kTop}, View::kDesign);
    list->setMargin(116, 0, 105, 0);
    list->setItemIntervalV(3);
    for (const FestivalInfo& festival : festivals_)
        list->addItem(make<FestivalReliefRequestBoxLayer>(
            festival,
            [this](const FestivalInfo& tapped, uint32_t seconds) { mShowFestivalDetail(tapped, seconds); }));
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    addChild(list, 0, kRequestsTag);
}

// --- The search

void FestivalScene::mConnectFestivalSearch(const std::string& code)
{
    searchedCode_ = code;
    ask(Method::kGet, "/festivals/search?code=" + gorvanBase::Data::GXURLEncode::encode(code),
        &FestivalScene::mGetSearchResult);
}

void FestivalScene::mGetSearchResult(JSON::Value answer)
{
    if (const JSON::Value found = answer.getValue("festival").asObject()) {
        FestivalInfo festival;
        festival.read(found);
        return search_->mShowSearchResult(festival);
    }
    KemoDialog::createDialogOK(
        fill("検索した結果、\nバトルID：%sは\n見つかりませんでした。", {searchedCode_}))
        ->mShowDialog(this);
}

/// An error that explains itself is told in full. The others have the dialog of all screens.
bool FestivalScene::httpErrorCallback(const FailedRequest& failed)
{
    const JSON::Value answer = failed.connector().answer();
    if (!answer) return false;
    const auto text = [&](const char* key) {
        const JSON::Value value = answer.getValue(key);
        return value.isString() ? value.asString() : value.asNumber();
    };
    KemoDialog::createDialogOK(
        fill("資材投入\n情報の取得に失敗しました\nrequestUrl : %s\nstatus : %s\nerror : %s\n"
             "responseBody : %s\n",
             {failed.connector().url, text("status"), text("error"), failed.connector().body.view()}))
        ->mShowDialog(this);
    return true;
}

// --- All about one

void FestivalScene::mShowFestivalDetail(const FestivalInfo& festival, uint32_t seconds)
{
    if (child(kDetailTag)) return;
    const FestivalReliefRequestDetailLayer::Callbacks callbacks{
        bind(this, [this, id = festival.festivalId] { mCallBackRelieveButton(id); }),
        bind(this, [this, festival] { mCallBackConfirmBoxButton(festival); })};
    addChild(make<FestivalReliefRequestDetailLayer>(festival, seconds, callbacks), 0, kDetailTag);
    MainFrame::showTitle(this, "");
    const Ref<Layer> head = Layer::create();
    put(head, "festival_txt_0001.png", {67, kTop - 52});
    put(head, UnitLooks::number(festival.code, 12), {97, kTop - 45}, Anchor::kUpperLeft);
    put(head, "festival_txt_0002.png", {185, kTop - 52});
    put(head, UnitLooks::number("xxxxxx/xxxxxxx", 12), {210, kTop - 45}, Anchor::kUpperLeft)
        ->shortenWidth(80);
    addChild(head, MainFrame::kNavibarZ, kDetailHeadTag);
    showMode();
}

void FestivalScene::mCallBackRelieveButton(int64_t festivalId)
{
    BattleFierceStartConnection::festivalID = festivalId;
    replaceScene<FestivalReadyScene>();
}

void FestivalScene::mCallBackConfirmBoxButton(const FestivalInfo& festival)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("VORNBOX詳細");
    popup->setLayer(make<FestivalVornBoxDetailLayer>(festival), FestivalVornBoxDetailLayer::kHeight, {0, 0});
    popup->showPopup(this);
}

/// From a festival back to the list, and from there to the units' menu.
void FestivalScene::mCallBackBackButton()
{
    if (!child(kDetailTag)) {
        ScreenRegister::open("UnitMenuScene");
        return;
    }
    removeChild(kDetailTag);
    removeChild(kDetailHeadTag);
    MainFrame::showTitle(this, kTitle);
    showMode();
}
