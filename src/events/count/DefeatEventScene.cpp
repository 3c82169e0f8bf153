#include "events/count/DefeatEventInfo.h"
#include "events/rewards/EventRefusal.h"
#include "events/rewards/EventRewardList.h"
#include "events/rewards/RewardPictures.h"
#include "framework/ui/CXToast.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/dialog/ItemListDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr char kPath[] = "/defeat_count_event_rewards";

// Pictures; a number to fill in is the event's.
constexpr char kMainBgImage[] = "cpn_bg_defeat_%04d.png", kHelpImage[] = "cpn_help_defeat_%04d.png";
constexpr char kQuestButtonImage[] = "btn_event_quest_0021.png", kHelpButtonImage[] = "btn_help_0007.png";
constexpr char kEventTotalDefeatCountImage[] = "txt_tc_total.png";
constexpr char kEventUserDefeatCountImage[] = "txt_tc_parsonal.png";
constexpr char kEventDefeatCountBackImage[] = "ptFlame_ST.png";
constexpr char kTotalTabOnImage[] = "tab_totalreward_on.png", kTotalTabOffImage[] = "tab_totalreward_off.png";
constexpr char kUserTabOnImage[] = "tab_personalreward_on.png",
               kUserTabOffImage[] = "tab_personalreward_off.png";
constexpr char kBGRewardImage[] = "reward_frame_0021.png";

constexpr char kGetRewardMessage[] = "報酬を受け取りました";
constexpr char kGetUnitRewardMessage[] = "報酬がメッセージBOXに送られました。";
constexpr char kPeriodTimeMessage[] = "開催期間:%d/%d %02d:%02dまで";
constexpr char kRewardPeriodTimeMessage[] = "受け取り期限:%d/%d %02d:%02dまで";
constexpr char kErrorMessageRewardContinue[] = "イベントは終了しております。\n\n[code] %d";
constexpr char kErrorMessageRewardTimePass[] = "受け取り期間が過ぎています。\n\n[code] %d";
constexpr char kNeedPointText[] = "撃破数：%s", kNeedLoopPointText[] = "撃破数：%s 以降\n %s 毎にもらえます";

constexpr Point kRewardListPosition{8, 228};
constexpr float kScrollViewHeight = 180, kTabY = 229;
constexpr float kEventPointFontSize = 17;

/// What counts, listed on the lower part of the help picture.
Ref<Layer> createTargetInfomation(const tDefeatEventInfo& event)
{
    constexpr FontDefinition kName{.size = 10, .align = Align::Left, .colour = kBlack};
    constexpr int kShaded = 10;       // points at the list's foot
    constexpr int kShadeOpacity = 60; // faint on the light paper
    const Ref<GXListView> list = GXListView::create({27, 183}, {320, 105});
    list->setAllowVariableSizeItem(true);
    list->setItemIntervalV(4);
    list->setMargin(0, 0, kShaded, 0);
    const auto add = [&](const char* title, const std::vector<std::string>& names) {
        list->addItem(Sprite::createOrEmpty(title));
        for (const std::string& name : names)
            list->addItem(KemoLabelTTF::create(name, kName));
    };
    add("target_stage_label.png", event.stageNames);
    add("target_unit_label.png", event.characterNames);
    for (Node* item : list->getItemList())
        item->setAnchor(0, 0);
    list->buildListView();
    const Ref<Layer> layer = Layer::create();
    layer->addChild(list);
    Sprite* shade = put(layer, "qst_gradation_bottom_clearreward.png", {160, 80});
    shade->setScaleX(1.03f);
    shade->setOpacity(kShadeOpacity);
    return layer;
}

