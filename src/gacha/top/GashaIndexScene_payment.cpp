// The tabs of draws for diamonds: a title, a panel that shows off units, and a row for each draw.

#include "gacha/top/GashaIndexScene.h"

#include "engine/director/view.h"
#include "gacha/offers/GashaTexts.h"
#include "gacha/top/GashaPickupCarouselLayer.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;
using namespace Gasha;

namespace {

constexpr float kWidth = View::kDesign.width;
constexpr float kMiddle = kWidth / 2;
constexpr Size kRow{kWidth, 55};
constexpr float kRowMiddle = kRow.height / 2;

// Where things stand among the parts of a row
constexpr int kButtonZ = 10, kMarkZ = 11, kDiscountZ = 12, kHelpZ = 14;

Ref<Node> makeRow(Size size = kRow)
{
    const Ref<Node> row = Node::create();
    row->setContentSize(size);
    return row;
}

template <class Item>
void addMenu(Node* parent, const Ref<Item>& item, Point place, Point anchor = Anchor::kCentre)
{
    item->setAnchor(anchor);
    item->setPosition(place);
    parent->addChild(KemoScrollMenu::create({item}), kHelpZ);
}

GashaSwitchAnimation::Mode getAnimationMode(const PaymentGashaInfo* gasha)
{
    using Mode = GashaSwitchAnimation::Mode;
    if (!gasha) return Mode::Normal;
    if (gasha->isContinuityGashaFree()) return Mode::FreePack;
    return gasha->canDrawFree ? Mode::FreeSingle : Mode::Normal;
}

/// The pack promises something for one of its next draws.
bool isCountBonusShown(const PaymentGashaInfo& pack)
{
    return pack.isPickUpBonusAvailable() || pack.isRequiredEyeCatchBonus();
}

} // namespace

bool GashaIndexScene::isOrdinary(const PaymentGashaInfoPair& pair) const
{
    return pair.single != offers_.narrow && pair.single != offers_.box;
}

void GashaIndexScene::showPaymentTab(const PaymentGashaInfoPair& pair)
{
    using Mode = GashaSwitchAnimation::Mode;
    const Mode packMode = getAnimationMode(pair.pack.get());
    refreshRecommendCM(isOrdinary(pair) && packMode != Mode::Normal ? packMode
                                                                    : getAnimationMode(pair.single.get()),
                       pair.single->id);
    if (pair.single == offers_.narrow)
        showNarrowGasha();
    else if (pair.single == offers_.box)
        showBoxGasha();
    else
        showPaymentGasha(pair);
}

void GashaIndexScene::showPaymentGasha(const PaymentGashaInfoPair& pair)
{
    createAndShowCM(*pair.single);
    const Ref<Node> row = makeRow();
    addPaymentGashaButton(row, kSingle, pair.single);
    addGashaDetailButton(row, pair.pack ? pair.pack : pair.single);
    list_->addItem(row);
    showSpace(addPaymentGashaPackButtonSet(pair.pack, kPack));
}

void GashaIndexScene::showNarrowGasha()
{
    constexpr float kGap = 15;
    createAndShowCM(*offers_.narrow);
    addDPointPropotion();
    const Ref<Node> row = makeRow();
    addPaymentGashaButton(row, kNarrowSingle, offers_.narrow);
    addGashaDetailButton(row, offers_.narrowPack ? offers_.narrowPack : offers_.narrow);
    list_->addItem(row);
    if (!offers_.narrowPack) return;
    showSpace(kGap);
    showSpace(addPaymentGashaPackButtonSet(offers_.narrowPack, kNarrowPack));
}

// The title, and the panel
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::refreshRecommendCM(GashaSwitchAnimation::Mode mode, int32_t gashaId)
{
    recommendation_ = nullptr;
    const auto units = recommendedUnits_.find(gashaId);
    if (units != recommendedUnits_.end()) recommendation_ = GashaSwitchAnimation::create(mode, units->second);
}

