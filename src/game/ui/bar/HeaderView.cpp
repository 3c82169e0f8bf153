/*
 * Lays out a strip across the top of the design screen and keeps its numbers in step with the
 * shared HeaderData. The parts are built with empty texts, and onEnter fills them through refresh.
 * After that each frame compares the count of taken records: a new one redraws everything,
 * otherwise only the stamina moves on. Parts are found again by tag, below the base or below the
 * diamonds' plate. Touches come in through isTouchPoint, which also opens and closes the balloon
 * with the next rank.
 */
#include "game/ui/bar/HeaderView.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/progress_bar.h"
#include "engine/text/picture_label.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr float kNumberScale = 0.9f;
constexpr float kMoneyRoom = 51; // beside the coin
constexpr float kPointRoom = 27; // beside the plus
constexpr Colour kAboveMaximum{255, 255, 0};
constexpr float kBalloonHeight = 6.5f;
constexpr int kWidestLevel = 999;

std::string meterPicture(int meter)
{
    return fill("cmn_lv_meter_%d.png", {meter});
}

/// The balloon rests behind the level meter.
Point balloonAtRest(const Node& balloon)
{
    return {50 - balloon.contentSize().width, kBalloonHeight};
}

} // namespace

// What it's made of
// ------------------------------------------------------------------------------------------

bool HeaderView::init()
{
    base_ = Sprite::createOrEmpty("cmn_head_base.png");
    base_->setAnchor(0, 1);
    base_->setPosition(0, View::kDesign.height);
    addChild(base_, 0, 0);
    // The add methods called next place their parts by this size, so it has to be set before them.
    sHeaderSize = base_->contentSize();

    addLevel();
    addStaminaGauge();
    addMoneyAndDiamonds();
    if (UtilFunc::needsHigherBorder()) {
        Ref<Sprite> border = Sprite::createOrEmpty("global_top_puton_full.png");
        border->setAnchor(0, 1);
        border->setPosition(0, sHeaderSize.height);
        base_->addChild(border, 7);
    }
    startUpdate();
    return Layer::init();
}

void HeaderView::addLevel()
{
    // Opaque, and above the balloon's layer 6, so the resting balloon can't show through where
    // this stands.
    Ref<ColorLayer> backing = ColorLayer::create(kBlack, 255, {25, 50});
    backing->setPosition(0, 7);
    base_->addChild(backing, 8);

    Ref<Sprite> meter = Sprite::createOrEmpty(meterPicture(0));
    meter->setAnchor(0, 1);
    meter->setPosition(0, sHeaderSize.height);
    base_->addChild(meter, 9, kLevelMeterTag);
    if (Ref<BitmapLabel> level = BitmapLabel::create("", "cmn_lv_number.fnt")) {
        level->setAnchor(1, 0);
        level->setPosition(38, 10);
        meter->addChild(level, 5, kLevelTextTag);
    }
}

void HeaderView::addStaminaGauge()
{
    const Point place{110, sHeaderSize.height / 2};
    Ref<Sprite> bar = Sprite::createOrEmpty("cmn_header_stamina_bar.png");
    bar->setPosition(place);
    base_->addChild(bar, 2, kStaminaBarTag);
    Ref<ProgressBar> gauge = ProgressBar::create("cmn_header_stamina_gauge.png");
    gauge->setPosition(place + Point{13.5f, 0});
    base_->addChild(gauge, 3, kStaminaGaugeTag);
    // Both numbers share one point: the current one ends there and the maximum begins there with
    // its slash, so 5/50 and 120/50 keep the slash in place.
    addNumber(base_, place + Point{10, 2}, {1, 0.5f}, kStaminaTag);
    addNumber(base_, place + Point{10, 2}, {0, 0.5f}, kMaxStaminaTag);
    Ref<KemoLabelTTF> countdown = KemoLabelTTF::create("", "TT_NewCezanne-M", 9);
    countdown->setPosition(place + Point{12, 14});
    base_->addChild(countdown, 5, kCountdownTag);
}

void HeaderView::addMoneyAndDiamonds()
{
    const float middle = sHeaderSize.height / 2;
    addNumber(base_, {243, middle + 3}, {1, 0.5f}, kMoneyTag);

    Ref<Sprite> plate = Sprite::createOrEmpty("cmn_head_point.png");
    // Leaves 2 between the right edges: with a strip of 320 and a plate of 70 the middle is at 283
    // and the plate ends at 318.
    plate->setPosition(sHeaderSize.width - plate->contentSize().width / 2 - 2, middle);
    base_->addChild(plate, 1, kPointPlateTag);
    plate_ = plate;
    Ref<Sprite> plus = Sprite::createOrEmpty("cmn_icon_plus.png");
    plus->setPosition(28, 8);
    plate->addChild(plus, 4, kPlusTag);
    addNumber(plate, {61, 14}, {1, 0.5f}, kPointTag);
}

