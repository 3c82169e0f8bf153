// What the gachas say about themselves: rates, bonuses, pages of the help, and what the law wants.

#include "gacha/top/GashaIndexScene.h"

#include "engine/director/view.h"
#include "gacha/offers/CeeLoDetailLayerCreater.h"
#include "gacha/offers/GashaDetailLayer.h"
#include "gacha/offers/GashaHelpInfoLayer.h"
#include "gacha/offers/GashaPackBonusHelp.h"
#include "gacha/offers/GashaTexts.h"
#include "game/core/text/fill.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/RegulationLayer.h"
#include "game/ui/help/HelpDetailPopup.h"
#include "game/ui/help/ShowCeeLoHelpPopUp.h"

using namespace engine;

// Rates
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::gashaDetailButtonCallback(GashaAttributeUtil::MenuItem* button)
{
    if (button && button->attribute)
        ask(Method::kGet, fill("/gashas/%d/draw_probability", {button->attribute->id}),
            &GashaIndexScene::showGashaDetailPopup);
}

void GashaIndexScene::showGashaDetailPopup(JSON::Value answer)
{
    GashaDetailLayer rates;
    rates.createGashaDetailData(answer);
    showDetailPopup(rates.createGashaDetailPopup(), 400, {0, 32});
}

void GashaIndexScene::didTapCeeLoDetail()
{
    ask(Method::kGet, fill("/ceelos/%d/detail", {offers_.ceeLo->id}), &GashaIndexScene::showCeeLoDetailPopup);
}

void GashaIndexScene::showCeeLoDetailPopup(JSON::Value answer)
{
    CeeLoDetailLayerCreater details;
    details.setDetailData(answer);
    details.setMaxTime(offers_.ceeLo->maxDrawableTime.value_or(0));
    showDetailPopup(details.createLayer(), details.getHeight(), {details.getX(), 52});
}

/// Null, and nothing opens, without a content.
Ref<CommonPopupLayer> GashaIndexScene::showDetailPopup(const Ref<Node>& content, float height, Point place)
{
    if (!content) return nullptr;
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(Gasha::Msg::kGashaDetail);
    popup->setLayer(content, height, place);
    popup->showPopup(this);
    return popup;
}

// Help
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::preCreateGashaInfoPopupCallback()
{
    constexpr int kHowToPlay = 1, kAboutGachas = 75;
    ask(Method::kGet, fill("/help_categories/%d/helps/%d.json", {kHowToPlay, kAboutGachas}),
        &GashaIndexScene::showHelpPage);
}

void GashaIndexScene::showHelpPage(JSON::Value answer)
{
    const JSON::Value help = answer.getValue("help");
    HelpDetailPopup::mShowContents(this, JSON::getString(help, "title"), JSON::getString(help, "body"));
}

void GashaIndexScene::showHelpImage(const char* picture)
{
    HelpImageLayer::create(picture)->showHelp(this);
}

void GashaIndexScene::createHelpBonusCallback()
{
    showHelpImage(HelpImageLayer::kBonusGasha);
}

void GashaIndexScene::createHelpBeginnersGashaCallback()
{
    showHelpImage(HelpImageLayer::kBeginnersGasha);
}

void GashaIndexScene::createHelpTrialCallback()
{
    showHelpImage(HelpImageLayer::kBonusTrialGasha);
}

void GashaIndexScene::createHelpTrialNarrowCallback()
{
    showHelpImage(HelpImageLayer::kBonusTrialNarrowGasha);
}

/// By what is certain after so many draws. Other packs have nothing to explain.
void GashaIndexScene::createHelpFixedBonusCallback()
{
    if (!bonusPack_) return;
    const auto isPromised = [](const std::vector<int64_t>& counts) {
        return !counts.empty() && counts.front() > 0;
    };
    if (isPromised(bonusPack_->pickUpBonusContentsCount))
        GashaHelpInfoLayer::create()->showHelp(this, GashaHelpInfoSuperAdventContents(), *bonusPack_);
    else if (isPromised(bonusPack_->rarityBonusContentsCount))
        GashaHelpInfoLayer::create()->showHelp(this, GashaHelpInfoAdventContents(), *bonusPack_);
}

void GashaIndexScene::createHelpGashaPackBonusCallback(MenuItem* button)
{
    if (bonusPack_) GashaPackBonusHelp::show(this, *bonusPack_, button->tag());
}

void GashaIndexScene::didTapCeeLoHelp()
{
    ShowCeeLoHelpPopUp(this);
}

// The law
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showTokushoButton()
{
    constexpr float kMiddle = 20, kBelow = 100;
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        Gasha::Image::kTokuShoBtn, bind(this, &GashaIndexScene::createTokushoPopupCallback));
    button->setPosition(View::kCentre.x, kMiddle);
    const Ref<Node> item = Node::create();
    item->setContentSize({View::kDesign.width, button->contentSize().height});
    item->addChild(KemoScrollMenu::create({button}));
    list_->addItem(item);
    showSpace(kBelow);
}

void GashaIndexScene::createTokushoPopupCallback()
{
    ItemRegulationLayer::show(this);
}
