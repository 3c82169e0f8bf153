#include "quest/stages/ChapterRewards.h"

#include "framework/animation/SSPlayLayer.h"
#include "framework/ui/GXListView.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace {

/// Their pictures are larger than those of items.
constexpr std::string_view kCurrencies[] = {"GiftItem::FreeDiamond", "GiftItem::Money",
                                            "GiftItem::FriendPoint", "GiftItem::RingPlatinum",
                                            "GiftItem::Ring"};

bool isUnit(const ChapterRewardInfo& reward)
{
    return reward.gift.contentType == "Card";
}

void readReward(JSON::Value json, ChapterRewardInfo& reward)
{
    const JSON::FieldReader read(json);
    GiftUtil::readGift(read, reward.gift);
    read("reward_type", reward.gift.contentType);
    read("main_element", reward.mainElement);
    read("name", reward.name);
    read("quantity", reward.quantity);
}

Ref<Node> createRewardItem(const ChapterRewardInfo& reward)
{
    float scale = std::ranges::count(kCurrencies, reward.gift.contentType) > 0 ? 0.25f : 0.6f;
    std::string text = reward.name;
    if (isUnit(reward)) {
        scale *= 0.8f;
        text += " " + UtilFunc::createRarityString(reward.gift.rarity);
    }
    if (reward.quantity > 1) text += fill(" x%d", {reward.quantity});

    Ref<Node> item = Node::create();
    if (const Ref<Sprite> picture = GiftUtil::getGiftImage(reward.gift))
        put(item, picture, {})->setScale(scale);
    put(item, KemoLabelTTF::create(text, {.size = 15, .align = Align::Left}), {30, 0}, Anchor::kLeft)
        ->shortenWidth(165);
    return item;
}

} // namespace

void ChapterRewards::setChapterReawrd(JSON::Value answer)
{
    rewards_.clear();
    for (JSON::Value aim : answer.getValue("quest_rewards"))
        JSON::FieldReader::append(aim.getValue("quest_reward_contents"), rewards_, readReward);
}

void ChapterRewards::showMedal(Node* screen, int z, const Callback& ended) const
{
    const auto unit = std::ranges::find_if(rewards_, isUnit);
    if (unit == rewards_.end()) return ended();

    const GiftUtil::Gift& gift = unit->gift;
    GXSSTextureChangeDataKemo change;
    change.mAdd("unit_dummy.png", fill("unit_%d.png", {gift.number}));
    change.mAdd("coin_l_dummy.png", UtilFunc::getUnitRarityFilename(gift.rarity, gift.onlySupport));
    change.mAdd("abilitymedal_frame_dummy.png",
                UtilFunc::getUnitFrameFilename(gift.rarity, unit->mainElement));
    const Ref<SSPlayLayer> medal = SSPlayLayer::create("qst_reward_get_anime.ssd", 1, &change);
    medal->setTarget(ended);
    medal->show(screen, z, kNoTag);
}

void ChapterRewards::showDialog(Node* screen, const Callback& closed) const
{
    const Ref<GXListView> list = GXListView::create({40, 310}, {320, 110});
    list->setMargin(25, 30, 20, 0);
    list->setItemIntervalV(40);
    for (const ChapterRewardInfo& reward : rewards_)
        list->addItem(createRewardItem(reward));
    list->buildListView();
    list->getScrollView()->setTouchable(rewards_.size() >= 3);

    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogMessage("獲得報酬", "", "cmn_btn_ok.png", list, 220);
    dialog->mSetTarget(closed);
    dialog->mShowDialog(screen);
}
