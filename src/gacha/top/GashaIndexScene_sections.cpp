// The tabs of all draws that aren't simply paid with diamonds. Each is one picture, on which everything
// stands.

#include "gacha/top/GashaIndexScene.h"

#include "engine/director/view.h"
#include "gacha/offers/GashaTexts.h"
#include "gacha/top/TradingBooths.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;
using namespace Gasha;

namespace {

constexpr float kMiddle = View::kDesign.width / 2;
constexpr float kGap = 10;
constexpr Colour kNews{232, 165, 56};

constexpr FontDefinition kButtonText{.font = "TT_TelopMin-H", .size = 15, .shadow = kStandardShadow};
constexpr FontDefinition kAmount{.font = "TT_NewCezanne-B", .size = 14};
constexpr FontDefinition kSmall{.size = 10};
constexpr FontDefinition kCaution{
    .size = 9, .box = {280, 0}, .align = Align::Left, .vertical = VerticalAlign::Top};

void addButton(Node* parent, const char* picture, Point place, const Callback& tapped, float scale = 1)
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
    button->setPosition(place);
    button->setScale(scale);
    parent->addChild(KemoScrollMenu::create({button}), 14);
}

/// A draw for tickets or friend points, with its price on a plate below it.
void addPlainDraw(Node* parent, const std::shared_ptr<const GashaInfo>& gasha, Point place, int tag,
                  const std::string& text, const std::string& price)
{
    constexpr float kPlate = 32;
    GashaAttributeUtil::Sprite* button =
        put(parent, GashaAttributeUtil::createSprite(Gasha::Image::kFriendPointGashaBtn, gasha), place,
            Anchor::kCentre, 1, tag);
    put(button, KemoLabelTTF::create(text, kButtonText), middleOf(button));
    Sprite* plate = put(parent, Gasha::Image::kGashaBnrFrame, place - Point{0, kPlate});
    put(plate, KemoLabelTTF::create(price, kSmall), middleOf(plate))
        ->shortenWidth(plate->contentSize().width - 8);
}

std::string drawText(const GashaInfo& gasha)
{
    return gasha.quantity > 1 ? Msg::kGashaExecuteNumber(gasha.quantity) : Msg::kGashaExecute;
}

} // namespace

// Beginners
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showBeginnersGashaSet()
{
    constexpr float kTitle = 95, kFirst = 55, kEach = 105;
    constexpr Point kCatchCopy{160, -84}, kHelp{294, -28}, kNote{20, 40}; // the first two from the upper edge
    const auto gashas = offers_.visibleBeginners();
    const Ref<Sprite> frame =
        Sprite::createOrEmpty(Gasha::Image::kGashaBeginnerFrame(static_cast<int>(gashas.size())));
    const float top = frame->contentSize().height;
    put(frame, Gasha::Image::kGashaSSR_CatchCopy, Point{0, top} + kCatchCopy);
    addButton(frame, Gasha::Image::kGashaHelpBtn, Point{0, top} + kHelp,
              bind(this, &GashaIndexScene::createHelpBeginnersGashaCallback));
    float y = top - kTitle - kFirst;
    for (const Offer<PaymentGashaBeginnersInfo>& gasha : gashas) {
        createBeginnersGashaButton(frame, y, gasha);
        y -= kEach;
    }
    put(frame, KemoLabelTTF::create(texts_.getString("gasha_caution_beginners"), kCaution), kNote,
        Anchor::kUpperLeft);
    list_->addItem(frame);
}

/// Where the draw can't be had any more, its tickets may still be waiting.
void GashaIndexScene::createBeginnersGashaButton(Node* frame, float y,
                                                 const Offer<PaymentGashaBeginnersInfo>& gasha)
{
    constexpr Point kPrice{194, 33}, kLimitedTag{34, 50}, kLimitedText{106, 14}, kRates{294, -20};
    constexpr float kExchange = 46; // below the draw
    const auto* limited = dynamic_cast<const PaymentGashaBeginnersLimitedTimeInfo*>(gasha.get());
    const bool isDrawable = gasha->isAbleByMaxDrawableLimit() && !(limited && limited->hasGashaTermFinished);
    const char* picture = !isDrawable                    ? Gasha::Image::kGashaBeginnerBtnOff
                          : gasha->enableDrawRankupBonus ? Gasha::Image::kGashaBeginnerBtnBackspin
                                                         : Gasha::Image::kGashaBeginnerBtn;
    const ButtonTag tag = limited ? kLimitedBeginners : kBeginners;
    Button* button = put(frame, GashaAttributeUtil::createSprite(picture, gasha), {kMiddle, y},
                         Anchor::kCentre, 0, isDrawable ? tag : kNoButton);
    put(button,
        KemoLabelTTF::create(Msg::kGashaConsumption(gasha->price), {.size = 12, .shadow = kStandardShadow}),
        kPrice);
    if (isDrawable) addGashaDetailButton(frame, gasha, Point{0, y} + kRates);

    const char* exchange =
        limited ? Gasha::Image::kGashaBeginnerSSRExchangeLimited : Gasha::Image::kGashaBeginnerSSRExchange;
    const std::string term = limited ? limited->endAtExchangePlaceMessage : "";
    addButton(frame, exchange, {kMiddle, y - kExchange},
              [gasha, term] { TradingBooths::moveToSsrExchangePlace(*gasha, term); });
    if (!limited) return;
    put(button, Gasha::Image::kGashaBeginnerLimitedTime, kLimitedTag);
    put(button, KemoLabelTTF::create(limited->endAtGashaMessage, kSmall), kLimitedText);
    put(frame, KemoLabelTTF::create(term, kSmall), {kMiddle, y - kExchange - 24}, Anchor::kCentre, 15);
}

