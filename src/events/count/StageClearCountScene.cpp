#include "events/count/StageClearCountInfo.h"
#include "events/rewards/EventRefusal.h"
#include "events/rewards/EventRewardList.h"
#include "framework/core/time/GXDateTime.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/GreyingButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr char kPath[] = "/stage_clear_count_rewards";

// Pictures; a number in their names is the event's. Of a tab, "off" is the one that is open.
constexpr char kHeaderImage[] = "stage_clear_count_header_bg_%04d.png";
constexpr char kCountFrameHeightImage[] = "count_frame_%04d.png";
constexpr char kReloadButtonImage[] = "btn_reload.png";
constexpr char kBGRewardImage[] = "reward_frame_%04d.png";
constexpr char kTabTotalOnImage[] = "tab_total_reward_on.png",
               kTabTotalOffImage[] = "tab_total_reward_off.png";
constexpr char kTabUserOnImage[] = "tab_user_reward_on.png", kTabUserOffImage[] = "tab_user_reward_off.png";

constexpr char kNeedClearCountText[] = "クリア数 %d 達成";
constexpr char kGetRewardMessage[] = "%sが メッセージBOXに送られました。";

constexpr Point kHeaderPosition{0, 201};
// In the header. The texts stand over their places, the deadline ends there.
constexpr Point kCountFramePosition{18, 81};
constexpr Point kPeriodDayPosition{275, 222}, kPeriodTimePosition{267, 207}, kPeriodTextPosition{301, 209};
constexpr Point kRewardPeriodTextPosition{302, 72};
// In the frame: where the numbers end
constexpr Point kTotalClearPosition{256, 44}, kUserClearPosition{251, 17};
constexpr float kTotalClearFontSize = 22, kUserClearFontSize = 20;

constexpr Point kReloadButtonPosition{278, 368};
constexpr float kTabY = 260; // their middle
constexpr float kScrollViewHeight = 305, kRewardCountShortenWidth = 140;
constexpr Point kRewardButtonPosition{243, 45};

