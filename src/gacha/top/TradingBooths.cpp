/*
 * Builds the rows of a list that lead to the exchange shops, and opens further shops for rows
 * built elsewhere. A row is a banner with a count on it and a gap below, both added to the
 * caller's list; its buttons are put onto the frame once the list has it. Where a shop must be
 * told something, the tap writes it to the statics of ExchangeVisit before ScreenRegister::open,
 * so that it's there whenever the shop gets built. The rows open their shops in the default way,
 * while the last three functions push theirs.
 */
#include "gacha/top/TradingBooths.h"

#include "gacha/offers/GashaTexts.h"
#include "game/core/handover/ExchangeVisit.h"
#include "game/core/handover/GashaVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

/// Where a booth's only button stands, from its middle.
constexpr float kOnlyShop = 50;

/// A banner with the number of things that the player could pay with.
Ref<Node> createTradingFrame(const std::string& picture, int count, float labelHeight)
{
    const Ref<Node> frame = Node::create();
    const Sprite* banner = put(frame, picture, {}, Anchor::kLowerLeft);
    // The buttons are placed from the middle of the frame later, so the frame must be as wide as
    // its banner.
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
    // With this anchor the position is that of the button's lower left corner: an `x` of 22 starts
    // the button 22 to the right of the frame's middle, one of -132 starts it 132 to the left.
    button->setAnchor(Anchor::kLowerLeft);
    button->setPosition(middleOf(frame).x + x, kFoot);
    frame->addChild(KemoScrollMenu::create({button}));
}

/// To one of the exchanges that the server describes.
void openPlace(const CommonTradeTabParameter& place, int returnTab)
{
    // A place without an id opens nothing, and what an earlier visit left in ExchangeVisit stays
    // as it was.
    if (place.id == 0) return;
    ExchangeVisit::s_exchange_key = place.id;
    ExchangeVisit::s_exchange_place = place.exchangePlace;
    ExchangeVisit::s_exchange_return_id = returnTab;
    ScreenRegister::open("ExchangeCommonScene");
}

// Each booth takes two items of the list, itself and the gap, which matters to whoever counts or
// indexes them.
void addBooth(GXListView* list, const Ref<Node>& frame)
{
    constexpr Size kGap{320, 10};
    const Ref<Node> gap = Node::create();
    gap->setContentSize(kGap);
    list->addItem(frame);
    list->addItem(gap);
}

} // namespace

void TradingBooths::showPlatinumRingTradingBooth(GXListView* list, const GashaOffers& offers)
{
    constexpr float kLabel = 104, kShop = 22, kPlace = -132;
    const Ref<Node> frame = createTradingFrame(offers.platinumRingImage, offers.platinumRingCount, kLabel);
    addBooth(list, frame);
    // The picture also decides about the buttons: with this one the row stays a bare banner. It's
    // in the list by now, so the count is shown all the same.
    if (offers.platinumRingImage == Gasha::Image::kPlatinumRingCommingSoon) return;
    addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchange, kShop,
                        [] { ScreenRegister::open("PlatinumRingExchangeScene"); });
    // The button keeps a copy of the place, because `offers` is only a reference and may be gone
    // when the player taps. If the place is closed, another picture stands at the same spot with
    // an empty callback.
    if (offers.isPlatinumPlaceOpen)
        addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchangeSpecial, kPlace,
                            [place = offers.platinumPlace] { openPlace(place, GashaVisit::kRingsTab); });
    else
        addExchangeSceneBtn(frame, Gasha::Image::kGotoPlatinumExchangeSpecialDisable, kPlace, {});
}

void TradingBooths::showGlimrockRingTradingBooth(GXListView* list, const GashaOffers& offers)
{
    constexpr float kLabel = 104;
    const Ref<Node> frame = createTradingFrame(offers.ringImage, offers.ringCount, kLabel);
    addBooth(list, frame);
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kOnlyShop,
                        [] { ScreenRegister::open("RingExchangeScene"); });
}

void TradingBooths::showTimeAttackTradingBooth(GXListView* list, const GashaOffers& offers)
{
    constexpr float kLabel = 96;
    const Ref<Node> frame =
        createTradingFrame(Gasha::Image::kTimeAttackExtBnr, offers.timeAttackPoint, kLabel);
    addBooth(list, frame);
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kOnlyShop, [] {
        // Set on the tap and not when the row is built: the statics are shared, and another visit
        // could overwrite them in between.
        ExchangeVisit::sReturnPlace = ExchangeVisit::kGashaIndex;
        ScreenRegister::open("TimeAttackExchangeScene");
    });
}

void TradingBooths::showCommonTradingBooth(GXListView* list, const CommonTradeTabParameter& place)
{
    constexpr float kLabel = 90;
    const Ref<Node> frame = createTradingFrame(place.entranceImg, place.exchangeItemNum, kLabel);
    addBooth(list, frame);
    // Captured by value, as `place` may not outlive the row. The tab to return to is counted from
    // the place's number: exchangePlace 3 gives kExchangePlaces + 3.
    addExchangeSceneBtn(frame, Gasha::Image::kGotoExchange, kOnlyShop,
                        [place] { openPlace(place, place.exchangePlace + GashaVisit::kExchangePlaces); });
}

// Needs offers.friendSingle to be set, since the id is read through it.
void TradingBooths::mFriendPointCallback(const GashaOffers& offers)
{
    ExchangeVisit::sFriendPoint = offers.friendPoint;
    ExchangeVisit::sFriendGashaId = offers.friendSingle->id;
    ScreenRegister::open("FriendPointExchangeScene", ScreenChange::Push);
}

void TradingBooths::moveToSsrExchangePlace(const PaymentGashaBeginnersInfo& gasha, const std::string& term)
{
    ExchangeVisit::SetBeginnersGashaInfo(gasha.id, gasha.questExchangeItemNum, term);
    ScreenRegister::open("SelectSSRExchangeScene", ScreenChange::Push);
}

void TradingBooths::didTapCeeLoExchangePlace(const CeeLoInfo& ceeLo)
{
    ExchangeVisit::setExchangeInfo(ceeLo.questExchangeItems, ceeLo.endAtExchangePlace);
    ScreenRegister::open("CeeLoTicketExchangeScene", ScreenChange::Push);
}
