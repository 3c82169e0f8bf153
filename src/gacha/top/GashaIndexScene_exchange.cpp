// The doors to the shops in which gachas' rings, tickets and points are spent.

#include "gacha/top/GashaIndexScene.h"

#include "gacha/offers/GashaTexts.h"
#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;
using namespace Gasha;

namespace {

constexpr float kGap = 10;

/// A banner with the number of things that the player could pay with.
Ref<Node> createTradingFrame(const std::string& picture, int count, float labelHeight)
{
    const Ref<Node> frame = Node::create();
    const Sprite* banner = put(frame, picture, {}, Anchor::kLowerLeft);
    frame->setContentSize(banner->contentSize());
    put(frame, KemoLabelTTF::create(std::to_string(count), "TT_NewCezanne-B", 14),
        {middleOf(banner).x, labelHeight});
    return frame;
}

/// `x`: to the right of the frame's middle.
void addExchangeSceneBtn(Node* frame, const char* picture, float x, const Callback& tapped)
{
    constexpr float kFoot = 23;
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setAnchor(Anchor::kLowerLeft);
    button->setPosition(middleOf(frame).x + x, kFoot);
    frame->addChild(MenuSpriteButtonKemo::create({button}));
}

/// To one of the exchanges that the server describes.
void openPlace(const CommonTradeTabParameter& place, int returnTab)
{
    if (place.id == 0) return;
    ExchangeVisit::s_exchange_key = place.id;
    ExchangeVisit::s_exchange_place = place.exchangePlace;
    ExchangeVisit::s_exchange_return_id = returnTab;
    ScreenRegister::open("ExchangeCommonScene");
}

} // namespace

void GashaIndexScene::showTrading()
{
    showPlatinumRingTradingBooth();
    showGlimrockRingTradingBooth();
}

void GashaIndexScene::showPlatinumRingTradingBooth()
{
    constexpr float kLabel = 104, kShop = 22, kPlace = -132;
    const Ref<Node> frame = createTradingFrame(offers_.platinumRingImage, offers_.platinumRingCount, kLabel);
    if (offers_.platinumRingImage != Gasha::Image::kPlatinumRingCommingSoon) {
        addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchange, kShop,
                            [] { ScreenRegister::open("PlatinumRingExchangeScene"); });
        if (offers_.isPlatinumPlaceOpen)
            addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchangeSpecial, kPlace,
                                [place = offers_.platinumPlace] { openPlace(place, GashaVisit::kRingsTab); });
        else
            addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchangeSpecialDisable, kPlace, {});
    }
    list_->addItem(frame);
    showSpace(kGap);
}

void GashaIndexScene::showGlimrockRingTradingBooth()
{
    constexpr float kLabel = 104, kShop = 50;
    const Ref<Node> frame = createTradingFrame(offers_.ringImage, offers_.ringCount, kLabel);
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kShop,
                        [] { ScreenRegister::open("RingExchangeScene"); });
    list_->addItem(frame);
    showSpace(kGap);
}

void GashaIndexScene::showTimeAttackTradingBooth()
{
    constexpr float kLabel = 96, kShop = 50;
    const Ref<Node> frame =
        createTradingFrame(Gasha::Image::kTimeAttackExtBnr, offers_.timeAttackPoint, kLabel);
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kShop, [] {
        ExchangeVisit::sReturnPlace = ExchangeVisit::kGashaIndex;
        ScreenRegister::open("TimeAttackExchangeScene");
    });
    list_->addItem(frame);
    showSpace(kGap);
}

void GashaIndexScene::showCommonTradingBooth(const CommonTradeTabParameter& place)
{
    constexpr float kLabel = 90, kShop = 50;
    const Ref<Node> frame = createTradingFrame(place.entranceImg, place.exchangeItemNum, kLabel);
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kShop,
                        [place] { openPlace(place, place.exchangePlace + GashaVisit::kExchangePlaces); });
    list_->addItem(frame);
    showSpace(kGap);
}

void GashaIndexScene::mFriendPointCallback()
{
    ExchangeVisit::sFriendPoint = offers_.friendPoint;
    ScreenRegister::open("FriendPointExchangeScene", ScreenChange::Push);
}

void GashaIndexScene::moveToSsrExchangePlace(const PaymentGashaBeginnersInfo& gasha, const std::string& term)
{
    ExchangeVisit::SetBeginnersGashaInfo(gasha.id, gasha.questExchangeItemNum, term);
    ScreenRegister::open("SelectSSRExchangeScene", ScreenChange::Push);
}

void GashaIndexScene::didTapCeeLoExchangePlace()
{
    ExchangeVisit::setExchangeInfo(offers_.ceeLo->questExchangeItems, offers_.ceeLo->endAtExchangePlace);
    ScreenRegister::open("CeeLoTicketExchangeScene", ScreenChange::Push);
}