/// The event that counts won quests, of all players and of the player alone, with a tab of rewards for each.
class StageClearCountScene : public gorvanBase::GXScene<StageClearCountScene>,
                             public HttpJsonloaderDelegate<StageClearCountScene> {
    enum Tab { kTotalTab = 0, kUserTab = 1 };

    void initScene() override
    {
        MainFrame::build(this, BG_IMAGE::kStageClearCount, FooterView::kNone);
        MainFrame::showFoot(this, "common", "stage_clear_count_attention",
                            bind(this, [] { ScreenRegister::open("MyPageScene", ScreenChange::Top); }));
        ask(Method::kGet, kPath, &StageClearCountScene::showContents);
    }

    void showContents(JSON::Value answer)
    {
        readStageClearCount(answer, countInfo_, rewardInfos_);
        showStageClearCountHeader();
        showClearCount();
        addChild(TabBar::create({{kTabTotalOffImage, kTabTotalOnImage, {80, kTabY}},
                                 {kTabUserOffImage, kTabUserOnImage, {240, kTabY}}},
                                kTotalTab, [this](int tab) { showTab(tab); }),
                 1);
        showTab(kTotalTab);
        showReloadButton();
    }

    void httpRefusedCallback(const Refusal& refusal) override { EventRefusal::tell(this, refusal); }

    // --- The counts

    void showStageClearCountHeader()
    {
        const int32_t event = countInfo_.clearCountEventId;
        Sprite* header = put(this, fill(kHeaderImage, {event}), kHeaderPosition, Anchor::kLowerLeft);
        const auto write = [&](const std::string& text, Point place, float size, float stroke,
                               Point anchor = Anchor::kFoot) {
            const FontDefinition looks{.font = "TT_NewCezanne-B", .size = size, .stroke = stroke};
            put(header, KemoLabelTTF::create(text, looks), place, anchor);
        };
        const gorvanBase::util::GXDateTime end(countInfo_.eventEndAt);
        write(fill("%d/%d", {end.month(), end.day()}), kPeriodDayPosition, 14, 2);
        write(fill("%02d:%02d", {end.hour(), end.minute()}), kPeriodTimePosition, 14, 2);
        write("まで!", kPeriodTextPosition, 11, 1);
        write(UtilFunc::createStringTime(countInfo_.rewardExpireAt, "※報酬受け取り期限:%d/%dまで"),
              kRewardPeriodTextPosition, 11, 0.75f, Anchor::kLowerRight);
        countFrame_ =
            put(header, fill(kCountFrameHeightImage, {event}), kCountFramePosition, Anchor::kLowerLeft);
    }

    void showClearCount()
    {
        countFrame_->removeAllChildren();
        const auto write = [&](int64_t count, Point place, float size) {
            put(countFrame_.get(), KemoLabelTTF::create(std::to_string(count), "Formal436BT-Regular", size),
                place, Anchor::kLowerRight);
        };
        write(countInfo_.totalClearCount, kTotalClearPosition, kTotalClearFontSize);
        write(countInfo_.userClearCount, kUserClearPosition, kUserClearFontSize);
    }

    /// Others go on while the player looks.
    void showReloadButton()
    {
        const Ref<Menu> menu = Menu::create();
        put(menu, createGreyingButton(kReloadButtonImage, bind(this, &StageClearCountScene::reloadCallback)),
            kReloadButtonPosition, Anchor::kLowerLeft);
        put(this, menu, {0, 0}, Anchor::kLowerLeft, 1);
    }

    void reloadCallback() { ask(Method::kGet, kPath, &StageClearCountScene::showReloadContents); }

    void showReloadContents(JSON::Value answer)
    {
        readStageClearCount(answer, countInfo_, rewardInfos_);
        showClearCount();
        refreshRewards();
    }

    // --- The rewards

    void showTab(int tab)
    {
        tab_ = tab;
        showRewards(1);
    }

    void refreshRewards() { showRewards(list_ ? list_->place() : 1); }

    /// Whether the open tab lists it.
    bool isReward(const StageClearCountRewardInfo& reward) const
    {
        return tab_ == kTotalTab ? reward.isOfAll() : reward.rewardType == StageClearCountRewardInfo::kUser;
    }

    void showRewards(float scrollPerY)
    {
        if (list_) list_->remove();
        std::vector<EventRewardList::Row> rows;
        std::vector<size_t> shown; // by their places in the event
        for (size_t i = 0; i < rewardInfos_.size(); ++i) {
            const StageClearCountRewardInfo& reward = rewardInfos_[i];
            if (!isReward(reward)) continue;
            shown.push_back(i);
            rows.push_back({.gift = reward.gift,
                            .condition = fill(kNeedClearCountText, {reward.clearCount}),
                            .name = reward.text,
                            .state = stateOf(reward)});
        }
        constexpr float kTop = kHeaderPosition.y + 46;
        const Ref<EventRewardList> list =
            EventRewardList::create(rows,
                                    {.frame = fill(kBGRewardImage, {countInfo_.clearCountEventId}),
                                     .topLeft = {8, kTop},
                                     .height = kScrollViewHeight,
                                     .foot = 96,
                                     .roomAbove = 5,
                                     .conditionWidth = kRewardCountShortenWidth,
                                     .condition = {77, 38},
                                     .buttonCentre = kRewardButtonPosition,
                                     .offColour = {128, 128, 128}},
                                    [this, shown](size_t row) { singleGetReward(shown[row]); });
        addChild(list);
        list->scrollTo(scrollPerY);
        list_ = list;
    }

    EventRewardList::State stateOf(const StageClearCountRewardInfo& reward) const
    {
        switch (reward.state(countInfo_)) {
        case StageClearCountRewardInfo::State::Receivable: return EventRewardList::State::Receivable;
        case StageClearCountRewardInfo::State::Finished: return EventRewardList::State::Received;
        case StageClearCountRewardInfo::State::NotYet: break;
        }
        return EventRewardList::State::NotYet;
    }

    // --- Receiving

    void singleGetReward(size_t index)
    {
        receiving_ = index;
        const StageClearCountRewardInfo& reward = rewardInfos_[index];
        Body body = {{"clear_count_event_id", countInfo_.clearCountEventId}};
        if (reward.rewardType == StageClearCountRewardInfo::kTotalLoop) {
            body["total_clear_count"] = countInfo_.totalClearCount;
            return ask(Method::kPost, "/user_stage_clear_count_rewards/loop", body,
                       &StageClearCountScene::didGetReward);
        }
        body["stage_clear_count_reward_ids"] = gorvanApp::util::CXJsonValue::Array{reward.id};
        ask(Method::kPost, "/user_stage_clear_count_rewards/", body, &StageClearCountScene::didGetReward);
    }

    void didGetReward()
    {
        updateGetRewardInfos();
        const Ref<KemoDialog> dialog = KemoDialog::createDialogScrollViewSpriteOK(
            fill(kGetRewardMessage, {fill("「%s」\n", {rewardInfos_[receiving_].text})}));
        dialog->mSetTarget(bind(this, &StageClearCountScene::refreshRewards));
        dialog->mShowDialog(this);
    }

    /// Those that come again and again are received together.
    void updateGetRewardInfos()
    {
        const StageClearCountRewardInfo& received = rewardInfos_[receiving_];
        const bool isLoop = received.rewardType == StageClearCountRewardInfo::kTotalLoop;
        for (StageClearCountRewardInfo& reward : rewardInfos_)
            if (&reward == &received || (isLoop && reward.rewardType == received.rewardType))
                reward.noteReceipt(countInfo_);
    }

    tStageClearCountInfo countInfo_;
    std::vector<StageClearCountRewardInfo> rewardInfos_;
    int tab_ = kTotalTab;
    size_t receiving_ = 0;       ///< the reward that the running request is about
    Weak<Sprite> countFrame_;    // in the header
    Weak<EventRewardList> list_; // child
};

const RegisteredScreen<StageClearCountScene> registered("StageClearCountScene");

} // namespace
