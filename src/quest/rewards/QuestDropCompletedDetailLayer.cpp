#include "quest/rewards/QuestDropCompletedDetailLayer.h"

#include "battle/store/DungeonData.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/DropIcons.h"
#include "quest/rewards/QuestRewardFileNameCreater.h"
#include "quest/rewards/RewardMessage.h"

using namespace engine;
using namespace QuestRewardFileNameCreater;

namespace {

constexpr size_t kMostTargets = 5;
/// On the ground, by the number of targets and the slot.
constexpr Point kSlots[kMostTargets][kMostTargets] = {
    {{80, 50}},
    {{180, 42}, {90, 92}},
    {{200, 48}, {128, 60}, {88, 116}},
    {{232, 50}, {170, 48}, {112, 68}, {80, 116}},
    {{238, 44}, {180, 42}, {124, 48}, {90, 92}, {96, 146}},
};
constexpr DropIcons::UnitLayout kTreasureUnit{1.4f, 1.8f, 3.2f, {40, -32}};
constexpr float kTreasureScale = 0.5f, kTargetScale = 1.5f;
constexpr float kItemWidth = 32; // as wide as a unit's coin

constexpr float kRevealDelay = 1, kClosableDelay = 0.8f;
enum Z { kTreasureZ, kTargetZ, kEffectZ };

StageClearRewardInfo& earnedTreasure()
{
    return DungeonData::sharedData().getResultData().completeReward;
}

/// With the badge that says that the player has it. Null for a type without a picture.
Ref<Sprite> createTarget(const DropCompTargetInfo& target)
{
    constexpr const char* kBadge = "qst_complete_item_popup_itemget.png";
    Ref<Sprite> icon;
    if (DropIcons::isUnit(target)) {
        icon = DropIcons::createUnit(target, target.card.onlySupport, DropIcons::kTargetUnit);
        put(icon, kBadge, {-12, 12})->setScale(0.75f);
    } else {
        const std::string picture = DropIcons::pictureOf(target);
        if (picture.empty()) return nullptr;
        icon = Sprite::create();
        fitWidth(put(icon, picture, {0, 0}), kItemWidth);
        put(icon, kBadge, {-14, 14})->setScale(0.8f);
    }
    icon->setScale(kTargetScale);
    return icon;
}

Ref<Sprite> createTreasure(const DropCompStageInfo& treasure)
{
    Ref<Sprite> content;
    if (DropIcons::isUnit(treasure))
        content = DropIcons::createUnit(treasure, treasure.card.onlySupport, kTreasureUnit);
    else if (const std::string picture = getTreasureItemFileName(treasure); !picture.empty())
        content = Sprite::create(picture);
    if (content) content->setScale(kTreasureScale);
    return content;
}

} // namespace

QuestDropCompletedDetailLayer::QuestDropCompletedDetailLayer(const StageMapSpotInfo& spot,
                                                             const Callback& closed)
    : QuestPopup(closed), spot_(spot)
{
    for (size_t index = spot.quests.size(); index-- > 0 && quests_.size() < kMostTargets;)
        if (!spot.quests[index].extraQuest) quests_.push_back(index);
}

void QuestDropCompletedDetailLayer::show(Node* screen)
{
    build(false, bind(this, [this] { mScaleClose(); }));
    mScaleOpen(screen);
}

void QuestDropCompletedDetailLayer::build(bool hidesTreasure, const Callback& closeTapped)
{
    constexpr const char* kTitle = "ドロップコンプアイテム";
    addChild(hasOneTarget() ? PopupFrame::create({.top = 290, .height = 79, .title = kTitle})
                            : PopupFrame::create({.top = 324, .height = 164, .title = kTitle}));
    ground_ = put(this, fill("qst_complete_item_popup_bg_%d.png", {quests_.size()}), {160, 242});
    showTreasure(spot_.dropCompleted && !hidesTreasure);
    for (int slot = 1; slot <= std::ssize(quests_); ++slot)
        showSlot(slot, slot != hiddenSlot_ && DropIcons::isRevealed(spot_, quests_[slot - 1]));
    addCloseButton(hasOneTarget() ? 190 : 140, closeTapped);
}

void QuestDropCompletedDetailLayer::showTreasure(bool open)
{
    if (treasure_) treasure_->remove();
    const DropCompStageInfo& treasure = spot_.completeReward;
    treasure_ = put(ground_,
                    open ? createTreasure(treasure)
                         : Sprite::create(mGetTreasureBoxFileName(treasure, BoxPlace::Popup)),
                    hasOneTarget() ? Point{192, 62} : Point{194, 126}, Anchor::kCentre, kTreasureZ);
}

