#include "home/bonus/LimitedLoginBonusLayer.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/layer/put.h"
#include "game/ui/layout/LytUtil.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kDays = 10;
constexpr int kCardShade = 204;
constexpr float kNameWidth = 170;

/// In the layout file. Those of a day have its number, from 1, added.
enum Part {
    kPeriod = 1001,
    kCatchCopy = 1002,
    kTodayName = 1003,
    kTomorrowName = 1004,
    kLastDay = 1005,
    kMainImage = 1006,
    kTodayMore = 1013,
    kTomorrowMore = 1014,
    kDescription = 1101,
    kCloseButton = 1102,
    kDayImage = 1200,
    kDayQuantity = 1300,
    kDayStamp = 1400,
    kDayVeil = 1500,
    kDayNone = 1600,
};

LiteralReader texts()
{
    return LiteralReader::create("login_bonus");
}

/// A unit stands on the ground of its rarity; null when it has no picture.
Ref<Sprite> mainImageOf(const LimitedLoginBonusItemInfo& item)
{
    if (item.contentType != "Card") return GiftUtil::getGiftImage(item.gift(), true);
    if (!item.card) return nullptr;
    UnitSpriteCreaterLarge large(*item.card);
    const Ref<Sprite> unit = large.showFrame().getThumbnail();
    if (!unit) return nullptr;
    Ref<Sprite> ground = Sprite::createOrEmpty(fill("unit_bg_%s_h800.png", {large.getRarityString()}));
    put(ground, unit, middleOf(ground));
    return ground;
}

/// Puts a picture into the middle of a part that only keeps its place.
void fillPlace(Node* place, const Ref<Node>& picture, int z = 0)
{
    place->setOpacity(0);
    picture->setPosition(middleOf(place));
    place->addChild(picture, z);
}

void fillWidth(Node* place, const Ref<Node>& picture, int z)
{
    fitWidth(picture, place->contentSize().width);
    fillPlace(place, picture, z);
}

} // namespace

LimitedLoginBonusLayer::LimitedLoginBonusLayer(const LimitedLoginBonusInfo& bonus)
    : ModalLayer({.startScale = 0.6f, .fadeInSeconds = 0.2f, .endScale = 0, .shrinkSeconds = 0}),
      bonus_(bonus)
{
}

bool LimitedLoginBonusLayer::init()
{
    layout_ = LytUtil::loadCustomLayerFromLyt("LimitedLoginBonus.ccbi");
    if (!layout_ || !isWhole()) return false;
    castShade(kCardShade, -1, kNoTag);
    addChild(layout_, 1);
    showTitleAndPeriod();
    showRewardName();
    showMainImage();
    showCloseButton();
    showRewardList();
    return ModalLayer::init();
}

void LimitedLoginBonusLayer::show(Node* screen, int z)
{
    takeInput(screen);
    screen->addChild(this, z);
    springUp({});
}

const LimitedLoginBonusInfo::Day* LimitedLoginBonusLayer::day(int index) const
{
    if (index < 0 || index >= static_cast<int>(bonus_.days.size())) return nullptr;
    const LimitedLoginBonusInfo::Day& day = bonus_.days[static_cast<size_t>(index)];
    return day.empty() ? nullptr : &day;
}

/// Whether the layout has every part that is filled below.
bool LimitedLoginBonusLayer::isWhole() const
{
    constexpr Part kLabels[] = {kPeriod, kTodayName, kTomorrowName, kTodayMore, kTomorrowMore, kDescription};
    constexpr Part kOthers[] = {kCatchCopy, kLastDay, kMainImage};
    constexpr Part kOfEachDay[] = {kDayImage, kDayStamp, kDayVeil, kDayNone};
    const auto isLabel = [this](int tag) { return label(tag) != nullptr; };
    const auto isThere = [this](int tag) { return node(tag) != nullptr; };
    for (int number = 1; number <= kDays; ++number) {
        const auto isThereThen = [&](int part) { return isThere(part + number); };
        if (!isLabel(kDayQuantity + number) || !std::ranges::all_of(kOfEachDay, isThereThen)) return false;
    }
    return std::ranges::all_of(kLabels, isLabel) && std::ranges::all_of(kOthers, isThere) &&
           layout_->getSpriteByTag(kCloseButton);
}

void LimitedLoginBonusLayer::showTitleAndPeriod()
{
    const LiteralReader text = texts();
    const std::string& end = bonus_.endAt;
    label(kPeriod)->setText(
        end.empty() ? "" : text.getString("period_prefix") + end + text.getString("period_suffix"));
    if (const std::string note = text.getString("limited_login_bonus_bottom_label"); !note.empty())
        label(kDescription)->setText(note);
    fillPlace(node(kCatchCopy),
              Sprite::createOrEmpty(fill("loginbonus_image_catchcopy_%04d.png", {bonus_.catchcopyType})));
}