void GashaIndexScene::createAndShowCM(const PaymentGashaInfo& gasha)
{
    constexpr Point kEnd{310, 10}, kInfo{292, 78}, kLastDay{42, 84};
    const Ref<Sprite> title = Sprite::createOrEmpty(Gasha::Image::kGashaTitle);
    put(title, Gasha::Image::kGashaLogo, middleOf(title));
    if (!isLesson()) {
        if (gasha.magnifyingGlassViewFlag) put(title, Gasha::Image::kGashaLastDay, kLastDay);
        if (offers_.isHelpEnabled)
            addMenu(
                title,
                MenuItemSpriteButton::create(Gasha::Image::kGashaInfo,
                                             bind(this, &GashaIndexScene::preCreateGashaInfoPopupCallback)),
                kInfo);
    }
    put(title, KemoLabelTTF::create(gasha.endAt, "TT_NewCezanne-B", 10), kEnd, Anchor::kRight);
    list_->addItem(title);
    if (!recommendation_) return;
    recommendation_->start();
    list_->addItem(recommendation_);
}

// Single draws
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::addCostLabel(Node* button, int price, std::optional<float> height)
{
    constexpr float kFromRight = 18, kRoom = 50;
    put(button, KemoLabelTTF::create(Msg::kGashaRequiredDia2(price), {.size = 12, .shadow = kStandardShadow}),
        {button->contentSize().width - kFromRight, height.value_or(middleOf(button).y)}, Anchor::kRight)
        ->shortenWidth(kRoom);
}

/// A draw that counts towards a free one shows how far the player has come.
void GashaIndexScene::addPaymentGashaButton(Node* row, ButtonTag tag, const Offer<PaymentGashaInfo>& gasha)
{
    constexpr float kHeight = 35;
    const bool counts = gasha->enableDrawCountBonus;
    const bool isFree = counts && gasha->canDrawFree;
    const Ref<Button> button = GashaAttributeUtil::createSprite(
        isFree ? Gasha::Image::kGashaExecuteBtn2 : Gasha::Image::kGashaExecuteBtn1, gasha);
    put(row, button, {kMiddle + (counts ? 10 : 0), kHeight}, Anchor::kCentre, 0, tag);
    addCostLabel(button, isFree ? 0 : gasha->price);
    if (!counts) return;

    constexpr Point kRarity{50 + kMiddle, 60}, kCount{42, 33};
    if (gasha->canInvokeFirstTimeRarityBonus) put(button, Gasha::Image::kGashaSR_FixBnr, kRarity);
    Sprite* count = put(row, Gasha::Image::kGashaCount(gasha->times + 1), kCount, Anchor::kCentre, kMarkZ);
    if (isFree) put(count, GXSSPlayerKemo::create(SSD::kGashaFixLightning, 0), {46, middleOf(count).y});
    if (isLesson()) return;
    addMenu(row,
            MenuItemSpriteButton::create(Gasha::Image::kGashaHelpBtn,
                                         bind(this, &GashaIndexScene::createHelpBonusCallback)),
            {}, Anchor::kLowerLeft);
}

void GashaIndexScene::addGashaDetailButton(Node* parent, const Offer<GashaInfo>& gasha, Point place)
{
    if (isLesson()) return;
    const Ref<GashaAttributeUtil::MenuItem> button = GashaAttributeUtil::createMenuItemSprite(
        Gasha::Image::kGashaDetailsBtn, gasha, bind(this, &GashaIndexScene::gashaDetailButtonCallback));
    addMenu(parent, button, place, Anchor::kFoot);
}

// Packs
// ----------------------------------------------------------------------------------------------------