// Trials and friend points
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showTrialFriend()
{
    TrialVisit::sTrialGashaInfoList.clear();
    showTrialGasha(TrialVisit::kNarrow, offers_.narrowTrial);
    showTrialGasha(TrialVisit::kDaily, offers_.trial);
    showFreeGasha();
}

void GashaIndexScene::showTrialGasha(TrialVisit::Trial kind, const Offer<TrialPaymentGashaInfo>& trial)
{
    constexpr Point kButton{160, 79}, kNews1{160, 48}, kNews2{160, 34}, kPeriod{160, 18}, kHelp{292, 79};
    constexpr float kNewsRoom = 250, kPeriodRoom = 270, kBehind = 20, kHelpScale = 1.1f;
    if (!trial) return;
    TrialVisit::sTrialGashaInfoList[kind] = *trial;
    const bool isNarrow = kind == TrialVisit::kNarrow;
    const Ref<Sprite> banner =
        Sprite::createOrEmpty(isNarrow ? Gasha::Image::kGashaTrialNarrowBnr : Gasha::Image::kGashaTrialBnr);

    const bool isNew = trial->cards.empty();
    const ButtonTag tag =
        isNew ? (isNarrow ? kNarrowTrial : kTrial) : (isNarrow ? kNarrowTrialResult : kTrialResult);
    put(banner,
        GashaAttributeUtil::createSprite(
            isNew ? Gasha::Image::kGashaTrialTryBtn : Gasha::Image::kGashaTrialCheckBtn, trial),
        kButton, Anchor::kCentre, 0, tag);

    std::string news = isNew ? Msg::kGashaChallengeReset : texts_.getString("trial_gasha_lastday");
    if (!isNew && !trial->nextPeriodTrial.empty())
        news = trial->purchased ? Msg::kGashaChallengeNext(trial->nextPeriodTrial)
                                : Msg::kGashaChallengeResetWarning(trial->nextPeriodTrial);
    put(banner, KemoLabelTTF::create(news, {.size = 12, .colour = isNew ? kWhite : kNews}), kNews1)
        ->shortenWidth(kNewsRoom);
    if (!isNew && trial->purchased)
        put(banner, KemoLabelTTF::create(Msg::kGashaChallengeEnd, {.size = 12, .colour = kNews}), kNews2);

    addButton(banner, Gasha::Image::kGashaHelpBtnSquare, kHelp,
              bind(this, isNarrow ? &GashaIndexScene::createHelpTrialNarrowCallback
                                  : &GashaIndexScene::createHelpTrialCallback),
              kHelpScale);
    if (!trial->endAt.empty())
        put(banner, KemoLabelTTF::create(Msg::kGashaPeriod(trial->endAt), kSmall), kPeriod)
            ->shortenWidth(kPeriodRoom);
    list_->addItem(banner);
    showSpace(kBehind);
}

void GashaIndexScene::showFreeGasha()
{
    constexpr Point kPoints{kMiddle, 160}, kExchange{kMiddle + 50, 23}, kReset{kMiddle - 18, 33};
    constexpr float kButtons = 112, kApart = 63;
    const Offer<GashaInfo>&single = offers_.friendSingle, &multi = offers_.friendMulti;
    if (!single) return;
    const Ref<Sprite> banner = Sprite::createOrEmpty(Gasha::Image::kFriendPointGasha);
    put(banner, KemoLabelTTF::create(std::to_string(offers_.friendPoint), kAmount), kPoints);

    const bool hasMulti = multi && multi->workable;
    addPlainDraw(banner, single, {kMiddle - (hasMulti ? kApart : 0), kButtons}, kFriendSingle,
                 Msg::kGashaExecute, Msg::kFriendGasha(GashaOffers::kFriendPrice));
    if (hasMulti)
        addPlainDraw(banner, multi, {kMiddle + kApart, kButtons}, kFriendMulti,
                     Msg::kGashaExecuteNumber(multi->quantity),
                     Msg::kFriendGasha(multi->quantity * GashaOffers::kFriendPrice));

    const Ref<MenuItemSpriteButton> exchange = MenuItemSpriteButton::create(
        Gasha::Image::kGotoExchange, bind(this, [this] { TradingBooths::mFriendPointCallback(offers_); }));
    exchange->setAnchor(Anchor::kLowerLeft);
    exchange->setPosition(kExchange);
    banner->addChild(KemoScrollMenu::create({exchange}));
    put(banner,
        KemoLabelTTF::create(UtilFunc::convertTimeData(offers_.friendExchangeNextReset), {.size = 14}),
        kReset);
    list_->addItem(banner);
    showSpace(kGap);
}

