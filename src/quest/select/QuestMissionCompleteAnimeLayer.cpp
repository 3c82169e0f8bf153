#include "quest/select/QuestMissionCompleteAnimeLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/DropIcons.h"
#include "quest/rewards/QuestRewardFileNameCreater.h"
#include "quest/rewards/RewardMessage.h"
#include "quest/rewards/StageUtil.h"

#include <algorithm>

using namespace engine;
using namespace QuestMissions;

namespace {

constexpr float kMasterHeight = 175, kCountHeight = 115, kButtonRoom = 30;
constexpr float kFirstLineY = -90, kLineHeight = 29;

constexpr float kFirstStampDelay = 1, kBetweenStamps = 0.7f, kStampSeconds = 0.5f;
constexpr float kAfterReward = 0.6f;

/// Empty for a reward that has none.
std::string itemPictureOf(const ItemBase& item)
{
    const int id = item.contentId;
    if (item.contentType == "LimitBreaker")
        return id > 0 ? fill("item_limitbreak_%02d_l.png", {id}) : "unit_limitbreak_unknown.jpg";
    if (item.contentType == "AntiAreaSkillGrowItem") return id > 0 ? fill("item_break_%02d_l.png", {id}) : "";
    const char* currency = StageUtil::currencyPicture(item.contentType);
    return currency ? currency : "";
}

std::optional<GXSSTextureChangeDataKemo> picturesOf(const DungeonData::QuestMissionRewardContent& reward)
{
    GXSSTextureChangeDataKemo change;
    if (DropIcons::isUnit(reward)) {
        if (!QuestRewardFileNameCreater::addUnit(change, reward, reward.onlySupport)) return std::nullopt;
        return change;
    }
    const std::string picture = itemPictureOf(reward);
    if (picture.empty()) return std::nullopt;
    change.mAdd("quest_norma_clear_item_dummy_0000.png", picture);
    return change;
}

void animateAchievedLabel(Node* line, float wait)
{
    Sprite* badge = addBadge(line);
    badge->setOpacity(0);
    badge->setScale(4);
    badge->run(sequence(
        {delay(wait),
         together({fadeIn(kStampSeconds), eased(scaleTo(kStampSeconds, kBadgeScale), easeInOut(3.5f))})}));
    line->run(sequence({delay(wait), tintTo(kStampSeconds, kMetColour)}));
}

} // namespace

QuestMissionCompleteAnimeLayer::QuestMissionCompleteAnimeLayer(std::vector<int32_t> metNow,
                                                               const Callback& closed)
    : QuestPopup(closed), metNow_(std::move(metNow))
{
    if (const Mission* mission = findMasterMission()) master_ = *mission;
    if (const Mission* mission = findCountMission()) count_ = *mission;
}

void QuestMissionCompleteAnimeLayer::animateConditionArchieved(Node* screen)
{
    const float height = kButtonRoom + (master_ ? kMasterHeight : 0) + (count_ ? kCountHeight : 0);
    const float top = View::kCentre.y + height / 2;
    addChild(PopupFrame::create({.top = top, .height = height}));
    addCloseButton(top - height + 5, bind(this, [this] { mScaleClose(); }));
    setClosable(false);
    if (master_) mShowClearMasterReward(top);
    if (count_) mShowClearCountReward(master_ ? top - kMasterHeight : top);
    mScaleOpen(screen);
    after<&QuestMissionCompleteAnimeLayer::callbackMasterArchievedFinish>(stampMasterConditions());
}

Node* QuestMissionCompleteAnimeLayer::addPanel(float top, const char* title, const Card& card,
                                               const Mission& mission)
{
    Node* panel = put(this, Node::create(), {View::kCentre.x, top});
    put(panel, title, {0, 0}, Anchor::kTop);
    addCard(panel, card);
    StageUtil::showRewardIcon(panel, mission, closeButtonSize(), -60, 0, 1);
    return panel;
}