/// Returns the gap that it needs behind it.
float GashaIndexScene::addPaymentGashaPackButtonSet(const Offer<PaymentGashaInfo>& pack, ButtonTag tag)
{
    constexpr float kBonusGap = 25;
    if (!pack) return 10;
    const Ref<Node> row = makeRow();
    const bool hasBonus =
        pack->enableDrawNumberCountBonus || !pack->pickUpUnit.numbers.empty() || !pack->gashaBonuses.empty();
    if (hasBonus) {
        showSpace(kBonusGap);
        addBounusPaymentGashaPackButton(row, pack, tag);
    } else {
        addPaymentGashaPackButton(row, pack, tag);
    }
    list_->addItem(row);
    if (!pack->enableDrawNumberCountBonus && pack->pickUpUnit.numbers.empty() &&
        !pack->isRequiredEyeCatchBonus())
        return 20;

    constexpr Point kText{147, 10};
    constexpr float kRoom = 265;
    constexpr Colour kPale{200, 200, 200};
    Sprite* note = put(row, Gasha::Image::kGashaFrameAnnotation,
                       {kMiddle, isCountBonusShown(*pack) ? -28.0f : -8.0f}, Anchor::kFoot, kButtonZ);
    put(note, KemoLabelTTF::create(pack->numberCountBonusDescriptionDetail, {.size = 10, .colour = kPale}),
        kText)
        ->shortenWidth(kRoom);
    return 45;
}

void GashaIndexScene::addPaymentGashaPackButton(Node* row, const Offer<PaymentGashaInfo>& pack, ButtonTag tag)
{
    constexpr Point kMark{10, 35}, kDiscount{227, 53};
    const Ref<Button> button = GashaAttributeUtil::createSprite(Gasha::Image::kGashaExecuteBtn3, pack);
    put(row, button, {10 + kMiddle, kRowMiddle}, Anchor::kCentre, kButtonZ, tag);
    put(button, Gasha::Image::kGasha7Plus2On, kMark);
    addCostLabel(button, pack->price);
    if (pack->invokedDiscount)
        put(row, Gasha::Image::kGashaFirstPriceDiscount, kDiscount, Anchor::kCentre, kDiscountZ);
}

namespace {

const char* bonusPicture(const PaymentGashaInfo& pack)
{
    const bool ranksUp = pack.enableDrawRankupBonus;
    if (!isCountBonusShown(pack))
        return ranksUp ? Gasha::Image::kGashaRarityFixBtnBackspin : Gasha::Image::kGashaRarityFixBtn;
    if (pack.polaroidEffect != 0)
        return ranksUp ? Gasha::Image::kGashaRarityFixBtnElectedBackspin
                       : Gasha::Image::kGashaRarityFixBtnElected;
    return ranksUp ? Gasha::Image::kGashaRarityFixBtnUsualBackspin : Gasha::Image::kGashaRarityFixBtnUsual;
}

/// Which draw of the pack is next. An elected one flashes.
void addCountMark(Node* button, const PaymentGashaInfo& pack)
{
    const int next = pack.drawNumberCountBonus + 1;
    const int effect = pack.polaroidEffect;
    const Point place{0, isCountBonusShown(pack) || pack.gashaBonuses.empty() ? 10.0f : 2.0f};
    if (effect == 0) {
        put(button, Gasha::Image::kGashaFixedBonusCount(next), place, Anchor::kLowerLeft, kMarkZ);
        return;
    }
    GXSSTextureChangeDataKemo change;
    change.mAdd("gasha_select_count_bonus_num_dummy.png",
                fill("pln_gasha_count_fixed_bonus_%d_%02d.png", {effect, next}));
    change.mAdd("gasha_count_num_effect_1_0000.png", fill("gasha_count_num_effect_%d_0000.png", {effect}));
    change.mAdd("gasha_btn_fixed_bonus_effect_1_0001.png",
                fill("gasha_btn_fixed_bonus_effect_%d_0001.png", {effect}));
    change.mAdd("gasha_btn_fixed_bonus_effect_1_0002.png",
                fill("gasha_btn_fixed_bonus_effect_%d_0002.png", {effect}));
    put(button, GXSSPlayerKemo::create(SSD::kGashaFixLightningElected, 0, &change), place + Point{135, 35},
        Anchor::kLowerLeft, kMarkZ);
}

void addPickUps(Node* row, const PaymentGashaInfo& pack)
{
    constexpr Point kGround{160, 61}, kCatchCopy{67, 89};
    put(row, Gasha::Image::kGashaPickupBG, kGround, Anchor::kCentre, 6);
    const Ref<GashaPickupCarouselLayer> units = GashaPickupCarouselLayer::create();
    row->addChild(units, 8);
    units->show(pack.pickUpUnit.numbers);
    if (!pack.requiredPickUpBonusCounts.empty())
        put(row, Gasha::Image::kGashaPickup_CatchCopy, kCatchCopy, Anchor::kCentre, 9);
}

} // namespace

