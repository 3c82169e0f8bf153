#include "units/items/UnitLimitBreakItemPopup.h"

#include "game/core/text/KeywordToText.h"
#include "units/items/ExchangeItemSelectScene.h"
#include "units/items/LimitBreakerListPopupLayer.h"

using namespace engine;

UnitLimitBreakItemPopup* UnitLimitBreakItemPopup::createUI(RequestFront& front, const GrowthItem& item,
                                                           const Callback& closed)
{
    const Ref<UnitLimitBreakItemPopup> popup = make<UnitLimitBreakItemPopup>(item);
    popup->setCloseButtonCallback(closed);
    popup->showPopup(front.screen());
    if (!item.detailPath.empty())
        front.ask(RequestFront::Method::kGet, item.detailPath,
                  {popup.get(), &UnitLimitBreakItemPopup::parseShowLimitBreaker});
    return popup;
}

bool UnitLimitBreakItemPopup::init()
{
    setTitle(commonText("limit_breaker_title"));
    const auto detail = make<LimitBreakerListPopupLayer>(item_);
    if (item_.exchange.contentId > 0 && ExchangeItemSelectScene::canOpen())
        detail->addExchangeContent(bind(this, &UnitLimitBreakItemPopup::pushExchangeButtonCallback));
    setLayer(detail, LimitBreakerListPopupLayer::heightFor(item_), {0, -20});
    detail_ = detail;
    return CommonPopupLayer::init();
}

void UnitLimitBreakItemPopup::parseShowLimitBreaker(JSON::Value answer)
{
    std::vector<RewardQuestInfo> quests;
    for (JSON::Value quest : answer.getValue("quests"))
        quests.push_back(RewardQuestInfo::create(quest));

    if (item_.isFromCampaign)
        detail_->mShowHowToGetOnSPCampaign();
    else if (quests.empty())
        detail_->mDeleteInfoLabel();
    else
        detail_->mShowHowToGetOnSPQuest(quests);
}

void UnitLimitBreakItemPopup::pushExchangeButtonCallback()
{
    noAnimationclose();
    ExchangeItemSelectScene::open(item_.exchange);
}
