#include "home/missions/MissionIndexLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/ListPlace.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;

namespace {

constexpr Size kRow{320, 60};
constexpr int kFirstRowTag = 100;
constexpr Point kPlate{160, 31};
constexpr float kPicture = 36;

Ref<Sprite> createRewardPicture(const GiftUtil::Gift& reward)
{
    for (const auto& [type, file] :
         {std::pair("GiftItem::Ring", "qst_dropitem_ring_message.png"),
          std::pair("GiftItem::RingPlatinum", "qst_dropitem_ring_platinum_message.png")})
        if (reward.contentType == type && UtilFunc::isFileExist(file)) {
            const Ref<Sprite> ring = Sprite::create(file);
            fitHeight(ring, kPicture);
            return ring;
        }
    return GiftUtil::getGiftImageOfHeight(reward, kPicture);
}

void showStatus(Node* row, const MissionInfo& mission)
{
    constexpr Point kBadge{275, 33};
    if (mission.status == MissionInfo::kAchieved) {
        Sprite* badge = put(row, "msn_badge_achieve.png", kBadge);
        badge->setScale(4);
        badge->run(eased(scaleTo(0.5f, 1), easeInOut(3.5f)));
    } else if (mission.status == MissionInfo::kReceived) {
        put(row, "msn_badge_achieve.png", kBadge);
        put(row, "msn_titlebox_base_off.png", kPlate);
    } else if (mission.isCounted()) {
        const std::string text =
            std::to_string(mission.progress) + "/" + std::to_string(mission.conditionAmount);
        put(row, KemoLabelTTF::create(text, {.font = "TT_NewCezanne-B", .size = 11}), {288, 32})
            ->shortenWidth(7 * 12);
    }
}

Ref<Node> createMissionRow(const MissionInfo& mission)
{
    const bool isLimited = !mission.endAtMessage.empty();
    const Ref<Node> row = Node::create();
    row->setContentSize(kRow);
    put(row, isLimited ? "msn_titlebox_base_limited.png" : "msn_titlebox_base.png", kPlate);
    put(row, mission.tagPicture(), {120, 51.5f});
    if (mission.hasReward()) put(row, createRewardPicture(mission.reward), {30, 32});

    const auto write = [&](const std::string& text, const char* font, float size, Point place) {
        const FontDefinition looks{
            .font = font, .size = size, .align = Align::Left, .shadow = kStandardShadow};
        return put(row, KemoLabelTTF::create(text, looks), place, Anchor::kLeft);
    };
    if (isLimited) write(mission.endAtMessage, "TT_NewCezanne-M", 10, {110, 52})->shortenWidth(170);
    write(mission.title, "TT_NewCezanne-B", 12, {55, 32})->shortenWidth(17 * 12);
    showStatus(row, mission);
    return row;
}

} // namespace

void MissionIndexLayer::showMissionIndex(const MissionIndexInfo& missions, int tab)
{
    constexpr size_t kMissionsWithoutBar = 4;
    const float distance = ListPlace::distanceFromTop(list_);
    removeAllChildren();
    list_ = nullptr;
    missions_ = &missions;
    if (missions.empty()) return;

    const Ref<GXListView> list = GXListView::create({0, 415}, {320, 330});
    list->setMargin(42, 0, 10, 0);
    list->setItemIntervalV(8);
    list->setAllowVariableSizeItem(true);
    for (int i = 0; i < std::ssize(missions); ++i) {
        const MissionInfo& mission = missions[static_cast<size_t>(i)];
        if (!isMissionShown(missions, mission, tab)) continue;
        const Ref<Node> row = createMissionRow(mission);
        row->setTag(kFirstRowTag + i);
        list->addItem(row);
    }
    if (list->getItemCount() == 0) {
        put(this, "msn_bg_all_clear.png", View::kCentre - Point{0, 5}, Anchor::kCentre, 1);
        return;
    }
    const Ref<Node> spacer = Node::create();
    spacer->setContentSize({kRow.width, 20});
    list->addItem(spacer);
    list->registerEventHandler(this);
    list->buildListView();

    GXScrollView* view = list->getScrollView();
    if (missions.size() > kMissionsWithoutBar) {
        UtilFunc::setScrollViewConfiguration(view);
        view->addChild(UtilFunc::makeGXScrollBar(view));
    }
    ListPlace::restore(list, distance);
    addChild(list, 2);
    list_ = list;
}

void MissionIndexLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (MenuItemSpriteButton::isAnyAnswering()) return;
    if (args->item && args->item->tag() >= kFirstRowTag)
        chosen_((*missions_)[static_cast<size_t>(args->item->tag() - kFirstRowTag)]);
}