void QuestDropCompletedDetailLayer::showSlot(int slot, bool revealed)
{
    Weak<Node>& icon = slotIcons_[slot];
    if (icon) icon->remove();
    icon =
        put(ground_, revealed ? createTarget(targetOf(slot)) : DropIcons::createPlaceholder(targetOf(slot)),
            placeOf(slot), Anchor::kCentre, kTargetZ);
}

const DropCompTargetInfo& QuestDropCompletedDetailLayer::targetOf(int slot) const
{
    return spot_.quests[quests_[slot - 1]].dropTarget;
}

Point QuestDropCompletedDetailLayer::placeOf(int slot) const
{
    return kSlots[quests_.size() - 1][slot - 1];
}

// --- A target has just dropped

void QuestDropCompletedDetailLayer::animateDropItem(Node* screen, int slot, const Ways& ways)
{
    ways_ = ways;
    if (slot >= 1 && slot <= std::ssize(quests_) && targetOf(slot).dropped) hiddenSlot_ = slot;
    build(DropIcons::isTreasureNew(), bind(this, &QuestDropCompletedDetailLayer::mScaleCloseWithAnimation));
    mScaleOpen(screen);
    if (hiddenSlot_ == 0) return;
    setClosable(false);
    after<&QuestDropCompletedDetailLayer::mAnimateDropItem>(kRevealDelay);
}

void QuestDropCompletedDetailLayer::mAnimateDropItem()
{
    const char* shape = DropIcons::isUnit(targetOf(hiddenSlot_)) ? "circle" : "square";
    Ref<GXSSPlayerKemo> effect =
        GXSSPlayerKemo::create(fill("quest_drop_comp_item_open_%s_anime_1.ssd", {shape}), 1);
    effect->setCallbackForUserdata(bind(this, &QuestDropCompletedDetailLayer::mCallFuncUserDataDropItem));
    effect->setCallbackForEndOfAnimation(bind(this, [this](Node* player) {
        revealTarget(); // in case that the animation never said so
        GXSSPlayerKemo::autoReleaseCallBack(player);
    }));
    put(ground_, effect, placeOf(hiddenSlot_), Anchor::kLowerLeft, kEffectZ);
}

void QuestDropCompletedDetailLayer::mCallFuncUserDataDropItem(Node*, GXSSUserData* data)
{
    if (data->text == "change_icon_pict") revealTarget();
}

void QuestDropCompletedDetailLayer::revealTarget()
{
    if (hiddenSlot_ == 0) return;
    showSlot(std::exchange(hiddenSlot_, 0), true);
    DropIcons::isTreasureNew() ? mAnimateDropCompleted() : becomeClosableSoon();
}

void QuestDropCompletedDetailLayer::mAnimateDropCompleted()
{
    DropCompStageInfo treasure = spot_.completeReward;
    treasure.mainElement = earnedTreasure().mainElement; // the stage map doesn't tell it
    const auto pictures = getTreasureAnimationChange(treasure);
    if (!pictures) return becomeClosableSoon();

    const std::string animation = fill("quest_drop_comp_get_%s_000%d_anime_1.ssd",
                                       {DropIcons::isUnit(treasure) ? "unit" : "item", quests_.size()});
    const std::string text = treasure.quantity != 0
                                 ? fill("ドロップコンプ報酬を%d個獲得しました。", {treasure.quantity})
                                 : "ドロップコンプ報酬を獲得しました。";
    RewardMessage::show(parent(), GXSSPlayerKemo::create(animation, 1, &*pictures),
                        {.text = text, .sentToGiftBox = earnedTreasure().presentBox},
                        bind(this, &QuestDropCompletedDetailLayer::mRemoveDropCompletedAnimation));
}

void QuestDropCompletedDetailLayer::mRemoveDropCompletedAnimation()
{
    showTreasure(true);
    if (!std::exchange(earnedTreasure(), {}).presentBox) return becomeClosableSoon();
    Ref<KemoDialog> question = KemoDialog::createDialog("メッセージBOXを確認しますか？");
    question->mSetTarget(this, &QuestDropCompletedDetailLayer::mCloseButtonCallbackWithPresentBox);
    question->mShowDialog(this);
}

void QuestDropCompletedDetailLayer::mCloseButtonCallbackWithPresentBox(KemoDialog* dialog)
{
    if (dialog->result() != KemoDialog::kYes) return becomeClosableSoon();
    setClosable(true);
    mScaleClose(ways_.giftBox);
}

void QuestDropCompletedDetailLayer::becomeClosableSoon()
{
    after<&QuestDropCompletedDetailLayer::mSetDetailPopupCloseButtonEnable>(kClosableDelay);
}

void QuestDropCompletedDetailLayer::mScaleCloseWithAnimation()
{
    earnedTreasure() = {};
    mScaleClose(ways_.next);
}
