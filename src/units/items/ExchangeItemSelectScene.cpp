#include "units/items/ExchangeItemSelectScene.h"

#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/MainFrame.h"
#include "units/items/ExchangeConfirmation.h"
#include "units/items/LimitBreakerListScene.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<ExchangeItemSelectScene> registered("ExchangeItemSelectScene");

/// The material's price isn't lowered any more.
constexpr int32_t kSaleIsOver = 28000;

constexpr std::string_view kOrigins[] = {"LimitBreakerListScene", "UnitLimitScene", "AbilitySlotLvUpScene",
                                         "UnitAntiSkillScene"};

// What the next exchange is for, and where it leads back to.
GrowthItem::Exchange sWanted;
std::string sOrigin;

} // namespace

bool ExchangeItemSelectScene::canOpen()
{
    return std::ranges::find(kOrigins, ScreenRegister::runningName()) != std::end(kOrigins);
}

void ExchangeItemSelectScene::open(const GrowthItem::Exchange& wanted)
{
    sWanted = wanted;
    sOrigin = ScreenRegister::runningName();
    // The way back builds that screen anew, with what the player has then.
    ScreenRegister::open("ExchangeItemSelectScene");
}

void ExchangeItemSelectScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kDefault, FooterView::kNone);
    MainFrame::showTitle(this, LiteralReader::create("exchange_item").getString("scene_title"));
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    foot->removeBackGround(); // the exchange button brings a higher one
    foot->showBackButton(bind(this, &ExchangeItemSelectScene::backButtonCallback));
    ask(Method::kGet, materialsPath(), &ExchangeItemSelectScene::showContent);
}

bool ExchangeItemSelectScene::isForAbilitySlots()
{
    return sOrigin == "AbilitySlotLvUpScene" ||
           (sOrigin == "LimitBreakerListScene" &&
            LimitBreakerListScene::sSelectedActiveTab == ItemBox::kAbilitySlot);
}

std::string ExchangeItemSelectScene::materialsPath()
{
    return fill("/item_exchange_materials?content_type=%s&content_id=%d",
                {sWanted.contentType, sWanted.contentId});
}

void ExchangeItemSelectScene::showContent(JSON::Value answer)
{
    exchange_.parseItemInfo(answer);
    const Ref<Node> content = Node::create();
    addChild(content);
    content_ = content;
    showExchangeButton();
    showDestinationItem();
    showSourceItem();
    showItemList();
    showSelectorMenu();
    UIAnimation::slidIn(content_);
}

/// After an exchange, and when prices have changed.
void ExchangeItemSelectScene::updateInfos(JSON::Value answer)
{
    exchange_.parseItemInfo(answer);
    if (selected_ >= exchange_.materials.size()) selected_ = kNone;
    if (selected_ != kNone && selected().isMoney()) {
        HeaderData::getData().setMoney(selected().quantity);
        MainFrame::header(this)->getView()->updateMoney(HeaderData::getData().getMoney());
    }
    showItemList();
    choose(selected_);
}

// --- Choosing

void ExchangeItemSelectScene::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    if (args->index != selected_) UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item);
}

void ExchangeItemSelectScene::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (args->index != selected_) choose(args->index);
}

void ExchangeItemSelectScene::choose(size_t material)
{
    selected_ = material;
    picker_->setLimit(selected_ != kNone ? selected().maximum() : 0);
    showDestinationItem();
    showSourceItem();
    showSelectFrame();
    updateSelectorCount(0);
}

void ExchangeItemSelectScene::updateSelectorCount(int count)
{
    picker_->setValue(count);
    picker_->setOffered(ItemExchange::offeredCounts(count, selected_ != kNone ? selected().maximum() : 0));
    button_->setEnabled(count > 0);
    button_->mSetImage(
        Sprite::createOrEmpty(count > 0 ? "cpn_btn_exchange_on.png" : "cpn_btn_exchange_off.png"));
}

// --- The exchange

void ExchangeItemSelectScene::exchangeButtonCallbak()
{
    const Ref<KemoDialog> dialog =
        ExchangeConfirmation::create(exchange_.target, selected(), picker_->value());
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) exchange();
    });
    dialog->mShowDialog(this);
}

void ExchangeItemSelectScene::exchange()
{
    ask(Method::kPost, fill("/item_exchange_materials/%d/exchange", {selected().id}),
        {{"exchange_count", picker_->value()}, {"exchange_rate", selected().exchangeRate}},
        &ExchangeItemSelectScene::didExchange);
}

void ExchangeItemSelectScene::didExchange(JSON::Value answer)
{
    updateInfos(answer);
    const LiteralReader texts = LiteralReader::create("exchange_item");
    gorvanApp::ui::CXToast::showMessage(texts.getString("exchange_completion"), 0, 1);
}

void ExchangeItemSelectScene::httpRefusedCallback(const Refusal& refusal)
{
    const Callback reload =
        bind(this, [this] { ask(Method::kGet, materialsPath(), &ExchangeItemSelectScene::updateInfos); });
    refusal.tell(this, {}, refusal.code == kSaleIsOver && content_ ? reload : Callback());
}

void ExchangeItemSelectScene::backButtonCallback()
{
    ScreenRegister::open(sOrigin);
}