/// The event that counts beaten enemies, of all players and of the player alone, with a tab of rewards for
/// each.
class DefeatEventScene : public gorvanBase::GXScene<DefeatEventScene>,
                         public HttpJsonloaderDelegate<DefeatEventScene> {
    using Reward = DefeatEventRewardInfo;

    void initScene() override
    {
        MainFrame::build(this, BG_IMAGE::kDefeatEvent, FooterView::kNone);
        setHearsBackKey(true);
        ask(Method::kGet, kPath, &DefeatEventScene::showContents);
    }

    bool backKey() override
    {
        ScreenRegister::open("MyPageScene", ScreenChange::Top);
        return true;
    }

    void showContents(JSON::Value answer)
    {
        readAnswer(answer);
        put(this, eventPicture(kMainBgImage, defeatEventInfo_.defeatCountEventId), {160, 335});
        put(this, "ST_area_bace.png", {160, 280});
        showPointCollect();
        showButton(kQuestButtonImage, {160, 300}, &DefeatEventScene::questCallback);
        showButton(kHelpButtonImage, {270, 258}, &DefeatEventScene::helpCallback);
        showEndTime();
        addChild(TabBar::create({{kUserTabOnImage, kUserTabOffImage, {80, kTabY}},
                                 {kTotalTabOnImage, kTotalTabOffImage, {240, kTabY}}},
                                0, [this](int tab) { showTab(tab == 0 ? Reward::kUser : Reward::kTotal); }),
                 1);
        showTab(Reward::kUser);
    }

    void showNewState(JSON::Value answer)
    {
        readAnswer(answer);
        showPointCollect();
        showRewardList(list_ ? list_->place() : 1);
    }

    void readAnswer(JSON::Value answer)
    {
        readDefeatEvent(answer, defeatEventInfo_, rewardInfos_);
        if (!rewardInfos_.empty()) HeaderData::takeCurrentUser(answer);
    }

    void httpRefusedCallback(const Refusal& refusal) override
    {
        constexpr int32_t kTooLate = 25001;
        EventRefusal::tell(
            this, refusal,
            {{kTooLate, kErrorMessageRewardTimePass}, {Refusal::kOtherCodes, kErrorMessageRewardContinue}});
    }

    // --- The top

    void showPointCollect()
    {
        if (points_) points_->remove();
        const Ref<Node> points = Node::create();
        const auto showPointFrame = [&](const char* title, int64_t count, Point place) {
            put(points, kEventDefeatCountBackImage, place, Anchor::kLowerLeft);
            put(points, title, place - Point{88, 0}, Anchor::kLowerLeft);
            put(points,
                KemoLabelTTF::create(UtilFunc::getPointString(count), "TT_TelopMin-B", kEventPointFontSize),
                place + Point{125, 4}, Anchor::kLowerRight)
                ->shortenWidth(120);
        };
        showPointFrame(kEventTotalDefeatCountImage, defeatEventInfo_.totalDefeatCount, {110, 274});
        showPointFrame(kEventUserDefeatCountImage, defeatEventInfo_.userDefeatCount, {110, 251});
        addChild(points);
        points_ = points;
    }

    void showButton(const char* picture, Point place, void (DefeatEventScene::*tapped)())
    {
        const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, bind(this, tapped));
        button->setAnchor(Anchor::kFoot);
        button->setPosition(place);
        addChild(MenuSpriteButtonKemo::create({button}), 1);
    }

    void showEndTime()
    {
        const auto write = [this](const std::string& text, Point place, float width) {
            constexpr FontDefinition kTime{.font = "TT_NewCezanne-B", .size = 10, .colour = kBlack};
            put(this, KemoLabelTTF::create(text, kTime), place, Anchor::kLowerLeft)->shortenWidth(width);
        };
        write(UtilFunc::createStringTime(defeatEventInfo_.endAt, kPeriodTimeMessage), {198, 428}, 112);
        write(UtilFunc::createStringTime(defeatEventInfo_.rewardExpireAt, kRewardPeriodTimeMessage),
              {178, 416}, 132);
    }

    void questCallback() { ScreenRegister::open("StageListScene", ScreenChange::Top); }

    void helpCallback()
    {
        HelpImageLayer::create(eventPicture(kHelpImage, defeatEventInfo_.defeatCountEventId))
            ->showHelp(this, createTargetInfomation(defeatEventInfo_));
    }

    // --- The rewards

    void showTab(int32_t type)
    {
        currentTab_ = type;
        showRewardList(1);
    }

    EventRewardList::State stateOf(const Reward& reward) const
    {
        // Who hasn't beaten anybody has no part in what all have earned.
        if (reward.rewardType == Reward::kTotal && defeatEventInfo_.userDefeatCount <= 0)
            return EventRewardList::State::NotYet;
        switch (reward.receiveStatus) {
        case Reward::kNotReached: return EventRewardList::State::NotYet;
        case Reward::kReceivable: return EventRewardList::State::Receivable;
        case Reward::kReceived: return EventRewardList::State::Received;
        default: return EventRewardList::State::Hidden;
        }
    }

    static std::string conditionOf(const Reward& reward)
    {
        const std::string count = UtilFunc::getPointString(reward.defeatCount);
        if (reward.loopDefeatCountCycle < 1) return fill(kNeedPointText, {count});
        return fill(kNeedLoopPointText, {count, UtilFunc::getPointString(reward.loopDefeatCountCycle)});
    }

    void showRewardList(float scrollPerY)
    {
        if (list_) list_->remove();
        const std::vector<size_t> order = orderOfRewards(rewardInfos_, currentTab_);
        std::vector<EventRewardList::Row> rows;
        for (const size_t i : order)
            rows.push_back({.gift = rewardInfos_[i].gift,
                            .condition = conditionOf(rewardInfos_[i]),
                            .name = rewardInfos_[i].text,
                            .state = stateOf(rewardInfos_[i]),
                            .unit = rewardInfos_[i].cardInfo});
        const Ref<EventRewardList> list =
            EventRewardList::create(rows,
                                    {.frame = kBGRewardImage,
                                     .topLeft = kRewardListPosition,
                                     .height = kScrollViewHeight,
                                     .foot = 94},
                                    [this, order](size_t row) { getReward({order[row]}); });
        addChild(list);
        list->scrollTo(scrollPerY);
        list_ = list;
        showReceiveAll();
    }

    /// What one tap receives: everything but units, and nothing for who hasn't beaten anybody.
    std::vector<size_t> receivableAtOnce() const
    {
        std::vector<size_t> places;
        if (defeatEventInfo_.userDefeatCount <= 0) return places;
        for (size_t i = 0; i < rewardInfos_.size(); ++i)
            if (rewardInfos_[i].rewardType == currentTab_ && !rewardInfos_[i].isUnit() &&
                stateOf(rewardInfos_[i]) == EventRewardList::State::Receivable)
                places.push_back(i);
        return places;
    }

    void showReceiveAll()
    {
        if (receiveAllBar_) receiveAllBar_->remove();
        Sprite* bar =
            put(this, MainFrame::createTallGround(), {0, -16}, Anchor::kLowerLeft, MainFrame::kNavibarZ);
        receiveAllBar_ = bar;

        const bool isEnabled = !receivableAtOnce().empty();
        const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
            isEnabled ? "cpn_btn_exceptunit_190x60_on.png" : "cpn_btn_exceptunit_190x60_off.png",
            bind(this, &DefeatEventScene::receiveAll));
        button->setPosition(247, 91);
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
        menu->setEnabled(isEnabled);
        bar->addChild(menu);
    }

    // --- Receiving

    void receiveAll()
    {
        const std::vector<size_t> places = receivableAtOnce();
        std::vector<ItemListDialog::Item> items;
        for (const size_t i : places)
            items.push_back({rewardInfos_[i].text});
        const Ref<KemoDialog> dialog = ItemListDialog::create({"下記アイテムを受け取りますか？", "", items});
        dialog->mSetTarget(this, [this, places](KemoDialog* answered) {
            if (answered->result() != KemoDialog::kYes) return;
            if (list_) list_->scrollTo(1); // where a unit that is left waits
            getReward(places);
        });
        dialog->mShowDialog(this);
    }

    void getReward(const std::vector<size_t>& places)
    {
        gorvanApp::util::CXJsonValue::Array ids;
        hasUnitReward_ = false;
        for (const size_t i : places) {
            ids.push_back(rewardInfos_[i].id);
            hasUnitReward_ |= rewardInfos_[i].isUnit();
        }
        ask(Method::kPost, "/user_defeat_count_event_rewards/",
            {{"defeat_count_event_id", defeatEventInfo_.defeatCountEventId},
             {"defeat_count_event_reward_ids", std::move(ids)}},
            &DefeatEventScene::didGetReward);
    }

    void didGetReward()
    {
        gorvanApp::ui::CXToast::showMessage(hasUnitReward_ ? kGetUnitRewardMessage : kGetRewardMessage, 0, 1);
        ask(Method::kGet, kPath, &DefeatEventScene::showNewState);
    }

    tDefeatEventInfo defeatEventInfo_;
    std::vector<Reward> rewardInfos_;
    int32_t currentTab_ = Reward::kUser;
    bool hasUnitReward_ = false; ///< among what the running request is about
    // Children
    Weak<Node> points_, receiveAllBar_;
    Weak<EventRewardList> list_;
};

const RegisteredScreen<DefeatEventScene> registered("DefeatEventScene");

} // namespace
