#include "events/rewards/EventRefusal.h"
#include "events/rewards/EventRewardList.h"
#include "events/rewards/RewardPictures.h"
#include "events/rewards/RewardReceipt.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

/// What all the points that a player has ever earned in the building event bring. It lies over the event's
/// own screen.
class PointEventAchieveRewardScene : public gorvanBase::GXScene<PointEventAchieveRewardScene>,
                                     public HttpJsonloaderDelegate<PointEventAchieveRewardScene> {
    void initScene() override;
    void httpRefusedCallback(const Refusal& refusal) override { EventRefusal::tell(this, refusal); }

    void showState();
    void showPoint();
    void showRewardList();
    void showAllReceiveButton();

    void receiveAll();
    void receive(const std::vector<PointEventData::Wanted>& wanted);

    // Children.
    Weak<Node> total_, allButton_;
    Weak<EventRewardList> list_;
};

const RegisteredScreen<PointEventAchieveRewardScene> registered("PointEventAchieveRewardScene");

bool isReceivable(const tRewardInfo& reward)
{
    return reward.rewardType == tRewardInfo::kPersonal && reward.receiveStatus == tRewardInfo::kReceivable;
}

void PointEventAchieveRewardScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kCustomUnit, FooterView::kNone);
    MainFrame::showTitle(this, LiteralReader::create("event_scene").getString("archive_scene_title"));
    MainFrame::showTallFoot(this);
    put(this, "cmn_tab_bar.png", {160, 355}, Anchor::kCentre, 1);
    showState();
}

void PointEventAchieveRewardScene::showState()
{
    showPoint();
    showRewardList();
    showAllReceiveButton();
}

void PointEventAchieveRewardScene::showPoint()
{
    constexpr FontDefinition kPoints{.font = "TT_TelopMin-B", .size = 14, .align = Align::Right};
    if (total_) total_->remove();
    Sprite* panel = put(this, "cpn_bg_tabbg.png", {160, 401});
    Sprite* frame = put(panel, "cpn_frame_point_sp_total.png", {160, 28});
    put(frame,
        KemoLabelTTF::create(UtilFunc::getPointString(PointEventData::today().event.totalEventPoint),
                             kPoints),
        {211, 17}, Anchor::kRight);
    total_ = panel;
}

void PointEventAchieveRewardScene::showRewardList()
{
    const float place = list_ ? list_->place() : 1;
    if (list_) list_->remove();
    std::vector<EventRewardList::Row> rows;
    std::vector<int32_t> ids;
    for (const tRewardInfo& reward : PointEventData::today().rewards) {
        if (reward.rewardType != tRewardInfo::kPersonal) continue;
        rows.push_back({.condition = getRewardPointString(reward),
                        .name = reward.text,
                        .state = stateOf(reward),
                        .icon = createRewardButton(reward, 47)});
        ids.push_back(reward.id);
    }
    const Ref<EventRewardList> list = EventRewardList::create(rows,
                                                              {.frame = "reward_frame_cpn_customunit.png",
                                                               .topLeft = {0, 344},
                                                               .height = 300,
                                                               .left = 12,
                                                               .gap = 8,
                                                               .letters = 14,
                                                               .icon = {35, 30},
                                                               .name = {76, 6},
                                                               .condition = {76, 33},
                                                               .conditionOfTwoLines = {76, 24},
                                                               .buttonCentre = {240, 42}},
                                                              [this, ids](size_t row) {
                                                                  receive({{ids.at(row), 1}});
                                                              });
    addChild(list);
    list->scrollTo(place);
    list_ = list;
}

void PointEventAchieveRewardScene::showAllReceiveButton()
{
    if (allButton_) allButton_->remove();
    const bool isEnabled =
        std::ranges::any_of(PointEventData::today().rewards, [](const tRewardInfo& reward) {
            return isReceivable(reward) && !reward.isUnit();
        });
    const Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(isEnabled ? "cpn_btn_exceptunit.png" : "cpn_btn_exceptunit_off.png",
                                     bind(this, &PointEventAchieveRewardScene::receiveAll));
    button->setEnabled(isEnabled);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, button, {239, 87});
    addChild(menu, MainFrame::kNavibarZ + 1);
    allButton_ = menu;
}

void PointEventAchieveRewardScene::receiveAll()
{
    std::vector<PointEventData::Wanted> wanted;
    const PointEventData& data = PointEventData::today();
    for (const tRewardInfo& reward : data.rewards)
        if (isReceivable(reward) && !reward.isUnit()) wanted.push_back({reward.id, data.timesDue(reward)});
    if (list_) list_->scrollTo(1); // where a unit that is left waits
    receive(wanted);
}

void PointEventAchieveRewardScene::receive(const std::vector<PointEventData::Wanted>& wanted)
{
    const std::string text = LiteralReader::create("event_scene").getString("after_receive_message");
    receiveEventRewards(*this, PointEventData::today().receiveBody(wanted),
                        fill(text, {PointEventData::countOf(wanted)}),
                        &PointEventAchieveRewardScene::showState);
}

} // namespace