void HeaderView::addNumber(Node* parent, Point place, Point anchor, int tag)
{
    Ref<BitmapLabel> number = BitmapLabel::create("", "cmn_act_number.fnt");
    if (!number) return;
    number->setScale(kNumberScale);
    number->setAnchor(anchor);
    number->setPosition(place);
    parent->addChild(number, 5, tag);
}

// What it shows
// ----------------------------------------------------------------------------------------------

void HeaderView::update(float)
{
    // setPoint on HeaderData doesn't raise the count, so whoever calls it directly has to refresh
    // the header too. Stamina comes back with time alone and is therefore looked at in each frame.
    shownCount_ == HeaderData::getData().takenCount() ? autoStaminaRecovery() : refresh();
}

void HeaderView::refresh()
{
    shownCount_ = HeaderData::getData().takenCount();
    showLevel();
    if (auto* gauge = base_->child<ProgressBar>(kStaminaGaugeTag)) {
        // A slide still running would overwrite the percentage set here, and would make
        // autoStaminaRecovery return before it writes the numbers.
        gauge->stopAction(kGaugeActionTag);
        gauge->setPercent(HeaderData::getData().getStaminaPercent());
    }
    autoStaminaRecovery();
    updateMoney(HeaderData::getData().getMoney());
    showAmount(plate_, kPointTag, HeaderData::getData().getPoint(), kPointRoom);
    if (PersonalDatabase::getInstance()->isDiamondSaleTime())
        viewPointIncrease(plate_);
    else
        plate_->removeChild(kSalePopTag);
}

void HeaderView::showNumber(Node* parent, int tag, const std::string& text)
{
    auto* number = parent->child<PictureLabel>(tag);
    if (number && number->text() != text) number->setText(text); // most come every frame
}

void HeaderView::showAmount(Node* parent, int tag, int32_t amount, float room)
{
    showNumber(parent, tag, std::to_string(amount));
    // Measured after the text is set. In a room of 51 a number 60 wide gets 0.85; one 50 wide
    // stays at 0.9, as 51 / 50 is more. Only the width is squeezed, not the height.
    if (Node* number = parent->child(tag))
        number->setScaleX(std::min(kNumberScale, room / std::max(1.0f, number->contentSize().width)));
}

void HeaderView::showLevel()
{
    Sprite* meter = base_->child<Sprite>(kLevelMeterTag);
    const HeaderData& data = HeaderData::getData();
    // With more experience than the level has, the number is -1 and the picture from before stays.
    if (const int picture = data.getExpMeterNum(); picture >= 0) meter->setTexture(meterPicture(picture));
    if (auto* level = meter->child<PictureLabel>(kLevelTextTag)) {
        level->setText(fill("%3d", {data.getLevel()}));
        level->setScaleX(data.getLevel() > kWidestLevel ? 0.75f : 1);
    }
}

void HeaderView::autoStaminaRecovery()
{
    auto* gauge = base_->child<ProgressBar>(kStaminaGaugeTag);
    // Numbers and countdown wait as well until the slide is over. Without this the slide would
    // begin anew in each frame and hardly get on.
    if (gauge && gauge->isRunning(kGaugeActionTag)) return;

    HeaderData& data = HeaderData::getData();
    HeaderData::Time untilNext;
    const int32_t stamina = data.getCurrentStamina(&untilNext);
    const float percent = std::min(data.getStaminaPercent(), 100.0f);
    // Whole percents count: a gauge at 41.2 isn't sent to 41.9, but it is to 42. The target ends
    // at 100, even when the stamina is above its maximum.
    if (gauge && static_cast<int>(gauge->percent()) != static_cast<int>(percent))
        gauge->run(progressFromTo(1, gauge->percent(), percent), kGaugeActionTag);

    showNumber(base_, kStaminaTag, std::to_string(stamina));
    showNumber(base_, kMaxStaminaTag, fill("/%d", {data.getMaxStamina()}));
    if (Node* number = base_->child(kStaminaTag))
        number->setColour(stamina > data.getMaxStamina() ? kAboveMaximum : kWhite);
    base_->child<Label>(kCountdownTag)->setText(untilNext.getFormat());
}

void HeaderView::pointAddVisible(bool visible)
{
    plate_->child(kPlusTag)->setVisible(visible);
}

