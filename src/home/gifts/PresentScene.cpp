#include "home/gifts/PresentScene.h"

#include "engine/director/view.h"
#include "game/core/config/DateLineData.h"
#include "game/core/handover/HomeState.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "home/gifts/PresentIndexLayer.h"

#include <algorithm>

using namespace engine;

static const RegisteredScreen<PresentScene> registered("PresentScene");

void PresentScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, "メッセージBOX");
    if (!isLesson_) {
        MainFrame::showFoot(this, "menu", "preset");
        MainFrame::foot(this)->showOptionButton(sortPicture(), bind(this, &PresentScene::mSortTypeChange));
    }
    const Ref<PresentIndexLayer> list = make<PresentIndexLayer>([this](size_t index) { showPopup(index); });
    addChild(list);
    list_ = list;
}

/// Also after a screen above this one has made room.
void PresentScene::onShown()
{
    HomeState::sKnowsGifts = true;
    getDataFromServer();
}

void PresentScene::onExit()
{
    HomeState::sbFirstMessageBox = false;
}

// --- The list

void PresentScene::getDataFromServer()
{
    ask(Method::kGet, "/gifts", &PresentScene::showPresents);
}

void PresentScene::showPresents(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
    DateLineData::sharedData().setForceReturnTime(answer);
    if (answer.getValue("gasha_point").isNumber())
        MainFrame::footer(this)->getView()->updateBadgeGasha(JSON::getInteger32(answer, "gasha_point"));
    HomeState::sGiftCount = JSON::getInteger32(answer, "gift_count");
    gifts_ = readPresentInfo(answer);
    sortPresentInfo(gifts_, sort_);
    // Its guide speaks of a unit and points at the first gift, whatever has come since.
    if (isLesson_)
        std::ranges::stable_partition(gifts_,
                                      [](const PresentInfo& one) { return one.gift.contentType == "Card"; });
    list_->refreshPresentIndex(gifts_);
    isLesson_ ? mShowTutorial() : showReceiveAllButton();
}

const char* PresentScene::sortPicture() const
{
    return sort_ == PresentSort::New ? "supporter_cmn_sort_new.png" : "cmn_sort_notreceived.png";
}

void PresentScene::mSortTypeChange()
{
    sort_ = sort_ == PresentSort::New ? PresentSort::Receivable : PresentSort::New;
    MainFrame::foot(this)->changeOptionPicture(sortPicture());
    sortPresentInfo(gifts_, sort_);
    list_->refreshPresentIndex(gifts_);
}

void PresentScene::showReceiveAllButton()
{
    const bool isOn = std::ranges::any_of(gifts_, &PresentInfo::isWaitingGift);
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        isOn ? "massage_btn_collectivelyreceive_on.png" : "massage_btn_collectivelyreceive_off.png",
        bind(this, &PresentScene::mCallBackAllReceiveButton));
    button->setEnabled(isOn);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    menu->setTouchPriority(BarPriority::kFootButtons); // the strip that it stands on comes anew with the list
    put(menu, button, {View::kDesign.width, View::kDesign.height - 83}, Anchor::kRight);
    removeChild(kReceiveAllTag);
    addChild(menu, MainFrame::kNavibarZ, kReceiveAllTag);
}
