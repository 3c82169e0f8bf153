#include "home/bonus/ComeBackRewardPopup.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kZ = 99999;
constexpr float kMiddle = View::kCentre.x, kWidth = View::kDesign.width;

/// The picture of each type, and how much of its size it has here.
struct Picture {
    std::string_view contentType;
    const char* file;
    float scale;
};
constexpr Picture kPictures[] = {
    {"GiftItem::FreeDiamond", GiftUtil::kDiammondImage, 0.5f},
    {"GiftItem::FriendPoint", GiftUtil::kFriendImage, 0.5f},
    {"GiftItem::Money", GiftUtil::kGoldImage, 0.5f},
    {"GiftItem::Ring", GiftUtil::kRingImage, 0.5f},
    {"QuestExchangeItem", "cmn_treasure_chest.png", 1},
};

Ref<Sprite> createComeBackRewardSprite(const tComeBackRewardInfo& reward)
{
    Picture picture{"", "unit_limitbreak_unknown.jpg", 1};
    if (reward.contentType == "Card") {
        const Ref<Sprite> coin = GiftUtil::getGiftImage({.contentType = reward.contentType,
                                                         .number = reward.number,
                                                         .rarity = reward.rarity,
                                                         .onlySupport = reward.onlySupport});
        coin->setScale(0.8f);
        return coin;
    }
    if (reward.contentType == "LimitBreaker")
        return Sprite::createOrEmpty(MaterialUtil::mGetLimitItemIconName(reward.contentId));
    const auto* known = std::ranges::find(kPictures, reward.contentType, &Picture::contentType);
    if (known != std::end(kPictures)) picture = *known;
    const Ref<Sprite> sprite = Sprite::createOrEmpty(picture.file);
    sprite->setScale(picture.scale);
    return sprite;
}

/// The line climbs from the left to the right.
Ref<KemoLabelTTF> createNextRewardLabel(const std::string& text, const char* font, float size)
{
    const Ref<KemoLabelTTF> label =
        KemoLabelTTF::create(text, {.font = font,
                                    .size = size,
                                    .align = Align::Left,
                                    .vertical = VerticalAlign::Bottom,
                                    .colour = {255, 234, 57},
                                    .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}}});
    label->setStroke({7, 0, 2}, KemoLabelTTF::kStrokeSize);
    label->setRotation(350);
    return label;
}

} // namespace

void ComeBackRewardPopup::show(Node* screen, const tComeBackRewardInfo& reward,
                               const std::optional<tComeBackRewardInfo>& next, const Callback& closed)
{
    const Ref<ComeBackRewardPopup> popup = make<ComeBackRewardPopup>(closed);
    put(popup, "come_back_reward_frame_top.png", {0, 5}, Anchor::kLowerLeft, 2);
    popup->showReward(reward);
    if (next) popup->showNextReward(*next);
    popup->showCloseButton();

    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->setPosition(-kWidth, 0);
    popup->slideTo(0, {});
}

void ComeBackRewardPopup::showReward(const tComeBackRewardInfo& reward)
{
    put(this, createComeBackRewardSprite(reward), {kMiddle - 95, 208}, Anchor::kCentre, 5);
    put(this, KemoLabelTTF::create(reward.text, "TT_TelopMin-H", 12), {kMiddle + 35, 215}, Anchor::kCentre, 6)
        ->shortenWidth(kWidth - 130);
    put(this, KemoLabelTTF::create("※報酬はメッセージBOXに送られます。", "TT_TelopMin-H", 10),
        {kMiddle + 35, 195}, Anchor::kCentre, 6);
}

void ComeBackRewardPopup::showNextReward(const tComeBackRewardInfo& next)
{
    constexpr const char *kWords = "TT_TelopMin-H", *kNumbers = "Formal436BT-Regular";
    constexpr float kDateRoom = 60; // between the brackets
    put(this, "come_back_reward_frame_bottom.png", {4, 10}, Anchor::kLowerLeft, 3);
    const auto write = [&](const std::string& text, const char* font, float size, float x, float y) {
        return put(this, createNextRewardLabel(text, font, size), {kMiddle + x, y}, Anchor::kCentre, 7);
    };
    write("次回(", kWords, 20, -110, 105);
    write(next.rewardGrantOn, kNumbers, 25, -58, 118)->shortenWidth(kDateRoom);
    write(")", kWords, 20, -23, 120);
    write("は", kWords, 15, -13, 122);
    write(next.text, kWords, 18, 0, 102)->shortenWidth(kWidth);
    write("がもらえるッ!!", kWords, 15, 80, 98);
}

void ComeBackRewardPopup::showCloseButton()
{
    const Ref<Sprite> picture = Sprite::createOrEmpty("to_be_continued.png");
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create(picture, bind(this, &ComeBackRewardPopup::mActionClose)),
        {kMiddle + 60, 50});
    addChild(menu, 8);
    const Point home = picture->position();
    picture->run(
        forever(sequence({eased(moveTo(0.4f, home + Point{10, 0}), sineInOut), moveTo(0.1f, home)})));
}

void ComeBackRewardPopup::slideTo(float x, const Callback& arrived)
{
    run(sequence({eased(moveTo(0.3f, {x, 0}), sineInOut), call(arrived)}));
}

bool ComeBackRewardPopup::backKey()
{
    mActionClose();
    return true;
}

void ComeBackRewardPopup::mActionClose()
{
    if (std::exchange(isClosing_, true)) return;
    giveTouchesBack();
    slideTo(kWidth, bind(this, &ComeBackRewardPopup::mCloseButtonCallback));
}

void ComeBackRewardPopup::mCloseButtonCallback()
{
    giveBackKeyBack();
    const Callback closed = closed_;
    remove();
    closed();
}
