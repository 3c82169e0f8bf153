#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/QuestEventVisit.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/core/util/GameUtil.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/StageListState.h"
#include "quest/stages/FountainFrogs.h"
#include "quest/stages/QuestEventFrogLotteryLayer.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Point kPlate{160, 160};
// On the plate
constexpr Point kTimePlace{158, 65}, kCountPlace{158, 40};

/// The fountain of the first side map. Frogs gather there, one every three hours; the player feeds them, and
/// catches them all at once.
class QuestEventScene : public gorvanBase::GXScene<QuestEventScene>,
                        public HttpJsonloaderDelegate<QuestEventScene> {
public:
    void initScene() override
    {
        MainFrame::build(this, "qst_4event_bg.png", FooterView::kQuests);
        MainFrame::showFoot(this, "common", "anime_sp_event", [] { popScene(); });
        put(this, "qst_4event_ttl.png", {View::kCentre.x, View::kDesign.height - 60});
        put(this, "qst_4event_turtle.png", {65, 287});
        frogs_ = put(this, Node::create(), {}, Anchor::kLowerLeft);
        mShowInfoDialog();
        requestQusetEventInfo();
    }

private:
    // --- The event

    void requestQusetEventInfo() { ask(Method::kGet, path(""), &QuestEventScene::readEvent); }

    static std::string path(const char* action)
    {
        return fill("/map_events/%d%s", {QuestEventVisit::sQuestEventID, action});
    }

    void readEvent(JSON::Value answer)
    {
        event_ = {};
        event_.elapsedTime = FountainFrogs::kNoTime;
        GameStruct::createEvent(answer, event_);
        begunAt_ = gorvanBase::Clock::seconds() - event_.elapsedTime;
        StageListState::sFrogCount = static_cast<int>(event_.effectNumbers.size());
        mShowContents();
        // Who is overdue already won't come for being asked after each second: the fountain may be full.
        if (FountainFrogs::secondsLeft(event_) >= 0) every<&QuestEventScene::mCountTimer>(1);
    }

    void mShowInfoDialog()
    {
        plate_ = put(this, "qst_4event_detail_base.png", kPlate);
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        const auto add = [&](const char* picture, Point place, void (QuestEventScene::*tapped)()) {
            return put(menu, MenuItemSpriteButton::create(picture, bind(this, tapped)), place);
        };
        add("qst_4event_btn_catch_frog.png", {248, 35}, &QuestEventScene::mCallbackButtonQuestItemAchieve);
        add("qst_4event_btn_ikusei.png", {248, 73}, &QuestEventScene::mCallbackButtonFrogTraining);
        const Size size = plate_->contentSize();
        add("qst_4event_help.png", {size.width - 25, size.height - 2}, &QuestEventScene::mCallbackButtonHelp)
            ->setAnchor(Anchor::kRight);
        plate_->addChild(menu);
        time_ = put(plate_, KemoLabelTTF::create("", {.font = "TT_TelopMin-B", .size = 13}), kTimePlace);
        count_ = put(plate_, KemoLabelTTF::create("", {.font = "TT_TelopMin-B", .size = 13}), kCountPlace);
    }

    void mShowContents()
    {
        frogs_->removeAllChildren();
        if (event_.effectNumbers.size() >= FountainFrogs::kPlaces.size())
            frogs_->addChild(playAt("fountain_event_water_surface_anime.ssd", View::kCentre));
        for (size_t i = 0; i < std::min(event_.effectNumbers.size(), FountainFrogs::kPlaces.size()); ++i)
            if (const char* animation = FountainFrogs::animationOf(event_.effectNumbers[i]))
                frogs_->addChild(playAt(animation, FountainFrogs::kPlaces[i]));
        count_->setText(fill("%d/%d 匹", {event_.effectNumbers.size(), FountainFrogs::kPlaces.size()}));
        showTime();
    }

    static Ref<GXSSPlayerKemo> playAt(const char* animation, Point place)
    {
        const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(animation, 0);
        player->setPosition(place);
        return player;
    }

    void showTime()
    {
        time_->setScale(1);
        time_->setText(FountainFrogs::timeText(event_));
        time_->shortenWidth(80);
    }

    void mCountTimer()
    {
        if (event_.elapsedTime < 0) return stop<&QuestEventScene::mCountTimer>();
        // A game in the background isn't called each second.
        event_.elapsedTime = std::max(event_.elapsedTime + 1, gorvanBase::Clock::seconds() - begunAt_);
        showTime();
        if (FountainFrogs::secondsLeft(event_) < 0) mResetLayer();
    }

    /// A frog has come or grown, or all have gone.
    void mResetLayer()
    {
        stop<&QuestEventScene::mCountTimer>();
        requestQusetEventInfo();
    }

    // --- Catching

    void mCallbackButtonQuestItemAchieve()
    {
        const std::string seen = fill(R"({"quantity": %d})", {event_.effectNumbers.size()});
        ask(Method::kPost, path("/achievement"), {{"event_data", seen}}, &QuestEventScene::didCatch,
            {.mayBeEmpty = true, .refused = &QuestEventScene::didCatchNothing});
    }

    void didCatchNothing(const Refusal& refusal)
    {
        switch (refusal.code) {
        case 18101:
            return tell("現在、受け取り可能なカエルが発生していません。", "カエルが発生していません",
                        &QuestEventScene::mResetLayer);
        case 18100:
            return tell("通信エラーが発生しました。時間をあけてお試しください。", "通信エラー",
                        &QuestEventScene::mResetLayer);
        default: return tell(refusal.text(), "", &QuestEventScene::mResetLayer);
        }
    }

    void didCatch(JSON::Value answer)
    {
        std::string text;
        for (const MapInfo::Event::Reward& reward : event_.rewards)
            text += fill("%s x %d\n", {reward.name, reward.quantity});

        constexpr int kSecondsUntilFull = 54'000;
        GameUtil::getInstance()->registFrogNotification(kSecondsUntilFull);
        PersonalDatabase::getInstance()->update(&UserAction::frogRetentionTime,
                                                gorvanBase::Clock::seconds() + kSecondsUntilFull);

        lottery_ = JSON::getInteger32(answer, "lottery_result");
        tell(text + "がメッセージBOXに送られました。", "カエルを捕まえた！", &QuestEventScene::startLottery);
    }

    void startLottery()
    {
        stop<&QuestEventScene::mCountTimer>();
        if (QuestEventFrogLotteryLayer::startLottery(
                lottery_, this, bind(this, &QuestEventScene::callbackCommonFrogLotteryEnd)))
            frogs_->removeAllChildren();
        else
            mResetLayer();
    }

    void callbackCommonFrogLotteryEnd()
    {
        mResetLayer();
        if (lottery_ == QuestEventFrogLotteryLayer::kNewFrogs)
            tell("噴水に平和が訪れたことで\nカエルが再び発生したぞッ！", "カエルが再び発生！");
    }

    // --- Feeding

    void mCallbackButtonFrogTraining()
    {
        const int hungry = FountainFrogs::countGrowing(event_);
        const int price = hungry * event_.frogNeedMoney, gold = HeaderData::getData().getMoney();
        const auto text = [&](const char* name) { return texts_.getString(name); };
        if (event_.effectNumbers.empty())
            return tell(text("non_frog_dialog_message"), text("non_frog_dialog_title"));
        if (hungry == 0)
            return tell(text("non_breeded_frog_dialog_message"), text("non_breeded_frog_dialog_title"));
        if (gold < price) {
            KemoDialog::createDialogOKwithTipsAndErr(
                {.title = text("frog_breed_not_enough_money_dialog_title"),
                 .message =
                     fill("%s\n必要ゴールド:%d", {text("frog_breed_not_enough_money_dialog_message"), price}),
                 .label = "所有ゴールド:",
                 .value = {fill("%dゴールド", {gold}), {255, 0, 0}}},
                "cmn_btn_ok.png", 64)
                ->mShowDialog(this);
            return;
        }
        const Ref<KemoDialog> dialog = KemoDialog::createDialogScrollViewSpriteYesNoWithTitle(
            fill(text("frog_breed_dialog_message"), {hungry, price, gold}), text("frog_breed_dialog_title"));
        dialog->mSetTarget(this, &QuestEventScene::mCallbackDialogFlogTraining);
        dialog->mShowDialog(this);
    }

    void mCallbackDialogFlogTraining(KemoDialog* dialog)
    {
        if (dialog->result() == KemoDialog::kYes)
            ask(Method::kPost, path("/breed"), &QuestEventScene::didFeed);
    }

    void didFeed(JSON::Value answer)
    {
        const int before = FountainFrogs::sumOfSizes(event_);
        GameStruct::createEvent(answer, event_);
        HeaderData::getData().setMoney(event_.money);
        MainFrame::header(this)->getView()->updateMoney(event_.money);
        const int grown = FountainFrogs::sumOfSizes(event_) - before;
        gorvanApp::ui::CXToast::showMessage(grown > 0 ? fill("%d匹のカエルが育成に成功しました", {grown})
                                                      : "育成は成功しませんでした");
        mResetLayer(); // this answer needn't tell the next price, nor when the next frog comes
    }

    // --- Around it

    void mCallbackButtonHelp() { HelpImageLayer::create(HelpImageLayer::kFrogPool)->showHelp(this); }

    void tell(const std::string& text, const std::string& title, void (QuestEventScene::*read)() = nullptr)
    {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOKWithTitle(text, title);
        if (read) dialog->mSetTarget(bind(this, read));
        dialog->mShowDialog(this);
    }

    MapInfo::Event event_;
    int64_t begunAt_ = 0;                                ///< the countdown to the next frog
    int lottery_ = QuestEventFrogLotteryLayer::kNothing; ///< of the last catch
    LiteralReader texts_ = LiteralReader::create("event_frog");
    // Children, or below them
    Node* frogs_ = nullptr;
    Node* plate_ = nullptr;
    KemoLabelTTF* time_ = nullptr;
    KemoLabelTTF* count_ = nullptr;
};

const RegisteredScreen<QuestEventScene> registered("QuestEventScene");

} // namespace
