#include "events/point/AchieveExchangePanels.h"

#include "events/rewards/RewardPictures.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/button/ShrinkingButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"

#include <algorithm>

using namespace engine;

namespace {

struct Panel {
    const char* picture;
    const char* screen; ///< where it leads
    Point place;
};
constexpr Panel kAchievements{
    "cpn_customunit_mainpage_btn_total.png", "PointEventAchieveRewardScene", {21, 52}};
constexpr Panel kExchange{"cpn_customunit_mainpage_btn_exchange.png", "PointExchangeScene", {173, 52}};

const tRewardInfo* findFeatured(const PointEventData& data)
{
    const auto found = std::ranges::find_if(data.rewards, [](const tRewardInfo& reward) {
        return reward.rewardType == tRewardInfo::kExchange && reward.pickUpContent;
    });
    return found == data.rewards.end() ? nullptr : &*found;
}

/// Without a reward it's only the way on.
Ref<Node> createPanel(const Panel& panel, const tRewardInfo* reward)
{
    constexpr FontDefinition kGoal{.font = "TT_TelopMin-B", .size = 14, .shadow = kStandardShadow};
    const Ref<Node> node = Node::create();
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const Callback opens = [screen = panel.screen] { ScreenRegister::open(screen, ScreenChange::Push); };
    MenuItem* button = put(menu, createShrinkingButton(panel.picture, opens), {61, -27});
    node->addChild(menu);
    if (!reward) return node;

    const PointEventData& data = PointEventData::today();
    put(node, CreateGiftImage(*reward, 44), {62, 20});
    if (reward->rewardType == tRewardInfo::kPersonal) {
        const int64_t next = GetNextPoint(*reward, data.event.totalEventPoint);
        put(node, KemoLabelTTF::create(UtilFunc::getPointString(next, true), kGoal), {60, 56});
        if (const int64_t count = getReceivableCount(data); count > 0)
            put(button, CountBadge::create(static_cast<int32_t>(count)), {89, 23});
    }
    if (reward->pickUpContent) put(node, "cpn_tag_recommend.png", {22, 46});
    put(menu, UnitInfoLayer::createDetailButton(reward->cardInfo), {91, 0}, Anchor::kCentre, 1);
    return node;
}

} // namespace

int64_t GetNextPoint(const tRewardInfo& reward, int64_t total)
{
    if (reward.loopPoint <= 0 || total < reward.point) return reward.point;
    return reward.point + reward.timesAt(total) * reward.loopPoint;
}

int64_t getReceivableCount(const PointEventData& data)
{
    int64_t count = 0;
    for (const tRewardInfo& reward : data.rewards)
        if (reward.rewardType == tRewardInfo::kPersonal && reward.receiveStatus == tRewardInfo::kReceivable)
            count += reward.timesAt(data.event.totalEventPoint);
    return count;
}

const tRewardInfo* findNextAchievement(const PointEventData& data)
{
    const tRewardInfo* next = nullptr;
    for (const tRewardInfo& reward : data.rewards) {
        if (reward.rewardType != tRewardInfo::kPersonal) continue;
        if (reward.receiveStatus == tRewardInfo::kNotAchieved) return &reward;
        if (!next || reward.loopPoint > 0) next = &reward; // one that comes again is never over
    }
    return next;
}

Ref<Node> createAchieveExchangePanels()
{
    const PointEventData& data = PointEventData::today();
    Ref<Node> panels = Node::create();
    put(panels, createPanel(kAchievements, findNextAchievement(data)), kAchievements.place,
        Anchor::kLowerLeft);
    put(panels, createPanel(kExchange, findFeatured(data)), kExchange.place, Anchor::kLowerLeft);
    return panels;
}