void LimitedLoginBonusLayer::showRewardName()
{
    showRewardNames(today(), kTodayName, kTodayMore);
    showRewardNames(today() + 1, kTomorrowName, kTomorrowMore);
    node(kLastDay)->setVisible(today() + 1 >= static_cast<int>(bonus_.days.size()));
}

void LimitedLoginBonusLayer::showRewardNames(int index, int nameTag, int moreTag)
{
    const auto* items = day(index);
    label(nameTag)->setVisible(items);
    label(moreTag)->setVisible(items && items->size() > 1);
    if (!items) return;
    std::string more;
    for (size_t i = 1; i < items->size(); ++i)
        more += (i > 1 ? "\n" : "") + (*items)[i].text;
    for (const auto& [tag, text] : {std::pair(nameTag, items->front().text), std::pair(moreTag, more)}) {
        label(tag)->setBox({kNameWidth, 0});
        label(tag)->setText(text);
    }
}

void LimitedLoginBonusLayer::showMainImage()
{
    const auto* items = day(today());
    if (!items) return;
    Node* place = node(kMainImage);
    const Ref<Sprite> picture = mainImageOf(items->front());
    if (!picture) return;
    fillWidth(place, picture, 3);
    for (const auto& [animation, z] : {std::pair("limited_login_bonus_back_anime.ssd", 2),
                                       std::pair("limited_login_bonus_front_anime.ssd", 4)}) {
        Ref<GXSSPlayerKemo> light = GXSSPlayerKemo::create(animation, 1);
        light->setPosition(place->contentSize().width / 2, place->contentSize().height / 2);
        light->setScale(place->scale() == 0 ? 0 : 2 / place->scale());
        light->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
        place->addChild(light, z);
    }
}

// The card with the days
// ----------------------------------------------------------------------------------------------------

void LimitedLoginBonusLayer::showRewardList()
{
    for (int number = 1; number <= kDays; ++number) {
        const auto* items = day(number - 1);
        const bool exists = number <= std::ssize(bonus_.days);
        node(kDayNone + number)->setVisible(!exists);
        if (items) showRewardInfo(number, items->front());
        if (exists) continue;
        for (const int part : {kDayImage, kDayQuantity, kDayStamp, kDayVeil})
            node(part + number)->setVisible(false);
    }
    // Without a stamp for today nothing else would let the player go on.
    if (!day(today()) || bonus_.loginCount > kDays) enableCloseButton();
}

void LimitedLoginBonusLayer::showRewardInfo(int number, const Item& main)
{
    int z = 5;
    fillWidth(node(kDayImage + number), GiftUtil::getGiftImage(main.gift()), z);
    for (const int part : {kDayImage, kDayQuantity, kDayVeil, kDayStamp})
        node(part + number)->setZ(z++);
    Label* quantity = label(kDayQuantity + number);
    quantity->setText(fill("x%d", {main.quantity}));
    quantity->setShadow(kBlack, {1, -1}, 1);

    const bool isGotten = number <= bonus_.loginCount;
    node(kDayVeil + number)->setVisible(isGotten);
    node(kDayStamp + number)->setVisible(isGotten);
    if (number == bonus_.loginCount) dropStamp(node(kDayStamp + number));
}

void LimitedLoginBonusLayer::dropStamp(Node* stamp)
{
    constexpr float kFall = 0.2f, kHeight = 100, kScale = 4;
    const Point home = stamp->position();
    const float scale = stamp->scale();
    stamp->setPosition(home + Point{0, kHeight});
    stamp->setScale(kScale);
    stamp->run(sequence({
        eased(together({moveTo(kFall, home), scaleTo(kFall, scale)}), easeInOut(3.5f)),
        call(bind(this,
                  [this] {
                      SoundManager::getAudio()->playJIN(SOUND_JIN::kUserLevelUp);
                      enableCloseButton();
                  })),
    }));
}

// Closing
// ----------------------------------------------------------------------------------------------------

void LimitedLoginBonusLayer::showCloseButton()
{
    auto* picture = layout_->getSpriteByTag(kCloseButton);
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        Sprite::create(picture->frame()), bind(this, &LimitedLoginBonusLayer::close));
    button->setAnchor(picture->anchor());
    button->setPosition(picture->position());
    picture->remove();
    menu_ = MenuSpriteButtonKemo::create({button});
    menu_->setEnabled(false);
    layout_->addChild(menu_, 9);
}

void LimitedLoginBonusLayer::enableCloseButton()
{
    menu_->setEnabled(true);
}

bool LimitedLoginBonusLayer::backKey()
{
    close();
    return true;
}

void LimitedLoginBonusLayer::close()
{
    if (!menu_->isEnabled()) return;
    menu_->setEnabled(false); // once is enough
    closed_(this);
}