// Tickets
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showTicketGashas()
{
    constexpr float kRow = 165, kApart = 63, kButtons = 60;
    constexpr Point kBanner{kMiddle, 112}, kCount{kMiddle + 26, 89}, kPeriod{kMiddle, 10}, kNote{20, 44};
    showSpace(kGap);
    const Ref<Sprite> frame =
        Sprite::createOrEmpty(Gasha::Image::kGashaTicketFrame(static_cast<int>(offers_.tickets.size())));
    float y = frame->contentSize().height;
    for (const GashaOffers::TicketRow& row : offers_.tickets) {
        const TicketGashaInfo& ticket = *row.front();
        y -= kRow;
        const Ref<Node> layer = Node::create();
        layer->setPosition(0, y);
        frame->addChild(layer);
        put(layer, Gasha::Image::kGashaFrame(ticket.series), kBanner);
        put(layer, KemoLabelTTF::create(std::to_string(ticket.ticketCount), kAmount), kCount);
        if (!ticket.endAt.empty())
            put(layer, KemoLabelTTF::create(Msg::kGashaPeriod(ticket.endAt), kSmall), kPeriod);

        float x = row.size() > 1 ? kMiddle - kApart : kMiddle;
        for (const Offer<TicketGashaInfo>& draw : row) {
            addPlainDraw(layer, draw, {x, kButtons}, draw->quantity > 1 ? kTicketPack : kTicket,
                         drawText(*draw), Msg::kGashaRequiredTicket2(draw->quantity));
            x += 2 * kApart;
        }
    }
    put(frame, KemoLabelTTF::create(texts_.getString("gasha_caution_ticket"), kCaution), kNote,
        Anchor::kUpperLeft);
    list_->addItem(frame);
    showSpace(kGap);
}

// Dice
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showCeeLoSet()
{
    constexpr Point kTitle{160, 240}, kEnd{160, 218}, kDiamonds{286, 194}, kDetail{58, 150}, kHelp{58, 103};
    constexpr Point kDraw{204, 126}, kExchange{160, 62}, kExchangeEnd{160, 38}, kNote{20, 30};
    constexpr float kRoomForDiamonds = 30, kPriceLower = 2;
    const CeeLoInfo& dice = *offers_.ceeLo;
    const int64_t most = dice.maxDrawableTime.value_or(0);
    const Ref<Sprite> frame = Sprite::createOrEmpty(Gasha::Image::kGashaCeeloBnr);
    put(frame, Gasha::Image::kGashaCeeloTitleText(static_cast<uint64_t>(most)), kTitle);
    put(frame, KemoLabelTTF::create(dice.endAt, "TT_NewCezanne-M", 11), kEnd);
    put(frame, KemoLabelTTF::create(std::to_string(offers_.paidDPoint), "TT_NewCezanne-M", 13), kDiamonds,
        Anchor::kRight)
        ->shortenWidth(kRoomForDiamonds);

    addButton(frame, Gasha::Image::kGashaDetailBtnSimple, kDetail,
              bind(this, &GashaIndexScene::didTapCeeLoDetail));
    addButton(frame, Gasha::Image::kGashaHelpBtnSimple, kHelp, bind(this, &GashaIndexScene::didTapCeeLoHelp));
    addButton(frame, Gasha::Image::kGashaCeeloExchange, kExchange,
              [ceeLo = offers_.ceeLo] { TradingBooths::didTapCeeLoExchangePlace(*ceeLo); });

    const bool isOver = dice.hasTermFinished || dice.times >= most;
    Button* button =
        put(frame,
            GashaAttributeUtil::createSprite(
                isOver ? Gasha::Image::kGashaCeeloBtnOff : Gasha::Image::kGashaCeeloBtnOn, offers_.ceeLo),
            kDraw, Anchor::kCentre, 0, isOver ? kNoButton : kCeeLo);
    addCostLabel(button, dice.price, middleOf(button).y - kPriceLower);

    put(frame, KemoLabelTTF::create(dice.endAtExchangePlace, "TT_NewCezanne-M", 11), kExchangeEnd,
        Anchor::kCentre, 15);
    put(frame, KemoLabelTTF::create(fill(texts_.getString("cee_lo_warning"), {most}), kCaution), kNote,
        Anchor::kUpperLeft);
    list_->addItem(frame);
}