void HeaderView::viewPointIncrease(Node* plate)
{
    // Each refresh during a sale comes here, and the signs would pile up otherwise.
    plate->removeChild(kSalePopTag);
    Ref<Sprite> pop = Sprite::createOrEmpty("diamondsale_increase_pop.png");
    pop->setPosition(12 + plate->contentSize().width / 2, plate->contentSize().height);
    pop->run(forever(sequence({fadeTo(1, 255), fadeTo(1, 30)})));
    plate->addChild(pop, 4, kSalePopTag);
}

// Changes of the data
// ----------------------------------------------------------------------------------------

void HeaderView::setUserInfo(const UserInfo& user)
{
    HeaderData::getData().initData(user);
    refresh();
}

void HeaderView::addDiamond(int32_t diamonds)
{
    updateDiamond(HeaderData::getData().addPoint(diamonds));
}

// Unlike updateMoney, this changes HeaderData as well, so don't use it for counting up.
void HeaderView::updateDiamond(int32_t diamonds)
{
    HeaderData::getData().setPoint(diamonds);
    showAmount(plate_, kPointTag, diamonds, kPointRoom);
}

void HeaderView::addMoney(int32_t money)
{
    updateMoney(HeaderData::getData().addMoney(money));
}

void HeaderView::updateMoney(int32_t money)
{
    showAmount(base_, kMoneyTag, money, kMoneyRoom);
}

void HeaderView::addStamina(int32_t points)
{
    HeaderData::getData().addStamina(points);
    stopGauge();
}

void HeaderView::staminaRecoveryAll(bool overflow)
{
    HeaderData::getData().staminaRecoveryAll(overflow);
    stopGauge();
}

/// The next frame moves it to the new value.
void HeaderView::stopGauge()
{
    // autoStaminaRecovery does nothing during a slide, so the new stamina would otherwise show up
    // to a second late.
    if (Node* gauge = base_->child(kStaminaGaugeTag)) gauge->stopAction(kGaugeActionTag);
}

// Touches
// ----------------------------------------------------------------------------------------------------

bool HeaderView::isTouchNextLevel(const Touch* touch) const
{
    const Size meter = base_->child(kLevelMeterTag)->contentSize();
    const Point place = touch->fromTop();
    return place.x < meter.width && place.y < meter.height;
}

// It acts as well as answers, so call it once for a touch: a second call for a touch on the level
// would close the balloon just opened. An open balloon comes first, so even a touch on the plate
// then only closes it.
bool HeaderView::isTouchPoint(const Touch* touch)
{
    if (base_->child(kNextRankTag)) {
        hideNextRank();
        return false;
    }
    if (isTouchNextLevel(touch)) {
        showNextRank();
        return false;
    }
    const Rect target({}, plate_->contentSize());
    return plate_->child(kPlusTag)->isVisible() && target.contains(plate_->toLocal(touch->location()));
}

void HeaderView::showNextRank()
{
    const HeaderData& data = HeaderData::getData();
    const int64_t done = data.getExpInLevel();
    const int64_t whole = data.getExpSpan();

    Ref<Sprite> balloon = Sprite::createOrEmpty("cmn_user_exp.png");
    balloon->setAnchor(0, 0);
    balloon->setPosition(balloonAtRest(*balloon));
    Ref<KemoLabelTTF> text =
        KemoLabelTTF::create(fill("次のRankまで %lld", {whole - done}), "TT_TelopMin-H", 12);
    text->setPosition(156, 26);
    balloon->addChild(text, 6);
    Ref<ProgressBar> gauge = ProgressBar::create("cmn_user_exp_gauge.png");
    gauge->setAnchor(0, 0);
    gauge->setPosition(30.6f, 7.5f);
    // Multiplied before the whole-number division: 50 of 150 gives 5000 / 150 = 33, not 0. A level
    // without a span would divide by zero and gets an empty gauge.
    gauge->setPercent(whole > 0 ? static_cast<float>(done * 100 / whole) : 0);
    balloon->addChild(gauge, 6);
    balloon->run(eased(moveTo(0.2f, {21.3f, kBalloonHeight}), sineOut));
    base_->addChild(balloon, 6, kNextRankTag);
}

void HeaderView::hideNextRank()
{
    Node* balloon = base_->child(kNextRankTag);
    // The balloon stays for the 0.1 seconds of its way back. Without its tag it no longer counts
    // as open, so a touch meanwhile can open a new one.
    balloon->setTag(kNoTag);
    balloon->run(sequence({moveTo(0.1f, balloonAtRest(*balloon)), removeSelf()}));
}