void GashaIndexScene::addBounusPaymentGashaPackButton(Node* row, const Offer<PaymentGashaInfo>& pack,
                                                      ButtonTag tag)
{
    constexpr float kRoomForPickUps = 65;
    constexpr Point kDiscount{227, 60};
    bonusPack_ = pack;
    const bool isShown = isCountBonusShown(*pack);
    const Ref<Button> button = GashaAttributeUtil::createSprite(bonusPicture(*pack), pack);
    put(row, button, {10 + kMiddle, kRowMiddle + (isShown ? 0 : 10)}, Anchor::kCentre, kMarkZ, tag);
    addCostLabel(button, pack->price, isShown ? 50 : 25);
    if (pack->isContinuityGashaFree())
        put(row, Gasha::Image::kGashaContinuityFree, kDiscount, Anchor::kCentre, kDiscountZ);
    else if (pack->invokedDiscount)
        put(row, Gasha::Image::kGashaFirstPriceDiscount, kDiscount, Anchor::kCentre, kDiscountZ);

    if (!pack->pickUpUnit.numbers.empty()) {
        showSpace(kRoomForPickUps);
        addPickUps(row, *pack);
    }
    if (pack->isPickUpBonusAvailable() || !pack->gashaBonuses.empty()) addCountMark(button, *pack);
    if (isShown) {
        constexpr Point kText{147, 14};
        constexpr float kRoom = 188;
        addMenu(row,
                MenuItemSpriteButton::create(Gasha::Image::kGashaHelpBtn,
                                             bind(this, &GashaIndexScene::createHelpFixedBonusCallback)),
                {}, Anchor::kLowerLeft);
        put(button, KemoLabelTTF::create(pack->numberCountBonusDescription, "TT_TelopMin-H", 12), kText,
            Anchor::kCentre, kDiscountZ)
            ->shortenWidth(kRoom);
    }
    if (!pack->gashaBonuses.empty()) addBonusItemButton(button, *pack);
}

/// It shines when the next draw brings something. Its tag tells the help which of the numbers comes next.
void GashaIndexScene::addBonusItemButton(Node* button, const PaymentGashaInfo& pack)
{
    const std::vector<int64_t>& numbers = pack.itemBonusNumbers;
    const int64_t next = pack.drawNumberCountBonus + 1;
    const auto coming = std::ranges::find_if(numbers, [&](int64_t number) { return number >= next; });
    const bool isNext = coming != numbers.end() && *coming == next;
    const Ref<MenuItemSpriteButton> item = MenuItemSpriteButton::create(
        isNext ? Gasha::Image::kGashaBonusItemOn : Gasha::Image::kGashaBonusItemOff,
        bind(this, &GashaIndexScene::createHelpGashaPackBonusCallback));
    item->setTag(static_cast<int>(coming - numbers.begin()) + 1);
    addMenu(button, item, {button->contentSize().width - 16, isCountBonusShown(pack) ? 10.0f : -15.0f});
}

// The purse of the narrowed draws
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::addDPointPropotion()
{
    constexpr Point kPaid{150, 46}, kFree{302, 46}, kNote{160, 11};
    constexpr float kRoom = 40;
    const Ref<Sprite> purse = Sprite::createOrEmpty(Gasha::Image::kGashaDiaWallet);
    const auto showNumber = [&](int diamonds, Point place) {
        put(purse, KemoLabelTTF::create(std::to_string(diamonds), "TT_NewCezanne-M", 13), place,
            Anchor::kLowerRight)
            ->shortenWidth(kRoom);
    };
    showNumber(offers_.paidDPoint, kPaid);
    showNumber(offers_.freeDPoint, kFree);
    put(purse, KemoLabelTTF::create(texts_.getString("narrow_gasha_warning"), "TT_NewCezanne-M", 10), kNote,
        Anchor::kFoot);
    list_->addItem(purse);
}