void QuestMissionCompleteAnimeLayer::mShowClearMasterReward(float top)
{
    Node* panel = addPanel(top, "qst_title_master_clearreward_get.png",
                           {.kind = "round", .top = -30, .filled = 128, .bottom = -168}, *master_);
    float y = kFirstLineY;
    for (const Condition& condition : master_->conditions) {
        Node* line = addLine(panel, condition.humanReadableCondition, y, Anchor::kTop, y - 5);
        if (isMet(condition) && !isMetNow(condition)) markAsMet(line);
        masterLines_.emplace(condition.id, line);
        y -= kLineHeight;
    }
}

void QuestMissionCompleteAnimeLayer::mShowClearCountReward(float top)
{
    Node* panel = addPanel(top, "qst_title_numoftime_clearreward_get.png",
                           {.kind = "round", .top = -30, .filled = 70, .bottom = -110}, *count_);
    const Condition& condition = count_->conditions.front();
    countLine_ = addLine(panel, describeCount(condition), kFirstLineY, Anchor::kTop, kFirstLineY - 5);
    if (isMet(condition) && !isMetNow(condition)) markAsMet(countLine_);
}

bool QuestMissionCompleteAnimeLayer::isMetNow(const Condition& condition) const
{
    return std::ranges::count(metNow_, condition.id) > 0;
}

bool QuestMissionCompleteAnimeLayer::isCompletedNow(const std::optional<Mission>& mission) const
{
    return mission && std::ranges::all_of(mission->conditions, isMet) &&
           std::ranges::any_of(mission->conditions, [this](const Condition& one) { return isMetNow(one); });
}

/// Gives the time that it takes.
float QuestMissionCompleteAnimeLayer::stampMasterConditions()
{
    float wait = kFirstStampDelay;
    for (const int32_t id : metNow_) {
        const auto line = masterLines_.find(id);
        if (line == masterLines_.end()) continue;
        animateAchievedLabel(line->second, wait);
        wait += kBetweenStamps;
    }
    return wait;
}

void QuestMissionCompleteAnimeLayer::callbackMasterArchievedFinish()
{
    if (isCompletedNow(master_))
        return animateMissionComplete(*master_, "master", "マスタークリア報酬を獲得しました。",
                                      bind(this, &QuestMissionCompleteAnimeLayer::masterRewardRead));
    after<&QuestMissionCompleteAnimeLayer::callbackCountArchievedFinish>(
        kFirstStampDelay + (stampCountCondition() ? kBetweenStamps : 0));
}

void QuestMissionCompleteAnimeLayer::masterRewardRead()
{
    // The next reward would cover the stamp.
    after<&QuestMissionCompleteAnimeLayer::callbackCountArchievedFinish>(
        stampCountCondition() ? kFirstStampDelay + kBetweenStamps : kAfterReward);
}

bool QuestMissionCompleteAnimeLayer::stampCountCondition()
{
    if (!count_ || !isMetNow(count_->conditions.front())) return false;
    animateAchievedLabel(countLine_, kFirstStampDelay);
    return true;
}

void QuestMissionCompleteAnimeLayer::callbackCountArchievedFinish()
{
    if (!isCompletedNow(count_)) return mCallbackAllAnimationFinish();
    animateMissionComplete(*count_, "count", "クリア回数報酬を獲得しました。",
                           bind(this, &QuestMissionCompleteAnimeLayer::countRewardRead));
}

void QuestMissionCompleteAnimeLayer::countRewardRead()
{
    after<&QuestMissionCompleteAnimeLayer::mCallbackAllAnimationFinish>(kAfterReward);
}

void QuestMissionCompleteAnimeLayer::animateMissionComplete(const Mission& mission, const char* kind,
                                                            const char* text, const Callback& read)
{
    if (mission.contents.empty()) return read();
    const auto& reward = mission.contents.front();
    const auto pictures = picturesOf(reward);
    if (!pictures) return read();

    Ref<GXSSPlayerKemo> animation = GXSSPlayerKemo::create(
        fill("quest_norma_%s_clear_get_%s_anime.ssd", {kind, DropIcons::isUnit(reward) ? "unit" : "item"}), 1,
        &*pictures);
    animation->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    RewardMessage::show(parent(), animation, {.text = text}, read);
}