// The box
// ----------------------------------------------------------------------------------------------------

void GashaIndexScene::showBoxGasha()
{
    constexpr Size kBoxRow{kWidth, 190};
    constexpr float kGap = 16;
    constexpr Point kSingleButton{0, 55};
    createAndShowCM(offers_.boxPack ? *offers_.boxPack : *offers_.box);
    const Ref<Node> row = makeRow(kBoxRow);
    addBoxGashaHead(row);
    const Ref<Node> single = makeRow();
    single->setPosition(kSingleButton);
    row->addChild(single);
    addPaymentGashaButton(single, kBoxSingle, offers_.box);
    if (offers_.boxPack) addBoxGashaPackButton(row);
    list_->addItem(row);
    showSpace(kGap);
}

void GashaIndexScene::addBoxGashaHead(Node* row)
{
    constexpr Point kHead{160, 150}, kDetail{100, 38}, kHowto{252, 54}, kReset{252, 22}, kCount{92, 20};
    Sprite* head = put(row, Gasha::Image::kGashaBoxTitleBG, kHead);
    const auto addButton = [&](const char* picture, Point place, ButtonTag tag) {
        return put(head, GashaAttributeUtil::createSprite(picture), place, Anchor::kCentre, kButtonZ, tag);
    };
    Button* detail = addButton(Gasha::Image::kGashaBoxConfirmationBtn, kDetail, kBoxDetail);
    addButton(Gasha::Image::kGashaBoxReset, kReset, kBoxReset);
    addButton(Gasha::Image::kGashaBoxHowToPlay, kHowto, kBoxHowto);

    KemoLabelTTF* count =
        put(detail, KemoLabelTTF::create(std::to_string(offers_.boxCount), "TT_TelopMin-H", 18), kCount,
            Anchor::kRight);
    if (offers_.boxCount <= 9) count->setPosition(kCount - Point{count->contentSize().width / 2, 0});
    if (offers_.boxCount > 99) count->setScaleX(2.0f / 3);
}

/// A box with too few units shows a button that doesn't answer.
void GashaIndexScene::addBoxGashaPackButton(Node* row)
{
    constexpr Point kPlace{10 + kMiddle, kRowMiddle}, kMark{10, 35}, kDiscount{227, 53};
    const BoxGashaInfo& pack = *offers_.boxPack;
    struct Pictures {
        const char* on;
        const char* off;
    };
    const Pictures pictures =
        !pack.enableDrawRankupBonus ? Pictures{Gasha::Image::kGashaBoxBtnOn, Gasha::Image::kGashaBoxBtnOff}
        : pack.invokedDiscount
            ? Pictures{Gasha::Image::kGashaBoxBtnBackspinOn1, Gasha::Image::kGashaBoxBtnBackspinOff1}
            : Pictures{Gasha::Image::kGashaBoxBtnBackspinOn2, Gasha::Image::kGashaBoxBtnBackspinOff2};
    const Ref<Button> button =
        GashaAttributeUtil::createSprite(pack.boxEnough ? pictures.on : pictures.off, offers_.boxPack);
    put(row, button, kPlace, Anchor::kCentre, kButtonZ, pack.boxEnough ? kBoxPack : kNoButton);
    put(button, pack.boxEnough ? Gasha::Image::kGasha7Plus2On : Gasha::Image::kGasha7Plus2Off, kMark);
    addCostLabel(button, pack.price);
    if (pack.invokedDiscount)
        put(row, Gasha::Image::kGashaFirstPriceDiscount, kDiscount, Anchor::kCentre, kDiscountZ);
}
